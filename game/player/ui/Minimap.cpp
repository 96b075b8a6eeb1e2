/*
 * Takes one picture of the place and puts marks and names over it. MinimapCamera draws on its
 * first frame and then switches itself off; MinimapUi shows its texture and refreshes the marks
 * from Update. PlaceOnMap ties both together: it scales the camera's view by the static canvas
 * size, which a tap changes, so that size must be right before anything is placed. Names are
 * spread in one pass, where each looks for room beside those placed before it, so the order
 * decides who stays put.
 */
#include "game/player/ui/Minimap.h"

#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Villager.h"
#include "game/bodies/match/Flag.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/places/Seats.h"
#include "game/kinds/places/Triggers.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"

#include <algorithm>
#include <map>
#include <optional>

namespace brakken {

namespace {

constexpr Int2 kPicture{1024, 1024};
constexpr int kSamples = 4;  // from so high a tree is a speck
constexpr float kSmall = 200;

// Those whom the player looks for in a town.
bool IsNamed(const Character& character) {
    // The knights and crossbowmen are tested as a range, so a type put between the first and the
    // last in the enum counts as named too.
    const ECharacterType type = character.m_eCharacterType;
    return dynamic_cast<const VillagerSpecial*>(&character) ||
           (character.m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Hero && character.m_iId >= 0) ||
           (type >= ECharacterType::EnglandKnight_Gray && type <= ECharacterType::GermanyCrossbowman_Purple) ||
           type == ECharacterType::VillageChief;
}

// The room that a label takes on the map, as its centre and half its size.
struct NameBox {
    Vec2 m_vCenter, m_vHalf;
    bool Covers(const NameBox& other) const {
        const Vec2 apart = glm::abs(m_vCenter - other.m_vCenter), room = m_vHalf + other.m_vHalf;
        // They overlap only if they are too close on both axes. With half widths of 20 and 30,
        // centres 49 apart can overlap, but at 50 they merely touch, which is allowed.
        return apart.x < room.x && apart.y < room.y;
    }
};

// How far a label moves by it. It is about four times as wide as high.
float HeightsOf(const Vec2& step) {
    // The step is in shares of the label's size, so a whole width counts as four heights: (0.25,
    // 1) becomes (1, 1), about 1.4 heights.
    return glm::length(step * Vec2(4, 1));
}

// Ways to move a label aside, in shares of its size, the shortest first.
const std::vector<Vec2>& StepsAside() {
    static const std::vector<Vec2> kSteps = [] {
        std::vector<Vec2> steps;
        // Up to one width to either side in eighths and up to four heights up or down in quarters:
        // 17 * 33 = 561 steps, with the one that doesn't move among them.
        for (int x = -8; x <= 8; ++x) {
            for (int y = -16; y <= 16; ++y)
                steps.emplace_back(static_cast<float>(x) * 0.125f, static_cast<float>(y) * 0.25f);
        }
        // FindRoom relies on this order to stop early. Steps of equal length keep the order of the
        // grid, so the same names are always laid out alike.
        std::ranges::stable_sort(steps, {}, HeightsOf);
        return steps;
    }();
    return kSteps;
}

Vec2 RoomFor(const Text& text) {
    // The whole size, with a little margin. A NameBox wants half of it, so callers halve it.
    return Vec2(text.PreferredWidth() + 4, text.FontSize() * 1.1f);
}

// Where a name finds room beside those that are placed already: where it was, or as near to its place as can be, up to
// so many heights of it away.
std::optional<NameBox> FindRoom(const NameBox& wanted, const Vec2& last, const Vec2& map,
                                const std::vector<NameBox>& placed, float farthest) {
    const auto moved = [&](const Vec2& shift) {
        // Keeps the whole label on the map, so near an edge it may move less than the step says.
        // The label must be smaller than the map for this.
        return NameBox{glm::clamp(wanted.m_vCenter + shift, wanted.m_vHalf, map - wanted.m_vHalf), wanted.m_vHalf};
    };
    const auto isFree = [&](const NameBox& label) {
        return std::ranges::none_of(placed, [&](const NameBox& other) { return label.Covers(other); });
    };
    // Trying the last shift first, whatever its length, keeps a name from jumping about between
    // updates. A shift of zero needs no try here, as the steps begin with it.
    if (last != Vec2(0) && isFree(moved(last))) return moved(last);
    for (const Vec2& step : StepsAside()) {
        // All later steps are at least as far. With `farthest` at 0 only the step that doesn't
        // move is tried.
        if (HeightsOf(step) > farthest) break;
        // Steps are shares of the whole size, hence twice the half: with a half size of (40, 11),
        // the step (0.125, 0.5) moves the label by (10, 11).
        if (const NameBox label = moved(step * wanted.m_vHalf * 2.0f); isFree(label)) return label;
    }
    return std::nullopt;
}

Vec2 PlaceOnMap(const Vec3& place) {
    // The view gives a share of the picture, so 0.5 on a map 200 wide is 100.
    return Vec2(MinimapCamera::Instance()->m_pCamera->WorldToViewport(place)) * MinimapUi::m_vCanvasSizeDelta;
}

// What no other name may cover: the player, and the names of places, which stay.
std::vector<NameBox> BeginWithPlaces(const Rectangle& names) {
    constexpr Vec2 kPlayer{15, 17};
    std::vector<NameBox> placed;
    if (const Role* player = Player()) placed.push_back({PlaceOnMap(player->LocalPosCache()), kPlayer});
    std::vector<UnitTextBlip*> all;
    names.GetObject().GetAllInChildren(all, true);
    for (const UnitTextBlip* blip : all) {
        const Unit* unit = blip->m_pUnit.Get();
        // People and towns are placed by the callers, one by one. Whatever else is there counts as
        // fixed, even a blip without a unit.
        if (dynamic_cast<const Character*>(unit) || dynamic_cast<const Town*>(unit)) continue;
        // Local places count from the pivot, those of PlaceOnMap from the corner. With a pivot of
        // 0.5 on a map 800 wide, -100 becomes 300.
        const Vec2 place =
            names.ToLocal(blip->GetTransform().Position()) + names.Pivot() * MinimapUi::m_vCanvasSizeDelta;
        placed.push_back({place, RoomFor(*blip->m_pText) * 0.5f});
    }
    return placed;
}

// From the nearest to the farthest.
std::vector<Town*> TownsAround(const Vec3& place) {
    // This is a copy, so sorting it leaves the order in the match alone.
    auto all = Match::Instance()->GetAllTownList();
    std::ranges::sort(all, {}, [&](const Town* town) { return SqrDistance(town->QuietPosCache(), place); });
    return all;
}

// Towns stand so close that their names would cover each other: the farther ones move aside, or only a dot is left of
// them.
void NameTowns(const Rectangle& names) {
    // Distance to the player decides how far a name may move: within 120 up to 4 heights, beyond
    // that up to 1.3.
    constexpr float kNear = 120, kAsideNear = 4, kAside = 1.3f;
    constexpr Vec2 kDot{5, 5};
    const Role* player = Player();
    if (!player) return;
    const Vec2 map = MinimapUi::m_vCanvasSizeDelta;
    std::vector<NameBox> placed = BeginWithPlaces(names);
    std::vector<UnitTextBlip*> all;
    names.GetObject().GetAllInChildren(all, true);
    std::map<const Unit*, UnitTextBlip*> blips;
    // Leads from a town to its blip; towns without one are passed over below.
    for (UnitTextBlip* blip : all) blips[blip->m_pUnit.Get()] = blip;
    // The nearest come first, so they get the best places and the farther ones have to give way.
    for (const Town* town : TownsAround(player->LocalPosCache())) {
        const auto blip = blips.find(town);
        if (blip == blips.end()) continue;
        Text& name = *blip->second->m_pText;
        // An earlier call may have left a dot or nothing here, so the full name must be back
        // before it is measured.
        name.SetText(blip->second->m_sName);
        const Vec2 place = PlaceOnMap(town->LocalPosCache());
        const bool isNear = glm::distance(town->LocalPosCache(), player->LocalPosCache()) < kNear;
        auto room = FindRoom({place, RoomFor(name) * 0.5f}, Vec2(0), map, placed, isNear ? kAsideNear : kAside);
        if (!room) {
            // The dot may not move, as it marks the very place. If even that is covered, the text
            // is left empty.
            room = FindRoom({place, kDot}, Vec2(0), map, placed, 0);
            name.SetText(room ? "•" : "");
        }
        // An empty name is entered too, with no size, because placed.back() below must be this
        // town's. Later labels still can't lie across that point.
        placed.push_back(room.value_or(NameBox{place, Vec2(0)}));
        auto& rectangle = Rectangle::Of(blip->second->GetObject());
        // The anchor stays at the town's true place, and only the shift moves the name away from
        // it.
        rectangle.SetAnchoredPosition(place);
        rectangle.SetAppearance({.m_vShift = placed.back().m_vCenter - place});
    }
}

}  // namespace

void MinimapCamera::OnCreate() {
    SingletonComponent::OnCreate();
    // A second camera that isn't the instance sets nothing up.
    if (!IsInstance()) return;
    m_pCamera = GetObject().GetComponent<Camera>();
    // MinimapUi fetches this texture on its own first frame, so it must exist by then, drawn or
    // not.
    m_pMinimapRenderTexture = std::make_shared<RenderTexture>(kPicture, kSamples, false, true);
    m_pCamera->m_pTarget = m_pMinimapRenderTexture;
    m_pCamera->m_bHasFog = false;
    m_pCamera->m_fDetailBias = 30;
}

// From its doors to the ways out.
void MinimapCamera::FrameTown() {
    constexpr float kAround = 22;
    std::vector<const Unit*> marks;
    std::ranges::copy(World::FindAll<HouseEntrance>(), std::back_inserter(marks));
    // Without doors the camera keeps the view it has; ways out alone don't change it.
    if (marks.empty()) return;
    std::ranges::copy(World::FindAll<TransmitTrigger>(), std::back_inserter(marks));
    Vec3 least = marks.front()->GetTransform().Position(), most = least;
    for (const Unit* mark : marks) {
        least = glm::min(least, mark->GetTransform().Position());
        most = glm::max(most, mark->GetTransform().Position());
    }
    // Half the longer side and a margin: marks spread over 100 by 60 give 50 + 22 = 72.
    const float size = std::max(most.x - least.x, most.z - least.z) / 2 + kAround;
    // The view is only ever narrowed, and the camera is moved only together with that.
    if (size >= m_pCamera->m_fOrthographicSize) return;
    m_pCamera->m_fOrthographicSize = size;
    const Vec3 middle = (least + most) * 0.5f;
    GetTransform().SetPosition({middle.x, GetTransform().Position().y, middle.z});
}

void MinimapCamera::OnFirstFrame() {
    // The framing must come before the one and only rendering, or picture and marks would not
    // agree.
    if (!GameManager::Instance->m_bCombat && !IsOnLargeMap()) FrameTown();
    m_pCamera->Render();
    // It draws no more, but has to stay where it is, since PlaceOnMap goes on using its view.
    m_pCamera->SetEnabled(false);
    m_pMinimapRenderTexture->Finish();
}

void MinimapUi::Describe(Fields& f) {
    f("RawImage", &MinimapUi::m_pRawImage);
    f("BlipRoot", &MinimapUi::m_pBlipRoot);
    f("TextBlipRoot", &MinimapUi::m_pTextBlipRoot);
    f("PlayerBlip", &MinimapUi::m_pPlayerBlipPrefab);
    f("FlagBlip", &MinimapUi::m_pFlagBlipPrefab);
    f("UnitTextBlip", &MinimapUi::m_pUnitTextBlipPrefab);
}

void MinimapUi::OnCreate() {
    SingletonComponent::OnCreate();
    // The size is static and outlives the scene, so a map left large must be set back here to
    // match m_bIsSmall.
    if (IsInstance()) m_vCanvasSizeDelta = Vec2(kSmall);
}

void MinimapUi::OnFirstFrame() {
    const MinimapCamera* camera = MinimapCamera::Instance();
    if (!camera) return GetObject().SetActive(false);
    m_pRawImage->SetTexture(camera->m_pMinimapRenderTexture->Texture());
    for (Flag* flag : All<Flag>()) CreateFlagBlip(*flag);
}

// Later ones lie below earlier ones, so that the player's own stays on top.
template <class T>
T* MinimapUi::Create(const Ref<Object>& original, const Ref<Transform>& root) {
    Object* copy = World::Copy(*original, root.Get());
    copy->GetTransform().SetSiblingIndex(0);
    return copy->GetComponent<T>();
}

UnitTextBlip* MinimapUi::CreateUnitTextBlip() {
    return Create<UnitTextBlip>(m_pUnitTextBlipPrefab, m_pTextBlipRoot);
}

FlagBlip* MinimapUi::CreateFlagBlip(Flag& flag) {
    auto* blip = Create<FlagBlip>(m_pFlagBlipPrefab, m_pBlipRoot);
    blip->Setup(flag);
    return blip;
}

void MinimapUi::Update() {
    // In the frames between, the marks stand still, which spares the walk over all the people.
    if (FrameTime::m_iTimeframeCountRemainder16 != 0) return;
    MarkPlayer();
    if (!GameManager::Instance->m_bCombat) MarkPeople();
}

void MinimapUi::MarkPlayer() {
    Role* player = Player();
    // Made on first use, even when there is no player yet; it is then hidden until there is one.
    if (!m_pPlayerBlip) m_pPlayerBlip = Create<CharacterBlip>(m_pPlayerBlipPrefab, m_pBlipRoot);
    m_pPlayerBlip->GetObject().SetActive(player && !player->IsDie());
    if (player) m_pPlayerBlip->Setup(*player);
}

void MinimapUi::MarkPeople() {
    size_t count = 0;
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* character : team) {
            if (!IsNamed(*character)) continue;
            // The list grows to the largest number of people so far and its blips are used again,
            // so a blip may show someone else next time.
            if (count == m_pPeopleBlipList.size()) m_pPeopleBlipList.emplace_back(CreateUnitTextBlip());
            UnitTextBlip& blip = *m_pPeopleBlipList[count++];
            blip.GetObject().SetActive(true);
            blip.Setup(*character, character->m_pInitialData->m_sName, {0, 0, 0, 0});
        }
    }
    // Those left over from a time with more people are hidden, not destroyed.
    for (size_t i = count; i < m_pPeopleBlipList.size(); ++i) m_pPeopleBlipList[i]->GetObject().SetActive(false);
    // Spreading is of use only while the names show, which they don't on the small map.
    if (!m_bIsSmall && !IsOnLargeMap()) SpreadPeopleNames(count);
}

