// Levels are as hard as their drawings want them. tools/balance runs this with more games, and prints them.
#include "support/Balance.h"

#include <cstdio>

#include "support/BoardGame.h"
#include "support/Pictures.h"
#include "support/vary/Fairness.h"
#include "support/vary/MakeLevels.h"

namespace tests {
namespace {

using enum level::PlayerSkill;

constexpr int kFarOff = 35;  // of a hundred wins

// Writes the first part of a row and no line end. PrintTwin and PrintFaults go on in the same
// line, and Print ends it.
void PrintHardness(const LevelBalance& level) {
  std::printf("%5d", level.level);
  for (size_t i = 0; i < level.skills.size(); ++i)
    std::printf("  %3d %3d %5.1f", level.skills[i].Share(), level.secondTries[i].Share(),
                level.skills[i].MovesLeft());
  // Beside the wins that the level wants stand the moves with which an ordinary player would reach
  // them.
  std::printf("  %3d  %3d ", level.wantedWins, level.Of(Ordinary).MovesFor(level.wantedWins));
  std::printf("    %3d  %2d of %-2d", level.streak.Share(), level.streak.MovesFor(50), level.moves);
}

// The level of the path that looks most like it, and how many of a hundred cells look otherwise there.
void PrintTwin(const std::vector<DrawnLevel>& path, int number) {
  const auto level = std::ranges::find(path, number, &DrawnLevel::number);
  // A level that isn't on the path leaves its columns out.
  if (level == path.end()) return;
  int twin = 0;
  double least = 2;
  for (const DrawnLevel& other : path) {
    // The level itself gets 2, which is never less than `least`, so it can't be its own twin. Of
    // two that are equally like it the earlier one stays. A share of 0.25 is printed as 25.
    const double unlike = other.number == number ? 2 : level->look.From(other.look).what;
    if (unlike < least) least = unlike, twin = other.number;
  }
  std::printf("  %5d %3.0f  ", twin, 100 * least);
}

void PrintFaults(const std::vector<Course>& courses, int games) {
  // Each seed was given to three players, so 24 games make 72 courses. Fewer mean that some game
  // didn't come to its end, and figures from the rest would mislead.
  if (courses.size() < size_t(3 * games)) {
    std::printf("  breaks down");
    return;
  }
  const Figures figures(courses);
  // The threshold shrinks as games are added: 4.0 / 24 is about 0.17, and 4.0 / 100 is 0.04.
  std::printf("%4.0f %6.1f  %s", figures.choices, figures.shuffles,
              std::string(figures.WhatIsWrong(4.0 / games)).c_str());
}

void Print(const std::vector<LevelBalance>& levels, int games) {
  std::vector<config::LevelScriptableData> data;
  for (const LevelBalance& level : levels) data.push_back(ReadLevel(level.level));
  // Pointers are taken only when `data` is complete, because push_back may move its elements.
  std::vector<const config::LevelScriptableData*> played;
  for (const config::LevelScriptableData& each : data) played.push_back(&each);
  Seats seats;
  // All three players get the same seeds, so that they differ by skill and not by luck.
  for (int seed = 1; seed <= games; ++seed)
    seats.insert(seats.end(), {{Careless, seed}, {Ordinary, seed}, {Skilled, seed}});
  const std::vector<std::vector<Course>> courses = PlayCourses(played, seats);
  const std::vector<DrawnLevel> path = ReadPath();
  std::puts(
      "       wins of 100 at the first and the second try,           moves    three wins    looks like   to\n"
      "       moves left over at the first one                                in a row\n"
      "level  careless       ordinary       skilled        wanted  for it  wins  moves     "
      "(% other)  choose  shuffled");
  // `levels`, `played` and `courses` share one order, so one index fits them all.
  for (size_t i = 0; i < levels.size(); ++i) {
    PrintHardness(levels[i]);
    PrintTwin(path, levels[i].level);
    PrintFaults(courses[i], games);
    std::puts(levels[i].IsOffBy(kFarOff) ? "  far off" : "");
  }
}

// In the levels where a new player sees for the first time what they bring.
TEST(BalanceTest, ThreeWinsInARowDontWinTheNextLevel) {
  // With BALANCE set only the table is wanted, and this test would just take time.
  if (std::getenv("BALANCE")) return;
  for (const LevelBalance& level :
       PlayLevels({.first = 12, .last = 60, .games = 24, .hasStreaks = true, .players = {}})) {
    // Half of the runs of three wins must still need more than a quarter of the moves. In a level
    // of 20 moves, 6 pass and 5 fail.
    EXPECT_GT(4 * level.streak.MovesFor(50), level.moves) << "level " << level.level;
  }
}

TEST(BalanceTest, EveryLevelIsAboutAsHardAsItWants) {
  const char* asked = std::getenv("BALANCE");  // "first last games [0: unsteered]"
  if (!asked) {
    for (const LevelBalance& level : PlayLevels({.isSample = true, .games = 24})) {
      EXPECT_FALSE(level.IsOffBy(kFarOff))
          << "level " << level.level << " is won in " << level.Of(Ordinary).Share()
          << " of 100 games and wants " << level.wantedWins;
    }
    return;
  }
  // What the variable doesn't name keeps the value it has here, as sscanf leaves numbers that it
  // can't read untouched.
  BalancePlan plan{.hasSecondTries = true, .hasStreaks = true, .players = {Careless, Ordinary, Skilled}};
  int isSteered = 1;
  std::sscanf(asked, "%d %d %d %d", &plan.first, &plan.last, &plan.games, &isSteered);
  plan.isSteered = isSteered != 0;
  const std::vector<LevelBalance> levels = PlayLevels(plan);
  Print(levels, plan.games);
  // The link leads to the running program on Linux, so the drawing lands beside it wherever the
  // test was started from.
  const auto file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "levels.svg";
  engine::Files::Write(file.string(), DrawCurve(levels));
  std::printf("The curve is in %s.\n", file.c_str());
}

}  // namespace
}  // namespace tests
