// The island of the nest and what leads there: who is found as a partner, what each stage shows, and how it all ends.
#include <algorithm>

#include "events/nest/DragonNestWindows.h"
#include "events/nest/UICtrlDragonNestInvite.h"
#include "events/nest/UICtrlDragonNestMain.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Content.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"

namespace {

using namespace events;
using core::DateTime;

// Opens the windows of the nest as a player would and checks what is paid, what is shown and where
// the player ends up. The cases write their starting point straight into DragonNestData, often
// with FillPlace, and the island then makes up the difference between the stages claimed and
// CurStageNum. The constructor fixes the date before Begin, so that the nest runs on a known
// weekday. Waits matter here: a window needs a moment to open, and the show of the stages holds
// the player until it is over.
struct DragonNestIslandTest : tests::TimedEvents {
  tests::Phone phone;
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  DragonNestMgr& nest = DragonNestMgr::Instance();
  DragonNestData& data = DragonNestData::Instance();

  DragonNestIslandTest() : TimedEvents({"DragonNestBossTable", "DragonNestBoxRewardTable"}) {
    user().MaxLevel = 60;
    user().FixAppTime(DateTime(2024, 1, 17, 12));  // a Wednesday
    Begin();
    data.GuideStep = DragonNestMgr::GUIDE_STEP_STOP_AUTO;
  }
  // A boss whose first stages were beaten and claimed on the wheel.
  void FillPlace(int place, int stages) {
    // Stages count from 0, so three of them are 0, 1 and 2. CurStageNum is left alone: the island
    // has yet to show what is entered here.
    DragonSlotInfo& slot = data.SlotInfos.Add();
    slot.SlotID = slot.BossID = place;
    slot.user_id = "P" + std::to_string(place);
    for (int stage = 0; stage < stages; ++stage) slot.GetStageRewards.Add(stage);
  }
  static void OpenIsland() {
    UICtrlDragonNestMain::OpenUI();
    Wait(0.6f);
  }
};

TEST_F(DragonNestIslandTest, WhatAStageBringsIsThePlayersBeforeItIsShown) {
  FillPlace(1, 3);
  const int coins = user().Gems;
  OpenIsland();
  // Checked while the show still runs: coins and CurStageNum are settled on opening, so leaving
  // the game in the middle of the show costs the player nothing.
  EXPECT_GT(user().Gems, coins) << "the third stage opens a box";
  EXPECT_EQ(data.CurStageNum, 3);
  PressBack();
  EXPECT_TRUE(UICtrlDragonNestMain::UICtrl()) << "the stages are being shown";
  Wait(12);
  // Read after the show, so that the second opening is measured against the whole payment.
  const int paid = user().Gems;
  PressBack();
  Wait(1);
  EXPECT_FALSE(UICtrlDragonNestMain::UICtrl()) << "then the player may go";
  OpenIsland();
  EXPECT_EQ(user().Gems, paid) << "and each stage is paid once";
}

TEST_F(DragonNestIslandTest, TheNinthStageEndsItWithTheBigPrize) {
  for (const int place : {1, 2, 3}) FillPlace(place, 3);
  // Nine stages are claimed and eight were shown, so just the ninth is left for this opening.
  data.CurStageNum = 8;
  OpenIsland();
  EXPECT_FALSE(nest.IsOpen());
  Wait(12);
  ASSERT_TRUE(rewards::UICtrlCommonBoxReward::UICtrl());
  // The island stays behind the box and goes once the box is closed.
  rewards::UICtrlCommonBoxReward::CloseUI();
  Wait(1);
  EXPECT_FALSE(UICtrlDragonNestMain::UICtrl()) << "there is nothing left to do";
}

TEST_F(DragonNestIslandTest, TheBigPrizeIsSeenAlsoAfterItsTime) {
  for (const int place : {1, 2, 3}) FillPlace(place, 3);
  data.CurStageNum = 8;
  user().FixAppTime(DateTime(2024, 1, 23, 12));
  // No OpenIsland here: six days later the island has to come by itself, and the prize with it.
  ASSERT_TRUE(Comes<UICtrlDragonNestMain>());
  EXPECT_TRUE(Comes<rewards::UICtrlCommonBoxReward>());
  EXPECT_TRUE(UICtrlDragonNestMain::UICtrl()) << "beside the island";
}

TEST_F(DragonNestIslandTest, WhatWasReachedAndNotTakenComesAfterTheLastLookAtIt) {
  FillPlace(1, 0);
  // The score stands exactly on the first threshold, which already counts as reached, and nothing
  // has been claimed for it.
  data.SlotInfos[0].Score = data.SlotInfos[0].Boss()->StageScore[0];
  user().FixAppTime(DateTime(2024, 1, 23, 12));
  Check();
  Check();
  Wait(1);
  ASSERT_TRUE(UICtrlDragonNestMain::UICtrl());
  Click("OpenBtn");  // the wheel turns no more
  Wait(1);
  Check();
  Wait(1);
  EXPECT_TRUE(rewards::UICtrlCommonRewardNew::UICtrl()) << "it is no grand prize";
  // The stage was claimed without a spin, after the window had been left.
  EXPECT_EQ(data.GetClaimedStageCount(), 1);
}

TEST_F(DragonNestIslandTest, WhoAsksAndIsAcceptedStandsAtTheFirstPlace) {
  OpenIsland();
  Click("InviteBtn");
  Wait(0.6f);
  ASSERT_TRUE(UICtrlDragonNestInvite::UICtrl());
  const auto isRefused = [](const auto& robot) {
    return robot->inviteStatus == int(RobotInviteStatus::Rejected);
  };
  // A refusal changes the status of one robot and leaves the list open without giving a place.
  Click("RefuseFriend_btn");
  Wait(1);
  EXPECT_EQ(std::ranges::count_if(data.PlayerDatas.List(), isRefused), 1);
  EXPECT_TRUE(data.SlotInfos.IsEmpty());
  // Consent closes the list and fills place 1. The slot and the robot are tied by user_id, through
  // which the status is read below.
  Click("AgreeFriend_btn");
  Wait(1);
  EXPECT_FALSE(UICtrlDragonNestInvite::UICtrl());
  ASSERT_TRUE(data.GetSlotInfo(1));
  EXPECT_EQ(data.GetPlayerData(data.GetSlotInfo(1)->user_id)->inviteStatus, int(RobotInviteStatus::Accepted));
  EXPECT_TRUE(IsShown("BackBtn")) << "the boss can be fought";
}

TEST_F(DragonNestIslandTest, TheListIsSearchedInAnyLetters) {
  // A known name gives the search one certain match among the robots, though this robot need not
  // be among those on display.
  data.PlayerDatas[0].basicInfo->userName = "Anna Karenina";
  OpenIsland();
  Click("InviteBtn");
  Wait(0.6f);
  auto& input = *Find("SearchView")->Get<engine::InputField>();
  input.text = "KAREN";
  Wait(0.1f);
  // Both outcomes are right: one row without the empty text if the renamed robot is on display, or
  // no row with the text if it isn't. Both together, or neither, would be wrong.
  const bool asks = UICtrlDragonNestInvite::UICtrl()->List().ItemDataCount() == 1;
  EXPECT_NE(asks, IsShown("EmptyText")) << "there is nobody else of this name";
  // Without a search text the list must be as long as the robots on display again.
  input.text = "";
  Wait(0.1f);
  EXPECT_EQ(UICtrlDragonNestInvite::UICtrl()->List().ItemDataCount(),
            int(nest.Robots().GetDisplayRobotList().size()));
}

TEST_F(DragonNestIslandTest, TheFirstWayThereLeadsThroughTheStory) {
  UICtrlDragonNestStart::OpenUI();
  Wait(0.6f);
  Click("Start_Button");
  Wait(1);
  ASSERT_TRUE(UICtrlDragonNestAnimation::UICtrl());
  // Pressed at once, the button does nothing; two seconds later the same button skips the story
  // and leads to the island.
  Click("BackBtn");
  EXPECT_TRUE(UICtrlDragonNestAnimation::UICtrl()) << "it has only begun";
  Wait(2);
  Click("BackBtn");
  Wait(1);
  EXPECT_TRUE(UICtrlDragonNestMain::UICtrl());
  PressBack();
  Wait(1);
  // The same entry now has to pass the story by, because it has been seen.
  UICtrlDragonNestAnimation::OpenIslandOrStory("icon");
  Wait(1);
  EXPECT_FALSE(UICtrlDragonNestAnimation::UICtrl()) << "once is enough";
}

}  // namespace
