/*
 * Times motion by calling AdvanceMotion directly, 0.016 s a frame, under three loads: long-lived
 * tweens with particles, tweens that end at once, and looping clips. Nodes and motion outlive the
 * function that makes them, so each benchmark resets them at its end, or the next would carry
 * their load too.
 */
#include <benchmark/benchmark.h>

#include "engine/loop/Loop.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Motion.h"
#include "engine/motion/Tween.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

// The aim: 2,000 tweens and 500 particles in at most 0.5 ms a frame.
void TweensAndParticles(benchmark::State& state) {
  for (int i = 0; i < 2000; ++i) {
    Node* node = Node::Create("node");
    // Endless loops keep all 2,000 tweens alive however many iterations run, and the easing cycles
    // through the values 0 to 30.
    TweenMove(node, {float(i), 1}, 3).SetLoops(-1, LoopType::Yoyo).SetEase(Ease(i % 31));
  }
  for (int i = 0; i < 10; ++i) {
    auto* system = Node::Create("system")->Add<ParticleSystem>();
    system->loop = true;
    // At 1,000 a second a frame could add 16 particles, so a system soon reaches its cap of 50;
    // ten systems make the 500.
    system->rate = 1000;
    system->maxParticles = 50;
    system->life = {0.5f, 1};
    system->sizeOverLife = {{0, 0}, {0.3f, 1}, {1, 0}};
    system->colorOverLife = {{0, {}}, {0.5f, {}}, {1, Color::Hex(0, 0)}};
  }
  // 1.6 s pass unmeasured, more than the longest life of 1 s, so the timed frames see particles of
  // mixed ages.
  for (int i = 0; i < 100; ++i) AdvanceMotion(0.016f);
  for (auto _ : state) AdvanceMotion(0.016f);
  ResetMotion();
  Loop::Reset();
}
BENCHMARK(TweensAndParticles)->Unit(benchmark::kMicrosecond);

// What a cascade does all the time: short tweens with a callback, made and forgotten.
void TweensMadeAndEnded(benchmark::State& state) {
  Node* node = Node::Create("node");
  int ended = 0;
  for (auto _ : state) {
    // The tween is as long as the one frame that follows, so that frame ends all hundred.
    for (int i = 0; i < 100; ++i) TweenMove(node, {1, 1}, 0.016f).OnComplete([&ended] { ++ended; });
    AdvanceMotion(0.016f);
  }
  state.SetItemsProcessed(ended);
  Loop::Reset();
}
BENCHMARK(TweensMadeAndEnded)->Unit(benchmark::kMicrosecond);

// A board full of pieces that land at once.
void ClipsOnABoard(benchmark::State& state) {
  // The clip loops, since one that stopped after 0.3 s would leave nothing to measure after some
  // 19 frames.
  Content::AddBuiltIn("clips/land", R"({"length": 0.3, "wrap": "Loop", "parts": {"": {
      "scaleX": [[0, 1], [0.1, 1.1], [0.3, 1]], "scaleY": [[0, 1], [0.1, 0.9], [0.3, 1]], "y": [[0, 0], [0.1, -0.1], [0.3, 0]]}}})");
  for (int i = 0; i < 100; ++i) Node::Create("piece")->Add<Animation>()->Play("land");
  for (auto _ : state) AdvanceMotion(0.016f);
  Loop::Reset();
  Content::Reset();
}
BENCHMARK(ClipsOnABoard)->Unit(benchmark::kMicrosecond);

}  // namespace
