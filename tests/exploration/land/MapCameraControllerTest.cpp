/*
 * Drives the land's camera by direct calls for fingers and zoom and steps the engine's loop to see
 * how it glides, springs back, zooms, travels and gives taps away. The fixture sets a camera
 * between the bounds {0, 0} and {40, 60} and listens for taps on ground and clouds. What it hears
 * is added to one string, so the tests check the order and number of taps as well. Movement needs
 * frames: what is read right after a call is the state before the loop has run.
 */
#include "exploration/land/MapCameraController.h"

#include <gtest/gtest.h>

#include "engine/input/GameInput.h"
#include "engine/loop/Loop.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/MapCloudMask.h"
#include "exploration/land/TapArea.h"

namespace exploration {
namespace {

using core::EventDispatcher;
using engine::On;
using engine::Vec2;
using engine::Vec3;

struct MapCameraControllerTest : testing::Test {
  // The camera is declared last but has its initializer there, which runs before this body, so it
  // can be used here at once.
  MapCameraControllerTest() {
    camera->SetCameraBounds({0, 0}, {40, 60});
    camera->Init();
    camera->SetCameraPos({20, 30});
    camera->SetCameraOrthographicSize(10);
    EventDispatcher::AddListener(exploration::event::OnClickMapGround,
                                 On<&MapCameraControllerTest::OnGround>(this));
    EventDispatcher::AddListener(exploration::event::OnClickFogCloud,
                                 On<&MapCameraControllerTest::OnCloud>(this));
  }
  ~MapCameraControllerTest() override {
    // The listeners hold a pointer to this fixture. They are removed with the same method and
    // object they were added with, as otherwise a later event would call a fixture that is gone.
    EventDispatcher::RemoveListener(exploration::event::OnClickMapGround,
                                    On<&MapCameraControllerTest::OnGround>(this));
    EventDispatcher::RemoveListener(exploration::event::OnClickFogCloud,
                                    On<&MapCameraControllerTest::OnCloud>(this));
    engine::Loop::Reset();
  }

  static void Frames(int count) { engine::Loop::RunSteps(count); }
  Vec2 OnScreen(Vec2 point) const { return camera->WorldToScreenPoint(point).XY(); }
  Vec2 Place() const { return camera->GetNode().Position().XY(); }
  float Size() const { return camera->GetCurrentCameraOrthoSize(); }
  // Starts in the middle of the view and runs one frame after each move, so the pixels of a move
  // are also the finger's speed per frame, with which it is let go.
  void Drag(Vec2 by, int frames) {  // pixels in each
    Vec2 at = OnScreen(Place());
    camera->HandlePointerDown(at);
    for (int i = 0; i < frames; ++i) {
      camera->HandlePointerMove(at += by);
      Frames(1);
    }
    camera->HandlePointerUp(at);
  }
  // Takes a point of the land, not of the screen. No frame runs between down and up, so the camera
  // can't move away under the finger.
  void Tap(Vec2 point) {
    camera->HandlePointerDown(OnScreen(point));
    camera->HandlePointerUp(OnScreen(point));
  }
  void OnGround(Vec2) { taps += "ground "; }
  void OnCloud(Vec3) { taps += "cloud "; }

