// What changes the look of a window: tabs, switches, pages and themes.
#include <gmock/gmock.h>

#include "engine/content/Template.h"
#include "engine/draw/Picture.h"
#include "engine/input/Input.h"
#include "support/Windows.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/TabGroupController.h"
#include "ui/widgets/lists/TabSliderSwitch.h"
#include "ui/widgets/SmallAnimations.h"
#include "ui/widgets/TopDynamicCanvasListener.h"
#include "ui/widgets/UIDimGroup.h"

namespace {

using engine::Color;
using engine::Content;
using engine::Node;
using engine::RectTransform;
using engine::Vec2;
using namespace ui;

struct TabsAndPagesTest : tests::Windows {
  Node* canvas = engine::Scene::Find("UIRoot/CanvasMain");
  // Registers the JSON as the template Piece and puts an instance below the main canvas, so that
  // each test carries its own layout.
  Node* Make(const char* json) {
    Content::AddBuiltIn("templates/Piece", json);
    return engine::Load<engine::Template>("Piece")->Instantiate(canvas);
  }
  static float PlaceOf(const Node* node) { return RectTransform::Of(*node)->GetAnchoredPosition().x; }
  // The picture and the sprite share one name. The size of 8 by 8 is what the theme test looks for
  // later.
  static void AddSprite(const std::string& name) {
    Content::AddBuiltIn("pictures/" + name, engine::Picture(8, 8, {255, 0, 0, 255}).ToPng());
    Content::AddBuiltIn("sprites/" + name,
                        engine::SpriteData{.picture = name, .width = 8, .height = 8}.Encode());
  }
  // A finger goes that way over the middle of the page, in so many steps.
  static void Drag(Vec2 way, int steps) {
    using Kind = engine::WindowEvent::Kind;
    // Half of a page of 1080 by 1920.
    const Vec2 middle{540, 960};
    // A frame runs after each event, so the number of steps is also the number of frames a drag
    // lasts.
    const auto feed = [](Kind kind, Vec2 at) {
      engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
      Step();
    };
    feed(Kind::PointerDown, middle);
    // The finger covers an equal share in each step: -150 in 4 steps is 37.5 a frame, -600 in 30
    // steps only 20. So a short way can be fast and a long one slow. The last move already reaches
    // the end, where the finger is then lifted.
    for (int i = 1; i <= steps; ++i) feed(Kind::PointerMove, middle + way * (float(i) / float(steps)));
    feed(Kind::PointerUp, middle + way);
  }
  // The callbacks write here, so one comparison checks which of them came, how often and in what
  // order.
  std::string told;
  void OnTab(int tab) { told += std::to_string(tab) + " "; }
  void OnTap(int tab) { told += "tap" + std::to_string(tab) + " "; }
};

TEST_F(TabsAndPagesTest, OneTabIsChosen) {
  // The group must not start by itself: the callbacks and the rules for showing tabs are set
  // first, and InitializeTabs is called by hand below.
  Node* node = Make(R"({ "components": { "RectTransform": { "size": [900, 100] }, "HorizontalLayout": {},
      "TabGroupController": { "tabs": ["A", "B", "C"], "layoutGroup": "", "isStartAutoInitialize": false } },
    "children": [
      { "name": "A", "components": { "Image": {}, "Button": {}, "TabItemComponent": { "tabButton": "A" } } },
      { "name": "B", "components": { "Image": {}, "Button": {}, "TabItemComponent": { "tabButton": "B" } } },
      { "name": "C", "components": { "Image": {}, "Button": {}, "TabItemComponent": { "tabButton": "C", "selectedRoot": "C/Chosen" } },
        "children": [ { "name": "Chosen", "components": { "RectTransform": {} } } ] } ] })");
  auto* tabs = node->Get<TabGroupController>();
  tabs->OnTabChanged.Add(engine::On<&TabsAndPagesTest::OnTab>(this));
  tabs->OnTabChangedManual.Add(engine::On<&TabsAndPagesTest::OnTap>(this));
  // Tab 1 is hidden, and the negative show index turns the order round: C has -2 and A has 0, so C
  // lies to the left of A.
  tabs->IsTabVisible = [](int tab) { return tab != 1; };
  tabs->GetTabShowIndex = [](int tab) { return -tab; };
  tabs->InitializeTabs();
  // The first choice is told as a change but not as a tap, which only a click on a tab brings.
  EXPECT_EQ(told, "0 ");
  Node *a = node->Find("A"), *b = node->Find("B"), *c = node->Find("C");
  EXPECT_LT(PlaceOf(c), PlaceOf(a));
  EXPECT_FALSE(c->Find("Chosen")->IsActive());

  // Kept because choosing C makes it the last sibling, and a layout that goes by sibling order
  // could move it.
  const float place = PlaceOf(c);
  c->Get<GUIButton>()->Click();
  Step(2);
  EXPECT_EQ(told, "0 2 tap2 ");
  EXPECT_TRUE(c->Find("Chosen")->IsActive());
  EXPECT_EQ(c->SiblingIndex(), 2) << "above the others";
  EXPECT_EQ(PlaceOf(c), place) << "and where it was";
  // None of these changes the tab: 2 is chosen already, 1 is hidden and 7 is outside 0 to 2.
  tabs->SwitchTab(2);
  tabs->SwitchTab(1);
  tabs->SwitchTab(7);
  EXPECT_EQ(told, "0 2 tap2 ");

  // Tab 1 is shown first and chosen then, and the callback comes after the change was told. The
  // show indexes are now 0, -1 and -2, which gives C, B, A from left to right.
  tabs->SetTabVisibleAndSwitchTab(1, true, [&] { told += "done"; });
  EXPECT_EQ(told, "0 2 tap2 1 done");
  EXPECT_LT(PlaceOf(c), PlaceOf(b));
  EXPECT_LT(PlaceOf(b), PlaceOf(a));
}

