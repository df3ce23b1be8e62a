// Towers stand like rocks until they are hit, and then come down by their weight.
#include <algorithm>

#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "events/knockball/game/KnockBallBlockPanel.h"
#include "support/KnockBallField.h"
#include "support/Windows.h"

namespace {

using namespace events;
using engine::Loop;
using engine::Vec3;
using GameState = KnockBallMapRoot::GameState;

// Puts up towers from small drawings or level files, shoots at them and reads where their things
// are after a number of loop steps. Each field.Start replaces the level, so one test can play
// several in turn. Time is counted in steps and not in seconds, which makes a result repeatable to
// the last digit. The KnockBallLevelTest cases further down need no field, as they look only at
// the drawing's parser and the byte form of a level.
struct KnockBallGameTest : tests::Windows {
  tests::KnockBallField field;
  // Needs at least one thing, since the result of the search is used unchecked. Of several at the
  // same height it gives the first.
  KnockBallItem* Lowest() const {
    const auto things = field.Things();
    return *std::ranges::min_element(things, {}, [](auto* thing) { return thing->GetNode().Position().y; });
  }
  static float Height(const KnockBallItem* thing) { return thing->GetNode().Position().y; }
};

// Two b's carry one beam of four signs, and two r's stand on it. The spaces matter, because the
// column decides what rests on what.
constexpr const char* kGate = R"(
panel 0 0
    r r
  = = = =
  b     b
)";

TEST_F(KnockBallGameTest, ATowerStandsUntilItIsHit) {
  field.Start(kGate);
  const auto places = field.Places();
  Loop::RunSteps(200);
  // Compared exactly: a tower nobody has touched may not drift even a little in 200 steps.
  EXPECT_EQ(field.Places(), places);
  EXPECT_EQ(field.Map().State(), GameState::Playing);
}

TEST_F(KnockBallGameTest, TheRoofComesDownWithItsLeg) {
  field.Start(kGate);
  const auto things = field.Things();
  // 14 is the beam drawn with four signs.
  const auto roof = std::ranges::find(things, 14, &KnockBallItem::ItemId);
  ASSERT_NE(roof, things.end());
  const float before = Height(*roof);
  // The beam may be gone by the time it is looked at. The Ref then tests as empty, where a plain
  // pointer would still point to it.
  engine::Ref<KnockBallItem> beam = *roof;
  field.Shoot(Lowest()->GetNode().Position());
  field.Settle();
  // Any of three ends will do: the beam is gone, lies more than 0.3 lower, or is no longer in
  // play.
  EXPECT_TRUE(!beam || Height(beam.Get()) < before - 0.3f || !beam->IsRunning());
}

TEST_F(KnockBallGameTest, WhatIsTouchedIsHit) {
  field.Start("panel 0 0\n  b b b\n");
  auto camera = field.Map().viewCamera;
  // The target's size fixes the shape of the picture, so a place on the screen means the same ray
  // wherever the test runs.
  camera->target = engine::RenderTexture::Create(700, 980);
  for (KnockBallItem* thing : field.Things()) {
    field.Start("panel 0 0\n  b b b\n");
    const Vec3 at = thing->GetNode().Position();
    field.Map().Cannon()->FireViewport(camera->ToViewport(at).XY());
    Loop::RunSteps(14);
    const auto places = field.Places();
    // Asks about the place and not the thing: a hit one may have vanished or moved, and both leave
    // nothing within 0.05 of where it stood.
    const bool stands = std::ranges::any_of(places, [&](Vec3 place) { return Distance(place, at) < 0.05f; });
    EXPECT_FALSE(stands) << "at " << at.x;
  }
}

TEST_F(KnockBallGameTest, ABallPassesWhereNothingStands) {
  field.Start("panel 0 0\n  b   b\n");
  auto camera = field.Map().viewCamera;
  camera->target = engine::RenderTexture::Create(700, 980);
  // The box lends its height and depth. At x = 0 lies the gap between the two, and 2 higher there
  // is only air.
  const Vec3 box = Lowest()->GetNode().Position(), gap{0, box.y, box.z}, above = gap + Vec3(0, 2, 0);
  for (const Vec3 at : {gap, above}) {
    // The ray meets no thing at these points, yet the aim must stay near the tower's depth, or the
    // ball would fly somewhere else than the finger showed.
    const Vec3 aim = field.Map().Cannon()->GetAimPoint(camera->Ray(camera->ToViewport(at).XY()));
    EXPECT_LT(Distance(aim, at), 0.6f) << "at " << at.y;
  }
}

