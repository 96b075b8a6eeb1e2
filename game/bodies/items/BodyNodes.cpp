/*
 * Finds the transforms on a body that belong to a part named in the tables. BodyNode answers for a
 * single part, and AddBodyNodes splits combined parts into single ones and asks it for each.
 */
#include "game/bodies/items/BodyNodes.h"

#include "engine/render/Renderer.h"
#include "game/bodies/characters/Role.h"

namespace brakken {

Transform* BodyNode(const Role& owner, BodyPart part) {
    const auto nodeOf = [&owner, part]() -> Transform* {
        // Feet, tail and the like are looked up by name in the skinned mesh, so the owner needs
        // one for these parts; hands and head come from his own fields.
        const auto bone = [&owner](const char* name) { return owner.m_pSkinnedMeshRenderer->Bone(name); };
        switch (part) {
            case BodyPart::RightHand:
                return owner.m_pRightHand.Get();
            case BodyPart::LeftHand:
                return owner.m_pLeftHand.Get();
            case BodyPart::RightFoot:
                return bone("FootR");
            case BodyPart::LeftFoot:
                return bone("FootL");
            case BodyPart::Head:
                return owner.m_pHead.Get();
            case BodyPart::Mouth:  // people strike with a paw where beasts bite
                return (owner.m_bAnimal ? owner.m_pMouthSlot : owner.m_pRightHand).Get();
            case BodyPart::Tail:
                return bone("Tail");
            case BodyPart::Other:  // a figure of its own kind names it
                return bone("Other");
            default:
                return nullptr;
        }
    };
    Transform* node = nodeOf();
    // This catches slots left empty, bones that the figure lacks and parts that the switch doesn't
    // know.
    return node ? node : owner.m_pHip.Get();
}

void AddBodyNodes(const Role& owner, BodyPart part, std::vector<Ref<Transform>>& nodes) {
    using enum BodyPart;
    // Nodes are added to what the list already holds. Since the hip stands in for each missing
    // part, a figure without feet gets the hip twice for RightFootLeftFoot.
    const auto add = [&](std::initializer_list<BodyPart> parts) {
        for (const BodyPart each : parts) nodes.emplace_back(BodyNode(owner, each));
    };
    switch (part) {
        case RightFootLeftFoot:
            return add({RightFoot, LeftFoot});
        case RightHandLeftHand:
            return add({RightHand, LeftHand});
        case RightHandLeftHandHead:
            return add({Head, RightHand, LeftHand});
        case RightHandLeftHandMouth:
            return add({Mouth, RightHand, LeftHand});
        case RightHandLeftRightFootLeftFoot:
            return add({RightHand, LeftHand, RightFoot, LeftFoot});
        // The chain is taken over as it is, without the hip as a substitute: an empty chain adds
        // nothing.
        case Chain:
            nodes.insert(nodes.end(), owner.m_pChainSlot.begin(), owner.m_pChainSlot.end());
            return;
        case LeftItem:
        case LeftDualItem:
            return;
        default:
            return add({part});
    }
}

}  // namespace brakken
