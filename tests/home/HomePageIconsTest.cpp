// The event icons at the sides of home, for events that a test invents.
#include <gmock/gmock.h>

#include <algorithm>
#include <deque>
#include <functional>

#include "activities/ActivityManagerBase.h"
#include "core/Answers.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectMask.h"
#include "home/icons/HomePageIconManager.h"
#include "home/icons/HomePageIconTable.h"
#include "home/icons/UICtrlCollectAnimMask.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "home/icons/UICtrlIconBase.h"
#include "minigames/house/StoryMiniGameData.h"
#include "minigames/house/StoryMiniGameManager.h"
#include "support/Windows.h"

namespace {

using home::enIconType;
using home::HomePageIconManager;
using testing::ElementsAre;

struct UICtrlIconTest : home::UICtrlCollectIconBase<UICtrlIconTest> {
  void SpanTick() override { ShowCountDown(3 * 86400 + 7200); }
  void OnClickBtn() override { ++clicks; }
  std::string IconCollectItemImgName() const override { return ""; }
  using HomeIcon::ShowRedPoint;
  static inline int clicks = 0;
};

struct Event : home::ICollectIconManager {
  enIconType type{};
  bool isOpen = true, isBroken = false, isRewardReached = false;
  int won = 0;
  std::string told;
  enIconType IconType() const override { return type; }
  bool CheckIconActive() override { return isBroken ? throw std::runtime_error("broken") : isOpen; }
  int CurrentCollectNum() override { return won; }
  void OnInitIconData() override {}
  void SyncRealData() override {}
  void SyncTempData() override { told += "shown "; }
  bool CheckIconSettle() override { return isRewardReached; }
  void IconSettleResult() override { told += "reward "; }
};

struct HomePageIconsTest : tests::Windows {
  std::deque<Event> events;
  std::vector<home::RegisteredIcon> icons;
  HomePageIconManager& registry = HomePageIconManager::Instance();

  HomePageIconsTest() {
    core::ConnectServices();  // clocks ask for their words
    engine::Content::AddBuiltIn("templates/UICtrlIconTest",
                                R"({ "use": "EventIcon", "name": "UICtrlIconTest" })");
  }
  ~HomePageIconsTest() override {
    ui::GUIManager::Instance().CloseAllUI();
    UICtrlIconTest::clicks = 0;
    config::GameTable::HomePageIconTableAsset = {};
    registry.RegisterAll({});
  }
  // From the top, with these priorities.
  void AddEvents(std::initializer_list<int> priorities, enIconType first = enIconType(2)) {
    home::HomePageIconTable table;
    for (int priority : priorities) {
      const int place = int(events.size());
      events.emplace_back().type = place == 0 ? first : enIconType(place + 2);
      table.Add({.ID = int(events.back().type), .ADOrder = place, .ADPriority = priority, .ADCD = 5});
    }
    config::GameTable::HomePageIconTableAsset = std::move(table);
    for (Event& event : events) {
      icons.push_back(
          {&event, &event, [](engine::Node* parent, const home::HomepageIconInfo& info) -> home::HomeIcon* {
             return UICtrlIconTest::OpenChildUI(parent, info);
           }});
    }
    registry.RegisterAll(icons);
  }
  static std::vector<int> Shown() {  // by their place
    std::vector<int> types;
    for (engine::Node* icon : Find("Left_rect")->Children()) {
      types.push_back(
          int(dynamic_cast<home::HomeIcon*>(icon->Get<home::UIViewIcon>()->Ctrl())->IconInfo().Type) - 2);
    }
    return types;
  }
};

TEST_F(HomePageIconsTest, OfEightTheSameSixStay) {
  AddEvents({1, 5, 2, 7, 3, 8, 4, 6});
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(1, 3, 4, 5, 6, 7));

  ui::GUIManager::Instance().CloseAllUI();
  registry.RegisterAll(icons);  // the next start of the game
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(1, 3, 4, 5, 6, 7));

  events[5].isOpen = false;
  registry.OnDynamicConservativeCheck(false, events[5].type);
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4, 6, 7)) << "the next one takes its place";
  EXPECT_FALSE(registry.HasAvailableSlotForIcon(events[0].type));
}

