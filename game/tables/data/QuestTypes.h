// Every quest, and the states of one.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

// The order counts: ranges of quests are removed together. Scene objects and dialogues name quests by these names.
// clang-format off
enum class EQuestType {
    None = 0, MainQuest0, MainQuest0_1, MainQuest0_2, MainQuest1, MainQuest2, MainQuest2_1, MainQuest2_2,
    MainQuest3, MainQuest4, MainQuest5, MainQuest6, MainQuest7, MainQuest8, MainQuest9, MainQuest10, MainQuest11,
    MainQuest12, MainQuest13, MainQuest14, MainQuest15, MainQuest16, MainQuest17, MainQuest18, MainQuest19,
    MainQuest20,
    FactoryQuest1 = 26, FactoryQuest2, FactoryQuest2_0, FactoryQuest3, FactoryQuest3_0, FactoryQuest4,
    FactoryQuest4_0, FactoryQuest4_1, FactoryQuest5, FactoryQuest5_0, FactoryQuest5_1, FactoryQuest5_2,
    FactoryQuest6, FactoryQuest6_0, FactoryQuest7, FactoryQuest7_0, FactoryQuest8, FactoryQuest9, FactoryQuest10,
    FactoryQuest11, FactoryQuest11_0, FactoryQuest12, FactoryQuest12_0, FactoryQuest13, FactoryQuest13_0,
    FactoryQuest14, FactoryQuest15, FactoryQuest16, FactoryQuest17, FactoryQuest18, FactoryQuest19, FactoryQuest20,
    FactoryQuest21, FactoryQuest22, FactoryQuest23, FactoryQuest24, FactoryQuest25, FactoryQuest26, End,
};
// clang-format on

inline constexpr int kQuestTypeCount = static_cast<int>(EQuestType::End) + 1;

enum class EQuestState { None, Running, WaitingReport, Complete, Failure };

std::span<const EnumEntry> EnumEntriesOf(EQuestType);
std::span<const EnumEntry> EnumEntriesOf(EQuestState);

}  // namespace brakken
