#pragma once
// A player in a run of the nest, which opens on Tuesday, 7 April 2026, and ends on the Sunday after:
//
//   struct DragonNestTest : testing::Test, tests::NestPlayer {};
//   JoinRobots();                        // three simulated partners
//   Win(10);
//   Spin(1, 5);
#include "core/Answers.h"
#include "events/nest/DragonNestMgr.h"
#include "events/nest/M3DragonMgr.h"
#include "rewards/DelayRewardManager.h"
#include "support/TimedEvents.h"

namespace tests {

inline void LoadNestTables() {
  LoadTables({"DragonNestBossTable", "DragonNestBoxRewardTable", "DragonNestWheelSlotWeightTable",
              "DragonNestWheelStrikeSlotWeightTable", "DragonNestRobotConfigTable",
              "NewDragonNestRobotConfigTable", "RobotHeadIconTable", "HeadIconChooseTable"});
}

struct NestPlayer : TimedEvents {
  events::DragonNestMgr& nest = events::DragonNestMgr::Instance();
  events::DragonNestData& data = events::DragonNestData::Instance();

  NestPlayer() {
    LoadNestTables();
    core::ConnectServices();  // gifts hold tokens
    user().MaxLevel = 60;
    user().FixAppTime(core::DateTime(2026, 4, 7, 9));
    Begin();
  }
  void Pass(int seconds) {
    user().FixAppTime(user().AppTime.Get().AddSeconds(seconds));
    Check();
  }
  void JoinRobots() {
    for (const auto& robot : data.PlayerDatas.List())
      events::M3DragonMgr::Instance().AcceptRobot(robot->basicInfo->userId);
  }
  void Win(int levels) {
    for (int i = 0; i < levels; ++i) nest.SyncRealData(), nest.SyncTempData();
  }
  // With all that it has reached; what gifts hold is the player's at once.
  events::DragonNestSpin Spin(int place, int tokens) {
    const events::DragonNestSpin spin = nest.Spin(place, tokens);
    TakeGifts();
    return spin;
  }
  void TakeGifts() {
    for (events::DragonSlotInfo& slot : data.SlotInfos)
      for (const int stage : slot.GetCanClaimStages()) nest.ClaimStage(slot, stage);
    nest.TakeNewStages();
    rewards::DelayRewardManager::Instance().CheckSettle();
  }
};

}  // namespace tests