TEST_F(HomePageIconsTest, AHouseThatHeHasBegunCanBeReached) {
  AddEvents({1, 5, 2, 7, 3, 8, 4}, enIconType::enStoryMiniGame);
  const int house = int(enIconType::enStoryMiniGame) - 2;
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4, 5, 6));
  ui::GUIManager::Instance().CloseAllUI();
  minigames::StoryMiniGameManager::Instance().MarkStepCompleted(1, 1);
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(house, 1, 3, 4, 5, 6));
  minigames::StoryMiniGameData::Instance().Clear();
}

TEST_F(HomePageIconsTest, SaysHowManyThingsWaitAndWhereSomethingIsOnlyNew) {
  AddEvents({1});
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  auto* icon = dynamic_cast<UICtrlIconTest*>(Find("Left_rect")->GetInChildren<home::UIViewIcon>()->Ctrl());
  icon->ShowRedPoint(5);
  EXPECT_EQ(TextOf("RedPointCount_txt"), "5");
  EXPECT_FALSE(IsShown("NewSign"));
  icon->ShowRedPoint(activities::ActivityManagerBase::kOnlyNew);
  EXPECT_FALSE(IsShown("RedPointCount_txt"));
  EXPECT_TRUE(IsShown("NewSign"));
  icon->ShowRedPoint(0);
  EXPECT_FALSE(IsShown("NewSign"));
}

TEST_F(HomePageIconsTest, WhatIsMetBeforeLevelsLeavesThePlaceInSight) {
  const int streak = int(enIconType::enStreak) - 2;
  AddEvents({9, 1, 1, 1, 1}, enIconType::enStreak);
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4));
  events[3].isOpen = false;
  registry.OnDynamicConservativeCheck(false, events[3].type);
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(streak, 1, 2, 4));
}

TEST_F(HomePageIconsTest, WhoeverOpensLaterStandsWhereTheNextStartPutsIt) {
  AddEvents({1, 2});
  home::HomePageIconTable table;
  for (const Event& event : events)
    table.Add({.ID = int(event.type), .ADPriority = int(event.type), .ADCD = 5});
  config::GameTable::HomePageIconTableAsset = std::move(table);  // both want the same place
  events[1].isOpen = false;
  registry.RegisterAll(icons);
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  events[1].isOpen = true;
  registry.OnDynamicConservativeCheck(true, events[1].type);
  Step(2);
  EXPECT_THAT(Shown(), ElementsAre(1, 0));
}

TEST_F(HomePageIconsTest, TheOthersGlideUpWhereAnIconHasGone) {
  AddEvents({1, 1, 1});
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  const auto heightOf = [](size_t place) {
    return engine::RectTransform::Of(*Find("Left_rect")->Children()[place])->GetAnchoredPosition().y;
  };
  const float first = heightOf(0), second = heightOf(1);

  events[0].isOpen = false;
  registry.OnDynamicConservativeCheck(false, events[0].type);
  Step(4);
  EXPECT_LT(heightOf(0), first) << "on its way";
  EXPECT_GT(heightOf(0), second);
  Wait(0.3f);
  EXPECT_FLOAT_EQ(heightOf(0), first);
  EXPECT_FLOAT_EQ(heightOf(1), second);
}

