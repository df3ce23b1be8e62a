/*
 * Plays the older kind of opponents. OnActivityJoin draws a final score, a time and a streak for
 * each robot and chooses a few followers; Drive then moves them all on at each call. A robot
 * climbs by the clock at first; a follower may go on to catch up with the player and then to keep
 * up with him, and never goes back a state. Scores stand in race.players, the player first and
 * robot n at n + 1; the rest of a robot's state is in the two saved lists.
 */
#include <algorithm>

#include "activities/race/RacePace.h"
#include "core/utils/Random.h"
#include "events/oneshot/RobotEngine.h"

namespace events {

using core::Utils::RandomRange;

namespace {

// Saved as a number in FollowRobotState, so the order must stay. A new robot starts with 0,
// NotYet.
enum FollowState { NotYet, CatchesUp, KeepsUp };

int FactorOf(std::span<const int> factors, int streak) {
  // A streak beyond the table gets the last factor: with four factors, a streak of 7 uses entry 3.
  // The table must not be empty.
  return factors[size_t(std::clamp(streak, 0, int(factors.size()) - 1))];
}

template <class T>
std::pair<T, T> GetRange(int gear, const std::vector<T>& bounds) {
  // Low and high bounds lie side by side, so gear 2 takes entries 4 and 5.
  return {bounds[size_t(2 * gear)], bounds[size_t(2 * gear + 1)]};
}
int Draw(std::pair<int, int> range) { return RandomRange(range.first, range.second + 1); }

// The robot as it climbs by the clock: it won the level before its first one as it joined.
struct Climb {
  const OneShotRobot& robot;
  std::span<const int> factors;
  int levels = 0, position = 0;
  int score = CollectFactorOfLevel(robot.CurrentLevel - 1);

  void Win() {
    // With a StreakNum of 3 the positions run 0, 1, 2, 0, 1, 2. The lost level only sets the
    // streak back; it isn't counted in levels and adds no score.
    score += CollectFactorOfLevel(robot.CurrentLevel + levels++) * FactorOf(factors, position);
    position = position + 1 < robot.StreakNum ? position + 1 : 0;
  }
  // How many wins it takes to reach the target, 0 if the first score is enough. Only a growing
  // score ends the loop, so wins must bring points.
  static int LevelsTo(double target, const OneShotRobot& robot, std::span<const int> factors) {
    Climb climb{robot, factors};
    while (climb.score < target) climb.Win();
    return climb.levels;
  }
};

// The field of robots B in five bands of scores: four in the lowest one, three in each of the others.
int BandOf(int robot) {
  constexpr int kLowest = 4, kEach = 3, kBands = 5;
  // Robots 0 to 3 are in band 0, 4 to 6 in band 1, 13 to 15 in band 4; later ones stay in band 4
  // too.
  return robot < kLowest ? 0 : std::min(1 + (robot - kLowest) / kEach, kBands - 1);
}
std::pair<int, int> ScoresOfBand(int band, std::pair<int, int> all) {
  constexpr int kBands = 5;
  // Multiplied before it is divided, so that the last edge is exactly the upper bound: 1 to 100
  // gives the edges 1, 20, 40, 60, 80, 100.
  const auto edge = [&](int number) { return all.first + (all.second - all.first) * number / kBands; };
  return {edge(band), edge(band + 1)};
}

// One robot's move in one call of Drive. Here m_player is the robot's own row in the ranking,
// found by its PlayerId, while the human's score is m_self.
class RobotTick {
 public:
  RobotTick(OneShotRace race, OneShotRobot& robot)
      : m_race(race),
        m_robot(robot),
        m_player(race.players.at(size_t(std::stoi(robot.PlayerId)) + 1)),
        m_elapsed(int(race.elapsed) - race.data.JoinTime),
        m_self(race.players.front().Score) {}

  void Go(bool isOfField, int awayFor, PlayerEventKind event) {
    if (m_robot.FollowRobotState == NotYet) ClimbByClock(isOfField);
    if (m_robot.FollowRobotState == CatchesUp) CatchUp();
    // Stands after CatchUp, so a robot that turns follower here makes its first step in the next
    // call. It takes a player whose score is above the A robots' upper bound.
    if (m_robot.IsFollowRobot && m_robot.FollowRobotState == NotYet && m_self > m_race.data.RobotAMaxScore)
      Follow();
    if (m_robot.FollowRobotState != KeepsUp) return;
    if (awayFor > 0) GoOnAlone(awayFor);
    if (event == PlayerEventKind::Lose) DrawRatio();
    if (event == PlayerEventKind::Pass) KeepUp();
  }

 private:
  float Share() const {
    return std::clamp(float(m_elapsed) / float(std::max(1, m_robot.FinalScoreTimeSec)), 0.0f, 1.0f);
  }
  int LevelsByClock() const {
    // Starts at one level and reaches the full number when the time is up: with 21 levels to win,
    // a quarter of the time gives 20 * 0.25 + 1 = 6.
    return int(float(Climb::LevelsTo(m_robot.FinalScore, m_robot, m_race.factors) - 1) * Share() + 1);
  }

