/*
 * Puts the slot counters back to 0, so that the units of a new match are given slots from the
 * start again; times and frame numbers stay as they are.
 */
#include "game/base/core/FrameTime.h"

namespace brakken {

void FrameTime::ResetFrameCounters() {
    m_iGroundStateOffsetCounter = m_iVehicleMoveOffsetCounter = m_iAnimalDrivableMoveOffsetCounter =
        m_iSkillLandmineOffsetCounter = m_iPortalOffsetCounter = m_iLadderPortalOffsetCounter =
            m_iItemGeneratorIsVisableCheckOffsetCounter = m_iCalculateMovePosOffsetCounter =
                m_iCalculateFocusPosOffsetCounter = m_iVisableTickOffsetCounter = m_iBlipOffsetCounter =
                    m_iFlagOffsetCounter = m_iRoleMoveOffsetCounter = 0;
    m_pAITickOffsetCounterDict.fill(0);
}

}  // namespace brakken
