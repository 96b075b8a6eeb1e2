/*
 * Stages one line of a talk at a time: who speaks, what is said and where the answers lead.
 * InitArgs takes the dialogue and its present step, clears the view of other people, puts camera
 * and light before the speaker and fills in text and choices. A tap goes through OnTalkClose or
 * OnSelected, which either hand the next node to DialogueManager or finish with End. Whatever was
 * hidden or changed is noted in lists, from which End puts it back before it calls the end action.
 * While filling in the text the panel also writes the shared RecruitOffer.
 */
#include "game/player/talk/TalkPanel.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sky.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/services/Ads.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/places/Seats.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/NarratPanel.h"
#include "game/player/talk/RecruitOffer.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/CharacterNames.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>
#include <array>
#include <span>

namespace brakken {

namespace {

constexpr float kHiddenPeople = 100, kHiddenTowns = 3;  // metres around the player
constexpr float kFaceDistance = 2;
// What may block the view; FreeView and KeepSolid have to agree on it.
constexpr LayerMask kSolid = StaticInfo::GroundPropLayerMask | LayersOf("Obstacle", "Build", "BulletBlock", "Vehicle");
constexpr Color kGreen{0, 1, 0, 1};

DialogueManager& Talks() {
    return *DialogueManager::Instance();
}

// Straight from the front, or from the side where a post or a wall stands before the face.
Vec3 FreeView(const Vec3& head, const Vec3& forward) {
    constexpr float kLens = 0.15f;
    // The first free direction wins, so small turns come first, each to both sides: if 0 and 25
    // degrees are blocked and -25 is free, the camera stands at -25.
    for (const float turn : {0.0f, 25.0f, -25.0f, 50.0f, -50.0f, 75.0f, -75.0f, 110.0f, -110.0f, 150.0f, -150.0f}) {
        // Turned about the vertical axis, so an upward tilt of the view is kept.
        const Vec3 direction = AngleAxis(turn, {0, 1, 0}) * forward;
        if (!Physics::SphereSweep(head, kLens, direction, kFaceDistance, kSolid, ETriggers::Ignore)) return direction;
    }
    // Blocked all round: straight from the front is still the best view.
    return forward;
}

// The search for whom the camera sees rests meanwhile: it would bring him back.
void EnabledRoleMesh(Role& role, bool shown) {
    role.SetModelVisible(shown);
    shown ? role.m_pVisibleHoldClock.Reset() : role.m_pVisibleHoldClock.Restart();
}

// While all others stand still, he breathes.
void Animate(const Role& role, bool isSpeaking) {
    if (role.m_pAnimator) role.m_pAnimator->m_bUnscaledTime = isSpeaking;
}

// A panel may lack some of these parts; an empty reference is passed over.
void Show(const Ref<Object>& part, bool shown) {
    if (part) part->SetActive(shown);
}

// Replaces every one of them; false when there is none.
bool Replace(std::string& text, std::string_view token, const std::string& value) {
    const std::string words = Format(TextTable::TalkWord, value);
    bool isFound = false;
    // The search goes on behind the inserted words, so a value that contains the token itself
    // can't make it run forever.
    for (size_t at = 0; (at = text.find(token, at)) != text.npos; at += words.size()) {
        text.replace(at, token.size(), words);
        isFound = true;
    }
    return isFound;
}

// Innkeepers of two towns are two people, and so are two bandits of one wood. A hero is the same everywhere.
int PersonOf(const Role* partner) {
    if (!partner) return 0;
    if (partner->m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Hero)
        return static_cast<int>(partner->m_eCharacterType);
    // A plain sum: type 40 in town 3 gives 43, and a wanderer with id 7 there gives 50. ShowLine
    // uses it to ask a node for this person's words.
    return static_cast<int>(partner->m_eCharacterType) + static_cast<int>(GameManager::Instance->m_eTown) +
           (IsWanderer(*partner->m_pInitialData) ? partner->m_iId : 0);
}

bool Has(const std::string& text, std::string_view token) {
    return text.find(token) != text.npos;
}

// What a town can offer: the name of its nation and six kinds of troops, from which FillTokens
// draws one.
struct Recruits {
    std::string_view m_sNation;
    std::array<ECharacterType, 6> m_pTypes;
};
Recruits RecruitsOfTown() {
    using enum ECharacterType;
    const ETown town = GameManager::Instance->m_eTown;
    const TownInitial* record = StaticInfo::Instance().m_pTownInitialData.Find(town);
    // A town without a record is treated like one of a team that has no case here: both get the
    // last nation.
    switch (record ? record->m_eTeam : Team::None) {
        case Team::TeamB:
            return {TextTable::NationNames[0],
                    {EnglandKnight_Gray, EnglandBowKnight_Gray, EnglandSpearman_Gray, EnglandSwordman_Gray,
                     EnglandArcher_Gray, EnglandCrossbowman_Gray}};
        case Team::TeamC:
            return {TextTable::NationNames[1],
                    {FranceKnight_Gray, FranceBowKnight_Gray, FranceSpearman_Gray, FranceSwordman_Gray,
                     FranceArcher_Gray, FranceCrossbowman_Gray}};
        case Team::TeamD:
            return {TextTable::NationNames[2],
                    {AragonKnight_Gray, AragonBowKnight_Gray, AragonSpearman_Gray, AragonSwordman_Gray,
                     AragonArcher_Gray, AragonCrossbowman_Gray}};
        case Team::TeamE:
            return {TextTable::NationNames[3],
                    {VikingKnight_Gray, VikingBowKnight_Gray, VikingSpearman_Gray, VikingSwordman_Gray, VikingArcher,
                     VikingCrossbowman_Gray}};
        default:
            return {TextTable::NationNames[4],
                    {GermanyKnight_Gray, GermanyBowKnight_Gray, GermanySpearman_Gray, GermanySwordman_Gray,
                     GermanyArcher_Gray, GermanyCrossbowman_Gray}};
    }
}

}  // namespace

void TalkPanel::Describe(Fields& f) {
    using P = TalkPanel;
    f("NameText", &P::m_pNameText);
    f("ContentText", &P::m_pContentText);
    f("NextGo", &P::m_pNextGo);
    f("ADHeroRecruitGo", &P::m_pADHeroRecruitGo);
    f("ADBulkRecruitGo", &P::m_pADBulkRecruitGo);
    f("ADMercenaryRecruitGo", &P::m_pADMercenaryRecruitGo);
}

// Looks up the parts of each choice by name, such as "Choices/TextAGo" for the first. The children
// have to exist, since they are used without a test.
void TalkPanel::OnCreate() {
    UIBase::OnCreate();
    m_pNameImage = m_pNameText->GetObject().GetComponent<Image>();
    for (size_t i = 0; i < kChoices; ++i) {
        const std::string name = std::string("Choices/Text") + static_cast<char>('A' + i) + "Go";
        Transform& choice = *GetTransform().Find(name);
        m_pChoiceGo[i] = &choice.GetObject();
        m_pChoiceText[i] = choice.Find("Text")->GetObject().GetComponent<Text>();
        m_pChoiceFront[i] = choice.Find("Text/Button/Front")->GetObject().GetComponent<Text>();
    }
}

void TalkPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pDialogueContainer = args.Get<std::shared_ptr<const DialogueContainer>>(0);
    m_Step = args.Get<DialogueContainer::Step>(1);
    // From now on End has something to put back; it does its work only while this is set.
    m_bIsTalking = true;
    // All ad buttons go off first. FillTokens, called by ShowLine below, switches on those that
    // suit the new line.
    for (const auto& offer : {m_pADHeroRecruitGo, m_pADBulkRecruitGo, m_pADMercenaryRecruitGo}) Show(offer, false);

