// The wheel of the nest: what a turn brings is the player's, however soon he leaves, and each gift is paid once.
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "events/nest/UICtrlDragonNestWheel.h"
#include "support/Content.h"
#include "support/ReportsOf.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/guides/CommonGuideHelper.h"

namespace {

using namespace events;
using Result = DragonNestWheelSlotType;

// Opens the wheel's window for one boss shared with one partner, presses its buttons and lets time
// pass. The model books a turn when the button is pressed, while the window shows it only once the
// wheel has landed. So the tests compare data and slot with the texts and objects on the screen at
// chosen moments. Deal fixes the coming results, and the guide step decides whether a lesson
// appears.
struct DragonNestWheelTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  DragonNestData& data = DragonNestData::Instance();
  // Borrowed from data.SlotInfos. Score is the player's own part, LastTotalScore the total the
  // window has already shown.
  DragonSlotInfo* slot = nullptr;

  DragonNestWheelTest()
      : TimedEvents({"DragonNestBossTable", "DragonNestBoxRewardTable", "DragonNestWheelSlotWeightTable",
                     "DragonNestWheelStrikeSlotWeightTable"}) {
    user().MaxLevel = 60;
    user().FixAppTime(core::DateTime(2024, 1, 17, 12));  // a Wednesday
    Begin();
    // At this step no lesson opens by itself. Tests about lessons set an earlier one before they
    // open the window.
    data.GuideStep = DragonNestMgr::GUIDE_STEP_STOP_AUTO;
    data.SpinCount = 5;
    data.CoinNum = 3;
    slot = &data.SlotInfos.Add();
    slot->SlotID = slot->BossID = 1;
    slot->user_id = "P1";
    // The group carries the same partner as the slot, and the partner's points are read from its
    // progress.
    data.GroupsDatas.Add().invite_user_id = "P1";
  }
  // The next turns with one token bring these.
  void Deal(std::initializer_list<Result> results) {
    data.LowResultPool.Clear();
    for (const Result result : results) data.LowResultPool.Add(int(result));
  }
  static void Open() {
    UICtrlDragonNestWheel::OpenUI(1);
    Wait(1);
  }
  static void Leave() {
    PressBack();
    Wait(1);
    EXPECT_FALSE(UICtrlDragonNestWheel::UICtrl()) << "it can always be left";
  }
  static void HoldSpin(float seconds) {
    engine::Node& button = *Find("SpinBtn");
    // Input arrives in screen coordinates, so the button's place is converted through its canvas.
    const engine::Vec2 at = button.GetInParent<engine::Canvas>()->WorldToScreen(button.Position());
    engine::Input::Feed({.kind = engine::WindowEvent::Kind::PointerDown, .position = at, .pointer = 0});
    Wait(seconds);
    engine::Input::Feed({.kind = engine::WindowEvent::Kind::PointerUp, .position = at, .pointer = 0});
    // Two more steps let the release be handled before anything is checked.
    Step(2);
  }
};

TEST_F(DragonNestWheelTest, PointsAreThePlayersAtOnceAndHitTheBossLater) {
  Deal({Result::Score_50});
  Open();
  Click("SpinBtn");
  EXPECT_EQ(data.CoinNum, 2);
  EXPECT_EQ(slot->Score, 50);
  EXPECT_EQ(TextOf("ScoreText"), "0") << "the wheel turns";
  // Pressed while the wheel still turns: it must neither cost a second token nor start another
  // turn.
  Click("SpinBtn");
  EXPECT_EQ(data.CoinNum, 2) << "one turn after the other";
  Wait(6);
  EXPECT_EQ(TextOf("ScoreText"), "50");
  Leave();
}

