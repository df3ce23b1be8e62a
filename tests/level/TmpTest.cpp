/*
 * Plays many games by machine and prints tables of how they went; nothing is checked. Each
 * measurement reads its settings from an environment variable and returns at once without it, so
 * an ordinary run passes over both. The first shares single games out to workers and sums them up
 * by level, setting and skill. The second has a range of levels played as a whole and prints a
 * line for each.
 */
#include <cstdio>
#include <sstream>
#include "support/Balance.h"
#include "support/BoardGame.h"
#include "support/MachineGame.h"
#include "support/Plans.h"
#include "support/Workers.h"
namespace tests {
// One game's result. The index at is enough to find its level, setting and skill again, and taken
// is 0 for a game that wasn't won.
struct TmpOut { size_t at; int taken; double ms; };
// TMP="games unsteered|offsets... / levels..."
TEST(TmpTest, Offsets) {
  const char* asked = std::getenv("TMP_OFFSETS");
  if (!asked) return;
  // For example "20 0 5 / 10 11": twenty games each, offsets 0 and 5, levels 10 and 11. The slash
  // must stand alone between spaces.
  std::istringstream in(asked);
  int games; in >> games;
  std::vector<int> offsets, levels;
  for (std::string w; in >> w && w != "/";) offsets.push_back(std::stoi(w));
  for (int l; in >> l;) levels.push_back(l);
  // An index counts games first, then skills, offsets and levels. With two offsets and 20 games
  // there are 80 to a level, so index 105 is the second level, first offset, skilled, seed 6.
  const size_t perLevel = offsets.size() * 2 * size_t(games);
  // Two places for each offset, one for each skill, so 64 have room for 32 offsets.
  std::vector<std::array<std::array<double, 4>, 64>> sums(levels.size());
  ShareOut<TmpOut>(levels.size() * perLevel, [&](size_t i) {
    const int number = levels[i / perLevel];
    const size_t r = i % perLevel;
    const int offset = offsets[r / (2 * size_t(games))];
    const auto skill = (r / size_t(games)) % 2 ? level::PlayerSkill::Skilled : level::PlayerSkill::Ordinary;
    const int seed = int(r % size_t(games)) + 1;
    if ((skill == level::PlayerSkill::Ordinary && std::getenv("ONLYS")) || (skill == level::PlayerSkill::Skilled && std::getenv("ONLYO"))) return TmpOut{i, 0, 0};
    auto data = ReadLevel(number);
    // From 100 on, a code holds two numbers: 253 takes 2 moves off the limit and sets a pace of 53
    // - 50 = 3.
    const int cut = offset >= 100 ? offset / 100 : 0, pace = offset >= 100 ? offset % 100 - 50 : offset;
    data.limit -= cut;
    const Planned planned(cut ? std::optional(PlanFor(number, data, pace)) : offset == 99 ? std::nullopt : offset == 98 ? FirstTryPlan(number, data, skill) : std::optional(PlanFor(number, data, offset)));
    // Doubled only after the plan was made, so a game can run past the real limit and show how
    // many moves it needed.
    data.limit *= 2;
    const auto t = clock();
    BoardGame g(data, seed);
    int taken = PlayToTheEnd(g, skill, seed, data.limit, [] {});
    if (taken) taken -= g.Level().ProtectExtraSteps;
    return TmpOut{i, taken, double(clock() - t) / 1000};
  }, [&](const TmpOut& o) {
    auto& s = sums[o.at / perLevel][(o.at % perLevel) / size_t(games)];
    const int code = offsets[(o.at % perLevel) / size_t(games) / 2];
    const int limit = ReadLevel(levels[o.at / perLevel]).limit - (code >= 100 ? code / 100 : 0);
    // A game that wasn't won counts as twice the limit. Only those within the limit count as wins
    // and add their moves left.
    s[0] += o.taken ? o.taken : 2 * limit;
    s[1] += o.taken && o.taken <= limit;
    s[2] += o.taken && o.taken <= limit ? limit - o.taken : 0;
    s[3] += o.ms;
  });
  std::vector<std::array<double, 4>> all(2 * offsets.size());
  for (size_t l = 0; l < levels.size(); ++l) {
    const auto data = ReadLevel(levels[l]);
    std::printf("%4d %2d w%2d:", levels[l], data.limit, data.WantedWins);
    for (size_t k = 0; k < 2 * offsets.size(); ++k) {
      auto& s = sums[l][k];
      std::printf("%s %4.1f %3.0f%% %4.1f", k % 2 ? " S" : " |O", s[0] / games, 100 * s[1] / games, s[1] ? s[2] / s[1] : 0);
      // Moves are added as a share of each level's limit, so that long levels don't outweigh short
      // ones.
      for (int j = 0; j < 4; ++j) all[k][size_t(j)] += j == 0 ? s[0] / games / data.limit : s[size_t(j)];
    }
    std::puts("");
  }
  const double n = double(levels.size());
  std::printf("all       :");
  for (size_t k = 0; k < all.size(); ++k)
    std::printf("%s %4.2f %3.0f%% %4.1f %4.0fms", k % 2 ? " S" : " |O", all[k][0] / n, 100 * all[k][1] / games / n, all[k][2] / std::max(1.0, all[k][1]), all[k][3] / games / n);
  std::puts("");
}
TEST(TmpTest, AllLevels3) {
  const char* asked = std::getenv("TMP_ALL");
  if (!asked) return;
  BalancePlan plan;
  // Numbers that are missing at the end leave the plan's own values in place.
  std::sscanf(asked, "%d %d %d", &plan.first, &plan.last, &plan.games);
  for (const auto& l : PlayLevels(plan)) {
    std::printf("%d %d %d", l.level, ReadLevel(l.level).limit, l.wantedWins);
    for (const auto& t : l.skills) std::printf(" %d %.1f", t.Share(), t.MovesLeft());
    std::printf(" %d\n", l.Of(level::PlayerSkill::Ordinary).MovesFor(l.wantedWins));
  }
}
}  // namespace tests