    UIManager& ui = *UIManager::Instance();
    ui.ActiveInGamePanelAndMinimap(false);
    if (auto* narration = ui.GetActiveUIBase<NarratPanel>(PanelType::NarratPanel)) narration->ShowContainer(false);
    if (InGamePanel* hud = InGamePanel::Instance()) Show(&hud->m_pCharacterHeadUIRoot->GetObject(), false);

    Role* player = Player();
    Role* partner = Talks().m_pTalkRole.Get();
    for (Role* role : {player, partner}) {
        if (role) role->StopForInteractive();
    }
    HideOthers();
    const bool isMe = m_Step.m_pNode && m_Step.m_pNode->m_bIsMe;
    // The other of the two becomes the listener. Frame writes the speaker's own name, which
    // ShowLine may replace by the one in the line, so ShowLine has to come later.
    if (Role* speaker = isMe ? player : partner) Frame(*speaker, isMe ? partner : player);
    ShowChoices();
    ShowLine();
    TellAnswers();
}

// Nobody, no horse and no house stands between the camera and the face.
void TalkPanel::HideOthers() {
    const Role* player = Player();
    // A list that isn't empty means they are hidden already. Searching again would enter them
    // twice.
    if (!player || !m_pHiddenCharacterList.empty() || !m_pHiddenTownRendererList.empty()) return;
    const Match& match = *Match::Instance();
    for (const std::vector<Character*>& team : match.m_pAllCharacterDict) {
        std::vector<Character*> near;
        Match::GetRangeUnit(*player, team, kHiddenPeople, near);
        for (Character* character : near) {
            Role* role = Object::As<Role>(character);
            // Whoever isn't a Role stays visible, and so does the partner.
            if (!role || Talks().m_pTalkRole == role) continue;
            const IDrivable* place = role->m_pDrivable.Get();
            if (place && place->OwnerIsHidden()) continue;  // he is at home, and nobody sees him afterwards either
            m_pHiddenCharacterList.emplace_back(role);
            EnabledRoleMesh(*role, false);
        }
    }
    for (const std::vector<AnimalDrivable*>& team : match.m_pAllAnimalDrivableDict) {
        std::vector<AnimalDrivable*> near;
        Match::GetRangeUnit(*player, team, kHiddenPeople, near);
        for (AnimalDrivable* mount : near) {
            if (mount->m_pOwner && Talks().m_pTalkRole == mount->m_pOwner.Get()) continue;  // he speaks from the saddle
            m_pHiddenCharacterList.emplace_back(mount);
            EnabledRoleMesh(*mount, false);
        }
    }
    for (const std::vector<Town*>& team : match.m_pAllTownDict) {
        std::vector<Town*> near;
        Match::GetRangeUnit(*player, team, kHiddenTowns, near);
        for (Town* town : near) {
            auto* renderer = town->GetObject().GetInChildren<MeshRenderer>(false);
            // A house that was switched off before isn't noted, or ShowOthers would switch it on.
            if (!renderer || !renderer->IsEnabled()) continue;
            renderer->SetEnabled(false);
            m_pHiddenTownRendererList.emplace_back(renderer);
        }
    }
}

