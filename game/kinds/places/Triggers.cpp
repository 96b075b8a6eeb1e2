/*
 * Bounds a scene and leads characters through it. Kill and jump triggers act on contact, while the
 * walls look at the player's place each frame and ladder portals take turns over six frames. Exits
 * work in two steps: TransmitTrigger enters itself in the registry on its first frame, and
 * TickExits later searches that registry for one the player stands in and has it put the question.
 * Scenes reach these classes by the names given in RegisterTriggers.
 */
#include "game/kinds/places/Triggers.h"

#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Contact.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/Passage.h"
#include "game/tables/data/Lists.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {

// Looks at the topmost object, so that a collider on some part of a body counts for its character.
// Null if that object is no Character, which callers must test.
Character* Entering(const Contact& contact) {
    return contact.m_pOther->TopObject().GetComponent<Character>();
}

// At the edge of the world a wall shows itself to who comes near.
class ForbiddenWall : public Unit {
public:
    static void Describe(Fields& f) {
        Unit::Describe(f);
        f("Forbidden", &ForbiddenWall::m_vForbidden);
        f("MeshRenderer", &ForbiddenWall::m_pMeshRenderer);
        f("Less", &ForbiddenWall::m_bLess);
    }
    void OnFirstFrame() override {
        // The first component that isn't zero, in the order x, z, y, names the axis: {0, 0, -128}
        // gives axis 2 with the edge at -128.
        m_iAxis = m_vForbidden.x != 0 ? 0 : m_vForbidden.z != 0 ? 2 : 1;
        if (!m_pMeshRenderer) m_pMeshRenderer = GetObject().GetComponent<MeshRenderer>();
        // Hidden until Update finds the player near; without a player it stays as it was.
        if (m_pMeshRenderer) m_pMeshRenderer->SetEnabled(false);
    }
    void Update() override {
        constexpr float kSeenFrom = 40;  // radii of the player
        const Role* player = Player();
        if (!player || !m_pMeshRenderer) return;
        const float at = player->LocalPosCache()[m_iAxis], edge = m_vForbidden[m_iAxis];
        const float reach = kSeenFrom * player->m_pInitialData->m_fRadius;
        // Only the distance along the one axis counts. With a radius of 0.5 the reach is 20: a
        // wall at 100 shows from 80 upwards, and one at -100 with Less shows below -80.
        m_pMeshRenderer->SetEnabled(m_bLess ? at < edge + reach : at > edge - reach);
    }

private:
    Vec3 m_vForbidden{0};  // one of them is the place of the wall
    Ref<MeshRenderer> m_pMeshRenderer;
    bool m_bLess = false;  // the world lies beyond, else before it
    int m_iAxis = 1;
};

class KillTrigger : public Component {
public:
    void OnFirstFrame() override {
        // The scene may hold the collider switched off; without this no contact would be reported.
        if (Collider* collider = GetObject().GetComponent<Collider>()) collider->SetEnabled(true);
    }
    void OnTriggerEnter(const Contact& contact) override { Kill(contact); }
    // Leaving kills as well, so that one whose entering had no effect doesn't get out alive.
    void OnTriggerLeave(const Contact& contact) override { Kill(contact); }

private:
    static void Kill(const Contact& contact) {
        if (Character* victim = Entering(contact)) victim->m_pCurrentData.SetHealth(0);
    }
};

// Only raises the flag; leaving the trigger doesn't lower it here.
class JumpTrigger : public Component {
public:
    void OnTriggerEnter(const Contact& contact) override {
        if (Character* jumper = Entering(contact)) jumper->m_bInJumpTrigger = true;
    }
};

// Follows the player, and doesn't let him go back.
class ElectricWall : public Unit {
public:
    void Update() override {
        constexpr float kBehind = 10, kSpeed = 10;
        const Role* player = Player();
        // Moves along z alone, and only while the player is more than 10 ahead, so it never turns
        // back. With the wall at 0 and him standing at 25, it advances for about 1.5 s and halts
        // near 15.
        if (!player || player->LocalPosCache().z <= GetTransform().LocalPosition().z + kBehind) return;
        GetTransform().SetLocalPosition(GetTransform().LocalPosition() + Vec3(0, 0, kSpeed * FrameTime::m_fDeltaTime));
    }
};

// This and the next add nothing to their bases: they are types of their own, by which a scene can
// mark a place.
class ElectricZone : public Unit {};
class ElectricZonePoint : public Point {};

class PhysicsBlockPoint : public Point {
public:
    // Takes away the component, not the object it sits on, unlike an exit in combat, which removes
    // its whole object.
    void OnFirstFrame() override { World::Remove(this); }
};