TEST_F(KnockBallGameTest, TheEyeComesAsNearAsLeavesAllOfALevelInSight) {
  auto camera = field.Map().viewCamera;
  camera->target = engine::RenderTexture::Create(756, 1113);
  for (const int id : tests::KnockBallField::AllLevels()) {
    field.Start(tests::KnockBallField::Read(id).level);
    // Gives the camera time to reach its place before anything is measured.
    Loop::RunSteps(120);
    float widest = 0;
    for (const KnockBallItem* thing : field.Things()) {
      const Vec3 seen = camera->ToViewport(thing->GetNode().Position());
      EXPECT_LT(seen.y, 0.95f) << id;
      // The view runs from 0 to 1 with its middle at 0.5. A thing at 0.1 is 0.4 off, and the limit
      // of 0.48 keeps a margin of 0.02 on either side.
      widest = std::max(widest, std::abs(seen.x - 0.5f));
    }
    EXPECT_LT(widest, 0.48f) << id;
    const auto count = field.Map().CannonBallCountUv();
    EXPECT_TRUE(count && count->x < 0.9f && count->y > 0) << id;
    EXPECT_GE(camera->zoom, 1) << id;
  }
  field.Start("panel 0 0\n  b b b\n");
  Loop::RunSteps(120);
  EXPECT_GT(camera->zoom, 1.1f) << "a small one is seen larger";
}

TEST_F(KnockBallGameTest, AJarBreaksWithOneHit) {
  field.Start("panel 0 0\n  j   b\n");
  const auto things = field.Things();
  const auto jar = std::ranges::find(things, 6, &KnockBallItem::ItemId);
  field.Shoot((*jar)->GetNode().Position());
  Loop::RunSteps(14);
  // After so few steps the jar must be gone altogether, not just fallen, and its neighbour, the b
  // with id 1, must still be there.
  ASSERT_EQ(field.Things().size(), 1u);
  EXPECT_EQ(field.Things()[0]->ItemId(), 1);
}

TEST_F(KnockBallGameTest, TheLastThingThatFallsWins) {
  field.Start("panel 0 0\n  b\n");
  field.Shoot(Lowest()->GetNode().Position());
  Loop::RunSteps(300);
  EXPECT_TRUE(field.IsWon());
  EXPECT_EQ(KnockBallItem::AliveCount, 0);
}

TEST_F(KnockBallGameTest, WithoutBallsALevelIsLostOnceAllLiesStill) {
  // The second argument is the number of balls, here none from the start.
  field.Start(tests::KnockBallField::Read(100001).level, 0);
  // The loss doesn't come at once: after 100 steps the level is still in play, and by step 130 it
  // is lost.
  Loop::RunSteps(100);
  EXPECT_EQ(field.Map().State(), GameState::Playing);
  Loop::RunSteps(30);
  EXPECT_EQ(field.Map().State(), GameState::Lost);
}

// What a moving table carries is at rest when it moves with it: otherwise such a level would never end.
TEST_F(KnockBallGameTest, WhatRidesOnAMovingTableComesToRest) {
  for (const char* table : {"panel 0 0 slide 1.5 0.8", "panel 0 0 turn 40", "panel 0 0 lift 0.5 0.4"}) {
    field.Start(std::string(table) + "\n  b b b b\n");
    // Wakes everything, so that things have to come to rest by themselves while the table moves
    // under them.
    for (KnockBallItem* thing : field.Things()) thing->Activate();
    Loop::RunSteps(150);
    for (const KnockBallItem* thing : field.Things()) EXPECT_FALSE(thing->IsPhysicsActive()) << table;
    const Vec3 before = field.Places()[0];
    // Makes sure the table still moves; with a table that had stopped, the check for rest would
    // prove nothing.
    Loop::RunSteps(20);
    EXPECT_GT(Distance(field.Places()[0], before), 0.02f) << "it is still carried: " << table;
  }
}

TEST_F(KnockBallGameTest, TheSameTouchesGiveTheSameTowerAtAnyFrameRate) {
  // stepsEach is how many steps go into one frame. The shots come at the same steps each time, so
  // the exact comparison fails as soon as anything depends on frames.
  const auto play = [this](int stepsEach) {
    field.Start(tests::KnockBallField::Read(100005).level);
    for (const float x : {-0.5f, 0.6f, 0.f}) {
      field.Shoot({x, 2.3f, 0});
      Loop::RunSteps(60, nullptr, nullptr, stepsEach);
    }
    return field.Places();
  };
  const auto places = play(1);
  // Two empty towers would be equal, too.
  EXPECT_GT(places.size(), 0u);
  EXPECT_EQ(places, play(2));
  EXPECT_EQ(places, play(4));
}

