// Pots and the like: firm until the player comes, then they tumble, roll, and become firm again where they lie. The
// object is named after its type: "TavernCenter_Pottery_1A2#3".
#pragma once

#include "game/core/Unit.h"
#include "game/data/PropTypes.h"

namespace brakken {

class Body;
struct PropInitialData;

class Prop : public Unit {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void OnDestroy() override;

    void AddRigidbody();
    bool IsSettled() const;
    void Settle();

    EPropType m_ePropType = EPropType::None;
    const PropInitialData* m_pPropInitial = nullptr;
    float m_fSqrRadius = 4;  // within it the player pushes

private:
    Ref<Body> m_pRigidbody;  // while it is loose
};

}  // namespace brakken
