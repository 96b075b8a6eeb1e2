/*
 * Gathers what one view and its shadow cascades need to draw. Begin sets the view and empties the
 * list, CollectAll lets the drawables add themselves, and Sort then puts batches, sprites and
 * lamps in drawing order. A mask called seenBy runs through it all: bit 0 is the view, bit i + 1
 * is shadow cascade i. Instances of the same mesh, shader and transparency share a batch, which is
 * found again through a stamp kept in the mesh.
 */
#include "engine/render/DrawList.h"

#include "engine/physics/Surface.h"
#include "engine/render/Rendering.h"
#include "engine/render/Speck.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <cmath>

namespace brakken {

std::vector<Drawable*>& AllDrawables() {
    // Made on first use, so it is there even for a caller that runs during static initialisation.
    static std::vector<Drawable*> drawables;
    return drawables;
}

Region Region::Of(const Mat4& m) {
    // glm stores columns, so a row has to be picked together from all four.
    const auto row = [&](int i) { return Vec4(m[0][i], m[1][i], m[2][i], m[3][i]); };
    Region region;
    for (int i = 0; i < 6; ++i) {
        // A point is in view when -w <= x <= w, and likewise for y and z. Even planes are the
        // lower borders (row 3 plus the axis), odd ones the upper: i = 3 gives y <= w.
        const Vec4 plane = i & 1 ? row(3) - row(i / 2) : row(3) + row(i / 2);
        // With a normal of length 1 the plane equation yields metres, which the tests compare with
        // radii.
        region.m_vPlanes[i] = plane / glm::length(Vec3(plane));
    }
    return region;
}

// May say yes to a sphere just outside a corner, but never no to one that reaches in. A negative
// radius asks for more: the centre must lie at least that deep inside all planes.
bool Region::Touches(const Vec3& center, float radius) const {
    for (const Vec4& plane : m_vPlanes) {
        if (plane.x * center.x + plane.y * center.y + plane.z * center.z + plane.w < -radius) return false;
    }
    return true;
}

bool Region::Touches(const Box& box) const {
    const Vec3 center = box.Center(), half = box.Size() * 0.5f;
    return std::ranges::all_of(m_vPlanes, [&](const Vec4& plane) {
        // The right side is how far the box reaches along the plane's normal; only a box wholly
        // behind one plane fails.
        return glm::dot(Vec3(plane), center) + plane.w > -glm::dot(glm::abs(Vec3(plane)), half);
    });
}

void DrawList::Begin(const Vec3& eye, const Region& view, std::span<const Region> shadows, uint32_t layers) {
    static uint32_t stamp = 0;
    // Counted across all lists, so that a batch which another list or an earlier frame left in a
    // mesh is not taken for one of this list.
    m_iStamp = ++stamp;
    m_vEye = eye;
    m_View = view;
    m_pShadowRegions.assign(shadows.begin(), shadows.end());
    m_iLayers = layers;
    // The batches stay in the pool and are used again, along with the memory of their vectors.
    m_iUsed = 0;
    m_fScatterEnd = 0;
    m_pOrder.clear();
    m_pBones.clear();
    m_pSprites.clear();
    m_pRibbons.clear();
    m_pLamps.clear();
}

void DrawList::CollectAll() {
    for (Drawable* drawable : AllDrawables()) {
        if (m_iLayers >> drawable->GetObject().Layer() & 1) drawable->Collect(*this);
    }
}

float DrawList::FarShare(float& share, bool wasSeen, float distance, float from) const {
    constexpr float kNearAgain = 0.95f;  // so that nothing flickers that moves along the border
    // With `from` at 40 a thing turns far beyond 40 and near again only at 38 or less.
    const float wanted = distance > (share > 0.5f ? from * kNearAgain : from) ? 1 : 0;
    if (m_fFadeStep == 0) return wanted;
    // What was out of sight takes its final share at once, as nobody could watch it fade.
    return share = wasSeen ? MoveTowards(share, wanted, m_fFadeStep) : wanted;
}

uint32_t DrawList::See(const Vec3& center, float radius, bool castsShadows) const {
    uint32_t seenBy = m_View.Touches(center, radius);
    if (!castsShadows) return seenBy;
    for (size_t i = 0; i < m_pShadowRegions.size(); ++i) {
        if (!m_pShadowRegions[i].Touches(center, radius)) continue;
        seenBy |= 2u << i;
        // Its whole shadow lies in this cascade: the coarser ones are not asked there.
        constexpr float kRim = 1;
        // The negative radius asks whether the sphere lies inside by at least the rim.
        if (m_pShadowRegions[i].Touches(center, -radius - kRim)) break;
    }
    return seenBy;
}

uint32_t DrawList::See(const Box& box, bool castsShadows) const {
    // The sphere around the box gives a first answer, and the tests below only take bits away.
    // Where the search stopped early, the box lies wholly inside that cascade, so its bit stays.
    uint32_t seenBy = See(box.Center(), glm::length(box.Size()) * 0.5f, castsShadows);
    if (!m_View.Touches(box)) seenBy &= ~1u;
    for (size_t i = 0; i < m_pShadowRegions.size(); ++i) {
        if (!m_pShadowRegions[i].Touches(box)) seenBy &= ~(2u << i);
    }
    return seenBy;
}

const Mesh& DrawList::ForMap(const Mesh& whole, float radius) const {
    constexpr float kSmall = 20, kTiny = 4;  // pixels
    const Mesh* mesh = &whole;
    // Each threshold goes one step further at most. A radius of 5 m at 3 pixels per metre makes 15
    // and takes the first far shape; at 0.5 it makes 2.5 and takes that one's far shape, if there
    // is one.
    for (const float least : {kSmall, kTiny}) {
        if (mesh->m_pFar && radius * m_fPixelsPerMetre < least) mesh = mesh->m_pFar.get();
    }
    return *mesh;
}

// Finds the batch by the stamp in the mesh, without a search. The list keeps only the mesh's
// address, so the mesh must live until the list has been drawn.
Batch& DrawList::BatchOf(const Mesh& mesh, EShader shader, bool seeThrough) {
    if (!mesh.m_pUploaded) mesh.m_pUploaded = std::make_shared<UploadedMesh>();
    UploadedMesh& kept = *mesh.m_pUploaded;
    // Two places per shader: shader 3 has 6 for opaque and 7 for see-through instances.
    const size_t kind = static_cast<size_t>(shader) * 2 + seeThrough;
    if (kept.m_iStamps[kind] == m_iStamp) return *kept.m_pBatches[kind];
    // The pool holds pointers, so batches already handed out stay where they are when it grows.
    if (m_iUsed == m_pPool.size()) m_pPool.push_back(std::make_unique<Batch>());
    Batch& batch = *m_pPool[m_iUsed++];
    batch.m_pMesh = &mesh;
    batch.m_eShader = shader;
    batch.m_bSeeThrough = seeThrough;
    batch.m_bFades = false;
    batch.m_fNearest = 1e30f;
    batch.m_pSeen.clear();
    batch.m_pShadows.clear();
    kept.m_iStamps[kind] = m_iStamp;
    kept.m_pBatches[kind] = &batch;
    return batch;
}

void DrawList::Add(const Mesh& mesh, EShader shader, const Instance& instance, uint32_t seenBy) {
    if (m_bForceSimple && shader == EShader::Lit) shader = EShader::Simple;
    // The top byte of the tint is its alpha; anything below 255 is see-through and casts no
    // shadow.
    const bool seeThrough = instance.m_iTint >> 24 != 255;
    Batch& batch = BatchOf(mesh, shader, seeThrough);
    if (seenBy & 1) {
        batch.m_pSeen.push_back(instance);
        batch.m_bFades |= instance.m_iFade != 0;
        const Vec3 away = Vec3(instance.m_vRows[0].w, instance.m_vRows[1].w, instance.m_vRows[2].w) - m_vEye;
        // Squared distances are enough, since they are only compared with each other.
        batch.m_fNearest = std::min(batch.m_fNearest, glm::dot(away, away));
    }
    if (seeThrough) return;
    // One copy for each cascade: a mask of 5 means the view and cascade 1.
    for (uint32_t cascades = seenBy >> 1, i = 0; cascades; cascades >>= 1, ++i) {
        if (!(cascades & 1)) continue;
        batch.m_pShadows.push_back(instance);
        batch.m_pShadows.back().m_iCascade = static_cast<uint8_t>(i);
    }
}

bool DrawList::IsSubject(const Vec3& center) const {
    constexpr float kItself = 0.35f;
    // Height does not count: whatever stands within 0.35 m of the subject on the map is taken for
    // him.
    return m_vSubject && glm::length(Vec2(center.x, center.z) - Vec2(m_vSubject->x, m_vSubject->z)) < kItself;
}

// Gives 1 for solid down to 0 for gone. What is close to the lens fades, and so does what the line
// of sight to the subject passes through; the lower of the two values holds.
float DrawList::OpacityOf(const Vec3& center, const Vec3& half, const Placement& turned) const {
    constexpr float kGoneAt = 0.2f, kSolidAt = 0.6f;  // shares of the way to the subject
    constexpr float kNearest = 2.5f, kFarthest = 6;   // metres
    constexpr float kInFront = 0.25f, kAside = 0.4f, kHimself = 0.4f;
    constexpr float kBeside = 0.9f;  // of the way: what stands beside the subject hides nothing
    if (!m_vSubject) return 1;
    const float scale = turned.LargestScale();
    const auto inside = [&](const Vec3& way) {  // along its own axes
        // Multiplying by the rows is the transposed matrix, which turns back into the box's axes.
        // It also brings in the scale once, and the division takes that out, so that lengths stay
        // in metres.
        return Vec3(way.x * turned.m_vRows[0] + way.y * turned.m_vRows[1] + way.z * turned.m_vRows[2]) / scale;
    };
    const auto gapTo = [&](const Vec3& point) { return glm::distance(point, glm::clamp(point, -half, half)); };
    const Vec3 eye = inside(m_vEye - center), way = inside(*m_vSubject - m_vEye);
    const float toLens = gapTo(eye);
    // With the subject 4 m away, a box 0.8 m from the lens is gone and one at 2.4 m is solid.
    const float atLens = glm::smoothstep(kGoneAt, kSolidAt, toLens / std::clamp(glm::length(way), kNearest, kFarthest));
    constexpr float kFillsPicture = 0.5f, kIsSeen = 0.9f;  // metres: with a wall behind it the lens stands in his neck
    if (IsSubject(center)) return std::max(atLens, kHimself * glm::smoothstep(kFillsPicture, kIsSeen, toLens));
    float from = 0, to = kBeside;  // the part of the sight that passes it
    for (int i = 0; i < 3; ++i) {
        // Where the sight enters and leaves the box, widened by kAside, along this axis. The parts
        // of all three axes are cut together; if nothing is left, the sight misses it.
        const float one = (-half[i] - kAside - eye[i]) / way[i], other = (half[i] + kAside - eye[i]) / way[i];
        from = std::max(from, std::min(one, other));
        to = std::min(to, std::max(one, other));
    }
    if (from > to) return atLens;
    // The distance is sampled at two points, the middle and the end of the passing part. Through
    // the box itself opacity falls to 0.25; from 0.4 m aside it is whole.
    const float gap = std::min(gapTo(eye + way * to), gapTo(eye + way * (from + to) * 0.5f));
    return std::min(atLens, glm::mix(kInFront, 1.0f, glm::smoothstep(0.0f, kAside, gap)));
}

// Tells whether an upright figure stands in the way, near the lens or between it and the subject.
// A larger `room` loosens the limits at its sides, its top and the far end, so it can only turn a
// no into a yes.
bool DrawList::Hides(const Vec3& center, float halfHeight, float radius, float room) const {
    constexpr float kAtLens = 0.35f;                   // share of the way to the subject
    constexpr float kFarthest = 6;                     // metres: from the air one sees whom one flies over
    constexpr float kBeside = 0.6f;                    // metres: who is no nearer to the lens hides nobody
    constexpr float kHalfWidth = 0.3f, kKnees = 1.1f;  // of the subject; below his eyes
    constexpr float kFromAfar = 11;                    // metres: there one looks down on all who meet
    if (!m_vSubject || IsSubject(center)) return false;
    const Vec2 toCenter(center.x - m_vEye.x, center.z - m_vEye.z);
    const float top = center.y + halfHeight + room;
    // Zero when the eye is below the top: then only the distance on the map counts.
    const float above = std::max(0.0f, m_vEye.y - top);
    const float atLens = kAtLens * std::min(kFarthest, glm::length(*m_vSubject - m_vEye));
    if (glm::length(Vec3(toCenter.x, above, toCenter.y)) - radius - room < atLens) return true;
    if (glm::length(*m_vSubject - m_vEye) > kFromAfar) return false;
    const Vec2 way(m_vSubject->x - m_vEye.x, m_vSubject->z - m_vEye.z);
    const float distance = std::max(glm::length(way), 0.1f), along = glm::dot(toCenter, way) / distance;
    if (along < 0 || along > distance - kBeside + room) return false;
    const float share = along / distance;
    const float aside = std::abs(toCenter.x * way.y - toCenter.y * way.x) / distance;
    // The subject's half width shrinks towards the eye, as the sight does. The top must rise above
    // the line from the eye to his knees: with the eye at 3, the subject at 1.7 and a share of
    // 0.5, that line is at 1.8.
    return aside < radius + kHalfWidth * share + room && top > m_vEye.y + (m_vSubject->y - kKnees - m_vEye.y) * share;
}

float DrawList::OpacityOfCloth(const Vec3& center, float radius) const {
    constexpr float kBelow = 0.8f, kAround = 2, kAhead = 10;  // metres
    constexpr float kFloor = 0.25f;  // of one that he stands on, when he looks up and the lens sinks below it
    if (!m_vSubject) return 1;
    const bool isFloor = m_vSubject->y > center.y;
    if (isFloor && m_vEye.y > center.y) return 1;
    const Vec2 eye(m_vEye.x, m_vEye.z), way = Vec2(m_vSubject->x, m_vSubject->z) - eye,
                                        at = Vec2(center.x, center.z) - eye;
    const float distance = std::max(glm::length(way), 0.1f);
    const float along = std::clamp(glm::dot(at, way) / distance, 0.0f, distance + kAhead);  // he sees whom he fights
    // 0 within the radius of the line on the map, 1 from two metres further out.
    const float aside = glm::smoothstep(radius, radius + kAround, glm::length(at - way * (along / distance)));
    // The edges are reversed on purpose: a cloth over him is gone when the eye is level with it or
    // higher, half there at 0.4 m below and whole at 0.8 m.
    return std::max(aside, isFloor ? kFloor : glm::smoothstep(center.y, center.y - kBelow, m_vEye.y));
}

// `far` is the share of the far shape, 0 to 1. Only the view sees the fading; shadows keep their
// full strength and are cast by the far shape where there is one.
void DrawList::AddByDistance(const Mesh& mesh, float far, EShader shader, const Instance& instance, uint32_t seenBy,
                             float opacity) {
    if (opacity < 1 && seenBy & 1) {
        Instance faded = instance;
        if (m_bGrainyFades) {
            faded.m_iFade = Fade::Near(1 - opacity);
            // A fading instance takes one of the two shapes, as its m_iFade is already used for
            // the opacity.
            if (opacity > 0) Add(far > 0.5f && mesh.m_pFar ? *mesh.m_pFar : mesh, shader, faded, 1);
            return AddByDistance(mesh, far, shader, instance, seenBy & ~1u);
        }
        // An alpha of 255 at opacity 0.5 becomes 127. Below 255 the instance lands in a
        // see-through batch, so the shadows have to be added apart from it, with the tint
        // unchanged.
        const auto alpha = static_cast<uint32_t>(static_cast<float>(instance.m_iTint >> 24) * opacity);
        faded.m_iTint = (instance.m_iTint & 0xffffffu) | alpha << 24;
        if (alpha > 0) AddByDistance(mesh, far, shader, faded, 1);
        seenBy &= ~1u;
    }
    if (!mesh.m_pFar) return Add(mesh, shader, instance, seenBy);
    constexpr size_t kLeafy = 200;  // triangles: the shadows of pines and palms are cheap, and have a shape
    if (m_bSparing && mesh.m_pFar->m_pFar && mesh.m_pFar->Triangles() > kLeafy && seenBy & ~1u) {
        AddSpeck(mesh, shader, instance, seenBy & ~1u);
        seenBy &= 1;
    }
    if (far >= 1) return Add(*mesh.m_pFar, shader, instance, seenBy);
    if (seenBy & 1) {
        Instance seen = instance;
        if (far > 0) {
            // Both shapes are drawn during the change, with fades made from the same share, one
            // coming as the other goes.
            seen.m_iFade = Fade::Far(far);
            Add(*mesh.m_pFar, shader, seen, 1);
            seen.m_iFade = Fade::Near(far);
        }
        Add(mesh, shader, seen, 1);
    }
    if (seenBy & ~1u) Add(*mesh.m_pFar, shader, instance, seenBy & ~1u);
}

uint32_t DrawList::AddBones(std::span<const Placement> bones) {
    // Counted from 1, so the result is never 0: after 20 bones the next group begins at 21.
    const auto first = static_cast<uint32_t>(m_pBones.size() + 1);
    m_pBones.insert(m_pBones.end(), bones.begin(), bones.end());
    return first;
}

void DrawList::AddSpeck(const Mesh& mesh, EShader shader, Instance instance, uint32_t seenBy) {
    const Speck& speck = Speck::Of(mesh);
    speck.Dress(instance);
    Add(speck.Shape(), shader, instance, seenBy);
}

// For opaque instances without fades: neither is looked at, and the nearest distance is not
// updated. A batch filled only here therefore sorts behind nearer ones of its kind.
void DrawList::AddMany(const Mesh& mesh, EShader shader, std::span<const Instance> instances, uint32_t seenBy) {
    Batch& batch = BatchOf(mesh, shader, false);
    if (seenBy & 1) batch.m_pSeen.insert(batch.m_pSeen.end(), instances.begin(), instances.end());
    for (uint32_t cascades = seenBy >> 1, i = 0; cascades; cascades >>= 1, ++i) {
        if (!(cascades & 1)) continue;
        const size_t first = batch.m_pShadows.size();
        batch.m_pShadows.insert(batch.m_pShadows.end(), instances.begin(), instances.end());
        for (size_t k = first; k < batch.m_pShadows.size(); ++k) {
            batch.m_pShadows[k].m_iCascade = static_cast<uint8_t>(i);
        }
    }
}

void DrawList::AddBetween(const Mesh& mesh, EShader shader, std::span<const Instance> instances, float from, float to) {
    // The whole diagonal, not half, since the place is the mesh's origin and need not be its
    // middle.
    const float radius = glm::length(mesh.m_Bounds.Size());
    Batch& batch = BatchOf(mesh, shader, false);
    for (const Instance& instance : instances) {
        const Vec3 place(instance.m_vRows[0].w, instance.m_vRows[1].w, instance.m_vRows[2].w);
        const float away = SqrLength(place - m_vEye);
        // `from` counts and `to` does not, so that bands which join add an instance once.
        if (away >= from * from && away < to * to && m_View.Touches(place, radius)) batch.m_pSeen.push_back(instance);
    }
}

// The pointer holds only until the next sprite is added, which may move them all. It is null when
// the feet are too high above the land.
Sprite* DrawList::AddOnGround(const Vec3& feet, float radius, const Color& color, ESprite kind) {
    constexpr float kHighest = 3, kFloor = 0.3f;  // whoever stands higher than that over the land jumps or rides
    Sprite flat{feet + Vec3(0, 0.03f, 0), Vec2(radius), color, kind};
    if (const HeightGrid* ground = Rendering::Ground()) {
        const float height = ground->Height(feet.x, feet.z), lift = feet.y - height;
        if (lift > kHighest) return nullptr;
        // Further below the land, as in a cellar, the sprite stays level at the feet.
        if (lift > -kFloor) {
            const Vec3 normal = ground->Normal(feet.x, feet.z);
            // The rise of the land per metre along x and z.
            flat.m_vAxis = {-normal.x / normal.y, -normal.z / normal.y, 0};
        }
        if (lift > kFloor) {
            flat.m_vPosition.y = height + 0.03f;
            // Lying on the land below, it grows paler with height: at 1.5 m half of its alpha is
            // left.
            flat.m_Color.a *= 1 - lift / kHighest;
        }
    }
    m_pSprites.push_back(flat);
    return &m_pSprites.back();
}

// The air before far ones is lighter than they are.
static Color ShadowFrom(float distance) {
    constexpr float kClear = 25, kLost = 100;
    // Full up to 25 m, half at 62.5 m and nothing from 100 m on.
    return {0.05f, 0.05f, 0.08f, 0.42f * (1 - glm::smoothstep(kClear, kLost, distance))};
}

void DrawList::AddFootShadow(const Vec3& feet, float radius) {
    const Color color = ShadowFrom(glm::distance(feet, m_vEye));
    if (color.a > 0) AddOnGround(feet, radius, color, ESprite::Disc);
}

void DrawList::AddFigureShadow(const Vec3& feet, float radius) {
    AddFootShadow(feet, radius);
    // A sun this low is left out, which also keeps the division by its height below from zero.
    if (m_bFigureShadows || m_vToSun.y < 0.1f) return;
    Sprite* shadow = AddOnGround(feet, radius, ShadowFrom(glm::distance(feet, m_vEye)), ESprite::Disc);
    if (!shadow) return;
    const Vec2 away = -glm::normalize(Vec2(m_vToSun.x, m_vToSun.z));
    // For a direction of length 1 the root over y is the shadow's length per metre of height. At y
    // = 0.6 that is 1.33, and times 1.7 it gives 2.27 radii.
    const float length = radius * std::clamp(1.7f * std::sqrt(1 - m_vToSun.y * m_vToSun.y) / m_vToSun.y, 0.8f, 3.2f);
    shadow->m_vSize = {length, radius * 0.8f};
    shadow->m_fTurn = std::atan2(away.y, away.x);
    const Vec2 shift = away * length * 0.6f;
    // The middle moves away from the feet, so on a slope it must rise or sink by as much as the
    // land does.
    float rise = glm::dot(Vec2(shadow->m_vAxis), shift);
    if (const HeightGrid* ground = Rendering::Ground(); ground && shadow->m_vAxis != Vec3(0)) {
        // It is long: neither its middle nor an end lies in the ground.
        const auto height = [&](float along) {
            return ground->Height(feet.x + away.x * length * along, feet.z + away.y * length * along);
        };
        // The sprite reaches one length each way from its middle at 0.6, so its ends are at -0.4
        // and 1.6.
        const float near = height(-0.4f), far = height(1.6f);
        const Vec2 slope(shadow->m_vAxis);
        // Replaces only the slope along the shadow by that between its ends; the slope across it
        // stays.
        shadow->m_vAxis += Vec3(away * ((far - near) / (2 * length) - glm::dot(slope, away)), 0);
        rise = std::max(height(0.6f), (near + far) / 2) - height(0);
    }
    shadow->m_vPosition += Vec3(shift.x, rise, shift.y);
}

// Which buffers it needs: 0 until it is uploaded.
static uint32_t PageOf(const Batch& batch) {
    // BatchOf has made m_pUploaded for every batch in the list, so only the spot may be absent.
    const auto& spot = batch.m_pMesh->m_pUploaded->m_pSpot;
    return spot ? spot->m_pPage->Array() : 0;
}

void DrawList::Sort() {
    m_pOrder.clear();
    for (size_t i = 0; i < m_iUsed; ++i) m_pOrder.push_back(m_pPool[i].get());
    // Opaque batches come first, then shader and fades, to change state seldom. Opaque ones go on
    // by buffers and from near to far, so that depth hides more; see-through ones skip the buffers
    // and go from far to near, as blending needs.
    std::ranges::sort(m_pOrder, [](const Batch* a, const Batch* b) {
        if (a->m_bSeeThrough != b->m_bSeeThrough) return b->m_bSeeThrough;
        if (a->m_eShader != b->m_eShader) return a->m_eShader < b->m_eShader;
        if (a->m_bFades != b->m_bFades) return b->m_bFades;
        if (const uint32_t first = PageOf(*a), second = PageOf(*b); first != second && !a->m_bSeeThrough) {
            return first < second;
        }
        return a->m_bSeeThrough ? a->m_fNearest > b->m_fNearest : a->m_fNearest < b->m_fNearest;
    });
    const auto away = [&](const Vec3& point) { return SqrLength(point - m_vEye); };
    std::ranges::sort(m_pSprites, [&](const Sprite& a, const Sprite& b) {
        const bool aLies = a.LiesOnGround(), bLies = b.LiesOnGround();
        // Those on the ground come before all others, and each group runs from far to near.
        return aLies != bLies ? aLies : away(a.m_vPosition) > away(b.m_vPosition);
    });
    std::ranges::sort(m_pLamps, [&](const Lamp& a, const Lamp& b) {
        // Lamps whose range holds the eye come out negative and lead: range 10 at 8 m gives -36,
        // range 2 at 3 m gives 5.
        return away(a.m_vPosition) - a.m_fRange * a.m_fRange < away(b.m_vPosition) - b.m_fRange * b.m_fRange;
    });
}

size_t DrawList::InstanceCount() const {
    size_t count = 0;
    // Goes by the sorted order, so it is 0 between Begin and Sort. A shadow counts once for each
    // cascade.
    for (const Batch* batch : m_pOrder) count += batch->m_pSeen.size() + batch->m_pShadows.size();
    return count;
}

}  // namespace brakken
