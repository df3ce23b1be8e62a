// Tips beside what was tapped, and guides that point at something new.
#include <gmock/gmock.h>

#include <cmath>

#include "activities/EventWindow.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/window/Window.h"
#include "support/Windows.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/WindowList.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlProgressHUD.h"

namespace {

using namespace ui;
using engine::Node;
using engine::Rect;
using engine::RectTransform;

struct UIViewGuided : UIViewBase {
  BUTTONS(ChestBtn, OtherBtn);
};
class UICtrlGuidedForTests : public UICtrlBase<UICtrlGuidedForTests, UIViewGuided> {
 public:
  int taps = 0;
  void RegisterEvent() override {
    AddUIClickEvent(uiview->ChestBtn, [this] {
      ++taps;
      if (onTap) onTap();
    });
    AddUIClickEvent(uiview->OtherBtn, [this] { ++otherTaps; });
  }
  int otherTaps = 0;
  std::function<void()> onTap;
};

class UICtrlEventPageForTests
    : public UICtrlBase<UICtrlEventPageForTests, activities::UIViewEventWindow, activities::EventWindow> {};

struct GuidesTest : tests::Windows {
  GuidesTest() {
    WindowList::All().Add<UICtrlGuidedForTests>();
    WindowList::All().Add<UICtrlEventPageForTests>();
    window = UICtrlGuidedForTests::OpenUI();
    Step(2);
    chest = RectTransform::Of(window->View()->ChestBtn->GetNode());
  }
  ~GuidesTest() override { CommonGuideHelper::ClearGuide(); }
  void PutChest(float x, float y) {
    chest->GetNode().SetParent(&window->View()->GetNode());
    Put(*chest, x, y);
  }
  static void Put(RectTransform& what, float x, float y) {
    what.SetAnchors({0.5f, 0.5f});
    what.SetAnchoredPosition({x, y});
    what.SetSize({200, 120});
    Step(2);
  }
  // A button below a part of the guide, which is tapped there.
  void TapOver(const engine::Node& part) {
    window->View()->OtherBtn.SetActive(true);
    Put(*RectTransform::Of(window->View()->OtherBtn->GetNode()), 0, 0);
    window->View()->OtherBtn->GetNode().SetPosition(part.Position());
    TapAt(engine::Canvas::MiddleOnScreen(part));
  }
  // The queue of pop-ups would take the window for a page over home.
  void ClearMiddle() {
    PutChest(0, 600);
    for (const engine::PointerHit& hit : engine::EventSystem::HitsAt(engine::Window::Size() / 2))
      hit.node->SetActive(false);
  }
  OneStepCommonGuideData StepFor(std::string text) {
    return {.Type = EnGuideType::enTeamUnlock,
            .ResponseArea = chest,
            .ContentTxt = std::move(text),
            .ComesAtOnce = true,
            .EndAct = [this] { ++ended; }};
  }
  UICtrlGuidedForTests* window;
  engine::Ref<RectTransform> chest;
  int ended = 0;
};

TEST_F(GuidesTest, ATipStaysOnTheScreenAndPointsAtItsTarget) {
  struct Case {
    float x, y;
    bool isBelow;
  };
  for (const Case& c : {Case{0, 0, true}, Case{-430, 0, true}, Case{430, 300, true}, Case{0, -880, false}}) {
    SCOPED_TRACE(testing::Message() << c.x << " " << c.y);
    PutChest(c.x, c.y);
    UICtrlCommonTips::ShowDescriptionTips("What this chest holds is told here, at some length", chest);
    Wait(0.5f);
    const UIViewCommonTips& tips = *UICtrlCommonTips::UICtrl()->View();
    const Rect bubble = PlaceIn(tips, *tips.ViewRect), target = PlaceIn(tips, *chest);
    const Rect page = RectTransform::Of(tips.GetNode())->LocalRect();
    EXPECT_GE(bubble.x, page.x);
    EXPECT_LE(bubble.Right(), page.Right());
    EXPECT_EQ(bubble.Top() < target.y, c.isBelow);
    EXPECT_EQ(tips.ArrowUp->GetNode().IsActive(), c.isBelow);
    EXPECT_NEAR(PlaceIn(tips, *(c.isBelow ? tips.ArrowUp : tips.ArrowDown)).Center().x, target.Center().x, 1);
    UICtrlCommonTips::HideImmediately();
  }
}

TEST_F(GuidesTest, ASecondTapTakesTheTipAway) {
  PutChest(0, 0);
  window->onTap = [&] { UICtrlCommonTips::ShowDescriptionTips("Locked", chest); };
  Wait(0.5f);
  Click("ChestBtn");
  EXPECT_NE(UICtrlCommonTips::UICtrl(), nullptr);
  Wait(0.5f);
  Click("ChestBtn");
  EXPECT_EQ(window->taps, 2);
  EXPECT_EQ(UICtrlCommonTips::UICtrl(), nullptr);
}

TEST_F(GuidesTest, WhatLiesInATipIsExplainedInItsPlace) {
  PutChest(0, 0);
  UICtrlCommonTips::ShowDescriptionTips("What this chest holds", chest);
  Wait(0.5f);
  const UIViewCommonTips& tips = *UICtrlCommonTips::UICtrl()->View();
  UICtrlCommonTips::ShowDescriptionTips("Any card", RectTransform::Of(tips.DescText2->GetNode()));
  Wait(0.5f);
  ASSERT_NE(UICtrlCommonTips::UICtrl(), nullptr);
  EXPECT_EQ(TextOf("DescText2"), "Any card");
}

// All of it has happened before the next step.
TEST_F(GuidesTest, AQuickTapShowsATip) {
  using Kind = engine::WindowEvent::Kind;
  PutChest(0, 0);
  window->onTap = [&] { UICtrlCommonTips::ShowDescriptionTips("Locked", chest); };
  for (Kind kind : {Kind::PointerDown, Kind::PointerUp}) {
    engine::Input::Feed({.kind = kind, .position = engine::Window::Size() / 2, .pointer = 0});
    engine::Loop::RunFrame(0.001);
  }
  Wait(0.5f);
  EXPECT_EQ(window->taps, 1);
  EXPECT_NE(UICtrlCommonTips::UICtrl(), nullptr);
}

TEST_F(GuidesTest, ADoubleTapOnSkipIsNotForWhatLiesBelow) {
  PutChest(0, 0);
  Wait(0.5f);
  OneStepCommonGuideData step = StepFor("Tap the chest");
  step.IsShowSkip = true;
  CommonGuideHelper::StartGuide(step);
  Wait(0.6f);
  const engine::Node& skip = UICtrlCommonGuide::UICtrl()->View()->SkipBtn->GetNode();
  const engine::Vec2 at = engine::Canvas::MiddleOnScreen(skip);
  TapOver(skip);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  TapAt(at);
  EXPECT_EQ(window->otherTaps, 0);
  Wait(0.5f);
  TapAt(at);
  EXPECT_EQ(window->otherTaps, 1);
}

TEST_F(GuidesTest, ATapOnWhatAGuideSaysIsNotForWhatLiesBelow) {
  PutChest(0, 600);
  for (const bool isAnyTap : {false, true}) {
    SCOPED_TRACE(isAnyTap);
    OneStepCommonGuideData step = StepFor("Now tap here!");
    step.IsShowSkip = !isAnyTap, step.FullScreenSkip = isAnyTap;
    CommonGuideHelper::StartGuide(step);
    Wait(0.6f);
    for (int tap = 0; tap < 4 && CommonGuideHelper::IsGuiding(); ++tap)
      TapOver(UICtrlCommonGuide::UICtrl()->View()->DialogGroupRect->GetNode());
    EXPECT_EQ(CommonGuideHelper::IsGuiding(), !isAnyTap);
    CommonGuideHelper::TryCloseGuideAndGroupNext();
    Wait(0.6f);
  }
  EXPECT_EQ(window->otherTaps, 0);
}

TEST_F(GuidesTest, OnlyTheTargetCanBeTapped) {
  PutChest(0, 0);
  window->onTap = [] { CommonGuideHelper::TryCloseGuideAndGroupNext(); };
  Wait(0.5f);
  CommonGuideHelper::StartGuide(StepFor("Tap the chest"));
  Wait(0.6f);
  EXPECT_EQ(TextOf("ContentText"), "Tap the chest");
  EXPECT_FALSE(UICtrlCommonGuide::UICtrl()->View()->BlackBg->IsHit({0, 0}));
  EXPECT_TRUE(UICtrlCommonGuide::UICtrl()->View()->BlackBg->IsHit({0, 400}));
  Click("ChestBtn");
  EXPECT_EQ(window->taps, 1);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(UICtrlCommonGuide::UICtrl(), nullptr);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
}

TEST_F(GuidesTest, ThePlayerLooksAroundBeforeTheFirstStep) {
  PutChest(0, 600);
  OneStepCommonGuideData first = StepFor("First"), second = StepFor("Second");
  first.ComesAtOnce = second.ComesAtOnce = false;
  CommonGuideHelper::StartGuide(CommonGuideGroupData().AddGuideData(first).AddGuideData(second));
  Wait(0.5f);
  EXPECT_FALSE(UICtrlCommonGuide::UICtrl());
  Click("ChestBtn");
  EXPECT_EQ(window->taps, 1) << "the page answers";
  Wait(0.5f);
  EXPECT_EQ(TextOf("ContentText"), "First");
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  Step();
  EXPECT_EQ(TextOf("ContentText"), "Second") << "at once";
}

// The queue of pop-ups goes on as well.
TEST_F(GuidesTest, AGuideGoesWithItsTarget) {
  ClearMiddle();
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  CommonGuideHelper::StartGuide(StepFor("Waits for home"), UIPopDefinitionEnum::GUIDE_LEVEL_BTN);
  Wait(0.5f);
  ASSERT_TRUE(CommonGuideHelper::IsType(EnGuideType::enTeamUnlock));
  window->Close();
  Wait(0.1f);
  EXPECT_EQ(UICtrlCommonGuide::UICtrl(), nullptr);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  EXPECT_EQ(ended, 0);  // it wasn't seen
  EXPECT_EQ(AutoPopUIManager::Instance().PopCount(), 0);
  CommonGuideHelper::StartGuide(StepFor("Too late"));
  EXPECT_EQ(UICtrlCommonGuide::UICtrl(), nullptr);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
}

TEST_F(GuidesTest, AGuideGoesWhenAPageOpensOverItsTarget) {
  PutChest(0, 0);
  CommonGuideHelper::StartGuide(StepFor("Open it"));
  Wait(2);
  ASSERT_TRUE(UICtrlCommonGuide::UICtrl()) << "as long as the chest can be tapped";
  Put(*RectTransform::Of(UICtrlEventPageForTests::OpenUI()->View()->CloseBtn->GetNode()), 0, 0);
  Wait(0.1f);
  EXPECT_TRUE(UICtrlCommonGuide::UICtrl()) << "it may pass";
  Wait(0.5f);
  EXPECT_FALSE(UICtrlCommonGuide::UICtrl());
  EXPECT_EQ(ended, 0) << "and comes again another time";
  Click("CloseBtn");
  EXPECT_FALSE(UICtrlEventPageForTests::UICtrl());
}

TEST_F(GuidesTest, StepsThatComeDuringAnotherGuideAreDropped) {
  PutChest(0, 0);
  CommonGuideHelper::StartGuide(StepFor("Open it"));
  CommonGuideHelper::StartGuide(CommonGuideGroupData().AddGuideData(StepFor("And this")));
  CommonGuideHelper::TryCloseGuide();
  EXPECT_FALSE(CommonGuideHelper::IsGuiding()) << "what waits for its end would wait for ever";
}

TEST_F(GuidesTest, AStepMayWaitUntilItsTargetCanBeTapped) {
  PutChest(0, 0);
  int started = 0;
  OneStepCommonGuideData step = StepFor("Open it");
  step.StartAct = [&] { ++started; };
  CommonGuideHelper::StartGuide(StepFor("First"));
  for (int i = 0; i < 2; ++i) CommonGuideHelper::StartGuideWhenFree(step);
  Wait(1);
  EXPECT_EQ(TextOf("ContentText"), "First");
  Put(*RectTransform::Of(UICtrlEventPageForTests::OpenUI()->View()->CloseBtn->GetNode()), 0, 0);
  Wait(1);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding()) << "the page goes on";
  EXPECT_EQ(started, 0);
  Click("CloseBtn");
  Wait(1.5f);
  EXPECT_EQ(TextOf("ContentText"), "Open it");
  CommonGuideHelper::TryCloseGuide();
  Wait(1.5f);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  EXPECT_EQ(started, 1) << "however often it was asked for";
}

