/*
 * Plays small JSON clips through Animation, Animator and Skeleton and checks where the node stands
 * after a counted number of steps. A step is 0.016 s, so ten steps reach the middle of "hop" and
 * twenty its end. Clip values are laid over the pose the node has by itself, which is why the
 * tests also move, resize, tween and deactivate nodes while clips play. SkeletonTest builds on
 * ClipTest and adds a log of completed animations and events.
 */
#include <functional>

#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/files/Files.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipEvents.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonMix.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "engine/ui/RectTransform.h"
#include "support/MotionFixture.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

// Hears the events of a clip. METHODS makes the functions callable by the names written in the
// clip, and the text "7" given there arrives as the number 7.
struct Ear : Component, ClipListener {
  std::string heard;
  void Ring() { heard += "ring "; }
  void Count(int by) { heard += std::to_string(by) + " "; }
  METHODS(Ring, Count)
};

struct ClipTest : tests::MotionFixture {
  Node* node = nullptr;
  Ear* ear = nullptr;
  void SetUp() override {
    MotionFixture::SetUp();
    // Keys are time, value and the two tangents. Y rises to 1.6 at 0.16 s and is back at 0 at the
    // end, so the node at y = 5 is expected at 6.6 after ten steps.
    Content::AddBuiltIn(
        "clips/hop",
        R"({"length": 0.32, "parts": {"": {"y": [[0, 0, 10, 10], [0.16, 1.6, 0, 0], [0.32, 0, -10, -10]]}},
        "events": [{"time": 0, "call": "Ring"}, {"time": 0.16, "call": "Count", "with": "7"}]})");
    // Ends at another value than it begins with, which shows what remains of a finished clip.
    Content::AddBuiltIn("clips/grow", R"({"length": 0.16, "parts": {"": {"scale": [[0, 1], [0.16, 2]]}}})");
    // Turns the child "Leaf" by 16 degrees a round, so 1.6 a step, and begins again after ten
    // steps.
    Content::AddBuiltIn(
        "clips/sway",
        R"({"length": 0.16, "wrap": "Loop", "parts": {"Leaf": {"angle": [[0, 0], [0.16, 16]]}}})");
    node = Node::Create("node");
    node->SetLocalPosition({3, 5});
    ear = node->Add<Ear>();
  }
  float Y() const { return node->LocalPosition().y; }
};

TEST_F(ClipTest, AClipMovesItsNodeFromWhereverItStands) {
  auto* animation = node->Add<Animation>();
  EXPECT_FLOAT_EQ(animation->Play("hop"), 0.32f);
  Loop::RunSteps(10);
  EXPECT_NEAR(Y(), 6.6f, 1e-3);
  EXPECT_EQ(ear->heard, "ring 7 ");
  // Set while the clip holds the node 1.6 above its place. The new value counts as the place
  // itself, so the clip ends at y = 2 and not at 0.4.
  node->SetLocalPosition({3, 2});  // somebody moves it meanwhile
  Loop::RunSteps(9);
  // 19 steps are 0.304 s, just short of the clip's 0.32; the twentieth ends it.
  EXPECT_TRUE(animation->IsPlaying("hop"));
  Loop::RunSteps(1);
  EXPECT_FALSE(animation->IsPlaying());
  EXPECT_NEAR(Y(), 2, 1e-3);
  EXPECT_EQ(ear->heard, "ring 7 ");
}

// Its first event runs whatever the test put into end, which destroys the player or the node in
// the middle of the clip's events.
struct Ender : Component, ClipListener {
  std::function<void()> end;
  void Ring() { end(); }
  void Count(int) { ADD_FAILURE() << "it is gone by then"; }
  METHODS(Ring, Count)
};

TEST_F(ClipTest, AnEventMayEndWhatPlaysIt) {
  // Both events are due at the same time, so the second is still to come when the first destroys
  // the player, and it must not be called.
  Content::AddBuiltIn("clips/bye", R"({"length": 0.32, "parts": {"": {"y": [[0, 0], [0.32, 1]]}},
      "events": [{"time": 0.016, "call": "Ring"}, {"time": 0.016, "call": "Count", "with": "1"}]})");
  for (bool byAnimator : {false, true}) {
    for (bool wholeNode : {false, true}) {
      Ref<Node> other = Node::Create("other");
      auto* ender = other->Add<Ender>();
      Ref<Component> player;
      if (byAnimator) {
        player = other->Add<Animator>();
        other->Get<Animator>()->Play("bye");
      } else {
        player = other->Add<Animation>();
        other->Get<Animation>()->Play("bye");
      }
      // Captures by value, so the function holds its own references and its own copy of wholeNode.
      ender->end = [=] { wholeNode ? other->Destroy() : player->Destroy(); };
      Loop::RunSteps(3);
      EXPECT_FALSE(player);
      // Destroying only the component leaves the node alive; it is then removed here, so that
      // nothing of this round plays on in the next.
      EXPECT_EQ(bool(other), !wholeNode);
      if (other) other->Destroy();
    }
  }
}