// Both ends of a ladder that is climbed in one go.
class LadderPortal : public Unit {
public:
    static void Describe(Fields& f) {
        Unit::Describe(f);
        f("OtherLadderPortal", &LadderPortal::m_pOtherLadderPortal);
    }
    void OnCreate() override {
        Unit::OnCreate();
        GetTransform().SetParent(nullptr);
        // Spreads the work: counts 0 to 5 get a frame each, and count 6 shares slot 0 again. Each
        // portal thus looks for climbers on one frame in six.
        m_iFrameSlot = FrameTime::m_iLadderPortalOffsetCounter++ % 6;
    }
    void Update() override {
        Match* match = Match::Instance();
        if (FrameTime::m_iTimeframeCountRemainder6 != m_iFrameSlot || !m_pOtherLadderPortal || !match) return;
        std::vector<Character*> everybody;
        // Characters are kept by team, but Lead takes a single list, so it is gathered anew on
        // each turn of this portal.
        for (const auto& team : match->m_pAllCharacterDict) everybody.insert(everybody.end(), team.begin(), team.end());
        m_Passage.Lead(*this, *m_pOtherLadderPortal, everybody);
    }

private:
    Ref<LadderPortal> m_pOtherLadderPortal;
    Passage m_Passage;
    int m_iFrameSlot = 0;
};

}  // namespace

// Exits.

void TransmitPoint::OnCreate() {
    Point::OnCreate();
    // Set after the base has run, so that this state is the one that remains.
    m_eCollectState = ECollectState::Active;
}

void TransmitTrigger::Describe(Fields& f) {
    Unit::Describe(f);
    f("TransmitPointList", &TransmitTrigger::m_pTransmitPointList);
    f("QuestType", &TransmitTrigger::m_eQuest);
}

void TransmitTrigger::OnFirstFrame() {
    // Returns before the registry is reached, so that TickExits doesn't meet an exit that is being
    // removed.
    if (GameManager::Instance->m_bCombat) return World::Remove(&GetObject());
    const std::string& name = GetObject().Name();
    const size_t hash = name.find('#');
    if (hash != std::string::npos) {
        // If the part before '#' names no town, m_eTown keeps its value, yet the rest still
        // becomes the scene's name. Without '#' both stay as they were.
        m_eTown = ParseEnum<ETown>(name.substr(0, hash)).value_or(m_eTown);
        m_sSceneName = name.substr(hash + 1);
    }
    // Kept squared to be compared without a root: a scale of 3 gives 9, so 2.9 away (8.41) is
    // inside and exactly 3 is not. Only the scale in x counts.
    m_fSqrDistance = GetTransform().LocalScale().x * GetTransform().LocalScale().x;
    // The result isn't needed; the call is made for the cached place, which TickExits reads
    // through QuietPosCache.
    LocalPosCache();
    Registry::Enter(*this);
    News::IsNamed(*this, TextTable::Leave);
}

void TransmitTrigger::ShowTransmitDialog() const {
    // An unfinished quest ends it here: the player is told what he lacks, and the question isn't
    // put.
    if (m_eQuest != EQuestType::None && !Contains(PersistManager::Instance()->m_pCompleteQuestPersistList, m_eQuest)) {
        return News::PlayerNeedsQuest(m_eQuest);
    }
    News::Ask(
        TextTable::LeaveNow,
        [] {
            News::EndQuestion();
            // Looked up when the answer comes, as the player may be gone by then. Either answer
            // must end the question first.
            if (Player()) GameManager::LoadSceneAndSave("");
        },
        [] { News::EndQuestion(); });
}

// Asks once, until he has left them all.
void TickExits() {
    constexpr float kFirstSteps = 3;  // seconds
    // The exit he stands in, kept between calls. Going straight from one exit into an overlapping
    // one doesn't ask again, because it is only replaced, not cleared.
    static Ref<TransmitTrigger> inside;
    // A Match must exist whenever this is called; it isn't tested.
    const Match& match = *Match::Instance();
    const bool looks = !GameManager::Instance->m_bCombat && FrameTime::m_fTime > match.m_fRoundStartTime + kFirstSteps;
    const Vec3 player = match.m_pPlayer ? match.m_pPlayer->LocalPosCache() : Vec3(0);
    const auto& exits = All<TransmitTrigger>();
    const auto found = std::ranges::find_if(exits, [&](const TransmitTrigger* exit) {
        return SqrLength(exit->QuietPosCache() - player) < exit->m_fSqrDistance;
    });
    // Without a player the search above ran from the origin, so its result counts only once
    // m_pPlayer is tested. Clearing here also means that who begins inside an exit is asked when
    // the first seconds are over.
    if (!looks || !match.m_pPlayer || found == exits.end()) {
        inside.Clear();
        return;
    }
    if (!inside) (*found)->ShowTransmitDialog();
    inside = *found;
}

// The names are what scenes write: WorldEdge, for one, asks for "ForbiddenWall". Renaming one here
// breaks the scenes that use it.
void RegisterTriggers() {
    RegisterComponent<ForbiddenWall>("ForbiddenWall");
    RegisterComponent<KillTrigger>("KillTrigger");
    RegisterComponent<JumpTrigger>("JumpTrigger");
    RegisterComponent<ElectricWall>("ElectricWall");
    RegisterComponent<ElectricZone>("ElectricZone");
    RegisterComponent<ElectricZonePoint>("ElectricZonePoint");
    RegisterComponent<PhysicsBlockPoint>("PhysicsBlockPoint");
    RegisterComponent<LadderPortal>("LadderPortal");
    RegisterComponent<TransmitPoint>("TransmitPoint");
    RegisterComponent<TransmitTrigger>("TransmitTrigger");
}

}  // namespace brakken