TEST_F(GuidesTest, AStepThatWaitsIsDroppedWithItsReason) {
  PutChest(0, 0);
  chest->GetNode().SetActive(false);
  OneStepCommonGuideData step = StepFor("Open it");
  step.IsDue = [] { return false; };
  CommonGuideHelper::StartGuideWhenFree(step);
  Wait(0.5f);
  chest->GetNode().SetActive(true);
  Wait(1);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  CommonGuideHelper::StartGuideWhenFree(StepFor("Open it"));
  window->Destroy();
  Wait(1);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
}

TEST_F(GuidesTest, AGuideMakesWayForTheWaitingSign) {
  PutChest(0, 0);
  CommonGuideHelper::StartGuide(StepFor("Open it"));
  Wait(0.5f);
  UICtrlProgressHUD::OpenUI();
  EXPECT_FALSE(UICtrlCommonGuide::UICtrl());
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  UICtrlProgressHUD::CloseUI();
}

// Of a step that any tap skips, too, the lit button stays a button.
TEST_F(GuidesTest, ATapOnALitButtonPressesItAndEndsTheStep) {
  PutChest(0, 600);
  for (const char* where : {"ChestBtn", "FullScreenSkipBtn"}) {
    SCOPED_TRACE(where);
    OneStepCommonGuideData step = StepFor("");
    step.FullScreenSkip = true;
    CommonGuideHelper::StartGuide(step);
    Wait(0.5f);
    ended = 0;
    Click(where);
    EXPECT_EQ(window->taps, 1);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  }
}

