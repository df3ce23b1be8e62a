/*
 * Moves a node with tweens and sequences, step by step, and compares its place and the words its
 * callbacks noted with values worked out by hand. A step lasts 0.016 s, so 0.16 s are ten steps.
 * The callbacks share one log that is emptied when read, so each check sees the calls since the
 * last one, in order. A Tween is a handle: what is set through a copy reaches the same tween, and
 * calls on one that is gone do nothing. A tween left to the loop starts in a step and not when
 * made, which leaves time to chain settings.
 */
#include "engine/motion/Tween.h"

#include "engine/loop/Task.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/Animatable.h"
#include "engine/scene/Node.h"
#include "support/MotionFixture.h"

namespace {

using namespace engine;

struct TweenTest : tests::MotionFixture {
  Node* node = nullptr;
  std::string log;

  void SetUp() override {
    MotionFixture::SetUp();
    node = Node::Create("node");
  }
  std::string Log() { return std::exchange(log, ""); }
  // Only the pointer is kept, so the text has to outlive the tween; the callers pass literals.
  Tween::Callback Note(const char* text) {
    return [this, text] { log += text; };
  }
  // A tween of ten steps that notes all it tells.
  Tween Told(Tween tween) {
    return tween.OnStart(Note("start "))
        .OnPlay(Note("play "))
        .OnPause(Note("pause "))
        .OnStepComplete(Note("step "))
        .OnComplete(Note("complete "))
        .OnRewind(Note("rewind "))
        .OnKill(Note("kill "));
  }
  float X() const { return node->LocalPosition().x; }
};

TEST_F(TweenTest, RunsFromWhereItsNodeStandsAndEndsExactly) {
  Tween tween = TweenMove(node, {10, 0}, 0.16f).SetEase(Ease::Linear);
  node->SetLocalPosition({5, 0});  // read when it starts, not when it was made
  Loop::RunSteps(1);
  // A tenth of the way from 5 to 10. Had the start been read when the tween was made, x would be
  // 1.
  EXPECT_NEAR(X(), 5.5f, 1e-4);
  Loop::RunSteps(8);
  EXPECT_NEAR(X(), 9.5f, 1e-4);
  EXPECT_TRUE(tween.IsPlaying());
  Loop::RunSteps(1);
  EXPECT_EQ(X(), 10);
  EXPECT_FALSE(tween.IsAlive());
}

TEST_F(TweenTest, TellsWhatHappensInOrder) {
  // The delay and each of the two loops take five steps, so four steps tell nothing, and the sixth
  // is the first one inside the tween.
  Told(TweenMove(node, {10, 0}, 0.08f)).SetDelay(0.08f).SetLoops(2);
  Loop::RunSteps(4);
  EXPECT_EQ(Log(), "");
  Loop::RunSteps(2);
  EXPECT_EQ(Log(), "start play ");
  Loop::RunSteps(20);
  EXPECT_EQ(Log(), "step step complete kill ");
}

TEST_F(TweenTest, EndAndDirectionAreGivenInSeveralWays) {
  struct Case {
    const char* name;
    Tween (*set)(Tween);
    float first, middle, last;
  };
  // The node stands at 2 and the tween is given 10. Relative makes the far end 2 + 10 = 12, and
  // From runs from the far end back to 2. Snapping rounds to whole numbers: halfway from 1 to 10
  // is 5.5, which gives 6.
  const Case cases[] = {
      {"to", [](Tween t) { return t; }, 2, 6, 10},
      {"relative", [](Tween t) { return t.SetRelative(); }, 2, 7, 12},
      {"from", [](Tween t) { return t.From(); }, 10, 6, 2},
      {"from, relative", [](Tween t) { return t.From(true); }, 12, 7, 2},
      {"start given", [](Tween t) { return t.StartAt(Vec3(4, 0)); }, 4, 7, 10},
      {"whole numbers", [](Tween t) { return t.StartAt(Vec3(1, 0)).SetSnapping(); }, 1, 6, 10},
  };
  for (const Case& c : cases) {
    node->SetLocalPosition({2, 0});
    c.set(TweenMove(node, {10, 0}, 0.32f).SetEase(Ease::Linear));
    // No step has run yet: From and StartAt place the node at once.
    EXPECT_FLOAT_EQ(X(), c.first) << c.name;
    Loop::RunSteps(10);
    EXPECT_NEAR(X(), c.middle, 1e-3) << c.name;
    Loop::RunSteps(10);
    EXPECT_FLOAT_EQ(X(), c.last) << c.name;
  }
}

TEST_F(TweenTest, LoopsStartAgainTurnBackOrGoOn) {
  struct Case {
    LoopType type;
    float second, last;  // a quarter into the second loop, and at the end of the third
  };
  // A loop is four steps, so the fifth step is a quarter into the second loop: 2 if it starts
  // again, 8 - 2 = 6 if it turns back, 8 + 2 = 10 if it goes on from the end.
  for (const Case& c :
       {Case{LoopType::Restart, 2, 8}, {LoopType::Yoyo, 6, 8}, {LoopType::Incremental, 10, 24}}) {
    node->SetLocalPosition({});
    TweenMove(node, {8, 0}, 0.064f).SetEase(Ease::Linear).SetLoops(3, c.type);
    Loop::RunSteps(5);
    EXPECT_NEAR(X(), c.second, 1e-3) << int(c.type);
    Loop::RunSteps(7);
    EXPECT_NEAR(X(), c.last, 1e-3) << int(c.type);
  }
}

TEST_F(TweenTest, CanBeSteered) {
  // Without auto-kill off, the tween would be gone after Complete and could not be rewound or
  // restarted.
  Tween tween = Told(TweenMove(node, {10, 0}, 0.16f)).SetEase(Ease::Linear).SetAutoKill(false);
  Loop::RunSteps(5);
  tween.Pause();
  Loop::RunSteps(5);
  EXPECT_NEAR(X(), 5, 1e-3);
  tween.Play();
  EXPECT_EQ(Log(), "start play pause play ");
  tween.SetTimeScale(2);
  Loop::RunSteps(2);
  EXPECT_NEAR(X(), 9, 1e-3);
  tween.Complete();
  EXPECT_EQ(X(), 10);
  EXPECT_TRUE(tween.IsAlive() && tween.IsComplete() && !tween.IsPlaying());
  tween.Rewind();
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(Log(), "step complete rewind ");
  node->SetLocalPosition({8, 0});
  tween.SetTimeScale(1).Restart();
  Loop::RunSteps(5);
  EXPECT_NEAR(X(), 5, 1e-3) << "the rewind put it back to 0, from where it starts anew";
  tween.GoTo(0.032f);
  EXPECT_NEAR(X(), 2, 1e-3);
  EXPECT_EQ(Log(), "play ") << "it had been rewound before";
  tween.Kill();
  EXPECT_EQ(Log(), "kill ");
  tween.Play().Complete().Kill();  // of no effect, and no error
  EXPECT_EQ(Log(), "");
}

TEST_F(TweenTest, AnEndlessOneIsCompletedByNobody) {
  Tween tween = Told(TweenMove(node, {10, 0}, 0.16f)).SetLoops(-1);
  // There is no end to go to, so this does not even start the tween: the words below come from the
  // GoTo alone.
  tween.Complete();
  EXPECT_EQ(tween.Duration(), std::numeric_limits<float>::infinity());
  EXPECT_FLOAT_EQ(tween.Duration(false), 0.16f);
  tween.GoTo(0.16f, true);
  EXPECT_EQ(Log(), "start play step ");
  EXPECT_FALSE(tween.IsComplete());
}

// The traps: what a callback may do to its own tween, to others, and to the target.
TEST_F(TweenTest, CallbacksMayKillAndStartTweens) {
  Tween own, victim;
  own = Told(TweenMove(node, {10, 0}, 0.16f)).OnUpdate([&] {
    own.Kill();
    victim.Kill();
    // A hundred tweens are added while a step is running. They first move in the next step, so the
    // first log has no dot in it.
    for (int i = 0; i < 100; ++i) TweenScale(node, 2, 0.016f).OnComplete(Note("."));
  });
  victim = Told(TweenFloat(0, 1, 1, [&](float) { log += "moved "; }));
  Loop::RunSteps(1);
  EXPECT_EQ(Log(), "start play kill kill ");
  Loop::RunSteps(1);
  EXPECT_EQ(Log(), std::string(100, '.'));
}

TEST_F(TweenTest, EndsQuietlyWithItsTarget) {
  Told(TweenMove(node, {10, 0}, 0.016f));
  MakeSequence().Append(TweenMove(node, {10, 0}, 0.016f)).AppendCallback(Note("after "));
  TweenFloat(0, 1, 1, [&](float) { log += "moved "; }).SetTarget(node);
  TweenMove(node, {1, 1}, 1).OnUpdate([&] { node->DestroyNow(); });
  // All of them lose their target before their first step. The first tells its kill without a
  // start before it, and the setter of the float is never called.
  node->Destroy();
  Loop::RunSteps(1);
  EXPECT_EQ(Log(), "kill after ") << "the sequence goes on without it";

  Node* other = Node::Create("other");
  TweenMove(other, {1, 1}, 0.016f).OnStart([&] { other->DestroyNow(); }).OnComplete(Note("complete "));
  Loop::RunSteps(3);
  EXPECT_EQ(Log(), "");
  TweenMove(other = Node::Create("third"), {1, 1}, 1).SetId("third");
  other->DestroyNow();
  // The tween stays until the next step though its target is gone, so it is counted, and
  // completing it must not touch the dead node.
  EXPECT_EQ(KillTweens("third", true), 1);
  Told(TweenMove(nullptr, {}, 1));
  Loop::RunSteps(1);
  EXPECT_EQ(Log(), "kill ") << "no target is one that is gone";
}

TEST_F(TweenTest, ManyAreKilledByTargetOrId) {
  Node* other = Node::Create("other");
  Told(TweenMove(node, {10, 0}, 1));
  Told(TweenScale(other, 2, 1)).SetId("hint");
  MakeSequence().Append(TweenFade(node, 0, 1)).AppendCallback(Note("after "));
  EXPECT_EQ(KillTweens(node), 2);
  // With true a tween is completed before it is killed. This one had not begun, so it goes through
  // start, play, step, complete and kill within the call.
  EXPECT_EQ(KillTweens("hint", true), 1);
  EXPECT_EQ(other->LocalScale().x, 2);
  EXPECT_EQ(Log(), "kill start play step complete kill ");
  EXPECT_EQ(KillTweens("hint"), 0);
}

TEST_F(TweenTest, TurnsTakeTheWayTheyAreTold) {
  struct Case {
    TurnMode mode;
    float middle;
  };
  // From 10 to 350 the shortest way leads 20 back, through 0. Beyond360 goes 340 forward and is at
  // 180 halfway. AddLocal adds 350 to the 10 and is at 185 halfway to 360.
  for (const Case& c : {Case{TurnMode::Shortest, 0}, {TurnMode::Beyond360, 180}, {TurnMode::AddLocal, 185}}) {
    node->SetLocalAngle(10);
    TweenTurn(node, 350, 0.032f, c.mode).SetEase(Ease::Linear);
    Loop::RunSteps(1);
    EXPECT_NEAR(std::remainder(node->LocalRotation().ToEuler().z - c.middle, 360), 0, 0.01) << int(c.mode);
    Loop::RunSteps(1);
  }
}

TEST_F(TweenTest, PunchesShakesAndPathsComeOutWhereTheyShould) {
  node->SetLocalPosition({3, 0});
  Vec3 furthest;
  // Both are places along x: furthest.x is the greatest so far and furthest.y the least. They have
  // to be set to the start before the steps run, or the 0 they begin with would remain the least.
  auto follow = [&] { furthest = {std::max(furthest.x, X()), std::min(furthest.y, X())}; };
  TweenPunchMove(node, {2, 0}, 0.4f, 10, 0).OnUpdate(follow);
  furthest = {3, 3};
  Loop::RunSteps(30);
  EXPECT_GT(furthest.x, 4);
  EXPECT_EQ(furthest.y, 3) << "without elasticity it never swings past its start";
  EXPECT_EQ(X(), 3);

  TweenShakeMove(node, {1, 0}, 0.4f).OnUpdate(follow);
  Loop::RunSteps(30);
  EXPECT_LT(furthest.y, 2.8f);
  EXPECT_EQ(X(), 3);

  // An even speed: half of the time is half of the way, though the first line is three times as long.
  TweenPath(node, {{3, 9}, {6, 9}}, 0.32f, PathKind::Straight).SetEase(Ease::Linear);
  Loop::RunSteps(10);
  // The two lines are 9 and 3 long, 12 in all, so half of the time leads 6 up the first.
  EXPECT_NEAR(node->LocalPosition().y, 6, 0.01);
  Loop::RunSteps(10);
  EXPECT_NEAR(X(), 6, 1e-4);
  // The end comes first in the list, then the two inner points; the path begins where the node
  // stands, at (6, 9).
  TweenPath(node, {{0, 0}, {6, 20}, {0, 20}}, 0.32f, PathKind::Bezier);
  Loop::RunSteps(8);
  EXPECT_GT(node->LocalPosition().y, 8) << "drawn towards its inner points";
  Loop::RunSteps(12);
  EXPECT_NEAR(node->LocalPosition().y, 0, 1e-4);
}

struct TintedPicture : Component, Tintable {
  Color color;
  Color GetColor() const override { return color; }
  void SetColor(Color value) override { color = value; }
};
struct Group : Component, Fadable {
  float alpha = 1;
  float GetAlpha() const override { return alpha; }
  void SetAlpha(float value) override { alpha = value; }
};

TEST_F(TweenTest, FadesTheGroupOrElseThePicture) {
  auto* picture = node->Add<TintedPicture>();
  TweenFade(node, 0, 0.016f);
  Loop::RunSteps(1);
  EXPECT_EQ(picture->color.a, 0);
  // From here on the fade goes to the group and leaves the picture to the colour tween that runs
  // in the same step.
  auto* group = node->Add<Group>();
  TweenFade(node, 0.5f, 0.016f);
  TweenColor(node, Color::Hex(0xFF0000), 0.016f);
  Loop::RunSteps(1);
  EXPECT_EQ(group->alpha, 0.5f);
  EXPECT_EQ(picture->color, Color::Hex(0xFF0000));
  Node* empty = Node::Create("empty");
  TweenFade(empty, 0, 0.016f).OnComplete(Note("done"));
  Loop::RunSteps(1);
  EXPECT_EQ(Log(), "done") << "nothing to fade takes its time all the same";
}

TEST_F(TweenTest, ASequencePlaysItsPartsInTheirTime) {
  // The first move lasts until 0.16 s with the scale beside it from 0, the interval until 0.24 s,
  // where the call is made, and the second move until 0.4 s. So the call is still to come after 14
  // steps, 0.224 s, and the second move is half done after 20, 0.32 s.
  Sequence sequence = MakeSequence()
                          .Append(TweenMove(node, {10, 0}, 0.16f).SetEase(Ease::Linear))
                          .Join(TweenScale(node, 2, 0.08f))
                          .AppendInterval(0.08f)
                          .AppendCallback(Note("call "))
                          .Append(TweenMove(node, {0, 0}, 0.16f).SetEase(Ease::Linear))
                          .InsertCallback(0, Note("first "));
  Told(sequence);
  EXPECT_FLOAT_EQ(sequence.Duration(), 0.4f);
  Loop::RunSteps(5);
  EXPECT_EQ(node->LocalScale().x, 2);
  Loop::RunSteps(9);
  EXPECT_EQ(X(), 10);
  EXPECT_EQ(Log(), "start play first ");
  Loop::RunSteps(6);
  EXPECT_NEAR(X(), 5 + 0.625f, 1.3f);
  EXPECT_EQ(Log(), "call ");
  Loop::RunSteps(6);
  EXPECT_EQ(X(), 0) << "the second move began where the first had ended";
  EXPECT_EQ(Log(), "step complete kill ");
}

// Memory of a tween that is gone is taken for the next one.
TEST_F(TweenTest, ASequenceDrivesNobodyElsesTweenAfterOneOfItsOwnIsGone) {
  Node* other = Node::Create("other");
  MakeSequence().Append(TweenMove(other, {10, 0}, 0.16f)).Append(TweenMove(other, {0, 0}, 0.16f)).SetLoops(3);
  Loop::RunSteps(2);
  other->DestroyNow();
  Loop::RunSteps(1);
  float values[8];
  // The callback captures a reference to an element of the array, so it may write there after the
  // loop has gone on. Five of ten steps put each value at 5; one that the old sequence drove as
  // well would be off.
  for (float& value : values) TweenFloat(0, 10, 0.16f, [&](float now) { value = now; }).SetEase(Ease::Linear);
  Loop::RunSteps(5);
  for (float value : values) EXPECT_NEAR(value, 5, 1e-4);
}

TEST_F(TweenTest, ASequenceLoopsWithItsDelayAndItsPartsCallbacks) {
  MakeSequence()
      .Append(TweenMove(node, {10, 0}, 0.032f).SetEase(Ease::Linear).OnComplete(Note("there ")))
      .AppendCallback(Note("call "))
      .SetDelay(0.032f)
      .SetLoops(2)
      .OnStepComplete(Note("step "))
      .OnComplete(Note("complete "));
  // Delay and move take two steps each, so the third step is halfway through the move and the
  // fourth ends the round.
  Loop::RunSteps(3);
  EXPECT_EQ(X(), 5);
  Loop::RunSteps(1);
  EXPECT_EQ(Log(), "there call step ");
  EXPECT_EQ(X(), 0) << "back at the start for the second round";
  Loop::RunSteps(4);
  EXPECT_EQ(Log(), "there call step complete ");
  EXPECT_EQ(X(), 10);
  EXPECT_THROW(MakeSequence().From(), std::logic_error);
}

TEST_F(TweenTest, ASequenceTurnsBack) {
  MakeSequence()
      .Append(TweenMove(node, {10, 0}, 0.032f).SetEase(Ease::Linear))
      .Append(TweenMove(node, {10, 10}, 0.032f).SetEase(Ease::Linear))
      .SetLoops(2, LoopType::Yoyo);
  std::vector<Vec3> places;
  for (int i = 0; i < 8; ++i) {
    Loop::RunSteps(1);
    places.push_back(node->LocalPosition());
  }
  // On the way back the second part is undone before the first, so the node passes the corner at
  // (10, 0) again.
  const Vec3 expected[] = {{5, 0}, {10, 0}, {10, 5}, {10, 10}, {10, 5}, {10, 0}, {5, 0}, {0, 0}};
  for (size_t i = 0; i < 8; ++i) EXPECT_LT(Distance(places[i], expected[i]), 0.01f) << i;
}

TEST_F(TweenTest, ASequencesCallsAreMadeOnTheWayForwardOnly) {
  Sequence sequence = MakeSequence()
                          .AppendCallback(Note("first "))
                          .Append(TweenMove(node, {10, 0}, 0.032f).OnComplete(Note("there ")))
                          .AppendCallback(Note("last "));
  sequence.SetLoops(4, LoopType::Yoyo).SetAutoKill(false);
  Loop::RunSteps(2);
  EXPECT_EQ(Log(), "first there last ");
  // One way takes two steps. The way back is silent, but its last step reaches the start, where
  // the third round begins and its first call is due.
  Loop::RunSteps(2);
  EXPECT_EQ(Log(), "first ") << "turning round at the start begins a new round";
  Loop::RunSteps(4);
  EXPECT_EQ(Log(), "there last ");
  EXPECT_TRUE(sequence.IsComplete());
  sequence.Rewind();
  EXPECT_EQ(Log(), "");
  // A jump makes no calls either, though it passes all three.
  sequence.Play().GoTo(0.032f);
  EXPECT_EQ(X(), 10);
  EXPECT_EQ(Log(), "");
}

TEST_F(TweenTest, ATaskGoesOnWhenTheTweenHasEnded) {
  // The coroutine reaches log through the captures of the lambda, so work has to live as long as
  // the task does. The node is a parameter and is copied into the coroutine.
  auto work = [&](Node* target) -> Task<> {
    co_await TweenMove(target, {10, 0}, 0.032f);
    log += "moved ";
    co_await TweenMove(target, {0, 0}, 100).SetId("long");
    log += "killed ";
  };
  work(node).Start();
  Loop::RunSteps(3);
  EXPECT_EQ(Log(), "moved ");
  // A kill wakes whoever waits for the tween, or the task would sit out the 100 s.
  KillTweens("long");
  Loop::RunSteps(1);
  EXPECT_EQ(Log(), "killed ");
}

}  // namespace
