/*
 * Builds the horse, dog, chupacabra, crocodile and golem out of named mesh parts. A builder
 * creates a Model, gives it a skeleton and size values, then hangs parts on bones through
 * Assembly, which finds the mesh and appends it to the model. The order of a part's colours
 * matters, since meshes refer to them by position. Limbs count on their bones being numbered in a
 * row, so that bone + 1 and bone + 2 are the next joints down.
 */
#include "game/base/look/figures/Beasts.h"

#include "game/base/look/Palette.h"
#include "game/base/look/figures/Parts.h"
#include "game/base/look/figures/Skeleton.h"

namespace brakken {

using namespace bones;
using namespace palette;

namespace {
// Keeps only a reference, so the model has to outlive it; the builders hold the model in a
// shared_ptr meanwhile.
struct Assembly {
    Model& m_Model;
    void operator()(std::string_view part, int bone, const MeshColors& colors, const Mat4& frame = Mat4(1)) const {
        const MeshPtr mesh = FindPart("Beast/" + std::string(part));
        // An identity frame takes the constructor without a placement; any other frame is given in
        // sketch space and goes through FromSketch first.
        const bool isFramed = frame != Mat4(1);
        m_Model.m_pParts.push_back(isFramed ? ModelPart(mesh, bone, colors, FromSketch(frame))
                                            : ModelPart(mesh, bone, colors));
    }
};
}  // namespace

ModelPtr MakeHorse(const HorseLook& look) {
    auto model = std::make_shared<Model>();
    model->m_pBones = HorseBones();
    model->m_vMiddle = {0, 1.2f, 0};
    model->m_fRadius = 2;
    model->m_fDiscRadius = 1.1f;
    const Assembly add{*model};
    const Color& coat = look.m_Coat;
    // Without its own sock colour a horse gets the coat at .62, a little darker than the muzzle at
    // .72.
    const Color sock = look.m_Sock.value_or(Brighter(coat, .62f)), muzzle = Brighter(coat, .72f), hoof = Hex(0x4A4038);
    add("HorseBody", kBody, {coat, look.m_Mane});
    add("HorseNeck", kNeck, {coat, look.m_Mane});
    add("HorseHead", kMuzzle, {coat, look.m_Mane, hoof, muzzle});
    add("HorseTail", kTail, {coat, look.m_Mane});
    for (const int leg : {kForeL, kForeR}) {
        add("HorseArm", leg, {coat});
        add("HorseShin", leg + 1, {coat, sock});
        add("HorseHoof", leg + 2, {coat, sock, hoof});
    }
    for (const int leg : {kHindL, kHindR}) {
        add("HorseThigh", leg, {coat});
        add("HorseGaskin", leg + 1, {coat, sock});
        add("HorseHoof", leg + 2, {coat, sock, hoof});
    }
    // Saddle and bridle are common to both kinds of tack, so only None leaves here; the two then
    // differ in the cloth added on top.
    if (look.m_eTack == ETack::None) return model;
    add("Saddle", kBody, {kLeather});
    add("Bridle", kMuzzle, {kDarkLeather});
    if (look.m_eTack == ETack::Saddle) add("SaddleCloth", kBody, {kLeather, look.m_Cloth, look.m_Trim});
    if (look.m_eTack == ETack::Trapper) add("Trapper", kBody, {look.m_Cloth, look.m_Trim});
    return model;
}

namespace {
// Returns the model still open to changes, because the callers set the scale and may add parts
// afterwards.
std::shared_ptr<Model> Dog(const Color& coat, const Color& back, const Color& muzzle, const Color& eyes) {
    auto model = std::make_shared<Model>();
    model->m_pBones = DogBones();
    model->m_vMiddle = {0, .5f, 0};
    model->m_fRadius = .9f;
    const Assembly add{*model};
    add("DogBody", kBody, {coat, back});
    add("DogNeck", kNeck, {coat, back});
    add("DogHead", kMuzzle, {coat, back, muzzle, eyes});
    add("DogTail", kTail, {back});
    for (const int leg : {kForeL, kForeR, kHindL, kHindR}) {
        add("DogLeg", leg, {coat});
        add("DogShin", leg + 1, {coat});
        add("DogPaw", leg + 2, {coat});
    }
    return model;
}
}  // namespace

ModelPtr MakeDog() {  // tall enough to be ridden
    auto model = Dog(Hex(0xB9824A), Hex(0x3E332C), Hex(0x6E5138), kBlack);
    model->m_fScale = 1.75f;
    return model;
}

ModelPtr MakeChupacabra() {  // a gaunt thing with spines and eyes that glow
    const Color skin = Hex(0x7C7A70), dark = Hex(0x4C4A48);
    auto model = Dog(skin, dark, dark, Hex(0xE0563A, 1));
    model->m_fScale = 1.25f;
    Assembly{*model}("Spines", kBody, {Hex(0xCFC4A8)});
    return model;
}

ModelPtr MakeCrocodile(const Color& hide, const Color& belly) {
    auto model = std::make_shared<Model>();
    model->m_pBones = CrocodileBones();
    model->m_vMiddle = {0, .5f, -.2f};
    model->m_fRadius = 2.2f;
    model->m_fDiscRadius = 1;
    const Color tooth = Hex(0xEFE6D2), eye = Hex(0xE3B64B);
    const Assembly add{*model};
    add("CrocBody", kBody, {hide, belly});
    // The neck reuses the trunk's mesh. It is shrunk first and moved second, so the offset of -.06
    // is not itself scaled by .45.
    add("CrocBody", kNeck, {hide, belly}, At(0, -.02f, -.06f) * Sized(Vec3(.62f, .72f, .45f)));
    add("CrocHead", kMuzzle, {hide, belly, tooth, eye});
    add("CrocTail", kTail, {hide});
    for (const int leg : {kForeL, kForeR, kHindL, kHindR}) {
        add("CrocLeg", leg, {hide});
        add("CrocShin", leg + 1, {hide});
        add("CrocFoot", leg + 2, {hide, belly, tooth});
    }
    return model;
}

ModelPtr MakeGolem() {
    auto model = std::make_shared<Model>();
    // Middle and radius are not set here, so the golem keeps the defaults of Model for them.
    model->m_pBones = HumanBones();
    model->m_fScale = 1.5f;
    model->m_fDiscRadius = .75f;
    const Color stone = Hex(0x8E8A84), dark = Hex(0x77746F), rune = Hex(0x63D8E6, 1), moss = Hex(0x6F8A4A);
    const Assembly part{*model};
    // Every golem part gets rune and moss as its second and third colour; only the stone differs
    // from call to call.
    const auto add = [&](std::string_view name, int bone, const Color& color, const Mat4& frame = Mat4(1)) {
        part(name, bone, {color, rune, moss}, frame);
    };
    add("GolemChest", kChest, stone);
    add("GolemHips", kHips, dark);
    add("GolemHips", kSpine, stone, At(0, .05f, 0) * Sized(.85f));
    add("GolemHead", kHead, stone, At(0, -.06f, .05f));
    for (const float side : {1.0f, -1.0f}) {
        const int arm = side > 0 ? kArmL : kArmR, leg = side > 0 ? kThighL : kThighR;
        // Moves the arm parts outwards, to .07 on the left and -.07 on the right. It stands
        // leftmost in the products below and so acts last, which keeps the forearm's 1.1 from
        // stretching the offset.
        const Mat4 out = At(side * .07f, 0, 0);
        add("GolemShoulder", arm, stone, out);
        add("GolemArm", arm, dark, out * At(0, -.04f, 0));
        add("GolemArm", arm + 1, stone, out * Sized(1.1f));
        add("GolemFist", arm + 2, stone, out);
        add("GolemThigh", leg, dark);
        add("GolemThigh", leg + 1, stone, At(0, .02f, 0) * Sized(.95f));
        add("GolemFoot", leg + 2, dark);
    }
    return model;
}

}  // namespace brakken
