/*
 * Turns a land's heights and colours into what is drawn of it: ground meshes in nested levels of
 * coarseness, hills around them, a ring of mountains, clouds, water and grass. MakeLandLook does
 * the heavy mesh building and gathers the results in a LandLook, which ShowLand then moves into
 * scene objects. The ground starts as small squares sampled from the height grid, and coarser
 * squares are joined from their corners, with the finer ones kept as parts for when the viewer is
 * near. GrowGrass and ShowWater work apart from that and put their objects straight into the
 * scene. Heavy loops run in parallel, so the height, paint and share rules handed in are called
 * from several threads at once.
 */
#include "game/base/look/land/Ground.h"

#include "engine/platform/Parallel.h"
#include "engine/render/Noise.h"
#include "engine/render/Rendering.h"
#include "engine/render/ScatterRenderer.h"
#include "engine/render/Sky.h"
#include "engine/scene/World.h"
#include "game/base/look/land/Land.h"
#include "game/base/look/land/Patchwork.h"
#include "game/base/look/land/Plants.h"
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <span>

namespace brakken {

namespace {
// Has to stay divisible by the steps 1, 2 and 4 used below, as MakePiece divides by them: 32 cells
// at step 4 leave 8 along a side, with 9 corners.
constexpr int kSquare = 32;  // cells along a side of a piece of ground
constexpr float kLarge = 400;

using HeightRule = std::function<float(float x, float z)>;
using IsFine = std::function<bool(const Vec2& from, const Vec2& to)>;  // without, every second corner does

Vertex GroundVertex(const Vec3& place, const Vec3& normal, const Color& color) {
    Vertex vertex;
    vertex.m_vPosition = place;
    vertex.SetNormal(normal);
    vertex.SetColor(color);
    vertex.m_iSlot = kOwnColor;
    return vertex;
}

// A square of the land with every `step`th corner.
struct GroundPiece {
    Int2 m_vFirst{0};
    int m_iStep = 0, m_iSide = 0;  // cells along it: a power of two
    std::vector<Vertex> m_pCorners;

