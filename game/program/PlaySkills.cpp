// Skills in play scripts.
#include "engine/behavior/BehaviorTree.h"
#include "engine/render/Camera.h"
#include "engine/render/Rendering.h"
#include "engine/scene/World.h"
#include "engine/ui/Hands.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/InGamePanel.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

// Far above what the skills are meant to use up: it fills health, additional health and mana
// alike.
constexpr float kEnough = 5000;

// They stand where they are put, and fall only when the script ends.
void Place(Character& character, Vec3 place, const Vec3& facing) {
    // The height handed in is thrown away, so callers need to work out only x and z.
    place.y = Rendering::GroundHeight(place);
    if (BehaviorTree* tree = character.m_pBehaviourTree.Get(); tree && !character.IsLocalPlayer()) tree->SetTree("");
    character.UseRagdoll(false);
    character.DrivableOrSelfSetPos(place);
    character.SetForwardCache(facing);
    // His destination is the spot he already stands on, so it gives him no reason to walk.
    character.m_vAIDestination = place;
    character.m_vAIFocusPos = place + facing * 10.0f + Vec3(0, 1.5f, 0);
    // Both are filled again at each cast, so wounds from one skill don't add up with those of the
    // next.
    character.m_fAdditionalHealth = kEnough;
    character.m_pCurrentData.m_fHealth = kEnough;
}

// Nothing is left of earlier skills.
void ClearField(Match& match) {
    // Items and characters are units of the pool too; they are spared here, and the loop below
    // picks the clones and summoned ones out of the characters.
    for (PoolUnitBase* unit : World::FindAll<PoolUnitBase>()) {
        if (unit->m_bActiveGo && !Object::As<Item>(unit) && !Object::As<Character>(unit)) unit->Collect();
    }
    for (const auto& team : match.m_pAllCharacterDict) {
        // Goes over a copy, as Collect may take the character out of the very list that is being
        // walked.
        for (Character* character : std::vector(team)) {
            if (character->m_bIsClone || character->m_bIsSummon) character->Collect();
        }
    }
}

// The hidden root of the panel is the only sign of filming. The film verb hides it and nothing
// here shows it again, so later casts count as filmed too.
bool IsFilmed() {
    return !InGamePanel::Instance()->m_pRootContainer->IsActive();
}

// The player; while he films, a soldier of his.
Role* Caster() {
    // Takes the first living mate who is neither clone nor summoned, and falls back on the player
    // if there is none.
    Match* match = Match::Instance();
    Role* player = Player();
    if (!player || !IsFilmed()) return player;
    for (Character* mate : match->m_pAllCharacterDict[player->m_eTeam]) {
        if (mate != player && !mate->m_bIsClone && !mate->m_bIsSummon && !mate->IsDie()) return Object::As<Role>(mate);
    }
    return player;
}

// Where the first one stood: all others are cast from there too.
struct Mark {
    Vec3 m_vPlace, m_vAhead;
};
const Mark& MarkOf(const Role& caster) {
    // Set by the first call, from cast or film, and kept as long as the program runs; the caster
    // handed in later makes no difference. So a camera placed once fits all casts that follow.
    static const Mark mark{caster.LocalPosCache(), caster.ForwardCache()};
    return mark;
}

