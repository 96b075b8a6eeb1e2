/*
 * Checks that Readable shortens decimals and doubled words in finished texts but leaves version
 * numbers alone.
 */
#include "game/tables/text/Readable.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

TEST(Readable, TellsShortlyWhatWasReckoned) {
    for (const auto& [reckoned, shown] :
         {std::pair("恢复8.400001点生命值", "恢复8.4点生命值"),
          {"伤害11.25\n攻速0.6057143\n攻击距离2.36", "伤害11.25\n攻速0.61\n攻击距离2.36"},
          {"减少到9.999996%\n攻击距离200.00", "减少到10%\n攻击距离200"},
          {"移动速度增加增加0.9\n移动速度增加减少0.05", "移动速度增加0.9\n移动速度减少0.05"},
          {"每秒0.001点", "每秒0.001点"},
          {"版本1.2.3，耐力^10^.", "版本1.2.3，耐力^10^."},
          {"", ""}}) {
        // 0.001 stays as it is, since two decimals would turn it into 0.
        EXPECT_EQ(Readable(reckoned), shown);
    }
}

}  // namespace
}  // namespace brakken
