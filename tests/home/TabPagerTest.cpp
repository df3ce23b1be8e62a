// Home's pages under a finger. Only the areas' page isn't there yet.
#include "engine/content/Template.h"
#include "engine/input/Input.h"
#include "home/GUITabScrollRect.h"
#include "support/Windows.h"

namespace {

using engine::Node;
using engine::Vec2;
using enum home::EnTabTag;

// The fixture is the pager's listener itself. It keeps the last position and writes comings and
// goings in one string: "-2+3" means that page 2 was left and page 3 reached.
struct TabPagerTest : tests::Windows, home::PagerListener {
  std::string told;
  home::GUITabScrollRect* pager = nullptr;
  float position = 2;

  TabPagerTest() {
    // Content reaches from -2 to 3 screen widths, so it is five pages wide. Home takes 0.4 to 0.6
    // of that, which is 0 to 1: exactly the screen. The rows are 5000 high to give the list
    // something to scroll.
    engine::Content::AddBuiltIn("templates/Pages", R"({
      "components": { "RectTransform": { "anchor": "fill", "margin": 0 }, "InvisibleGraphic": {},
                      "GUITabScrollRect": { "content": "Content", "horizontal": true, "vertical": false } },
      "children": [ { "name": "Content", "components": { "RectTransform": { "anchor": [-2, 0, 3, 1], "margin": 0 } },
        "children": [ { "name": "Home", "components": { "RectTransform": { "anchor": [0.4, 0, 0.6, 1], "margin": 0 } },
          "children": [ { "name": "List", "components": { "RectTransform": { "anchor": "fill", "margin": 0 }, "InvisibleGraphic": {},
              "GUIScrollRect": { "content": "Content/Home/List/Rows" } },
            "children": [ { "name": "Rows", "components": { "RectTransform": { "anchor": "fillTop", "pivot": [0.5, 1], "size": [0, 5000] } } } ] } ] } ] } ]
    })");
    Node* node = engine::Instantiate("Pages", engine::Scene::Find("UIRoot/CanvasMain"));
    pager = node->Get<home::GUITabScrollRect>();
    pager->InitScroll(this, enHome);
    // The pager has to know the lists inside the pages, since a finger that starts on one may
    // still mean to turn the page.
    pager->TakeListsOf(*node->Find("Content"));
    Step(2);
  }
  bool HasPage(home::EnTabTag tag) const override { return tag != enAreas; }
  void OnLeavePage(home::EnTabTag tag) override { told += "-" + std::to_string(int(tag)); }
  void OnArrivePage(home::EnTabTag tag) override { told += "+" + std::to_string(int(tag)); }
  void OnPagesMoved(float at, home::EnTabTag, home::EnTabTag) override { position = at; }

  // The second of waiting lets the page come to rest before anything is compared.
  void Drag(Vec2 way, int steps, bool isCancelled = false) {
    Swipe(way, steps, isCancelled);
    Wait(1);
  }
  // The finger goes that far over the screen, in parts of its size; a step lasts 0.016 s.
  static void Swipe(Vec2 way, int steps, bool isCancelled = false) {
    using Kind = engine::WindowEvent::Kind;
    // The way is in parts of the screen: -0.2 across ends at 540 - 216 = 324.
    const Vec2 middle{540, 960}, end = middle + way * Vec2{1080, 1920};
    const auto feed = [](Kind kind, Vec2 at) {
      // One step for each event gives the finger its speed: the same way in more steps is a slower
      // swipe.
      engine::Input::Feed({.kind = kind, .position = at, .pointer = 0});
      Step();
    };
    feed(Kind::PointerDown, middle);
    for (int i = 1; i <= steps; ++i)
      feed(Kind::PointerMove, engine::Lerp(middle, end, float(i) / float(steps)));
    feed(isCancelled ? Kind::PointerCancel : Kind::PointerUp, end);
  }
};

