/*
 * Draws an arm as a row of glass pieces with candies placed along a smooth line through the cells.
 * Lay builds both, Roll animates one cell's worth of movement, and Shorten then drops the last
 * cell and puts the candies back to a roll of 0. Those two go in turns: the candies end a roll
 * exactly where the shorter pipe places them. Positions along the pipe are measured in cells from
 * the middle of the machine.
 */
#include "board/blockers/multi/CandiesPipe.h"

#include <algorithm>

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/StageIcon.h"
#include "board/cells/Tiled.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

constexpr float kApart = 0.81f, kMouth = 0.3f;  // cells: from candy to candy; where the machine takes them
constexpr float kTurn = -220;                   // degrees for each cell
constexpr int kGlassIcon = 5;                   // behind that of the machine
constexpr int kCandyIcon = 912150, kCandyKinds = 5;
constexpr int kCandyOrder = 3, kGlassOrder = 4;

}  // namespace

void CandiesPipe::Lay(int iconId, const std::vector<Tiled*>& cells) {
  Clear();
  m_iconId = iconId;
  m_cells.assign(cells.begin(), cells.end());
  for (const Tiled* tiled : cells) {
    // Without a view there is no glass, and the methods below return early on its count or that of
    // the candies.
    if (!m_glass.Add(tiled->LocalPosition(), kGlassOrder)) return;
  }
  // The last cell is left to ShowEnd, which Shorten needs again for each new end.
  for (size_t i = 0; i + 1 < cells.size(); ++i) {
    const Direction before = i > 0 ? WayTo(*cells[i], *cells[i - 1]) : Direction::None;
    const PathPiece piece = PieceBetween(before, WayTo(*cells[i], *cells[i + 1]));
    m_glass[i].ShowIcon(StageIcon(iconId, kGlassIcon + piece.shape));
    m_glass[i].GetNode().SetLocalAngle(piece.angle);
  }
  ShowEnd();
  // One candy for each 0.81 cells short of the mouth. Four cells give a limit of 4 - 1 - 0.3 =
  // 2.7, so the candies at 0, 0.81, 1.62 and 2.43 from the far end fit: four of them.
  for (int i = 0; float(i) * kApart < float(cells.size()) - 1 - kMouth; ++i)
    m_candies.Add({}, kCandyOrder)->ShowIcon(kCandyIcon + i % kCandyKinds);
  ShowCandies(0);
}

void CandiesPipe::ShowEnd() {
  const size_t last = m_cells.size() - 1;
  // With no cells the subtraction wraps round to a huge number, which the second test catches.
  if (last < 1 || last >= m_glass.Count()) return;
  const PathPiece piece = PieceBetween(WayTo(*m_cells[last], *m_cells[last - 1]), Direction::None);
  m_glass[last].ShowIcon(StageIcon(m_iconId, kGlassIcon + piece.shape));
  m_glass[last].GetNode().SetLocalAngle(piece.angle);
}

// So many cells from the middle of the machine; round the corners.
engine::Vec3 CandiesPipe::At(float way) const {
  // The nearest cell: 0.8 gives cell 1, with a share of 0.3 from its near edge to its far one. The
  // point runs on a curve between the middles of those edges, pulled towards the middle of the
  // cell, so corners are rounded and straight pieces stay straight.
  const size_t cell = std::min(size_t(std::max(way + 0.5f, 0.0f)), m_cells.size() - 1);
  const engine::Vec3 middle = m_cells[cell]->LocalPosition();
  const engine::Vec3 before = cell > 0 ? (m_cells[cell - 1]->LocalPosition() + middle) * 0.5f : middle;
  const engine::Vec3 after =
      cell + 1 < m_cells.size() ? (m_cells[cell + 1]->LocalPosition() + middle) * 0.5f : middle * 2 - before;
  const float share = way + 0.5f - float(cell);
  const engine::Vec3 in = before + (middle - before) * share, out = middle + (after - middle) * share;
  return in + (out - in) * share;
}

void CandiesPipe::ShowCandies(float rolled) {
  for (size_t i = 0; i < m_candies.Count(); ++i) {
    // Candy 0 starts at the far end. In a pipe of four cells candy 3 starts at 3 - 2.43 = 0.57 and
    // vanishes at the mouth once the roll passes 0.27.
    const float way = float(m_cells.size()) - 1 - float(i) * kApart - rolled;
    engine::Node& candy = m_candies[i].GetNode();
    candy.SetActive(way > kMouth);
    candy.SetLocalPosition(At(way));
    candy.SetLocalAngle(way * kTurn);
  }
}

void CandiesPipe::Roll(float seconds) {
  if (m_candies.Count() == 0 || m_cells.size() < 2) return;
  engine::Node& end = m_glass.Last().GetNode();
  engine::TweenMove(&end, m_cells[m_cells.size() - 2]->LocalPosition(), seconds)
      .SetEase(engine::Ease::Linear);
  // Linear like the glass, so that both keep pace. The tween is tied to the first candy's node, by
  // which Shorten can stop it.
  engine::TweenFloat(0, 1, seconds, [this](float rolled) { ShowCandies(rolled); })
      .SetEase(engine::Ease::Linear)
      .SetTarget(&m_candies[0].GetNode());
}

void CandiesPipe::Shorten() {
  if (m_glass.Count() < 2) return;
  m_cells.pop_back();
  m_glass.RemoveLast();
  if (m_cells.size() < 2) return Clear();
  ShowEnd();
  // A tween still running would go on moving candies along a pipe that is now one cell shorter.
  // Placing them at 0 makes no jump: 4 - 1 - 1 is the same as 3 - 1 - 0.
  if (m_candies.Count() > 0) engine::KillTweens(&m_candies[0].GetNode());
  ShowCandies(0);
}

void CandiesPipe::Clear() {
  m_glass.Clear();
  m_candies.Clear();
}

}  // namespace board
