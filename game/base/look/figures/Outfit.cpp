/*
 * Turns a description of clothes into a model. The setters of Outfit store colours, part names and
 * a list of worn pieces, and return the outfit so that calls can be chained: a later colour
 * replaces an earlier one, while worn pieces pile up. Soldier fills an outfit with a nation's
 * colours and passes it to that nation's tailor, which adjusts it for the troop. Sew reads the
 * finished outfit, finds each mesh by name and hangs it on a bone.
 */
#include "game/base/look/figures/Outfit.h"

#include "game/base/look/figures/Parts.h"

namespace brakken {

using namespace bones;
using namespace palette;

namespace {
// Lower parts are a little darker: the eye stays on the head.
constexpr float Dimming(int bone) {
    switch (bone) {
        case kFootL:
        case kFootR:
            return 0.80f;
        case kShinL:
        case kShinR:
            return 0.87f;
        case kThighL:
        case kThighR:
            return 0.94f;
        default:
            return 1;
    }
}

}  // namespace

// The tone is used directly as an index, so it must lie within kSkins.
Outfit& Outfit::Skin(int tone) {
    m_Skin = kSkins[tone];
    return *this;
}

// The worn piece copies its colours now: a later change of m_Hair reaches the brows, which Sew
// colours, but not hair already put on.
Outfit& Outfit::Hair(int color, std::string_view style) {
    m_Hair = kHairs[color];
    return style.empty() ? *this : OnHead(style, m_Hair, m_Second);
}

// Takes m_Hair as it is at this moment, so Hair has to be called first.
Outfit& Outfit::Beard(std::string_view style) {
    return OnHead(style, m_Hair);
}

// Also sets the belly and both halves of the skirt, so it goes before Gown, Robe or anything else
// that colours those.
Outfit& Outfit::Top(const Color& color) {
    m_Top = color;
    m_HemL = m_HemR = m_Belly = color;
    return *this;
}

Outfit& Outfit::Sleeves(const Color& color, const Color& cuff) {
    m_Sleeve = color;
    m_Cuff = cuff;
    return *this;
}

Outfit& Outfit::Legs(const Color& legs, const Color& boots) {
    m_Legs = legs;
    m_Boots = boots;
    return *this;
}

// The belt turns to linen here, so a call to Belt only lasts if it comes later.
Outfit& Outfit::Gown(const Color& skirt, const Color& bodice) {
    m_eHem = EHem::Robe;
    m_Top = bodice;
    m_Belly = bodice;
    m_HemL = skirt;
    m_HemR = Brighter(skirt, .8f);
    m_Belt = kLinen;
    return *this;
}

Outfit& Outfit::Robe(const Color& cloth, const Color& trim) {
    Gown(cloth, cloth);
    // Must follow Gown, which has just put a darker cloth into m_HemR. Sew passes that colour as
    // the second slot of the robe.
    m_HemR = m_Cuff = trim;
    m_Sleeve = cloth;
    m_sForearm = "Sleeve";
    return *this;
}

Outfit& Outfit::Plate(const Color& metal, const Color& rim) {
    m_sForearm = "Gauntlet";
    m_Sleeve = m_Legs = kMail;
    m_Cuff = m_Boots = metal;
    // Kept apart from the line above because these two are optional: an optional cannot be
    // assigned to a plain Color, so one long chain would not compile. A set m_Greave makes Sew use
    // the greave mesh in place of m_sShin.
    m_Glove = m_Greave = metal;
    return OnShoulders("Body/Pauldron", metal, rim);
}

Outfit& Outfit::Belt(const Color& belt, const Color& buckle) {
    m_Belt = belt;
    m_Buckle = buckle;
    return *this;
}

// The trim shows on Short and Long only, as Sew draws a Robe without m_Trim.
Outfit& Outfit::Hem(EHem hem, const Color& trim) {
    m_eHem = hem;
    m_Trim = trim;
    return *this;
}

Outfit& Outfit::Size(float scale) {
    m_fScale = scale;
    return *this;
}

ModelPtr Sew(const Outfit& o) {
    auto model = std::make_shared<Model>();
    model->m_pBones = HumanBones();
    model->m_fScale = o.m_fScale;
    const auto add = [&](const std::string& part, int bone, MeshColors colors, const Mat4& frame = Mat4(1)) {
        // The colours came in by value, so dimming them leaves the outfit alone. The same steel is
        // at full strength on the head and at 0.80 on a foot.
        for (Color& color : colors) color = Brighter(color, Dimming(bone));
        const bool isFramed = frame != Mat4(1);
        const MeshPtr mesh = FindPart(part);
        model->m_pParts.push_back(isFramed ? ModelPart(mesh, bone, colors, FromSketch(frame))
                                           : ModelPart(mesh, bone, colors));
    };
    const auto body = [&](std::string_view part, int bone, const MeshColors& colors) {
        add("Body/" + std::string(part), bone, colors);
    };
    const auto both = [&](std::string_view part, int left, int right, const MeshColors& colors) {
        body(part, left, colors);
        body(part, right, colors);
    };
    const Color belly = o.m_Belly.value_or(o.m_Top), hand = o.m_Glove.value_or(o.m_Skin);
    // The right half falls back to the left and the left to the top: with only m_HemL set, both
    // halves take its colour.
    const Color hemL = o.m_HemL.value_or(o.m_Top), hemR = o.m_HemR.value_or(hemL);

    add(std::string(o.m_sFace), kHead, {o.m_Skin, Brighter(o.m_Hair, .8f), kEye, kEyeGlint});
    body(o.m_sChest, kChest, {o.m_Top, o.m_Second});
    body("Belly", kSpine, {belly});
    body("Hips", kHips, {o.m_eHem == EHem::None ? o.m_Legs : hemL, o.m_Belt, o.m_Buckle});
    both(o.m_sArm, kArmL, kArmR, {o.m_Sleeve});
    both(o.m_sForearm, kForearmL, kForearmR, {o.m_Sleeve, o.m_Cuff});
    both("Hand", kHandL, kHandR, {hand});
    both("Foot", kFootL, kFootR, {o.m_Boots});
    if (o.m_eHem == EHem::Robe) {
        // The skirt's bone is added last and addressed as kBoneCount, which holds only while
        // HumanBones gives exactly that many and nothing else is added before it.
        model->m_pBones.push_back({std::string(kSkirtBone), kHips});  // it is hidden while they ride or sit
        body("Robe", kBoneCount, {hemL, hemR});
        const Mat4 slim = Sized({.7f, 1, .7f});  // on foot the skirt hides them
        for (const int thigh : {kThighL, kThighR}) {
            add("Body/Thigh", thigh, {hemL}, slim);
            // The shin is taken as the bone right after the thigh, so the order of the skeleton
            // matters here. Greaves and the outfit's own leg parts are ignored under a robe.
            add("Body/Shin", thigh + 1, {hemL, o.m_Boots}, slim);
        }
        model->m_fStride = .35f;
    } else {
        both(o.m_sThigh, kThighL, kThighR, {o.m_Legs});
        if (o.m_Greave) {
            both("Greave", kShinL, kShinR, {*o.m_Greave});
        } else {
            both(o.m_sShin, kShinL, kShinR, {o.m_Legs, o.m_Boots});
        }
        const bool isLong = o.m_eHem == EHem::Long;
        if (o.m_eHem != EHem::None) {
            body(isLong ? "HemLongL" : "HemL", kHemL, {hemL, o.m_Trim});
            body(isLong ? "HemLongR" : "HemR", kHemR, {hemR, o.m_Trim});
        }
    }
    for (const Outfit::Worn& worn : o.m_pWorn)
        add(std::string(worn.m_sPart), worn.m_iBone, worn.m_Colors, worn.m_Frame);
    return model;
}

namespace {
void English(Outfit& o, const NationColors& n, ETroop troop) {  // a coat in halves, a broad hat of iron
    o.m_sChest = "ChestHalf";
    o.m_HemL = n.m_Second;
    o.m_HemR = n.m_Main;
    o.m_Trim = n.m_Trim;
    o.m_Legs = Hex(0x5A4E48);
    // The lines above are the common dress, and each branch overwrites what differs. The archer
    // sets only m_HemL, since m_HemR already has the main colour, and so both halves match.
    if (troop == ETroop::Bow) {
        o.m_sChest = "ChestPlain";
        o.m_HemL = n.m_Main;
        o.m_Sleeve = kLinen;
        o.m_Trim = n.m_Second;
        o.OnHead("Head/Hood", n.m_Main, n.m_Second).OnHead("Head/Feather", n.m_Second);
        o.Wear("Body/Quiver", kCloak, {kLeather, kDarkLeather, n.m_Second});
    } else if (troop == ETroop::Knight) {
        o.m_Glove = o.m_Cuff = o.m_Boots = kSteel;
        o.m_Greave = kSteel;
        o.m_sForearm = "Gauntlet";
        o.m_Sleeve = o.m_Legs = kMail;
        o.OnHead("Head/GreatHelm", kSteel, kBrass, kBlack)
            .OnHead("Head/Plume", n.m_Main)
            .OnShoulders("Body/Pauldron", kSteel, kBrass);
    } else {
        o.OnHead("Head/Kettle", kSteel, kDarkSteel).OnHead("Head/Aventail", kMail).Wear("Body/Collar", kChest, {kMail});
        if (troop == ETroop::Sword) o.OnShoulders("Body/Roll", kSteel, kBrass);
    }
}

void French(Outfit& o, const NationColors& n, ETroop troop) {  // a long coat with a lily, a pointed helm with a plume
    o.m_sChest = "ChestLily";
    o.m_eHem = EHem::Long;
    o.m_Sleeve = o.m_Legs = kMail;
    o.m_sForearm = "Gauntlet";
    o.m_Cuff = kSteel;
    o.m_Glove = kSteel;
    if (troop == ETroop::Bow) {
        o.m_eHem = EHem::Short;
        o.m_Sleeve = n.m_Second;
        o.m_sForearm = "Forearm";
        o.m_Cuff = kLeather;
        // Back to bare hands: with no glove set, Sew colours them with the skin.
        o.m_Glove.reset();
        o.m_Legs = Hex(0x5A5560);
        o.OnHead("Head/Cap", n.m_Main, n.m_Second).OnHead("Head/HairShort", o.m_Hair).OnHead("Head/Feather", n.m_Trim);
        o.Wear("Body/Quiver", kCloak, {kLeather, kDarkLeather, n.m_Second});
        return;
    }
    o.OnHead("Head/Bascinet", kSteel, kMail, kBrass)
        .OnHead("Head/Plume", troop == ETroop::Spear ? n.m_Trim : n.m_Second);
    if (troop != ETroop::Spear) o.OnShoulders("Body/Pauldron", kSteel, kBrass);
    // Swordsmen and spearmen are done here and keep the long hem and plain boots; the knight goes
    // on to a short hem and greaves.
    if (troop != ETroop::Knight) return;
    o.m_eHem = EHem::Short;
    o.m_Greave = kSteel;
    o.m_Boots = kSteel;
}

void Aragonese(Outfit& o, const NationColors& n, ETroop troop) {  // riders: turban helm, wide trousers, puffed sleeves
    o.m_sChest = troop == ETroop::Bow ? "ChestPlain" : "ChestStripe";
    o.m_sArm = "ArmPuff";
    o.m_Sleeve = kLinen;
    o.m_Cuff = o.m_Belt = n.m_Second;
    o.m_sThigh = "ThighWide";
    o.m_Legs = troop == ETroop::Bow ? Hex(0x7C5A3A) : n.m_Second;
    o.m_Boots = Hex(0x8A4A22);
    const bool isBow = troop == ETroop::Bow;
    o.OnHead("Head/Turban", isBow ? n.m_Second : kLinen, isBow ? kLeather : kSteel, kBrass);
    if (isBow) o.Wear("Body/Quiver", kCloak, {n.m_Second, kDarkLeather, kLinen});
    if (!isBow) o.OnHead("Head/BeardShort", kHairs[0]);
    if (troop == ETroop::Sword || troop == ETroop::Knight) o.OnHead("Head/Aventail", kMail);
    if (troop == ETroop::Knight) o.OnShoulders("Body/Roll", kSteel, kBrass);
}

void Norse(Outfit& o, const NationColors& n, ETroop troop) {  // leather, fur and a long beard
    // Archers get the main colour, knights mail, and swordsmen and spearmen leather. The last two
    // are dressed alike throughout.
    o.m_Top = troop == ETroop::Bow ? n.m_Main : troop == ETroop::Knight ? kMail : kLeather;
    o.m_HemL = n.m_Main;
    o.m_Belly = troop == ETroop::Knight ? kMail : n.m_Main;
    o.m_Sleeve = troop == ETroop::Knight ? kMail : n.m_Main;
    o.m_Cuff = o.m_Belt = kDarkLeather;
    o.m_Legs = n.m_Second;
    o.m_Boots = kFur;
    o.OnHead("Head/BeardFull", o.m_Hair);
    if (troop == ETroop::Bow) {
        o.OnHead("Head/HairLong", o.m_Hair).Wear("Body/Quiver", kCloak, {kDarkLeather, kLeather, kLinen});
        return;
    }
    o.Wear("Body/Mantle", kChest, {kFur});
    if (troop == ETroop::Knight) {
        o.OnHead("Head/Horned", kDarkSteel, kBrass, kLinen);
    } else {
        o.OnHead("Head/Nasal", kDarkSteel, kBrass);
    }
}

void German(Outfit& o, const NationColors& n, ETroop troop) {  // a white coat with a black cross over plate
    o.m_sChest = "ChestCross";
    o.m_eHem = EHem::Long;
    o.m_Trim = o.m_Belt = n.m_Second;
    if (troop == ETroop::Bow) {
        o.m_eHem = EHem::Short;
        o.m_Sleeve = n.m_Second;
        o.m_Legs = n.m_Dark;
        // Both colours of the hat are the same, so its rim does not stand out. The archer returns
        // early and so gets none of the plate below.
        o.OnHead("Head/Coif", kMail).OnHead("Head/Kettle", kDarkSteel, kDarkSteel);
        o.Wear("Body/Quiver", kCloak, {kDarkLeather, kBlack, n.m_Main});
        return;
    }
    o.m_Sleeve = o.m_Legs = kMail;
    o.m_sForearm = "Gauntlet";
    o.m_Cuff = o.m_Boots = kDarkSteel;
    o.m_Glove = o.m_Greave = kDarkSteel;
    // The second colour is the cross on the helm: dark steel for a spearman, brass for swordsmen
    // and knights, who otherwise look the same.
    o.OnHead("Head/GreatHelm", kSteel, troop == ETroop::Spear ? kDarkSteel : kBrass, kBlack)
        .OnShoulders("Body/Pauldron", kDarkSteel, kSteel);
}

// Indexed by ENation, so the order must be that of the enum: England, France, Aragon, Viking,
// Germany.
constexpr void (*kTailors[])(Outfit&, const NationColors&, ETroop) = {English, French, Aragonese, Norse, German};
}  // namespace

std::span<const std::string_view> Headgear() {
    // Static, so the returned span stays valid after the call. These strings repeat the names in
    // the part tables and must change along with them. Beards are in neither list.
    static constexpr std::string_view parts[] = {
        "Head/Kettle",      "Head/Nasal",      "Head/Horned",      "Head/GreatHelm", "Head/Bascinet", "Head/Plume",
        "Head/Turban",      "Head/Aventail",   "Head/Coif",        "Head/Hood",      "Head/Cap",      "Head/Feather",
        "Head/Crown",       "Head/StrawHat",   "Head/WitchHat",    "Head/Kerchief",  "Guise/Wreath",  "Guise/SunCrown",
        "Guise/BoardCrown", "Guise/Nemes",     "Guise/Wings",      "Guise/Mitre",    "Guise/ChefHat", "Guise/Headband",
        "Guise/Beret",      "Guise/EagleHelm", "Guise/Headphones", "Guise/Bow"};
    return parts;
}

std::span<const std::string_view> Hairstyles() {
    static constexpr std::string_view parts[] = {"Head/HairShort", "Head/HairLong",   "Head/HairBun", "Head/Tonsure",
                                                 "Guise/Ponytail", "Guise/TwinTails", "Guise/Bob"};
    return parts;
}

Outfit Soldier(ENation nation, ETroop troop) {
    const NationColors& n = kNations[static_cast<int>(nation)];
    Outfit o;
    o.m_Hair = kHairs[nation == ENation::Viking ? 3 : 1];
    o.m_Skin = kSkins[nation == ENation::Aragon ? 2 : 0];
    o.m_Top = o.m_Sleeve = n.m_Main;
    o.m_Second = o.m_Trim = n.m_Second;
    o.m_Cuff = kLeather;
    o.m_Legs = Hex(0x6B5F55);
    // The tailor runs last because it overwrites these defaults and reads some of them, such as
    // m_Hair for a Norse beard.
    kTailors[static_cast<int>(nation)](o, n, troop);
    return o;
}

}  // namespace brakken