  // Those of the field slow down at four fifths of their way, and go the rest as the event comes to its end.
  void ClimbByClock(bool isOfField) {
    constexpr double kSlowsDown = 0.8;
    if (m_player.Score > m_robot.FinalScore) return;
    int levels = LevelsByClock();
    const double slow = kSlowsDown * m_robot.FinalScore;
    if (isOfField && slow < m_player.Score) {
      const double total = m_race.total - m_race.data.JoinTime, remaining = m_race.total - m_race.elapsed;
      const double last = std::max(1.0, total - m_robot.FinalScoreTimeSec);
      const int first = Climb::LevelsTo(slow, m_robot, m_race.factors);
      const int all = Climb::LevelsTo(m_robot.FinalScore, m_robot, m_race.factors);
      // Until FinalScoreTimeSec has passed, remaining exceeds last and the share is 0, so the
      // robot waits at first. With first 17, all 21 and half of the last stretch gone, it is at
      // 19.
      levels = int(std::clamp(1 - remaining / last, 0.0, 1.0) * (all - first) + first);
    }
    // The climb is replayed from its start each time, so the result doesn't depend on how often
    // Drive is called.
    Climb climb{m_robot, m_race.factors};
    while (climb.levels < levels && climb.score < m_robot.FinalScore) climb.Win();
    m_robot.CurStreakNum = climb.position;
    // The slower count can come out below what was already shown; the maximum keeps a score from
    // falling.
    m_player.Score = std::max(m_player.Score, climb.score);
  }

  void Follow() {
    m_robot.FollowRobotState = CatchesUp;
    m_robot.FollowTime = float(m_elapsed);
    // Its levels go on from where the clock has brought it.
    m_robot.CurrentFollowLevel = m_robot.CurrentLevel + LevelsByClock();
  }

  // Asked before each win, so the last win may still carry the score over the maximum.
  bool HasRoom() const { return m_player.Score < m_robot.OneShot_Robot_Score_Max; }
  void PassCurrentLevel() {
    ++m_robot.CurStreakNum;
    ++m_robot.CurrentFollowLevel;
    // While it keeps up, the factor comes from the race's MaxStreakNum; while it catches up, from
    // its own streak, which no loss breaks here.
    const int streak =
        m_robot.FollowRobotState == KeepsUp ? m_race.data.MaxStreakNum.Get() : m_robot.CurStreakNum;
    m_player.Score += CollectFactorOfLevel(m_robot.CurrentFollowLevel) * FactorOf(m_race.factors, streak);
  }

  void CatchUp() {
    const int lead = m_self + m_race.data.OneShot_Robot_Score_x;
    while (HasRoom() && m_player.Score <= lead &&
           m_robot.FollowTime + float(m_robot.FollowInterval) < float(m_elapsed)) {
      // Moves on by the interval and not to the present, so that one call makes up for a long gap.
      // From 1000 with intervals of 100 and then 120, a call at 1250 wins two levels. A new
      // follower's interval is 0, so its first win hardly waits.
      m_robot.FollowTime += float(m_robot.FollowInterval);
      m_robot.FollowInterval = RandomRange(60, 180);
      PassCurrentLevel();
    }
    // It must be more than Score_x ahead of the player before it keeps up. One that reaches its
    // maximum earlier stays in CatchesUp.
    if (m_player.Score <= lead) return;
    m_robot.FollowRobotState = KeepsUp;
    DrawRatio();
  }

  void DrawRatio() {
    const std::vector<float>& range = m_race.data.OneShot_Robot_Follow_Ratio;
    if (range.size() < 2) return;
    const bool isAhead = m_player.Score > m_self;
    // A robot in front gets the lower bound, so that the player can close in; one level or behind
    // gets anything in the range.
    m_robot.OneShot_Robot_Follow_Ratio = isAhead ? range[0] : RandomRange(range[0], range[1]);
    // KeepUp compares these two, so they start again together with each new ratio.
    m_robot.PlayerFollowPassLevelNum = m_robot.OnlineFollowPassLevelNum = 0;
  }

  // While he wins, it wins a part of that.
  void KeepUp() {
    constexpr int kWindow = 10;
    if (!HasRoom()) return;
    // The count is rounded down: at a ratio of 0.4 the robot wins its first level with the
    // player's third win and its second with his fifth.
    const int levels = int(m_robot.OneShot_Robot_Follow_Ratio * float(++m_robot.PlayerFollowPassLevelNum));
    while (HasRoom() && m_robot.OnlineFollowPassLevelNum < levels) {
      ++m_robot.OnlineFollowPassLevelNum;
      PassCurrentLevel();
    }
    if (m_robot.PlayerFollowPassLevelNum >= kWindow) DrawRatio();
  }

