/*
 * Shows what a character has in each talent and spends the points he has left. The table kTalents
 * ties a talent to its texts, its saved counter and its innate value, and its row order is also
 * the order of the widget lists. InitArgs sets the character and the panel to return to, then
 * RefreshUI draws both. A click finds its row through TalentOf; OnAddTalent then changes the saved
 * record, applies the point to the living character, saves and draws again. PickTalentAttribute
 * needs no panel: it draws a talent from a table of weights.
 */
#include "game/player/roster/TalentPanel.h"

#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Talents.h"
#include "game/bodies/items/Item.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/MenuTexts.h"
#include "game/tables/text/Readable.h"

namespace brakken {

namespace {

// How much of a raw value makes one displayed point: a health of 100 shows as 100 / 5 = 20 points.
constexpr float kHealthStep = 5, kManaStep = 15, kAgilityStep = 0.035f;

// Each talent: its texts, its counter in the saved record, and the points of his type.
struct Talent {
    TalentAttribute m_eAttribute;
    size_t m_iText;  // in TalentNames
    // A pointer to member, so that the same row serves RefreshUI to read the counter and
    // OnAddTalent to raise it.
    uint8_t CharacterPersist::*m_pSpent;
    int (*m_Innate)(const CharacterInitial& record);
};
// The texts stand in another order than these rows, hence the separate index. Agility counts from
// 1, so 1.08 gives 0.08 / 0.035 = 2.28, cut to 2 points. A new row needs a widget in each of the
// three lists, at the same place.
constexpr Talent kTalents[] = {
    {TalentAttribute::Health, 0, &CharacterPersist::HlSP,
     [](const CharacterInitial& c) { return static_cast<int>(c.m_fHealth / kHealthStep); }},
    {TalentAttribute::Mana, 4, &CharacterPersist::MaSP,
     [](const CharacterInitial& c) { return static_cast<int>(c.m_fMana / kManaStep); }},
    {TalentAttribute::Stamina, 3, &CharacterPersist::SmSP,
     [](const CharacterInitial& c) { return static_cast<int>(c.m_fStamina); }},
    {TalentAttribute::Strength, 1, &CharacterPersist::SgSP,
     [](const CharacterInitial& c) { return static_cast<int>(c.m_fAttack); }},
    {TalentAttribute::Agility, 2, &CharacterPersist::AgSP,
     [](const CharacterInitial& c) { return static_cast<int>((c.m_fAgility - 1) / kAgilityStep); }},
    {TalentAttribute::Intellect, 5, &CharacterPersist::ItSP, [](const CharacterInitial& c) { return c.m_iIntellect; }},
    {TalentAttribute::Glamour, 6, &CharacterPersist::GgSP, [](const CharacterInitial& c) { return c.m_iGlamour; }},
    {TalentAttribute::Fortune, 7, &CharacterPersist::FtSP, [](const CharacterInitial& c) { return c.m_iFortune; }},
};

std::string Explain(const Talent& talent) {
    return Format(TextTable::TalentPatterns[talent.m_iText], TextTable::TalentNames[talent.m_iText]);
}

// Takes the second word of the widget's name, so "AddPoint_Health" gives Health. A name without an
// underscore or with an unknown word becomes None, which has no row, and the result is null;
// callers must test for it.
const Talent* TalentOf(const Object& widget) {
    const auto words = SplitBy(widget.Name(), "_");
    const auto attribute = words.size() > 1 ? ParseEnum<TalentAttribute>(words[1]) : std::nullopt;
    const auto found = std::ranges::find(kTalents, attribute.value_or(TalentAttribute::None), &Talent::m_eAttribute);
    return found == std::end(kTalents) ? nullptr : found;
}

std::string OneDecimal(float value) {
    return FormatFixed(value, 1);
}

// A held item replaces the character's own attack altogether, strength points included.
// Bare-handed, the base is cut to a whole number before the points are added, as in the Strength
// row: 12.5 with 3 points gives 15.
float AttackOf(const Role& role, const CharacterPersist* saved) {
    if (const Item* held = role.m_pAcitveItem.Get()) return held->Attack();
    return static_cast<float>(static_cast<int>(role.m_pInitialData->m_fAttack) + (saved ? saved->SgSP : 0));
}

}  // namespace

void TalentPanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("TitleNameText", &TalentPanel::m_pTitleNameText);
    f("StatusText", &TalentPanel::m_pStatusText);
    f("TalentPointDescriptionText", &TalentPanel::m_pTalentPointDescriptionText);
    f("PointTexts", &TalentPanel::m_pPointTexts);
    f("AddTexts", &TalentPanel::m_pAddTexts);
    f("AddPointButtonImageList", &TalentPanel::m_pAddPointButtonImageList);
}

void TalentPanel::OnCreate() {
    UIBase::OnCreate();
    SetText(m_pTitleNameText, TextTable::Talents);
    // The widget lists are filled by row number; at() throws if the layout has fewer widgets than
    // the table has rows.
    for (size_t i = 0; i < std::size(kTalents); ++i) {
        m_pAddTexts.at(i)->SetText(TextTable::TalentNames[kTalents[i].m_iText]);
    }
}

void TalentPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // The character can be gone by a later call, so RefreshUI and OnAddTalent each test this
    // reference first. It must be set before the RefreshUI at the end, which otherwise draws
    // nothing.
    m_pRole = LivingRef<Role>(args.Get<Ref<Role>>(0).Get());
    m_eReturnPanelType = args.Get<PanelType>(1);
    UIManager& ui = *UIManager::Instance();
    ui.ActiveAllBGPanel(false);
    ui.HideSurface(PanelType::BackPackPanel);
    ui.HideSurface(m_eReturnPanelType);
    std::string all;
    // Until a single talent is asked for, the description holds all of them in one line, with
    // spaces between but none in front.
    for (const Talent& talent : kTalents) all.append(all.empty() ? "" : "     ").append(Explain(talent));
    m_pTalentPointDescriptionText->SetText(all);
    RefreshUI();
}

void TalentPanel::DisablePanel() {
    UIBase::DisablePanel();
    UIManager& ui = *UIManager::Instance();
    ui.DisplaySurface(PanelType::BackPackPanel);
    ui.DisplaySurface(m_eReturnPanelType);
    // The points spent here may have changed what these two show, so they are drawn anew.
    ui.RefreshUIBase(PanelType::BackPackPanel);
    ui.RefreshUIBase(PanelType::PartnerBackPackPanel);
}

void TalentPanel::OnShowTalentPointDescription(Object* widget) {
    if (const Talent* talent = TalentOf(*widget)) m_pTalentPointDescriptionText->SetText(Explain(*talent));
}

// Every refusal comes before the first change, so a point is either spent in full or not at all.
// The dead and those without points get a message; a character whom the save doesn't know is
// passed over silently.
void TalentPanel::OnAddTalent(Object* widget) {
    Role* role = m_pRole.Get();
    const Talent* talent = TalentOf(*widget);
    if (!role || !talent) return;
    if (role->IsDie()) return News::Tell(TextTable::CharacterIsDead);
    CharacterPersist* saved = role->m_pCharacterPersist.get();
    if (!saved || saved->TaSP == 0) return News::Tell(TextTable::NoTalentPoint);
    if (!PersistManager::Instance()->FindCharacterPersist(role->m_iId)) return;
    // The two counters change together: what the talent gains, the free points lose. The test for
    // zero above keeps the unsigned TaSP from wrapping round.
    ++(saved->*talent->m_pSpent);
    --saved->TaSP;
    // ApplyTalents gets a separate record with just the new point. Handing it the saved record
    // would apply the points spent earlier a second time.
    CharacterPersist point;
    point.*talent->m_pSpent = 1;
    ApplyTalents(*role, point);
    PersistManager::Instance()->SaveAll(true);
    if (role->IsLocalPlayer()) News::PlayerChanged();
    RefreshUI();
}

void TalentPanel::RefreshUI() {
    Role* role = m_pRole.Get();
    if (!role) return;
    if (role->IsDie()) return News::Tell(TextTable::CharacterIsDead);
    // Without a saved record only the innate points are shown, and level, experience and free
    // points read 0.
    const CharacterPersist* saved = role->m_pCharacterPersist.get();
    const CharacterInitial& record = *role->m_pInitialData;
    // Half brightness tells that there is nothing to spend. It is only a colour: the refusal
    // itself is made in OnAddTalent.
    const float shade = saved && saved->TaSP > 0 ? 1 : 0.5f;
    for (size_t i = 0; i < std::size(kTalents); ++i) {
        const Talent& talent = kTalents[i];
        const int points = talent.m_Innate(record) + (saved ? saved->*talent.m_pSpent : 0);
        m_pPointTexts.at(i)->SetText(std::to_string(points));
        m_pAddPointButtonImageList.at(i)->SetColor({shade, shade, shade, 1});
    }
    const CharacterData& now = role->m_pCurrentData;
    // One factor scales all three armour values: at 1.5, a head armour of 4 is shown as 6.0.
    const float armour = role->m_pTemporaryArmorClock.Value();
    std::string status = Format(
        TextTable::TalentStatus, OneDecimal(now.m_fHealth), OneDecimal(role->MaxHealth()), OneDecimal(now.m_fMana),
        OneDecimal(role->MaxMana()), OneDecimal(AttackOf(*role, saved)), OneDecimal(role->MaxSpeed()),
        OneDecimal(role->m_fHeadArmor * armour), OneDecimal(role->m_fBodyArmor * armour),
        OneDecimal(role->m_fLimbArmor * armour), saved ? saved->Lv : 0, saved ? saved->Ex : 0, saved ? saved->TaSP : 0);
    status.append("\n").append(TextTable::Skills).append("\n").append(Readable(record.m_sDescription));
    m_pStatusText->SetText(status);
}

TalentAttribute PickTalentAttribute(std::vector<TalentGrowWeight>& table) {
    if (table.empty()) return TalentAttribute::None;
    // A first width of 0 marks a table not summed yet. Weights 1, 0, 3 become the running sums 1,
    // 1, 4. If the first weight is itself 0 the sums are made again at each call, with the same
    // result, since they come from the weights.
    if (table.front().m_fWidth == 0) {
        float width = 0;
        for (TalentGrowWeight& entry : table) entry.m_fWidth = width += entry.m_fWeight;
    }
    const float drawn = Random::Range(0.0f, table.back().m_fWidth);
    // The first sum above the draw wins. With sums 1, 1, 4 a draw of 0.5 takes the first entry and
    // 1.0 the third; an entry of weight 0 can't be taken. If all weights are 0, no sum exceeds the
    // draw and the answer is None.
    const auto found = std::ranges::find_if(table, [drawn](const auto& entry) { return drawn < entry.m_fWidth; });
    return found == table.end() ? TalentAttribute::None : found->m_eTalentGrowType;
}

}  // namespace brakken
