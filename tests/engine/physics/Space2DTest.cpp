/*
 * Drops, pushes and looks for bodies in a small field and compares where they are. The floor's top
 * lies at height 0 and a ball is 0.4 wide, so its centre rests 0.2 above whatever carries it.
 * Bodies stay put unless AddBall makes them. The loop is reset before and after each test, so that
 * none starts with the state of another.
 */
#include <gtest/gtest.h>

#include "engine/loop/Loop.h"
#include "engine/physics/Space2D.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

struct Space2DTest : testing::Test {
  void SetUp() override {
    Loop::Reset();
    MakeField();
  }
  void TearDown() override { Loop::Reset(); }
  void MakeField() {
    m_field = Node::Create("field");
    m_space = m_field->Add<Space2D>();
    Add({0, -0.5f}, {20, 1, 1});
  }
  Body* Add(Vec3 at, Vec3 size = {1, 1, 1}, BodyShape shape = BodyShape::Box, bool frozen = true) {
    // Inactive at first, so that shape, size and frozen are set before the body comes to life.
    Node* node = Node::Create("body", m_field, false);
    node->SetLocalPosition(at);
    Body* body = node->Add<Body>();
    body->shape = shape, body->size = size, body->frozen = frozen;
    node->SetActive(true);
    return body;
  }
  Body* AddBall(Vec3 at, float size = 0.4f) { return Add(at, {size, size, size}, BodyShape::Ball, false); }
  static Vec3 At(const Body* body) { return body->GetNode().Position(); }

  Node* m_field = nullptr;
  Space2D* m_space = nullptr;
};

TEST_F(Space2DTest, AShelfHoldsABallUntilItIsGone) {
  Body* shelf = Add({0, 3}, {2, 0.2f, 1});
  Body* ball = AddBall({0, 3.6f});
  Loop::RunSteps(200);
  EXPECT_NEAR(At(ball).y, 3.3f, 0.02f);
  ASSERT_EQ(ball->Contacts().size(), 1u);
  EXPECT_GT(ball->Contacts()[0].normal.y, 0.9f) << "from the shelf towards the ball";

  // This has to wake the ball, or it would hang at 3.3, which is the shelf's top at 3.1 and the
  // ball's radius.
  shelf->SetEnabled(false);  // the ball has fallen asleep
  Loop::RunSteps(200);
  EXPECT_NEAR(At(ball).y, 0.2f, 0.02f);
}

TEST_F(Space2DTest, BallsRollDownASlopeOnItsOpenSide) {
  Add({0, 1}, {2, 2, 1}, BodyShape::Wedge);  // rises to the right
  Body* ball = AddBall({0.3f, 2.5f});
  Loop::RunSteps(200);
  EXPECT_LT(At(ball).x, -1);
}

TEST_F(Space2DTest, WhatItsNodeMovesPushesOthers) {
  Body* door = Add({-2, 0.5f}, {0.2f, 1, 1});
  Body* ball = AddBall({-1, 0.2f});
  for (int i = 0; i < 60; ++i) {
    door->GetNode().SetPosition(At(door) + Vec3{0.02f, 0, 0});
    Loop::RunSteps(1);
  }
  // Half the door and the ball's radius make 0.3, so 0.25 allows a slight overlap. The door ends
  // at -2 + 60 * 0.02 = -0.8, beyond where the ball lay.
  EXPECT_GT(At(ball).x, At(door).x + 0.25f);
}

TEST_F(Space2DTest, FindsWhatIsWhere) {
  Body *near = Add({2, 1}), *far = Add({5, 1});
  EXPECT_EQ(m_space->Overlaps({{1.9f, 0.9f, 0}, {1.9f, 0.9f, 0}}), std::vector{near});
  EXPECT_EQ(m_space->Overlaps({{2.4f, 0.6f, 0}, {4.6f, 0.7f, 0}}), (std::vector{near, far}));
  const std::vector<Hit> onRay = m_space->Ray({0, 1, 0}, {9, 0, 0});
  ASSERT_EQ(onRay.size(), 2u);
  EXPECT_EQ(onRay[0].body.Get(), near);
  EXPECT_NEAR(onRay[0].distance, 1.5f, 0.01f);
  // The near box begins at x = 1.5, so the ball touches it after 1.5 - 0.2 = 1.3. A way of 3 does
  // not reach the far one at 4.5, and the ball does not find itself.
  const std::vector<Hit> onWay = m_space->Sweep(*AddBall({0, 1}), {3, 0, 0});
  ASSERT_EQ(onWay.size(), 1u);
  EXPECT_NEAR(onWay[0].distance, 1.3f, 0.02f);
}

TEST_F(Space2DTest, AHeapEndsAlikeToTheLastBit) {
  std::vector<std::vector<float>> ends(2);
  for (std::vector<float>& end : ends) {
    // Both rounds begin with a reset loop and a new field. The places are compared without
    // tolerance, so anything left over from the first round that changes a single contact would
    // show.
    Loop::Reset();
    MakeField();
    std::vector<Body*> balls;
    for (int i = 0; i < 60; ++i)
      balls.push_back(AddBall({0.41f * float(i % 6) + 0.003f * float(i % 5), 1 + 0.5f * float(i / 6)}));
    Loop::RunSteps(300);
    for (const Body* ball : balls) end.push_back(At(ball).x), end.push_back(At(ball).y);
  }
  EXPECT_EQ(ends[0], ends[1]);
}

}  // namespace