// Undoes HideOthers, KeepSolid and Light, but just for what they noted. People and houses may
// vanish during a talk, so each reference is tested. The emptied lists let HideOthers search
// afresh next time.
void TalkPanel::ShowOthers() {
    for (const LivingRef<Role>& role : m_pHiddenCharacterList) {
        if (role) EnabledRoleMesh(*role.Get(), true);
    }
    for (const Ref<MeshRenderer>& renderer : m_pHiddenTownRendererList) {
        if (renderer) renderer->SetEnabled(true);
    }
    for (const Ref<MeshRenderer>& renderer : m_pSolidRendererList) {
        if (renderer) renderer->m_bGivesWay = true;
    }
    m_pHiddenCharacterList.clear();
    m_pHiddenTownRendererList.clear();
    m_pSolidRendererList.clear();
    // The light is kept for the next talk and merely switched off.
    if (m_pFaceLight) m_pFaceLight->GetObject().SetActive(false);
}

// Whoever speaks in the shade is seen as well as others.
void TalkPanel::Light(const Vec3& face, const Vec3& forward) {
    constexpr float kFar = 60, kInShade = 2.4f, kInSun = 0.5f;
    constexpr LayerMask kShading = LayersOf("Obstacle", "Build");
    // Created at the first talk and used again for later ones.
    if (!m_pFaceLight) {
        m_pFaceLight = World::Create("FaceLight")->AddComponent<PointLight>();
        m_pFaceLight->m_Color = {1, 0.84f, 0.66f, 1};
        m_pFaceLight->m_fRange = 3.4f;
        m_pFaceLight->m_fByDay = 1;
    }
    const Vec3 toSun = Normalized(Sky::CurrentLight().m_vToSun), aside = AngleAxis(90, {0, 1, 0}) * forward;
    // In shade if the sun stands behind him or something blocks it within 60 metres. With the sun
    // at his back the product is negative and the lamp gets 2.4; with a free sun before him it
    // gets 0.5.
    const bool isInShade = glm::dot(toSun, forward) < 0 || Physics::Linecast(face, face + toSun * kFar, kShading);
    m_pFaceLight->m_fIntensity = isInShade ? kInShade : kInSun;
    // For a level view the lamp is 1.3 metres ahead, 0.8 aside and 0.7 up, about 1.7 metres from
    // the face and well within its range of 3.4.
    m_pFaceLight->GetTransform().SetPosition(face + forward * 1.3f + aside * 0.8f + Vec3(0, 0.7f, 0));
    m_pFaceLight->GetObject().SetActive(true);
}