TEST_F(ClipTest, OneThatIsMissingHasNoLengthAndStopsNothing) {
  auto* animation = node->Add<Animation>();
  animation->Play("hop");
  // An unknown name gives a length of 0 and leaves the running clip alone, so callers can wait for
  // the returned time without a check.
  EXPECT_EQ(animation->Play("nothing"), 0);
  EXPECT_TRUE(animation->IsPlaying("hop"));
  // Once the list is filled it limits the component: "sway" exists in the content but isn't
  // listed.
  animation->clips = {"grow"};
  EXPECT_FALSE(animation->Has("sway")) << "it has only those it lists";
  EXPECT_EQ(ClipLength("nothing"), 0);
}

TEST_F(ClipTest, WhatIsCutShortGivesBackWhatItMoved) {
  auto* animation = node->Add<Animation>();
  animation->Play("hop");
  Loop::RunSteps(5);
  animation->Play("grow");
  // Checked without a step in between: starting "grow" ends "hop" and takes back its height at
  // once.
  EXPECT_EQ(Y(), 5);
  Loop::RunSteps(20);
  EXPECT_FLOAT_EQ(node->LocalScale().x, 2) << "what ends by itself stays";
  animation->Play("grow");
  Loop::RunSteps(10);
  // The second run again goes from 1 to 2 and doesn't build on the 2 that the first one left
  // behind.
  EXPECT_FLOAT_EQ(node->LocalScale().x, 2) << "and is no new start for the next one";
  node->SetActive(false);
  // Deactivating takes back even what a finished clip had left in place.
  EXPECT_FLOAT_EQ(node->LocalScale().x, 1) << "a pooled view comes back as it was";
}

TEST_F(ClipTest, AParentThatChangesItsSizeIsNoMovement) {
  auto& card = RectTransform::Ensure(*Node::Create("card"));
  card.SetSize({100, 100});
  Node* label = Node::Create("label", &card.GetNode());
  auto& rectangle = RectTransform::Ensure(*label);
  // Tied to the card's upper right corner, the label gets a new local position when the card
  // grows. If that were taken for somebody moving it, the clip would end beside the anchored
  // place.
  rectangle.SetAnchors({1, 1});
  rectangle.SetAnchoredPosition({-10, -20});
  label->Add<Animation>()->Play("hop");
  Loop::RunSteps(10);
  card.SetSize({300, 500});
  Loop::RunSteps(12);
  EXPECT_NEAR(rectangle.GetAnchoredPosition().x, -10, 1e-3);
  EXPECT_NEAR(rectangle.GetAnchoredPosition().y, -20, 1e-3);
}

TEST_F(ClipTest, TweensAndClipsAddUp) {
  node->Add<Animation>()->Play("hop");
  TweenMove(node, {3, 15}, 0.32f).SetEase(Ease::Linear);
  Loop::RunSteps(10);
  // Halfway the tween has brought the place from 5 to 10, and the clip adds its 1.6. At the end
  // the clip adds 0 and the tween's 15 remains.
  EXPECT_NEAR(Y(), 11.6f, 1e-3);
  Loop::RunSteps(10);
  EXPECT_NEAR(Y(), 15, 1e-3);
}

TEST_F(ClipTest, APoseCanBeSampledAtAnyTime) {
  auto* animation = node->Add<Animation>();
  AnimationState* state = animation->State("hop");
  state->enabled = true;
  state->time = 0.16f;
  // Shows the pose of the time set by hand at once, without the loop. Only enabled states take
  // part, so the flag is set first.
  animation->Sample();
  EXPECT_NEAR(Y(), 6.6f, 1e-3);
  state->time = 0;
  // Sampling time 0 before the state is switched off brings the node back to its own height.
  animation->Sample();
  state->enabled = false;
  EXPECT_EQ(Y(), 5);
  state->speed = 2;
  animation->Play("hop");
  // At double speed five steps cover 5 * 0.016 * 2 = 0.16 s, the top of the hop. The speed set on
  // the state outlasts the call to Play.
  Loop::RunSteps(5);
  EXPECT_NEAR(Y(), 6.6f, 1e-3);
}

