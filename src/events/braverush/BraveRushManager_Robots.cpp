// How the seven others of a brave rush play. Each needs its share of the time that the player needs for a
// level, and most of them have the same boosts some levels later.
#include <numeric>

#include "config/GameTable.h"
#include "core/utils/Random.h"
#include "events/braverush/BraveRushManager.h"
#include "home/profile/HeadTables.h"
#include "level/statistics/LevelPassedData.h"
#include "social/bots/RobotTables.h"

namespace events {

using core::Utils::RandomRange;
using Config = BraveRushRobotConfig;

namespace {

constexpr float kSlowestPace = 360;  // whoever is slower still meets nobody slower

// Needs at least one time, since an empty list would make it divide by zero; PlayerPace checks
// that first.
float Mean(const std::vector<float>& times) {
  return std::accumulate(times.begin(), times.end(), 0.0f) / float(times.size());
}

}  // namespace

// ---------------------------------------------------------------- who they are

void BraveRushManager::InitRobots(int64_t now) {
  constexpr int kWellDressed = 2;
  const Config& config = Data().robotConfig;
  // PlayerPace takes this average as the usual pace and mixes in the times gathered from now on,
  // so the lists of an earlier match must be emptied.
  Data().avgT = GetPlayerAvgT();
  Data().playerLevelTimes.Clear();
  Data().playerBoostSegments.Clear();
  Data().robotInfoList.Clear();

  int heads = config.Of(&Config::tierHead), mids = config.Of(&Config::tierMid);
  // Counts that don't add up to seven are replaced as a whole: 2 + 3 + 3 makes eight, so one head,
  // three mids and the remaining three tails play instead.
  if (heads + mids + config.Of(&Config::tierTail) != TOTAL_ROBOT_COUNT) heads = 1, mids = 3;
  const std::vector<std::string> names = config::GameTable::GetRobotNameList(TOTAL_ROBOT_COUNT);
  for (int i = 0; i < TOTAL_ROBOT_COUNT; ++i) {
    if (i == 0 || i == kWellDressed) social::GameTable::RobotHeadIconTableAsset.RefreshList(i < kWellDressed);
    const RobotTier tier = i < heads ? RobotTier::Head : i < heads + mids ? RobotTier::Mid : RobotTier::Tail;
    CreateRobotInfo(size_t(i) < names.size() ? names[size_t(i)] : "Robot" + std::to_string(i), tier, now);
  }
}

void BraveRushManager::CreateRobotInfo(const std::string& name, RobotTier tier, int64_t now) {
  const Config& config = Data().robotConfig;
  const Bounds<float> factors = TimeFactorsOf(tier);
  const int shortest = config.Of(&Config::buffDelayMin);
  auto robot = std::make_shared<BraveRushRobotInfo>();
  robot->name = name;
  robot->headIconId = home::GameTable::HeadIconChooseTableAsset.RandomHeadIcon();
  robot->headFrameId = social::GameTable::RobotHeadIconTableAsset.RandomFrameIcon();
  robot->nameStyleId = social::GameTable::RobotHeadIconTableAsset.RandomNameStyleId();
  robot->timeFactor = RandomRange(factors.lowest, factors.highest);
  robot->tier = int(tier);
  // Equal levels are how NextScoreTime knows that a robot hasn't won its first level yet.
  robot->initialLevel = robot->currentLevel = GetRandomInitialLevel();
  robot->lastScoreTime = now;
  robot->boostDelay = RandomRange(shortest, std::max(shortest, config.Of(&Config::buffDelayMax)) + 1);
  Data().robotInfoList.Add(robot);
}

Bounds<float> BraveRushManager::TimeFactorsOf(RobotTier tier) const {
  const Config& config = Data().robotConfig;
  const bool isHead = tier == RobotTier::Head, isMid = tier == RobotTier::Mid;
  const float lowest = config.Of(isHead ? &Config::headMin : isMid ? &Config::midMin : &Config::tailMin);
  const float highest = config.Of(isHead ? &Config::headMax : isMid ? &Config::midMax : &Config::tailMax);
  return {lowest, std::max(lowest, highest)};
}

// A tenth of them begins at a hard level, and a tenth at a very hard one.
int BraveRushManager::GetRandomInitialLevel() {
  constexpr int kFewest = 100, kHard = 5, kVeryHard = 9;
  const int last = std::max(player::User::Instance().MaxLevel.Get(), kFewest), drawn = RandomRange(0, 10);
  // The cap can take the hard digit away again: with 234 as the last level, 5 + 10 * 23 is 235 and
  // becomes 234.
  if (drawn < 2) return std::min(last, (drawn == 0 ? kHard : kVeryHard) + 10 * RandomRange(0, last / 10 + 1));
  const int level = RandomRange(1, last);
  return level % 10 == kHard || level % 10 == kVeryHard ? level + 1 : level;
}

// ---------------------------------------------------------------- how fast they are

float BraveRushManager::GetPlayerAvgT() const {
  constexpr size_t kEnough = 20;
  const std::vector<int>& times = level::LevelPassedData::Instance().last50LevelTimesUse.List();
  const int usual = Data().robotConfig->Of(&Config::avgTDefaultSec);
  // Whole seconds, rounded down: twenty times that sum up to 1990 give 99. With fewer than twenty,
  // the configured time is used.
  const int average =
      times.size() < kEnough ? usual : std::accumulate(times.begin(), times.end(), 0) / int(times.size());
  return std::min(float(average), kSlowestPace);
}

// Whoever is faster than usual has faster rivals, by half of it; nobody gets slower ones by being slow.
float BraveRushManager::PlayerPace() const {
  // With a usual pace of 100 seconds, a mean of 60 gives 80, whereas a mean of 140 would give 120
  // and is held at 100.
  const float usual = Data().avgT > 0 ? std::min(Data().avgT.Get(), kSlowestPace) : GetPlayerAvgT();
  const std::vector<float>& times = Data().playerLevelTimes.List();
  return times.empty() ? usual : std::min(usual, (Mean(times) + usual) / 2);
}

void BraveRushManager::Tick() {
  constexpr int kAway = 15;  // seconds
  const int64_t now = Now(), last = m_lastSeen > 0 ? m_lastSeen : Data().lastOnlineTime.Get();
  // A gap of more than 15 seconds between two ticks counts as an absence, and only the latest is
  // kept. It is noted before the base tick, so that score times asked for there already reckon
  // with it.
  if (now - last > kAway) m_awayFrom = last, m_awayUntil = now;
  m_lastSeen = now;
  RaceEvent::Tick();
}

int64_t BraveRushManager::NextScoreTime(int robotIndex) const {
  const BraveRushRobotInfo& robot = Data().robotInfoList[robotIndex];
  const int64_t last = robot.lastScoreTime > 0 ? robot.lastScoreTime : Data().matchStartTime;
  if (robot.currentLevel == robot.initialLevel) {
    constexpr uint32_t kShortest = 60, kSpread = 121;
    // The first level takes 60 to 180 seconds. It is computed, not drawn, so that asking again
    // gives the same time: robot 2 from level 10 has 3973 % 121 = 101, thus 161 seconds.
    return last + kShortest + (uint32_t(robotIndex) + 397u * uint32_t(robot.initialLevel) + 1) % kSpread;
  }
  const Bounds<float> factors = TimeFactorsOf(RobotTier(robot.tier.Get()));
  const float factor = robot.timeFactor > 0 ? robot.timeFactor.Get() : (factors.lowest + factors.highest) / 2;
  const int64_t due = last + std::max<int64_t>(1, int64_t(PlayerPace() * factor));

  // What is left of the level as the player goes takes longer until he is back.
  const int64_t from = std::max(last, m_awayFrom);
  if (due <= from || m_awayUntil <= from) return due;
  const float slowness = Data().robotConfig->Of(&Config::offlineTimeMult);
  const float left = float(due - from), away = float(m_awayUntil - from);
  // Take a slowness of 2, a level due at 100 and an absence from 40: the 60 seconds left become
  // 120. If he stays away until 240, it is done at 160; if he is back at 100, only 30 of them are
  // done by then, and it ends at 130.
  return left * slowness <= away ? from + int64_t(left * slowness) : due + int64_t(away - away / slowness);
}

// ---------------------------------------------------------------- what they gain

bool BraveRushManager::Gain(int racer, int64_t at) {
  BraveRushRobotInfo& robot = Data().robotInfoList[racer - 1];
  // Points and boost go by the level just won, so it is counted up only afterwards. The next level
  // is timed from the moment of this gain, not from now, so late reckoning costs a robot nothing.
  robot.score += GetScoreByTailNumber(robot.currentLevel) * GetRobotMultiplier(robot);
  robot.lastScoreTime = at;
  ++robot.currentLevel;
  Data().lastOnlineTime = Now();
  return true;
}

int BraveRushManager::GetScoreByTailNumber(int level) const {
  const int digit = level % 10;
  return Data().robotConfig->Of(digit == 5   ? &Config::scoreTail5
                                : digit == 9 ? &Config::scoreTail9
                                             : &Config::scoreOther);
}

// The player's boosts in the order in which he had them, and then the last one.
int BraveRushManager::GetRobotMultiplier(const BraveRushRobotInfo& robot) const {
  // A robot from level 10 with a delay of 4 is at level 18, so 4 remains. With segments of three
  // levels at 1 and two at 2, it passes the first with 1 left and ends in the second: 2.
  int level = robot.currentLevel - robot.initialLevel - robot.boostDelay, multiplier = 1;
  if (robot.tier == int(RobotTier::Tail) || level < 0) return 1;
  for (const BraveRushBoostSegment& segment : Data().playerBoostSegments) {
    multiplier = segment.multiplier;
    if ((level -= segment.levelCount) < 0) break;
  }
  return multiplier;
}

void BraveRushManager::OnPlayerClearLevel(int multiplier) {
  const std::vector<int>& times = level::LevelPassedData::Instance().last50LevelTimesUse.List();
  auto& boosts = Data().playerBoostSegments;
  if (!times.empty()) Data().playerLevelTimes.Add(float(times.back()));
  Data().playerBoostMultiplier = multiplier;
  // Levels in a row with the same boost share a segment: 1, 1 and 2 become two levels of 1 and one
  // of 2.
  if (boosts.IsEmpty() || boosts[boosts.Count() - 1].multiplier != multiplier)
    boosts.Add().multiplier = multiplier;
  ++boosts[boosts.Count() - 1].levelCount;
}

}  // namespace events