    // Takes a corner counted in cells of the whole land, which must lie in the piece and on its
    // step, as the division rounds down. With first (32, 0), step 4 and side 8, corner (40, 4)
    // becomes place (2, 1) and index 1 * 9 + 2 = 11.
    const Vertex& At(const Int2& corner) const {  // of the land
        const Int2 place = (corner - m_vFirst) / m_iStep;
        return m_pCorners[static_cast<size_t>(place.y * (m_iSide + 1) + place.x)];
    }
};

template <class MakeCorner>
GroundPiece MakePiece(const Int2& first, int size, int step, const MakeCorner& make) {
    GroundPiece piece{first, step, size / step, {}};
    piece.m_pCorners.reserve(static_cast<size_t>((piece.m_iSide + 1) * (piece.m_iSide + 1)));
    // Rows along y outside, x inside: At relies on this order.
    for (int y = 0; y <= size; y += step) {
        for (int x = 0; x <= size; x += step) piece.m_pCorners.push_back(make(first + Int2(x, y)));
    }
    return piece;
}

// What is seen of it, with a skirt that hides the seams between coarse and fine ones.
MeshPtr Cover(const GroundPiece& piece, const Coarseness& coarse) {
    std::vector<uint32_t> indices;
    PatchLand(piece.m_pCorners, piece.m_iSide, coarse, indices);
    // An edge is on the rim if both its ends share the first or last column, or the first or last
    // row. Sharing a column alone is not enough, since inner edges do that too.
    const auto isRim = [&](uint32_t from, uint32_t to) {
        const auto row = static_cast<uint32_t>(piece.m_iSide + 1), end = row - 1;
        const uint32_t x = from % row, y = from / row;
        return (x == to % row && (x == 0 || x == end)) || (y == to / row && (y == 0 || y == end));
    };
    auto mesh = std::make_shared<Mesh>();
    constexpr uint32_t kUnused = ~0u;
    // Both map a corner of the piece to its vertex in the mesh, one at the surface and one at the
    // foot of the skirt. Vertices are made on first use, so triangles share them and corners that
    // no triangle uses are left out.
    std::vector<uint32_t> kept(piece.m_pCorners.size(), kUnused), below = kept;
    const auto keep = [&](std::vector<uint32_t>& known, uint32_t index, float depth) {
        if (known[index] == kUnused) {
            known[index] = static_cast<uint32_t>(mesh->m_pVertices.size());
            mesh->m_pVertices.push_back(piece.m_pCorners[index]);
            mesh->m_pVertices.back().m_vPosition.y -= depth;
        }
        return known[index];
    };
    // The skirt reaches down by the height error allowed plus 0.3 of the distance between corners.
    // With corners 4 m apart and an allowed error of .04 m that makes 1.24 m. The first two
    // corners are neighbours along x, so their difference is that distance.
    const float depth =
        coarse.m_fHeight + 0.3f * (piece.m_pCorners[1].m_vPosition.x - piece.m_pCorners[0].m_vPosition.x);
    for (size_t i = 0; i < indices.size(); i += 3) {
        for (size_t corner = 0; corner < 3; ++corner) mesh->m_pIndices.push_back(keep(kept, indices[i + corner], 0));
        for (size_t corner = 0; corner < 3; ++corner) {
            const uint32_t from = indices[i + corner], to = indices[i + (corner + 1) % 3];
            if (!isRim(from, to)) continue;
            // The loop above has already kept all three corners, so a and b are known here. The
            // skirt passes the shared edge from b to a, against the triangle's own direction,
            // which gives both the same winding and turns the skirt outward.
            const uint32_t a = kept[from], b = kept[to], c = keep(below, to, depth), d = keep(below, from, depth);
            mesh->m_pIndices.insert(mesh->m_pIndices.end(), {a, d, c, a, c, b});
        }
    }
    mesh->UpdateBounds();
    mesh->m_pVertices.shrink_to_fit();
    mesh->m_pIndices.shrink_to_fit();
    return mesh;
}

// Squares of one size, side by side.
struct GroundLevel {
    struct Square {
        // Kept beside the finished mesh because the next coarser level takes its corners from
        // here.
        GroundPiece m_Piece;
        LandRenderer::Square m_Shown;
    };
    Int2 m_vCount{0};
    std::vector<Square> m_pSquares;

