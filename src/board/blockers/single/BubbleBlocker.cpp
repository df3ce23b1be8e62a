/*
 * Pops bubbles in a chain. A destroyed bubble raises its level and hands it to its four
 * neighbours, each of which starts a timer and, when that runs out, is destroyed and does the
 * same.
 */
#include "board/blockers/single/BubbleBlocker.h"

#include "board/cells/Tiled.h"
#include "board/view/BlockerMono.h"
#include "engine/motion/Curve.h"

namespace board {
namespace {

constexpr float kMatchesAfterBubble = 0.2f;  // seconds

// Seconds until a bubble pops, by its place in the chain.
float PopDelay(int level) {
  // The delay falls from 0.12 seconds at level 0 to 0.02 at 34, so a long chain speeds up.
  static const engine::Curve curve = [] {
    engine::Curve keys;
    keys.AddKey({0, 0.12f, 0.0001771065f, 0.0001771065f});
    keys.AddKey({10, 0.08577717f, -0.003799984f, -0.003799984f});
    keys.AddKey({20.96942f, 0.04658493f, -0.002665331f, -0.002665331f});
    keys.AddKey({34, 0.02f, -0.002040196f, -0.002040196f});
    return keys;
  }();
  return curve.Evaluate(float(level));
}

}  // namespace

void BubbleBlocker::Reborn(int id, int parent) {
  ObstacleBlocker::Reborn(id, parent);
  m_currentLevels = 0;
}

void BubbleBlocker::OnCreated(const config::LevelBlockData*) { PlayCommonAnimation("bubble_rebound"); }

void BubbleBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  Mono()->SetIconScale(1.15f);
}

Blocker* BubbleBlocker::DestroyStage(Tiled* tiled) {
  // A bubble hit directly goes from 0 to 1. Its neighbours are set to 1 and pass on 2.
  ++m_currentLevels;
  if (tiled) {
    for (Direction way : {Direction::Up, Direction::Down, Direction::Right, Direction::Left})
      CheckAroundBubble(tiled->Neighbor(way));
    tiled->DelayCheckCanMove(kMatchesAfterBubble);
  }
  return ObstacleBlocker::DestroyStage(tiled);
}

void BubbleBlocker::CheckAroundBubble(const Tiled* neighbour) const {
  Blocker* cover = neighbour && !neighbour->TopTopBlocker() ? neighbour->TopBlocker() : nullptr;
  // One that is already marked, or lies under another cover, isn't drawn into the chain.
  auto* bubble =
      cover && cover->Id() == Id() && !cover->MarkMatch() ? dynamic_cast<BubbleBlocker*>(cover) : nullptr;
  if (bubble && !bubble->IsGone()) bubble->SetCurrentLevels(m_currentLevels);
}

// The board waits for the whole chain.
void BubbleBlocker::SetCurrentLevels(int levels) {
  m_currentLevels = levels;
  m_destroyTimer.StartHolding(PopDelay(levels), [this] {
    // Looked up when the timer fires, as the bubble may have changed its cell or lost it by then.
    Tiled* tiled = SelfTiled;
    if (!tiled) return;
    // Taken off first, but Destroy still gets the cell, since the chain finds its neighbours
    // through it.
    tiled->RemoveBlocker(this, false);
    Destroy(tiled);
  });
}

}  // namespace board
