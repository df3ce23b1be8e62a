// How levels usually go: the curves that the difficulty compares a game with, and what a usual win scores. tools/curves
// runs this to make them anew in content/levels; by itself it checks that every level has them, and that a curve begins
// and ends where it must.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "board/progress/LevelTargetCountHelper.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "level/difficulty/LevelProgressCurveTable.h"
#include "level/statistics/LevelPassedData.h"
#include "support/MachineGame.h"
#include "support/Pictures.h"
#include "support/Plans.h"
#include "support/Workers.h"

namespace tests {
namespace {

using engine::Format;

// A row keeps 20 points however many moves its level has. Files are cut by whole division: level
// 99 is in file 0 and level 100 in file 1.
constexpr int kPoints = 20, kLevelsPerFile = 100;

std::string FileOf(int level) {
  return (SourceFolder() / "content/levels" /
          Format("LevelProgressCurveTable{}.json", level / kLevelsPerFile))
      .string();
}

// The share that is done after each move of one game, the last of them 1; empty when it isn't won.
std::vector<float> Play(config::LevelScriptableData data, int seed) {
  // On a copy, so the caller keeps the true limit. Twice the moves let a slow game still be won
  // and measured: 25 become 50. The bound given to PlayToTheEnd is twice that again.
  data.limit *= 2;
  BoardGame game(data, seed);
  const auto isMissing = [](const config::TargetData& target) {
    return target.needCollect == target.lvldata->count;
  };
  const std::vector<config::TargetData>& targets = *game.Level().TargetDataList;
  // While every target still has its full count, the share done must be small, or the curve would
  // begin too high.
  if (std::all_of(targets.begin(), targets.end(), isMissing)) {  // at most something fell in and hit
    EXPECT_LT(board::TargetCount().GameCompletionrate(), 15) << "seed " << seed;
  }
  std::vector<float> done;
  const int taken = PlayToTheEnd(game, level::PlayerSkill::Ordinary, seed, 2 * data.limit, [&done] {
    const float percent = board::TargetCount().GameCompletionrate();
    EXPECT_TRUE(percent >= 0 && percent <= 100) << percent;
    done.push_back(percent / 100);
  });
  // Zero moves stand for a lost game. Callers tell it by the empty list.
  if (taken == 0) return {};
  // The last share measured may fall short of the whole even though the game was won, and curves
  // must end at 1.
  done.back() = 1;
  return done;
}

// Helped and held back to this pace.
double MovesTaken(const config::LevelScriptableData& data, const level::LevelPlan& plan, int games) {
  // Keeps the plan in force as long as it lives, so that Play below is steered by it.
  const Planned planned(plan);
  double moves = 0;
  for (int seed = 1; seed <= games; ++seed) {
    const size_t taken = Play(data, seed).size();
    // A lost game counts as all the moves it was allowed. `data` still has the true limit here, so
    // with 25 moves that is 50, the same as in Play.
    moves += taken == 0 ? 2.0 * data.limit : double(taken);
  }
  return moves / games;
}

// Tried, and corrected by what is missing.
int FindAim(int number, const config::LevelScriptableData& data, const std::vector<float>& progress,
            int offset, int games) {
  constexpr int kTries = 4, kFarthest = 15;
  const int wanted = data.limit + offset;
  level::LevelPlan plan = PlanFor(number, data, offset);
  int aim = wanted, best = wanted;
  // More than any difference that can arise, so the first try is always taken as the best so far.
  double leastOff = 1000;
  for (int i = 0; i < kTries; ++i) {
    plan.Completness = level::AimCurve(progress, wanted, aim);
    const double off = wanted - MovesTaken(data, plan, games);
    // No better than before: the earlier aim stays in `best`, and the search ends.
    if (std::abs(off) >= leastOff) break;  // as near as it gets
    leastOff = std::abs(off), best = aim;
    // Goes half as far again as the miss. With 19 wanted and 22 taken, `off` is -3 and the aim
    // falls by 5 to 14. It stays within 15 of what is wanted, and never below 1.
    const int next =
        std::clamp(aim + int(std::lround(1.5 * off)), std::max(1, wanted - kFarthest), wanted + kFarthest);
    if (next == aim) break;
    aim = next;
  }
  return best;
}

// Of wins at the first try, on an average.
std::string UsualScores(int number, const config::LevelScriptableData& data,
                        const level::LevelProgressCurveTable& curves, int games) {
  std::optional<level::LevelPlan> plan = PlanOfTry(number, data);
  // Looks up the curve for the number of moves that the plan expects, so the level's row has to be
  // in `curves` already, with that number among its curves.
  if (plan) plan->Completness = curves.Lookup(number)->at(plan->ExceptStep());
  const Planned planned(plan);
  level::LevelPassedData& passed = level::LevelPassedData::Instance();
  int wins = 0, squares = 0, sameColors = 0;
  for (int seed = 1; seed <= games; ++seed) {
    // Clears the scores of the game before, which would otherwise be added again.
    passed.OnLevelEntered();
    const int movesLeft = data.limit - int(Play(data, seed).size());
    // A lost game leaves an empty list, hence the full limit. One that was won only with the
    // doubled moves gives a number below 0. Neither is a usual win.
    if (movesLeft < 0 || movesLeft == data.limit) continue;
    ++wins;
    // Moves left over score as well: a win in 18 of 25 moves adds seven times SCORE_OF_MOVE.
    squares += passed.curLevelSquareScore + movesLeft * level::LevelPassedData::SCORE_OF_MOVE;
    sameColors += passed.curLevelSameColorScore + movesLeft * level::LevelPassedData::SCORE_OF_MOVE;
  }
  // Rounded to the nearest: 10 points in 4 wins give 3. At least 1 for anyone who has won, so that
  // 0 means that no game was.
  const auto average = [&](int sum) { return wins == 0 ? 0 : std::max(1, (sum + wins / 2) / wins); };
  return Format("{}, {}", average(squares), average(sameColors));
}

std::string RowOf(int number, int games) {
  const config::LevelScriptableData data = ReadLevel(number);
  SCOPED_TRACE("level " + std::to_string(number));
  std::vector<float> sum(kPoints);
  int won = 0;
  for (int seed = 1; seed <= games; ++seed) {
    const std::vector<float> done = Play(data, seed);
    if (done.empty()) continue;
    ++won;
    // Games differ in length, and only curves of the same number of points can be added up.
    const std::vector<float> points = level::StretchCurve(done, kPoints);
    for (size_t i = 0; i < points.size(); ++i) sum[i] += points[i];
  }
  // Keeps the curve from falling, as the test below demands: 30, 25, 40 becomes 30, 30, 40.
  for (size_t i = 1; i < sum.size(); ++i) sum[i] = std::max(sum[i], sum[i - 1]);  // some obstacles grow
  std::string progress;
  for (float point : sum)
    progress +=
        Format("{}{}", progress.empty() ? "" : ", ", int(100 * point / float(std::max(1, won)) + 0.5f));
  std::string aims;
  // Only after the percentages were written, which divide by the wins themselves. FindAim needs
  // shares from 0 to 1.
  for (float& point : sum) point /= float(std::max(1, won));
  for (int offset : level::kAimedOffsets)
    aims += Format("{}{}", aims.empty() ? "" : ", ", FindAim(number, data, sum, offset, games));
  // Left without its closing brace, because the scores are still to come. They can be played only
  // with the curves of this same row, so it is closed for the moment just to be loaded.
  const std::string row = Format("{{\"level\": {}, \"moves\": {}, \"progress\": [{}], \"aims\": [{}]", number,
                                 data.limit, progress, aims);
  level::LevelProgressCurveTable curves;
  curves.Load(level::LevelProgressCurveTable::Encode(engine::Json::Parse("[" + row + "}]")));
  return Format("  {}, \"scores\": [{}]}}", row, UsualScores(number, data, curves, games));
}

void WriteRow(int level, const std::string& row) {
  // Sorted by level, so rows stay in order however the games finish.
  std::map<int, std::string> rows;
  std::ifstream file(FileOf(level));
  for (std::string line; std::getline(file, line);) {
    int number = 0;
    // Relies on one row to a line, as it is written below. The lines with the brackets don't match
    // and are dropped.
    if (std::sscanf(line.c_str(), "  {\"level\": %d", &number) != 1) continue;
    // Commas are put back between rows below, since the last one may change.
    if (line.back() == ',') line.pop_back();
    rows[number] = line;
  }
  rows[level] = row;
  std::string text;
  for (const auto& [number, each] : rows) text += (text.empty() ? "[\n" : ",\n") + each;
  const std::string whole = FileOf(level), written = whole + ".written";  // others read it meanwhile
  std::ofstream(written) << text << "\n]\n";
  // Renaming replaces the file in one step, so a reader finds either the old rows or the new ones,
  // never half of them.
  std::filesystem::rename(written, whole);
}

// Whole: it tells how a level goes, and what a usual win scores.
bool HasRow(int level) {
  std::ifstream file(FileOf(level));
  for (std::string line; std::getline(file, line);) {
    // The comma belongs to the pattern: without it level 1 would also match level 10.
    if (line.starts_with(Format("  {{\"level\": {},", level))) return line.find("\"scores\"") != line.npos;
  }
  return false;
}

// Fixed in size and free of pointers, so it can be handed on as plain bytes.
struct Row {
  int level = 0;
  char text[500] = {};
};

void WriteAll(int first, int last, int games) {
  std::vector<int> levels;
  for (int level = std::max(1, first); HasLevel(level) && (last == 0 || level <= last); ++level) {
    // A first level of 0 asks only for those that have no whole row yet; any other makes rows
    // anew. A last level of 0 goes on as far as there are levels.
    if (first > 0 || !HasRow(level)) levels.push_back(level);
    if (!std::filesystem::exists(FileOf(level))) std::ofstream(FileOf(level)) << "[]\n";  // to be played by
  }
  const auto play = [&](size_t i) {
    Row row{.level = levels[i]};
    // One byte less than there is room for: the array starts out as zeros, so the text always ends
    // with one.
    RowOf(row.level, games).copy(row.text, sizeof row.text - 1);
    return row;
  };
  // WriteRow reads and rewrites a whole file, so two at once in the same file would lose a row. It
  // therefore stands in the collecting function and not in `play`.
  ShareOut<Row>(levels.size(), play, [](const Row& row) { WriteRow(row.level, row.text); });
}

TEST(CurvesTest, EveryLevelHasOne) {
  if (const char* asked = std::getenv("CURVES")) {
    // Without numbers, all levels from 1 on are made anew with 60 games each.
    int first = 1, last = 0, games = 60;
    std::sscanf(asked, "%d %d %d", &first, &last, &games);
    return WriteAll(first, last, games);
  }
  level::LevelProgressCurveTable table;
  for (int level = 1; HasLevel(level); ++level) {
    // Level 1 loads file 0, and every full hundred loads the next, just before its first level is
    // looked up.
    if (level == 1 || level % kLevelsPerFile == 0) {
      table.Load(level::LevelProgressCurveTable::Encode(engine::Json::Parse(
          ReadContent(Format("levels/LevelProgressCurveTable{}.json", level / kLevelsPerFile)))));
    }
    const auto* curves = table.Lookup(level);
    ASSERT_TRUE(curves) << "level " << level << " has no curve: tools/curves " << level;
    EXPECT_TRUE(HasRow(level)) << "nobody knows what a usual win scores in level " << level;
    const int limit = ReadLevel(level).limit;
    // The two ends and the middle of the range of curves. For a limit of 25 these are 13, 25 and
    // 35 moves.
    for (int moves : {std::max(1, limit - 12), limit, limit + 10}) {
      ASSERT_TRUE(curves->contains(moves)) << "level " << level << " for " << moves << " moves";
      const std::vector<float>& curve = curves->at(moves);
      EXPECT_EQ(curve.size(), size_t(moves));
      EXPECT_TRUE(std::is_sorted(curve.begin(), curve.end())) << "level " << level;
      EXPECT_EQ(curve.back(), 1);
    }
  }
}

}  // namespace
}  // namespace tests
