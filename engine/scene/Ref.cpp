/*
 * Gives each living thing a slot and that slot's generation, the pair by which a Ref tells whether
 * its thing still lives.
 */
#include "engine/scene/Ref.h"

#include "engine/platform/Calls.h"

namespace brakken {

NothingThere::NothingThere(const std::type_info& type)
    : std::runtime_error("a Ref<" + ReadableName(type.name()) + "> that is none was used") {}

void ThrowNothingThere(const std::type_info& type) {
    throw NothingThere(type);
}

std::vector<uint32_t> Living::s_pGenerations;
std::vector<uint32_t> Living::s_pFreeSlots;

Living::Living() {
    if (s_pFreeSlots.empty()) {
        m_iSlot = static_cast<uint32_t>(s_pGenerations.size());
        s_pGenerations.push_back(1);
    } else {
        m_iSlot = s_pFreeSlots.back();
        s_pFreeSlots.pop_back();
    }
    m_iGeneration = s_pGenerations[m_iSlot];
}

Living::~Living() {
    EndLife();
}

void Living::EndLife() {
    // The destructor may follow an earlier EndLife; without this check the slot would be freed
    // twice and shared by two things.
    if (!IsAlive()) return;
    ++s_pGenerations[m_iSlot];
    s_pFreeSlots.push_back(m_iSlot);
}

}  // namespace brakken
