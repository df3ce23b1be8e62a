/*
 * Plays a particle system for a number of steps of 0.016 s and compares its particles with numbers
 * worked out by hand. The node is made inactive, so that a test can set bursts, life and speed
 * before activation starts the system. Unless a test changes it, the system plays for 20 steps and
 * a particle lives for 10. Particles are born at the end of a step and begin to age and move with
 * the next. The later tests add components for drawing, shadows or a riding node and check what
 * these make of the particles.
 */
#include "engine/particles/ParticleSystem.h"

#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/DrawList.h"
#include "engine/particles/FollowParticle.h"
#include "engine/particles/ParticleRenderer.h"
#include "engine/particles/ParticleShadow.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/RectTransform.h"
#include "support/MotionFixture.h"

namespace {

using namespace engine;

struct ParticleSystemTest : tests::MotionFixture {
  Node* node = nullptr;
  ParticleSystem* system = nullptr;
  void SetUp() override {
    MotionFixture::SetUp();
    node = Node::Create("node", nullptr, false);
    system = node->Add<ParticleSystem>();
    system->duration = 0.32f;
    system->life = 0.16f;
  }
  size_t Count() const { return system->Particles().size(); }
};

TEST_F(ParticleSystemTest, BurstsAndRateGiveTheirNumbers) {
  system->bursts = {{0, 5}, {0.16f, Range(3, 3)}};
  node->SetActive(true);
  Loop::RunSteps(1);
  EXPECT_EQ(Count(), 5u);
  Loop::RunSteps(9);
  // The second burst comes at 0.16 s, in this tenth step. The first five have aged only nine steps
  // by now and die in the eleventh.
  EXPECT_EQ(Count(), 8u);
  Loop::RunSteps(1);
  EXPECT_EQ(Count(), 3u) << "the first have lived their time";
  Loop::RunSteps(10);
  EXPECT_FALSE(system->IsPlaying() || system->IsAlive());

  system->bursts.clear();
  system->rate = 100;
  system->life = 10;
  system->Play();
  Loop::RunSteps(30);
  EXPECT_EQ(Count(), 32u) << "0.32 s of them";
  system->maxParticles = 40;
  system->loop = true;
  system->Play();
  Loop::RunSteps(30);
  // 0.48 s at 100 a second would give 48, so the limit is what holds them at 40.
  EXPECT_EQ(Count(), 40u);
}

TEST_F(ParticleSystemTest, ALoopRepeatsItsBursts) {
  system->bursts = {{0, 2}};
  system->loop = true;
  system->life = 10;
  node->SetActive(true);
  Loop::RunSteps(45);
  // 45 steps are 0.72 s, so rounds begin at 0, 0.32 and 0.64 s with two particles each, and a life
  // of 10 s keeps them all.
  EXPECT_EQ(Count(), 6u);

  system->bursts.clear();
  // Near 604800 s neighbouring floats are 0.0625 apart, so a float that just sums up the time
  // would no longer move by 0.016. Without bursts and with a life of 10 s, no particle is left to
  // spoil the count below.
  system->Simulate(7 * 24 * 3600);
  system->bursts = {{0, 2}};
  Loop::RunSteps(40);
  EXPECT_EQ(Count(), 4u) << "a week later, too";
}

TEST_F(ParticleSystemTest, OrdersReachTheSystemsBelow) {
  auto* below = Node::Create("below", node)->Add<ParticleSystem>();
  for (ParticleSystem* each : {system, below}) {
    each->bursts = {{0, 4}};
    each->life = 1;
    each->playAutomatically = false;
  }
  node->SetActive(true);
  Loop::RunSteps(2);
  EXPECT_FALSE(system->IsAlive());
  system->Play();
  Loop::RunSteps(1);
  EXPECT_EQ(below->Particles().size(), 4u);
  system->Stop();
  EXPECT_FALSE(below->IsPlaying());
  EXPECT_TRUE(system->IsAlive()) << "those there live on";
  system->Clear();
  EXPECT_FALSE(system->IsAlive());
}

TEST_F(ParticleSystemTest, AParticleFliesAndChangesInTheCourseOfItsLife) {
  system->bursts = {{0, 1}};
  system->life = 0.32f;
  system->speed = 10;
  system->direction = 0;
  system->spread = 0;
  system->gravity = 10;
  system->size = 2;
  system->sizeOverLife = Curve::Line(0, 1, 1, 0);
  system->color = Color::Hex(0x808080);
  system->colorOverLife = {{0, Color::Hex(0xFFFFFF)}, {1, Color::Hex(0xFFFFFF, 0)}};
  node->SetActive(true);
  Loop::RunSteps(11);  // born at the end of the first
  const Particle& p = system->Particles().at(0);
  EXPECT_NEAR(p.position.x, 1.6f, 1e-3);
  // Gravity changes the speed before the speed moves the particle, so ten steps give 10 * 0.016 *
  // 0.016 * (1 + 2 + ... + 10) = 0.00256 * 55 = 0.1408 and not the 0.128 of the exact formula.
  EXPECT_NEAR(p.position.y, -0.1408f, 1e-3);
  EXPECT_NEAR(p.size, 1, 1e-3);
  EXPECT_NEAR(p.color.a, 0.5f, 1e-3);
  EXPECT_NEAR(p.color.r, 0.502f, 1e-3);
}

TEST_F(ParticleSystemTest, StartColoursHaveFourModes) {
  const Color red = Color::Hex(0xFF0000), blue = Color::Hex(0x0000FF), white;
  const Gradient toBlue{{0, red}, {1, blue}}, toWhite{{0, red}, {1, white}};
  // The first number is the place on a gradient, the second the share between two colours or two
  // gradients. A mode that has no use for one of them ignores it.
  EXPECT_EQ(ParticleColor(red).Pick(0.5f, 0.5f), red);
  EXPECT_EQ(ParticleColor(red, blue).Pick(0, 0.25f), Lerp(red, blue, 0.25f));
  EXPECT_EQ(ParticleColor(toBlue).Pick(1, 0.3f), blue);
  EXPECT_EQ(ParticleColor(toBlue, toWhite).Pick(1, 0.5f), Lerp(blue, white, 0.5f));
  struct Case {
    const char* json;
    ParticleColor::Mode mode;
  };
  // The nesting tells the modes apart: a colour, a pair of colours, a list of places with colours,
  // a pair of such lists.
  for (const Case& c : {Case{"\"#FF0000\"", ParticleColor::Mode::Color},
                        {"[\"#FF0000\", \"#0000FF\"]", ParticleColor::Mode::BetweenColors},
                        {"[[0, \"#FF0000\"], [1, \"#0000FF\"]]", ParticleColor::Mode::Gradient},
                        {"[[[0, \"#FF0000\"]], [[0, \"#FF0000\"], [1, \"#FFFFFF\"]]]",
                         ParticleColor::Mode::BetweenGradients}}) {
    ParticleColor color;
    FromJson(Json::Parse(c.json), color);
    EXPECT_EQ(color.mode, c.mode) << c.json;
    EXPECT_EQ(color.Pick(0, 0), red) << c.json;
  }
}

// On a page they lie over it; the page gets its place only when it is shown.
TEST_F(ParticleSystemTest, OnAPageTheyLieRightOverIt) {
  Node* root = Node::Create("root");
  root->Add<Canvas>();
  Node* page = Node::Create("page", root);
  node->SetParent(page, false);
  node->SetActive(true);
  // The canvas arrives when the node is already active, so the particles cannot settle their order
  // on activation; they take 300 + 1 later.
  auto* canvas = page->Add<Canvas>();
  canvas->overrideSorting = true;
  canvas->sortingOrder = 300;
  Loop::RunSteps(1);
  EXPECT_EQ(node->Get<ParticleRenderer>()->sortingOrder, 301);
}

// A list cuts off what sparkles on its rows as well as the rows.
TEST_F(ParticleSystemTest, AMaskOfThePageCutsThemOff) {
  Node* page = Node::Create("page");
  page->Add<Canvas>();
  Node* list = Node::Create("list", page);
  list->Add<RectMask>();
  RectTransform::Of(*list)->SetSize({4, 2});
  node->SetParent(list, false);
  system->sprites = {Sprite::Create(Texture::White(), {}, {0, 0}, 1)};
  system->bursts = {{0, 1}};
  node->SetActive(true);
  Loop::RunSteps(1);
  DrawList drawn;
  drawn.Start({-10, -10, 20, 20}, 1);
  node->Get<ParticleRenderer>()->Draw(drawn);
  const auto batches = drawn.Finish();
  ASSERT_EQ(batches.size(), 1u);
  // A batch holds just an index into the clips. The mask is 4 by 2 around the origin, so its
  // corner is (-2, -1).
  EXPECT_EQ(drawn.Clips()[size_t(batches[0].clip)], (Rect{-2, -1, 4, 2}));
}

TEST_F(ParticleSystemTest, ANodeRidesOnAParticle) {
  Node* rider = Node::Create("rider");
  auto* follow = node->Add<FollowParticle>();
  follow->SourceParticleSystem = system;
  follow->Target = rider;
  system->bursts = {{0, 2}};
  system->life = 1;
  system->speed = 1;
  system->size = 0.5f;
  system->spread = 0;  // straight up
  node->SetActive(true);
  for (const int index : {-3, 0, 9}) {
    follow->ParticleIndex = index;
    Loop::RunSteps(1);
    // Two particles live, so the index is held to 0 and 1: -3 gives the first and 9 the second.
    // The rider is placed after the particles have moved, or it would lag a step behind.
    const Particle& particle = system->Particles()[index > 0 ? 1 : 0];
    EXPECT_EQ(rider->Position().XY(), particle.position.XY()) << index;
  }
  EXPECT_NEAR((rider->Rotation() * Vec3(1, 0, 0)).y, 1, 1e-4f) << "it looks where it flies";
  EXPECT_EQ(rider->LocalScale().x, 0.5f);
}

TEST_F(ParticleSystemTest, ShadowsLieBehindThoseThatAreBornFirst) {
  node->Add<ParticleShadow>();
  system->bursts = {{0, 5}, {0.08f, 1}};
  system->speed = 0;
  system->life = 1;
  node->SetActive(true);
  Loop::RunSteps(3);
  // Five particles and their five shadows. The shadows take the first places in the list, 0.16
  // lower and fainter. The one born at 0.08 s gets none, which makes 11 below and not 12.
  ASSERT_EQ(Count(), 10u);
  EXPECT_FLOAT_EQ(system->Particles()[0].position.y, system->Particles()[5].position.y - 0.16f);
  EXPECT_FLOAT_EQ(system->Particles()[0].color.a, 0.4f);
  Loop::RunSteps(6);
  EXPECT_EQ(Count(), 11u);
}

TEST_F(ParticleSystemTest, EffectsAreMadeByName) {
  Content::AddBuiltIn("presets/particles", R"({
    "effects": {"burst": [{"bursts": [{"time": 0, "count": 5}]}, {"rate": 10}]},
    "rules": [{"names": ["UICtrl*"]}, {"names": ["*Destroy"], "effect": "burst", "scale": 2, "with": {"color": "#FF0000"}}]})");
  Node* effect = Instantiate("BushDestroy");
  ASSERT_TRUE(effect);
  EXPECT_EQ(effect->LocalScale().x, 1);
  // The scale of the rule goes to the child, so the root keeps its 1.
  EXPECT_EQ(effect->Child(0)->WorldScale().x, 2);
  auto systems = effect->AllInChildren<ParticleSystem>();
  ASSERT_EQ(systems.size(), 2u);
  EXPECT_EQ(systems[1]->color.min, Color::Hex(0xFF0000));
  LogCapture log;
  // The first rule that fits decides. This name fits both, and the first one has no effect to
  // make; "Bush" fits neither.
  EXPECT_EQ(Instantiate("UICtrlDestroy"), nullptr);
  EXPECT_EQ(Instantiate("Bush"), nullptr);
}

}  // namespace
