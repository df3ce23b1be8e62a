// The phone's camera takes the middle of the upper edge: no page has a text or a button there, and what makes room for it
// covers nothing else.
#include <algorithm>
#include <set>

#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TextGraphic.h"
#include "engine/window/Window.h"
#include "support/AllPages.h"
#include "ui/core/UIEvents.h"

namespace {

using engine::Canvas;
using engine::Node;
using engine::RectTransform;
using engine::Vec2;
using engine::Window;

constexpr Vec2 kPhone{1080, 2400};
constexpr float kCutOut = 140;

struct CutOutTest : tests::AllPages {
  CutOutTest() {
    Window::SetSize(kPhone);
    Window::SetSafeArea({0, 0, kPhone.x, kPhone.y - kCutOut});
  }
  ~CutOutTest() override {
    Window::SetSafeArea({});
    Window::SetSize(m_usual);
  }

  // Half of it may reach up there: letters have room above them, and ribbons an edge.
  static bool IsBehindCamera(const Node& node) {
    const Vec2 middle = Canvas::MiddleOnScreen(node);
    return middle.y > kPhone.y - kCutOut && middle.y < kPhone.y && middle.x > 0 && middle.x < kPhone.x;
  }
  // What lies in a page has its place from there.
  static bool IsPart(const std::string& name) {
    constexpr std::string_view kParts[] = {"Icon",         "Banner",           "TabLeaderBoard",
                                           "LeaderBoard_", "CollectCardsMain", "FriendsSearch"};
    return std::ranges::any_of(kParts,
                               [&](std::string_view part) { return name.find(part) != std::string::npos; });
  }
  static void Look(const std::string& name, const Node& page) {
    if (IsPart(name)) return;
    for (const auto* text : page.AllInChildren<engine::TextGraphic>())
      EXPECT_FALSE(!text->text->empty() && IsBehindCamera(text->GetNode())) << name << ": " << *text->text;
    for (const auto* button : page.AllInChildren<engine::Selectable>())
      EXPECT_FALSE(IsBehindCamera(button->GetNode())) << name << ": " << button->GetNode().Name();
  }

  static void SetCamera(float cutOut) {
    Window::SetSafeArea({0, 0, kPhone.x, kPhone.y - cutOut});
    core::EventDispatcher::Notify(ui::event::OnScreenResolutionChanged);
  }

  // Texts and buttons that lie over each other, but for a small part. What a list has scrolled away isn't seen.
  using Pairs = std::set<std::pair<const Node*, const Node*>>;
  static Pairs Covered(const Node& page) {
    std::vector<std::pair<const Node*, engine::Rect>> parts;
    const auto add = [&](const Node& part) {
      if (part.GetInParent<engine::ScrollRect>()) return;
      const auto corners = RectTransform::Of(part)->WorldCorners();
      parts.emplace_back(&part, engine::Rect{corners[0].x, corners[0].y, corners[2].x - corners[0].x,
                                             corners[2].y - corners[0].y});
    };
    for (const auto* text : page.AllInChildren<engine::TextGraphic>())
      if (!text->text->empty()) add(text->GetNode());
    for (const auto* button : page.AllInChildren<engine::Selectable>()) add(button->GetNode());
    Pairs covered;
    for (const auto& [one, a] : parts) {
      for (const auto& [other, b] : parts) {
        const engine::Rect common = Common(a, b);
        const float smaller = std::min(a.width * a.height, b.width * b.height);
        if (one < other && !common.IsEmpty() && common.width * common.height > smaller / 3)
          covered.emplace(one, other);
      }
    }
    return covered;
  }
  static void Compare(const std::string& name, const Node& page) {
    if (name == "UICtrlHomepage") return;  // whose room is given by what it lies in
    const Pairs covered = Covered(page);
    SetCamera(0);
    const Pairs usual = Covered(page);
    SetCamera(kCutOut);
    for (const auto& [one, other] : covered)
      EXPECT_TRUE(usual.contains({one, other})) << name << ": " << one->Name() << ", " << other->Name();
  }

 private:
  const Vec2 m_usual = Window::Size();
};

// The title or the counters of a page stand right below it. The team's has neither without a server.
TEST_F(CutOutTest, IsGivenItsRoomOnce) {
  VisitTabs([](const std::string& name, const Node& page) {
    float highest = 0;
    for (const auto* text : page.AllInChildren<engine::TextGraphic>())
      if (!text->text->empty()) highest = std::max(highest, Canvas::MiddleOnScreen(text->GetNode()).y);
    EXPECT_TRUE(name == "team" || highest > kPhone.y - 2 * kCutOut) << name << ": " << highest;
  });
}

TEST_F(CutOutTest, HidesNothing) {
  VisitTabs(&Look);
  VisitWindows(&Look);
  VisitEvents(&Look);
}

TEST_F(CutOutTest, BringsNothingOverSomethingElse) {
  VisitWindows(&Compare);
  VisitEvents(&Compare);
}

}  // namespace
