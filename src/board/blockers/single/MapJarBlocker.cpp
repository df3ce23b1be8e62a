/*
 * Cracks the jar while it has a further stage, then opens it and throws its scroll to a map cell.
 * DestroyStage starts the opening timer, which calls ThrowScroll and then End; the cell is
 * uncovered by a separate delay that runs as long as the flight.
 */
#include "board/blockers/single/MapJarBlocker.h"

#include <algorithm>
#include <memory>

#include "board/blockers/multi/MapBlocker.h"
#include "board/flights/FlightCurve.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/tables/IconTable.h"

namespace board {
namespace {

constexpr int kSoundMapJarCracks = 647, kSoundBreaks = 648, kSoundThrows = 649, kScrollIcon = 31314;
constexpr float kMapJarOpens = 0.4f;  // seconds

}  // namespace

Blocker* MapJarBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() > 0) {
    Level().Stage().PlayLimitSound(kSoundMapJarCracks);
    Blocker* left = ObstacleBlocker::DestroyStage(tiled);
    SetMarkMatch(false);  // the same move may hit it again
    return left;
  }
  IsTabDestroy = CrushState = true;
  Level().Stage().PlayLimitSound(kSoundBreaks);
  PlayCommonAnimation("ele_anim_map_reel");
  m_openTimer.StartHolding(kMapJarOpens, [this] {
    ThrowScroll();
    End();
  });
  return this;
}

// The board waits until it has arrived; without a map there is nowhere to go.
void MapJarBlocker::ThrowScroll() const {
  Tiled* target = MapBlocker::TakeCell();
  if (!target) return;
  Level().Stage().PlayLimitSound(kSoundThrows);
  CollectData flight{.StartPos = Position(), .EndPos = target->Position()};
  // A distance of 5 takes 0.25 s; from 15 on the limit of 0.55 s holds.
  flight.CBTime = std::min(0.03f * engine::Distance(flight.StartPos, flight.EndPos) + 0.1f, 0.55f);
  flight.CurveType = CollectCurveType::enMapItemCollect;
  flight.OrginScaleX = flight.OrginScaleY = 1.3f;
  flight.MaxScale = 1.35f;
  flight.SortLayer = 1500;
  auto hold = std::make_shared<FallingHold>(FallingHold::Take());
  // Captures no this, since the jar ends right after the throw; the shared hold lives as long as
  // this callback. The duration is read before flight is moved away below.
  After(FlightCurve(flight, flight.CBTime).Seconds(), [target, hold] { MapBlocker::UncoverAt(*target); });
  if (TiledMapMono* view = Level().Map().Mono())
    view->Fly(config::GameTable::IconTableAsset.GetIcon(kScrollIcon), std::move(flight));
}

}  // namespace board