TEST_F(ClipTest, QueuedClipsFollowAndLayersPlayTogether) {
  auto* animation = node->Add<Animation>();
  animation->Play("grow");
  animation->PlayQueued("hop");
  Loop::RunSteps(10);
  EXPECT_TRUE(animation->IsPlaying("hop"));
  // Starting a clip ends others of its own layer, so "grow" must have moved to another one before
  // it is played beside "hop".
  animation->State("grow")->layer = 1;
  animation->Play("grow");
  EXPECT_TRUE(animation->IsPlaying("hop") && animation->IsPlaying("grow"));
}

TEST_F(ClipTest, PresetsGiveFamiliesOfNamesAMovementAndALength) {
  // A preset is written for a length of 1 and stretched to the length in the rule, so its event at
  // 0.5 comes after 0.16 s. The first rule that matches a name wins: "ui_card_open" fits "*" too,
  // but takes "pop".
  Content::AddBuiltIn("presets/clips", R"({
    "presets": {"pop": {"parts": {"": {"scale": [[0, 0], [1, 1]]}}, "events": [{"time": 0.5, "call": "Ring"}]}},
    "rules": [{"names": ["ui_*_open", "*_birth"], "preset": "pop", "length": 0.32},
              {"names": ["*"], "preset": "missing"}]})");
  EXPECT_FLOAT_EQ(ClipLength("ui_card_open"), 0.32f);
  // It matches the "*" rule, whose preset doesn't exist. A length of 0.32 shows that a clip of
  // that name goes before the rules.
  EXPECT_FLOAT_EQ(ClipLength("hop"), 0.32f) << "made by hand";
  node->Add<Animation>()->Play("bee_birth");
  EXPECT_EQ(node->LocalScale().x, 0) << "shown at once, not in the next frame";
  Loop::RunSteps(10);
  EXPECT_NEAR(node->LocalScale().x, 0.5f, 1e-3);
  EXPECT_EQ(ear->heard, "ring ");
  LogCapture log;
  EXPECT_EQ(ClipLength("ui_card_close"), 0);
  EXPECT_TRUE(log.Has("there is no preset \"missing\""));
}

TEST_F(ClipTest, AnAnimatorGoesFromStateToState) {
  // A state without a clip of its own plays the clip that has the state's name, as "hop" does
  // here.
  Content::AddBuiltIn("templates/Bee", R"({"components": {"Animator": {
      "states": [{"name": "Rest", "clip": "sway"}, {"name": "hop"}],
      "transitions": [{"from": "Rest", "to": "hop", "when": "jump"}, {"from": "hop", "to": "Rest", "atEnd": true}]}}})");
  Node* bee = Instantiate("Bee");
  bee->Add<Ear>();
  auto* animator = bee->Get<Animator>();
  EXPECT_TRUE(animator->CurrentState().IsName("Rest"));
  EXPECT_EQ(animator->ClipName(), "sway");
  animator->SetTrigger("jump");
  Loop::RunSteps(5);
  EXPECT_TRUE(animator->CurrentState().IsName("hop"));
  // The change costs no step: five steps are 0.08 s, a quarter of 0.32.
  EXPECT_NEAR(animator->CurrentState().normalizedTime, 0.25f, 1e-3);
  EXPECT_FLOAT_EQ(animator->CurrentState().length, 0.32f);
  Loop::RunSteps(20);
  // After 25 steps "hop" has ended and led back. A trigger that was still set would have sent it
  // straight off again.
  EXPECT_TRUE(animator->CurrentState().IsName("Rest")) << "the trigger was used up";
  EXPECT_FALSE(animator->HasState("grow"));
  animator->Play("grow");
  // A name that isn't among its states is ignored and the current state goes on.
  EXPECT_TRUE(animator->CurrentState().IsName("Rest"));
  animator->SetClip("Rest", "grow");
  EXPECT_EQ(animator->ClipName(), "grow");
}