// At any moment, whatever the wheel is about to bring.
TEST_F(DragonNestWheelTest, NothingIsLostOrHadTwiceByLeavingEarly) {
  const int coins = user().Gems;
  // From just after the press to some seconds later, so the window is left in different phases of
  // a turn.
  for (const float moment : {0.1f, 1.5f, 2.8f, 3.3f, 4.2f}) {
    for (const Result result : {Result::Score_100, Result::Free, Result::Strike}) {
      SCOPED_TRACE(testing::Message() << int(result) << " after " << moment);
      data.CoinNum = 1;
      data.RemainFreeCount = 0;
      data.CurSpinIsStrike = false;
      // 50 points below the first stage: Score_100 passes it and earns the gift, while Free and
      // Strike bring no points and so no gems. LastTotalScore is equal, so nothing older is
      // waiting to be shown.
      slot->Score = slot->LastTotalScore = slot->Boss()->StageScore[0] - 50;
      slot->GetStageRewards.Clear();
      const int before = user().Gems, earned = data.NewUserInfo->TotalEarnedTokens;
      const tests::ReportsOf turns("SkyIsland_Spin_Result");
      Deal({result});
      Open();
      Click("SpinBtn");
      Wait(moment);
      Leave();
      // The only token was spent, which leaves 0 plus whatever tokens the stage's gift has
      // brought.
      EXPECT_EQ(data.CoinNum, data.NewUserInfo->TotalEarnedTokens - earned) << "but what the gift holds";
      EXPECT_EQ(data.RemainFreeCount, result == Result::Free ? 3 : 0);
      EXPECT_EQ(data.CurSpinIsStrike, result == Result::Strike);
      Open();
      // The gift that leaving cut short is made up for after the window opens again, so it needs a
      // moment.
      Wait(3);
      EXPECT_EQ(IsShown("FreeSpinBtnBgObj"), result == Result::Free);
      EXPECT_EQ(IsShown("StrikeWheelBgObj"), result == Result::Strike);
      EXPECT_EQ(user().Gems - before, result == Result::Score_100 ? 100 : 0) << "the gift of the first stage";
      EXPECT_EQ(turns.told.size(), result == Result::Score_100 ? 1u : 0u);
      Leave();
    }
  }
  // Five moments with one Score_100 each, at 100 gems: 500. Anything paid twice along the way
  // would show here too.
  EXPECT_EQ(user().Gems, coins + 500);
}

TEST_F(DragonNestWheelTest, AStrikeIsTheNextTurnAndCostsNothing) {
  Deal({Result::Strike});
  Open();
  Click("SpinBtn");
  EXPECT_FALSE(IsShown("StrikeWheelBgObj")) << "not before the wheel has landed";
  Wait(7);
  ASSERT_TRUE(IsShown("StrikeWheelBgObj"));
  Click("SpinBtn");
  EXPECT_EQ(data.CoinNum, 2);
  // The exact strike is drawn, so only its least value of 80 is certain.
  EXPECT_GE(slot->Score, 80);
  Wait(7);
  EXPECT_TRUE(IsShown("NormalWheelBgObj"));
}

TEST_F(DragonNestWheelTest, HeldDownItTurnsUntilTheTokensAreGone) {
  Deal({Result::Score_50, Result::Score_20, Result::Score_50});
  const tests::ReportsOf turns("SkyIsland_Spin_Result");
  Open();
  // Held long enough to switch to turning by itself, which goes on after the release.
  HoldSpin(1.2f);
  EXPECT_TRUE(IsShown("YellowSpinBtnBgObj"));
  Wait(20);
  EXPECT_EQ(data.CoinNum, 0);
  // Three tokens pay for three turns: 50 + 20 + 50 = 120.
  EXPECT_EQ(slot->Score, 120);
  EXPECT_TRUE(IsShown("GreenSpinBtnBgObj")) << "it has stopped by itself";
  EXPECT_EQ(turns.told.size(), 3u);
  Leave();
}

