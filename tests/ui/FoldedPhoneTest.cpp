// Whoever unfolds his phone finds each page as if he had opened it there.
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/window/Window.h"
#include "support/AllPages.h"
#include "support/Windows.h"

namespace {

using engine::Node;
using engine::Vec2;
using engine::Window;

constexpr Vec2 kFolded{1080, 2400}, kUnfolded{1536, 2048};

struct FoldedPhoneTest : tests::AllPages, testing::WithParamInterface<bool> {
  const Vec2 m_before = GetParam() ? kFolded : kUnfolded, m_after = GetParam() ? kUnfolded : kFolded;
  FoldedPhoneTest() { Window::SetSize(m_before); }
  ~FoldedPhoneTest() override { Window::SetSize(m_usual); }

  struct Button {
    std::string name;
    Vec2 place;
  };
  static std::vector<Button> Buttons(const Node& page) {
    std::vector<Button> buttons;
    for (const auto* button : page.AllInChildren<engine::Selectable>())
      buttons.push_back({button->GetNode().Name(), engine::Canvas::MiddleOnScreen(button->GetNode())});
    return buttons;
  }

  void Compare(const std::string& name, const Node& page) {
    Window::SetSize(m_after);
    tests::Windows::Wait(2);
    const std::vector<Button> unfolded = Buttons(page);
    const Page anew = OpenAgain();
    if (anew.node) {
      const std::vector<Button> opened = Buttons(*anew.node);
      EXPECT_EQ(unfolded.size(), opened.size()) << name;
      for (size_t i = 0; i < std::min(unfolded.size(), opened.size()); ++i) {
        const Vec2 away = unfolded[i].place - opened[i].place;
        if (unfolded[i].name != opened[i].name) break;
        EXPECT_LT(away.Length(), 15) << name << ": " << opened[i].name << " " << away.x << ", " << away.y;
      }
    }
    Window::SetSize(m_before);
    tests::Windows::Wait(1);
  }

 private:
  const Vec2 m_usual = Window::Size();
};

INSTANTIATE_TEST_SUITE_P(Ways, FoldedPhoneTest, testing::Bool());

TEST_P(FoldedPhoneTest, DISABLED_UnfoldedItShowsEachPageAsIfItHadBeenOpenedThere) {
  const Look look = [this](const std::string& name, const Node& page) { Compare(name, page); };
  VisitTabs(look);
  VisitWindows(look);
  VisitEvents(look);
}

}  // namespace