TEST_F(GuidesTest, WhoTapsBesideItThreeTimesIsLetGo) {
  PutChest(0, 600);
  CommonGuideHelper::StartGuide(StepFor(""));
  Wait(0.5f);
  for (int tap = 1; tap <= 3; ++tap) {
    ASSERT_TRUE(UICtrlCommonGuide::UICtrl()) << tap;
    Click("BlackBackdrop");
  }
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  EXPECT_EQ(ended, 0) << "it comes again another time";
}

TEST_F(GuidesTest, WhereItMaySkipATapBesideDoesWhatItSays) {
  PutChest(0, 600);
  window->View()->OtherBtn.SetActive(true);
  Put(*RectTransform::Of(window->View()->OtherBtn->GetNode()), 0, 0);
  const struct {
    const char* tapped;
    bool hasButton, isAnyTap, goesOn;  // "tap to go on" is meant for the guide
    int reaches;
  } cases[] = {{"BlackBackdrop", true, false, false, 1},
               {"FullScreenSkipBtn", false, true, false, 1},
               {"FullScreenSkipBtn", false, true, true, 0}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.tapped);
    OneStepCommonGuideData first = StepFor("Something new");
    first.IsShowSkip = each.hasButton, first.FullScreenSkip = each.isAnyTap, first.ShowContinue = each.goesOn;
    CommonGuideHelper::StartGuide(
        CommonGuideGroupData().AddGuideData(first).AddGuideData(StepFor("And this")));
    Wait(0.5f);
    ended = window->otherTaps = 0;
    Click(each.tapped);
    EXPECT_EQ(window->otherTaps, each.reaches);
    EXPECT_EQ(ended, 1) << "the next step waits for a tap of its own";
    Wait(0.5f);
    EXPECT_EQ(TextOf("ContentText"), "And this");
    CommonGuideHelper::TryCloseGuideAndGroupNext();
  }
  EXPECT_EQ(window->taps, 0);
}