  // Seconds during which he didn't play.
  void GoOnAlone(int seconds) {
    constexpr int kLeast = 120, kUnknown = 720;
    int average = kUnknown, sum = 0;
    const std::vector<int>& times = m_race.data.PassLevelTimes;
    for (int time : times) sum += time;
    if (!times.empty()) average = std::max(kLeast, sum / int(times.size()));
    // Away from play it is slower by the factor K. An average of 120 seconds, K 30 and ratio 0.4
    // make 9000 seconds a level, so 20000 seconds bring two. The floor of 0.1 keeps a ratio of 0
    // from dividing.
    const float each = float(average * std::max(1, m_race.data.OneShot_Robot_Follow_K.Get())) /
                       std::max(0.1f, m_robot.OneShot_Robot_Follow_Ratio);
    for (int levels = int(float(seconds) / each); levels > 0 && HasRoom(); --levels) PassCurrentLevel();
  }

  const OneShotRace m_race;
  OneShotRobot& m_robot;
  OneShotPlayer& m_player;
  const int m_elapsed, m_self;
};

OneShotRobot DrawRobot(const RobotParam& kind, int gear, std::pair<int, int> scores) {
  OneShotRobot robot;
  robot.FinalScore = Draw(scores);
  // The bounds are minutes: 30 to 40 become 1800 to 2400 seconds.
  robot.FinalScoreTimeSec = Draw(GetRange(gear, kind.OneShot_Robot_Time)) * 60;
  robot.StreakNum = Draw(GetRange(gear, kind.OneShot_Robot_Streak_Num));
  robot.CurrentLevel = RandomRange(50, 60);
  return robot;
}

}  // namespace

bool LegacyRobotEngine::OnActivityJoin(OneShotRace race) {
  constexpr int kStrongest = 10;
  const int gear = race.gear;
  const PosterRobot settings = Poster_OneShot::Instance().GetOneShotRobot();
  const PosterRobotFollow follow = Poster_OneShot::Instance().GetOneShotRobotFollow();
  const auto strongScores = GetRange(gear, settings.OneShot_Robot_A.OneShot_Robot_Score);
  const auto fieldScores = GetRange(gear, settings.OneShot_Robot_B.OneShot_Robot_Score);

  std::vector<std::pair<OneShotRobot, bool>> robots;
  const int strong = settings.OneShot_Robot_A.OneShot_Robot_Num;
  for (int i = 0; i + 1 < int(race.players.size()); ++i) {
    const bool isStrong = i < strong;
    robots.emplace_back(
        isStrong ? DrawRobot(settings.OneShot_Robot_A, gear, strongScores)
                 : DrawRobot(settings.OneShot_Robot_B, gear, ScoresOfBand(BandOf(i - strong), fieldScores)),
        isStrong);
  }
  // Highest final score first. The choice of followers below relies on it, as it draws from the
  // first ten.
  std::ranges::sort(robots, std::greater(), [](const auto& robot) { return robot.first.FinalScore; });

  // Copied into the race, so that settings which change later don't touch one that is running.
  race.data.RobotAMaxScore = strongScores.second;
  race.data.OneShot_Robot_Switch = follow.OneShot_Robot_Switch;
  race.data.OneShot_Robot_Score_x = follow.OneShot_Robot_Score_x[size_t(gear)];
  race.data.OneShot_Robot_Follow_K = follow.OneShot_Robot_Follow_K[size_t(gear)];
  race.data.OneShot_Robot_Follow_Ratio = follow.OneShot_Robot_Follow_Ratio;
  const int candidates = std::min(kStrongest, int(robots.size()));
  const int followers = follow.OneShot_Robot_Switch ? std::clamp(follow.OneShot_Robot_Num, 0, candidates) : 0;
  for (int chosen : RandomRange(0, candidates, followers)) {
    OneShotRobot& robot = robots[size_t(chosen)].first;
    const auto [low, high] = GetRange(gear, follow.OneShot_Robot_Score_Max);
    robot.IsFollowRobot = true;
    robot.OneShot_Robot_Score_Max = RandomRange(low, high);
  }

  std::vector<OneShotRobot> a, b;
  for (auto& [robot, isStrong] : robots) {
    // Numbers run on through both lists, so that a PlayerId leads to the right row of
    // race.players.
    const size_t number = a.size() + b.size();
    robot.PlayerId = std::to_string(number);
    // Needs the robot before it is moved into its list.
    race.players[number + 1].Score = Climb{robot, race.factors}.score;
    (isStrong ? a : b).push_back(std::move(robot));
  }
  race.data.RobotADatas = std::move(a);
  race.data.RobotBDatas = std::move(b);
  race.data.OfflineStartTime = race.data.JoinTime;
  return true;
}

void LegacyRobotEngine::Drive(OneShotRace race, PlayerEventKind event) {
  constexpr int kAway = 600;
  // Up to 600 seconds between two calls count as no absence; 900 count in full. The start must be
  // read before the next line overwrites it.
  const int now = int(race.elapsed), away = now - race.data.OfflineStartTime;
  race.data.OfflineStartTime = now;
  const auto drive = [&](storage::StorageValue<std::vector<OneShotRobot>>& robots, bool isOfField) {
    auto edited = robots.Edit();
    for (OneShotRobot& robot : *edited) RobotTick(race, robot).Go(isOfField, away > kAway ? away : 0, event);
  };
  drive(race.data.RobotADatas, false);
  drive(race.data.RobotBDatas, true);
}

}  // namespace events
