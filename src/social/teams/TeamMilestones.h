#pragma once
// What the player has achieved, told to the team: a long streak, a thousand levels. It is kept until the server has
// taken it; the first one waits for the player to be shown the team's tab.
//
//   TeamMilestones::Instance().SavePendingMilestone(TeamMilestones::MilestoneType::Streak, 20);
#include <string>

#include "core/SingletonBase.h"

namespace social {

struct RichMessagePayload;

class TeamMilestones : public core::SingletonBase<TeamMilestones> {
 public:
  enum class MilestoneType { Streak = 1, MaxLevel, Achievement, CardThanks };
  void SavePendingMilestone(MilestoneType type, int value = 0);
  void SaveCardThanks(const std::string& userId, const std::string& userName);
  bool HasPendingMilestone() const;
  void SendPendingMilestoneMessage();
  void OnReceived(const RichMessagePayload& payload);  // the team has it

  // The guide that points at the team's tab.
  bool NeedsGuide() const;
  void OnGuideStart();
  void OnGuideEnd();
  void CountGuideAsSeen();
  void OnConnected();  // and the chat was read

 private:
  friend class core::SingletonBase<TeamMilestones>;
  TeamMilestones() = default;
};

}  // namespace social
