// What obstacles do once a move has been counted and its effects are over: some change with every move, and
// jam spreads.
#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"

namespace board {
namespace {

using D = Direction;

Blocker* JamOn(const Tiled& tiled) {
  Blocker* first = tiled.MatchBlocker();
  return first && IsJam(first->Id()) ? first : nullptr;
}

bool IsParted(const Tiled& tiled, D way) { return !tiled.SwitchDirectionHaveBorderBlocker(way); }

// Where jam could flow from one cell: onto plain pieces, and else onto special ones.
struct Ways {
  std::vector<D> plain, special;

  explicit Ways(const Tiled& jam) {
    if (jam.Marked() || jam.TopTopBlocker()) return;
    for (D way : {D::Up, D::Down, D::Left, D::Right}) {
      const Tiled* to = jam.Neighbor(way);
      if (!to || !to->IsValidTiled() || IsParted(jam, way) || to->Marked() || to->TopBlocker() ||
          to->TopTopBlocker())
        continue;
      const Blocker* piece = to->CanMoveBlocker;
      if (!piece || !piece->IsCanSwitch()) continue;
      if (piece->IsBaseBlocker()) plain.push_back(way);
      if (piece->IsEffectOfTrigger()) special.push_back(way);
    }
  }
};

template <class T>
T TakeByLot(std::vector<T>& list) {
  auto chosen = list.begin() + Level().RandomRange(0, int(list.size()));
  T value = *chosen;
  list.erase(chosen);
  return value;
}

void Spread(const Tiled& jam, D way) {
  Tiled& dest = *jam.Neighbor(way);
  if (!JamOn(jam)->SpreadTo(dest, way)) {
    dest.CanMoveBlocker->Marked = false;
    dest.UpdateToSpecial(BlockerID::jam, {.playRebound = false, .needTarget = false, .isShowDes = false});
  }
  Level().Map().ChangeTargetCount(BlockerID::jam, 1);
}

}  // namespace

void FSM::OnCheckSquareSelectEnd() {
  const LevelContext& level = Level();
  const LevelPlayState state = level.GameState();
  if (level.Map().IsDestroyed() || state == LevelPlayState::enInitFalling || state == LevelPlayState::enQuit)
    return;
  if (m_startType == StartType::enDuckScrollStabilization || level.UseBoostInGame) return;
  level.Map().TellBlockers(&Blocker::OnMoveCounted, level.CurrentLevelLimit() < 2);
  CheckJamSplit();
}

// By one cell, unless some of it was destroyed in this move.
void FSM::CheckJamSplit() {
  if (IsDestroyJam || IsJamForbidSplit) return;
  std::vector<const Tiled*> jams;
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (tiled->IsValidTiled() && JamOn(*tiled)) jams.push_back(tiled.get());
  }
  std::vector<std::pair<const Tiled*, D>> ontoSpecials;
  while (!jams.empty()) {
    const Tiled* jam = TakeByLot(jams);
    Ways ways(*jam);
    if (!ways.plain.empty()) return Spread(*jam, TakeByLot(ways.plain));
    for (D way : ways.special) ontoSpecials.emplace_back(jam, way);
  }
  if (ontoSpecials.empty()) return;
  const auto [jam, way] = TakeByLot(ontoSpecials);
  Spread(*jam, way);
}

}  // namespace board