TEST_F(DragonNestWheelTest, WhatATurnCostsIsNeverMoreThanIsLeft) {
  data.CoinNum = 8;
  slot->GetStageRewards.Add(0);  // the first gift would bring some
  Deal({Result::Score_50});
  Open();
  Click("MultiChangeBtn");
  ASSERT_EQ(TextOf("MultiChangeCountText"), "x5");
  Click("SpinBtn");
  Wait(7);
  // 8 - 5 = 3 tokens no longer pay for x5, so the stake falls back to x1 by itself.
  EXPECT_EQ(data.CoinNum, 3);
  EXPECT_EQ(TextOf("MultiChangeCountText"), "x1");
}

TEST_F(DragonNestWheelTest, ABeatenBossLeadsBackToTheIsland) {
  // 50 short of the Hp, so one Score_50 beats the boss exactly. The first two stages count as
  // taken, which leaves the third as the only gift.
  slot->Score = slot->LastTotalScore = slot->Boss()->Hp - 50;
  slot->GetStageRewards.Add(0);
  slot->GetStageRewards.Add(1);
  Deal({Result::Score_50});
  const tests::ReportsOf turns("SkyIsland_Spin_Result");
  Open();
  Click("SpinBtn");
  Wait(12);
  EXPECT_EQ(slot->GetStageRewards.Count(), 3);
  ASSERT_EQ(turns.told.size(), 1);
  EXPECT_EQ(turns.told[0].at("boss_stage"), "3");
  EXPECT_FALSE(UICtrlDragonNestWheel::UICtrl());
  Open();
  Click("SpinBtn");
  EXPECT_EQ(data.CoinNum, 2) << "he is beaten";
  Wait(4);  // until the message has gone
  Leave();
}

TEST_F(DragonNestWheelTest, ALessonEndsWithTheBoss) {
  data.GuideStep = DragonNestMgr::GUIDE_STEP_ENTER_BOSS;
  slot->GetStageRewards.Add(0);
  slot->GetStageRewards.Add(1);
  // The partner alone has reached the Hp, so the boss falls without a turn, while the lesson is
  // already open. The lesson must close together with the window.
  data.GetGroup("P1")->progress = slot->Boss()->Hp;  // his partner has beaten him
  Open();
  Wait(1.5f);
  ASSERT_TRUE(ui::CommonGuideHelper::IsGuiding());
  Wait(12);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  EXPECT_FALSE(UICtrlDragonNestWheel::UICtrl());
}

TEST_F(DragonNestWheelTest, AHandPointsAtAHigherStakeOnceHeCanPayIt) {
  slot->GetStageRewards.Add(0);
  slot->GetStageRewards.Add(1);
  Open();
  for (int turn = 0; turn < 20; ++turn) {
    data.CoinNum = 4;
    // Set back each round, or twenty turns of 50 would reach stages or beat the boss. With 4
    // tokens the hand must stay away however often he turns; the fifth token, which pays for x5,
    // brings it out.
    slot->Score = slot->LastTotalScore = 0;
    Deal({Result::Score_50});
    Click("SpinBtn");
    Wait(5);
  }
  EXPECT_FALSE(IsShown("GuideHand"));
  data.CoinNum = 5;
  Wait(0.5f);
  EXPECT_TRUE(IsShown("GuideHand"));
  Leave();
}

TEST_F(DragonNestWheelTest, WhatThePartnerHasReachedIsPaidToo) {
  const int coins = user().Gems;
  const int progress = slot->Boss()->StageScore[0] + 40;
  data.GetGroup("P1")->progress = progress;
  Open();
  // Not yet paid when the window has just opened. The gift of the first stage follows once the
  // partner's points have been shown.
  EXPECT_EQ(user().Gems, coins);
  Wait(4);
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_EQ(slot->LastTotalScore, progress);
}