    Square& At(const Int2& place) { return m_pSquares[static_cast<size_t>(place.y * m_vCount.x + place.x)]; }
};

// Each takes the place of four squares from a distance on, with corners of theirs.
GroundLevel JoinSquares(GroundLevel& finer, int size, float enoughFrom, const Coarseness& coarse) {
    // Rounds up, so an odd row still gets its last square: 3 finer squares become 2, the second
    // made from a single one.
    GroundLevel level{(finer.m_vCount + 1) / 2, {}};
    for (int y = 0; y < level.m_vCount.y; ++y) {
        for (int x = 0; x < level.m_vCount.x; ++x) {
            const Int2 from = Int2(x, y) * 2, to = glm::min(from + 1, finer.m_vCount - 1);
            GroundPiece piece =
                MakePiece(from * size, 2 * size, finer.At(from).m_Piece.m_iStep, [&](const Int2& corner) {
                    const Int2 last = (to + 1) * size;  // the land may end in the middle
                    // A corner on the far rim would belong to the next square, so it is clamped to
                    // the last one: with size 32 and squares 0 and 1, corner 64 asks for square 2
                    // and gets the last corner of square 1. Past the end of the land corners
                    // repeat, and cells there have no area.
                    return finer.At(glm::min(corner / size, to)).m_Piece.At(glm::min(corner, last));
                });
            LandRenderer::Square shown{Cover(piece, coarse), enoughFrom, {}};
            for (int j = from.y; j <= to.y; ++j) {
                // Moves the finer meshes out, so the finer level can't be shown or joined a second
                // time.
                for (int i = from.x; i <= to.x; ++i) shown.m_pParts.push_back(std::move(finer.At({i, j}).m_Shown));
            }
            level.m_pSquares.push_back({std::move(piece), std::move(shown)});
        }
    }
    return level;
}

MeshRenderer& Show(std::string name, MeshPtr mesh, std::string_view material, bool castsShadows, Transform& parent) {
    MeshRenderer& renderer = *World::Create(std::move(name), &parent)->AddComponent<MeshRenderer>();
    renderer.m_pMesh = std::move(mesh);
    renderer.m_pMaterial = Material::Find(material);
    renderer.m_bCastsShadows = castsShadows;
    return renderer;
}

std::vector<LandRenderer::Square> MakeGround(const HeightGrid& land, const GroundPaint& paint, const IsFine& isFine) {
    const Int2 cells = land.Points() - 1;
    GroundLevel level{(cells + kSquare - 1) / kSquare, {}};
    // Sized before the parallel loop, so that each thread writes only to slots of its own and the
    // vector never moves.
    level.m_pSquares.resize(static_cast<size_t>(level.m_vCount.x * level.m_vCount.y));
    // Weak phones see coarse ground sooner, but not too coarse for the colours of a road.
    const bool isLarge = IsLarge(land), isPlain = Rendering::Quality().m_bSparing && !isLarge;
    const int step = isPlain ? 2 : 4;
    constexpr float kEnoughFrom = 28;  // metres, for each metre between corners
    constexpr float kFlat = 0.01f;     // for each metre between corners: streets lie on the land
    constexpr float kFlatFar = 0.0012f, kShadeFar = 0.0008f, kColorFar = 0.05f;  // for each metre that one is away
    // With cells of 1 m this is 112 m at step 4 and 56 m at step 2.
    float enoughFrom = kEnoughFrom * land.Cell() * static_cast<float>(step);
    ParallelFor(level.m_pSquares.size(), 1, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) {
            const Int2 first =
                Int2(static_cast<int>(i) % level.m_vCount.x, static_cast<int>(i) / level.m_vCount.x) * kSquare;
            // Squares are counted rounded up, so the last ones may reach past the land. Their
            // corners are held at its edge, where the surplus cells shrink to nothing.
            const auto place = [&](const Int2& corner) {
                return land.Corner() + Vec2(glm::min(corner, cells)) * land.Cell();
            };
            // An empty rule means step 1 everywhere; it is tested first, since calling an empty
            // std::function throws.
            const GroundPiece fine =
                MakePiece(first, kSquare, !isFine || isFine(place(first), place(first + kSquare)) ? 1 : 2,
                          [&](const Int2& corner) {
                              const Vec2 at = place(corner);
                              return GroundVertex({at.x, land.Height(at.x, at.y), at.y}, land.Normal(at.x, at.y),
                                                  paint(at.x, at.y));
                          });
            GroundLevel::Square& square = level.m_pSquares[i];
            // Works because the coarse step, 2 or 4, is a multiple of the fine one: At finds a
            // real corner each time.
            square.m_Piece = MakePiece(first, kSquare, step, [&](const Int2& corner) { return fine.At(corner); });
            square.m_Shown = {Cover(square.m_Piece, {.m_fHeight = kFlat * static_cast<float>(step)}), enoughFrom, {}};
            square.m_Shown.m_pParts.push_back({Cover(fine, {}), 0, {}});
        }
    });
    const int largest = isLarge ? 512 : 64;
    // A small land is joined once, to squares of 64 cells, a large one four times, to 512. With 1
    // m cells the large one's squares of 32, 64 and 128 cells all take over at 112 m, those of 256
    // at 224 m and those of 512 at 448 m.
    for (int size = kSquare; size < largest; size *= 2) {
        if (size > 64) enoughFrom *= 2;
        Coarseness coarse{.m_fHeight = kFlat * static_cast<float>(step)};
        if (isLarge) {
            // On weak phones most of all mountains far away are plainer.
            const float bearable = !Rendering::Quality().m_bSparing ? 1 : size < largest / 2 ? 2 : 5;
            // Errors may grow with the distance from which a square is seen. At 448 m and full
            // quality, heights may be off by .0012 * 448, about .54 m; with sparing quality the
            // largest squares allow five times that.
            const float wrong = bearable * enoughFrom;
            coarse = {kFlatFar * wrong, kShadeFar * wrong, kColorFar * wrong};
        }
        level = JoinSquares(level, size, enoughFrom, coarse);
    }
    std::vector<LandRenderer::Square> shown;
    // Only the coarsest squares are handed out. The finer ones hang below them as parts.
    for (GroundLevel::Square& square : level.m_pSquares) shown.push_back(std::move(square.m_Shown));
    return shown;
}

