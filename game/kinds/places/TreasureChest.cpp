/*
 * Keeps what lies in a chest from one visit to the next. OnFirstFrame makes an id from the chest's
 * place and asks the cool-down whether it may be searched or stands open and empty. The content is
 * settled by InitSearch at the first search, from the text saved under ContentKey or, if that
 * yields nothing, by chance from the table. Before a save, WriteToPrefs stores what is left, and
 * starts the cool-down once that is nothing. Chests and WrittenChest turn a scene's short form
 * into the objects that carry this component.
 */
#include "game/kinds/places/TreasureChest.h"

#include "engine/platform/Preferences.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/text/Written.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/base/look/ThingPlace.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/save/SaveHooks.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemGenerator.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/PropLooks.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <sstream>

namespace brakken {

namespace {
constexpr double kDay = 24 * 60 * 60;  // until it is full again
}

void TreasureChest::Describe(Fields& f) {
    Prop::Describe(f);
    f("Table", &TreasureChest::m_sTable);
    f("Slots", &TreasureChest::m_iSlots);
    f("Lid", &TreasureChest::m_pLid);
}

void TreasureChest::OnFirstFrame() {
    // The chest fills a record of its own, and m_pPropInitial points into this very object, so the
    // pointer is good only as long as the chest is.
    m_Record.m_eInteractType = EPropInteractType::Search;
    m_Record.m_fInteractTime = 0;
    m_Record.m_ustItemCount = static_cast<uint16_t>(m_iSlots);
    m_pPropInitial = &m_Record;
    // Detached before its place is read: the id comes from the local position, which under a
    // parent would be relative to that parent.
    GetTransform().SetParent(nullptr);
    m_iId = PositionId(LocalPosCache());
    // Entered as a TreasureChest even while empty, and a CoinChest under the same type, so that
    // the save hook finds them. Only one that may be searched is entered as a Prop too.
    Registry::Enter<TreasureChest>(*this);
    if (IsCoolDownOver(ReturnKey(), kDay)) {
        Registry::Enter<Prop>(*this);
    } else {
        m_bKnown = true;  // and empty
        // Starts wide open, instead of swinging up before the player's eyes.
        m_fLid = 1;
    }
}

// The same key as the cool-down's but for its first character, so that both belong to one place.
std::string TreasureChest::ContentKey() const {
    return "B" + ReturnKey().substr(1);
}

// The lid stays open once there is nothing left below it.
void TreasureChest::Update() {
    constexpr float kSeconds = 0.4f, kWide = -105;
    const bool isOpen = IsOpen(*this) || (m_bKnown && IsAllEmpty(m_pStackItemList));
    const float step = FrameTime::m_fDeltaTime / kSeconds;
    // A frame of 0.02 s moves the lid by 0.02 / 0.4 = 0.05, so it opens in twenty such frames.
    // Clamping lets it rest at either end, and smoothstep below eases only the angle shown.
    m_fLid = Clamp01(m_fLid + (isOpen ? step : -step));
    if (m_pLid) m_pLid->SetLocalRotation(AngleAxis(kWide * glm::smoothstep(0.0f, 1.0f, m_fLid), {1, 0, 0}));
}

std::optional<UseOffer> TreasureChest::OfferUse(const Role& user) {
    // A chest not yet searched passes this test, since its list says nothing until InitSearch has
    // run.
    if (m_bKnown && IsAllEmpty(m_pStackItemList)) return std::nullopt;
    return Prop::OfferUse(user);
}

void TreasureChest::Use(Role& user) {
    // Asked before Prop::Use, so that the sound depends on how the chest stood before this use.
    if (user.IsLocalPlayer() && !IsOpen(*this)) PlaySoundAt("ChestOpen", LocalPosCache());
    Prop::Use(user);
}

// Runs once for each chest: m_bKnown also keeps one that is waiting for its cool-down from being
// filled.
void TreasureChest::InitSearch() {
    if (m_bKnown) return;
    m_bKnown = true;
    std::istringstream words(Preferences::GetText(ContentKey()));
    std::string type;
    // Reads triples of type, count and endurance, and ends at the first that doesn't parse. An
    // unknown type, a count below 1 or an item without a record leaves an empty slot.
    for (int index = 0, count = 0, endure = 0; words >> type >> count >> endure; ++index) {
        const auto known = ParseEnum<EItemType>(type);
        const bool isGood = known && count > 0 && StaticInfo::Instance().m_pItemInitialData.Find(*known);
        m_pStackItemList.emplace_back(index);
        if (isGood) m_pStackItemList.back() = StackItem(index, *known, count, endure);
    }
    // With nothing usable saved, the chest is filled afresh; this is also how an emptied one,
    // whose text is empty, gets new content after its day.
    if (!IsAllEmpty(m_pStackItemList)) return;
    m_pStackItemList.clear();
    FillRandom(m_iSlots, ItemTable::PickList(m_sTable));
}

void TreasureChest::WriteToPrefs() const {
    // Nobody has looked inside, so the text saved earlier must stay as it is.
    if (!m_bKnown) return;
    std::string text;
    for (const StackItem& slot : m_pStackItemList) {
        // Empty slots aren't written, so the rest close up: items in slots 0 and 3 come back in 0
        // and 1.
        if (slot.IsEmpty()) continue;
        text += Format("{0} {1} {2} ", EnumName(slot.m_eItemType), slot.m_iCount, slot.m_iEndure);
    }
    Preferences::SetText(ContentKey(), text);
    // Set only if none is running, or each further save would put off the refill: emptied at hour
    // 0 and saved again at hour 5, it is still due at hour 24.
    if (text.empty() && IsCoolDownOver(ReturnKey(), kDay)) SetCoolDown(ReturnKey(), kDay);
}

// `path` must be where the chest will really stand, since the lid is found by it: "Yard/Chest2"
// gives the name "Chest2" and the lid "Yard/Chest2/Lid".
Written WrittenChest(const std::string& path, std::string_view table) {
    return {{"name", path.substr(path.rfind('/') + 1)},
            {"layer", "Prop"},
            {"MeshRenderer", {{"Mesh", "Chest/Box"}}},
            {"MeshCollider", {{"Mesh", "Chest/Box"}}},
            {"TreasureChest", {{"Lid", path + "/Lid"}, {"Table", table}}},
            {"children",
             Written::List(
                 {{{"name", "Lid"}, {"position", {0, 0.42f, -0.27f}}, {"MeshRenderer", {{"Mesh", "Chest/Lid"}}}}})}};
}

namespace {

// `make: {Chests: {Table: Harbour, At: [[12, 4, 90], [3, 8, 0, 2.5]]}}`: what is in them, then for each x, z, where it
// looks, and its height if it isn't on the land. A list alone: `make: {Chests: [[12, 4]]}` holds what most do.
Value Chests(const Value& make) {
    Value result = Value::MakeList(make);
    const std::string table = make.Find("Table") ? make["Table"].Text() : "Chest";
    for (const Value& at : (make.IsMap() ? make["At"] : make).Items()) {
        const ThingPlace thing = ReadThingPlace(at);
        // Numbered by how many are done, so names differ and each path leads to its own lid:
        // Chest0, Chest1 and so on.
        Written chest = WrittenChest("Chest" + std::to_string(result.Items().size()), table);
        chest.Set("position", {thing.m_vPlace.x, thing.m_fHeight.value_or(0), thing.m_vPlace.y});
        chest.Set("rotation", {0, thing.m_fYaw, 0});
        if (!thing.m_fHeight) chest.Set("Grounded", {});
        result.Add(WrittenAt(at, chest));
    }
    return result;
}

}  // namespace

void RegisterChests() {
    RegisterComponent<TreasureChest>("TreasureChest");
    RegisterComponent<CoinChest>("CoinChest");
    SceneFiles::AddExpander("Chests", Chests);
    SaveHooks::BeforeSave([](PersistDataList&) {
        const Role* player = Player();
        if (!player || player->IsDie()) return;  // what the fallen carries isn't saved
        // Skipped for a fallen player, so that what he took and lost is still in the chest's saved
        // text.
        for (const TreasureChest* chest : All<TreasureChest>()) chest->WriteToPrefs();
    });
}

}  // namespace brakken
