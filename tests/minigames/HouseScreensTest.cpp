// On any phone and tablet, each step of a house can be tapped where it is to be done.
#include <optional>

#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "engine/content/Content.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "minigames/house/StoryMiniGameController.h"
#include "minigames/house/StoryMiniGameData.h"
#include "minigames/house/StoryMiniGameWindows.h"
#include "minigames/MiniGamesManager.h"
#include "support/Content.h"
#include "support/WholeGame.h"
#include "support/Windows.h"

namespace {

using namespace minigames;
using tests::Windows;

// The parameter is the size of the window, set once the game is up. It outlives the fixture, so
// the destructor puts the usual one back for the tests that follow.
struct HouseScreensTest : tests::WholeGame, testing::WithParamInterface<engine::Vec2> {
  HouseScreensTest() : WholeGame(true, 300) { engine::Window::SetSize(GetParam()); }
  ~HouseScreensTest() override { engine::Window::SetSize(m_usual); }
  static bool IsOffered() { return Windows::IsShown("BuildBtn"); }
  static void LoadLevels(int house) {
    for (const auto* step : config::GameTable::StoryMiniGameStepTableAsset.GetSortedSteps(house)) {
      const std::string name = "levels/trials/" + std::to_string(StoryMiniGameManager::LevelNumber(*step));
      // The content is registered without the ending, but read and encoded under the file's full
      // name.
      engine::Content::AddBuiltIn(
          name, config::EncodeContent(name + ".txt", tests::ReadContent(name + ".txt")).bytes);
    }
  }

 private:
  // Members are initialised before the constructor's body runs, so this is the size from before
  // SetSize.
  const engine::Vec2 m_usual = engine::Window::Size();
};
// From a tablet with 3:4 to a long phone with 9:20; the whole walk through the houses is done on
// each.
INSTANTIATE_TEST_SUITE_P(Screens, HouseScreensTest,
                         testing::Values(engine::Vec2{1536, 2048}, engine::Vec2{1080, 1920},
                                         engine::Vec2{1080, 2400}));

TEST_P(HouseScreensTest, EachStepCanBeBegunAndBegunAgain) {
  ASSERT_TRUE(Comes(IsAtHome));
  StoryMiniGameData::Instance().Clear();  // of the player before
  for (const auto* house : StoryMiniGameManager::GetAllStoryMiniGames()) {
    LoadLevels(house->SceneID);
    ASSERT_TRUE(StoryMiniGameManager::Instance().EnterMiniGame(house->ID, "test"));
    ASSERT_TRUE(Comes(IsOffered));
    // Each round builds one step: its level is begun and left twice, and then the step is played
    // by itself.
    while (!StoryMiniGameManager::IsGameCompleted(house->SceneID)) {
      const size_t built = StoryMiniGameManager::GetCompletedStepOrders(house->SceneID).size();
      SCOPED_TRACE(testing::Message() << "house " << house->SceneID << ", step " << built + 1);
      StoryMiniGameContext& context = *StoryMiniGameController::CurrentContext();
      // Empty at the first tap, where value_or compares the place with itself and the distance is
      // 0. From the second tap on, the button has to be where it was, give or take its bobbing.
      std::optional<engine::Vec2> before;
      for (int tap = 0; tap < 2; ++tap) {
        Windows::Wait(1);
        const UIViewStoryMiniGameMain& page = *UICtrlStoryMiniGameMain::UICtrl()->View();
        const engine::Vec2 at = engine::Canvas::MiddleOnScreen(page.BuildBtn->GetNode());
        constexpr float kBobs = 30;
        EXPECT_LT((at - before.value_or(at)).Length(), kBobs) << "after a level that was left";
        before = at;
        // The tap goes to a point on the screen and not to the button, so a step begins only if
        // the button can be reached there.
        Windows::TapAt(at);
        ASSERT_TRUE(Comes([&] { return context.CurrentStep() != nullptr; }));
        context.EndLevel(StoryMiniGameContext::LevelEnd::Left);
        ASSERT_TRUE(Comes(IsOffered));
      }
      context.PlayByItself(1);
      // The button is still shown from before, so it proves nothing until the count has grown.
      // After the last step it needn't come back, and the finished house is enough.
      ASSERT_TRUE(Comes([&] {
        return StoryMiniGameManager::IsGameCompleted(house->SceneID) ||
               (IsOffered() && StoryMiniGameManager::GetCompletedStepOrders(house->SceneID).size() > built);
      }));
    }
    ASSERT_TRUE(Comes([] { return UICtrlStoryMiniGamePassReward::UICtrl() != nullptr; }));
    MiniGamesManager::Instance().GoOutMiniGames();
    // The next house is entered from home, so the way out has to be over first.
    ASSERT_TRUE(Comes(IsAtHome));
  }
}

}  // namespace
