/*
 * Turns the author's description of a land into heights, shares of climate, ground colours and
 * places for hamlets, trees and rocks. Reckon drives it in a fixed order: lists by square first,
 * then the climate grid, then the height grid, and last the hamlets, trees and rocks, since each
 * step asks the ones before it. Heights, bareness and colours are rules of a place alone, built
 * from smooth noise and from the author's shapes found through the lists. Inside the land the
 * stored height grid answers, beyond its edge the rule itself. Planting and settling draw from
 * dice seeded by the land, so the same description gives the same result.
 */
#include "game/base/look/land/Land.h"

#include "engine/platform/Parallel.h"
#include "engine/render/Noise.h"
#include "game/base/look/Palette.h"
#include "game/base/look/land/Ground.h"
#include "game/base/look/land/Plants.h"
#include "game/base/look/places/Hamlets.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace brakken {

namespace {
// One row for each EClimate, in the order of the enum, because the climate's number is the index.
// A row without a rock name takes the default of ClimateRow.
constexpr ClimateRow kClimates[] = {
    {{palette::kGrass[0], palette::kGrass[1], palette::kGrass[2]},
     Hex(0x8E8A7C),
     Hex(0x9E805C),
     Hex(0xCFCBC0, 1),
     {"Oak", "Pine", "Oak", "Poplar"},
     1},
    {{Hex(0x8F8A48), Hex(0xA9924C), Hex(0xB58848)},
     Hex(0x8C8270),
     Hex(0x8A6A4C),
     Hex(0xD6CBBA, 1),
     {"AutumnOak", "Pine", "AutumnOak", "BareTree"},
     .8f},
    {{Hex(0xD8DEE2), Hex(0xE4E7E8), Hex(0xCDD6DC)},
     Hex(0x8A8C90),
     Hex(0xB3A594),
     Hex(0xD2D4D8, 1),
     {"SnowPine", "SnowPine", "BareTree", "SnowPine"},
     0,
     "SnowRock"},
    {{Hex(0xD6B888), Hex(0xCDA974), Hex(0xE0C89C)},
     Hex(0xB08A62),
     Hex(0xB98F60),
     Hex(0xDED2BE, 1),
     {"Palm", "Cactus", "Palm", "Cactus"},
     .05f,
     "SandRock"},
    {{Hex(0xA79C5C), Hex(0xB8A766), Hex(0x98925A)},
     Hex(0x9A8A70),
     Hex(0xA88A62),
     Hex(0xD6CDBC, 1),
     {"Poplar", "Bush", "Oak", "Bush"},
     .7f},
};

// Metres between the corners of the climate grid; ClimatesAt blends between them, so borders stay
// smooth though the rule is asked rarely.
constexpr float kClimateCell = 4;
constexpr float kBank = 7;  // from the shore to the height of the land

Vec2 FootOf(const Land::Hamlet& hamlet) {
    return {hamlet.m_vFoot.x, hamlet.m_vFoot.z};
}
}  // namespace

const ClimateRow& LookOf(EClimate climate) {
    return kClimates[static_cast<size_t>(climate)];
}

// The numbers must stay those of EClimate, which also index kClimates and the shares of Climates.
std::span<const EnumEntry> EnumEntriesOf(EClimate) {
    static constexpr EnumEntry entries[] = {{0, "Meadow"}, {1, "Autumn"}, {2, "Winter"}, {3, "Desert"}, {4, "Steppe"}};
    return entries;
}

void LandLevel::Describe(Fields& f) {
    f("At", &LandLevel::m_vAt);
    f("Radius", &LandLevel::m_fRadius);
    f("Fade", &LandLevel::m_fFade);
    f("Bare", &LandLevel::m_bBare);
}

void LandPath::Describe(Fields& f) {
    f("Points", &LandPath::m_vPoints);
    f("Width", &LandPath::m_fWidth);
    f("Paved", &LandPath::m_bPaved);
}

void LandField::Describe(Fields& f) {
    f("From", &LandField::m_vFrom);
    f("To", &LandField::m_vTo);
    f("Color", &LandField::m_Color);
    f("Crop", &LandField::m_fCrop);
}

void LandWater::Describe(Fields& f) {
    f("Points", &LandWater::m_vPoints);
    f("Width", &LandWater::m_fWidth);
}

void LandRidge::Describe(Fields& f) {
    f("Points", &LandRidge::m_vPoints);
    f("Width", &LandRidge::m_fWidth);
    f("Height", &LandRidge::m_fHeight);
}

void LandWood::Describe(Fields& f) {
    f("At", &LandWood::m_vAt);
    f("Radius", &LandWood::m_fRadius);
}

void LandCountry::Describe(Fields& f) {
    f("Climate", &LandCountry::m_eClimate);
    f("Points", &LandCountry::m_vPoints);
}

