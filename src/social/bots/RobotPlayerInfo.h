#pragma once
// What there is to know of a simulated player: a face as others see it, and how far it has come. An event that
// stores its robots lets its own record answer:
//
//   class GemDashRobotInfo : public IRobotPlayerInfo {
//     player::PlayerBasicInfo& BasicInfo() override { return m_bot.basicInfo; }
//     RobotStateData StateData() const override { return {.State = RobotState::Active, .Score = m_bot.tokens}; }
//     void SetStateData(const RobotStateData& data) override { m_bot.tokens = data.Score; }
//   };
#include <cstdint>
#include <memory>

#include "player/PlayerBasicInfo.h"

namespace social {

enum class RobotState { Idle, Active, Paused, Finished };

struct RobotStateData {
  RobotState State = RobotState::Idle;
  int Score = 0;
  int Rank = 0;                                                   // 1 is the best; 0: none yet
  int64_t StartTime = 0, NextUpdateTime = 0, LastUpdateTime = 0;  // seconds of the robot's clock
  int TargetScore = 0;                                            // it is done there
};

class IRobotPlayerInfo {
 public:
  virtual ~IRobotPlayerInfo() = default;
  virtual player::PlayerBasicInfo& BasicInfo() = 0;
  virtual bool IsSelf() { return false; }  // it is the player's own

  // The robot keeps nothing beside it. A record may leave out what its event doesn't need.
  virtual RobotStateData StateData() const = 0;
  virtual void SetStateData(const RobotStateData& data) = 0;
};

// For events that keep their robots in memory only.
class RobotPlayerInfo : public IRobotPlayerInfo {
 public:
  bool isRobot = true;

  player::PlayerBasicInfo& BasicInfo() override { return m_basicInfo; }
  bool IsSelf() override { return !isRobot; }
  RobotStateData StateData() const override { return m_state; }
  void SetStateData(const RobotStateData& data) override { m_state = data; }

 private:
  player::PlayerBasicInfo m_basicInfo;
  RobotStateData m_state;
};

// Holders of the season pass without a style of their own are shown by theirs.
int GetDisplayNameStyleId(const player::PlayerBasicInfo& info);

}  // namespace social
