/*
 * Checks how overlay cameras are moved between the stacks of base cameras by requests. A request
 * lasts as long as the handle returned by AttachAfter is held; among several for one camera the
 * newest counts, and with the last one gone the original stack returns.
 */
#include "engine/draw/CameraStack.h"

#include <gtest/gtest.h>

#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

struct EmptyScene : testing::Test {
  // Done in the constructor and not in SetUp, because derived fixtures create their cameras as
  // members and a later reset would remove them.
  EmptyScene() { Loop::Reset(); }
  ~EmptyScene() override { Loop::Reset(); }
};

struct CameraStackTest : EmptyScene {
  static Camera& Make(const char* name, CameraType type) {
    auto* camera = Node::Create(name)->Add<Camera>();
    camera->type = type;
    return *camera;
  }
  static std::string Of(const Camera& base) {
    std::string names;
    for (const auto& overlay : base.stack) names += overlay->GetNode().Name();
    return names;
  }
  Camera &a = Make("a", CameraType::Base), &b = Make("b", CameraType::Base);
  Camera &x = Make("x", CameraType::Overlay), &y = Make("y", CameraType::Overlay);
};

TEST_F(CameraStackTest, TheNewestRequestCountsAndTheLastLeavesNoTrace) {
  a.stack = {&x};
  auto onB = CameraStack::AttachAfter(x, b);
  EXPECT_EQ(Of(a) + "|" + Of(b), "|x");
  auto onA = CameraStack::AttachAfter(x, a);
  // y is tied to x and not to a base, so it moves along when x changes its stack.
  auto follows = CameraStack::AttachAfter(y, x);
  EXPECT_EQ(Of(a) + "|" + Of(b), "xy|");
  EXPECT_FALSE(CameraStack::AttachAfter(x, y)) << "they would follow each other";
  EXPECT_FALSE(CameraStack::AttachAfter(a, b));
  // The older request for b is still held, so x goes there and not straight back to its original
  // place.
  onA = nullptr;
  EXPECT_EQ(Of(a) + "|" + Of(b), "|xy");
  onB = nullptr;
  EXPECT_EQ(Of(a) + "|" + Of(b), "xy|");
  follows = nullptr;
  EXPECT_EQ(Of(a) + "|" + Of(b), "x|");
}

}  // namespace
