// A fixed thing in a scene that can be used.
#pragma once

#include "game/core/Unit.h"

#include <string>

namespace brakken {

class Role;

class Interact : public Unit {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

    virtual void DoInteract(Role&) {}

    std::string m_sName;     // on the button that uses it
    float m_fSqrRadius = 0;  // within it one has arrived
    bool m_bInteractable = true;
};

}  // namespace brakken