std::vector<LandRenderer::Square> MakeSurroundings(const HeightGrid& land, const HeightRule& height,
                                                   const GroundPaint& paint, float reach) {
    constexpr float kCell = 8, kSunk = .35f, kBelow = 4, kDeep = -25;
    const Vec2 from = land.Corner(), to = from + Vec2(land.Points() - 1) * land.Cell();
    // Corners lie along the edges of the land. Inside it goes on below the ground, or it would cover who walks there.
    const Vec2 cell = (to - from) / glm::round((to - from) / kCell), around = glm::ceil(reach / cell);
    const Vec2 outerFrom = from - around * cell, outerTo = to + around * cell;
    // Rounded before the cast, as a quotient just below a whole number would otherwise lose a row
    // of corners.
    const Int2 count = Int2(glm::round((outerTo - outerFrom) / cell)) + 1;
    // Needs both corners clearly within the edges. Points on the edge itself don't count, so they
    // sink by kSunk only, and the cells that touch the edge from inside are still drawn, sloping
    // under the ground.
    const auto isInland = [&](const Vec2& low, const Vec2& high) {
        constexpr float kEdge = .1f;
        return glm::all(glm::greaterThan(low, from + kEdge)) && glm::all(glm::lessThan(high, to - kEdge));
    };
    // The outermost hills fall away behind their crests, so that no edge shows; beyond the corners, too, trees stand.
    const Vec2 middle = (from + to) * .5f, half = (outerTo - outerFrom) * .5f;
    // Gives 1 in the middle part and 0 at the outer rim. Squaring before the length makes the
    // outline a rounded square: .9 of the way out along one axis gives .5, while the far corners
    // come to about 1.19 and lie fully at kDeep.
    const auto inside = [&](float x, float z) {
        const Vec2 way = (Vec2(x, z) - middle) / half;
        return 1 - glm::smoothstep(.80f, 1.0f, std::sqrt(glm::length(way * way)));
    };
    auto mesh = std::make_shared<Mesh>();
    mesh->m_pVertices.resize(static_cast<size_t>(count.x) * static_cast<size_t>(count.y));
    ParallelFor(static_cast<size_t>(count.y), 4, [&](size_t begin, size_t end) {
        for (size_t j = begin; j < end; ++j) {
            for (int i = 0; i < count.x; ++i) {
                const float x = outerFrom.x + static_cast<float>(i) * cell.x,
                            z = outerFrom.y + static_cast<float>(j) * cell.y, e = 2;
                const float sunk = isInland({x, z}, {x, z}) ? kBelow : kSunk;
                // The slope is measured on the height rule 2 m to each side, not on the finished
                // corners, so neither the sinking nor the fall at the rim changes the light on the
                // hills.
                const Vec3 normal = glm::normalize(
                    Vec3(height(x - e, z) - height(x + e, z), 2 * e, height(x, z - e) - height(x, z + e)));
                mesh->m_pVertices[j * static_cast<size_t>(count.x) + static_cast<size_t>(i)] =
                    GroundVertex({x, glm::mix(kDeep, height(x, z) - sunk, inside(x, z)), z}, normal, paint(x, z));
            }
        }
    });
    // In pieces, of which only those in view are drawn.
    std::vector<LandRenderer::Square> pieces;
    constexpr int kPiece = 32;
    constexpr float kFar = 450;  // metres: only large lands reach as far
    constexpr Coarseness kSeenFromNear{.m_fHeight = .15f, .m_fShade = .1f, .m_fColor = 6},
        kSeenFromFar{.m_fHeight = 1.2f, .m_fShade = .5f, .m_fColor = 35};
    for (int pj = 0; pj < count.y - 1; pj += kPiece) {
        for (int pi = 0; pi < count.x - 1; pi += kPiece) {
            const Vec2 low = outerFrom + Vec2(pi, pj) * cell, high = low + cell * static_cast<float>(kPiece);
            // Wholly to one side of the land, so no cell has to be left out and the piece may go
            // through Cover. It must also be a full 32 cells in both directions, since MakePiece
            // reads corners up to pi + 32. Other pieces are built cell by cell below.
            const bool isBeside = low.x > to.x || low.y > to.y || high.x < from.x || high.y < from.y;
            if (isBeside && pi + kPiece < count.x && pj + kPiece < count.y) {
                const GroundPiece whole = MakePiece({pi, pj}, kPiece, 1, [&](const Int2& corner) {
                    return mesh->m_pVertices[static_cast<size_t>(corner.y * count.x + corner.x)];
                });
                LandRenderer::Square near{Cover(whole, kSeenFromNear), 0, {}};
                // The near version becomes a part of the far one, which takes over from kFar on.
                if (IsLarge(land)) near = {Cover(whole, kSeenFromFar), kFar, {std::move(near)}};
                pieces.push_back(std::move(near));
                continue;
            }
            auto piece = std::make_shared<Mesh>();
            std::map<uint32_t, uint32_t> kept;
            const auto corner = [&](int i, int j) {
                const auto at = static_cast<uint32_t>(j * count.x + i);
                // The size is read before the new vertex is added, so it is the index that vertex
                // is about to get. Corners shared by cells are stored once.
                const auto [known, isNew] = kept.try_emplace(at, static_cast<uint32_t>(piece->m_pVertices.size()));
                if (isNew) piece->m_pVertices.push_back(mesh->m_pVertices[at]);
                return known->second;
            };
            for (int j = pj; j < std::min(pj + kPiece, count.y - 1); ++j) {
                for (int i = pi; i < std::min(pi + kPiece, count.x - 1); ++i) {
                    const Vec2 near = outerFrom + Vec2(i, j) * cell;
                    if (isInland(near, near + cell)) continue;
                    const uint32_t a = corner(i, j), b = corner(i + 1, j), c = corner(i + 1, j + 1),
                                   d = corner(i, j + 1);
                    const auto up = [&](uint32_t at) { return piece->m_pVertices[at].m_vPosition.y; };
                    // Splits the cell along its lower diagonal. With a and c at 0 and b and d at
                    // 2, the middle lies at 0; the other diagonal would raise it to 2 and fill the
                    // hollow.
                    if (up(a) + up(c) < up(b) + up(d)) {  // hollows stay open
                        piece->m_pIndices.insert(piece->m_pIndices.end(), {a, b, c, a, c, d});
                    } else {
                        piece->m_pIndices.insert(piece->m_pIndices.end(), {a, b, d, b, c, d});
                    }
                }
            }
            // Pieces that lie entirely inland end up without triangles.
            if (piece->m_pIndices.empty()) continue;
            piece->UpdateBounds();
            pieces.push_back({std::move(piece), 0, {}});
        }
    }
    return pieces;
}