TEST_F(HomePageIconsTest, AnIconSaysThatItsEventIsOverAndGoes) {
  AddEvents({1, 1});
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  const auto end = [this] {
    registry.OnEventOver(events[0].type);
    events[0].isOpen = false;
    registry.OnDynamicConservativeCheck(false, events[0].type);
  };
  end();
  Wait(5);
  EXPECT_THAT(Shown(), ElementsAre(0, 1)) << "it is still being read";
  events[0].isOpen = true;  // the next run
  Wait(3);
  EXPECT_THAT(Shown(), ElementsAre(0, 1));
  Click("ClickResponse_obj");
  EXPECT_EQ(UICtrlIconTest::clicks, 1) << "of the next run, not of the last one";
  end();
  Wait(4);
  ui::GUIManager::Instance().CloseAllUI();  // into a level, before it was read
  home::UICtrlHomePageIconGroup::OpenUI();
  Wait(5);
  EXPECT_THAT(Shown(), ElementsAre(0, 1));
  EXPECT_EQ(TextOf("CountDownTime_txt"), "Finished");
  Wait(2);
  EXPECT_THAT(Shown(), ElementsAre(1));
}

TEST_F(HomePageIconsTest, TheOthersGlideUpOnceAnIconHasSaidGoodbye) {
  AddEvents({1, 1, 1});
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  const auto top = [] {
    return engine::RectTransform::Of(*Find("Left_rect")->Children()[0])->GetAnchoredPosition().y;
  };
  const float first = top();
  registry.OnEventOver(events[0].type);
  events[0].isOpen = false;
  registry.OnDynamicConservativeCheck(false, events[0].type);
  for (int i = 0; i < 600 && Shown().size() == 3; ++i) Step();
  ASSERT_THAT(Shown(), ElementsAre(1, 2));
  Step(2);
  EXPECT_LT(top(), first) << "on its way";
  Wait(0.3f);
  EXPECT_FLOAT_EQ(top(), first);
}

// As at midnight, or as a week begins.
TEST_F(HomePageIconsTest, WhereTheNextRunFollowsAtOnceTheIconStays) {
  AddEvents({1, 1});
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  const engine::Node* icon = Find("Left_rect")->Children()[0];
  registry.OnEventOver(events[0].type);
  events[0].isOpen = false;
  registry.OnDynamicConservativeCheck(false, events[0].type);
  for (int second = 0; second < 6; ++second) {
    events[0].isOpen = second >= 2;
    Wait(1);
    EXPECT_NE(TextOf("CountDownTime_txt"), "Finished") << second;
  }
  EXPECT_EQ(Find("Left_rect")->Children()[0], icon);
  Click("ClickResponse_obj");
  EXPECT_EQ(UICtrlIconTest::clicks, 1);
}

TEST_F(HomePageIconsTest, WhatHasOpenedWaitsForThePlacesOfThoseThatSayGoodbye) {
  AddEvents({1, 1, 1, 1, 1, 1, 1, 1});
  events[6].isOpen = events[7].isOpen = false;
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  for (int left : {0, 1}) {
    registry.OnEventOver(events[size_t(left)].type);
    events[size_t(left)].isOpen = false;
    events[size_t(left) + 6].isOpen = true;
  }
  registry.ClearAllIconUI();
  Wait(1);
  EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3, 4, 5));
  Wait(6);
  EXPECT_THAT(Shown(), ElementsAre(2, 3, 4, 5, 6, 7));
}

// Whoever adapts the page to their number does so while they are on their way.
TEST_F(HomePageIconsTest, IconsThatGlideArriveWhereTheColumnHasThemByThen) {
  AddEvents({1, 1, 1, 1});
  auto* icons = home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  events[0].isOpen = false;
  registry.OnDynamicConservativeCheck(false, events[0].type);
  Step(4);
  icons->View()->Left_rect->spacing = 70;
  Wait(0.4f);
  std::vector<float> heights;
  for (const engine::RectTransform* icon : icons->View()->Left_rect->Children())
    heights.push_back(icon->GetAnchoredPosition().y);
  ASSERT_EQ(heights.size(), 3u);
  EXPECT_FLOAT_EQ(heights[0] - heights[1], heights[1] - heights[2]);
  EXPECT_GT(heights[0] - heights[1], 70);
}