// A movement that doesn't end where it began would leave a piece beside its cell, or squashed, for good.
TEST_F(ClipTest, WhatMovesAPieceOfTheBoardPutsItBack) {
  // Reads the clip presets the game itself uses from the source folder, so a change to that
  // content can make this test fail.
  auto presets = Files::Read((tests::SourceFolder() / "content/clips.json").string());
  ASSERT_TRUE(presets);
  Content::AddBuiltIn("presets/clips", *presets);
  auto* animation = node->Add<Animation>();
  for (const char* name : {"common_rebound_down",
                           "common_rebound_up",
                           "common_rebound_left",
                           "common_rebound_right",
                           "common_rebound_slant_left_down",
                           "common_rebound_slant_right_down",
                           "can_not_budge_up",
                           "can_not_budge_down",
                           "can_not_budge_left",
                           "can_not_budge_right",
                           "linebang_rebound_leftdown",
                           "linebang_rebound_leftup",
                           "linebang_rebound_rightdown",
                           "linebang_rebound_rightup",
                           "samecolor_behit",
                           "giftbox_block_popup",
                           "common_teleport_out",
                           "H_Creation",
                           "H_Fall_End",
                           "common_reset"}) {
    // The names share one node, so whatever one clip leaves behind would also show up in the
    // checks of those after it.
    const float length = animation->Play(name);
    EXPECT_GT(length, 0) << name;
    EXPECT_LE(length, 0.5f) << name << " holds up the game";
    // The division is cut to a whole number, and the extra step makes sure the clip is over: 0.5 s
    // gives 31 + 1 steps, or 0.512 s.
    Loop::RunSteps(int(length / 0.016f) + 1);
    EXPECT_FALSE(animation->IsPlaying()) << name;
    EXPECT_LT(Distance(node->LocalPosition(), {3, 5}), 1e-3) << name;
    EXPECT_LT(Distance(node->LocalScale(), {1, 1, 1}), 1e-3) << name;
    EXPECT_NEAR(node->LocalRotation().z, 0, 1e-3) << name;
  }
}

// Puts completed animations and events into one text, in the order in which they are reported, so
// a single comparison checks both names and order.
struct SkeletonTest : ClipTest {
  Skeleton* skeleton = nullptr;
  std::string log;
  void Completed(Track track) { log += track->Name() + " "; }
  void Event(SkeletonEvent event) { log += event.name + "(" + event.argument + ") "; }
  void SetUp() override {
    ClipTest::SetUp();
    skeleton = node->Add<Skeleton>();
    skeleton->Completed.Add(On<&SkeletonTest::Completed>(this));
    skeleton->Events.Add(On<&SkeletonTest::Event>(this));
  }
};

TEST_F(SkeletonTest, AnimationsFollowEachOtherOnATrack) {
  skeleton->SetAnimation(0, "hop", false);
  skeleton->AddAnimation(0, "grow", false);
  // The delay counts from the start of "grow", so two steps later "sway" replaces it although
  // "grow" would last ten.
  skeleton->AddAnimation(0, "sway", true, 0.032f);
  Loop::RunSteps(20);
  EXPECT_EQ(log, "Ring() Count(7) hop ");
  EXPECT_EQ(skeleton->Current()->Name(), "grow");
  Loop::RunSteps(2);
  EXPECT_EQ(skeleton->Current()->Name(), "sway") << "after its delay, not at the end";
  log.clear();
  Loop::RunSteps(20);
  // 20 steps are two rounds of 0.16 s, and a looping animation reports each round as completed.
  EXPECT_EQ(log, "sway sway ");
  bool ended = false;
  // Clearing the track has to call this too, though the animation loops and has no end of its own.
  skeleton->Current()->onEnd = [&] { ended = true; };
  skeleton->ClearTrack(0);
  EXPECT_TRUE(ended);
  EXPECT_EQ(skeleton->Current(), nullptr);
}

// On a tablet that lies there.
TEST_F(SkeletonTest, WhatLoopsStillMovesAfterAWeek) {
  // Near 604800 neighbouring floats are 0.0625 apart, so adding a step of 0.016 to such a time
  // changes nothing. A player that simply kept counting would stand still.
  constexpr float kWeek = 7 * 24 * 3600;
  Node* leaf = Node::Create("Leaf", node);
  const std::function<void()> ways[] = {
      [&] { skeleton->SetAnimation(0, "sway", true)->time = kWeek; },
      [&] { node->Add<Animator>()->Play("sway", 0, kWeek / 0.16f); },
      [&] { node->Add<Animation>()->Play("sway"), node->Get<Animation>()->State("sway")->time = kWeek; }};
  for (const auto& play : ways) {
    play();
    Loop::RunSteps(1);
    for (int step = 0; step < 20; ++step) {
      const float before = leaf->LocalRotation().z;
      Loop::RunSteps(1);
      // Asked of each single step, since a leaf that rests for some steps and then jumps would
      // look right on average. The pointer difference in the message tells which of the three ways
      // failed.
      EXPECT_GT(std::abs(leaf->LocalRotation().z - before), 0.005f) << &play - ways << " in step " << step;
    }
    // Removes the player of this round; otherwise it would keep turning the leaf and hide a
    // standstill in the next.
    skeleton->ClearTracks();
    if (auto* animator = node->Get<Animator>()) animator->Destroy();
    Loop::RunSteps(1);
  }
}