MeshPtr MakeMountains(float distance) {
    Sketch s;
    s.Crease(80);
    // A fixed seed keeps the skyline the same each time it is built.
    Dice dice(4);
    constexpr int kPeaks = 88;
    for (int ridge = 0; ridge < 2; ++ridge) {
        // The second ridge is farther away but taller, so that it can show above the first.
        const float away = distance * (ridge ? 1.2f : 1), highest = ridge ? 150.0f : 85.0f;
        const int first = static_cast<int>(s.Here().m_iPoint);
        for (int i = 0; i <= kPeaks; ++i) {
            const float angle = static_cast<float>(i % kPeaks) / kPeaks * 2 * kPi;
            const float lumps = FractalNoise(
                {std::sin(angle) * 3.6f + 9, 2 + static_cast<float>(ridge) * 9, std::cos(angle) * 3.6f}, 4);
            const float height = highest * (.30f + 1.15f * std::pow(lumps, 1.3f)) * (.94f + .12f * dice.Unit());
            // Each peak adds three points in this order: a foot below the ground, a shoulder a
            // little nearer to the middle and a crest a little farther out. The quads below count
            // on three points per peak, starting at first.
            const Vec3 foot(std::sin(angle) * away, -20, std::cos(angle) * away);
            s.Add(foot);
            s.Add({foot.x * .97f, height * dice.Range(.45f, .66f), foot.z * .97f});
            s.Add({foot.x * 1.03f, height, foot.z * 1.03f});
        }
        for (int i = 0; i < kPeaks; ++i) {
            const int a = first + i * 3;
            s.Paint(ridge ? Hex(0x7E90A6) : Hex(0x74907E)).Quad(a, a + 3, a + 4, a + 1);
            // The upper band, from shoulder to crest, has its own colour; the one before it covers
            // foot to shoulder.
            s.Paint(ridge ? Hex(0xA9B4C2) : Hex(0x7E967E)).Quad(a + 1, a + 4, a + 5, a + 2);
        }
    }
    return s.Build();
}