// Rounds up so that a started square at the far side still has its list, and empties what was
// there. A land of 160 metres with kFarAround on both sides is 1040 metres wide, which makes 65
// squares a side.
void LandLists::Start(const Vec2& from, const Vec2& to) {
    m_vFrom = from;
    m_vSquares = Int2(glm::ceil((to - from) / kSquare));
    m_Lists.assign(static_cast<size_t>(m_vSquares.x) * static_cast<size_t>(m_vSquares.y), {});
}

// Enters the index in each square its box touches, cut to the grid; a box wholly outside enters
// none, because last then lies before first. A list thus holds candidates, and callers still
// measure the true distance.
void LandLists::Add(uint32_t index, const Vec2& low, const Vec2& high) {
    const Int2 first = glm::max(Int2(glm::floor((low - m_vFrom) / kSquare)), Int2(0));
    const Int2 last = glm::min(Int2(glm::floor((high - m_vFrom) / kSquare)), m_vSquares - 1);
    for (int z = first.y; z <= last.y; ++z) {
        for (int x = first.x; x <= last.x; ++x) m_Lists[static_cast<size_t>(z * m_vSquares.x + x)].push_back(index);
    }
}

// One square is enough to look in, as long as Add was given a box that includes the reach of the
// thing. Outside the grid the answer is empty. The span looks into the list itself, so it must not
// be kept across an Add.
std::span<const uint32_t> LandLists::Near(float x, float z) const {
    const Int2 at(glm::floor((Vec2(x, z) - m_vFrom) / kSquare));
    if (std::min(at.x, at.y) < 0 || at.x >= m_vSquares.x || at.y >= m_vSquares.y) return {};
    return m_Lists[static_cast<size_t>(at.y * m_vSquares.x + at.x)];
}

// Measures to the nearest point of the stretch, ends included. From (0,0) along (10,0), the point
// (13,4) gives t = 1.3, held to 1, and so a distance of 5. The small minimum keeps a stretch of no
// length from dividing by zero.
float LandStretch::Distance(const Vec2& point) const {
    const float t = Clamp01(glm::dot(point - m_vFrom, m_vAlong) / std::max(1e-6f, glm::dot(m_vAlong, m_vAlong)));
    return glm::length(point - m_vFrom - m_vAlong * t);
}

// Each pair of neighbouring points makes one stretch, so a single point makes none. `reach` is how
// far beyond half the width the stretch still has an effect; too small a reach would cut that
// effect off at the border of a square.
void LandStretches::Add(const std::vector<Vec2>& points, float width, float height, float reach) {
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec2 &from = points[i], &to = points[i + 1];
        // The index is the place the stretch is about to take in m_All, so this has to come before
        // the push_back.
        m_Lists.Add(static_cast<uint32_t>(m_All.size()), glm::min(from, to) - width * .5f - reach,
                    glm::max(from, to) + width * .5f + reach);
        m_All.push_back({from, to - from, width * .5f, height});
    }
}

void Land::MakeLists() {
    // The lists reach as far as the last hills, because HeightRule is asked out there too.
    const Vec2 reach = m_vSize * .5f + kFarAround, from = m_vMiddle - reach, to = from + reach * 2.0f;
    for (LandLists* lists : {&m_LevelLists, &m_FieldLists, &m_WoodLists, &m_HamletLists, &m_Paths.m_Lists,
                             &m_Waters.m_Lists, &m_Ridges.m_Lists})
        lists->Start(from, to);
    for (uint32_t i = 0; i < m_pLevels.size(); ++i) {
        const LandLevel& level = m_pLevels[i];
        const Vec2 at(level.m_vAt.x, level.m_vAt.z);
        // Bareness fades out at 1.1 times the radius, which can lie beyond a short fade: radius 20
        // with fade 0 needs 22.
        const float radius = std::max(level.m_fRadius + level.m_fFade, level.m_fRadius * 1.1f);
        m_LevelLists.Add(i, at - radius, at + radius);
    }
    for (uint32_t i = 0; i < m_pFields.size(); ++i) m_FieldLists.Add(i, m_pFields[i].m_vFrom, m_pFields[i].m_vTo);
    for (uint32_t i = 0; i < m_pWoods.size(); ++i) {
        // Half a radius more leaves some room for the noise that Paint and PlantTrees add to the
        // distance.
        const float radius = m_pWoods[i].m_fRadius * 1.5f;
        m_WoodLists.Add(i, m_pWoods[i].m_vAt - radius, m_pWoods[i].m_vAt + radius);
    }
    // Just over the 1.3 metres beyond the edge at which Bareness lets a path end.
    for (const LandPath& path : m_pPaths) m_Paths.Add(path.m_vPoints, path.m_fWidth, 0, 1.4f);
    // The bank itself, and 4 metres for the wobble of the shore in HeightRule, which moves it by
    // up to 3.5 for noise between 0 and 1.
    for (const LandWater& water : m_pWaters) m_Waters.Add(water.m_vPoints, water.m_fWidth, 0, kBank + 4);
    // The noise in HeightRule moves the foot of a ridge by up to 9 metres, so 10 holds it.
    for (const LandRidge& ridge : m_pRidges) m_Ridges.Add(ridge.m_vPoints, ridge.m_fWidth, ridge.m_fHeight, 10);
}

