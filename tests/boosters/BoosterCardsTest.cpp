// Boosters on the card before a level, and the guides that introduce them.
#include "boosters/BoostUseManager.h"
#include "engine/ui/Canvas.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "rewards/BackpackManager.h"
#include "shop/wares/ShopManager.h"
#include "support/LevelWindows.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/UICtrlCommonGuide.h"

namespace {

using namespace boosters;
using rewards::BackpackManager;

struct BoosterCardsTest : tests::LevelWindows {
  // The guide is reached through static functions and could outlast the test, so it is closed and
  // forgotten here.
  ~BoosterCardsTest() override {
    ui::CommonGuideHelper::TryCloseGuide();
    ui::CommonGuideHelper::ClearGuide();
  }
  void SetUpPlayer(int level) {
    user.MaxLevel = level;
    BackpackManager::Instance().Init();
    // The parameter hides the fixture's member of the same name, hence this->level. The level::
    // before MakeLevel still finds the namespace, because a name before :: isn't looked up as a
    // variable.
    this->level.SetLevel(level::MakeLevel(config::ParseLevel(tests::kSmallLevel), level));
  }
  static int Count(int id) { return BackpackManager::Instance().GetBackpackItemCount(id); }
};

TEST_F(BoosterCardsTest, ATapChoosesAndPutsBack) {
  SetUpPlayer(12);
  BackpackManager::Instance().UnlockAndAddItem(BoostProductId::FirecrackerAndBomb, 2, "test");
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("Bomb");
  EXPECT_EQ(user.SelectedBoostList, std::vector{BoostProductId::FirecrackerAndBomb});
  Click("Bomb");
  EXPECT_TRUE(user.SelectedBoostList.empty());
  // Choosing only marks the booster; none is taken from the backpack.
  EXPECT_EQ(Count(BoostProductId::FirecrackerAndBomb), 2);
}

TEST_F(BoosterCardsTest, ABoughtOneIsChosen) {
  SetUpPlayer(12);
  user.Gems = 500;
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("SameColor");
  Wait(0.6f);
  Click("PurchaseBtn");
  Wait(1);
  // The booster costs 400 of the 500. Closing the card drops the choice but not the purchase, so
  // one stays in the backpack.
  EXPECT_EQ(user.Gems, 100);
  EXPECT_EQ(user.SelectedBoostList, std::vector{BoostProductId::SameColor});
  Click("CloseBtn_btn");
  Wait(0.5f);
  EXPECT_TRUE(user.SelectedBoostList.empty());
  EXPECT_EQ(Count(BoostProductId::SameColor), 1);
}

TEST_F(BoosterCardsTest, OneThatCameWithCoinsIsChosenAndNotSoldAgain) {
  SetUpPlayer(12);
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("SameColor");
  Wait(0.6f);
  // Arrives while the window that sells it is open: the offer has to go, or he would pay for what
  // he already has.
  BackpackManager::Instance().UnlockAndAddItem(BoostProductId::SameColor, 1, "shop");
  Wait(1);
  EXPECT_FALSE(IsShown("PurchaseBtn"));
  EXPECT_EQ(user.SelectedBoostList, std::vector{BoostProductId::SameColor});
}

// As reports call the shop that opens instead.
TEST_F(BoosterCardsTest, AShopKnowsForWhichBoosterItOpens) {
  const auto from = [] { return shop::ShopManager::GetPurchaseFrom(shop::PurchaseFrom::BoostItemPurchase); };
  SetUpPlayer(12);
  // Below the price of 400, so the purchase button leads to the shop. The same question gets
  // another answer once the card before the level is open, and yet another after the tap.
  user.Gems = 100;
  EXPECT_EQ(from(), "ingame_booster_coin");
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("SameColor");
  Wait(0.6f);
  EXPECT_EQ(from(), "front_booster_coin");
  Click("PurchaseBtn");
  EXPECT_TRUE(from().ends_with("_click")) << from();
}

// A bomb for a day and colour bombs without end; the card stays open until their time is over.
TEST_F(BoosterCardsTest, WhatRunsOutMeanwhileIsNotPlayedWith) {
  constexpr int kBombForADay = 22, kColorBombsForAWhile = 12;
  SetUpPlayer(12);
  const core::StoppedClock today(core::DateTime(2026, 3, 10, 12));
  for (int id : {kBombForADay, kColorBombsForAWhile})
    BackpackManager::Instance().UnlockAndAddItem(id, 1, "test");
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("Bomb");
  EXPECT_EQ(user.SelectedBoostList, std::vector{kBombForADay});
  EXPECT_TRUE(IsShown("BoostLimted_obj"));
  // A second clock, a full day ahead, takes over while the card is open. The bomb has run out by
  // then and has to leave the choice and the backpack, and its mark the card, without a tap.
  const core::StoppedClock tomorrow(core::DateTime(2026, 3, 11, 12));
  Wait(0.1f);
  EXPECT_TRUE(user.SelectedBoostList.empty());
  EXPECT_FALSE(IsShown("BoostLimted_obj"));
  EXPECT_EQ(Count(kBombForADay), 0);
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  EXPECT_TRUE(user.SelectedBoostList.empty());
}

TEST_F(BoosterCardsTest, TheirLevelBringsThem) {
  SetUpPlayer(9);
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Step(2);
  // Taps up to thirty times, a tenth of a second apart, until the guide appears. Way is still
  // empty afterwards, so none of those taps has started the level.
  for (int tap = 0; tap < 30 && !ui::UICtrlCommonGuide::UICtrl(); ++tap) {
    Click("NormalBtn");
    Wait(0.1f);
  }
  EXPECT_EQ(Way(), "") << "they are explained first, however quickly he taps";
  EXPECT_TRUE(ui::UICtrlCommonGuide::UICtrl());
  for (int id : {1, 2, 3}) EXPECT_EQ(Count(id), 3);
  Click("Line");  // the guide lets it through
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  EXPECT_EQ(user.SelectedBoostList, std::vector{BoostProductId::Rockets});
}

// Got for a quarter of an hour by somebody who hasn't reached them: all of them open, with a gift of each.
TEST_F(BoosterCardsTest, OneThatWasGotBeforeItsLevelOpensAll) {
  constexpr int kUnlimitedColorBomb = 12;
  SetUpPlayer(5);
  BackpackManager::Instance().UnlockAndAddItem(kUnlimitedColorBomb, 1, "test");
  level::UICtrlGameFailed::OpenUI();
  Wait(0.4f);
  // The gift isn't there yet after 0.4 seconds; it comes during the next three, and without a
  // guide this time.
  EXPECT_EQ(Count(BoostProductId::Rockets), 0);
  Wait(3);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
  for (int id : {1, 2, 3}) EXPECT_EQ(Count(id), 3);
  Click("Line");
  EXPECT_EQ(user.SelectedBoostList, std::vector{BoostProductId::Rockets});
}

// The hammer opens on level 7: taken up and used where the guide points, for nothing; or the guide is skipped.
TEST_F(BoosterCardsTest, TheHammerIsIntroducedAndFree) {
  for (bool isSkipped : {false, true}) {
    SCOPED_TRACE(isSkipped);
    SetUpPlayer(7);
    // A copy: changing isLocked reaches the player's data only through SetItem. With no gems left,
    // the hammer can't have been paid for.
    rewards::BackpackItem item =
        *BackpackManager::Instance().GetDBBackpackItemById(BoostProductId::HammerMallet);
    item.isLocked = true;
    user.SetItem(item);
    user.Gems = 0;
    ASSERT_TRUE(level.PrepareGame(1));
    level.SetStage(std::make_unique<level::ScreenStage>());
    level::UICtrlGame::OpenUI();
    level.PlayGame();
    Wait(4);
    ASSERT_TRUE(ui::CommonGuideHelper::IsGuiding());
    if (isSkipped) {
      Click("SkipBtn");
    } else {
      Click("Hammer");
      Wait(0.5f);
      EXPECT_TRUE(ui::CommonGuideHelper::IsGuiding());
      // Taking up the hammer doesn't end the guide: its dialog has to be tapped as well before a
      // cell is hit.
      const auto& guide = *ui::UICtrlCommonGuide::UICtrl()->View();
      TapAt(engine::Canvas::MiddleOnScreen(guide.DialogGroupRect->GetNode()));
      Wait(0.5f);
      EXPECT_TRUE(BoostUseManager::Instance().IsUseBoost());
      BoostUseManager::Instance().UseAt(
          level.Map().GetTiled(level.Map().BoardTopRow(), level.Map().BoardLeftCol()));
      Wait(4);
    }
    EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
    EXPECT_FALSE(BoostUseManager::Instance().IsUseBoost());
    EXPECT_FALSE(BackpackManager::Instance().GetDBBackpackItemById(BoostProductId::HammerMallet)->isLocked);
    // The hammer's hit may already win this small level, so both endings count.
    EXPECT_TRUE(level.IsReady() || level.State == board::CurLevelState::Win);
    // Leaves the game and closes its window, so that the second round can start the level from the
    // beginning.
    level.OnQuit(false);
    level::UICtrlGame::CloseUI();
  }
}

}  // namespace
