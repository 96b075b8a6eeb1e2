/*
 * Builds the resting skeletons of humans and beasts from tables of names, parents and offsets.
 * Build turns a table into bones and converts the offsets with FromSketch; the dog and the
 * crocodile go through Moved, which takes the horse's bones and replaces their offsets. The
 * accessors build their list at the first call, keep it in a static and return a reference to it.
 * Rows must stand in the order of the header's enums, because parents and item bones are found by
 * index.
 */
#include "game/base/look/figures/Skeleton.h"

#include "engine/render/Sketch.h"

namespace brakken {

using namespace bones;

namespace {
struct BoneRow {
    std::string_view m_sName;
    int m_iParent;
    Vec3 m_vOffset;  // from the parent, in the sketch's axes
};

// Row i becomes bone i, so a parent's number counts rows of the same table; -1 marks the root.
std::vector<ModelBone> Build(std::span<const BoneRow> rows) {
    std::vector<ModelBone> bones;
    for (const BoneRow& row : rows)
        bones.push_back({std::string(row.m_sName), row.m_iParent, FromSketch(row.m_vOffset)});
    return bones;
}

// Offsets add up along the parents: FootL lies at .80 - .01 - .35 - .35 = .09. HemL and HemR share
// one point in the middle, while the thighs start .108 to either side.
const BoneRow kHuman[] = {
    {"Hips", -1, {0, .80, 0}},           {"Spine", kHips, {0, .11, 0}},
    {"Chest", kSpine, {0, .15, 0}},      {"Head", kChest, {0, .285, .015}},
    {"Cloak", kChest, {0, .20, -.13}},   {"ArmL", kChest, {.230, .180, 0}},
    {"ForearmL", kArmL, {0, -.26, 0}},   {"HandL", kForearmL, {0, -.235, 0}},
    {"ArmR", kChest, {-.230, .180, 0}},  {"ForearmR", kArmR, {0, -.26, 0}},
    {"HandR", kForearmR, {0, -.235, 0}}, {"ThighL", kHips, {.108, -.01, 0}},
    {"ShinL", kThighL, {0, -.35, 0}},    {"FootL", kShinL, {0, -.35, 0}},
    {"ThighR", kHips, {-.108, -.01, 0}}, {"ShinR", kThighR, {0, -.35, 0}},
    {"FootR", kShinR, {0, -.35, 0}},     {"HemL", kHips, {0, -.01, 0}},
    {"HemR", kHips, {0, -.01, 0}},       {"ItemL", kHandL, {0, -.065, .01}},
    {"ItemR", kHandR, {0, -.065, .01}},  {"ShieldL", kForearmL, {.075, -.13, .03}},
};

const BoneRow kHorse[] = {
    {"Body", -1, {0, 1.12, 0}},
    {"Neck", kBody, {0, .15, .52}},
    {"Head", kNeck, {0, .58, .10}},
    {"Tail", kBody, {0, .17, -.74}},
    {"ForeL", kBody, {.155, -.14, .46}},
    {"ForeShinL", kForeL, {0, -.42, 0}},
    {"ForeHoofL", kForeShinL, {0, -.40, 0}},
    {"ForeR", kBody, {-.155, -.14, .46}},
    {"ForeShinR", kForeR, {0, -.42, 0}},
    {"ForeHoofR", kForeShinR, {0, -.40, 0}},
    {"HindL", kBody, {.155, -.06, -.50}},
    {"HindShinL", kHindL, {0, -.46, -.09}},
    {"HindHoofL", kHindShinL, {0, -.44, .03}},
    {"HindR", kBody, {-.155, -.06, -.50}},
    {"HindShinR", kHindR, {0, -.46, -.09}},
    {"HindHoofR", kHindShinR, {0, -.44, .03}},
};

const Vec3 kDogOffsets[kBeastBoneCount] = {
    {0, .46, 0},     {0, .07, .24},       {0, .17, .06},   {0, .06, -.27}, {.075, -.05, .20},  {0, -.17, 0},
    {0, -.18, 0},    {-.075, -.05, .20},  {0, -.17, 0},    {0, -.18, 0},   {.075, -.02, -.20}, {0, -.19, -.04},
    {0, -.19, .015}, {-.075, -.02, -.20}, {0, -.19, -.04}, {0, -.19, .015}};

const Vec3 kCrocodileOffsets[kBeastBoneCount] = {
    {0, .42, 0},  {0, .02, .62},      {0, .02, .22}, {0, .02, -.58}, {.25, -.05, .36},  {0, -.17, 0},
    {0, -.16, 0}, {-.25, -.05, .36},  {0, -.17, 0},  {0, -.16, 0},   {.26, -.05, -.42}, {0, -.17, 0},
    {0, -.16, 0}, {-.26, -.05, -.42}, {0, -.17, 0},  {0, -.16, 0}};

// Names and parents stay the horse's. The loop stays within offsets only while kHorse has
// kBeastBoneCount rows, so a new beast bone needs a row there and an offset in both other tables.
std::vector<ModelBone> Moved(const Vec3 (&offsets)[kBeastBoneCount]) {
    std::vector<ModelBone> bones = Build(kHorse);
    for (size_t i = 0; i < bones.size(); ++i) bones[i].m_vPosition = FromSketch(offsets[i]);
    return bones;
}
}  // namespace

const std::vector<ModelBone>& HumanBones() {
    static const std::vector<ModelBone> bones = [] {
        std::vector<ModelBone> built = Build(kHuman);
        // A quarter turn about x brings the y axis of a held thing to z, the forward axis.
        built[kItemL].m_qRotation = built[kItemR].m_qRotation = PoseRotation({90, 0, 0});
        built[kShieldL].m_qRotation = PoseRotation({0, 72, 0});
        return built;
    }();
    return bones;
}

const std::vector<ModelBone>& HorseBones() {
    static const std::vector<ModelBone> bones = Build(kHorse);
    return bones;
}

const std::vector<ModelBone>& DogBones() {
    static const std::vector<ModelBone> bones = Moved(kDogOffsets);
    return bones;
}

const std::vector<ModelBone>& CrocodileBones() {
    static const std::vector<ModelBone> bones = Moved(kCrocodileOffsets);
    return bones;
}

// The sketch's x is mirrored against the engine's, which reverses turns about y and z but not
// about x; hence the two minus signs.
Quat PoseRotation(const Vec3& degrees) {
    return AngleAxis(degrees.x, {1, 0, 0}) * AngleAxis(-degrees.z, {0, 0, 1}) * AngleAxis(-degrees.y, {0, 1, 0});
}

}  // namespace brakken