// Lists the author's part alone; what Reckon works out is not a field.
void Land::Describe(Fields& f) {
    f("Size", &Land::m_vSize);
    f("Cell", &Land::m_fCell);
    f("Seed", &Land::m_iSeed);
    f("Colors", &Land::m_iColors);
    f("Climate", &Land::m_eClimate);
    f("Relief", &Land::m_fRelief);
    f("Rim", &Land::m_fRim);
    f("Levels", &Land::m_pLevels);
    f("Paths", &Land::m_pPaths);
    f("Fields", &Land::m_pFields);
    f("Waters", &Land::m_pWaters);
    f("Ridges", &Land::m_pRidges);
    f("Woods", &Land::m_pWoods);
    f("Countries", &Land::m_pCountries);
    f("Base", &Land::m_fBase);
    f("PlantSize", &Land::m_fPlantSize);
    f("Water", &Land::m_fWater);
    f("Trees", &Land::m_fTrees);
    f("Grass", &Land::m_fGrass);
    f("Rocks", &Land::m_fRocks);
    f("Hamlets", &Land::m_fHamlets);
}

// The order matters: HeightRule needs the lists, hamlets need heights and climates, and trees keep
// clear of the hamlets already placed.
void Land::Reckon(const Vec2& middle) {
    m_vMiddle = middle;
    MakeLists();
    constexpr float kAround = 80;
    // The climate grid is a square around the longer side. For 160 metres, half is 160, so 320 / 4
    // + 1 = 81 corners a side; the one more closes the last cell.
    const float half = std::max(m_vSize.x, m_vSize.y) * .5f + kAround;
    m_vClimateFrom = middle - half;
    m_iClimateSide = static_cast<int>(2 * half / kClimateCell) + 1;
    MakeClimates();
    m_pHeights = HeightGrid::Make(middle - m_vSize * .5f, m_vSize, m_fCell,
                                  [this](float x, float z) { return HeightRule(x, z); });
    // Settle steps along the roads by this distance, so with 0 it would not come to an end.
    if (m_fHamlets > 0) Settle();
    if (m_fTrees > 0) PlantTrees();
    if (m_fRocks > 0) ScatterRocks();
    // Tens of thousands are put up faster when neighbours follow each other.
    if (IsLarge(*m_pHeights))
        std::ranges::stable_sort(m_Plants, {}, [](const Plant& plant) {
            // Orders by columns of 32 metres in x, then by z within a column; the stable sort
            // keeps the order of planting inside a square.
            constexpr float kSquare = 32;
            return std::pair(std::floor(plant.m_vFoot.x / kSquare), std::floor(plant.m_vFoot.z / kSquare));
        });
}

// The foot is sunk by a tenth of the size, about 12 centimetres at size 1.2, so that no gap shows
// under it on a slope.
void Land::Plan(const std::string& plant, float x, float z, float yaw, float size, float trunk) {
    m_Plants.push_back({plant, {x, HeightAt(x, z) - .1f * size, z}, yaw, size, trunk});
}

