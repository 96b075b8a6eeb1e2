#include "game/building/Interact.h"

#include "engine/scene/Fields.h"
#include "game/match/Match.h"

namespace brakken {

void Interact::Describe(Fields& f) {
    Unit::Describe(f);
    f("SqrRadius", &Interact::m_fSqrRadius);
}

void Interact::OnFirstFrame() {
    if (Match* match = Match::Instance()) match->m_pAllInteractList.push_back(this);
    GetTransform().SetParent(nullptr);
    m_vLocalPosCache = GetTransform().LocalPosition();
}

void Interact::OnDestroy() {
    if (Match* match = Match::Instance()) std::erase(match->m_pAllInteractList, this);
}

}  // namespace brakken
