/*
 * Checks the helpers that game code uses on scene objects: activity, sprites, texts, particles,
 * screen size, board cells and skeleton animation. They reach the game through GameServices, where
 * each test places a small Game with its own screen, origin and object pool. Most checks concern
 * odd input, which should be passed over and leave the object as it was. Particle return also
 * needs the timers, which the test drives by hand.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/GameServices.h"
#include "core/TimerManager.h"
#include "core/utils/Animations.h"
#include "core/utils/Objects.h"
#include "core/utils/Particles.h"
#include "core/utils/Screen.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/loop/Loop.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Node.h"
#include "engine/ui/Image.h"

namespace {

using namespace core::Utils;
using namespace engine;

struct Game : core::WithoutGame {
  Vec2 screen{1080, 2400};
  Vec3 origin;
  std::vector<std::string> given;
  Rect GameViewport() override { return {0, 0, screen.x, screen.y}; }
  Vec3 BoardOrigin() override { return origin; }
  Vec2 DesignSize() override { return {720, 1280}; }
  // Knows only "Boom" and gives it inactive, so a test can see that the helper switches it on.
  Node* PopObject(std::string_view name) override {
    return name == "Boom" ? Node::Create(std::string(name), nullptr, false) : nullptr;
  }
  void PushObject(std::string_view name, Node& node) override {
    given.emplace_back(name);
    node.SetActive(false);
  }
};

struct SceneHelpersTest : testing::Test {
  Game game;
  void SetUp() override {
    Loop::Reset();
    core::GameServices::SetCurrent(&game);
  }
  void TearDown() override {
    // The services hold a bare pointer to the game, which dies with the test, so it is taken back
    // here.
    core::GameServices::SetCurrent(nullptr);
    Loop::Reset();
  }
};

TEST_F(SceneHelpersTest, WhatIsGoneIsPassedOver) {
  Ref<Node> node = Node::Create("x");
  SetObjActive(node, false);
  EXPECT_FALSE(GetObjActive(node));
  node->DestroyNow();
  // The reference notices that its node is gone, so this does nothing, and the next check gets its
  // second argument back as the answer.
  SetObjActive(node, true);
  EXPECT_TRUE(GetObjActive(node, true));
  EXPECT_FALSE(GetObjActive(nullptr));
  SetSprite(nullptr, "x");
  EXPECT_EQ(PlayAnim(Ref<Animation>(), "x"), 0);
  EXPECT_EQ(PlaySpineAnimationAtTime(nullptr, "x"), nullptr);
}

TEST_F(SceneHelpersTest, AnUnknownSpriteLeavesTheOldOne) {
  auto* image = Node::Create("x")->Add<Image>();
  auto sprite = Sprite::Create(Texture::White());
  SetSprite(image, sprite);
  SetSprite(image, "there is none of this name");
  // Neither an unknown nor an empty name clears the picture; only a null sprite below does.
  SetSprite(image, "");
  EXPECT_EQ(image->sprite, sprite);
  SetSprite(image, nullptr);
  EXPECT_FALSE(image->sprite);
}

struct TextWidget {
  int DictionaryTableID = 5;
  std::string text;
  void SetString(int id) { DictionaryTableID = id, text = "#" + std::to_string(id); }
};

TEST_F(SceneHelpersTest, TwoTextsAreFilledAtOnce) {
  TextWidget a, b;
  // A typed null pointer, since a bare nullptr would give the template no widget type to deduce.
  TextWidget* none = nullptr;
  SetString(&a, &b, "Play");
  EXPECT_EQ(a.text + b.text, "PlayPlay");
  // A text without a number leaves the table number alone; the call with 7 sets it as well.
  EXPECT_EQ(a.DictionaryTableID, 5);
  SetString(&a, none, "Go", 7);
  EXPECT_EQ(a.DictionaryTableID, 7);
  SetString(none, &b, 9);
  EXPECT_EQ(b.text, "#9");
}

TEST_F(SceneHelpersTest, ParticlesGoBackByThemselves) {
  LogCapture log;
  EXPECT_EQ(PlayParticle("Fog", Vec3()), nullptr);
  EXPECT_TRUE(log.Has("PlayParticle: particle is null:Fog"));
  Node* shown = PlayParticle("Boom", Vec3(1, 2), 0.05f);
  EXPECT_TRUE(shown->IsActive());
  EXPECT_EQ(shown->Position(), Vec3(1, 2));
  EXPECT_TRUE(game.given.empty());
  // The loop moves time on, but the timers run only when called, so each turn does both until the
  // 0.05 seconds are over.
  for (int i = 0; i < 5; ++i) Loop::RunSteps(1), core::TimerManager::Instance().OnFixedUpdate();
  EXPECT_THAT(game.given, testing::ElementsAre("Boom"));
  PlayParticle("Boom", Vec3(), 0);
  // A duration of 0 gives the particle back at once, without a timer.
  EXPECT_EQ(game.given.size(), 2u);

  Node* parent = Node::Create("Cell");
  parent->SetPosition({3, 0});
  EXPECT_EQ(PlayParticle("Boom", parent, 1)->Position(), Vec3(3, 0));
}

TEST_F(SceneHelpersTest, TheCanvasFitsTheScreen) {
  CalculateScreenData();
  // The design is 720 × 1280. At full width the scale is 1080 / 720 = 1.5, and 2400 / 1.5 = 1600
  // is high enough.
  EXPECT_FLOAT_EQ(ScreenAdapter.CanvasWidth, 720);
  EXPECT_FLOAT_EQ(ScreenAdapter.CanvasHeight, 1600);
  EXPECT_FALSE(IsHWRateLessThanPad());
  game.screen = {1536, 2048};
  CalculateScreenData();
  // Full width would leave a height of only 960, so here the height is kept: 2048 / 1280 = 1.6 and
  // 1536 / 1.6 = 960.
  EXPECT_FLOAT_EQ(ScreenAdapter.CanvasWidth, 960);
  EXPECT_FLOAT_EQ(ScreenAdapter.CanvasHeight, 1280);
  EXPECT_TRUE(IsHWRateLessThanPad());
  auto& rect = RectTransform::Ensure(*Node::Create("Bar"));
  AdaptToScreenWidth(&rect);
  EXPECT_EQ(rect.SizeDelta(), Vec2(960, 100));
}

TEST_F(SceneHelpersTest, CellsLieUnderPoints) {
  int row = 0, col = 0;
  WorldPos2Tiled({2.32f, -3.48f}, row, col);
  // Rows count downwards and columns to the right, with cells 1.16 wide: 3.48 / 1.16 = 3 and 2.32
  // / 1.16 = 2.
  EXPECT_EQ(std::pair(row, col), std::pair(3, 2));
  // With the origin one cell to the left and above, the world's zero point lies in row 1, column
  // 1.
  game.origin = {-1.16f, 1.16f};
  WorldPos2Tiled({}, row, col);
  EXPECT_EQ(std::pair(row, col), std::pair(1, 1));

  auto* camera = Node::Create("Camera")->Add<Camera>();
  camera->GetNode().SetPosition({0, 0, -10});
  camera->OnEnabled();
  auto& rect = RectTransform::Ensure(*Node::Create("Map"));
  rect.GetNode().SetPosition({2, 1, 50});
  rect.GetNode().SetLocalScale(2);
  // Relative to the map the point is (4 - 2, 3 - 1) = (2, 2), and the scale of 2 halves it. The
  // depths 7 and 50 play no part.
  EXPECT_EQ(Get2DRectPos(&rect, {4, 3, 7}), Vec3(1, 1));
}

TEST_F(SceneHelpersTest, ASkeletonStartsWhereItIsTold) {
  Content::AddBuiltIn("clips/nod", R"({"length": 2, "parts": {"": {"angle": [[0, 0], [2, 80]]}}})");
  auto* skeleton = Node::Create("Bear")->Add<Skeleton>();
  // The clip turns by 40 degrees a second for 2 seconds. A start past the end is cut to the end,
  // exactly -1 means the end, and another negative start counts as 0.
  struct {
    float from, shown;
  } cases[] = {{0, 0}, {1, 1}, {5, 2}, {-1, 2}, {-0.5f, 0}};
  for (const auto& c : cases) {
    Track track = PlaySpineAnimationAtTime(skeleton, "nod", false, c.from);
    EXPECT_FLOAT_EQ(track->time, c.shown) << c.from;
    // The pose is right at once, without a loop step.
    EXPECT_NEAR(skeleton->GetNode().LocalRotation().ToEuler().z, 40 * c.shown, 0.01f) << c.from;
  }
  Track playing = skeleton->Current();
  PlaySpineAnimationSafe(skeleton, "there is none of this name");
  EXPECT_EQ(skeleton->Current(), playing);
  // Takes the clip added above out again, so that other tests don't find it.
  Content::Reset();
}

}  // namespace