  std::string taps;
  MapCameraController* camera = engine::Node::Create("Camera")->Add<MapCameraController>();
};

TEST_F(MapCameraControllerTest, GlidesOnAfterADragAndSpringsBackFromBeyondItsBounds) {
  Drag({-30, 0}, 10);
  const float released = Place().x;
  EXPECT_GT(released, 20);
  Frames(100);
  EXPECT_GT(Place().x, released + 0.5f);

  camera->SetCameraPos({39, 30});
  // Sixty frames of 60 pixels pull far more than the one unit that is left up to the bound at 40.
  // The camera must give way by over a unit, but by no more than maxOverBoundary.
  Drag({-60, 0}, 60);
  EXPECT_GT(Place().x, 41);
  EXPECT_LE(Place().x, 40 + camera->maxOverBoundary);
  Frames(400);
  EXPECT_NEAR(Place().x, 40, 0.1f);
  EXPECT_LE(Place().x, 40.01f);
  const Vec2 rests = Place();
  Frames(50);
  // Compared exactly, not nearly: the spring has to come to a full stop and not creep on by ever
  // smaller steps.
  EXPECT_EQ(Place(), rests) << "nothing need be drawn any more";
}

TEST_F(MapCameraControllerTest, ZoomsWithResistanceAndBack) {
  camera->HandleSecondTouchBegan();
  // The pinches add up to 12000 pixels, yet the size may pass its limit of 14 by 1.5 at most. It
  // then goes back to exactly 14.
  for (int i = 0; i < 200; ++i) camera->HandlePinchZoom(-60);
  EXPECT_GT(Size(), 14.5f);
  EXPECT_LE(Size(), 15.5f);
  Frames(150);
  EXPECT_EQ(Size(), 14);
  Tap({20, 30}), Tap({20, 30});  // a double tap
  Frames(60);
  EXPECT_EQ(Size(), MapCameraController::BASE_ORTHO_SIZE);
}

// The price of what stands at the upper edge would else lie under the bar, for who has zoomed in.
TEST_F(MapCameraControllerTest, FromNearTheLandsEdgeIsAsFarInSight) {
  // Asks for a place far outside the bounds, so the camera goes as near to that corner as it may,
  // and gives the outermost point of the land then in sight. This point must be the same at size 6
  // as at size 10, so the camera may stand further out the closer it has zoomed in.
  const auto corner = [&](Vec2 to) {
    camera->SetCameraPos(to);
    return camera->ViewportToWorldPoint(to.y > 0 ? Vec2{1, 1} : Vec2{0, 0}).XY();
  };
  const Vec2 high = corner({99, 99}), low = corner({-99, -99});
  camera->SetCameraOrthographicSize(6);
  EXPECT_LT((corner({99, 99}) - high).Length(), 0.01f);
  EXPECT_LT((corner({-99, -99}) - low).Length(), 0.01f);
  // At the larger size the place that was allowed at size 6 lies too far out, so the camera has to
  // come back to the bound at {0, 0}.
  camera->SetCameraOrthographicSize(10);
  Frames(400);
  EXPECT_LT((Place() - Vec2{0, 0}).Length(), 0.1f);
}

TEST_F(MapCameraControllerTest, TellsEachWhoSentItOnceThatItHasArrived) {
  std::string told;
  camera->MoveToTargetPos({20, 40}, [&] { told += "first "; });
  Frames(10);
  Tap({20, 30});
  EXPECT_EQ(taps, "") << "nobody is heard on the way";
  // The first journey is cut short here and its callback runs within this call. The target's 99
  // lies beyond the bounds, so the journey ends at 60.
  camera->MoveToTargetPos({10, 99}, [&] { told += "second "; });
  EXPECT_EQ(told, "first ") << "the next one takes its place";
  Frames(400);
  EXPECT_EQ(told, "first second ");
  EXPECT_EQ(Place(), Vec2(10, 60));
  // The camera stands there already, so the callback has to come without a frame being run.
  camera->MoveToTargetPos({10, 60}, [&] { told += "there"; });
  EXPECT_EQ(told, "first second there");
}

TEST_F(MapCameraControllerTest, GivesATapToWhatCountsMostThere) {
  std::string heard;
  struct Thing {
    std::string& heard;
    const char* name;
    void OnTap() { heard += name; }
  };
  // The areas are given bare pointers to the things. Each thing is allocated on its own, so its
  // address holds when the vector grows.
  std::vector<std::unique_ptr<Thing>> things;
  const auto add = [&](const char* name, Vec2 at, LandRank rank, int pathIndex) {
    auto* area = engine::Node::Create(name)->Add<TapArea>();
    area->GetNode().SetPosition(at);
    area->rank = rank, area->rect = {-1, -1, 2, 2}, area->pathIndex = pathIndex;
    area->Tapped.Add(On<&Thing::OnTap>(things.emplace_back(new Thing{heard, name}).get()));
  };
  add("late ", {20, 30}, LandRank::FogExplorationItem, 3);
  add("early ", {20, 30}, LandRank::FogExplorationItem, 1);
  add("coins ", {21.5f, 30}, LandRank::FogExplorationItemSendReward, 0);
  add("hidden ", {30, 30}, LandRank::FogExplorationItem, 0);
  auto* clouds = engine::Node::Create("Mask")->Add<MapCloudMask>();
  clouds->SetMapCloudPoints({{0, {20, 30}, 30, 1, 0}});
  clouds->UnlockAreaByMapInit({0});

  // The areas reach one unit to each side: the two items cover 19 to 21 and the coins 20.5 to
  // 22.5. So 19.5 meets the items alone, where the lower pathIndex wins though it was added later,
  // and 20.8 meets all three, where the coins' rank wins.
  Tap({19.5f, 30});
  Tap({20.8f, 30});
  EXPECT_EQ(heard, "early coins ");
  // Only the area around {20, 30} is open. Three units from its middle the ground is tapped, 13
  // units from it still the clouds.
  Tap({20, 27});
  Tap({33, 30});
  EXPECT_EQ(taps, "ground cloud ");
  EventDispatcher::Notify(exploration::event::SetFogExplorationMapGroundClickable, false);
  Tap({20, 27});
  EXPECT_EQ(taps, "ground cloud ");
}

}  // namespace
}  // namespace exploration