// A stall round lens and face hides nothing, since the view is free, and need not be seen through.
void TalkPanel::KeepSolid(const Vec3& lens, const Vec3& face) {
    // If something does stand between them, it must go on giving way, or it would cover the face.
    if (Physics::Linecast(lens, face, kSolid, ETriggers::Ignore)) return;
    // Sixteen at most are looked at.
    std::array<Collider*, 16> near;
    const size_t count = Physics::OverlapSphere(lens, kFaceDistance, near, kSolid, ETriggers::Ignore);
    for (const Collider* solid : std::span(near).first(count)) {
        auto* renderer = solid->GetObject().GetComponent<MeshRenderer>();
        // One that has stopped giving way is skipped, so a renderer with several colliders is
        // noted once.
        if (!renderer || !renderer->m_bGivesWay || !dynamic_cast<const MeshCollider*>(solid)) continue;
        renderer->m_bGivesWay = false;
        m_pSolidRendererList.emplace_back(renderer);
    }
}

void TalkPanel::Frame(Role& speaker, Role* listener) {
    Time::Hold(this);
    // Only on a Chair is the real position of the head taken; standing, riding or without a head
    // part the computed one has to do.
    const bool sits = dynamic_cast<const Chair*>(speaker.m_pDrivable.Get()) && speaker.m_pHead;
    const Vec3 head = sits ? speaker.m_pHead->Position() : speaker.OffsetHeadPos();
    constexpr float kOverTable = 0.2f;  // he sits before mugs and plates: upwards for one metre ahead
    // For a level forward of length one, the camera two metres away ends up about 0.39 metres
    // above the head, clear of the table.
    const Vec3 ahead = speaker.ForwardCache() + Vec3(0, sits ? kOverTable : 0, 0);
    const Vec3 forward = FreeView(head, Normalized(ahead));
    if (!speaker.m_pDrivable) speaker.SetForwardCache(forward);  // who stands shows his face
    // Two metres before the face, looking back at it.
    CameraManager::Instance()->GetTransform().SetPose(head + forward * kFaceDistance, LookRotation(-forward));
    CameraManager::Instance()->m_pMainCamera->m_vSubject = head;
    KeepSolid(head + forward * kFaceDistance, head);
    Light(head, forward);
    if (listener) EnabledRoleMesh(*listener, false);
    // The speaker may have been hidden as the listener of an earlier line or along with the
    // others, so he is shown explicitly.
    EnabledRoleMesh(speaker, true);
    // Time is held above; unscaled time keeps his animation going.
    Animate(speaker, true);
    m_pNameText->SetText(speaker.m_pInitialData->m_sName);
    m_pNameImage->SetColor(speaker.IsLocalPlayer() ? kGreen : Color{0.55f, 0.37f, 0.11f, 1});
}

// Target 0 means that the choice ends the talk, just as an empty slot leads nowhere.
bool TalkPanel::LeadsOn(size_t slot) const {
    return m_Step.m_pChoices[slot] && m_Step.m_pChoices[slot]->m_iTargetNodeId != 0;
}

