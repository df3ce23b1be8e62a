// What home shows around the play button.
#include <gmock/gmock.h>

#include "app/device/Platform.h"
#include "core/ActionManager.h"
#include "home/AreaServices.h"
#include "home/buffs/HomeBuffs.h"
#include "home/infinite/InfiniteLevels.h"
#include "home/UICtrlHomepage.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "net/offline/UICtrlConnectionLost.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace {

using app::EventDispatcher;
using Double = home::HomeBuffState::Double;

struct Buffs : home::HomeBuffs {
  home::HomeBuffState state;
  std::string opened;
  home::HomeBuffState State() override { return state; }
  void PopCoinBuffMain(bool) override { opened += "coin "; }
  void PopActivityBuffMain(bool) override { opened += "activity "; }
};

struct Endless : home::InfiniteLevels {
  bool isOpen = false;
  int rank = 7, formerRank = 12, gifts = 0;
  std::string opened;
  bool IsOpen() override { return isOpen; }
  std::optional<PlayerData> GetPlayerData() override { return PlayerData{rank, 4}; }
  int TakeFormerRank() override { return std::exchange(formerRank, rank); }
  double GetInfiniteLevelRemainTime() override { return 3600; }
  int GetCanClaimProgressRewardCount() override { return gifts; }
  void OpenContest() override { opened += "contest "; }
  void OpenSettlement() override { opened += "settlement "; }
  void Play() override { opened += "level "; }
};

struct HomePageTest : tests::Windows, tests::PlayerData {
  Buffs buffs;
  Endless endless;
  HomePageTest() {
    home::HomeBuffs::SetCurrent(&buffs);
    home::InfiniteLevels::SetCurrent(&endless);
    user().MaxLevel = 5;
    home::UICtrlHomepage::OpenUI();
    Step(2);
  }
  ~HomePageTest() override {
    ui::GUIManager::Instance().CloseAllUI();
    home::HomeBuffs::SetCurrent(nullptr);
    home::InfiniteLevels::SetCurrent(nullptr);
  }
  void Tell(const home::HomeBuffState& state) {
    buffs.state = state;
    EventDispatcher::Notify(home::event::OnCheckHomepageBuffState);
    Step();
  }
};

TEST_F(HomePageTest, ShowsWhatMakesLevelsPayMore) {
  struct {
    const char* name;
    home::HomeBuffState state;
    std::string tagTime, clock, progress;  // empty: not shown
    const char* opens;
  } const cases[] = {
      {"none", {}, "", "", "", ""},
      {"double for some time",
       {.CollectDouble = Double::TimeBased, .DoubleRemainTime = 120},
       "02:00",
       "",
       "",
       ""},
      {"coins", {.HasCoinIcon = true, .CoinRemainTime = 300}, "", "05:00", "", "coin "},
      {"coins to come", {.HasCoinIcon = true, .CoinProgress = {{2, 5}}}, "", "", "2/5", "coin "},
      {"the one that ends first",
       {.CollectDouble = Double::TimeBased,
        .DoubleRemainTime = 120,
        .IsActivityBuffActive = true,
        .ActivityRemainTime = 60,
        .CoinRemainTime = 30},
       "",
       "01:00",
       "",
       "coin "},
      {"an event's to come", {.ActivityProgress = {{1, 3}}}, "", "", "1/3", "activity "},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    Tell(c.state);
    EXPECT_EQ(IsShown("BuffRemainTime_Txt") ? TextOf("BuffRemainTime_Txt") : "", c.tagTime);
    EXPECT_EQ(IsShown("TimeTxtProSimple") ? TextOf("TimeTxtProSimple") : "", c.clock);
    EXPECT_EQ(IsShown("ActivityBuffProgressBar_Txt") ? TextOf("ActivityBuffProgressBar_Txt") : "",
              c.progress);
    buffs.opened.clear();
    Click("ActivityBuff_Btn");
    EXPECT_EQ(buffs.opened, c.opens);
  }
}

TEST_F(HomePageTest, EndlessLevelsTakeThePlaceOfBuilding) {
  EXPECT_FALSE(IsShown("InfiniteLevelBtn"));
  endless.isOpen = true;
  endless.gifts = 2;
  EventDispatcher::Notify(home::event::OnInfiniteLevelOpen);
  Step();
  EXPECT_EQ(TextOf("gameLevel_Text_simple"), "Endless 5");
  EXPECT_EQ(TextOf("InfiniteLevelRank_txt_simple"), "12") << "the new rank comes with what was won";
  EXPECT_EQ(TextOf("InfiniteLevelRewardCountRoot"), "2");
  EventDispatcher::Notify(home::event::OnInfiniteLevelCollectAnimEnd);
  EXPECT_EQ(TextOf("InfiniteLevelRank_txt_simple"), "7");

  Click("gameLevel_Button");
  Click("InfiniteLevelBtn");
  endless.isOpen = false;
  endless.rank = 3;
  EventDispatcher::Notify(home::event::OnInfiniteLevelRankChange);
  EXPECT_EQ(TextOf("InfiniteLevelRank_txt_simple"), "7") << "it is over";
  Click("InfiniteLevelBtn");
  EXPECT_EQ(endless.opened, "level contest settlement ");
}

// The next place has to be fetched first.
TEST_F(HomePageTest, OfflineTheBuildButtonSaysWhatIsMissing) {
  struct Areas : home::AreaServices {
    std::string opened;
    Areas() { SetCurrent(this); }
    ~Areas() override { SetCurrent(nullptr); }
    bool IsOpenMiniBuildActivity() override { return true; }
    bool IsShowNetWorkTag() override { return true; }
    void OnHomepageClickBuild() override { opened += "build "; }
  } areas;
  const auto setOnline = [](bool isOnline) {
    app::Platform::Instance().OnConnectivityChanged(isOnline);
    core::ActionManager::Instance().OnUpdate();
    Step();
  };
  endless.isOpen = false;
  EventDispatcher::Notify(home::event::OnRefreshHomepageUI);
  EXPECT_FALSE(IsShown("NetWordTag_obj"));
  setOnline(false);
  EXPECT_TRUE(IsShown("NetWordTag_obj"));
  Click("BuildIconNormal");
  Wait(0.5f);
  EXPECT_NE(net::UICtrlConnectionLost::UICtrl(), nullptr);
  Click("OKBtn_btn");
  Wait(0.5f);
  EXPECT_EQ(net::UICtrlConnectionLost::UICtrl(), nullptr);

  setOnline(true);
  EXPECT_FALSE(IsShown("NetWordTag_obj"));
  EXPECT_EQ(areas.opened, "");
  Click("BuildIconNormal");
  EXPECT_EQ(areas.opened, "build ");
}

}  // namespace
