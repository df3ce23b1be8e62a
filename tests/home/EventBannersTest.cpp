// The banners of events below a level's card, for events that a test invents.
#include <gmock/gmock.h>

#include <map>

#include "home/banners/UICtrlBuffBanner.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace {

using home::ActBanner;
using home::ActBannerType;
using level::PopPositionType;
using testing::ElementsAre;

constexpr ActBannerType kFirst{101}, kSecond{102}, kThird{103};

struct UICtrlBannerTest
    : ui::UICtrlBase<UICtrlBannerTest, ui::UIViewBase, home::UICtrlBuffBannerActivityBase> {};

// What the tests decide about an event. The banners' functions look it up at each call, so a
// change takes effect without registering anything again.
struct ShownEvent {
  bool isOpen = false, needsAttention = false, isBroken = false;
};
std::map<ActBannerType, ShownEvent> s_events;

// Runs before main, as a static object. The functions keep only the type and not a reference to
// the entry, since the map is emptied after each test.
const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  for (ActBannerType type : {kFirst, kSecond, kThird}) {
    banners.Add<UICtrlBannerTest>(
        {.Type = type,
         .IsShown =
             [type](PopPositionType) { return s_events[type].isBroken ? throw 1 : s_events[type].isOpen; },
         .NeedsAttention = [type] { return s_events[type].needsAttention; }});
  }
});

struct EventBannersTest : tests::Windows {
  EventBannersTest() {
    home::BuffBannerTable table;
    // The ids are the numbers of the three types, and each is also its order, so without other
    // reasons the banners come as first, second, third.
    for (int id : {101, 102, 103}) table.Add({.ID = id, .PosWin = 1, .PosWinOrder = id});
    config::GameTable::BuffBannerTableAsset = std::move(table);
    engine::Content::AddBuiltIn("templates/UICtrlBannerTest",
                                R"({ "use": "EventBanner", "name": "UICtrlBannerTest" })");
    // The single true in each entry sets isOpen and leaves the other two false.
    s_events = {{kFirst, {true}}, {kSecond, {true}}, {kThird, {true}}};
  }
  ~EventBannersTest() override {
    // Both the events and the table are global and would otherwise be found by the tests that
    // follow.
    s_events.clear();
    config::GameTable::BuffBannerTableAsset = {};
  }
  static std::vector<ActBannerType> Shown() {
    std::vector<ActBannerType> types;
    for (const ActBanner* banner : home::ActBannerManager::GetBannerShowLst(PopPositionType::Win)) {
      types.push_back(banner->Type);
    }
    return types;
  }
};

TEST_F(EventBannersTest, WhatNeedsThePlayerComesFirst) {
  EXPECT_THAT(Shown(), ElementsAre(kFirst, kSecond, kThird));
  // Attention outweighs the order of the table, so the third comes before the first. The second
  // throws when asked whether it is shown and must be left out without taking the others with it.
  s_events[kThird].needsAttention = true;
  s_events[kSecond].isBroken = true;
  EXPECT_THAT(Shown(), ElementsAre(kThird, kFirst));
}

TEST_F(EventBannersTest, TurnsThereAndBack) {
  engine::Node* place = engine::Node::Create("Place", engine::Scene::Find("UIRoot/CanvasMain"));
  engine::RectTransform::Ensure(*place).SetSize({1000, 300});
  level::EventPanelPtr panel = home::UICtrlBuffBanner::Open(*place, PopPositionType::Win);
  ASSERT_TRUE(panel);
  auto* pages = place->GetInChildren<ui::PageView>(true);
  std::vector<int> seen;
  for (int i = 0; i < 6; ++i) {
    seen.push_back(pages->CurrentPageIndex());
    // Just long enough for one turn. The index is read before each wait, so the list begins with
    // page 0, and after page 2 the way leads back over 1 instead of jumping to 0.
    Wait(5.1f);
  }
  EXPECT_THAT(seen, ElementsAre(0, 1, 2, 1, 0, 1));

  s_events[kFirst].isOpen = s_events[kSecond].isOpen = false;
  EXPECT_TRUE(panel->Refresh());
  // Looked up again, so that the check doesn't rest on the view from before the refresh.
  pages = place->GetInChildren<ui::PageView>(true);
  EXPECT_EQ(pages->rect->content->GetNode().ChildCount(), 1);
  // With the last event gone Refresh answers false, and a new panel isn't opened either.
  s_events[kThird].isOpen = false;
  EXPECT_FALSE(panel->Refresh());
  EXPECT_FALSE(home::UICtrlBuffBanner::Open(*place, PopPositionType::Win))
      << "no card leaves room for nothing";
}

}  // namespace
