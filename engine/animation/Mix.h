// The clips that a state shows at one moment, with their shares.
#pragma once

#include "engine/animation/Clip.h"

#include <array>

namespace brakken {

struct ClipMix {
    static constexpr size_t kMost = 12;
    struct Part {
        const Clip* m_pClip;
        float m_fShare;
    };
    std::array<Part, kMost> m_pParts;
    size_t m_iCount = 0;
    float m_fLength = 0;                        // seconds, by shares
    float m_fPacedLength = 0;                   // the same when a speed parameter of 1 applies
    Vec3 m_vCovers{0};                          // the ground of a cycle
    float m_fStepShare = 0, m_fStepLength = 0;  // of the clips that cover any
    int m_iChosen = 0;                          // tells one choice of parts from another

    void Add(const Clip& clip, float share) {
        if (m_iCount == kMost) return;
        m_pParts[m_iCount++] = {&clip, share};
        m_fLength += share * clip.m_fLength;
        m_fPacedLength += share * clip.m_fLength * clip.m_fPace;
        if (clip.m_vCovers == Vec3(0)) return;
        m_vCovers += share * clip.m_vCovers;
        m_fStepShare += share;
        m_fStepLength += share * clip.m_fLength;
    }
    const Clip* Heaviest() const {
        const Part* best = nullptr;
        for (size_t i = 0; i < m_iCount; ++i) {
            if (!best || m_pParts[i].m_fShare > best->m_fShare) best = &m_pParts[i];
        }
        return best ? best->m_pClip : nullptr;
    }
};

}  // namespace brakken
