/*
 * Checks how a value is found by name among sources that may each decline with an empty string,
 * and that the answer follows the state at the moment of asking.
 */
#include "level/windows/ReportRows.h"

#include <gtest/gtest.h>

namespace level {
namespace {

TEST(ReportRowsTest, WhoeverKnowsAParameterTellsIt) {
  static bool isStreakOpen = true;
  ReportRows rows;
  // The lower number goes first: at 1 the answer is "3", and once that one is empty, 99 gives "0".
  rows.Add(
      "rank", [] { return std::string("0"); }, 99);
  rows.Add(
      "rank", [] { return std::string(isStreakOpen ? "3" : ""); }, 1);
  rows.AddPart(
      "shown", [] { return std::string(isStreakOpen ? "streak_" : ""); }, 2);
  rows.AddPart(
      "shown", [] { return std::string("race_"); }, 1);
  rows.Add(
      "shown", [] { return std::string("empty"); }, 99);
  rows.AddFamily([](std::string_view name) { return std::string(name.ends_with("_use") ? "7" : ""); });
  EXPECT_EQ(rows.Value("rank"), "3");
  // Parts are joined by their numbers, 1 before 2, whatever the order they were added in.
  EXPECT_EQ(rows.Value("shown"), "race_streak_");
  isStreakOpen = false;
  EXPECT_EQ(rows.Value("rank"), "0");
  EXPECT_EQ(rows.Value("shown"), "race_");
  EXPECT_EQ(rows.Value("booster_tnt_use"), "7");
  EXPECT_EQ(rows.Value("unknown"), "");
}

}  // namespace
}  // namespace level
