/*
 * Runs the pool of simulated players from their asking to their fighting. A new run fills
 * `PlayerDatas` with records, some of which are displayed; accepting one makes him a partner of a
 * kind picked by the remote shares, and refusing one may bring back another. Those who have a
 * place are then moved on by time, by levels and by spent coins, through a short-lived
 * DragonNestRobot around each record. What they have done stays in the records; the manager keeps
 * just the displayed IDs and when the player was last here.
 */
#include "events/nest/bots/DragonNestRobotManager.h"

#include <algorithm>
#include <functional>

#include "core/utils/Random.h"
#include "events/nest/bots/DragonNestRobot.h"
#include "player/User.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace events {

using core::Utils::RandomRange;

namespace {

constexpr int kInvitations = 6;

DragonNestData& Data() { return DragonNestData::Instance(); }

template <class IsWanted>
DragonNestRobots RobotsWhere(IsWanted isWanted) {
  // Copies the pointers, not the records: callers change the real ones, and the list itself may
  // change while they go through this one.
  DragonNestRobots robots;
  std::ranges::copy_if(Data().PlayerDatas.List(), std::back_inserter(robots), isWanted);
  return robots;
}

bool IsPending(const std::shared_ptr<DragonNestPlayerData>& robot) {
  return robot->state == int(social::RobotState::Idle) &&
         robot->inviteStatus == int(RobotInviteStatus::Pending);
}

DragonNestRobots Named(const std::vector<std::string>& ids) {
  // Keeps the order of the IDs and leaves out who is no longer pending, so `m_displayed` needn't
  // be tidied after an answer.
  DragonNestRobots robots;
  for (const std::string& id : ids) {
    const DragonNestRobots found =
        RobotsWhere([&id](const auto& robot) { return IsPending(robot) && robot->basicInfo->userId == id; });
    robots.insert(robots.end(), found.begin(), found.end());
  }
  return robots;
}

int64_t Now() { return player::User::Instance().LongAppTimeSeconds(); }

// Who has his place, and hasn't done his share yet.
template <class Do>
void ForEachAtWork(Do what) {
  for (const auto& robot : RobotsWhere([](const auto& each) {
         return !each->isScoreCapped && Data().GetSlotInfoByUserId(each->basicInfo->userId);
       }))
    std::invoke(what, *DragonNestRobot::Of(*robot));
}

std::string NewUserId() {
  std::string id = "DRAGON_ROBOT_";
  for (int i = 0; i < 8; ++i) id += "0123456789abcdef"[RandomRange(0, 16)];
  return id;
}

}  // namespace

void DragonNestRobotManager::OnNewRun() {
  Data().PlayerDatas.Clear();
  for (const auto& face : social::RobotUtils::GenerateRandomPlayerInfoList(kInvitations, 1)) {
    DragonNestPlayerData& robot = Data().PlayerDatas.Add();
    player::PlayerBasicInfo& info = *robot.basicInfo;
    social::LooksOf(info) = social::LooksOf(face->BasicInfo());
    info.userId = NewUserId();
    info.level = RandomRange(50, 200);
    robot.createTime = Now();
    robot.robotType = int(DragonNestRobotType::Tiered);
  }
  // Must be empty before the refresh, which shows its larger first batch only then.
  m_displayed.clear();
  RefreshDisplayRobotList();
}

// Some at first; then others with each one that was refused.
void DragonNestRobotManager::RefreshDisplayRobotList() {
  constexpr int kFewest = 2, kMost = 4;
  const auto show = [this](int count) {
    DragonNestRobots others = RobotsWhere([this](const auto& robot) {
      return IsPending(robot) &&
             std::ranges::find(m_displayed, robot->basicInfo->userId) == m_displayed.end();
    });
    core::Utils::ShuffleList(others).resize(std::min(others.size(), size_t(count)));
    for (const auto& robot : others) m_displayed.push_back(robot->basicInfo->userId);
  };
  // The first call draws twice: 2 to 4, then 1 to 4 of the rest. With 4 and 4 out of six, the
  // second finds 2 left, and all six are shown.
  if (m_displayed.empty()) show(RandomRange(kFewest, kMost + 1));
  show(RandomRange(1, kMost + 1));
}

DragonNestRobots DragonNestRobotManager::GetDisplayRobotList() {
  if (Named(m_displayed).empty()) RefreshDisplayRobotList();
  return Named(m_displayed);
}

// Of both kinds, as many as the remote setting wants among three.
DragonNestRobotType DragonNestRobotManager::GetRobotType() const {
  using enum DragonNestRobotType;
  // Indexed by the kind, so the order of the enum matters here. With counts of 2 and 1, and one of
  // each joined, 1 and 0 are left and a Shadow is next; a tie goes to Tiered.
  int left[] = {DragonNestRobotConfig::Of(Shadow).FirstCount, DragonNestRobotConfig::Of(Tiered).FirstCount};
  int &shadows = left[int(Shadow)], &tiered = left[int(Tiered)];
  // A kind with no share is left out, and Tiered is taken if neither has one.
  if (shadows < 1 || tiered < 1) return shadows < 1 ? Tiered : Shadow;
  const DragonNestRobots joined = GetJoinedRobots();
  if (joined.empty()) return RandomRange(0, 2) == 0 ? Shadow : Tiered;
  for (const auto& robot : joined) --left[robot->robotType];
  if (joined.size() == 1) return joined[0]->robotType == int(Shadow) ? Tiered : Shadow;
  return tiered >= shadows ? Tiered : Shadow;
}