// Works in layers, and later ones win: waves, hills around the edge, ridges, water, and last the
// levels, so that a town stays flat even beside a river or under a ridge. It reads only the
// author's part and the lists, so it can be asked before the height grid exists.
float Land::HeightRule(float x, float z) const {
    const auto seed = static_cast<float>(m_iSeed);
    float height = m_fBase;
    height += (FractalNoise({x * .045f, seed * 3.3f, z * .045f}, 3) - .5f) * m_fRelief;
    height += (FractalNoise({x * .012f, seed * 5.1f, z * .012f}, 2) - .5f) * m_fRelief * 2.5f;
    // Hills begin before the edge and grow beyond it.
    const float out =
        std::max(std::fabs(x - m_vMiddle.x) / (m_vSize.x * .5f), std::fabs(z - m_vMiddle.y) / (m_vSize.y * .5f));
    // `out` is 1 at the edge. In a land of 160 metres the hills start at .72, some 58 metres from
    // the middle, and are full at 108; the higher ones behind them rise from 128 to 320 metres.
    const float lumps = FractalNoise({x * .02f, seed, z * .02f}, 3);
    height += m_fRim * glm::smoothstep(.72f, 1.35f, out) * (.55f + .9f * lumps);
    height += m_fRim * 3 * glm::smoothstep(1.6f, 4.0f, out) *
              std::pow(FractalNoise({x * .0065f, seed + 5, z * .0065f}, 4), 1.6f);
    const Vec2 place(x, z);
    if (const auto near = m_Ridges.m_Lists.Near(x, z); !near.empty()) {
        const float rough = FractalNoise({x * .05f, seed + 9, z * .05f}, 4);
        float highest = 0;
        for (const uint32_t i : near) {
            const LandStretch& ridge = m_Ridges.m_All[i];
            // 1 on the crest, 0 at the foot. The noise shifts the distance, which makes the foot
            // ragged.
            const float up = Clamp01(1 - (ridge.Distance(place) + 18 * (rough - .5f)) / ridge.m_fHalf);
            // The highest stretch counts, not the sum, or the ridge would double its height
            // wherever two stretches meet.
            highest = std::max(highest, ridge.m_fHeight * up * (.55f + .9f * rough));
        }
        // Folding the noise at its middle turns smooth waves into sharp creases.
        const float crags = std::fabs(2 * FractalNoise({x * .085f, seed + 13, z * .085f}, 3) - 1);
        highest *= .78f + 1.3f * crags;
        height += highest;
    }
    if (const auto near = m_Waters.m_Lists.Near(x, z); !near.empty()) {
        const float wobble = 7 * (FractalNoise({x * .06f, seed + 11, z * .06f}, 2) - .5f);
        float shore = 1e9f;  // how far away; negative in the water
        for (const uint32_t i : near) {
            const LandStretch& water = m_Waters.m_All[i];
            // Narrow water wobbles less, or a brook would be pinched shut: at width 9, half is 4.5
            // and the wobble counts .36.
            shore =
                std::min(shore, water.Distance(place) - water.m_fHalf + std::min(1.0f, water.m_fHalf * .08f) * wobble);
        }
        // The bed falls too steeply for any way to lead there.
        const float edge = m_fWater + .1f;
        // Both sides give `edge` at shore 0, so the ground has no step there. Outwards it reaches
        // its own height after kBank metres, inwards the bed after 2.4.
        height = shore > 0 ? glm::mix(edge, height, glm::smoothstep(0.0f, kBank, shore))
                           : glm::mix(edge, m_fWater - 3.2f, glm::smoothstep(0.0f, -2.4f, shore));
    }
    for (const uint32_t i : m_LevelLists.Near(x, z)) {
        const LandLevel& level = m_pLevels[i];
        const float away = glm::length(Vec2(x - level.m_vAt.x, z - level.m_vAt.z));
        // Flat within the radius, the land's own height after the fade. Where levels overlap, the
        // later one in the author's list has the last word.
        height =
            glm::mix(level.m_vAt.y, height, glm::smoothstep(level.m_fRadius, level.m_fRadius + level.m_fFade, away));
    }
    // Without rivers, hollows below the lakes are filled up to this depth. With rivers the bed
    // must stay deep, as its steepness bars the way.
    constexpr float kWades = 1;  // nobody swims
    return m_pWaters.empty() ? std::max(height, m_fWater - kWades) : height;
}

// Needs the height grid, so it is of use only after Reckon has made it; IsInside asks the grid as
// well.
float Land::HeightAt(float x, float z) const {
    return IsInside(x, z) ? m_pHeights->Height(x, z) : HeightRule(x, z);
}

// The strongest of path, level and shore counts, not their sum. A path 2.5 wide is at its barest
// up to .55 metres from its middle and ends at 2.55.
float Land::Bareness(float x, float z) const {
    float bare = 0;
    for (const uint32_t i : m_Paths.m_Lists.Near(x, z)) {
        const LandStretch& path = m_Paths.m_All[i];
        bare = std::max(bare, .95f * glm::smoothstep(path.m_fHalf + 1.3f, std::max(0.0f, path.m_fHalf - .7f),
                                                     path.Distance({x, z})));
    }
    for (const uint32_t i : m_LevelLists.Near(x, z)) {
        const LandLevel& level = m_pLevels[i];
        if (!level.m_bBare) continue;
        const float away = glm::length(Vec2(x - level.m_vAt.x, z - level.m_vAt.z));
        bare = std::max(bare, .9f * glm::smoothstep(level.m_fRadius * 1.1f, level.m_fRadius * .8f, away));
    }
    // Only where the author has set water; otherwise the height need not be asked.
    if (m_fWater > -999) bare = std::max(bare, .9f * glm::smoothstep(m_fWater + .9f, m_fWater + .2f, HeightAt(x, z)));
    return bare;
}

