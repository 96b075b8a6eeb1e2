// What helps the developer help a player: a log file, and two tools that open when a button is tapped many times.
#pragma once

#include "engine/scene/Component.h"

namespace brakken {

// Writes what the machine is, and from then on every event of the log and a crash, into a file that the player can
// send. Only for players who agreed to the notice on permissions.
class CrashLogger : public Component {
public:
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    int m_iListener = 0;
};

// Opens once it was tapped more than ten times, each within two seconds of the tap before. Slow taps do not count, and
// take nothing away.
class HiddenTool : public Component {
protected:
    bool CountTap();

private:
    float m_fTime = 0;
    int m_iShowCount = 0;
};

// Tells for whom the game is; its hidden side gives the account a new id.
class MobileGMResetId : public HiddenTool {
public:
    void OnClick();
};

// Writes the saved game into a file and tells where that is.
class MobileGMGetSaveData : public HiddenTool {
public:
    void OnClick();
};

void RegisterDiagnostics();

}  // namespace brakken
