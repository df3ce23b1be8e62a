/*
 * Turns a row of the rival table into a plan for one week and plays that plan forward. Plan fixes
 * the number, length and levels of the stretches and starts the first. Play repeats Week::Step,
 * which closes the running stage, books its levels and opens the next, so hours without a call are
 * made up in one go. The state lives in the robot's record: one running stage and the list of
 * finished ones, from which the levels won are summed anew.
 */
#include "events/weeklycontest/WeeklyContestRobots.h"

#include <algorithm>
#include <cmath>

#include "core/utils/Random.h"

namespace events::WeeklyContestRobots {

using config::GameTable::WeeklyContestRobotTableAsset;
using core::Utils::RandomRange;

namespace {

constexpr int kWeek = 10080;  // minutes

// Anything but a pair counts as the factor 1.
float Draw(const std::vector<float>& range) {
  return range.size() == 2 ? RandomRange(range[0], range[1]) : 1;
}
int Round(float value) { return int(std::lrint(value)); }

class Week {
 public:
  Week(WeeklyContestRobotRankData& robot, const WeeklyContestRobotTableData& row, int playerLevels)
      : m_robot(robot), m_row(row), m_playerLevels(playerLevels) {}

  // One stage; false when none is due.
  bool Step(int64_t now, int64_t roundEnd) {
    WeeklyContestRobotStageData& stage = *m_robot.runningStageData;
    if (stage.stageType == None) return false;
    const int most = m_robot.maxLevel > 0 ? m_robot.maxLevel : m_robot.totalLevel;
    // The robot stops for good at the round's end or once its levels reach the cap. A stage that
    // would start after the end goes at once, as Cut leaves it no seconds and no levels.
    const bool isOver = std::min(now, stage.End()) >= roundEnd || stage.stageStartTime >= roundEnd;
    if (isOver || Won() + stage.GetPassedLevel(now) >= most) {
      // Cut comes before Finish, which books whatever levels and duration the stage has by then.
      Cut(stage, std::min(now, roundEnd));
      Finish(stage);
      stage.stageType = None;
      return true;
    }
    if (now < stage.End()) return false;
    Finish(stage);
    if (Stretches() >= m_robot.stageCount) {
      stage.stageType = None;
    } else {
      Begin(stage);
    }
    return true;
  }

 private:
  using Stage = WeeklyContestRobotStageData;

  int Won() const {
    int levels = 0;
    for (const auto& stage : m_robot.finishedStageData.List()) levels += stage->stageFinishLevel;
    return levels;
  }
  int Stretches() const {
    return int(std::ranges::count_if(m_robot.finishedStageData.List(),
                                     [](const auto& stage) { return stage->IsPlaying(); }));
  }

  // It ends with the part that was played.
  static void Cut(Stage& stage, int64_t now) {
    const int length = stage.stageDurationTime;
    const int played = int(std::clamp<int64_t>(now - stage.stageStartTime, 0, length));
    // 900 of 1200 seconds with 4 levels leave 3. This needs the planned level count, which it then
    // replaces.
    stage.stageFinishLevel =
        length < 1 ? 0 : Round(float(played) / float(length) * float(stage.stageFinishLevel));
    stage.stageDurationTime = played;
  }

  void Finish(const Stage& stage) {
    Stage& done = m_robot.finishedStageData.Add();
    done.stageType = stage.stageType;
    done.stageStartTime = stage.stageStartTime;
    done.stageDurationTime = stage.stageDurationTime;
    done.stageFinishLevel = stage.stageFinishLevel;
    done.stageSettled = true;
    // The score is dated to the stage's end, not to the moment of the call, so a late catch-up
    // doesn't make the robot lose a tie.
    if (stage.stageFinishLevel > 0) m_robot.rankData->AddScore(stage.stageFinishLevel, stage.End());
  }

  void Begin(Stage& stage) {
    const int usual = m_robot.playStageTime * 60;
    if (stage.IsPlaying()) {  // a stretch that was longer or shorter than usual makes the pause so, too
      // Stretch and pause together keep their planned length: with 30 minutes of play and 60 of
      // rest, a stretch of 45 leaves a pause of 45.
      const int rest = m_robot.restStageTime * 60 + usual - stage.stageDurationTime;
      return Enter(stage, Rest, std::max(0, rest), 0);
    }
    if (!m_row.IsTopPlayer() || HasJustLookedAtPlayer())
      return Enter(stage, events::Play, usual, m_robot.stageFinishLevel);
    const int lead = Won() - m_playerLevels;
    // With q1 at 3 it waits at a lead of 3 to 6, and plays on as usual beyond that. Waiting is a
    // stretch of a drawn length, with levels in proportion.
    if (lead >= m_row.q1 && lead >= 1 && lead <= 2 * m_row.q1)
      return EnterFor(stage, WaitWithPlayer, Round(Draw(m_row.k1) * float(m_robot.playStageTime)) * 60);
    if (lead > 0 || -lead < m_row.q2) return Enter(stage, events::Play, usual, m_robot.stageFinishLevel);
    // Six levels behind, with q2 at 2 and a draw of 0.5, it adds 2. With 4 levels to a stretch and
    // 5 minutes for each, that makes 30 minutes for 6 levels, so the pace stays the same.
    const int more = Round(Draw(m_row.k2) * float(-lead - m_row.q2));
    EnterFor(stage, KeepWithPlayer, m_row.v * (more + m_robot.stageFinishLevel) * 60);
  }

