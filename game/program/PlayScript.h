// Plays the game from a file, one command a line: docs/scripts.md. Rooms add verbs and values of their own.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class PlayScript {
public:
    // Fails with a std::runtime_error that names the line. Lines up to `after` were played before.
    explicit PlayScript(const std::string& path, int after = 0);

    void Step();        // once a frame, where events come in
    void OnGameEnds();  // by itself: a failure, unless the script expects it
    bool IsDone() const { return m_iLine >= m_pLines.size(); }
    bool HasFailed() const { return !m_sFailure.empty(); }
    const std::string& Failure() const { return m_sFailure; }
    int RestartLine() const { return m_iRestartLine; }  // 0 unless the game is to start again

    using Words = std::vector<std::string>;
    // Called each frame until it answers true; `seconds` have passed since its first call. Throws to fail the script.
    using Verb = std::function<bool(const Words& arguments, float seconds)>;
    static void AddVerb(std::string name, Verb verb);
    static bool Do(const Words& line, float seconds);  // a verb with its arguments, called by another one
    using Reading = std::function<std::string()>;
    static void AddValue(std::string name, Reading reading);
    static std::string ReadValue(std::string_view name);
    static float Number(const Words& arguments, size_t index, float otherwise);

private:
    struct Line {
        int m_iNumber;
        Words m_pWords;
    };
    bool Run(const Line& line, float seconds) const;
    void Fail(const Line& line, const std::string& why);

    std::string m_sPath;
    std::vector<Line> m_pLines;
    size_t m_iLine = 0;
    double m_fLineStart = -1;
    int m_iRestartLine = 0;
    std::string m_sFailure;
};

}  // namespace brakken