// One skill in the first slot, ready, the nearest foe so many metres ahead, and the mates beside.
void SetUp(Role& caster, MagicType skill, float metres) {
    Match& match = *Match::Instance();
    ClearField(match);
    while (!caster.m_pCurrentMagicDict.empty()) ForgetMagic(caster, caster.m_pCurrentMagicDict.begin()->first);
    const Magic& record = RecordOf(skill);
    // All else was forgotten just above, so this is the only entry, and Cast may take the first
    // one for it.
    LearnMagic(caster, record);
    // Cast compares this with the game's time: 0 is ready, and a later time than now tells that
    // the skill went off.
    caster.m_pCurrentMagicDict.at(record.m_eAssetMagicType)->m_fCD = 0;
    caster.m_pTemporaryManaClock.SetTemporary(1e5f, kEnough);
    caster.m_pCurrentData.m_fMana = kEnough;
    caster.m_pLoseControlClock.Reset();

    const auto& [here, ahead] = MarkOf(caster);
    const Vec3 aside = AngleAxis(-90, StaticInfo::m_vUp) * ahead;
    // The foes stand in a slanting row. With 6 metres the first is 6 ahead and 0 aside, the second
    // 7.5 and 0.75, the third 9 and 1.5.
    float distance = metres;
    for (Character* foe : match.RefreshUsableCharacterList(caster.m_eTeam, false, true)) {
        Place(*foe, here + ahead * distance + aside * ((distance - metres) * 0.5f), -ahead);
        distance += 1.5f;
    }
    // Mates stand at 2.2, 3.7, 5.2 metres and so on. A player who only films goes 25 metres aside,
    // out of the picture, but still uses up a step of the row.
    float left = 2.2f;
    for (Character* mate : match.RefreshUsableCharacterList(caster.m_eTeam, true, true)) {
        if (mate == &caster) continue;
        Place(*mate, here + aside * (mate->IsLocalPlayer() ? 25 : left) + ahead * 0.5f, ahead);
        left += 1.5f;
    }
    Place(caster, here, ahead);
    // Has to come after Place, which sets a focus of its own ten metres ahead. Most skills aim one
    // metre above the first foe's spot, the ice wall at the ground five metres ahead.
    caster.m_vAIFocusPos = skill == MagicType::IceWall ? here + ahead * 5.0f : here + ahead * metres + Vec3(0, 1, 0);
    if (caster.IsLocalPlayer()) News::PlayerChanged();
}

// cast SKILL METRES: with a finger on its button.
bool Cast(const Words& words, float seconds) {
    constexpr float kLook = 0.4f, kPatience = 4;
    Role* caster = Caster();
    const auto skill = words.empty() ? std::nullopt : ParseEnum<MagicType>(words[0]);
    if (!caster || !skill) throw std::runtime_error("who casts what?");
    // Only the first call sets the field; the later ones just watch and cast.
    if (seconds == 0) SetUp(*caster, *skill, PlayScript::Number(words, 1, 6));
    if (seconds < kLook || Hands::AreBusy()) return false;
    const auto& learnt = caster->m_pCurrentMagicDict;
    if (!learnt.empty() && learnt.begin()->second->m_bAuraOrPassive) {  // what works by itself shows when he strikes
        caster->OnTouchDownA();
        caster->OnTouchUpA();
        return true;
    }
    // The cooldown runs, so the skill went off. Asked before the patience below, so that a cast at
    // the last moment still counts.
    if (learnt.empty() || learnt.begin()->second->m_fCD > FrameTime::m_fTime) return true;
    if (seconds > kPatience) throw std::runtime_error("it can't be cast");
    // The panel with the buttons is hidden while filming, so the skill is called directly. Either
    // way it is tried again in later frames until the cooldown shows that it worked.
    if (IsFilmed()) {
        caster->SpellMagic(*skill);
    } else {
        Hands::Press("AA", 0.05f);
    }
    return false;
}

// film RIGHT UP BACK [AHEAD]: from there, beside the player, toward a point before him; without buttons.
bool Film(const Words& words, float) {
    if (!Player()) throw std::runtime_error("nobody to film");
    // Before Caster is asked below: it looks at this panel to choose between the player and a
    // soldier.
    InGamePanel::Instance()->m_pRootContainer->SetActive(false);
    const auto number = [&words](size_t i) { return PlayScript::Number(words, i, 0); };
    const auto& [here, ahead] = MarkOf(*Caster());
    const Quat facing = LookRotation(ahead);
    // One metre above the mark and AHEAD metres before it. RIGHT, UP and BACK count from here:
    // "film 3 1 4" puts the camera 3 to the right, 4 behind and 2 above the mark.
    const Vec3 middle = here + facing * Vec3(0, 1, number(3));
    const Vec3 from = middle + facing * Vec3(number(0), number(1), -number(2));
    // Switched off first, so that it doesn't move the camera away from the pose set next.
    CameraManager::Instance()->m_pCameraBrain->SetEnabled(false);
    Camera::Main()->GetTransform().SetPose(from, LookRotation(middle - from));
    return true;
}

}  // namespace

void RegisterPlaySkills() {
    PlayScript::AddVerb("film", Film);
    PlayScript::AddVerb("cast", Cast);
    PlayScript::AddValue("player.skills", [] {
        const Role* player = Player();
        std::string names;
        // Without a player an empty map stands in, and the value is an empty text rather than
        // "none".
        for (const auto& [family, magic] : player ? player->m_pCurrentMagicDict : std::map<MagicType, Magic*>()) {
            names += (names.empty() ? "" : " ") + std::string(EnumName(family));
        }
        return names;
    });
}

}  // namespace brakken
