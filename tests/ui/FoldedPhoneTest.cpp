// Whoever unfolds his phone finds each page as if he had opened it there.
#include <optional>

#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TextGraphic.h"
#include "engine/window/Window.h"
#include "events/waterrace/WaterRaceActivityManager.h"
#include "events/waterrace/WaterRaceWindows.h"
#include "home/HomePages.h"
#include "player/User.h"
#include "support/AllPages.h"
#include "support/OverHome.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using engine::Node;
using engine::Vec2;
using engine::Window;

// Opens a page in one window size, changes the size under it, and compares its parts with those of
// the same page opened anew in the second size. PartsOf notes names and places, FromNearest pairs
// them, and Compare leads through the steps and restores the first size. The suite runs in both
// directions, folded to unfolded and back.
constexpr Vec2 kFolded{1080, 2400}, kUnfolded{1536, 2048};

struct FoldedPhoneTest : tests::AllPages, testing::WithParamInterface<bool> {
  const Vec2 m_before = GetParam() ? kFolded : kUnfolded, m_after = GetParam() ? kUnfolded : kFolded;
  FoldedPhoneTest() { Window::SetSize(m_before); }
  ~FoldedPhoneTest() override { Window::SetSize(m_usual); }

  // Buttons, texts and boats that stand still.
  using Parts = std::vector<std::pair<std::string, Vec2>>;
  static Parts PartsOf(const Node& page) {
    constexpr float kCalm = 0.4f;
    // Parts may vanish during the wait, so each is checked again before it is read.
    std::vector<engine::Ref<const Node>> nodes;
    for (const auto* button : page.AllInChildren<engine::Selectable>())
      nodes.emplace_back(&button->GetNode());
    for (const auto* text : page.AllInChildren<engine::TextGraphic>()) nodes.emplace_back(&text->GetNode());
    if (const Node* boats = page.FindDeep("Boats"))
      nodes.insert(nodes.end(), boats->Children().begin(), boats->Children().end());
    const auto lookAt = [&nodes] {
      Parts places;
      for (const auto& node : nodes)
        places.emplace_back(node ? node->Name() : "", node ? engine::Canvas::MiddleOnScreen(*node) : Vec2());
      return places;
    };
    Parts before = lookAt();
    tests::Windows::Wait(kCalm);
    const Parts after = lookAt();
    // What has moved by more than a point loses its name, and FromNearest never matches an empty
    // one.
    for (size_t i = 0; i < before.size(); ++i)
      if ((before[i].second - after[i].second).Length() > 1) before[i].first.clear();
    return before;
  }

  // Rows of a list may come in any order; nothing: there is no such part.
  static std::optional<Vec2> FromNearest(const Parts& parts, const std::string& name, Vec2 place) {
    std::optional<Vec2> nearest;
    for (const auto& [other, at] : parts) {
      const bool isOfName = !name.empty() && other == name;
      // Keeps the way to the nearest namesake, not its place: for 100, 100 with namesakes at 100,
      // 300 and 100, 104 it gives 0, 4.
      if (isOfName && (!nearest || (at - place).Length() < nearest->Length())) nearest = at - place;
    }
    return nearest;
  }

  void Compare(const std::string& name, const Node& page) {
    constexpr float kNear = 8;  // points
    const bool isPartOfPage = dynamic_cast<const home::TabPage*>(ui::GUIManager::Instance().GetUI(name)) ||
                              name.starts_with("UICtrlBuffBanner");
    if (isPartOfPage) return;  // which places it
    Window::SetSize(m_after);
    tests::Windows::Wait(2);
    // Noted as plain names and places before the page is opened again, so the comparison no longer
    // needs the old nodes.
    const Parts unfolded = PartsOf(page);
    if (const Page anew = OpenAgain(); anew.node && anew.name == name) {
      tests::Windows::Wait(1);
      for (const auto& [part, place] : PartsOf(*anew.node)) {
        const std::optional<Vec2> away = FromNearest(unfolded, part, place);
        // A part without a namesake is passed over: places are compared here, not what the page
        // contains.
        if (!away) continue;
        // The straight distance counts: 6 points across and 6 down make about 8.5 and fail.
        EXPECT_LT(away->Length(), kNear) << name << ": " << part << " " << away->x << ", " << away->y;
      }
    }
    Window::SetSize(m_before);
    tests::Windows::Wait(1);
  }

 private:
  // Members are set before the constructor's body runs, so this still holds the size from before
  // the test.
  const Vec2 m_usual = Window::Size();
};

INSTANTIATE_TEST_SUITE_P(Ways, FoldedPhoneTest, testing::Bool());

TEST_P(FoldedPhoneTest, UnfoldedItShowsEachPageAsIfItHadBeenOpenedThere) {
  const Look look = [this](const std::string& name, const Node& page) { Compare(name, page); };
  VisitTabs(look);
  VisitWindows(look);
  VisitEvents(look);
}

TEST_P(FoldedPhoneTest, BoatsStayInTheirLanes) {
  auto& race = events::WaterRaceActivityManager::Instance();
  GoHome();
  player::User& user = player::User::Instance();
  // Sets the clock an hour past the opening: with 600 seconds to go it moves on by 4200.
  user.FixAppTime(user.AppTime.Get().AddSeconds(race.GetSecondsToNextOpen() + 3600));
  ASSERT_TRUE(Comes([&] { return race.IsOpen(); }));
  ASSERT_TRUE(race.Start([] {}));
  for (int level = 2; level > 0; --level) race.OnLevelBegins(), race.SyncRealData(), race.SyncTempData();
  const auto open = [this]() -> Page {
    tests::LeaveAllWindows();
    auto* page = events::UICtrlWaterRaceProgress::OpenUI();
    tests::Windows::Wait(5);  // they sail
    return {"UICtrlWaterRaceProgress", &page->View()->GetNode()};
  };
  Visit(open, [this](const std::string& name, const Node& page) {
    // PartsOf quietly leaves out boats it can't find; without this check the test could pass
    // without having compared one.
    ASSERT_TRUE(page.FindDeep("Boats"));
    Compare(name, page);
  });
}

}  // namespace