TEST_F(TabsAndPagesTest, ASwitchTellsOnceAfterItsKnobHasArrived) {
  auto* onOff = engine::Instantiate("TabSliderSwitch", canvas)->Get<TabSliderSwitch>();
  onOff->Init(false, EnSliderType::Notification, [&](bool on, EnSliderType type) {
    told += on && type == EnSliderType::Notification ? "on " : "off ";
  });
  EXPECT_EQ(onOff->Slider_rect->GetAnchoredPosition().x, -83.5f);
  onOff->Btn->Click();
  // The second click comes while the knob is still on its way and doesn't count, or the switch
  // would end up off or tell twice.
  onOff->Btn->Click();
  EXPECT_EQ(told, "");
  Wait(0.5f);
  EXPECT_EQ(told, "on ");
  EXPECT_EQ(onOff->Slider_rect->GetAnchoredPosition().x, 71.2f);
  EXPECT_TRUE(onOff->On_obj->IsActive());
  // Setting the state from code moves the switch without calling back, so whoever changed the
  // setting doesn't hear of it again.
  onOff->SetTabState(false);
  EXPECT_EQ(told, "on ") << "changed elsewhere";
  // Without its animation the switch has no clip to wait for. The two steps let the destruction
  // finish; after that Switch must call back before it returns. The state was off, so it says on
  // again.
  onOff->Root_ani->Destroy();
  Step(2);
  onOff->Switch();
  EXPECT_EQ(told, "on on ") << "at once, without a clip";
}

