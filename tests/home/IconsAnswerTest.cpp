// Whatever home still has to say, a tapped icon answers.
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "home/icons/HomeIcon.h"
#include "home/UIViewIcon.h"
#include "player/User.h"
#include "support/OverHome.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/PlaceIn.h"

namespace {

using engine::Vec2;
using player::User;
using tests::LeaveAllWindows;
using tests::Windows;
using ui::GUIManager;

// Each test value starts a whole game of its own. The test then moves the clock on, taps the
// middle of each icon it finds and compares the name of the last opened window before and after.
struct IconsAnswerTest : tests::WholeGame, testing::WithParamInterface<int> {
  IconsAnswerTest() : WholeGame(true, GetParam()) {}
  // No page at that point gives an empty string, which matches no class name, so the icon is
  // passed over.
  static std::string PageOver(Vec2 screen) {
    const ui::UIViewBase* page = ui::PageAt(screen);
    return page ? page->Ctrl()->ClassName() : "";
  }
  // Down and up get a step each, at the same point, so that the game sees a tap and not a drag.
  static void Tap(Vec2 at) {
    using Kind = engine::WindowEvent::Kind;
    engine::Input::Feed({.kind = Kind::PointerDown, .position = at, .pointer = 0});
    Windows::Step();
    engine::Input::Feed({.kind = Kind::PointerUp, .position = at, .pointer = 0});
    Windows::Step();
  }
};

TEST_P(IconsAnswerTest, WithinTwoSeconds) {
  constexpr int kDays = 8;
  int tapped = 0;
  for (int day = 0; day < kDays; day += 2) {  // other events are open
    // The first round adds nothing, the next three add two days each: 0, 2, 4 and 6 days after the
    // start.
    User::Instance().FixAppTime(User::Instance().AppTime.Get().AddDays(day > 0 ? 2 : 0));
    Windows::Wait(3);
    LeaveAllWindows();
    const auto all = engine::Scene::All<home::UIViewIcon>();
    const std::vector<engine::Ref<home::UIViewIcon>> icons(all.begin(), all.end());  // one may go meanwhile
    for (const auto& icon : icons) {
      if (!icon || !ui::IsSeen(engine::RectTransform::Of(icon->GetNode()))) continue;
      // A controller that is no HomeIcon gives null here, and its icon is tapped without this
      // question.
      if (const auto* event = dynamic_cast<home::HomeIcon*>(icon->Ctrl()); event && !event->IsAvailable)
        continue;  // its event is over
      const Vec2 at = engine::Canvas::MiddleOnScreen(icon->GetNode());
      if (PageOver(at) != "UICtrlTab") continue;  // beyond the screen's edge
      // Copied before the tap, since the icon may be gone when a failure prints its name.
      const std::string name = icon->GetNode().Name(),
                        before = GUIManager::Instance().GetRecentOpenUIString();
      Tap(at);
      Windows::Wait(2);
      ++tapped;
      // Leaving home counts as an answer, but it ends the whole test, the count below included.
      if (!IsAtHome()) return;  // it leads away from there
      EXPECT_NE(GUIManager::Instance().GetRecentOpenUIString(), before) << name;
      LeaveAllWindows();
    }
  }
  // Without this, a run that skipped its icons would pass.
  EXPECT_GT(tapped, 4);
}

INSTANTIATE_TEST_SUITE_P(AtLevel, IconsAnswerTest, testing::Values(20, 60, 120));

}  // namespace