TEST_F(TabPagerTest, OneSwipeTurnsOnePage) {
  // The swipes build on each other, and each starts on the page where the last one ended, the
  // first on 2. A finger going left leads to the higher number. 0.2 of the screen turns the page
  // in 6 steps but not in 40; 0.6 does it even slowly, being more than half. After a cancel the
  // way doesn't count, not even 0.7.
  struct {
    const char* name;
    Vec2 way;
    int steps;
    int page;
    bool isCancelled = false;
  } const swipes[] = {
      {"a quick short one", {-0.2f, 0}, 6, 3},
      {"the same, slowly: back again", {0.2f, 0}, 40, 3},
      {"too short", {0.05f, 0}, 4, 3},
      {"more than half a page, slowly", {0.6f, 0}, 60, 2},
      {"cancelled by the phone", {-0.7f, 0}, 20, 2, true},
      {"to the left", {0.3f, 0}, 6, 1},
      {"towards a page that isn't there", {0.9f, 0}, 10, 1},
      {"upwards", {0, 0.3f}, 8, 1},
  };
  for (const auto& swipe : swipes) {
    Drag(swipe.way, swipe.steps, swipe.isCancelled);
    EXPECT_EQ(int(pager->CurrentPage()), swipe.page) << swipe.name;
    // Compared exactly: the pager must land on the page and not just near it.
    EXPECT_EQ(position, float(swipe.page)) << swipe.name;
    EXPECT_TRUE(pager->UIPopSafeSymbol()) << swipe.name;
  }
}

TEST_F(TabPagerTest, EachOfTwoQuickSwipesTurnsOnePage) {
  constexpr Vec2 kOn{-0.2f, 0}, kBack{0.2f, 0}, kTouch{-0.03f, 0};
  // These go on from each other too, starting on 2. "back and on" goes from 4 to 3 and returns to
  // 4; the touch of 0.03 is too short to turn a page, so the swipe before it still ends on 3.
  struct {
    const char* name;
    Vec2 first, second;
    float between;  // seconds
    int page;
  } const swipes[] = {
      {"on and on", kOn, kOn, 0.15f, 4},
      {"back and back", kBack, kBack, 0.15f, 2},
      {"at once", kOn, kOn, 0, 4},
      {"back and on", kBack, kOn, 0.15f, 4},
      {"it touches it only", kBack, kTouch, 0, 3},
      {"on and back", kOn, kBack, 0, 3},
  };
  for (const auto& swipe : swipes) {
    Swipe(swipe.first, 4);
    // No full second here: the next finger comes after 0.15 s or at once. The second swipe has to
    // count from the page the first one leads to, not from where the pages happen to be.
    Wait(swipe.between);
    Drag(swipe.second, 4);
    EXPECT_EQ(position, float(swipe.page)) << swipe.name;
  }
}

TEST_F(TabPagerTest, AListInAPageScrollsWithoutTurningIt) {
  Node* rows = pager->GetNode().FindDeep("Rows");
  const float before = rows->LocalPosition().y;
  // 0.3 of the height is 576, of which the list must follow by more than 300. The bit sideways
  // mustn't move the page.
  Drag({-0.02f, 0.3f}, 12);
  EXPECT_GT(rows->LocalPosition().y, before + 300);
  EXPECT_EQ(position, 2);
  Drag({-0.4f, 0.02f}, 8);
  EXPECT_EQ(position, 3) << "across the list";
}

TEST_F(TabPagerTest, ATabLeadsAcrossSeveralPages) {
  pager->Jump2Page(enCollection);
  Wait(0.1f);
  // While the pages slide, the pager says that no window should pop up.
  EXPECT_FALSE(pager->UIPopSafeSymbol());
  pager->Jump2Page(enLeaderBoard);  // changed their mind
  Wait(1);
  EXPECT_EQ(position, 1);
  // The first goal was given up on the way, so it is never told as reached, and home is told as
  // left just once.
  EXPECT_EQ(told, "-2+1");
  // This jump needs no time, so position and tale are right without a wait.
  pager->Jump2PageRightNow(enTeam);
  EXPECT_EQ(position, 3);
  EXPECT_EQ(told, "-2+1-1+3");
}

TEST_F(TabPagerTest, ComingAndGoingIsToldInPairs) {
  Drag({0.05f, 0}, 4);
  EXPECT_EQ(told, "") << "it slides back";
  pager->Jump2PageRightNow(enHome);
  EXPECT_EQ(told, "") << "he is there";
  pager->Jump2Page(enTeam);
  Wait(1);
  pager->Leave();
  // The page was left already; a second time adds nothing.
  pager->Leave();
  EXPECT_EQ(told, "-2+3-3");
  // Starting again on home isn't told as an arrival, so "-2" follows "-3" directly.
  pager->InitScroll(this, enHome);
  Drag({-0.2f, 0}, 6);
  EXPECT_EQ(told, "-2+3-3-2+3");
}

}  // namespace
