/*
 * Runs a race between robots and the player: the robots move their own scores, which are passed on
 * to m_ranking to be put in order. Initialize builds the field, and Tick and
 * ProcessOfflineProgress advance it. RefreshRanking then fetches the player's score, and hands the
 * new ranks back to the robots.
 */
#include "social/bots/BaseRobotManager.h"

#include <algorithm>

#include "core/time/TimeUtils.h"

namespace social {

// Stamps the scores in the ranking; the robots keep time by their own GetCurrentTime.
int64_t BaseRobotManager::GetCurrentTime() const { return core::TimeUtils::GetTotalSecondsSince1970UTC(); }

void BaseRobotManager::Initialize(int robotCount) {
  Clear();
  for (int i = 0; i < robotCount; ++i) {
    std::unique_ptr<BaseRobot> robot = CreateRobot(i);
    if (!robot) continue;
    robot->Initialize();
    m_ranking.AddEntry(robot->RobotId, false, robot->PlayerInfo);
    m_robots.push_back(std::move(robot));
  }
  m_ranking.AddEntry(kPlayerId, true, CreatePlayerInfo());
  // Clear has put the rank at 1, so OnRankChanged is already heard here if the player starts
  // lower.
  RefreshRanking();
  m_isInitialized = true;
}

void BaseRobotManager::Clear() {
  for (const auto& robot : m_robots) robot->Reset();
  m_robots.clear();
  m_ranking.Clear();
  m_isInitialized = false;
  m_playerRank = 1;
  m_playerScore = 0;
}

void BaseRobotManager::Tick() {
  if (!m_isInitialized) return;
  bool hasChanged = false;
  for (const auto& robot : m_robots) {
    const int before = robot->Score();
    robot->Execute();
    if (robot->Score() == before) continue;
    hasChanged = true;
    m_ranking.UpdateScore(robot->RobotId, robot->Score(), GetCurrentTime());
    // Handlers run inside the loop over m_robots, so they must not call Clear or Initialize. Ranks
    // are still the old ones until the refresh below.
    OnRobotProgressChanged.Notify("OnRobotProgressChanged", robot.get(), before, robot->Score());
  }
  if (hasChanged) RefreshRanking();
}

void BaseRobotManager::ProcessOfflineProgress() {
  if (!m_isInitialized) return;
  for (const auto& robot : m_robots) {
    robot->ProcessOfflineProgress();
    m_ranking.UpdateScore(robot->RobotId, robot->Score(), GetCurrentTime());
  }
  RefreshRanking();
}

void BaseRobotManager::RefreshRanking() {
  if (const int score = GetPlayerScore(); score != m_playerScore) {
    // Only a changed score gets a new time, since whoever reached a score first stands before the
    // others.
    m_playerScore = score;
    m_ranking.UpdateScore(kPlayerId, score, GetCurrentTime());
  }
  m_ranking.RefreshRanking();
  for (const auto& robot : m_robots) robot->SetRank(m_ranking.GetRank(robot->RobotId));
  const int before = std::exchange(m_playerRank, m_ranking.GetRank(kPlayerId));
  if (before != m_playerRank) OnRankChanged.Notify("OnRankChanged", before, m_playerRank);
}

BaseRobot* BaseRobotManager::GetRobotByRank(int rank) const {
  const auto robot = std::ranges::find_if(m_robots, [rank](const auto& one) { return one->Rank() == rank; });
  return robot == m_robots.end() ? nullptr : robot->get();
}

BaseRobot* BaseRobotManager::GetRobotById(const std::string& id) const {
  const auto robot = std::ranges::find_if(m_robots, [&id](const auto& one) { return one->RobotId == id; });
  return robot == m_robots.end() ? nullptr : robot->get();
}

int BaseRobotManager::GetFinishedRobotCount() const {
  // A robot at its target counts even before Execute has marked it Finished.
  return int(std::ranges::count_if(m_robots, [](const auto& robot) { return robot->IsFinished(); }));
}

}  // namespace social
