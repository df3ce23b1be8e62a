// The first levels lead a new player.
#include <gmock/gmock.h>

#include "level/guides/NewbieGuideManager.h"
#include "level/guides/UICtrlNewGuide.h"
#include "support/LevelWindows.h"

namespace {

using namespace level;

struct NewbieGuideTest : tests::LevelWindows {
  struct : player::PlayerServices {
    int OpenLevel() override { return 1; }
    int RealLevel() override { return 1; }
  } first;
  NewbieGuideTest() {
    player::PlayerServices::SetCurrent(&first);
    config::GameTable::NewbieGuideTableAsset.Load(
        config::EncodeContent("levels/NewbieGuideTable.json",
                              tests::ReadContent("levels/NewbieGuideTable.json"))
            .bytes);
    level.SetLevel(MakeLevel(config::ParseLevel(tests::ReadContent("levels/000001.txt")), 1));
  }
  ~NewbieGuideTest() override { player::PlayerServices::SetCurrent(nullptr); }
  bool MayMove(int fromRow, int fromColumn, int toRow, int toColumn) {
    return NewbieGuideManager::Instance().MayMove(*level.Map().GetTiled(fromRow, fromColumn),
                                                  level.Map().GetTiled(toRow, toColumn));
  }
};

TEST_F(NewbieGuideTest, LetsOnlyTheShownSwipeThrough) {
  BeginLevel();
  Wait(0.5f);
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

TEST_F(NewbieGuideTest, ASkippedGuideDoesntComeBack) {
  BeginLevel();
  Wait(0.5f);
  Click("SkipBtn_Btn");
  EXPECT_FALSE(NewbieGuideManager::Instance().IsGuiding());
  NewbieGuideManager::Instance().OnLevelShown();
  EXPECT_FALSE(NewbieGuideManager::Instance().IsGuiding());
}

}  // namespace