// Takes in a part of the fade too: with radius 20 and fade 15 it reaches 24.5 metres.
bool Land::IsOnLevel(float x, float z) const {
    return std::ranges::any_of(m_LevelLists.Near(x, z), [&](uint32_t index) {
        const LandLevel& level = m_pLevels[index];
        return glm::length(Vec2(x - level.m_vAt.x, z - level.m_vAt.z)) < level.m_fRadius + level.m_fFade * .3f;
    });
}

// 1 is level ground, about .71 a slope of 45 degrees. Beyond the grid it is reckoned from four
// heights around the place.
float Land::UpwardNormal(float x, float z) const {
    if (IsInside(x, z)) return m_pHeights->Normal(x, z).y;
    constexpr float kStep = 2;  // far away nobody sees small slopes
    const Vec3 slope(HeightRule(x - kStep, z) - HeightRule(x + kStep, z), 2 * kStep,
                     HeightRule(x, z - kStep) - HeightRule(x, z + kStep));
    return glm::normalize(slope).y;
}

bool Land::IsInside(float x, float z) const {
    const Vec2 at = Vec2(x, z) - m_pHeights->Corner();
    return std::min(at.x, at.y) > 0 && at.x < m_vSize.x && at.y < m_vSize.y;
}

// The shares add up to 1. Without countries the land's own climate has all of it; otherwise the
// grid is blended, and beyond the grid the rule is asked directly.
Land::Climates Land::ClimatesAt(float x, float z) const {
    Climates shares{};
    if (m_pCountries.empty()) {
        shares[static_cast<size_t>(m_eClimate)] = 1;
        return shares;
    }
    const Vec2 at = (Vec2(x, z) - m_vClimateFrom) / kClimateCell;
    // The last row and column are left out, because the blend below also reads the next corner in
    // both directions.
    if (std::min(at.x, at.y) < 0 || std::max(at.x, at.y) >= static_cast<float>(m_iClimateSide - 1))
        return ClimateRule(x, z);
    const Int2 low(at);
    const Vec2 t = at - Vec2(low);
    // The grid lies row by row, so the corner one step further in z is m_iClimateSide entries on.
    const Climates* corner = &m_Climates[static_cast<size_t>(low.y * m_iClimateSide + low.x)];
    for (size_t i = 0; i < shares.size(); ++i) {
        shares[i] = glm::mix(glm::mix(corner[0][i], corner[1][i], t.x),
                             glm::mix(corner[m_iClimateSide][i], corner[m_iClimateSide + 1][i], t.x), t.y);
    }
    return shares;
}

void Land::MakeClimates() {
    if (m_pCountries.empty()) return;
    m_Climates.resize(static_cast<size_t>(m_iClimateSide) * static_cast<size_t>(m_iClimateSide));
    // Workers share no entry: each writes its own stretch of the grid, and ClimateRule only reads
    // the countries.
    ParallelFor(m_Climates.size(), 512, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) {
            const Vec2 place =
                m_vClimateFrom +
                Vec2(static_cast<int>(i) % m_iClimateSide, static_cast<int>(i) / m_iClimateSide) * kClimateCell;
            m_Climates[i] = ClimateRule(place.x, place.y);
        }
    });
}

Land::Climates Land::ClimateRule(float x, float z) const {
    Climates shares{};
    // Ragged borders: the place asked for is moved a little; within a few metres one country fades into the next.
    constexpr float kRagged = 90, kFade = 6;
    const Vec2 place =
        Vec2(x, z) +
        kRagged * (Vec2(FractalNoise({x * .03f, 31, z * .03f}, 3), FractalNoise({x * .03f, 57, z * .03f}, 3)) - .5f);
    Climates away;
    away.fill(1e9f);
    for (const LandCountry& country : m_pCountries) {
        // Kept by climate, not by country, so two countries of the same climate join without a
        // border.
        float& nearest = away[static_cast<size_t>(country.m_eClimate)];
        for (const Vec2& point : country.m_vPoints) nearest = std::min(nearest, glm::distance(point, place));
    }
    const float nearest = *std::ranges::min_element(away);
    float sum = 0;
    // The nearest climate gets 1, so the sum cannot be 0. Distances of 20 and 26 give 1 and .5,
    // which become two thirds and one third. A climate that no country has is far too distant to
    // get a share.
    for (size_t i = 0; i < shares.size(); ++i) sum += shares[i] = Clamp01(1 - (away[i] - nearest) / (2 * kFade));
    for (float& share : shares) share /= sum;
    return shares;
}

// With equal shares the climate that comes first in the enum wins.
EClimate Land::ClimateAt(float x, float z) const {
    const Climates shares = ClimatesAt(x, z);
    return static_cast<EClimate>(std::ranges::max_element(shares) - shares.begin());
}

