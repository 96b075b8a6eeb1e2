/*
 * Keeps a log for players who agreed, and offers two tools behind buttons. CrashLogger writes a
 * header with the machine's data, then has crashes and log events appended to the same file. The
 * tools share the tap counting of HiddenTool: until the count is high enough, one button shows a
 * plain notice and the other does nothing. After that each shows a notice whose confirmation does
 * the work.
 */
#include "game/base/services/Diagnostics.h"

#include "engine/platform/CrashReport.h"
#include "engine/platform/Device.h"
#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Window.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"
#include "engine/text/Format.h"
#include "engine/ui/Operation.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/ServiceSettings.h"
#include "game/tables/text/NoticeTexts.h"

#include <cstdio>
#include <fstream>

namespace brakken {

namespace {

std::string InDataFolder(std::string_view file) {
    return Preferences::Folder() + "/" + std::string(file);
}

std::string TimeOfDay() {
    // A tick is a ten-millionth of a second; second 3725 of the day becomes 01:02:05.
    const int64_t seconds = Time::DateTicks() / 10'000'000 % (24 * 3600);
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", static_cast<int>(seconds / 3600),
                  static_cast<int>(seconds / 60 % 60), static_cast<int>(seconds % 60));
    return text;
}

std::string_view NameOf(ELog kind) {
    return kind == ELog::Error ? "Error" : kind == ELog::Warning ? "Warning" : "Log";
}

void Append(const std::string& path, const std::string& text) {
    // Opened and closed for each piece, so an entry has left the program before a later crash.
    std::ofstream(path, std::ios::app | std::ios::binary) << text;
}

void ShowNotice(std::string_view text, std::function<void()> ok) {
    News::Ask(
        text,
        [ok = std::move(ok)] {
            // Empty for a notice that only informs.
            if (ok) ok();
            News::EndQuestion();
        },
        nullptr);
}

}  // namespace

void CrashLogger::OnFirstFrame() {
    // Asked once, on the first frame: consent given later takes effect when the component is next
    // created.
    if (Preferences::GetInt("PermissionUsage") != 1) return;
    const std::string path = InDataFolder(TextTable::CrashLogFile);
    Append(path, "===== Game Start =====\nDevice: " + Device::Model() +
                     "\nDeviceUniqueIdentifier: " + Device::UniqueId() + "\nCPU: " + Device::Processor() +
                     "\nRAM: " + std::to_string(Device::MemoryInMegabytes()) + "\nGPU: " + Window::GraphicsName() +
                     "\nPlayedTime: " + FormatNumber(FrameTime::m_fPlayedTime) + "\n-----------------------\n");
    ReportCrashesTo(path);
    m_iListener = Log::Listen([path](std::string_view text, std::string_view stack, ELog kind) {
        Append(path, TimeOfDay() + " [" + std::string(NameOf(kind)) + "] " + std::string(text) + "\n" +
                         std::string(stack) + "\n\n");
    });
}

void CrashLogger::OnDestroy() {
    Log::StopListening(m_iListener);
}

bool HiddenTool::CountTap() {
    constexpr float kQuick = 2;
    constexpr int kTaps = 10;
    // The count never falls and has to reach 11. As a rule the first tap has no quick one before
    // it and does not count, so the twelfth quick tap opens the tool, which then stays open while
    // the component lives. While the clock is still below 2, the first tap counts too.
    if (FrameTime::m_fTime < m_fTime + kQuick) ++m_iShowCount;
    m_fTime = FrameTime::m_fTime;
    return m_iShowCount > kTaps;
}

void MobileGMResetId::OnClick() {
    if (!CountTap()) return ShowNotice(TextTable::AgeNotice, nullptr);
    ShowNotice(TextTable::ResetAccountId,
               [] { Preferences::SetText("MacAddress", std::to_string(Random::Range(0, 9999999))); });
}

void MobileGMGetSaveData::OnClick() {
    if (!CountTap()) return;
    const std::string path = InDataFolder(TextTable::SaveExportFile);
    const auto without = [&path](std::string_view start) {
        // A path that starts otherwise comes back whole.
        return path.starts_with(start) ? path.substr(start.size()) : path;
    };
    const std::string phone = path.starts_with("/storage/emulated/0")
                                  ? std::string(TextTable::PhoneStorage) + without("/storage/emulated/0")
                                  : path;
    // For /storage/emulated/0/Android/data/x/f the first place is the sandbox name plus /x/f, the
    // second the name of the phone's storage plus /Android/data/x/f.
    ShowNotice(Format(TextTable::SendSaveFolder,
                      ServiceSettings::Get().m_sSandboxFolder + without("/storage/emulated/0/Android/data"), phone),
               [path] {
                   std::ofstream file(path, std::ios::binary);
                   file << PersistManager::Instance()->ExportSaveData();
                   // Flushed here, as a failure while the destructor closes the file would go
                   // unnoticed.
                   if (!file.flush()) Log::Error("The saved game could not be written to " + path);
               });
}

void RegisterDiagnostics() {
    RegisterComponent<CrashLogger>("CrashLogger");
    RegisterComponent<MobileGMResetId>("MobileGMResetId");
    RegisterComponent<MobileGMGetSaveData>("MobileGMGetSaveData");
    RegisterOperation("OnClick", &MobileGMResetId::OnClick);
    RegisterOperation("OnClick", &MobileGMGetSaveData::OnClick);
}

}  // namespace brakken
