// A level's picture of the place shows it finished. The player sees it as he has built it, also while it is taken.
#include "areas/AreaScene.h"
#include "areas/StageSides.h"
#include "core/GameServices.h"
#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Loop.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "trial/FollowOptions.h"

namespace {

using areas::AreaScene;
using tests::Windows;

struct AreaBehindBoardTest : tests::WholeGame {
  // Counts the animated parts whose picture lies on a layer that the camera draws. The mask has
  // one bit for each layer: 5 is binary 101, and shows layers 0 and 2 but not 1.
  static int Seen(const engine::Camera& camera) {
    int parts = 0;
    for (const auto* part : AreaScene::Instance().Root()->AllInChildren<areas::SpineAnimationManager>()) {
      const auto* picture = part->GetNode().GetInChildren<engine::SpriteRenderer>();
      parts += part->SpineAnim && picture && camera.cullingMask >> picture->CameraLayer() & 1;
    }
    return parts;
  }
  // The one camera that draws into a picture instead of the screen; null while no picture is being
  // taken.
  static const engine::Camera* Lens() {
    for (const engine::Camera* camera : engine::Camera::All())
      if (camera->target) return camera;
    return nullptr;
  }
};

TEST_F(AreaBehindBoardTest, IsFinishedForItsLensAlone) {
  const engine::Camera& player = *core::GameServices::Current().Camera2D();
  app::ShowArea(1, 2);
  // The player's own view is the measure: it has to keep this number while the lens sees more.
  const int built = Seen(player);
  ASSERT_GT(built, 0);

  AreaScene::Instance().OnChangeBuildsActive(false);
  EXPECT_FALSE(Lens()) << "until all that it will see is here, the screen would wait for it";
  // Stops at the first frame that has the lens, because the picture may be taken soon after and
  // the lens be gone.
  for (int frame = 0; frame < 5 && !Lens(); ++frame) engine::Loop::RunFrame(0.02);
  ASSERT_TRUE(Lens());
  EXPECT_GT(Seen(*Lens()), built);
  EXPECT_EQ(Seen(player), built);

  app::ShowArea(1, 2);  // he is back before it is taken
  EXPECT_FALSE(Lens());
  EXPECT_EQ(Seen(player), built);
}

TEST_F(AreaBehindBoardTest, DoesWithoutAFarViewThatIsNotThere) {
  constexpr float kFrame = 0.1f, kLongest = 10;  // seconds
  app::ShowArea(1, 2);
  // Names a far view that can't be found. Waiting for it without end would leave the level without
  // its picture.
  AreaScene::Instance().Root()->GetInChildren<areas::SpineAnimationManager_App1>()->Stage.Far = "nowhere";
  // Sheets may now arrive after they are asked for, which is what makes the scene wait. The
  // setting is shared, so the old value is kept and put back before the check.
  const bool before = engine::LetSheetsComeLater(true);
  AreaScene::Instance().OnChangeBuildsActive(false);
  for (float passed = 0; passed < kLongest && !Lens(); passed += kFrame) engine::Loop::RunFrame(kFrame);
  engine::LetSheetsComeLater(before);
  EXPECT_TRUE(Lens());
}

TEST_F(AreaBehindBoardTest, ALampThatGetsRoomLaterIsNotFaint) {
  auto* sides = engine::Instantiate("StageSides")->Get<areas::StageSides>();
  const engine::Rect view = core::GameServices::Current().Camera2D()->View();
  sides->SetOpacity(0);
  // The board fills the whole view and leaves no room for a lamp.
  sides->StandIn({view, {0, 0}});
  sides->OnLate();
  for (const auto& lamp : sides->LampPlaces) ASSERT_FALSE(lamp->IsActive());
  // The opacity changes while the lamps are switched off, so they have to show it when they get
  // their room later.
  sides->SetOpacity(1);
  // A board of one by one in the middle of the view leaves room at its sides.
  sides->StandIn({{view.Center().x, view.Center().y, 1, 1}, {0, 0}});
  sides->OnLate();
  for (const auto& lamp : sides->Lamps) {
    EXPECT_TRUE(lamp->GetNode().IsActive());
    EXPECT_EQ(lamp->color.a, 1);
  }
}

}  // namespace
