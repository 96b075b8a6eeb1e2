/*
 * Decides how meshes and models go into a DrawList. Each renderer's Collect first drops what is
 * too far or not seen, then adds soft shadows on the ground, then chooses a shape by distance and
 * an opacity for what stands in the way. FarShare and OpacityIn keep state in the renderer from
 * frame to frame, so the same object must go on being asked for changes to run softly. Materials
 * and models are found by name in shared libraries, and the readers at the end report names that
 * aren't there.
 */
#include "engine/render/Renderer.h"

#include "engine/render/Coarse.h"
#include "engine/render/DrawList.h"
#include "engine/render/Rendering.h"
#include "engine/render/WholeModel.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <map>
#include <mutex>

namespace brakken {

namespace {

// The instance of a renderer's material and overrides, without place and colours.
Instance Dressed(const Renderer& renderer) {
    const Color& shared = renderer.m_pMaterial->m_Color;
    const Color& own = renderer.m_Tint;
    Instance instance;
    instance.m_iTint = PackColor({shared.r * own.r, shared.g * own.g, shared.b * own.b, shared.a * own.a});
    for (int i = 0; i < 2; ++i) {
        // Sixteenths in a byte: a tiling of 2.5 becomes 40. The range is 1/16 to just under 16,
        // and the lower bound keeps it from becoming 0.
        instance.m_iTiling[i] = static_cast<uint8_t>(std::clamp(renderer.m_vTiling[i] * 16, 1.0f, 255.0f));
    }
    return instance;
}

// Neither the length of a shaft nor the thickness of a board: the size between them.
float MiddleSize(const Vec3& half) {
    // The least of the three pairwise maxima is the middle value: 0.1, 2 and 0.5 give 2, 2 and
    // 0.5, hence 0.5.
    return std::min({std::max(half.x, half.y), std::max(half.y, half.z), std::max(half.x, half.z)});
}

// Flat things throw none aside, only on the ground around them.
void AddSoftShadow(DrawList& list, const Vec3& center, const Vec3& half) {
    constexpr float kFlat = 0.45f, kBelow = 0.85f, kAround = 1.2f;  // shares of the width
    constexpr float kShaft = 4;
    const Vec3 foot = center - Vec3(0, half.y, 0);
    // The limit keeps a long beam from throwing a shadow as wide as it is long. A board with
    // halves of 1, 0.1 and 1 has a width of 2 and counts as flat, since 0.1 is below 0.9.
    const float width = std::min(half.x + half.z, kShaft * MiddleSize(half));
    if (half.y > width * kFlat) {
        list.AddFigureShadow(foot, width * kBelow);
    } else {
        list.AddFootShadow(foot, width * kAround);
    }
}

}  // namespace

// Gives the same shared object to all who ask for a name, so changing it changes whatever uses it;
// a renderer's own colour belongs in m_Tint. An unknown name gives null.
MaterialPtr Material::Find(std::string_view name) {
    static std::map<std::string, MaterialPtr, std::less<>> materials = [] {
        const auto make = [](EShader shader, float opacity = 1) {
            auto material = std::make_shared<Material>();
            material->m_eShader = shader;
            material->m_Color.a = opacity;
            return material;
        };
        return std::map<std::string, MaterialPtr, std::less<>>{
            {"Lit", make(EShader::Lit)},     {"Simple", make(EShader::Simple)},
            {"Plant", make(EShader::Plant)}, {"Ground", make(EShader::Ground)},
            {"Water", make(EShader::Water)}, {"Translucent", make(EShader::Lit, 0.35f)},
        };
    }();
    const auto found = materials.find(name);
    return found == materials.end() ? nullptr : found->second;
}

// Remembers its index so that OnDisabled needs no search. Overrides have to call this one, or the
// object isn't listed.
void Drawable::OnEnabled() {
    m_iListed = AllDrawables().size();
    AllDrawables().push_back(this);
}

void Drawable::OnDisabled() {
    std::vector<Drawable*>& all = AllDrawables();
    // The last one moves into the gap and learns its new index, so leaving takes the same time
    // however long the list is, but the order changes. If this is the last one itself, it is
    // written onto itself and then dropped.
    all[m_iListed] = all.back();
    all[m_iListed]->m_iListed = m_iListed;
    all.pop_back();
}

void Renderer::Describe(Fields& f) {
    f("Material", &Renderer::m_pMaterial);
    f("Tint", &Renderer::m_Tint);
    f("Tiling", &Renderer::m_vTiling);
    f("CastsShadows", &Renderer::m_bCastsShadows);
    f("IsFigure", &Renderer::m_bIsFigure);
    f("GivesWay", &Renderer::m_bGivesWay);
    f("FarDistance", &Renderer::m_fFarDistance);
    f("VisibleDistance", &Renderer::m_fVisibleDistance);
    f("DiscRadius", &Renderer::m_fDiscRadius);
}

float Renderer::FarShare(const DrawList& list, float distance, float from) {
    // A step of 0 marks another picture, which must not disturb what the main one remembers. Seen
    // in this frame or the one before counts as seen without a break.
    if (list.m_fFadeStep > 0) {
        m_bWasSeen = m_iSeenFrame + 1 >= Time::Frame();
        m_iSeenFrame = Time::Frame();
    }
    return list.FarShare(m_fFarShare, m_bWasSeen, distance, from);
}

void MeshRenderer::Describe(Fields& f) {
    Renderer::Describe(f);
    f("Mesh", &MeshRenderer::m_pMesh);
    f("Colors", &MeshRenderer::m_Colors);
}

float Renderer::OpacityIn(const DrawList& list, const Vec3& center, const Vec3& half, const Placement& turned) {
    // A thing that is carried takes the opacity its bearer last stored, so that both fade as one.
    if (const Renderer* bearer = m_pBearer.Get()) return m_fOpacity = bearer->m_fOpacity;
    if (!m_bIsFigure || !m_bGivesWay || list.IsSubject(center)) {
        constexpr Vec3 kSlim{0.7f, 1, 0.7f};  // a figure is round: its corners are no nearer to the lens
        return m_fOpacity = m_bGivesWay ? list.OpacityOf(center, m_bIsFigure ? half * kSlim : half, turned) : 1;
    }
    // A crowd of halves would hide him, too: they are gone at once, and come back softly when they have stood well
    // clear for a moment.
    constexpr float kClear = 0.25f, kWaits = 1.2f;  // metres; against the time in which they come back
    // Answers without touching m_fPresence or m_fOpacity.
    if (list.m_fFadeStep == 0) return 1;            // another picture
    // Once hidden, a figure has to be clear by another 0.25 metres before it counts as out of the
    // way; at the very edge it would otherwise flicker.
    if (list.Hides(center, half.y, half.x, m_fPresence < 1 ? kClear : 0)) {
        // The part below 0 is the wait, as the result is cut off at 0. With steps of 0.1 a figure
        // stays gone for 12 steps and is whole after another 10.
        m_fPresence = -kWaits;
    } else {
        // One that wasn't in sight just before is whole at once: there is nothing to fade from.
        m_fPresence = m_bWasSeen ? MoveTowards(m_fPresence, 1, list.m_fFadeStep) : 1;
    }
    return m_fOpacity = std::max(m_fPresence, 0.0f);
}

void MeshRenderer::OnCreate() {
    if (m_pMesh) Rendering::Prepare(*m_pMesh);
}

// The tests run from cheap to dear, and each return settles the matter: out of range, unseen,
// drawn for a map, a mere speck, or a coarse shape. What is left goes in with its share of the far
// shape and its opacity.
void MeshRenderer::Collect(DrawList& list) {
    if (!m_pMesh || m_pMesh->m_pIndices.empty()) return;
    const Placement place = Placement::Of(GetTransform());
    const Vec3 center = place * m_pMesh->m_Bounds.Center();
    const float radius = glm::length(m_pMesh->m_Bounds.Size()) * 0.5f * place.LargestScale();
    // Measured to the near side of the surrounding sphere, so large things don't vanish while
    // their edge is still close; 0 when the eye is inside.
    const float distance = std::max(0.0f, glm::length(center - list.Eye()) - radius);
    if (distance > m_fVisibleDistance) return;
    // Casters this small are kept out of the real shadows in See below and, unless they are
    // figures, get a soft one on the ground.
    const bool hasDisc = m_bCastsShadows && radius < list.m_fLeastShadow;
    const uint32_t seenBy =
        list.See(center, radius, m_bCastsShadows && !hasDisc && (list.m_bFigureShadows || !m_bIsFigure));
    if (!seenBy) return;
    Instance instance = Dressed(*this);
    instance.SetPlace(place);
    std::ranges::transform(m_Colors, instance.m_iColors, PackColor);
    // A map needs neither soft shadows nor fading, so it leaves here.
    if (list.m_fPixelsPerMetre > 0) {
        return list.Add(list.ForMap(*m_pMesh, radius), m_pMaterial->m_eShader, instance, seenBy);
    }
    const Vec3 half = m_pMesh->m_Bounds.Size() * 0.5f * place.LargestScale();
    // A disc given by hand goes before the one reckoned from the bounds.
    if (m_fDiscRadius > 0 && seenBy & 1) {
        list.AddFootShadow(GetTransform().Position(), m_fDiscRadius * place.LargestScale());
    } else if (hasDisc && !m_bIsFigure && seenBy & 1) {
        AddSoftShadow(list, center, half);
    }
    const MeshPtr& far = m_pMesh->m_pFar;
    constexpr float kSmall = 0.45f, kSmallFrom = 0.22f;
    // A plant is told by its far mesh having a far mesh of its own. Other small things turn into
    // specks much sooner, at 0.22 of the distance.
    const bool isPlant = far && far->m_pFar, isSmall = MiddleSize(half) < kSmall;
    if (distance > list.m_fSpecksFrom * (isPlant ? 1 : kSmallFrom) && (isPlant || isSmall)) {
        return list.AddSpeck(*m_pMesh, m_pMaterial->m_eShader, instance, seenBy);
    }
    // Large things keep detail longer; the quality level limits that unless they were given a distance of their own.
    const float longest = m_fFarDistance == kUsualFarDistance ? list.m_fLargeDetail : 100;
    // Up to a radius of 2 the distance holds as it is; a radius of 6 triples it, if the limit
    // allows.
    const float from = m_fFarDistance * std::clamp(radius * 0.5f, 1.0f, longest) * list.m_fFarFactor;
    constexpr float kFlat = 0.3f, kWide = 1;
    const float width = std::min(half.x, half.z);
    // Wide, thin things that give way, more than 1 across in their narrower half and less than 0.3
    // of that in height, are judged by a rule of their own.
    const bool isCloth = m_bGivesWay && width > kWide && half.y < kFlat * width;
    float opacity = 1;
    if (isCloth) {
        opacity = list.OpacityOfCloth(center, std::max(half.x, half.z));
    } else if (m_Parts.empty()) {
        opacity = OpacityIn(list, center, isPlant ? half * kRound : half, place);
    }
    // Each box is judged for itself and the least opacity counts for the whole, so one part in the
    // way is enough.
    for (const Box& part : m_Parts) {
        const Vec3 halfPart = part.Size() * 0.5f * place.LargestScale();
        opacity = std::min(opacity, OpacityIn(list, place * part.Center(), halfPart, place));
    }
    if (m_bIsFigure && opacity == 0) return;
    const Mesh& least = far ? *far : *m_pMesh;
    // Compares addresses: CoarseAt hands back the mesh it was given when no coarser one is due.
    // The distance is counted in radii, so 60 metres at a radius of 2 and a factor of 1 is 30.
    if (const Mesh& coarse = CoarseAt(least, distance / (radius * list.m_fFarFactor)); &coarse != &least) {
        return list.Add(coarse, m_pMaterial->m_eShader, instance, seenBy);
    }
    list.AddByDistance(*m_pMesh, FarShare(list, distance, from), m_pMaterial->m_eShader, instance, seenBy, opacity);
}

ModelPart::ModelPart(MeshPtr mesh, int bone, const MeshColors& colors) : m_pMesh(std::move(mesh)), m_iBone(bone) {
    std::ranges::transform(colors, m_iColors, PackColor);
}

ModelPart::ModelPart(MeshPtr mesh, int bone, const MeshColors& colors, const Mat4& frame)
    : ModelPart(std::move(mesh), bone, colors) {
    m_Frame = Placement::Of(frame);
    m_bFramed = true;
}

int Model::FindBone(std::string_view name) const {
    const auto found = std::ranges::find(m_pBones, name, &ModelBone::m_sName);
    return found == m_pBones.end() ? -1 : static_cast<int>(found - m_pBones.begin());
}

namespace {
struct ModelLibrary {
    std::recursive_mutex m_Lock;  // the short forms of scenes ask from workers; makers ask for other models
    std::map<std::string, ModelPtr, std::less<>> m_pModels;
    std::vector<Models::Maker> m_pMakers;
};
ModelLibrary& GetModels() {
    static ModelLibrary library;
    return library;
}
}  // namespace

void Models::AddMaker(Maker maker) {
    GetModels().m_pMakers.push_back(std::move(maker));
}

ModelPtr Models::Find(std::string_view name) {
    ModelLibrary& library = GetModels();
    // Held while the makers run, so two threads don't build the same model. A maker may ask for
    // another model on its own thread, which a plain mutex would not allow.
    const std::lock_guard lock(library.m_Lock);
    if (const auto found = library.m_pModels.find(name); found != library.m_pModels.end()) return found->second;
    ModelPtr model;
    for (size_t i = 0; i < library.m_pMakers.size() && !model; ++i) model = library.m_pMakers[i](name);
    // Null is kept as well: a name that no maker knew isn't asked for again, so a maker has to be
    // added before its names are first looked up.
    library.m_pModels.emplace(name, model);
    return model;
}

void ModelRenderer::Describe(Fields& f) {
    Renderer::Describe(f);
    f("Model", &ModelRenderer::m_pModel);
}

void ModelRenderer::OnCreate() {
    if (m_pModel) SetModel(m_pModel);
}

void ModelRenderer::SetModel(ModelPtr model) {
    m_pModel = std::move(model);
    m_pBones.clear();
    if (!m_pModel) return;
    m_pBones = BuildBones(*m_pModel, GetTransform());
    if (m_pModel->m_fScale != 1) GetTransform().SetLocalScale(Vec3(m_pModel->m_fScale));
}

// Gives one transform for each bone, in the model's order, which the bone indices rely on. A
// parent must come before its children in the model, since it is looked up among those already
// done.
std::vector<Transform*> ModelRenderer::BuildBones(const Model& model, Transform& top) {
    std::vector<Transform*> bones;
    const bool isTemplate = World::IsTemplate(top.GetObject());
    for (const ModelBone& bone : model.m_pBones) {
        Transform* parent = bone.m_iParent < 0 ? &top : bones[static_cast<size_t>(bone.m_iParent)];
        Transform* found = parent->Find(bone.m_sName);
        // A child of that name that is already there is used with the pose it has; only a new one
        // takes the model's.
        if (!found) {
            Object* made =
                isTemplate ? World::CreateTemplate(bone.m_sName, parent) : World::Create(bone.m_sName, parent);
            found = &made->GetTransform();
            found->SetLocalPose(bone.m_vPosition, bone.m_qRotation);
        }
        bones.push_back(found);
    }
    return bones;
}

Transform* ModelRenderer::Bone(std::string_view name) const {
    const int index = m_pModel ? m_pModel->FindBone(name) : -1;
    // Null without a model, for an unknown name, and while the bones haven't been built.
    return index < 0 || static_cast<size_t>(index) >= m_pBones.size() ? nullptr : m_pBones[static_cast<size_t>(index)];
}

void ModelRenderer::Collect(DrawList& list) {
    if (!m_pModel || m_pBones.empty()) return;
    const Transform& top = GetTransform();
    const float scale = top.Scale().x;
    // A body that was thrown lies far from where it stood.
    constexpr float kThrown = 0.7f, kLies = 0.15f;
    const Vec3& hip = m_pBones.front()->Position();
    // Compares the first bone with its place in the resting model. Beyond 0.7 metres the body is
    // centred on the hip, or it would be culled and shadowed where it once stood.
    const bool isThrown = glm::distance(hip, top.ToWorld(m_pModel->m_pBones.front().m_vPosition)) > kThrown;
    const Vec3 foot = isThrown ? hip - Vec3(0, kLies, 0) : top.Position();
    const Vec3 center = isThrown ? hip : top.ToWorld(m_pModel->m_vMiddle);
    const float radius = m_pModel->m_fRadius * scale, distance = glm::length(center - list.Eye());
    if (distance - radius > m_fVisibleDistance) return;
    const uint32_t seenBy = list.See(center, radius, m_bCastsShadows && list.m_bFigureShadows);
    if (!seenBy) return;

    // Before OpacityIn, which reads the m_bWasSeen that this call renews.
    const float far = FarShare(list, distance, m_fFarDistance * list.m_fFarFactor);
    constexpr float kWidest = 0.5f;  // a horse is longer than wide
    const float height = isThrown ? kLies : m_pModel->m_vMiddle.y * scale,
                width = std::min(kWidest, m_pModel->m_fDiscRadius * scale);
    const float opacity = OpacityIn(list, center, {width, height, width});
    if (opacity == 0) return;
    // A figure that is mostly see-through throws no shadow: Translucent, at 0.35, stays below the
    // limit.
    if (seenBy & 1 && m_pMaterial->m_Color.a * m_Tint.a > 0.5f) {
        list.AddFigureShadow(foot, m_pModel->m_fDiscRadius * scale);
    }

    constexpr size_t kMostBones = 64;
    Placement bones[kMostBones];
    // Bones beyond the 64th are not passed on.
    const size_t count = std::min(kMostBones, m_pBones.size());
    for (size_t i = 0; i < count; ++i) {
        // An inactive bone gets all zeros, which draws whatever hangs on it together into one
        // point, so it can't be seen.
        bones[i] = m_pBones[i]->GetObject().IsActiveSelf() ? Placement::Of(*m_pBones[i]) : Placement{{}};
    }
    Instance instance = Dressed(*this);
    instance.SetPlace(Placement::Of(top));
    std::fill_n(instance.m_iColors, kColorSlots, 0);
    instance.m_iBones = list.AddBones({bones, count});
    // The far mesh is used without a test, so WholeOf has to give one that has it.
    const Mesh &whole = WholeOf(m_pModel), &least = *whole.m_pFar;
    const Mesh& coarse = CoarseAt(least, distance / (radius * list.m_fFarFactor));
    if (&coarse != &least) return list.Add(coarse, m_pMaterial->m_eShader, instance, seenBy);
    list.AddByDistance(whole, far, m_pMaterial->m_eShader, instance, seenBy, opacity);
}

// Reading from content.

void FieldTraits<MeshPtr>::Read(MeshPtr& field, const Value& value, ContentReader&) {
    // Empty text is allowed and means no mesh; only a name that isn't found is reported. Models
    // are read the same way, while a material must be found.
    field = value.Text().empty() ? nullptr : Meshes::Find(value.Text());
    if (!field && !value.Text().empty()) value.Fail("there is no mesh '" + value.Text() + "'");
}

void FieldTraits<ModelPtr>::Read(ModelPtr& field, const Value& value, ContentReader&) {
    field = value.Text().empty() ? nullptr : Models::Find(value.Text());
    if (!field && !value.Text().empty()) value.Fail("there is no model '" + value.Text() + "'");
}

void FieldTraits<MaterialPtr>::Read(MaterialPtr& field, const Value& value, ContentReader&) {
    field = Material::Find(value.Text());
    if (!field) value.Fail("there is no material '" + value.Text() + "'");
}

void FieldTraits<MeshColors>::Read(MeshColors& field, const Value& value, ContentReader&) {
    if (!value.IsList() || value.Items().size() > kColorSlots) value.Fail("expected a list of up to four colours");
    // Slots beyond the end of the list keep what they had.
    for (size_t i = 0; i < value.Items().size(); ++i) {
        const Value& item = value.Items()[i];
        detail::ReadColor(item, field[i]);
        // Seven signs, such as #ff8800, have no room for an opacity, so the alpha is set to 0 here
        // rather than left as it was read.
        if (item.Text().size() <= 7) field[i].a = 0;
    }
}

}  // namespace brakken
