/*
 * Lets bodies fall, ride and collide in a Space3D for a counted number of loop steps, then checks
 * where they end up and what contacts, sweeps, rays and boxes report. The fixture makes a field
 * node that carries the space, with a ground whose top lies at y = 0, and Add hangs further bodies
 * below that field. A body starts frozen, so a test sets it up, frees it with SetFrozen(false) and
 * then runs the steps.
 */
#include <gtest/gtest.h>

#include "engine/loop/Loop.h"
#include "engine/physics/Space3D.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

// These numbers also serve as bit places in a ray's mask: 1u << Ground is 2.
enum { Things, Ground, Ghosts };

struct SpaceTest : testing::Test {
  void SetUp() override {
    Loop::Reset();
    MakeField();
  }
  void TearDown() override { Loop::Reset(); }
  void MakeField() {
    m_field = Node::Create("field");
    m_space = m_field->Add<Space3D>();
    Add({0, -0.5f, 0}, {20, 1, 20}, Ground);
  }
  // The node is made inactive and switched on last, so the body has its shape, size and layer
  // before it becomes active.
  Body* Add(Vec3 at, Vec3 size = {1, 1, 1}, int layer = Things, BodyShape shape = BodyShape::Box) {
    Node* node = Node::Create("body", m_field, false);
    node->SetLocalPosition(at);
    Body* body = node->Add<Body>();
    body->shape = shape;
    body->size = size;
    body->layer = layer;
    node->SetActive(true);
    return body;
  }
  static float Height(const Body* body) { return body->GetNode().Position().y; }

  Node* m_field = nullptr;
  Space3D* m_space = nullptr;
};

TEST_F(SpaceTest, AFrozenBodyStandsUntilItIsFreed) {
  Body* crate = Add({0, 3, 0});
  Loop::RunSteps(60);
  EXPECT_EQ(Height(crate), 3);

  crate->SetFrozen(false);
  Loop::RunSteps(120);
  EXPECT_NEAR(Height(crate), 0.5f, 0.02f) << "it lies on the ground";
  ASSERT_EQ(crate->Contacts().size(), 1u);
  EXPECT_GT(crate->Contacts()[0].normal.y, 0.9f) << "from the ground towards the crate";
  EXPECT_FALSE(crate->Contacts()[0].isNew);
}

TEST_F(SpaceTest, ATouchTellsTheSpeedBeforeIt) {
  Body* crate = Add({0, 3, 0});
  crate->SetFrozen(false);
  while (crate->Contacts().empty()) ASSERT_FALSE(Loop::RunSteps(1) && Height(crate) < 0);
  EXPECT_TRUE(crate->Contacts()[0].isNew);
  // With v² = 2 * 9.8 * 2.5 = 49, the crate arrives at 7 m/s downwards.
  EXPECT_NEAR(crate->Contacts()[0].speed.y, -7, 0.3f) << "after a fall of 2.5 m";
}

TEST_F(SpaceTest, WhatIsMovedByItsNodeTakesOthersAlong) {
  Body* table = Add({0, 2, 0}, {4, 0.2f, 4});
  Body* crate = Add({0, 2.6f, 0});
  crate->SetFrozen(false);
  for (int i = 0; i < 100; ++i) {
    table->GetNode().SetLocalPosition({float(i) * 0.01f, 2, 0});
    Loop::RunSteps(1);
  }
  EXPECT_NEAR(crate->GetNode().Position().x, 1, 0.1f);
  // A step is 0.016 s, so 0.01 m a step makes 0.625 m/s, although the table was just placed anew
  // and never given a velocity.
  EXPECT_NEAR(table->Velocity().x, 0.625f, 0.01f);
}

TEST_F(SpaceTest, LayersThatDontMeetPassThroughEachOther) {
  m_space->SetMeet(Ghosts, Ground, false);
  Body* ghost = Add({0, 1, 0}, {1, 1, 1}, Ghosts);
  ghost->SetFrozen(false);
  Loop::RunSteps(60);
  EXPECT_LT(Height(ghost), -1);
}

TEST_F(SpaceTest, AFastBallStopsAtAThinWall) {
  Add({0, 2, 0}, {4, 4, 0.1f});
  Body* ball = Add({0, 2, -5}, {0.5f, 0.5f, 0.5f}, Things, BodyShape::Ball);
  ball->isFast = true;
  ball->SetFrozen(false);
  // At 150 m/s the ball covers 2.4 m in one step, 24 times the thickness of the wall.
  ball->SetVelocity({0, 0, 150});
  Loop::RunSteps(10);
  EXPECT_LT(ball->GetNode().Position().z, 0);
}

TEST_F(SpaceTest, SweepsRaysAndBoxesFindWhatIsThere) {
  Body* far = Add({0, 1, 5});
  Body* near = Add({0, 1, 3});
  Body* ball = Add({0, 1, 0}, {0.5f, 0.5f, 0.5f}, Things, BodyShape::Ball);
  const auto hits = m_space->Sweep(*ball, {0, 0, 10});
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].body.Get(), near);
  // The crate's face lies at 3 - 0.5 = 2.5 and the ball's front at 0.25, which leaves 2.25.
  EXPECT_NEAR(hits[0].distance, 2.25f, 0.05f);
  EXPECT_LT(hits[0].normal.z, -0.9f);
  EXPECT_EQ(hits[1].body.Get(), far);

  const auto below = m_space->Ray({0, 10, 3}, {0, -20, 0}, 1u << Ground);
  ASSERT_EQ(below.size(), 1u) << "the crate is on another layer";
  EXPECT_NEAR(below[0].point.y, 0, 1e-3f);

  // The order counts too: far was made first and leads here, while the sweep above puts the nearer
  // one first.
  EXPECT_EQ(m_space->Overlaps({{-1, 0.5f, 2}, {1, 1.5f, 6}}), (std::vector<Body*>{far, near}));
}

TEST_F(SpaceTest, TheSameHappensInEachNewSpace) {
  const auto tumble = [this] {
    std::vector<Body*> crates;
    for (int i = 0; i < 12; ++i)
      crates.push_back(Add({float(i % 3) * 0.4f, 1 + float(i) * 1.1f, float(i % 2) * 0.3f}));
    for (Body* crate : crates) crate->SetFrozen(false);
    Loop::RunSteps(200);
    std::vector<Vec3> places;
    for (Body* crate : crates) places.push_back(crate->GetNode().Position());
    return places;
  };
  const auto first = tumble();
  // MakeField points m_field and m_space at the new pair, so the second tumble builds its crates
  // there.
  m_field->DestroyNow();
  MakeField();
  EXPECT_EQ(first, tumble()) << "to the last bit";
}

TEST_F(SpaceTest, ASpaceMayEndBeforeItsBodies) {
  Body* crate = Add({0, 3, 0});
  crate->SetFrozen(false);
  // Without this the crate would be destroyed along with the field.
  crate->GetNode().SetParent(nullptr);
  m_field->DestroyNow();
  Loop::RunSteps(5);
  EXPECT_EQ(Height(crate), 3) << "nothing pulls it any more";
}

}  // namespace
