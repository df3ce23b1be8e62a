/*
 * Checks how the picture is fitted to the screen. One test computes the band for fixed sizes. The
 * others resize the window and run the detector by hand, one update per picture, counting the
 * announcements: cameras adapt at once, while the event waits until the size has settled.
 */
#include "app/device/GameViewport.h"

#include "core/EventDispatcher.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "engine/window/Window.h"
#include "support/MotionFixture.h"
#include "ui/core/UIEvents.h"

namespace {

using app::GameViewport;
using app::ScreenChangeDetector;
using engine::Rect;
using engine::Vec2;
using engine::Window;

TEST(GameViewport, WideScreensGetABandInTheMiddle) {
  // The band is at most three quarters as wide as the screen is high: 2000 high allows 1500, and
  // the 100 left over from 1600 are split into 50 on each side. 1560 is slightly wider than that
  // and is still left whole. An empty screen gives a band of one pixel, not zero.
  const struct {
    Vec2 screen;
    Rect band;
  } cases[] = {
      {{1080, 1920}, {0, 0, 1080, 1920}},   {{1536, 2048}, {0, 0, 1536, 2048}},
      {{1560, 2000}, {0, 0, 1560, 2000}},   {{1600, 2000}, {50, 0, 1500, 2000}},
      {{2048, 1536}, {448, 0, 1152, 1536}}, {{0, 0}, {0, 0, 1, 1}},
  };
  for (const auto& each : cases) {
    const Rect band = GameViewport::PixelRectOf(each.screen);
    EXPECT_EQ(band.x, each.band.x) << each.screen.x;
    EXPECT_EQ(band.width, each.band.width) << each.screen.x;
    EXPECT_EQ(band.height, each.band.height) << each.screen.x;
  }
}

struct ScreenChangeTest : tests::MotionFixture {
  void OnChanged() { ++changes; }
  int changes = 0;
  Vec2 before = Window::Size();
  void SetUp() override {
    MotionFixture::SetUp();
    core::EventDispatcher::AddListener(ui::event::OnScreenResolutionChanged,
                                       engine::On<&ScreenChangeTest::OnChanged>(this));
    // Settles on a known size first; the announcement this may cause is not counted.
    Show({1080, 1920}, 5);
    changes = 0;
  }
  void TearDown() override {
    Show(before, 5);
    core::EventDispatcher::RemoveListener(ui::event::OnScreenResolutionChanged,
                                          engine::On<&ScreenChangeTest::OnChanged>(this));
    MotionFixture::TearDown();
  }
  static void Show(Vec2 size, int frames) {
    Window::SetSize(size);
    for (int i = 0; i < frames; ++i) ScreenChangeDetector::Instance().OnUpdate();
  }
};

TEST_F(ScreenChangeTest, CamerasFollowAndTheGameHearsOfItOnce) {
  auto* camera = engine::Node::Create("Camera")->Add<engine::Camera>();
  auto* half = engine::Node::Create("Half")->Add<engine::Camera>();
  half->viewport = {0.5f, 0, 0.5f, 1};
  Show({1500, 1920}, 1);  // dragged wider, picture by picture
  Show({2000, 1920}, 1);
  EXPECT_EQ(changes, 0);
  // Already 1920 * 3 / 4, though nothing has been announced yet.
  EXPECT_EQ(camera->PixelRect().width, 1440);
  Show({2000, 1920}, 5);
  EXPECT_EQ(changes, 1);
  Show({1080, 1920}, 5);
  EXPECT_EQ(changes, 2);
  // Back on a narrow screen, each camera must have its own viewport again, not one shrunk by the
  // band.
  EXPECT_EQ(camera->viewport, (Rect{0, 0, 1, 1}));
  EXPECT_EQ(half->viewport, (Rect{0.5f, 0, 0.5f, 1}));
}

}  // namespace
