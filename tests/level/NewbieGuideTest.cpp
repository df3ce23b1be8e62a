// The first levels lead a new player.
#include <gmock/gmock.h>

#include "level/guides/NewbieGuideManager.h"
#include "level/guides/UICtrlNewGuide.h"
#include "support/LevelWindows.h"

namespace {

using namespace level;

struct NewbieGuideTest : tests::LevelWindows {
  struct : player::PlayedLevel {
    int level = 1;
    int OpenLevel() override { return level; }
    int RealLevel() override { return level; }
  } at;
  NewbieGuideTest() {
    player::PlayedLevel::SetCurrent(&at);
    config::GameTable::NewbieGuideTableAsset.Load(
        config::EncodeContent("levels/NewbieGuideTable.json",
                              tests::ReadContent("levels/NewbieGuideTable.json"))
            .bytes);
  }
  ~NewbieGuideTest() override { player::PlayedLevel::SetCurrent(nullptr); }
  void BeginLevel(int number) {
    at.level = number;
    const std::string file = "levels/00000" + std::to_string(number) + ".txt";
    level.SetLevel(MakeLevel(config::ParseLevel(tests::ReadContent(file)), number));
    LevelWindows::BeginLevel();
    Wait(0.5f);
  }
  bool MayMove(int fromRow, int fromColumn, int toRow, int toColumn) {
    return NewbieGuideManager::Instance().MayMove(*level.Map().GetTiled(fromRow, fromColumn),
                                                  level.Map().GetTiled(toRow, toColumn));
  }
};

TEST_F(NewbieGuideTest, LetsOnlyTheShownSwipeThrough) {
  BeginLevel(1);
  ASSERT_NE(UICtrlNewGuide::UICtrl(), nullptr);
  EXPECT_TRUE(MayMove(2, 3, 1, 3));
  EXPECT_TRUE(MayMove(1, 3, 2, 3));
  EXPECT_FALSE(MayMove(2, 3, 2, 2));
  EXPECT_FALSE(MayMove(0, 0, 0, 1));

  level.OnBeginDrag(2, 3, board::Direction::Up);
  Step(2);
  EXPECT_EQ(UICtrlNewGuide::UICtrl(), nullptr);
  ASSERT_TRUE(RunUntilShown("TapAny_obj"));  // what is to be collected
  Click("ContinueBtn");
  EXPECT_EQ(UICtrlNewGuide::UICtrl(), nullptr);
  EXPECT_THAT(user.NewGuid.Get(), testing::ElementsAre(1));
  EXPECT_TRUE(MayMove(0, 0, 0, 1));
}

TEST_F(NewbieGuideTest, ShowsTheRocketWhereItWasMade) {
  BeginLevel(4);
  level.OnBeginDrag(2, 3, board::Direction::Down);
  ASSERT_TRUE(engine::Loop::RunUntil([] { return !UICtrlNewGuide::UICtrl(); }, 100));
  ASSERT_TRUE(engine::Loop::RunUntil([] { return UICtrlNewGuide::UICtrl() != nullptr; }, 6000));
  const board::Tiled& rocket = *level.Map().GetTiled(3, 3);
  EXPECT_TRUE(NewbieGuideManager::Instance().MayMove(rocket, nullptr));
  EXPECT_FALSE(NewbieGuideManager::Instance().MayMove(rocket, rocket.Neighbor(board::Direction::Up)));

  level.OnDoubleClick(3, 3);
  ASSERT_TRUE(engine::Loop::RunUntil([] { return !NewbieGuideManager::Instance().IsGuiding(); }, 6000));
  EXPECT_THAT(user.NewGuid.Get(), testing::ElementsAre(4));
}

TEST_F(NewbieGuideTest, ASkippedGuideDoesntComeBack) {
  BeginLevel(1);
  Click("SkipBtn_Btn");
  EXPECT_FALSE(NewbieGuideManager::Instance().IsGuiding());
  NewbieGuideManager::Instance().OnLevelShown();
  EXPECT_FALSE(NewbieGuideManager::Instance().IsGuiding());
}

}  // namespace
