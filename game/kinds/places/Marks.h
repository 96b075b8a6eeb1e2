// Places in a scene that trees know of.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/CharacterTypes.h"

#include <vector>

namespace brakken {

class CoverPoint : public Point {
public:
    void OnCreate() override;
};

// Good to shoot from.
class AdvantagePoint : public Point {
public:
    void OnCreate() override;
};

// Where a ladder ends by which a wall is stormed.
class StormPoint : public Point {
public:
    void OnCreate() override;
    Vec3 Top() const { return GetTransform().Position(); }
};

// Goes round its nodes for ever, so that whoever follows it takes a walk. Only its position moves, not its object.
class MovePoint : public Point {
public:
    struct Node {
        Ref<Transform> m_pTransform;
        float m_fVelocity = 0;   // on the way from here; 0: as fast as the follower
        float m_fSleepTime = 0;  // seconds of rest after that way
        Vec3 m_vPos{0};
        float m_fTime = 0;  // seconds of the way
        static void Describe(Fields& f);
    };

    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;

    void Init(float speed);           // of whoever follows
    void Join(const Vec3& follower);  // where he stands, unless it is on its way

private:
    std::vector<Node> m_pMoveObjectNodeArray;
    std::vector<ECharacterType> m_pCharacterTypeList;  // whose walk it is; none: anybody's
    float m_fBegan = 0;
    float m_fMoveElapsedTime = 0;
    float m_fSleepEndTime = 0;
    size_t m_iNodeIndex = 0;
};

}  // namespace brakken
