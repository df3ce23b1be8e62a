// Figures of events, whose movements follow one another as they come.
#include "engine/content/Template.h"
#include "engine/motion/Skeleton.h"
#include "engine/ui/RectTransform.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using FiguresTest = tests::Windows;

// Cuts movements of a figure off with its idle one and checks that the same parts remain as after
// the idle one alone. The names of the nodes with a RectTransform are joined in the order in which
// AllInChildren yields them, so a part left over, missing or moved in that order changes the
// string.
std::string PartsShown(const engine::Node& figure) {
  std::string parts;
  for (const auto* part : figure.AllInChildren<engine::RectTransform>())
    parts += part->GetNode().Name() + " ";
  return parts;
}

TEST_F(FiguresTest, AMovementThatIsCutOffLeavesNothingBehind) {
  struct Case {
    const char *figure, *idle;
    std::vector<const char*> movements;
  };
  for (const Case& c :
       {Case{"UltimatePlane", "idle_1", {"lighting_start", "lighting_loop", "lighting_end"}},
        Case{"UltimatePlane", "collect_01", {"lighting_loop", "lighting_end"}},
        Case{"DragonNestBoss1", "idle", {"hit", "hit2", "hit3", "rage", "small", "cry", "click"}},
        Case{"DragonNestBoss1", "rage", {"hit", "hit2", "hit3"}},
        Case{"FlyingDog", "animation", {"fly", "blast", "demote", "reward"}}}) {
    engine::Node* figure =
        engine::Instantiate(c.figure, ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Main));
    ASSERT_TRUE(figure) << c.figure;
    auto* skeleton = figure->GetInChildren<engine::Skeleton>();
    const auto play = [&](const char* movement, float seconds) {
      skeleton->SetAnimation(0, movement, false);
      Wait(seconds);
      return PartsShown(*figure);
    };
    // The measure is taken before the first movement and after the same 0.2 seconds of idle as
    // each later comparison, so a difference can't come from another moment of idle.
    const std::string shown = play(c.idle, 0.2f);
    for (const char* movement : c.movements) {
      for (float cut : {0.1f, 0.5f}) {
        play(movement, cut);
        EXPECT_EQ(play(c.idle, 0.2f), shown) << c.figure << ": " << movement << ", then " << c.idle;
      }
    }
    // The next case puts its figure under the same canvas.
    figure->DestroyNow();
  }
}

}  // namespace