TEST_F(TabsAndPagesTest, AViewRestsOnAPage) {
  // Five pages share 5000 units behind a view of 1000, which leaves 4000 to scroll. Page n
  // therefore rests at n / 4: page 2 at 0.5 and page 4 at 1.
  Node* node = Make(R"({ "components": { "RectTransform": { "size": [1000, 1000] }, "InvisibleGraphic": {},
      "ScrollRect": { "content": "Pages", "horizontal": true, "vertical": false }, "PageView": { "rect": "", "smooting": 0.2 } },
    "children": [ { "name": "Pages", "components": { "RectTransform": { "size": [5000, 1000] } }, "children": [
      { "components": { "RectTransform": {} } }, { "components": { "RectTransform": {} } },
      { "components": { "RectTransform": {} } }, { "components": { "RectTransform": {} } },
      { "components": { "RectTransform": {} } } ] } ] })");
  auto* pages = node->Get<PageView>();
  const auto at = [&] { return pages->rect->NormalizedPosition().x; };
  pages->Init(5);
  pages->pageTo(2);
  EXPECT_NEAR(at(), 0.5f, 0.001f);
  struct Case {
    const char* what;
    Vec2 way;
    int steps;
    int page;
  };
  // The cases build on each other, each starting on the page where the one before ended: 2, 3, 2,
  // 2, 3. Their order can't be changed without changing the expected pages. A fast drag turns the
  // page after 150 units, while a slow one of 200 falls back and one of 600 goes on.
  for (const Case& c : {Case{"a swipe onwards", {-150, 0}, 4, 3},
                        {"a swipe back", {150, 0}, 4, 2},
                        {"a slow drag, not far enough", {-200, 0}, 30, 2},
                        {"a slow drag", {-600, 0}, 30, 3}}) {
    SCOPED_TRACE(c.what);
    Drag(c.way, c.steps);
    pages->NextPage(0);  // ignored while it turns
    Wait(0.5f);
    EXPECT_EQ(pages->CurrentPageIndex(), c.page);
    EXPECT_NEAR(at(), float(c.page) / 4, 0.001f);
  }
  pages->pageTo(1);
  // The second swipe begins 0.1 seconds after the first has ended, and both must count: from page
  // 1 to page 3.
  for (int swipe = 0; swipe < 2; ++swipe) Drag({-150, 0}, 4), Wait(0.1f);
  Wait(0.5f);
  EXPECT_EQ(pages->CurrentPageIndex(), 3) << "two quick swipes";
  // A page beyond the end becomes the last one, index 4 of five.
  pages->pageTo(7, false);
  EXPECT_EQ(pages->CurrentPageIndex(), 4);
}

TEST_F(TabsAndPagesTest, AThemeChangesAllWidgetsBelow) {
  // The number of the theme takes the place of {0}, so theme 3 finds banner_3 and Flag_3. Theme 4
  // has a flag but neither a banner nor a colour here.
  AddSprite("banner_3");
  Content::AddBuiltIn("templates/Flag_3", R"({ "components": { "RectTransform": {} } })");
  Content::AddBuiltIn("templates/Flag_4", R"({ "components": { "RectTransform": {} } })");
  Node* node = Make(R"({ "components": { "RectTransform": {}, "HotfixController": {} }, "children": [
      { "name": "Banner", "components": { "Image": {}, "HotfixImage": { "urlTemplate": "banner_{0}" } } },
      { "name": "Title", "components": { "Text": {}, "HotfixText": { "materialConfigs": [ { "theme": "3", "materialName": "Title" } ] } } },
      { "name": "Flag", "components": { "RectTransform": {}, "HotfixPrefab": { "urlTemplate": "Flag_{0}" } } },
      { "name": "Line", "components": { "Image": { "color": "#112233" }, "HotfixColor": { "targets": ["Line"], "solidColorImages": true,
          "colorConfigs": [ { "theme": "3", "color": "#FF0000" } ] } } } ] })");
  auto* themes = node->Get<HotfixController>();
  auto* line = node->Find("Line")->Get<engine::Image>();
  // Theme 3 gives the title a look by this name, so the look has to exist before the theme is set.
  Content::AddBuiltIn("textlooks/Title", "{}");
  themes->SetTheme(3);
  EXPECT_EQ(node->Find("Banner")->Get<engine::Image>()->NativeSize(), Vec2(8, 8));
  EXPECT_TRUE(*node->Find("Title")->Get<SimpleTextMeshPro>()->look);
  EXPECT_EQ(node->Find("Flag")->ChildCount(), 1);
  EXPECT_EQ(*line->color, Color::Hex(0xFF0000));
  themes->SetTheme(4);
  // One child means that the flag of theme 3 was taken away before or after that of theme 4 came,
  // not left beside it.
  EXPECT_EQ(node->Find("Flag")->ChildCount(), 1) << "the other flag went back";
  // Theme 4 has no colour in the list, so the line returns to the colour it had before any theme.
  EXPECT_EQ(*line->color, Color::Hex(0x112233));
}