TEST_F(KnockBallGameTest, ALevelGoesOnWhereItWasLeft) {
  // The table slides, so the snapshot must also hold how far it had come, or every thing would be
  // off by that much.
  field.Start("panel 0 0 slide 1 0.5\n  b b b\n  b b b\n");
  field.Shoot(field.Places().back());
  field.Settle();
  const auto left = field.Map().CaptureResumeSnapshot();
  ASSERT_TRUE(left);
  const auto places = field.Places();
  // Goes through bytes, so anything the byte form left out would show here.
  field.Start(KnockBallLevelData::FromBytes(left->ToBytes()));
  ASSERT_EQ(field.Places().size(), places.size());
  for (size_t i = 0; i < places.size(); ++i) EXPECT_LT(Distance(field.Places()[i], places[i]), 0.01f);
}

TEST_F(KnockBallGameTest, AFaultyThingIsLeftOut) {
  KnockBallLevelData level = ParseKnockBallLevel("panel 0 0\n  b b b\n").level;
  // A place that isn't a number and a rotation of length 0 can't be given to the physics. Both
  // things are dropped, and the level starts with the third.
  level.panels[0].items[0].position.x = std::numeric_limits<float>::quiet_NaN();
  level.panels[0].items[1].rotation = {0, 0, 0, 0};
  field.Start(level);
  EXPECT_EQ(field.Things().size(), 1u);
}

TEST(KnockBallLevelTest, ADrawingBecomesTablesWithThings) {
  const KnockBallLevelData level = ParseKnockBallLevel(R"(// A comment
balls 7
panel -1 2 height 3 yaw 20 turn -30 slide 1.5 -0.8
  I
  I = = =
  b b   b
obstacle 0 -3 height 5 turn 90
)")
                                       .level;
  EXPECT_EQ(level.expectedBalls, 7);
  ASSERT_EQ(level.panels.size(), 1u);
  const KnockBallPanelData& panel = level.panels[0];
  EXPECT_EQ(panel.rotateSpeed, -30);
  // The sign of the second slide number is kept apart as the direction: -0.8 gives -1.
  EXPECT_EQ(panel.moveXDirection, -1);
  // Each kind is listed once, although three b's are drawn, and those of the bottom row come
  // first.
  EXPECT_EQ(level.CollectItemIds(), (std::vector<int>{1, 32, 13}));
  for (const KnockBallPanelItemData& item : panel.items) {
    if (item.itemId == 13) {
      // The beam's signs stand in columns 5, 7 and 9, so its middle is 7. The drawing reaches from
      // 3 to 9 with its middle at 6, and one column is worth 0.25.
      EXPECT_NEAR(item.position.x, 0.25f, 1e-4f);
    } else if (item.itemId == 32) {
      EXPECT_NEAR(item.position.y, 4, 1e-4f) << "two places high, on the crate";
    }
  }
  using enum KnockBallLevelFeatureType;
  EXPECT_EQ(level.CollectFeatureTypes(), (std::vector{PanelMove, PanelRotate, Obstacle}));
}

TEST(KnockBallLevelTest, MistakesNameTheirLine) {
  const auto fails = [](const char* source, const char* reason) {
    try {
      ParseKnockBallLevel(source, "file");
      // Reached only if the parser accepts the source, which is a failure as well.
      ADD_FAILURE() << source;
    } catch (const std::exception& e) {
      EXPECT_NE(std::string(e.what()).find(reason), std::string::npos) << e.what();
    }
  };
  fails("panel 0 0\n  ?\n\npanel 1 1\n", "file:4: there is no thing \"?\"");
  // A single sign makes no beam; the drawings above use lengths of three and four.
  fails("panel 0 0\n  =\n", "so long nowhere");
  fails("panel 0 0 hight 3\n", "file:1: \"hight\" is not known");
  fails("balls 3\n", "nothing stands");
  // Columns count from 1: after four spaces the r is in column 5, over the gap between the b's in
  // 3 and 7.
  fails("panel 0 0\n    r\n  b   b\n", "nothing carries the \"r\" in column 5");
}

TEST(KnockBallLevelTest, RecordsSurviveTheirFile) {
  KnockBallLevelData level;
  level.panels.resize(2);
  level.panels[0].yaw = -20;
  level.panels[0].moveXDirection = -1;
  // A half turn about x, whose w really is 0. Reading must not take that for a missing value and
  // put 1 there.
  level.panels[0].items.push_back({.itemId = 3, .position = {1, -2, 0}, .rotation = {1, 0, 0, 0}});
  const KnockBallLevelData read = KnockBallLevelData::FromBytes(level.ToBytes());
  // Comparing the bytes covers the fields that aren't looked at one by one.
  EXPECT_EQ(read.ToBytes(), level.ToBytes());
  EXPECT_EQ(read.panels[0].moveXDirection, -1);
  EXPECT_EQ(read.panels[0].items[0].rotation, (engine::Quat{1, 0, 0, 0})) << "its w of 0 stays";
  EXPECT_EQ(KnockBallLevelData::FromBytes("").expectedBalls, 10);
}

}  // namespace
