// The screen over the board, and what the level waits for there.
#include "board/BoardEvents.h"
#include "board/TiledMap.h"
#include "config/level/LevelSource.h"
#include "engine/loop/Loop.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/ScreenStage.h"
#include "level/windows/UICtrlGame.h"
#include "level/windows/UICtrlGameLite.h"
#include "level/windows/UICtrlSkipComplete.h"
#include "support/BoardGame.h"
#include "support/Windows.h"

namespace {

using namespace level;
using app::EventDispatcher;
using board::LevelPlayState;

constexpr int kRed = 8, kGreen = 9, kBlue = 10;  // block ids

struct ScreenTest : tests::Windows {
  LevelManager& level = LevelManager::Instance();

  ScreenTest() {
    tests::LoadBoardTables();
    engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) { LevelManager::OnFixedUpdate(); }});
    level.SetStage(std::make_unique<ScreenStage>());
  }
  ~ScreenTest() override {
    level.OnQuit(false);
    level.SetStage(nullptr);
  }
  // Up to the moment when the targets are shown.
  void Begin(std::string_view targets) {
    level.SetLevel(MakeLevel(config::ParseLevel("moves 9\n" + std::string(targets) +
                                                "colors red green blue yellow\nboard\n"
                                                ". . . . .\n. . . . .\n. . . . .\n. . . . .\n. . . . .\n")));
    ASSERT_TRUE(level.PrepareGame(3));
    UICtrlGame::OpenUI();
    level.PlayGame();
  }
  std::string Slots() {  // what each target shows; "done" for a tick
    std::string all;
    for (auto* view : Find("TargetList")->AllInChildren<UIViewTarget>()) {
      all += view->check->IsActive() ? "done " : *view->targetNum->text + " ";
    }
    return all;
  }
};

TEST_F(ScreenTest, TheLevelBeginsOnceItsTargetsWereSeen) {
  Begin("target red 5\ntarget green 2\n");
  EXPECT_EQ(level.GameState(), LevelPlayState::enFlyAnim);
  Wait(0.5f);
  EXPECT_EQ(level.GameState(), LevelPlayState::enFlyAnim);
  Wait(1);
  EXPECT_EQ(level.GameState(), LevelPlayState::enPlay);
  EXPECT_EQ(TextOf("LimitRoot_trans"), "9");
  EXPECT_EQ(Slots(), "5 2 ");

  // Told again, as after moves that were added: the level doesn't begin anew.
  level.OnSwitchPlayState(LevelPlayState::enNone);
  EventDispatcher::Notify(event::OnTargetTipsHasDone);
  EXPECT_EQ(level.GameState(), LevelPlayState::enNone);
}

TEST_F(ScreenTest, TargetsCountDownToATick) {
  Begin("target red 5\ntarget green 2\n");
  Wait(1.5f);
  auto collect = [](int id, int count) {
    EventDispatcher::Notify(board::event::TargetCountChange, id, count, true);
  };
  collect(kRed, 3);
  collect(kBlue, 1);  // nobody asked for it
  EXPECT_EQ(Slots(), "2 2 ");
  collect(kGreen, 4);
  EXPECT_EQ(Slots(), "2 done ");
}

TEST_F(ScreenTest, MovesArriveInFiveParts) {
  struct Case {
    int count;
    std::vector<int> seen;
  };
  for (const Case& c : {Case{12, {11, 13, 15, 17, 21}}, Case{3, {12}}}) {
    SCOPED_TRACE(c.count);
    Begin("target red 5\n");
    Wait(1.5f);
    EventDispatcher::Notify(event::OnGettedAddFiveRevard, c.count, true);
    std::vector<int> seen;
    for (int i = 0, last = 9; i < 100; ++i) {
      Step();
      if (std::exchange(last, level.CurrentLevelLimit()) != last) seen.push_back(last);
    }
    EXPECT_EQ(seen, c.seen);
    EXPECT_EQ(level.CurUseStep(), 0);  // none of them counts as used
    UICtrlGame::CloseUI();
  }
}

TEST_F(ScreenTest, TwoTapsSkipTheBonusOnce) {
  Begin("target red 5\n");
  Wait(1.5f);
  UICtrlSkipComplete::OpenUI();
  Wait(0.6f);
  Click("skipButton");
  EXPECT_EQ(level.GameState(), LevelPlayState::enSkipComplete);
  level.OnSwitchPlayState(LevelPlayState::enNone);
  if (IsShown("skipButton")) Click("skipButton");
  EXPECT_EQ(level.GameState(), LevelPlayState::enNone);
  Wait(1);
  EXPECT_EQ(UICtrlSkipComplete::UICtrl(), nullptr);
}

TEST_F(ScreenTest, TheWayBackWaitsForTheBoard) {
  Begin("target red 5\n");
  Wait(1.5f);
  auto* lite = ui::GUIManager::Instance().OpenUI<UICtrlGameLite>();
  ASSERT_TRUE(lite);
  EXPECT_EQ(TextOf("targetNum"), "0/5");
  const auto canGoBack = [&] { return *lite->View()->BackButton->interactable; };
  EXPECT_TRUE(canGoBack());
  lite->SetBoardStable(false);
  EXPECT_FALSE(canGoBack());
  lite->SetBoardStable(true);

  engine::Vec3 seen, hidden;
  EXPECT_TRUE(UICtrlGameLite::TryGetCurrentTargetPos(kRed, seen));
  lite->Hide();
  Wait(0.5f);
  EXPECT_FALSE(canGoBack());
  EXPECT_TRUE(UICtrlGameLite::TryGetCurrentTargetPos(kRed, hidden));
  EXPECT_NEAR(seen.y, hidden.y, 0.01f);
  EXPECT_FALSE(UICtrlGameLite::TryGetCurrentTargetPos(kGreen, hidden));
}

}  // namespace