size_t TalkPanel::CountLeadingOn() const {
    size_t count = 0;
    for (size_t i = 0; i < kChoices; ++i) count += LeadsOn(i) ? 1 : 0;
    return count;
}

// A single one is followed by a tap anywhere.
void TalkPanel::ShowChoices() {
    // The second slot decides. With only the first one filled, no buttons appear and the sign for
    // going on is shown; with two, both get buttons and the sign is hidden.
    const bool isChoice = m_Step.m_pChoices[1] != nullptr;
    for (size_t i = 0; i < kChoices; ++i) {
        const DialogueLinkData* choice = isChoice ? m_Step.m_pChoices[i] : nullptr;
        m_pChoiceGo[i]->SetActive(choice != nullptr);
        if (!choice) continue;
        m_pChoiceText[i]->SetText(choice->m_sPortName.Get());
        m_pChoiceFront[i]->SetText(choice->m_sPortName.Get());
    }
    Show(m_pNextGo, !isChoice);
}

// Tokens are filled in first, then names are resolved, and only then is the speaker parted from
// the text, so that either may come out of a token. A step without a node shows an empty line.
void TalkPanel::ShowLine() {
    const DialogueNodeData* node = m_Step.m_pNode;
    const std::string words = node ? FillTokens(node->ContentOf(PersonOf(Talks().m_pTalkRole.Get()))) : std::string();
    const SpokenLine line = PartSpeaker(ResolveNameMarkup(words));
    if (!line.m_sSpeaker.empty()) m_pNameText->SetText(line.m_sSpeaker);
    m_pContentText->SetText(line.m_sText);
}

// Prices and numbers of the moment. What is offered here is what the end of the talk hires.
std::string TalkPanel::FillTokens(std::string text) {
    // All tokens stand between bars, so a text without one needs no further search.
    if (text.find('|') == text.npos) return text;
    const Role* partner = Talks().m_pTalkRole.Get();
    const auto offerAd = [](const Ref<Object>& offer, const std::string& label) {
        if (!offer) return;
        offer->SetActive(true);
        offer->GetComponent<Text>()->SetText(label);
    };
    const std::string twice = Format(TextTable::AdRewardTimes, 2);
    if (Has(text, "|TavernPrice|")) {
        // With 30 heroes the ad is still offered, with 31 no longer. The price is filled in either
        // way.
        if (MateCount() < kMostMates) offerAd(m_pADHeroRecruitGo, std::string(TextTable::AdRewardAtOnce));
        Replace(text, "|TavernPrice|", std::to_string(PriceOfHero(partner)));
    }
    if (Has(text, "|ECharacterType|")) {
        const bool isForGarrison = partner && partner->m_eCharacterType == ECharacterType::ArmyPersonnel;
        // For the garrison no ad is offered, but the type is drawn all the same.
        if (!isForGarrison) offerAd(m_pADBulkRecruitGo, twice);
        const Recruits recruits = RecruitsOfTown();
        // Drawn anew each time such a line is filled in. The text names just the nation, while the
        // type drawn is kept in RecruitOffer.
        RecruitOffer::m_eCharacterType = Random::OneOf(recruits.m_pTypes);
        Replace(text, "|ECharacterType|", Format(TextTable::RecruitPattern, recruits.m_sNation));
    }
    // Needs a partner, since his own type and name are the offer; without one the token stays in
    // the text.
    if (partner && Has(text, "|BulkECharacterType|")) {
        offerAd(m_pADMercenaryRecruitGo, twice);
        RecruitOffer::m_eCharacterType = partner->m_eCharacterType;
        Replace(text, "|BulkECharacterType|", partner->m_pInitialData->m_sName);
    }
    if (Has(text, "|BulkCount|")) {
        // Stored first and then written out, so the number told is the number kept.
        RecruitOffer::m_iCount = RecruitOffer::ForHire(partner);
        Replace(text, "|BulkCount|", std::to_string(RecruitOffer::m_iCount));
    }
    if (Has(text, "|AutoCount|")) {
        RecruitOffer::m_iCount = RecruitOffer::ForGarrison(partner);
        Replace(text, "|AutoCount|", std::to_string(RecruitOffer::m_iCount));
    }
    // Comes last: Price() takes no arguments, so type and count of the offer have to be set before
    // it is asked.
    if (Has(text, "|BulkPrice|")) Replace(text, "|BulkPrice|", std::to_string(RecruitOffer::Price()));
    return text;
}