MeshPtr MakeCloud(int kind, const Color& color, int detail) {
    Builder builder(3 + static_cast<uint32_t>(kind));
    builder.Cloud(Vec3(0), 1, color, detail);
    return builder.m_Sketch.Build();
}

void ShowClouds(std::span<const MeshPtr> kinds, Transform& parent) {
    const struct {
        Vec3 m_vPlace;
        float m_fSize;
    } clouds[] = {{{205, 112, -350}, .95f}, {{95, 104, -420}, .55f}, {{-175, 116, -400}, .9f}, {{-300, 104, -330}, .8f},
                  {{-52, 124, -430}, .5f},  {{220, 120, 330}, .9f},  {{-90, 110, 410}, .7f},   {{-260, 118, 250}, .8f},
                  {{380, 112, 20}, .8f},    {{-400, 120, -40}, .7f}};
    size_t next = 0;
    for (const auto& cloud : clouds) {
        // The clouds take the kinds in turn, so with three kinds the first and the fourth share a
        // mesh. There must be at least one kind, as the remainder divides by their number.
        Object& object = Show("Cloud", kinds[next++ % kinds.size()], "Lit", false, parent).GetObject();
        // CloudLight tints the MeshRenderer of its own object, which Show has just added.
        object.AddComponent<CloudLight>();
        Transform& place = object.GetTransform();
        place.SetLocalPosition(cloud.m_vPlace);
        // Turns each cloud by its direction from the middle, so the same side faces inward
        // wherever it stands: at (380, 20) that is about 87 degrees.
        place.SetEuler({0, glm::degrees(std::atan2(cloud.m_vPlace.x, cloud.m_vPlace.z)), 0});
        place.SetLocalScale(Vec3(cloud.m_fSize));
    }
}
}  // namespace

bool IsLarge(const HeightGrid& land) {
    // The shorter side decides: a strip of 1000 by 100 m is not large.
    return static_cast<float>(std::min(land.Points().x, land.Points().y)) * land.Cell() > kLarge;
}