// Who has joined may still wait for his place.
int DragonNestRobotManager::FreePlaces() const {
  const auto waiting = std::ranges::count_if(GetJoinedRobots(), [](const auto& robot) {
    return !Data().GetSlotInfoByUserId(robot->basicInfo->userId);
  });
  return DragonNestData::MAX_SLOT_COUNT - Data().SlotInfos.Count() - int(waiting);
}

bool DragonNestRobotManager::HasRoomFor(DragonNestRobotType type) const {
  const auto alike = std::ranges::count_if(
      GetJoinedRobots(), [type](const auto& robot) { return robot->robotType == int(type); });
  return FreePlaces() > 0 && alike < DragonNestRobotConfig::Of(type).TableData.MaxTeamRobots;
}

bool DragonNestRobotManager::AcceptInvitation(const std::string& robot) {
  DragonNestPlayerData* data = Data().GetPlayerData(robot);
  // Drawn once and passed on: with nobody joined the kind is random, and a second draw could
  // differ from the one that was checked.
  const DragonNestRobotType type = GetRobotType();
  if (!data || data->inviteStatus != int(RobotInviteStatus::Pending) || !HasRoomFor(type)) return false;
  Join(*data, type);
  return true;
}

void DragonNestRobotManager::Join(DragonNestPlayerData& robot, DragonNestRobotType type) {
  robot.inviteStatus = int(RobotInviteStatus::Accepted);
  // Must be set before `Of` below, which picks the robot's class by it.
  robot.robotType = int(type);
  robot.difficultyCoefficient = DragonNestRobotConfig::Of(type).DrawDifficulty();
  DragonNestRobot::Of(robot)->Initialize();
}

void DragonNestRobotManager::Replace(const std::string& lost) {
  const DragonNestRobots others = RobotsWhere(IsPending);
  // A second call for the same ID ends here, as the first has given it to a record.
  if (Data().GetPlayerData(lost) || others.empty()) return;
  others[0]->basicInfo->userId = lost;
  Join(*others[0], GetRobotType());
}

bool DragonNestRobotManager::RejectInvitation(const std::string& robot) {
  DragonNestPlayerData* data = Data().GetPlayerData(robot);
  if (!data || data->inviteStatus != int(RobotInviteStatus::Pending)) return false;
  data->inviteStatus = int(RobotInviteStatus::Rejected);
  // With 2 still asking and 3 places free, one refused earlier asks again; he is back in the list
  // at once if his ID was displayed before.
  if (int(RobotsWhere(IsPending).size()) < FreePlaces()) AskAgain(robot);
  RefreshDisplayRobotList();
  return true;
}

// Without a partner for each place the nest can't be freed.
void DragonNestRobotManager::AskAgain(const std::string& refusedJustNow) {
  const DragonNestRobots refused = RobotsWhere([&](const auto& robot) {
    return robot->inviteStatus == int(RobotInviteStatus::Rejected) &&
           robot->basicInfo->userId != refusedJustNow;
  });
  if (refused.empty()) return;
  refused[size_t(RandomRange(0, int(refused.size())))]->inviteStatus = int(RobotInviteStatus::Pending);
}

DragonNestRobots DragonNestRobotManager::GetJoinedRobots() const {
  return RobotsWhere([](const auto& robot) { return robot->state != int(social::RobotState::Idle); });
}

// While he is here and does nothing the time is only counted: a record that changes each minute goes to the cloud each
// minute, and his other phone takes it.
void DragonNestRobotManager::Tick() {
  // `Advance` asks `WasAway` again, so `m_hereAt` may move only afterwards; otherwise the absence
  // would be lost. It starts at 0, so the first tick of a new manager counts as an absence once
  // the clock is past 90.
  if (WasAway()) Advance();
  m_hereAt = Now();
}

bool DragonNestRobotManager::WasAway() const {
  constexpr int kAway = 90;
  return Now() - m_hereAt > kAway;
}

void DragonNestRobotManager::Advance() {
  ForEachAtWork([wasAway = WasAway()](DragonNestRobot& robot) { robot.UpdateProgress(wasAway); });
}

void DragonNestRobotManager::OnLevelPassed() {
  // Settles the time before the level, so a robot who reaches his cap here is not told of the
  // level.
  Advance();
  ForEachAtWork(&DragonNestRobot::OnLevelPassed);
}

void DragonNestRobotManager::OnPlayerConsumedCoins(int coins) {
  ForEachAtWork([coins](DragonNestRobot& robot) { robot.OnPlayerConsumedCoins(coins); });
}
void DragonNestRobotManager::RefreshAllRobotsScoreForSettle() {
  Advance();
  ForEachAtWork(&DragonNestRobot::TryActivityEndSettlement);
}

}  // namespace events