// The quests teach some of them.
void TalkPanel::TellAnswers() const {
    // Whoever set the callback is called for every line, but gets buttons only for the opening
    // one, the node that Solve(-1) yields. On other lines all entries are null, and on the opening
    // one an entry is null if its button isn't found.
    if (!m_pOnAnswers) return;
    const bool isOpening = m_Step.m_pNode == m_pDialogueContainer->Solve(-1).m_pNode;
    std::array<Object*, kChoices> buttons{};
    std::ranges::transform(m_pChoiceText, buttons.begin(), [=](const Ref<Text>& text) -> Object* {
        if (!isOpening) return nullptr;
        const Transform* button = text->GetTransform().Find("Button");
        return button ? &button->GetObject() : nullptr;
    });
    m_pOnAnswers(*m_pDialogueContainer, buttons);
}

// With no way on, the panel closes and the end action runs at the end of End. With one, the action
// runs at once and that way is followed. With several, the action runs and the panel stays until a
// choice is made.
void TalkPanel::OnTalkClose() {
    // A copy, since what follows may bring another step into m_Step.
    const std::string endAction = m_Step.m_pNode ? m_Step.m_pNode->m_sEndAction : std::string();
    const size_t ways = CountLeadingOn();
    if (ways > 0) {
        DialogueManager::CallBackAction(endAction);
        if (ways > 1) return;
        for (size_t i = 0; i < kChoices; ++i) {
            if (LeadsOn(i)) return OnSelected(i);
        }
    }
    UIManager::Instance()->HideSurface(m_eUIType);
    End(endAction);
}

void TalkPanel::OnSelected(size_t slot) {
    UIManager::Instance()->HideSurface(m_eUIType);
    // The choice ends the talk, here without any action.
    if (!LeadsOn(slot)) return End();
    Talks().ShowTalkCore(m_pDialogueContainer, m_Step.m_pChoices[slot]->m_iTargetNodeId);
}

// What the talk does comes last, when everything is as it was: it may open panels or lead to another scene.
void TalkPanel::End(const std::string& endAction) {
    // Several paths lead here, such as OnTalkClose and DisablePanel; the flag lets just the first
    // one do the work.
    if (!m_bIsTalking) return;
    m_bIsTalking = false;
    ShowOthers();
    Role* player = Player();
    for (Role* role : {player, Talks().m_pTalkRole.Get()}) {
        if (!role) continue;
        // The listener was hidden by Frame and isn't in the lists, so both are shown here.
        EnabledRoleMesh(*role, true);
        Animate(*role, false);
    }
    UIManager::Instance()->ActiveInGamePanelAndMinimap(true);
    UIManager::Instance()->ActiveCharacterHeadUIRoot(true, 0.5f);
    Talks().TalkFinish();
    // The partner is still set, because actions such as AI and E look him up in m_pTalkRole.
    DialogueManager::CallBackAction(endAction);
    // If the action has begun a new talk in this panel, InitArgs has set the flag again and the
    // partner belongs to that talk; otherwise he is let go.
    if (!m_bIsTalking) Talks().m_pTalkRole.Clear();
}

// A battle may end while they talk.
void TalkPanel::DisablePanel() {
    UIBase::DisablePanel();
    // Puts everything back when the panel is switched off in mid-talk, without an end action.
    // After a finished talk it does nothing.
    End();
}

// The three ad buttons just ask for an ad of their kind; neither the offer nor the talk changes
// here.
void TalkPanel::OnADHeroRecruit() {
    AdManager::Instance()->ShowRewardedAd(AdRewardType::HeroRecruit);
}
void TalkPanel::OnADBulkRecruit() {
    AdManager::Instance()->ShowRewardedAd(AdRewardType::BulkRecruit);
}
void TalkPanel::OnADMercenaryRecruit() {
    AdManager::Instance()->ShowRewardedAd(AdRewardType::MercenaryRecruit);
}

}  // namespace brakken