float Land::GrassAt(float x, float z) const {
    if (IsCliff(x, z)) return 0;
    const Climates shares = ClimatesAt(x, z);
    float sum = 0;
    for (size_t i = 0; i < shares.size(); ++i) sum += shares[i] * kClimates[i].m_fGrass;
    return sum;
}

// A wall of rock, where nothing takes root.
bool Land::IsCliff(float x, float z) const {
    // Only near a ridge, so a steep river bank is no cliff. The list is asked first, as it costs
    // less than a slope.
    return !m_Ridges.m_Lists.Near(x, z).empty() && UpwardNormal(x, z) < .8f;
}

// Answers by squares of the lists, so a road a little outside the box can count too. The step is
// half a square, so that no square lying wholly in the box is missed.
bool Land::IsFine(const Vec2& from, const Vec2& to) const {
    constexpr float kStep = 8;
    for (float z = from.y; z <= to.y; z += kStep) {
        for (float x = from.x; x <= to.x; x += kStep) {
            if (!m_Paths.m_Lists.Near(x, z).empty() || !m_Waters.m_Lists.Near(x, z).empty() ||
                !m_FieldLists.Near(x, z).empty())
                return true;
        }
    }
    return false;
}

// Colours are laid over each other: grass, woods, the pale heights, cliffs and last the fields.
// Alpha is gathered apart from that, as bareness.
Color Land::Paint(float x, float z) const {
    const Climates shares = ClimatesAt(x, z);
    // A copy of the strongest row, whose grass and cliff are then replaced by the mix of all
    // climates.
    ClimateRow climate = kClimates[static_cast<size_t>(std::ranges::max_element(shares) - shares.begin())];
    const auto mixed = [&](auto get) {
        Color sum(0, 0, 0, 0);
        for (size_t i = 0; i < shares.size(); ++i) {
            const Color& color = get(kClimates[i]);
            sum = {sum.r + shares[i] * color.r, sum.g + shares[i] * color.g, sum.b + shares[i] * color.b,
                   sum.a + shares[i] * color.a};
        }
        return sum;
    };
    for (int i = 0; i < 3; ++i) climate.m_Grass[i] = mixed([i](const ClimateRow& row) { return row.m_Grass[i]; });
    climate.m_Cliff = mixed([](const ClimateRow& row) { return row.m_Cliff; });
    const auto seed = static_cast<float>(m_iColors ? m_iColors : m_iSeed);
    const float n = FractalNoise({x * .035f, seed, z * .035f}, 3);
    // Low noise shows the first colour, about .5 the second, from .68 on the third.
    Color color = Lerp(climate.m_Grass[0], climate.m_Grass[1], glm::smoothstep(.3f, .5f, n));
    color = Lerp(color, climate.m_Grass[2], glm::smoothstep(.5f, .68f, n));
    for (const uint32_t i : m_WoodLists.Near(x, z)) {  // old leaves and shade
        const LandWood& wood = m_pWoods[i];
        // The same noise as for the grass bends the edge of the wood, so its shade follows the
        // patches of colour.
        const float inside =
            glm::smoothstep(1.1f, .75f, (glm::distance(wood.m_vAt, {x, z}) + 110 * (n - .5f)) / wood.m_fRadius);
        color = Lerp(color, palette::Brighter(color, .84f), inside);
    }
    if (!m_pRidges.empty()) {
        const float up = HeightAt(x, z) - m_fBase;
        // Begins between 19 and 23 metres above the plain, moved up or down by the noise. Cliffs
        // are painted after it, so steep faces stay rock.
        color = Lerp(color, Hex(0xE9ECEE), glm::smoothstep(19.0f, 23.0f, up + 12 * (n - .5f)));
    }
    color = Lerp(color, climate.m_Cliff, glm::smoothstep(.80f, .62f, UpwardNormal(x, z)));
    color.a = Bareness(x, z);
    for (const uint32_t i : m_HamletLists.Near(x, z)) {  // trodden yards
        const float away = glm::distance(FootOf(m_Hamlets[i]), {x, z});
        color.a = std::max(color.a, .62f * glm::smoothstep(kHamletRadius * 1.5f, kHamletRadius * .6f, away));
    }
    for (const uint32_t i : m_FieldLists.Near(x, z)) {
        const LandField& field = m_pFields[i];
        const Vec2 size = field.m_vTo - field.m_vFrom, at = Vec2(x, z) - field.m_vFrom;
        // The list only says that the field touches this square, so the exact bounds are asked
        // here.
        if (std::min(at.x, at.y) < 0 || at.x > size.x || at.y > size.y) continue;
        constexpr float kStrip = 5;  // each a little lighter or darker than its neighbour
        // Strips run along the longer side. In a field of 40 by 20 they are counted across the 20,
        // and 7 metres in is strip 1, a lighter one.
        const int strip = static_cast<int>((size.x > size.y ? at.y : at.x) / kStrip);
        const Color crop = palette::Brighter(field.m_Color, strip % 2 ? 1.04f : .95f);
        // A field covers whatever colour was below but keeps a path's bareness. Ploughed earth
        // gets at least .34, still under the .5 from which bare earth shows.
        color = {crop.r, crop.g, crop.b, std::max(color.a, field.m_fCrop > 0 ? 0 : .34f)};
    }
    return color;
}

