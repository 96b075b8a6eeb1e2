// The frame as everybody reads it: its time and number, and who does his periodic work in it.
#pragma once

#include <array>

namespace brakken {

struct FrameTime {
    // Read once, and the same for all until the next frame.
    static inline int m_iTimeframeCount = 0;
    static inline float m_fPlayedTime = 0;  // over all runs
    static inline float m_fTime = 0;
    static inline float m_fUnscaledTime = 0;
    static inline float m_fDeltaTime = 0;
    static inline float m_fRealtimeSinceStartup = 0;
    static inline float m_fSlotMachineCDTime = 0;
    static constexpr int kPhone = 11;
    static inline int m_eRuntimePlatform = kPhone;  // with joystick and back key

    // The frame's number modulo these: work is spread over frames by them.
    static inline int m_iTimeframeCountRemainder3 = 0, m_iTimeframeCountRemainder4 = 0, m_iTimeframeCountRemainder5 = 0,
                      m_iTimeframeCountRemainder6 = 0, m_iTimeframeCountRemainder7 = 0, m_iTimeframeCountRemainder8 = 0,
                      m_iTimeframeCountRemainder10 = 0, m_iTimeframeCountRemainder11 = 0,
                      m_iTimeframeCountRemainder13 = 0, m_iTimeframeCountRemainder16 = 0,
                      m_iTimeframeCountRemainder17 = 0, m_iTimeframeCountRemainder19 = 0,
                      m_iTimeframeCountRemainder31 = 0;
    static inline bool m_bTimeframeCountRemainder6 = false, m_bTimeframeCountRemainder8 = false;

    // The next slot for each kind of unit; a match begins at 0.
    static inline int m_iGroundStateOffsetCounter = 0, m_iVehicleMoveOffsetCounter = 0,
                      m_iAnimalDrivableMoveOffsetCounter = 0, m_iSkillLandmineOffsetCounter = 0,
                      m_iPortalOffsetCounter = 0, m_iLadderPortalOffsetCounter = 0,
                      m_iItemGeneratorIsVisableCheckOffsetCounter = 0, m_iCalculateMovePosOffsetCounter = 0,
                      m_iCalculateFocusPosOffsetCounter = 0, m_iVisableTickOffsetCounter = 0, m_iBlipOffsetCounter = 0,
                      m_iFlagOffsetCounter = 0, m_iRoleMoveOffsetCounter = 0;
    static inline std::array<int, 70> m_pAITickOffsetCounterDict{};
    static void ResetFrameCounters();
};

}  // namespace brakken
