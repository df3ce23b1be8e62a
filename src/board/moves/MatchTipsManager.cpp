/*
 * Two timers drive the hints. Start waits, has BuildCycle rank the possible moves, and ShowHint
 * then walks that list in a loop, each hint followed by a rest. When a piece of a hint has gone,
 * it goes back to Start and the list is built anew. The timers' callbacks hold `this`, and Stop
 * ends both before it clears the list.
 */
#include "board/moves/MatchTipsManager.h"

#include <algorithm>
#include <set>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/GameSettings.h"

namespace board {
namespace {

using M = ComposeMode;

// Seconds.
constexpr float kFirstHint = 3, kHint = 3, kRest = 3, kAfterLine = 1;
constexpr float kBeforeArrows = 1.5f, kUntilArrows = 2.5f, kAfterArrows = 1.5f;

// The order in these three lists is the ranking. SingleSpecial and SpecialAndNormal stand in none
// of them, so such moves are never hinted at.
constexpr M kPairModes[] = {M::SameColorAndSameColor, M::SameColorAndOther, M::LineAndArea,
                            M::DoubleLineOrArea,      M::SquareAndOther,    M::DoubleSquare};
constexpr M kComposes[] = {M::Comp_SameColor, M::Comp_Area, M::Comp_Line, M::Comp_Square};
constexpr M kPlain[] = {M::NormalThreeMatchTarget, M::NormalThreeMatch};

// Near enough that the new special piece can meet one that is there.
bool IsNearSpecial(const MatchTipsData& move, const std::vector<MatchTipsData>& moves) {
  return std::any_of(moves.begin(), moves.end(), [&](const MatchTipsData& other) {
    return other.Mode == M::SingleSpecial && std::abs(other.Orign->Row() - move.Orign->Row()) <= 1 &&
           std::abs(other.Orign->Col() - move.Orign->Col()) <= 1;
  });
}

}  // namespace

std::vector<MatchTipsData> WorthHinting(const std::vector<MatchTipsData>& moves) {
  std::vector<MatchTipsData> hints;
  std::set<std::pair<int, int>> seen;
  auto add = [&](M mode, auto fits) {
    for (const MatchTipsData& move : moves) {
      if (move.Mode != mode || !fits(move)) continue;
      const Tiled* other = move.Orign->Neighbor(move.TargetDirection);
      // The smaller guid goes first, so a swap found from both sides has one key: 12 to 13 and 13
      // to 12 are both (12, 13). Whichever is added first stays.
      const int a = move.Orign->Guid(), b = other ? other->Guid() : a;
      if (seen.emplace(std::min(a, b), std::max(a, b)).second) hints.push_back(move);
    }
  };
  auto any = [](const MatchTipsData&) { return true; };
  for (M mode : kPairModes) add(mode, any);
  // Nearness outranks the kind: a line piece made near a special one comes before a lollipop made
  // far from any. The second pass adds the rest, as `seen` drops those already taken.
  for (M mode : kComposes) add(mode, [&](const MatchTipsData& move) { return IsNearSpecial(move, moves); });
  for (M mode : kComposes) add(mode, any);
  if (!hints.empty()) return hints;
  for (M mode : kPlain) add(mode, any);
  return hints;
}

void MatchTipsManager::Start() {
  Stop();
  if (!m_map.Mono()) return;
  // Waits until the reminder of the targets is over. With an idle time of 5 and an effect of 2
  // seconds that is 5 + 2 + 1 = 8; an idle time below 3 counts as 3.
  const float line = std::max(kFirstHint, m_map.TargetsRemind.idle) +
                     config::GameSettings::Get().remindEffectTime + kAfterLine;
  m_timer.Start(m_map.IsRemindingTargets() ? line : kFirstHint, [this] {
    // One thing at a time.
    LevelFeatures& others = Level().Features();
    // Begins the whole wait again, so the hint comes only after the other thing has ended and a
    // full pause has passed.
    if (others.IsGuiding() || others.IsBoosterHinted() || others.IsBoosterInHand()) return Start();
    BuildCycle();
    ShowHint();
    if (m_map.IsMoveDirection()) StartDirectionTips();
  });
}

void MatchTipsManager::Stop() {
  m_timer.Stop();
  m_directionTimer.Stop();
  EndHint();
  m_cycle.clear();
}

// The move that ends the level, or else whatever is best.
void MatchTipsManager::BuildCycle() {
  m_cycle.clear();
  m_cycleIndex = 0;
  // Searched even when the last move is known, because the log wants to know whether moves are
  // few.
  const std::vector<MatchTipsData> moves = FindPossibleMoves(m_map);
  constexpr size_t kFew = 6;
  Level().Log().AddHint(moves.size() < kFew);
  m_isClearAllTip = false;
  if (auto last = Level().Features().LastMove()) {
    m_isClearAllTip = true;
    // Relies on the pair modes standing together in ComposeMode. Pairs come without cells, so they
    // are added here for the outline.
    const bool isPair = last->Mode >= M::SameColorAndSameColor && last->Mode <= M::DoubleSquare;
    for (const Blocker* piece : StillThere(last->TipsBlockers)) {
      if (isPair) last->ShapeTileds.push_back(piece->SelfTiled);
    }
    m_cycle.push_back(*last);
    return;
  }
  m_cycle = WorthHinting(moves);
}

void MatchTipsManager::ShowHint() {
  if (m_cycle.empty()) return;
  const MatchTipsData& hint = m_cycle[m_cycleIndex % m_cycle.size()];
  for (const BlockerRef& piece : hint.TipsBlockers) {
    // Start clears m_cycle, to which `hint` refers, so nothing may read it after this call.
    if (!piece || !piece->SelfTiled) return Start();  // the board has changed: look again
  }
  m_shown = hint.TipsBlockers;
  for (Blocker* piece : StillThere(m_shown)) {
    // Only the moved piece gets a direction; the others play in place.
    piece->PlayMatchTipsAnimation(piece->SelfTiled == hint.Orign ? hint.TargetDirection : Direction::None);
  }
  if (hint.Mode < M::NormalThreeMatchTarget) m_hintLine.Show(hint.ShapeTileds);
  if (m_isClearAllTip) return;  // it stays
  m_timer.Start(kHint, [this] {
    EndHint();
    m_timer.Start(kRest, [this] {
      ++m_cycleIndex;
      ShowHint();
    });
  });
}

void MatchTipsManager::EndHint() {
  m_hintLine.Hide();
  for (Blocker* piece : StillThere(m_shown)) {
    if (piece->SelfTiled) piece->StopMatchTipsAnimation();
  }
  m_shown.clear();
}

// Where pieces fall another way than down, the hint makes way for arrows that show it.
void MatchTipsManager::StartDirectionTips() {
  m_directionTimer.Start(kBeforeArrows, [this] {
    // The hint has been up for 1.5 of its 3 seconds. If its timer ran on, the next hint would
    // appear among the arrows.
    m_timer.Stop();
    EndHint();
    m_directionTimer.Start(kUntilArrows, [this] {
      m_map.PlayMoveDirectionTipsAnimation();
      m_directionTimer.Start(config::GameSettings::Get().moveDirectionTipsTime + kAfterArrows,
                             [this] { m_map.FindPossibleSwitchesOtherwiseRegen(); });
    });
  });
}

}  // namespace board