// Asks eight points on a ring of 14 metres, not the place itself; points outside the land are
// passed over.
bool Land::IsAtWater(float x, float z) const {
    constexpr float kSteps = 14;
    for (int i = 0; i < 8; ++i) {
        const float angle = static_cast<float>(i) * kPi / 4;
        const Vec2 at = Vec2(x, z) + Vec2(std::sin(angle), std::cos(angle)) * kSteps;
        if (IsInside(at.x, at.y) && m_pHeights->Height(at.x, at.y) < m_fWater) return true;
    }
    return false;
}

void Land::PlantTrees() {
    Dice dice(static_cast<uint32_t>(m_iSeed) * 31 + 7);
    constexpr float kAround = 70;  // beyond the edge
    const Vec2 reach = m_vSize * .5f + kAround;
    const float room = 2.8f * m_fPlantSize;  // no tree grows through another
    // Tries, not trees: 160 metres give a reach of 150 and so 540 of them. Plants of double size
    // get a quarter as many.
    const auto count =
        static_cast<int>(reach.x * reach.y * 4 * .006f * std::max(1.0f, m_fTrees) / (m_fPlantSize * m_fPlantSize));
    constexpr int kLoners = 60;  // of so many who found no wood, one stands alone
    std::vector<Vec2> taken;
    LandLists takenLists;
    takenLists.Start(m_vMiddle - reach, m_vMiddle + reach);
    for (int i = 0; i < count; ++i) {
        const float x = m_vMiddle.x + dice.Range(-reach.x, reach.x), z = m_vMiddle.y + dice.Range(-reach.y, reach.y);
        const float yaw = dice.Range(0, 360), size = dice.Range(.9f, 1.35f) * m_fPlantSize;
        // All dice are thrown before the first test, so a place turned down does not shift the
        // places of those after it.
        const int pick = dice.Below(4), kind = dice.Below(8);
        const float out = std::max(std::fabs(x - m_vMiddle.x) / m_vSize.x, std::fabs(z - m_vMiddle.y) / m_vSize.y) * 2;
        const float grove = FractalNoise({x * .05f, static_cast<float>(m_iSeed) + 7, z * .05f}, 2);
        // The noise must reach this for a tree to stand, so lower means denser: .38 for a forest
        // of 3. Up to 1, trees are rare in the middle and gather towards the edge.
        float wanted = m_fTrees > 1 ? .62f - .08f * m_fTrees : glm::mix(.80f, .46f, glm::smoothstep(.45f, .95f, out));
        if (!m_pWoods.empty()) {
            wanted = .66f;
            for (const uint32_t index : m_WoodLists.Near(x, z)) {
                const LandWood& wood = m_pWoods[index];
                const float away = glm::distance(wood.m_vAt, {x, z}) + 30 * (grove - .5f);
                // Dense up to .7 of the radius, then thinning out; where woods overlap, the denser
                // one counts.
                wanted = std::min(wanted, glm::mix(.30f, .66f, glm::smoothstep(.7f, 1.0f, away / wood.m_fRadius)));
            }
        }
        const bool standsAlone = !m_pWoods.empty() && grove < wanted && i % kLoners == 0;
        if ((grove < wanted && !standsAlone) || Bareness(x, z) > .05f) continue;
        if (HeightAt(x, z) < m_fWater + kShore || IsCliff(x, z)) continue;
        const auto isNear = [&](uint32_t other) { return glm::distance(taken[other], {x, z}) < room; };
        if (IsOnLevel(x, z) || std::ranges::any_of(takenLists.Near(x, z), isNear)) continue;
        const auto isHamlet = [&](uint32_t other) {
            return glm::distance(FootOf(m_Hamlets[other]), {x, z}) < kHamletRadius + 1;
        };
        if (std::ranges::any_of(m_HamletLists.Near(x, z), isHamlet)) continue;
        // Entered with `room` around it, so that a later tree finds it by looking in its own
        // square alone.
        takenLists.Add(static_cast<uint32_t>(taken.size()), Vec2(x, z) - room, Vec2(x, z) + room);
        taken.emplace_back(x, z);
        const std::string name = LookOf(ClimateAt(x, z)).m_sTrees[pick];
        // The draw from 0 to 7 is folded into the kinds this plant has. A bush gets no trunk.
        Plan(name + std::to_string(kind % PlantKinds(name)), x, z, yaw, size, name == "Bush" ? 0 : .28f);
    }
}

