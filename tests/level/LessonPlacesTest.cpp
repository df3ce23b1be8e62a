// On any phone and tablet, a lesson leaves the board in sight, and what is to be collected in how many moves.
#include "engine/base/Json.h"
#include "engine/window/Window.h"
#include "level/guides/UICtrlNewGuide.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/screen/BoardPlaces.h"
#include "level/windows/screen/UICtrlGame.h"
#include "pack/Lessons.h"
#include "support/BoardGame.h"
#include "support/Content.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "ui/popups/PlaceIn.h"

namespace {

using engine::Rect;
using level::LevelManager;
using level::UICtrlNewGuide;

// All levels with something to say, and what that is.
std::vector<std::pair<config::LevelScriptable, level::NewbieGuideData>> AllLessons() {
  // The steps come from two sources, this table and what StepsOfLesson makes for levels with a
  // lesson of their own. Both go into one list, so that a single table can be searched below.
  engine::Json steps = engine::Json::Parse(tests::ReadContent("levels/NewbieGuideTable.json"));
  std::map<int, config::LevelScriptable> levels;
  // The search ends at the first number without a level, so levels behind a gap would not be
  // looked at.
  for (int number = 1; tests::HasLevel(number); ++number) {
    const config::LevelScriptableData data = tests::ReadLevel(number);
    levels[number] = level::MakeLevel(data, number);
    // The level is already kept at this point, since the table may have steps for it even without
    // a lesson.
    if (data.Lesson == 0) continue;
    for (engine::Json& step : pack::StepsOfLesson(number, data)) steps.Append(std::move(step));
  }
  level::NewbieGuideTable table;
  table.Load(level::NewbieGuideTable::Encode(steps));
  std::vector<std::pair<config::LevelScriptable, level::NewbieGuideData>> lessons;
  for (const auto& [number, its] : levels) {
    // Steps are looked up by level and number from 1 to 9. A missing number is passed over and
    // doesn't end the search; full guides are left out.
    for (int i = 1; i < 10; ++i) {
      const auto* step = table.Lookup(level::NewbieGuideTable::Key(number, i));
      if (step && !step->IsFullGuide()) lessons.emplace_back(its, *step);
    }
  }
  return lessons;
}

struct LessonPlacesTest : tests::WholeGame, testing::WithParamInterface<engine::Vec2> {
  LessonPlacesTest() { engine::Window::SetSize(GetParam()); }
  ~LessonPlacesTest() override { engine::Window::SetSize(m_usual); }

 private:
  // Members are set before the constructor's body runs, so this still holds the size from before
  // the test's own screen.
  const engine::Vec2 m_usual = engine::Window::Size();
};
INSTANTIATE_TEST_SUITE_P(Screens, LessonPlacesTest,
                         testing::Values(engine::Vec2{1080, 1920}, engine::Vec2{1080, 2400},
                                         engine::Vec2{1536, 2048}));

TEST_P(LessonPlacesTest, NoneHidesWhatThePlayerNeeds) {
  ASSERT_TRUE(EnterLevel(1));
  const auto lessons = AllLessons();
  // Without this the loop below would pass on an empty list and prove nothing.
  ASSERT_GT(lessons.size(), 100u);
  ASSERT_TRUE(level::UICtrlGame::UICtrl());
  for (const auto& [its, step] : lessons) {
    LevelManager::Instance().SetLevel(its);
    ASSERT_TRUE(LevelManager::Instance().PrepareGame(1));
    ASSERT_TRUE(UICtrlNewGuide::OpenUI(step));
    const auto& page = *UICtrlNewGuide::UICtrl()->View();
    // All four places are given in the page's coordinates, so they can be compared directly. In
    // them y is the lower edge and Top() the upper one.
    const Rect text = ui::PlaceIn(page, *page.TextGroup_rectTrans), board = level::PlaceOfBoard(page),
               head = ui::PlaceIn(page, *level::UICtrlGame::UICtrl()->View()->TopFather_obj),
               all = engine::RectTransform::Of(page.GetNode())->LocalRect();
    ASSERT_GT(board.height, 0);
    // The text may lie wholly below the board, or above it and below the head. With a board from
    // 600 to 1500 and a head from 1700, text from 1520 to 1680 fits, and text up to 1710 does not.
    const bool isFree = text.Top() < board.y || (text.y > board.Top() && text.Top() < head.y);
    EXPECT_TRUE(isFree && text.y >= all.y)
        << "level " << its.OpenLevel << ": " << text.y << " to " << text.Top() << ", board from " << board.y;
    UICtrlNewGuide::CloseUI();
  }
}

TEST_P(LessonPlacesTest, ItsMoveCanBeMadeAfterThePhoneWasFolded) {
  ASSERT_TRUE(EnterLevel(1));
  const auto lessons = AllLessons();
  const auto lesson = std::ranges::find_if(lessons, [](const auto& each) {
    return each.second.responseType == level::ResponseType::ResponseArea;
  });
  ASSERT_NE(lesson, lessons.end());
  const auto& [its, step] = *lesson;
  LevelManager::Instance().SetLevel(its);
  ASSERT_TRUE(LevelManager::Instance().PrepareGame(1));
  ASSERT_TRUE(UICtrlNewGuide::OpenUI(step));
  const auto& page = *UICtrlNewGuide::UICtrl()->View();
  // The size changes while the guide is open, so the page has to follow. The twenty steps give it
  // time to do so before the cells are tried.
  for (const engine::Vec2 screen : {engine::Vec2{1536, 2048}, {1080, 2400}}) {
    engine::Window::SetSize(screen);
    tests::Windows::Step(20);
    for (const engine::Vec2 cell : step.HandleBoxPosLst) {
      const board::Tiled& tiled = *LevelManager::Instance().Map().GetTiled(int(cell.x), int(cell.y));
      // The back panel takes taps, so it must have a hole at the centre of each cell that the move
      // needs. The cell's x is the row and its y the column, as GetTiled takes them.
      EXPECT_FALSE(page.BackPanel_Rect->IsHit(level::PlaceOf(tiled, page).Center())) << screen.x;
    }
  }
}

}  // namespace