// On a market everybody stands close together.
void MinimapUi::SpreadPeopleNames(size_t count) {
    // The longest step is about 5.7 heights, so this limit cuts off none of them.
    constexpr float kAnywhere = 100;
    std::vector<NameBox> placed = BeginWithPlaces(Rectangle::Of(m_pTextBlipRoot->GetObject()));
    for (size_t i = 0; i < count; ++i) {
        const UnitTextBlip& blip = *m_pPeopleBlipList[i];
        auto& rectangle = Rectangle::Of(blip.GetObject());
        const Vec2 place = rectangle.AnchoredPosition();
        const NameBox wanted{place, RoomFor(*blip.m_pText) * 0.5f};
        // The shift from the last update goes in as the first try. Where no step finds room, the
        // name stays at its own place and overlaps.
        const NameBox label =
            FindRoom(wanted, rectangle.GetAppearance().m_vShift, m_vCanvasSizeDelta, placed, kAnywhere)
                .value_or(wanted);
        placed.push_back(label);
        rectangle.SetAppearance({.m_vShift = label.m_vCenter - place});
    }
}

// The large one takes the place of everything else.
void MinimapUi::OnClickMiniMap() {
    const auto& holder = *GetObject().Parent()->GetComponent<Rectangle>();
    // Until the last line m_bIsSmall tells how the map was before the tap, so true here means that
    // it becomes large.
    UIManager::Instance()->ActiveInGamePanel(!m_bIsSmall);
    // Square in both cases; the large map is as wide as its holder is high.
    m_vCanvasSizeDelta = Vec2(m_bIsSmall ? holder.Size().y : kSmall);
    GetObject().GetComponent<Rectangle>()->SetSizeDelta(m_vCanvasSizeDelta);
    m_pTextBlipRoot->GetObject().SetActive(m_bIsSmall);
    constexpr float kToBeFound = 1.6f;  // among a hundred names
    if (m_pPlayerBlip) m_pPlayerBlip->GetTransform().SetLocalScale(Vec3(m_bIsSmall ? kToBeFound : 1));
    // Comes after the new size is set, since the names are placed and clamped by it.
    if (m_bIsSmall) NameTowns(Rectangle::Of(m_pTextBlipRoot->GetObject()));
    m_bIsSmall = !m_bIsSmall;
}

}  // namespace brakken
