// The phone's camera takes the middle of the upper edge: no page has a text or a button there.
#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TextGraphic.h"
#include "engine/window/Window.h"
#include "support/AllPages.h"

namespace {

using engine::Canvas;
using engine::Node;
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
    constexpr std::string_view kParts[] = {"Icon", "Banner", "LeaderBoard_", "FriendsSearch"};
    return std::ranges::any_of(kParts, [&](std::string_view part) { return name.find(part) != std::string::npos; });
  }
  static void Look(const std::string& name, const Node& page) {
    if (IsPart(name)) return;
    for (const auto* text : page.AllInChildren<engine::TextGraphic>())
      EXPECT_FALSE(!text->text->empty() && IsBehindCamera(text->GetNode())) << name << ": " << *text->text;
    for (const auto* button : page.AllInChildren<engine::Selectable>())
      EXPECT_FALSE(IsBehindCamera(button->GetNode())) << name << ": " << button->GetNode().Name();
  }

 private:
  const Vec2 m_usual = Window::Size();
};

TEST_F(CutOutTest, HidesNothing) {
  VisitWindows(&Look);
  VisitEvents(&Look);
}

}  // namespace
