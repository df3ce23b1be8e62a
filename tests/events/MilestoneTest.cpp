// The milestone track, as it is when the experiment that brings it is on.
#include "events/milestone/MilestoneBanner.h"
#include "events/milestone/MilestoneManager.h"

#include "app/AppEvents.h"
#include "engine/content/Content.h"
#include "events/milestone/MilestoneWindows.h"
#include "support/MissingPictures.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;

// Leads a player along a short track of three prizes, from passed levels through the reward
// windows to the track's end. The constructor puts the table and the switch in place before Init,
// which needs both. The switch, the data and the pop-up queue outlive a test, so the destructor
// sets them back for whatever runs next.
struct MilestoneTest : tests::PlayerData, tests::Windows {
  MilestoneManager& track = MilestoneManager::Instance();
  MilestoneData& data = MilestoneData::Instance();

  MilestoneTest() {
    MilestoneTable table;
    // Prizes are due at levels 2, 4 and 6, and each opens with a single tap.
    for (int i = 1; i <= 3; ++i)
      table.Add(
          {.id = i, .milestone_level = 2 * i, .chest_level = i, .click_count = 1, .reward_id = 5400 + i});
    config::GameTable::MilestoneTableAsset = std::move(table);
    tests::LoadTables({"AutoPopTable"});
    engine::Content::AddBuiltIn("levels/009999", "");  // the way goes on
    data.Clear();
    MilestoneManager::IsFeatureEnabled = [] { return true; };
    track.Init();
    core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  }
  ~MilestoneTest() override {
    MilestoneManager::IsFeatureEnabled = nullptr;
    core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
    ui::GUIManager::Instance().CloseAllUI();
    data.Clear();
  }
  void Pass(int levels) {
    // MaxLevel is read anew for each call, so the levels are passed one after another.
    for (int i = 0; i < levels; ++i) user().UpdateLevelData(user().MaxLevel);
  }
  // One tap opens the prize and the button takes it. The waits let each window come up, and the
  // last one lets the prize arrive before coins are compared.
  static void TakePrize() {
    Wait(0.6f);
    Click("tapBtn");
    Wait(1.5f);
    Click("NormalBtn");
    Wait(3);
  }
};

TEST_F(MilestoneTest, PaysEachPrizeInTurn) {
  tests::MissingPictures pictures{{"hotfix_milestone"}};
  // Five levels reach the marks at 2 and 4, so two prizes are due, but their pictures can't be
  // loaded yet.
  Pass(5);
  EXPECT_FALSE(UICtrlMilestoneReward::UICtrl()) << "its content isn't there";
  pictures.canCome = true;
  core::EventDispatcher::Notify(app::event::OnConnectivityChanged, true);
  Pass(0);

  const int coins = user().Gems;
  track.Init();
  TakePrize();
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_FALSE(UICtrlMilestoneMain::UICtrl()) << "another one is due";
  TakePrize();
  EXPECT_EQ(user().Gems, coins + 350);
  ui::AutoPopUIManager::Instance().BeginVisit();  // two windows are enough for a visit
  Wait(1);
  ASSERT_TRUE(UICtrlMilestoneMain::UICtrl());
  // The second mark was at 4 and the third is at 6: of these two levels the fifth is done.
  EXPECT_EQ(TextOf("ProgressText"), "1/2");
  Click("ContinueBtn");
  Wait(1);
  // The sixth level reaches the last mark, and with its prize the track is over.
  Pass(1);
  TakePrize();
  EXPECT_FALSE(track.IsOpen());
  EXPECT_FALSE(UICtrlMilestoneMain::UICtrl());
}

TEST_F(MilestoneTest, ItsBannerCountsTheLastLevelBeforeThePlayersEyes) {
  data.passedLevel = 2;
  UICtrlBuffBannerMilestone::OpenUI();
  const std::string total = std::to_string(track.Progress().total);
  // The banner opens one level behind and moves on to the true count while the player looks.
  EXPECT_EQ(TextOf("progressText"), "1/" + total);
  Wait(3);
  EXPECT_EQ(TextOf("progressText"), "2/" + total);
}

TEST_F(MilestoneTest, IsOnlyThereForWhoBeganWithIt) {
  MilestoneManager::IsFeatureEnabled = nullptr;
  Pass(3);
  EXPECT_EQ(data.passedLevel, 0) << "nothing counts while the experiment is off";
  MilestoneManager::IsFeatureEnabled = [] { return true; };
  // The levels count again and the first mark at 2 is passed, yet the track stays shut, because
  // this player already had levels from before it was on.
  Pass(3);
  EXPECT_EQ(data.passedLevel, 3);
  EXPECT_FALSE(track.IsOpen());
  EXPECT_FALSE(UICtrlMilestoneReward::UICtrl());
}

}  // namespace
