// The last words of a program that crashes.
#pragma once

#include <string>

namespace brakken {

// From now on a crash appends its time, kind and calls to this file. The calls read as offsets in the program, which
// addr2line turns into lines.
void ReportCrashesTo(const std::string& path);

}  // namespace brakken
