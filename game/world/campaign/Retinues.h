// On the map of the war one figure stands for an army. Some of his people walk behind him, the more the larger it is.
#pragma once

#include "engine/scene/Component.h"
#include "game/tables/data/CharacterTypes.h"

#include <map>
#include <vector>

namespace brakken {

class Animator;
class Character;
class ModelRenderer;

int ArmySize(const Character& leader);

class Retinues : public Component {
public:
    void LateUpdate() override;

private:
    struct Follower {
        Ref<Object> m_pObject;
        Ref<ModelRenderer> m_pLook;
        Ref<Animator> m_pAnimator;
    };
    struct Group {
        std::vector<Follower> m_pFollowers;
        int m_iArmy = -1;   // its size when they were chosen,
        int m_iLeader = 0;  // and who led it: characters are used again
        bool m_bIsSeen = false;
    };
    void Choose(Group& group, const Character& leader, int army);
    void Lead(Group& group, const Character& leader) const;
    Follower Take();
    void Dismiss(Group& group);

    std::map<const Character*, Group> m_pGroups;
    std::vector<Follower> m_pIdle;
};

}  // namespace brakken