// On the page below it would lie over texts and buttons.
TEST_F(GuidesTest, ThatATapGoesOnIsSaidInTheBubble) {
  OneStepCommonGuideData step = StepFor("What this chest holds");
  step.FullScreenSkip = step.ShowContinue = true;
  for (const float y : {-880.0f, 0.0f, 880.0f}) {
    PutChest(0, y);
    CommonGuideHelper::StartGuide(step);
    Wait(0.5f);
    const UIViewCommonGuide& page = *UICtrlCommonGuide::UICtrl()->View();
    const Rect bubble = PlaceIn(page, *page.DialogGroupRect),
               text = PlaceIn(page, *RectTransform::Of(page.ContentText->GetNode())),
               words = PlaceIn(page, *RectTransform::Of(*page.Continue_obj->GetNode().Find("Words")));
    EXPECT_EQ(page.Continue_obj->alpha, 1);
    EXPECT_TRUE(bubble.Contains(words.Min()) && bubble.Contains(words.Max())) << y;
    EXPECT_LE(words.Top(), text.y);
    CommonGuideHelper::TryCloseGuideAndGroupNext();
  }
}

// Its target bobs.
TEST_F(GuidesTest, TheHandStaysOnItsSideAndTaps) {
  PutChest(0, 0);
  CommonGuideHelper::StartGuide(StepFor("Tap the chest"));
  Wait(0.5f);
  const Node& hand = UICtrlCommonGuide::UICtrl()->View()->MonsterClickHand_Obj->GetNode();
  const float x = hand.LocalPosition().x, y = hand.LocalPosition().y;
  float least = 1;
  for (int i = 0; i < 60; ++i) {
    const float bob = 20 * std::sin(float(i) / 8);
    chest->SetAnchoredPosition({0, bob});
    Step();
    EXPECT_NEAR(hand.LocalPosition().x, x, 1);
    EXPECT_NEAR(hand.LocalPosition().y, y + bob, 5);
    least = std::min(least, hand.LocalScale().x);
  }
  EXPECT_LT(least, 0.9f);
}