TEST_F(SkeletonTest, ATrackTimeIsShownByAnUpdateOfNoTime) {
  Track track = skeleton->SetAnimation(0, "hop", false);
  track->time = std::min(0.16f, track->Duration());
  skeleton->Update(0);
  EXPECT_NEAR(Y(), 6.6f, 1e-3);
  skeleton->SetToSetupPose();
  EXPECT_EQ(Y(), 5);
  // Setting the time by hand skips the events on the way, and neither they nor a completion are
  // reported.
  EXPECT_EQ(log, "");
}

TEST_F(SkeletonTest, TwoTracksAddUpAndAMissingAnimationTakesNoTime) {
  skeleton->SetAnimation(0, "hop", true);
  skeleton->SetAnimation(1, "grow", false);
  Loop::RunSteps(10);
  EXPECT_NEAR(Y(), 6.6f, 1e-3);
  EXPECT_NEAR(node->LocalScale().x, 2, 1e-3);
  LogCapture warnings;
  // Even an unknown name returns a track that can be used. It lasts no time, so the "hop" queued
  // behind it is current after two steps.
  EXPECT_EQ(skeleton->SetAnimation(0, "nothing", false)->Duration(), 0);
  EXPECT_TRUE(warnings.Has("has no animation nothing"));
  skeleton->AddAnimation(0, "hop", false);
  Loop::RunSteps(2);
  EXPECT_EQ(skeleton->Current()->Name(), "hop");
  EXPECT_FALSE(skeleton->HasAnimation("nothing"));
  EXPECT_FLOAT_EQ(skeleton->EventTime("hop", "Count"), 0.16f);
}

// The parts of both go from one pose to the other, and stand as the second says once it is alone.
TEST_F(SkeletonTest, WithAMixOneAnimationPassesIntoTheNext) {
  Content::AddBuiltIn("clips/up", R"({ "length": 1, "parts": { "": { "y": [[0, 2]] } } })");
  Content::AddBuiltIn("clips/right", R"({ "length": 1, "parts": { "": { "x": [[0, 4]] } } })");
  node->Add<SkeletonMix>()->seconds = 0.16f;
  skeleton->SetAnimation(0, "up", true);
  // SetAnimation has already shown the first pose, which is 2 too high, so this recovers where the
  // node stands by itself.
  const Vec3 place = node->LocalPosition() - Vec3(0, 2);
  skeleton->SetAnimation(0, "right", true);
  const auto strays = [&] { return node->LocalPosition() - place; };
  EXPECT_NEAR(strays().y, 2, 1e-3f) << "no jump";
  skeleton->Update(0.08f);
  // Half of the 0.16 s has passed: half of the 4 to the right has come and half of the 2 upwards
  // has gone.
  EXPECT_NEAR(strays().x, 2, 1e-3f);
  EXPECT_NEAR(strays().y, 1, 1e-3f);
  // 0.18 s in total, past the end of the mix, so the first animation must have no share left.
  skeleton->Update(0.1f);
  EXPECT_NEAR(strays().x, 4, 1e-3f);
  EXPECT_NEAR(strays().y, 0, 1e-3f);
}

TEST_F(SkeletonTest, ASkinShowsItsParts) {
  Node* red = Node::Create("Red", node);
  Node* blue = Node::Create("Blue", node);
  // A part may belong to several skins, so a change of skin must show what the new one lists as
  // well as hide what it doesn't.
  skeleton->skins = {{"red", {"Red"}}, {"blue", {"Blue"}}, {"both", {"Red", "Blue"}}};
  EXPECT_TRUE(skeleton->SetSkin("red"));
  EXPECT_TRUE(red->IsActive() && !blue->IsActive());
  EXPECT_TRUE(skeleton->SetSkin("both"));
  EXPECT_TRUE(red->IsActive() && blue->IsActive());
  EXPECT_FALSE(skeleton->SetSkin("green"));
  // An unknown skin is refused and the last one stays.
  EXPECT_EQ(skeleton->skin, "both");
}

}  // namespace