LandLook MakeLandLook(const Land& land) {
    constexpr float kSurroundings = 350, kMountains = 620;
    const HeightGrid& heights = *land.m_pHeights;
    // These rules hold the land by reference. They are used only while this function runs, and the
    // finished look keeps meshes, not rules.
    const GroundPaint paint = [&](float x, float z) { return land.Paint(x, z); };
    const IsFine isFine = [&](const Vec2& from, const Vec2& to) { return land.IsFine(from, to); };
    LandLook look;
    // Small lands pass an empty rule and so get every corner up close.
    look.m_pGround = MakeGround(heights, paint, IsLarge(heights) ? isFine : IsFine());
    look.m_pSurroundings = MakeSurroundings(
        heights, [&](float x, float z) { return land.HeightRule(x, z); }, paint, kSurroundings);
    // Measured from the middle, so half the longer side is added: a land 200 m wide has its nearer
    // ridge at 720 m.
    look.m_pMountains = MakeMountains(kMountains + std::max(land.m_vSize.x, land.m_vSize.y) * .5f);
    const int cloudDetail = IsLarge(heights) && Rendering::Quality().m_bSparing ? 1 : 2;
    for (int kind = 0; kind < 3; ++kind) {
        look.m_pClouds.push_back(MakeCloud(kind, LookOf(land.m_eClimate).m_Cloud, cloudDetail));
    }
    return look;
}

void ShowLand(LandLook&& look, Transform& parent, Transform& sky) {
    // Empties the look, which can therefore be shown only once. Ground and surroundings go below
    // the parent, mountains and clouds below the sky.
    World::Create("Ground", &parent)->AddComponent<LandRenderer>()->m_pSquares = std::move(look.m_pGround);
    World::Create("Surroundings", &parent)->AddComponent<LandRenderer>()->m_pSquares = std::move(look.m_pSurroundings);
    Show("Mountains", std::move(look.m_pMountains), "Lit", false, sky);
    ShowClouds(look.m_pClouds, sky);
}

void ShowWater(float height, const Vec2& from, const Vec2& to, Transform& parent) {
    Sketch s;
    s.Paint(Hex(0x4E7C82));
    // The y of from and to is z in the land.
    s.Patch({FromSketch({from.x, height, from.y}), FromSketch({from.x, height, to.y}), FromSketch({to.x, height, to.y}),
             FromSketch({to.x, height, from.y})});
    Show("Water", s.Build(), "Water", false, parent);
}

// Clouds shine by themselves: with the day that goes from the horizon.
void CloudLight::Update() {
    const Vec3 horizon = Sky::CurrentLight().m_vHorizon;
    // Up to a green of .45 the clouds take the horizon's colour as it is, from .8 on they are
    // white. At .625 they are halfway between.
    const Vec3 light = glm::mix(horizon, Vec3(1), glm::smoothstep(.45f, .8f, horizon.g));
    GetObject().GetComponent<MeshRenderer>()->m_Tint = {light.r, light.g, light.b, 1};
}

namespace {
// Plants are first collected as plain data, so that threads can grow them without touching the
// shared renderer.
struct Tuft {
    MeshPtr m_pMesh;
    Mat4 m_Place;
    MeshColors m_Colors;
};

struct Meadow {
    const MeshPtr m_Tufts[3] = {FindPlant("Grass", 0), FindPlant("Grass", 1), FindPlant("Grass", 2)};
    const MeshPtr m_Flowers[2] = {FindPlant("Flower", 0), FindPlant("Flower", 1)};
    // Only a reference, also in the copy that FillOnSight receives. The land must therefore live
    // as long as grass may still be grown on it.
    const HeightGrid& m_Land;
    GroundPaint m_pPaint;
    GrassShare m_pShare;
    float m_fPerSquareMetre, m_fHeight;

