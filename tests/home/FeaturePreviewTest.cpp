// Events that are announced before they open.
#include <gmock/gmock.h>

#include "activities/ActivityTables.h"
#include "activities/TimeActivityControllerManager.h"
#include "home/icons/HomePageIconManager.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "home/previews/EventPreviews.h"
#include "home/previews/FeaturePreviewManager.h"
#include "home/previews/FeaturePreviewTable.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace {

using home::enIconType;
using home::FeaturePreviewManager;
using testing::ElementsAre;

constexpr int kMergeRush = 40;

struct FeaturePreviewTest : tests::Windows, tests::PlayerData {
  activities::TimeActivityControllerManager& timetable =
      activities::TimeActivityControllerManager::Instance();
  FeaturePreviewManager& previews = FeaturePreviewManager::Instance();

  FeaturePreviewTest() {
    // The tables and the switch come before the icons are registered.
    tests::LoadTables(
        {"FeaturePreviewTable", "HomePageIconTable", "AutoPopTable", "TimeSyntaxActivityConfigTable"});
    previews.SetFeatureEnabled(true);
    home::HomePageIconManager::Instance().RegisterAll();
  }
  ~FeaturePreviewTest() override {
    // Undoes what the constructor and the tests have set in objects that outlive them. The windows
    // go first, and the timetable is read again only once its tables are empty.
    ui::GUIManager::Instance().CloseAllUI();
    previews.SetFeatureEnabled(false);
    config::GameTable::TimeActivityControllerTableAsset = {};
    config::GameTable::TimeActivityOpenConfigTableAsset = {};
    timetable.Init();
    home::HomePageIconManager::Instance().RegisterAll({});
  }
  // And then every week.
  void OpenMergeRushIn(int seconds) {
    activities::TimeActivityControllerTable rows;
    activities::TimeActivityOpenConfigTable times;
    // The anchor lies a week back, less the given seconds. With 10 seconds the round after it
    // begins at -7 days + 10 seconds + 7 days, so 10 seconds from now.
    const std::string lastTime = user().AppTime.Get().AddDays(-7).AddSeconds(seconds).ToString();
    rows.Add({.ID = kMergeRush, .ActivityID = kMergeRush, .TimeID = 1, .OpenLevel = 50});
    times.Add({.ID = 1, .Anchor = lastTime, .OpenType = 2, .Duration = 60});
    config::GameTable::TimeActivityControllerTableAsset = std::move(rows);
    config::GameTable::TimeActivityOpenConfigTableAsset = std::move(times);
    // Reads the tables that were just put in place, so it has to come after both of them.
    timetable.Init();
  }
  std::vector<enIconType> Announced() {
    std::vector<enIconType> types;
    for (const auto& info : home::HomePageIconManager::Instance().GetCurStateIconInfos()) {
      types.push_back(info.Type);
    }
    return types;
  }
};

TEST_F(FeaturePreviewTest, OfTwoEventsThatExcludeEachOtherTheFirstIsAnnounced) {
  OpenMergeRushIn(10);
  // One level below the 30 at which the boat race opens.
  user().MaxLevel = 29;
  EXPECT_THAT(Announced(), ElementsAre(enIconType::enWaterRaceLocked));
  user().MaxLevel = 34;
  EXPECT_THAT(Announced(), ElementsAre()) << "the boat race comes in six days, the voyage in thirteen";
  // Eleven of the voyage's thirteen days are gone, so it is two days away and near enough to be
  // announced.
  user().AppTime = user().AppTime.Get().AddDays(11);
  EXPECT_THAT(Announced(), ElementsAre(enIconType::enRaceVoyageLocked));
  // Above level 50, which the merge event asks for. Its rounds begin 10 seconds after the start
  // and then weekly, so eleven days later the next one is still about three days off.
  user().MaxLevel = 55;
  EXPECT_THAT(Announced(), ElementsAre(enIconType::enMerge2Locked))
      << "this one also shows between two rounds";
  previews.SetFeatureEnabled(false);
  EXPECT_THAT(Announced(), ElementsAre());
}

TEST_F(FeaturePreviewTest, ALockedIconLeadsToItsPreview) {
  // The three seconds are what the clock at the end of this test has to show.
  OpenMergeRushIn(3);
  user().MaxLevel = 29;
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  EXPECT_EQ(TextOf("CountDownTime_txt"), "Level 30");
  Click("ClickResponse_obj");
  Step(2);
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "The Boat Race opens at level 30!");

  // One level short of the 50 set in OpenMergeRushIn: the preview names the level and has no
  // clock. At 50 the level is no longer in the way, and the clock counts down to the round.
  user().MaxLevel = 49;
  home::UICtrlMerge2Preview::OpenUI();
  Wait(1);
  EXPECT_THAT(TextOf("descText"), testing::HasSubstr("level 50"));
  EXPECT_FALSE(IsShown("clockRoot"));
  Click("okBtn");
  Wait(0.5f);
  EXPECT_FALSE(home::UICtrlMerge2Preview::UICtrl());

  user().MaxLevel = 50;
  home::UICtrlMerge2Preview::OpenUI();
  Wait(1);
  EXPECT_EQ(TextOf("clockRoot"), "00:03");
}

TEST_F(FeaturePreviewTest, OneWithoutALookOfItsNextRoundHasItsFirstLook) {
  // No round is set up here. At 61 the player is below the level 70 that the preview must name.
  user().MaxLevel = 61;
  home::UICtrlMerge4Preview::OpenUI();
  Wait(1);
  EXPECT_THAT(TextOf("descText"), testing::HasSubstr("level 70"));
  PressBack();
  Wait(0.5f);
  EXPECT_FALSE(home::UICtrlMerge4Preview::UICtrl());
}

}  // namespace
