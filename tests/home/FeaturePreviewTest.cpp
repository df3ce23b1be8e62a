// Events that are announced before they open.
#include <gmock/gmock.h>

#include "home/icons/HomePageIconManager.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "home/previews/EventPreviews.h"
#include "home/previews/FeaturePreviewManager.h"
#include "home/previews/FeaturePreviewTable.h"
#include "home/previews/UpcomingEvents.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace {

using home::enIconType;
using home::FeaturePreviewManager;
using testing::ElementsAre;

constexpr int kWaterRace = 11, kRaceVoyage = 24, kMergeRush = 40;

// Seconds to the opening of each.
struct Timetable : home::UpcomingEvents {
  std::map<int, double> waits;
  bool IsUpcoming(int activity) override { return waits.count(activity) > 0; }
  double SecondsToOpening(int activity) override { return waits.at(activity); }
};

struct FeaturePreviewTest : tests::Windows, tests::PlayerData {
  Timetable timetable;
  FeaturePreviewManager& previews = FeaturePreviewManager::Instance();

  FeaturePreviewTest() {
    tests::LoadTables({"FeaturePreviewTable", "HomePageIconTable", "AutoPopTable"});
    home::UpcomingEvents::SetCurrent(&timetable);
    previews.SetFeatureEnabled(true);
    home::HomePageIconManager::Instance().RegisterAll();
  }
  ~FeaturePreviewTest() override {
    ui::GUIManager::Instance().CloseAllUI();
    previews.SetFeatureEnabled(false);
    home::UpcomingEvents::SetCurrent(nullptr);
    home::HomePageIconManager::Instance().RegisterAll({});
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
  timetable.waits = {{kWaterRace, 500}, {kMergeRush, 10}};
  user().MaxLevel = 29;
  EXPECT_THAT(Announced(), ElementsAre(enIconType::enWaterRaceLocked));
  timetable.waits[kRaceVoyage] = 300;
  user().MaxLevel = 34;
  EXPECT_THAT(Announced(), ElementsAre(enIconType::enRaceVoyageLocked));
  user().MaxLevel = 55;
  EXPECT_THAT(Announced(), ElementsAre(enIconType::enMerge2Locked))
      << "this one also shows between two rounds";
  previews.SetFeatureEnabled(false);
  EXPECT_THAT(Announced(), ElementsAre());
}

TEST_F(FeaturePreviewTest, ALockedIconLeadsToItsPreview) {
  timetable.waits = {{kMergeRush, 3}, {kWaterRace, 60}};
  user().MaxLevel = 29;
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  EXPECT_EQ(TextOf("CountDownTime_txt"), "Level 30");
  Click("ClickResponse_obj");
  Step(2);
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "The boat race opens at level 30!");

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
  user().MaxLevel = 61;
  home::UICtrlMerge4Preview::OpenUI();
  Wait(1);
  EXPECT_THAT(TextOf("descText"), testing::HasSubstr("level 70"));
  PressBack();
  Wait(0.5f);
  EXPECT_FALSE(home::UICtrlMerge4Preview::UICtrl());
}

}  // namespace