  // Looks past the pauses to the last stretch. After one of waiting or catching up comes a usual
  // one, so two of them never follow each other.
  bool HasJustLookedAtPlayer() const {
    const auto& done = m_robot.finishedStageData.List();
    for (auto stage = done.rbegin(); stage != done.rend(); ++stage) {
      if ((*stage)->stageType != Rest) return (*stage)->stageType != events::Play;
    }
    return false;
  }

  void EnterFor(Stage& stage, WeeklyContestRobotStageType type, int seconds) {
    const int usual = std::max(1, m_robot.playStageTime * 60);
    Enter(stage, type, seconds, Round(float(seconds) / float(usual) * float(m_robot.stageFinishLevel)));
  }
  void Enter(Stage& stage, WeeklyContestRobotStageType type, int seconds, int levels) {
    const int most = m_robot.maxLevel > 0 ? m_robot.maxLevel : m_robot.totalLevel;
    // End() reads the old start and duration, so this must come before they change; the stages
    // then join without a gap.
    stage.stageStartTime = stage.End();
    stage.stageType = type;
    stage.stageDurationTime = seconds;
    // With 18 of at most 20 levels won, a stretch of 4 is held to 2.
    stage.stageFinishLevel = std::clamp(most - Won(), 0, levels);
  }

  WeeklyContestRobotRankData& m_robot;
  const WeeklyContestRobotTableData& m_row;
  const int m_playerLevels;
};

}  // namespace

bool Plan(WeeklyContestRobotRankData& robot, std::string_view type, int gear, int group, int playerLevels,
          int64_t start) {
  constexpr int kLatestOfTop = 120, kLatest = 2160;  // minutes until it begins
  const WeeklyContestRobotTableData* row = WeeklyContestRobotTableAsset.Lookup(type, gear, group);
  if (!row || row->a.size() != 2 || row->s.size() != 2) return false;
  const int delay = RandomRange(0, row->IsTopPlayer() ? kLatestOfTop : kLatest);
  robot.ability = Draw(row->a);
  int stretches = RandomRange(row->s[0], row->s[1]);
  int total =
      Round(robot.ability * float(std::max(std::min(playerLevels, row->max_levels), row->min_levels)));
  // Takes both numbers by reference, so its result changes as the loop below lowers the stretches.
  const auto levelsOf = [&] { return stretches < 1 ? 1 : std::max(1, total / stretches); };
  // Each stretch has at least one level: a total of 3 over 5 stretches becomes 5.
  total = std::max(total, levelsOf() * stretches);
  // As many stretches as the week has room for.
  int rest = 0;
  for (; stretches > 1; --stretches) {
    // After a delay of 80 minutes, 5 stretches of 4 levels at 10 minutes each leave 9800, so 2450
    // for each of the 4 pauses. If the result is negative, one stretch fewer is tried.
    rest = (kWeek - delay - levelsOf() * row->v * stretches) / (stretches - 1);
    if (rest >= 0) break;
    rest = 0;
  }
  robot.rid = row->id;
  robot.stageCount = stretches;
  robot.totalLevel = total;
  robot.stageFinishLevel = levelsOf();
  robot.playStageTime = levelsOf() * row->v;
  robot.restStageTime = rest;
  robot.maxLevel = Round(Draw(row->a2) * float(row->max_levels));
  WeeklyContestRobotStageData& first = *robot.runningStageData;
  first.stageType = events::Play;
  first.stageStartTime = start + delay * 60;
  first.stageDurationTime = robot.playStageTime * 60;
  first.stageFinishLevel = robot.stageFinishLevel;
  return true;
}

bool Play(WeeklyContestRobotRankData& robot, int64_t now, int64_t roundEnd, int playerLevels) {
  constexpr int kMostSteps = 1000;  // far more than a week can have
  const WeeklyContestRobotTableData* row = WeeklyContestRobotTableAsset.Lookup(robot.rid);
  if (!row) return false;
  const int before = robot.rankData->score;
  Week week(robot, *row, playerLevels);
  for (int i = 0; i < kMostSteps && week.Step(now, roundEnd); ++i) {}
  // A pause that ends is a step too, but changes no score.
  return robot.rankData->score != before;
}

}  // namespace events::WeeklyContestRobots
