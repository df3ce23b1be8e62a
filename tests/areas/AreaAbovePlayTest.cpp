// Home's buttons cover nothing that the player has built, on any screen.
#include <filesystem>

#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "config/GameTable.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SortingGroup.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/window/Window.h"
#include "player/User.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "trial/FollowOptions.h"

namespace {

using areas::AreaScene;
using engine::Vec2;
using tests::Windows;

struct AreaAbovePlayTest : tests::WholeGame {
  // The height on the screen that everything built has to stay above. It goes through the button's
  // own canvas, because things in the area reach the screen through a camera, and only there can
  // the two be compared.
  static float PlayEnds() {
    const engine::Node* button = Windows::Find("gameLevel_Button");
    return button->GetInParent<engine::Canvas>()
        ->WorldToScreen(engine::RectTransform::Of(*button)->WorldCorners()[1])
        .y;
  }
};

TEST_F(AreaAbovePlayTest, OnPhonesAndTablets) {
  constexpr int kOnGround = 100;  // paths, water and lawns lie lower in the order, and go on below the button
  // The link leads to the running program, so the pack is looked for beside it, whatever the
  // working directory is.
  const auto package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack";
  if (!std::filesystem::exists(package)) GTEST_SKIP() << "the content isn't packed";
  engine::Content::Mount(package.string());  // it knows how large each picture is
  for (Vec2 screen : {Vec2{1080, 1920}, {1080, 2340}, {1536, 2048}}) {
    engine::Window::SetSize(screen);
    Windows::Wait(1);
    // Measured after the wait, when the button has found its place on the new screen.
    const float playEnds = PlayEnds();
    for (const areas::MiniBuildAreasData& area : config::GameTable::MiniBuildAreasTableAsset.Rows()) {
      SCOPED_TRACE(testing::Message() << screen.x << " x " << screen.y << ", area " << area.AreasId);
      const auto tasks = areas::MiniBuildManager::Instance().GetBuildListByAreasId(area.AreasId);
      // With the number of all its tasks, the area stands there completely built.
      app::ShowArea(area.AreasId, int(tasks.size()));
      Windows::Wait(0.1f);
      const engine::Node& page = *AreaScene::Instance().Root();
      int things = 0;
      for (const auto* thing : page.AllInChildren<areas::SpineAnimationManager>()) {
        const auto* place = thing->GetNode().Get<engine::SortingGroup>();
        // Skips what has no animation, no place in the order, or lies on the ground.
        if (!thing->SpineAnim || !place || place->sortingOrder < kOnGround) continue;
        // The middle of the lower edge, the point of a thing that comes nearest to the button.
        const Vec2 foot{thing->Extent().Center().x, thing->Extent().y};
        const float above = engine::Camera::All().front()->WorldToScreenPoint(page.ToWorld(foot)).y;
        EXPECT_GT(above, playEnds) << thing->GetNode().Name();
        ++things;
      }
      // Without this, an area of which nothing was loaded or everything skipped would pass
      // unchecked.
      EXPECT_GT(things, 5);
    }
  }
}

}  // namespace
