/*
 * Sorts the blockers into rings by distance, gives each ring a starting time, and lets a timer
 * work through them step by step. StartExpl fills m_hits; each Step hands the hits to Advance,
 * which lets them wait, drops them, triggers them, or pushes and then destroys them. One time
 * field serves both waits: Push overwrites the ring's start with the moment of breaking.
 */
#include "board/effects/specials/SameColorExplAroundEffect.h"

#include <algorithm>
#include <cmath>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

// Seconds; each ring is pushed for a shorter time than the one before.
constexpr float kFirstDelay = 0.1f, kDuration = 0.5f, kDurationStep = 0.1f, kRingsTrail = 1.5f;
constexpr float kPush = 0.22f;    // units
constexpr float kReturns = 0.1f;  // seconds
constexpr int kLeastRings = 6;    // a small wave takes as long as one of so many

// Lollipops have their own hold on a jelly that they have hit.
bool IsLeftAlone(const Blocker& blocker) {
  return (blocker.IsSticky() && blocker.MarkMatch() && IsSameColorBaseDestroy(blocker.MatchEffectType())) ||
         (blocker.CanRecycle() && !blocker.IsMovableMultiTiledBlk()) || blocker.Falling;
}

}  // namespace

void SameColorExplAroundEffect::StartExpl(std::string_view viewName, engine::Vec3 at,
                                          const std::vector<Blocker*>& blockers, int change, float interval,
                                          std::function<void()> finished) {
  m_at = at;
  m_time = 0;
  m_finished = std::move(finished);
  m_view.Show(viewName, at);
  m_hits.clear();
  std::vector<int> rings;  // by their distance
  for (Blocker* blocker : blockers) {
    const int ring = int(std::ceil(engine::Distance(at, blocker->LocalPosition())));
    m_hits.push_back({blocker, ring, 0});
    rings.push_back(ring);
  }
  std::sort(rings.begin(), rings.end());
  rings.erase(std::unique(rings.begin(), rings.end()), rings.end());
  for (Hit& hit : m_hits) {
    // Distances become ranks without gaps: rounded up to 1, 2, 2 and 5 they give rings 0, 1, 1 and
    // 2. With `change` 1 and `interval` 0.1 these start at 0, 0.1, 0.1 and 0.2 seconds, so an
    // empty stretch costs no time.
    hit.ring = int(std::lower_bound(rings.begin(), rings.end(), hit.ring) - rings.begin());
    hit.time = hit.ring < change ? 0 : kFirstDelay + float(hit.ring - change) * interval;
  }
  std::stable_sort(m_hits.begin(), m_hits.end(), [](const Hit& a, const Hit& b) { return a.ring < b.ring; });
  // The list is sorted, so its last hit starts latest. Two rings add four intervals to that;
  // without hits the end is 0, and the first Step calls `finished`.
  m_end =
      rings.empty() ? 0 : m_hits.back().time + interval * float(std::max(0, kLeastRings - int(rings.size())));
  m_timer.StartEach([this] { return Step(); });
}

void SameColorExplAroundEffect::Stop() {
  m_timer.Stop();
  m_view.Recycle();
}

bool SameColorExplAroundEffect::Step() {
  for (size_t i = 0; i < m_hits.size();) {
    if (Advance(m_hits[i])) {
      m_hits.erase(m_hits.begin() + std::ptrdiff_t(i));
    } else {
      ++i;
    }
  }
  m_time += engine::Time::StepLength();
  if (!m_hits.empty() || m_time < m_end) return true;
  m_view.Recycle(kRingsTrail);
  if (auto finished = std::move(m_finished)) finished();
  return false;
}

bool SameColorExplAroundEffect::Advance(Hit& hit) {
  if (hit.time > m_time) return false;
  if (!hit.blocker || !hit.blocker->SelfTiled || hit.blocker->IsDestroy()) return true;
  Blocker& blocker = *hit.blocker;
  if (!hit.isPushed) {
    // Asked only before the push: what is left alone drops out of the wave here without being
    // destroyed.
    if (IsLeftAlone(blocker)) return true;
    if (blocker.IsNoColor()) {
      blocker.OnTriggerEffect();
      return true;
    }
    hit.isPushed = true;
    if (!blocker.IsHasAttribute(BlockerAttribute::noMoveWithTwoSameColor) && blocker.CanMove()) Push(hit);
    // Ring 0 waits 0.25 seconds here, ring 4 only 0.05. From ring 5 on, and for what can't be
    // moved, it breaks in this same step.
    if (hit.time > m_time) return false;
  }
  Level().Map().DestroyBlocker(&blocker, true);
  if (hit.isPushed && hit.blocker && hit.blocker->Mono())  // it has withstood
    engine::TweenMove(&hit.blocker->Mono()->GetNode(), hit.blocker->LocalPosition(), kReturns);
  return true;
}

void SameColorExplAroundEffect::Push(Hit& hit) {
  const float seconds = std::max(0.0f, kDuration - kDurationStep * float(hit.ring)) / 2;
  hit.time = m_time + seconds;
  // The wait is set before this test, so a blocker without a Mono breaks at the same moment as one
  // that has it.
  if (!hit.blocker->Mono() || seconds <= 0) return;
  const engine::Vec3 home = hit.blocker->LocalPosition();
  engine::TweenMove(&hit.blocker->Mono()->GetNode(), home + (home - m_at).Normalized() * kPush, seconds);
}

}  // namespace board
