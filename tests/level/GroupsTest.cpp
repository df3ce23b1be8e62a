// By what the difficulty tells strong players from weak ones. tools/groups runs this to write it down anew in
// content/levels; by itself it checks that no stretch of the path lacks it.
#include <cstdio>
#include <fstream>
#include <numeric>

#include "config/tables/LevelTables.h"
#include "core/LevelRandom.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "level/difficulty/EarlySegmentPredictManager.h"
#include "support/Balance.h"
#include "support/BoardGame.h"
#include "support/Pictures.h"

namespace tests {
namespace {

using engine::Format;
using level::SegmentInfo;
using enum level::PlayerSkill;

constexpr const char* kFile = "levels/LevelPredictionTable.json";
constexpr int kPlayers = 400;
constexpr int kLastByMoves = 51;  // from the next stretch on it goes by how often moves ran out

struct Effort {
  int moves = 0, offers = 0;  // of more moves
};

// Who buys moves goes on with a lost level; others begin it anew, and are helped at the fourth try.
Effort PassLevel(const Tally& tally, int limit, bool isBuying, core::LevelRandom& luck) {
  constexpr int kMovesOfOffer = 5, kMostTries = 10, kHelped = 3, kHelp = 8;
  Effort effort;
  for (int tries = 0; tries < kMostTries; ++tries) {
    const size_t game = size_t(luck.Next(0, tally.games));
    int needed = game < tally.movesTaken.size() ? tally.movesTaken[game] : 2 * limit;
    if (tries >= kHelped) needed -= kHelp;
    if (needed <= limit || isBuying) {
      effort.moves += needed;
      effort.offers += std::max(0, needed - limit + kMovesOfOffer - 1) / kMovesOfOffer;
      return effort;
    }
    effort.moves += limit;
    ++effort.offers;
  }
  return effort;
}

// As many players of each skill go through the stretch; these shares of them need no more.
std::string BoundariesOf(const std::vector<LevelBalance>& levels, SegmentInfo stretch, bool isBuying) {
  constexpr double kShares[] = {0.125, 0.375, 0.625, 0.875};
  std::vector<Effort> efforts(3 * kPlayers);
  core::LevelRandom luck(1);
  for (const LevelBalance& level : levels) {
    if (level.level < stretch.Start || level.level > stretch.End) continue;
    const int limit = ReadLevel(level.level).limit;
    for (size_t i = 0; i < efforts.size(); ++i) {
      const Effort effort = PassLevel(level.skills[i % 3], limit, isBuying, luck);
      efforts[i].moves += effort.moves;
      efforts[i].offers += effort.offers;
    }
  }
  std::vector<int> values;
  for (const Effort& effort : efforts)
    values.push_back(stretch.End < kLastByMoves ? effort.moves : effort.offers);
  std::sort(values.begin(), values.end());
  std::string list;
  for (double share : kShares)
    list += Format("{}{}", list.empty() ? "" : ", ", values[size_t(share * double(values.size()))]);
  return '[' + list + ']';
}

std::string RowIn(const std::string& table, SegmentInfo stretch) {
  const size_t at = table.find(Format("  {{\"LevelRange\": [{}, {}]", stretch.Start, stretch.End));
  return at == table.npos ? "" : table.substr(at, table.find('}', at) + 1 - at);
}

// Whoever has played them all knows which have too many moves or too few.
void PrintWhatIsOff(const std::vector<LevelBalance>& levels) {
  constexpr int kPlainly = 20;
  for (const LevelBalance& level : levels) {
    if (!level.IsOffBy(kPlainly)) continue;
    const Tally& ordinary = level.Of(Ordinary);
    std::printf("level %4d is won in %3d of 100 games and wants %3d: %d moves for %d\n", level.level,
                ordinary.Share(), level.wantedWins, ordinary.MovesFor(level.wantedWins),
                ReadLevel(level.level).limit);
  }
}

// Stretches that follow on levels before `first` or after `last` keep their rows.
void Write(int games, int first, int last) {
  if (last > 0) last = SegmentInfo::Of(last).End;
  const std::vector<LevelBalance> levels =
      PlayLevels({.first = first, .last = last, .games = games, .players = {Careless, Ordinary, Skilled}});
  PrintWhatIsOff(levels);
  const std::string before = ReadContent(kFile);
  std::string rows;
  for (SegmentInfo stretch; HasLevel(stretch.End);) {
    const SegmentInfo next = SegmentInfo::Of(stretch.End + 1);
    const bool isPlayed = stretch.Start >= first && (last == 0 || stretch.End <= last);
    std::string row = isPlayed ? "" : RowIn(before, next);
    if (row.empty()) {
      row = Format(
          "  {{\"LevelRange\": [{}, {}], \"TierBoundaries_Android_Free\": {}, "
          "\"TierBoundaries_Android_Purchase\": {}}}",
          next.Start, next.End, BoundariesOf(levels, stretch, false), BoundariesOf(levels, stretch, true));
    }
    rows += (rows.empty() ? "" : ",\n") + row;
    stretch = next;
  }
  std::ofstream(SourceFolder() / "content" / kFile)
      << "// Up to which number of moves that the levels before these took, and from 101 on of offers of "
         "more moves, a\n"
         "// player counts as very strong, strong, medium and weak. Made by tools/groups.\n[\n"
      << rows << "\n]\n";
}

TEST(GroupsTest, EachStretchTellsPlayersApart) {
  if (const char* asked = std::getenv("SKILLS")) {  // "games first last"
    int games = 20, first = 1, last = 0;
    std::sscanf(asked, "%d %d %d", &games, &first, &last);
    return Write(games, first, last);
  }
  std::vector<config::LevelPredictionTableData> rows;
  FromJson(engine::Json::Parse(ReadContent(kFile)), rows);
  for (SegmentInfo stretch; HasLevel(stretch.End);) {
    stretch = SegmentInfo::Of(stretch.End + 1);
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& each) {
      return each.LevelRange == std::vector{stretch.Start, stretch.End};
    });
    ASSERT_NE(row, rows.end()) << "level " << stretch.Start << ": tools/groups";
    for (const auto& boundaries : {row->TierBoundaries_Android_Free, row->TierBoundaries_Android_Purchase}) {
      EXPECT_EQ(boundaries.size(), 4u);
      EXPECT_EQ(std::adjacent_find(boundaries.begin(), boundaries.end(), std::greater_equal<>()),
                boundaries.end())
          << "level " << stretch.Start;
    }
  }
}

}  // namespace
}  // namespace tests