// What lies above it is the time of the next icon.
TEST_F(HomePageIconsTest, NoIconReachesAboveItsOwnPlace) {
  const auto topOf = [](const engine::Node& node) {
    const engine::Rect rect = engine::RectTransform::Of(node)->LocalRect();
    return node.ToWorld({0, rect.y + rect.height, 0}).y;
  };
  std::string name;
  const std::function<void(const engine::Node&, float)> check = [&](const engine::Node& node, float top) {
    constexpr std::string_view kBadges[] = {"RedPointFather_obj",
                                            "GreenPoint_animation",
                                            "NetWordTag_obj",
                                            "Pop",
                                            "Rope2",
                                            "Rope3"};  // which its figure lays
    if (!node.IsActive() || !engine::RectTransform::Of(node) || std::ranges::count(kBadges, node.Name()) > 0)
      return;
    if (node.Get<engine::Graphic>()) {
      EXPECT_LE(topOf(node), top + 1) << name << ": " << node.Name();
    }
    if (node.Get<engine::RectMask>()) return;  // hides what does
    for (const engine::Node* child : node.Children()) check(*child, top);
  };
  for (const std::string& each : engine::Content::Names("templates/")) {
    name = each;
    if (!name.starts_with("UICtrlIcon") || name == "UICtrlIconBubbleGift") continue;
    engine::Node* icon = engine::Instantiate(name);
    ASSERT_TRUE(icon) << name;
    check(*icon, topOf(*icon));
    icon->Destroy();
  }
}

TEST_F(HomePageIconsTest, OneThatFailsIsPassedOver) {
  AddEvents({1, 1, 1});
  events[1].isBroken = true;
  engine::LogCapture log;
  home::UICtrlHomePageIconGroup::OpenUI();
  Wait(1.2f);
  EXPECT_THAT(Shown(), ElementsAre(0, 2));
  EXPECT_TRUE(log.Has("broken"));
  EXPECT_EQ(TextOf("CountDownTime_txt"), "3d 2h");
  Click("ClickResponse_obj");
  EXPECT_EQ(UICtrlIconTest::clicks, 1);
}

TEST_F(HomePageIconsTest, IconsGatherWhatALevelHasBrought) {
  AddEvents({1, 1, 1});
  events[0].won = 12;
  events[2].won = 3;
  events[2].isRewardReached = true;
  home::UICtrlHomePageIconGroup::OpenUI();
  home::UICtrlCollectAnimMask::OpenUI();
  Wait(3);
  EXPECT_EQ(events[0].told, "shown ");
  EXPECT_EQ(events[1].told, "") << "it has won nothing";
  EXPECT_EQ(events[2].told, "reward ");
  EXPECT_TRUE(home::UICtrlCollectAnimMask::UICtrl()) << "the reward is being shown";

  events[0].CollectIconHelper().OnSettleEnd();  // of another one
  Wait(0.2f);
  EXPECT_EQ(events[2].told, "reward ");
  events[2].CollectIconHelper().OnSettleEnd();
  Wait(0.2f);
  EXPECT_EQ(events[2].told, "reward shown ");
  EXPECT_FALSE(home::UICtrlCollectAnimMask::UICtrl());
}

TEST_F(HomePageIconsTest, NothingFliesToAnIconThatHasNoRoom) {
  AddEvents({2, 2, 2, 2, 2, 2, 1});
  home::UICtrlHomePageIconGroup::OpenUI();
  Step(2);
  registry.OnBack2Main({}, {});
  EXPECT_EQ(events[6].told, "shown ") << "it says all as it comes";
  EXPECT_EQ(events[0].told, "");
}

TEST_F(HomePageIconsTest, ATapEndsTheGathering) {
  AddEvents({1, 1});
  events[0].won = events[1].won = 5;
  events[1].isRewardReached = true;
  home::UICtrlHomePageIconGroup::OpenUI();
  home::UICtrlCollectAnimMask::OpenUI();
  Wait(0.3f);
  Click("Mask_obj");
  Wait(0.2f);
  EXPECT_EQ(events[0].told, "shown ");
  EXPECT_EQ(events[1].told, "reward shown ");
  EXPECT_FALSE(home::UICtrlCollectAnimMask::UICtrl());
}

}  // namespace