    // The dice are passed by value and decide everything, so equal dice over the same area give
    // the same plants. One more or one fewer throw shifts all that follow.
    std::vector<Tuft> Grow(const Vec2& from, const Vec2& to, Dice dice) const {
        std::vector<Tuft> grown;
        // The number of places tried, not of tufts: 8 by 8 m at 3 per square metre makes 192
        // tries, of which the share and the paint may drop some.
        const auto count = static_cast<int>((to.x - from.x) * (to.y - from.y) * m_fPerSquareMetre);
        grown.reserve(static_cast<size_t>(count));
        for (int i = 0; i < count; ++i) {
            const float x = from.x + dice.Unit() * (to.x - from.x), z = from.y + dice.Unit() * (to.y - from.y);
            // A share of .25 keeps about a quarter of the tries. Without a rule nothing is dropped
            // here.
            if (m_pShare && dice.Unit() > m_pShare(x, z)) continue;
            const Color ground = m_pPaint(x, z);
            // The paint's alpha tells where grass stays away. The limit varies between .27 and .52
            // from tuft to tuft, which frays the border instead of cutting it along a line. Above
            // .3 the tufts that remain are also smaller.
            if (ground.a > .42f + dice.Range(-.15f, .1f)) continue;
            const float width = dice.Range(.7f, 1.35f) * (ground.a > .3f ? .7f : 1),
                        tall = width * dice.Range(.7f, 1.2f) * m_fHeight;
            // Set 2 cm into the ground, so that the foot doesn't hover on a slope.
            const Mat4 place = At(x, m_Land.Height(x, z) - .02f, z) * TurnY(dice.Range(0, 360));
            Color blade = palette::Brighter(ground, dice.Range(.95f, 1.12f));
            blade.a = 0;
            grown.push_back({m_Tufts[dice.Below(3)], place * Sized({width, tall, width}), {blade}});
            // About 35 of 1000 tufts get a flower beside them. It uses the tuft's place and turn
            // but not its size, so it stands .2 m off in a random direction.
            if (dice.Unit() >= .035f) continue;
            const Color petals = dice.Below(3) ? Hex(0xF0E6CE) : Hex(0xE3B64B);
            grown.push_back({m_Flowers[dice.Below(2)], place * At(.2f, 0, 0), {petals, palette::kGrass[0]}});
        }
        return grown;
    }
};
}  // namespace

void GrowGrass(const HeightGrid& land, const GroundPaint& paint, const Vec2& from, const Vec2& to, float perSquareMetre,
               Transform& parent, float height, const GrassShare& share) {
    ScatterRenderer& grass = *World::Create("Grass", &parent)->AddComponent<ScatterRenderer>();
    grass.m_pMaterial = Material::Find("Plant");
    grass.m_fVisibleDistance = 42;
    if (Rendering::Quality().m_bSparing) grass.m_fFarDistance = 8;
    const auto add = [&grass](const std::vector<Tuft>& grown) {
        for (const Tuft& tuft : grown) grass.Add(tuft.m_pMesh, tuft.m_Place, tuft.m_Colors);
    };
    const Meadow meadow{
        .m_Land = land, .m_pPaint = paint, .m_pShare = share, .m_fPerSquareMetre = perSquareMetre, .m_fHeight = height};
    if (IsLarge(land)) {
        return grass.FillOnSight(from, to, [=](const Vec2& low, const Vec2& high) {
            const Int2 cell(low);
            // The seed comes from the low corner, so an area grows the same whenever it comes into
            // sight: (16, 8) gives 21 + 16 + 8 * 8191 = 65565. The high corner is cut off at the
            // end of the meadow.
            add(meadow.Grow(low, glm::min(high, to), Dice(static_cast<uint32_t>(21 + cell.x + cell.y * 8191))));
        });
    }
    // In strips, each with dice of its own, on all cores.
    constexpr float kStrip = 8;
    // Rounded up: 20 m make three strips, the last 4 m deep.
    std::vector<std::vector<Tuft>> strips(static_cast<size_t>(std::ceil((to.y - from.y) / kStrip)));
    ParallelFor(strips.size(), 1, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) {
            const float low = from.y + static_cast<float>(i) * kStrip;
            strips[i] =
                meadow.Grow({from.x, low}, {to.x, std::min(low + kStrip, to.y)}, Dice(21 + static_cast<uint32_t>(i)));
        }
    });
    // Added after the parallel part and in order of the strips, because they share one renderer;
    // the result doesn't depend on which thread finished first.
    for (const auto& strip : strips) add(strip);
}

}  // namespace brakken