TEST_F(GuidesTest, AGuideIsAskedWhetherItIsDueWhenItsTurnComes) {
  ClearMiddle();
  bool isDue = true;
  OneStepCommonGuideData step = StepFor("The event has begun");
  step.IsDue = [&] { return isDue; };
  CommonGuideHelper::StartGuide(step, UIPopDefinitionEnum::GUIDE_LEVEL_BTN);
  isDue = false;
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  Wait(0.5f);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  EXPECT_EQ(AutoPopUIManager::Instance().PopCount(), 0);
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
}

// As when home is left while one is shown.
TEST_F(GuidesTest, AGuideWhoseWindowIsClosedLeavesRoomForTheNext) {
  PutChest(0, 0);
  CommonGuideHelper::StartGuide(StepFor("First"));
  Wait(0.5f);
  UICtrlCommonGuide::UICtrl()->CloseAllUI();
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  EXPECT_EQ(ended, 0);
}

TEST_F(GuidesTest, StepsFollowEachOther) {
  PutChest(0, 0);
  OneStepCommonGuideData second = StepFor("Second");
  second.UseGuideBtn = true;
  CommonGuideHelper::StartGuide(CommonGuideGroupData().AddGuideData(StepFor("First")).AddGuideData(second));
  Wait(0.5f);
  EXPECT_EQ(TextOf("ContentText"), "First");
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  Wait(0.5f);
  EXPECT_EQ(TextOf("ContentText"), "Second");
  Click("AlternativeBtn");
  EXPECT_EQ(ended, 2);
  EXPECT_EQ(window->taps, 0);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
}

// The player has just left the page.
TEST_F(GuidesTest, AGroupThatCannotBeginMakesWayForTheNext) {
  PutChest(0, 0);
  OneStepCommonGuideData hidden = StepFor("Hidden");
  hidden.ComesAtOnce = false;
  chest->GetNode().SetActive(false);
  CommonGuideHelper::StartGuide(CommonGuideGroupData().AddGuideData(hidden).AddGuideData(StepFor("Next")));
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  chest->GetNode().SetActive(true);
  CommonGuideHelper::StartGuide(CommonGuideGroupData().AddGuideData(StepFor("Seen")));
  Wait(0.5f);
  EXPECT_EQ(TextOf("ContentText"), "Seen");
}

TEST_F(GuidesTest, AGuideWhoseTargetIsOutOfSightWaitsForTheNextVisit) {
  ClearMiddle();
  chest->GetNode().SetActive(false);
  CommonGuideHelper::StartGuide(StepFor("Here"), UIPopDefinitionEnum::GUIDE_LEVEL_BTN);
  AutoPopUIManager::Instance().OpenUI({.CreateUI = []() -> IUICtrlBase* {
    core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);  // something leads away from home
    return nullptr;
  }});
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  EXPECT_FALSE(CommonGuideHelper::IsGuiding());
  chest->GetNode().SetActive(true);
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  Wait(0.5f);
  EXPECT_TRUE(CommonGuideHelper::IsGuiding());
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
}

TEST_F(GuidesTest, WhoTapsSomethingElseBeforeAStepIsSeenIsToldAnotherTime) {
  PutChest(0, 600);
  window->View()->OtherBtn.SetActive(true);
  Put(*RectTransform::Of(window->View()->OtherBtn->GetNode()), 0, 0);
  window->onTap = [] { CommonGuideHelper::TryCloseGuideAndGroupNext(); };
  for (const char* tapped : {"OtherBtn", "ChestBtn"}) {
    SCOPED_TRACE(tapped);
    const bool isTarget = tapped == std::string_view("ChestBtn");
    int started = 0;
    OneStepCommonGuideData step = StepFor("Tap the chest");
    step.ComesAtOnce = false;
    step.StartAct = [&started] { ++started; };
    if (!isTarget) step.ResponseArea = RectTransform::Of(window->View()->OtherBtn->GetNode());
    ended = 0;
    CommonGuideHelper::StartGuide(step);
    Wait(0.3f);
    Click("ChestBtn");
    EXPECT_FALSE(CommonGuideHelper::IsGuiding());
    EXPECT_EQ(started, isTarget);
    EXPECT_EQ(ended, isTarget);
    Wait(1);
    EXPECT_FALSE(UICtrlCommonGuide::UICtrl());
  }
}

}  // namespace
