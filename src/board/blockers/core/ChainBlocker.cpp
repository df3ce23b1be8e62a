/*
 * Finds the record for the obstacle's own cell, walks from there in the recorded direction to list
 * its cells, and draws a single picture over that length. The direction must be known first, as
 * both the walk and the drawing depend on it. While it shrinks, a timer redraws the picture a
 * little shorter at each call.
 */
#include "board/blockers/core/ChainBlocker.h"

#include <algorithm>

#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"
#include "engine/loop/Time.h"

namespace board {

const config::SawmillAndRomanBlockData* ChainBlocker::Record() const {
  const auto& records = Records();
  auto record = std::find_if(records.begin(), records.end(),
                             [&](const auto& r) { return r.Index == SelfTiled->Guid(); });
  return record == records.end() ? nullptr : &*record;
}

void ChainBlocker::OnCreated(const config::LevelBlockData* saved) {
  const auto* record = Record();
  m_direction = record ? WayOf(*record) : Direction::None;
  ShrinkingBlocker::OnCreated(saved);
  // ShowLength does nothing while the direction is None, so the view is shown again now that it is
  // set.
  ShowAnew();
}

Direction ChainBlocker::WayOf(const config::SawmillAndRomanBlockData& record) const {
  return Direction(record.Direction);
}

Direction ChainBlocker::RightOrDown(Direction way) {
  return way == Direction::Left ? Direction::Right : way == Direction::Up ? Direction::Down : way;
}

std::vector<Tiled*> ChainBlocker::Cells() const {
  std::vector<Tiled*> cells{SelfTiled};
  const auto* record = Record();
  Tiled* tiled = SelfTiled;
  // Cells that aren't valid are left out but still use up the count: with TotalCount 4 and one
  // such cell on the way, three are returned. Leaving the board ends the walk.
  for (int i = 1; record && i < record->TotalCount && (tiled = tiled->Neighbor(m_direction)); ++i) {
    if (tiled->IsValidTiled()) cells.push_back(tiled);
  }
  return cells;
}

void ChainBlocker::ShowStep() {
  m_shrinkTimer.StartEach(
      [this, step = GetPace().step, cells = float(SelfComList().size()), seconds = 0.0f]() mutable {
        seconds += engine::Time::StepLength();
        // Loses exactly one cell over a step: from 4 cells, a quarter of the step leaves 3.75.
        ShowLength(cells - std::min(1.0f, seconds / step));
        return seconds < step - 1e-6f;
      });
}

void ChainBlocker::OnShown() {
  MultiTiledBlocker::OnShown();
  Mono()->SetPartIcon("Figure", StageIcon(TableData().data.IconId, 1));
  if (m_direction != Direction::None) Mono()->Icon->drawMode = engine::SpriteDrawMode::Sliced;
  ShowLength(float(TotalUsefulCompTime() + 1));
}

// To the left it is mirrored, so that its light stays above.
void ChainBlocker::ShowLength(float cells) {
  if (!Mono() || m_direction == Direction::None) return;
  // There are entries only up to Right, so WayOf must not give a slanted way.
  constexpr float kAngles[] = {0, -90, 90, 0, 0};
  const float angle = kAngles[int(m_direction)], side = m_direction == Direction::Left ? -1.0f : 1.0f;
  // The picture is placed by its middle: 4 cells put it 1.5 widths away from the first cell.
  const float halfWay = (cells - 1) * Tiled::WIDTH / 2;
  Mono()->Icon->size = {cells * Tiled::WIDTH, Tiled::HEIGHT};
  engine::Node& node = Mono()->GetNode();
  node.SetLocalAngle(angle);
  node.SetLocalScale({side, 1, 1});
  SetLocalPosition(SelfTiled->LocalPosition() + engine::Quat::Turn(angle) * engine::Vec3(side * halfWay, 0));
  if (engine::Node* end = node.FindDeep("End")) {
    end->SetLocalPosition({halfWay, 0});
    // Turned back by the same angle, which keeps the figure upright.
    end->SetLocalAngle(-angle);
  }
}

}  // namespace board