TEST_F(DragonNestWheelTest, ItsGuideIsDoneWithTheFirstTurnAndAHandRemindsWhoForgets) {
  data.GuideStep = DragonNestMgr::GUIDE_STEP_ENTER_BOSS;
  Deal({Result::Score_50});
  Open();
  Wait(1.5f);
  ASSERT_TRUE(ui::CommonGuideHelper::IsType(ui::EnGuideType::enDragonNestBossSpin));
  Click("SpinBtn");
  EXPECT_EQ(data.CoinNum, 2);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  data.GuideStep = DragonNestMgr::GUIDE_STEP_STOP_AUTO;
  data.CoinNum = 50;
  // After 6 seconds without a turn there is no hand, after 18 there is. Pressing any of the
  // wheel's buttons, here the one for the stake, hides it.
  Wait(6);
  EXPECT_FALSE(IsShown("GuideHand"));
  Wait(12);
  EXPECT_TRUE(IsShown("GuideHand"));
  Click("MultiChangeBtn");
  EXPECT_FALSE(IsShown("GuideHand"));
  Leave();
}

TEST_F(DragonNestWheelTest, WhoLearnsToHoldTheButtonLearnsToStopItToo) {
  using enum ui::EnGuideType;
  data.GuideStep = DragonNestMgr::GUIDE_STEP_BOSS_SPIN;
  data.CoinNum = 60;
  Open();
  Wait(1.5f);
  ASSERT_TRUE(ui::CommonGuideHelper::IsType(enDragonNestLongPress));
  HoldSpin(1.2f);
  EXPECT_TRUE(IsShown("YellowSpinBtnBgObj"));
  Wait(1.2f);
  ASSERT_TRUE(ui::CommonGuideHelper::IsType(enDragonNestStopAuto));
  // While the wheel turns by itself, the same button stops it. That also ends the lesson.
  Click("SpinBtn");
  EXPECT_TRUE(IsShown("GreenSpinBtnBgObj"));
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  Leave();
}

TEST_F(DragonNestWheelTest, WhoTurnsItAgainAtOnceStillLearnsToStakeMoreAndToHold) {
  using enum ui::EnGuideType;
  ui::CommonGuideHelper::ClearGuide();  // he looks around first
  data.GuideStep = DragonNestMgr::GUIDE_STEP_BOSS_SPIN;
  data.CoinNum = 20;
  Deal({Result::Score_50, Result::Score_50});
  Open();
  Click("SpinBtn");
  Wait(1);
  // Goes step by step up to the first moment the lesson is there, so the next press falls right
  // into it.
  for (int step = 0; step < 600 && !ui::CommonGuideHelper::IsGuiding(); ++step) Step();
  ASSERT_TRUE(ui::CommonGuideHelper::IsType(enDragonNestBossMultiChange));
  // This press turns the wheel instead of changing the stake. The lesson counts as not yet given,
  // so it comes again after the turn, and only then does the guide step move on.
  Click("SpinBtn");
  EXPECT_EQ(data.GuideStep, DragonNestMgr::GUIDE_STEP_BOSS_SPIN);
  Wait(8);
  EXPECT_TRUE(IsShown("ContentText"));
  EXPECT_EQ(data.GuideStep, DragonNestMgr::GUIDE_STEP_BOSS_MULTI_CHANGE);
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  Leave();

  ui::CommonGuideHelper::ClearGuide();
  data.CoinNum = 60;
  Open();
  Wait(0.5f);
  ASSERT_TRUE(ui::CommonGuideHelper::IsType(enDragonNestLongPress));
  Click("SpinBtn");
  EXPECT_EQ(data.GuideStep, DragonNestMgr::GUIDE_STEP_BOSS_MULTI_CHANGE) << "he has only tapped";
  Leave();
}

TEST_F(DragonNestWheelTest, WhoHasNoFiveTokensLeftIsntToldToStakeMore) {
  data.GuideStep = DragonNestMgr::GUIDE_STEP_BOSS_SPIN;
  data.CoinNum = 5;
  Deal({Result::Score_50});
  Open();
  Click("SpinBtn");
  Wait(8);
  // One token was spent, and 4 don't pay for x5, so the lesson about the stake would point at
  // something he can't do.
  ASSERT_EQ(data.CoinNum, 4);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  Leave();
}

}  // namespace