// 160 metres square give 30 tries. Only bareness turns a rock away, so it may also lie on a cliff
// or under a tree. Rocks grow with the root of the plant size: plants four times as large go with
// rocks twice as large.
void Land::ScatterRocks() {
    Dice dice(static_cast<uint32_t>(m_iSeed) * 17 + 3);
    const auto count = static_cast<int>(m_vSize.x * m_vSize.y * .0012f * m_fRocks);
    for (int i = 0; i < count; ++i) {
        const float x = m_vMiddle.x + dice.Range(-.5f, .5f) * m_vSize.x,
                    z = m_vMiddle.y + dice.Range(-.5f, .5f) * m_vSize.y;
        const float yaw = dice.Range(0, 360), size = dice.Range(.5f, 1.7f) * std::sqrt(m_fPlantSize);
        const int kind = dice.Below(4);
        if (Bareness(x, z) > .1f) continue;
        Plan(LookOf(ClimateAt(x, z)).m_sRock + std::to_string(kind), x, z, yaw, size, .8f);
    }
}

// Now on this side of a road, now on that, where the land is dry and even.
void Land::Settle() {
    Dice dice(static_cast<uint32_t>(m_iSeed) * 41 + 5);
    const auto isFree = [&](const Vec2& at) {
        constexpr float kEven = .965f, kDry = 1.2f, kApart = 9;
        if (!IsInside(at.x, at.y) || UpwardNormal(at.x, at.y) < kEven) return false;
        if (m_pHeights->Height(at.x, at.y) < m_fWater + kDry) return false;
        const auto grows = [&](uint32_t i) {
            const Vec2 inside = glm::min(at - m_pFields[i].m_vFrom, m_pFields[i].m_vTo - at);
            // The distance to the nearest side of the field, negative outside; a hamlet must stay
            // its radius away.
            return std::min(inside.x, inside.y) > -kHamletRadius;
        };
        if (std::ranges::any_of(m_FieldLists.Near(at.x, at.y), grows)) return false;
        // The rim is tried at eight points, so the yard does not reach onto a road, bare ground or
        // a shore.
        for (int i = 0; i < 8; ++i) {
            const float angle = static_cast<float>(i) * kPi / 4;
            const Vec2 edge = at + Vec2(std::sin(angle), std::cos(angle)) * kHamletRadius;
            if (Bareness(edge.x, edge.y) > .02f) return false;
        }
        const auto isNear = [&](uint32_t i) { return glm::distance(FootOf(m_Hamlets[i]), at) < kApart; };
        return std::ranges::none_of(m_HamletLists.Near(at.x, at.y), isNear) && !IsOnLevel(at.x, at.y);
    };
    for (const LandStretch& road : m_Paths.m_All) {
        const float length = glm::length(road.m_vAlong);
        const Vec2 along = road.m_vAlong / std::max(length, .01f), aside(along.y, -along.x);
        // Each stretch starts at a chance place of its own, and steps vary by 30 percent around
        // m_fHamlets. Short stretches may get none.
        for (float at = dice.Range(0, m_fHamlets); at < length; at += m_fHamlets * dice.Range(.7f, 1.3f)) {
            // The last layout comes up once where each other comes up twice: with three kinds the
            // draws 0 to 4 become 0, 1, 2, 0, 1.
            const int layout = dice.Below(2 * kHamletKinds - 1) % kHamletKinds;  // mills are rarer
            const float turn = dice.Range(-14, 14);
            float side = 1;
            Vec2 place(0);
            int tries = 6;
            do {
                side = dice.Below(2) ? 1.0f : -1.0f;
                const float away = road.m_fHalf + kHamletRadius + dice.Range(1, 3);
                place = road.m_vFrom + along * (at + dice.Range(-3, 3)) + aside * (side * away);
            } while (!isFree(place) && --tries);
            // 0 is left only when all six tries failed; success on the last one leaves 1.
            if (tries == 0) continue;
            // 12 metres around is more than kApart, so isFree finds a neighbour from its own
            // square.
            m_HamletLists.Add(static_cast<uint32_t>(m_Hamlets.size()), place - 12.0f, place + 12.0f);
            // Turned to face the road, from whichever side it stands on, and then a little askew.
            const float yaw = std::atan2(-aside.x * side, -aside.y * side) * kRadToDeg + turn;
            m_Hamlets.push_back({{place.x, m_pHeights->Height(place.x, place.y) - .04f, place.y},
                                 yaw,
                                 static_cast<int>(ClimateAt(place.x, place.y)) * kHamletKinds + layout});
        }
    }
}

}  // namespace brakken