TEST_F(TabsAndPagesTest, WhatCantBeHadIsDimmedAndComesBackAsItWas) {
  Node* node =
      Make(R"({ "components": { "Image": { "color": "#FF0000" }, "UIDimGroup": { "rootNodes": [""] } },
      "children": [ { "name": "Price", "components": { "Text": { "color": "#00FF00" } } } ] })");
  auto* group = node->Get<UIDimGroup>();
  const auto price = [&] { return *node->Find("Price")->Get<SimpleTextMeshPro>()->color; };
  // Dimming twice in a row must not store the dimmed colour as the original one, or the price
  // would stay grey. The second round shows that the colours are kept correctly again after they
  // were given back.
  for (int i = 0; i < 2; ++i) {
    group->SetDim(true);
    group->SetDim(true);
    EXPECT_EQ(price(), UIDimGroup::DEFAULT_DIM_COLOR);
    group->SetDim(false);
    EXPECT_EQ(price(), Color::Hex(0x00FF00));
  }
}

TEST_F(TabsAndPagesTest, APageOpensThoughOneOfItsPartsHasGone) {
  Node* node = Make(R"({ "components": { "RectTransform": {}, "CommonScaleAniController": { "AniCurves": [
      { "Obj": "A", "ScaleCurve": [[0, 0], [0.2, 1]], "IntervalTime": 0.1 },
      { "Obj": "B", "ScaleCurve": [[0, 0], [0.2, 1]], "IntervalTime": 0.1 } ] } },
    "children": [ { "name": "A" }, { "name": "B" } ] })");
  auto* opening = node->Get<CommonScaleAniController>();
  opening->PlayOpenAnimation([&] { told += "open"; });
  Wait(0.2f);
  EXPECT_GT(node->Find("A")->LocalScale().x, 0);
  EXPECT_FALSE(opening->IsAllAniScaleEnd());
  // B goes while the opening still runs. The end must be told all the same, and A must reach its
  // full size, or whoever waits for the page to open would wait for ever.
  node->Find("B")->Destroy();
  Wait(0.4f);
  EXPECT_EQ(told, "open");
  EXPECT_EQ(node->Find("A")->LocalScale().x, 1);
}

// An icon in a column that cuts it off; its text is to be seen whole.
TEST_F(TabsAndPagesTest, AnIconsTextIsLiftedAboveItsColumnAndComesBack) {
  Node* above = Node::Create("Above", canvas);
  Node* icon = Make(
      R"({ "components": { "RectTransform": {}, "TopDynamicCanvasListener": { "Animator": "", "TextNode": "Place/Text" } },
      "children": [ { "name": "Place", "position": [30, 40], "children": [ { "name": "Text" } ] } ] })");
  Node *place = icon->Find("Place"), *text = place->Find("Text");
  // Without a column there is nowhere to lift the text to, so it stays where it is.
  icon->Get<TopDynamicCanvasListener>()->UpdateTopNodePosition(nullptr);
  Step(2);
  EXPECT_EQ(text->Parent(), place) << "there is no such column";
  icon->Get<TopDynamicCanvasListener>()->UpdateTopNodePosition(above);
  // A lifted text no longer inherits the icon's scale, so the listener has to carry it over: the
  // text's own scale becomes 0.5. Its position must follow its old parent in the same way.
  icon->SetLocalScale(0.5f);
  Step(2);
  EXPECT_EQ(text->Parent(), above);
  EXPECT_EQ(text->Position(), place->Position());
  EXPECT_EQ(text->LocalScale().x, 0.5f);
  // The text goes back at once, with no frame in between; otherwise it would stay visible above a
  // hidden icon.
  icon->SetActive(false);
  EXPECT_EQ(text->Parent(), place);
  icon->SetActive(true);
  Step(2);
  // The reference turns false once the node is destroyed. While lifted, the text isn't a child of
  // the icon, so destroying the icon doesn't take it along by itself; the listener must see to
  // that.
  const engine::Ref<Node> lifted = text;
  icon->Destroy();
  Step(2);
  EXPECT_FALSE(lifted);
}

}  // namespace
