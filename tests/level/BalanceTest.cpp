// Levels are as hard as their drawings want them. tools/balance runs this with more games, and prints them.
#include "support/Balance.h"

#include <cstdio>

#include "support/BoardGame.h"
#include "support/Pictures.h"

namespace tests {
namespace {

using enum level::PlayerSkill;

constexpr int kFarOff = 35;  // of a hundred wins

bool IsFarOff(const LevelBalance& level) {
  return level.wantedWins && std::abs(level.Of(Ordinary).Share() - level.wantedWins) > kFarOff;
}

void Print(const std::vector<LevelBalance>& levels) {
  std::puts(
      "       wins of 100, moves left over\nlevel  careless   ordinary   skilled    wanted  moves for it");
  for (const LevelBalance& level : levels) {
    std::printf("%5d", level.level);
    for (const Tally& tally : level.skills) std::printf("  %3d %5.1f", tally.Share(), tally.MovesLeft());
    std::printf("  %3d  %3d%s\n", level.wantedWins, level.Of(Ordinary).MovesFor(level.wantedWins),
                IsFarOff(level) ? "  far off" : "");
  }
}

TEST(BalanceTest, EveryLevelIsAboutAsHardAsItWants) {
  const char* asked = std::getenv("BALANCE");  // "first last games [0: unsteered]"
  if (!asked) {
    for (const LevelBalance& level : PlayLevels({.isSample = true, .games = 24})) {
      EXPECT_FALSE(IsFarOff(level)) << "level " << level.level << " is won in " << level.Of(Ordinary).Share()
                                    << " of 100 games and wants " << level.wantedWins;
    }
    return;
  }
  BalancePlan plan{.players = {Careless, Ordinary, Skilled}};
  int isSteered = 1;
  std::sscanf(asked, "%d %d %d %d", &plan.first, &plan.last, &plan.games, &isSteered);
  plan.isSteered = isSteered != 0;
  const std::vector<LevelBalance> levels = PlayLevels(plan);
  Print(levels);
  const auto file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "levels.svg";
  engine::Files::Write(file.string(), DrawCurve(levels));
  std::printf("The curve is in %s.\n", file.c_str());
}

}  // namespace
}  // namespace tests
