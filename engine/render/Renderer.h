// Components that show meshes.
#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Placement.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace brakken {

class DrawList;
class Transform;

enum class EShader : uint8_t {
    Lit,
    Simple,  // sun and sky only
    Plant,   // lit from above on both sides
    Ground,  // grass whose alpha turns into bare earth
    Water,
    Count
};

// What many things share; a thing that must differ gets a copy of its own.
struct Material {
    EShader m_eShader = EShader::Lit;
    Color m_Color{1, 1, 1, 1};  // multiplies all colours; below 1, alpha lets the background through

    // "Lit", "Simple", "Plant", "Ground", "Water", "Translucent".
    static std::shared_ptr<Material> Find(std::string_view name);
};
using MaterialPtr = std::shared_ptr<Material>;

// The colours that an instance gives to its mesh's slots.
using MeshColors = std::array<Color, kColorSlots>;

// Anything that is seen: asked in each frame, while it is in effect, what there is to draw.
class Drawable : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual void Collect(DrawList& list) = 0;

private:
    size_t m_iListed = 0;
};

// Base of what is made of meshes: shadows, material, and overrides that leave the shared material alone.
class Renderer : public Drawable {
public:
    static void Describe(Fields& f);

    MaterialPtr m_pMaterial = Material::Find("Lit");
    Color m_Tint{1, 1, 1, 1};  // on top of the material's colour
    Vec2 m_vTiling{1, 1};      // how often the patterns of ground and water repeat, up to 15
    bool m_bCastsShadows = true;
    bool m_bIsFigure = false;  // its shadows follow the quality level, and a soft disc lies under it
    bool m_bGivesWay = false;  // is seen through where it hides what the camera follows
    Ref<Renderer> m_pBearer;   // who holds or rides it: it is seen through as he is
    static constexpr float kUsualFarDistance = 18;
    float m_fFarDistance = kUsualFarDistance;  // from here on far meshes take over
    float m_fVisibleDistance = 1e9f;
    float m_fDiscRadius = 0;  // of a soft shadow on the ground below it

    bool GaveWay() const { return m_fOpacity < 0.5f; }  // when it was last in the picture

protected:
    static constexpr Vec3 kRound{0.8f, 1, 0.8f};  // trees don't fill their box

    float OpacityIn(const DrawList& list, const Vec3& center, const Vec3& half, const Placement& turned = {});
    // How much of the far model shows at a distance, when it takes over at another.
    float FarShare(const DrawList& list, float distance, float from);

private:
    float m_fOpacity = 1;   // when it was last seen
    float m_fPresence = 1;  // of a figure that gives way: below 0 it waits to come back
    float m_fFarShare = 0;
    int64_t m_iSeenFrame = -2;  // the last one in which it was seen
    bool m_bWasSeen = false;    // also in the one before
};

class MeshRenderer : public Renderer {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Collect(DrawList& list) override;

    MeshPtr m_pMesh;
    MeshColors m_Colors{};
    std::vector<Box> m_Parts;  // what of it can hide somebody; none: all within its bounds
};

// A mesh that hangs on a bone.
struct ModelPart {
    MeshPtr m_pMesh;
    int m_iBone = 0;
    uint32_t m_iColors[kColorSlots] = {};
    Placement m_Frame;  // within the bone
    bool m_bFramed = false;

    ModelPart(MeshPtr mesh, int bone, const MeshColors& colors);
    ModelPart(MeshPtr mesh, int bone, const MeshColors& colors, const Mat4& frame);
};

struct ModelBone {
    std::string m_sName;
    int m_iParent = -1;
    Vec3 m_vPosition{0};
    Quat m_qRotation = kNoRotation;
};

// A jointed thing, such as a soldier in his clothes. Everybody who looks alike shares one.
struct Model {
    std::vector<ModelBone> m_pBones;  // parents first
    std::vector<ModelPart> m_pParts;
    float m_fScale = 1;
    Vec3 m_vMiddle{0, 0.9f, 0};  // of a ball around it, in whatever pose, at scale 1
    float m_fRadius = 1.6f;
    float m_fDiscRadius = 0.45f;
    float m_fStride = 1;  // below 1 where long clothes hide the legs: for whoever moves it

    int FindBone(std::string_view name) const;  // -1 for none
};
using ModelPtr = std::shared_ptr<const Model>;

// Models by name, made on first use.
struct Models {
    using Maker = std::function<ModelPtr(std::string_view name)>;
    static void AddMaker(Maker maker);
    static ModelPtr Find(std::string_view name);
};

// Draws a model on bones that are objects below its own, with the bones' names. Whoever moves these moves the model.
class ModelRenderer : public Renderer {
public:
    ModelRenderer() { m_bIsFigure = m_bGivesWay = true; }
    static void Describe(Fields& f);
    void OnCreate() override;
    void Collect(DrawList& list) override;

    // Takes the bones that are there and adds those that are missing.
    void SetModel(ModelPtr model);
    const ModelPtr& GetModel() const { return m_pModel; }
    Transform* Bone(std::string_view name) const;

    // Adds the objects of a model's bones below `top` where they are missing; the result is in the model's order.
    static std::vector<Transform*> BuildBones(const Model& model, Transform& top);

private:
    ModelPtr m_pModel;
    std::vector<Transform*> m_pBones;
};

template <>
struct FieldTraits<MeshPtr> {
    static void Read(MeshPtr& field, const Value& value, ContentReader& reader);
    static void Copy(MeshPtr& to, const MeshPtr& from, const CopyMap&) { to = from; }
};
template <>
struct FieldTraits<ModelPtr> {
    static void Read(ModelPtr& field, const Value& value, ContentReader& reader);
    static void Copy(ModelPtr& to, const ModelPtr& from, const CopyMap&) { to = from; }
};
template <>
struct FieldTraits<MaterialPtr> {
    static void Read(MaterialPtr& field, const Value& value, ContentReader& reader);
    static void Copy(MaterialPtr& to, const MaterialPtr& from, const CopyMap&) { to = from; }
};
// "#RRGGBB", matt, or "#RRGGBBMM" with the material in the last two digits.
template <>
struct FieldTraits<MeshColors> {
    static void Read(MeshColors& field, const Value& value, ContentReader& reader);
    static void Copy(MeshColors& to, const MeshColors& from, const CopyMap&) { to = from; }
};

}  // namespace brakken
