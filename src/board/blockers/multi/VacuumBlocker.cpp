/*
 * Reads direction, length and count from one number in the level's record, then works as a
 * collector of dust balls. When it is full, OnFull lets it shake for 0.93 seconds and Run starts
 * the sweep. From there two things go on side by side: the effect, which holds the board through a
 * shared Wind, and the vacuum's own clip, after which it ends. The cells are given up before
 * either is over.
 */
#include "board/blockers/multi/VacuumBlocker.h"

#include <algorithm>
#include <memory>

#include "board/blockers/core/AnchorRecord.h"
#include "board/blockers/core/CellPath.h"
#include "board/effects/EffectController.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundDustFlies = 407, kSoundVacuumCollects = 777, kSoundShakes = 778, kSoundRuns = 779;
constexpr int kVibrateVacuumCollect = 57;
constexpr float kShakes = 0.93f, kRuns = 3;               // seconds
constexpr float kDustSpeed = 36, kLeastDustTime = 0.16f;  // of a dust ball on its way

const config::GenericObstacleData* VacuumRecord(const Tiled* anchor) {
  return FindRecord(Level().CurrentLevelScriptableData->GenericObstacleDataList, anchor);
}

}  // namespace

// One number of the level holds all three: 5023 is five dust balls, two cells, to the left.
void VacuumBlocker::OnCreated(const config::LevelBlockData* saved) {
  const auto* record = VacuumRecord(SelfTiled);
  // Without a record, or with a negative number, this is 0, and the length falls back to 2.
  const int packed = record ? std::max(record->StartRandomIndex, 0) : 0;
  const int way = packed % 10;
  // Only digits from Down to Right are cast; any other means Left. The order of the Direction
  // values is therefore part of the level format.
  m_direction =
      way >= int(Direction::Down) && way <= int(Direction::Right) ? Direction(way) : Direction::Left;
  m_length = std::max(packed / 10 % 10, 2);
  // The base comes last, so that direction and length are already set if it asks for the area.
  CollectorBlocker::OnCreated(saved);
}

int VacuumBlocker::CountInLevel() const {
  const auto* record = VacuumRecord(SelfTiled);
  // A record asks for at least one ball: 23 gives 1, 5023 gives 5 and 12023 gives 12. Zero is
  // returned only when there is no record.
  return record ? std::max(record->StartRandomIndex / 1000 % 1000, 1) : 0;
}

bool VacuumBlocker::Takes(const Blocker& piece) const {
  return piece.ClassType() == BlockerClassType::VacuumBox;
}

MultiTiledBlocker::Area VacuumBlocker::GetArea() const {
  // The strip lies across the way the nozzle points: with length 3, Left gives Area{3, 1} and Down
  // gives Area{1, 3}.
  const bool isUpright = m_direction == Direction::Left || m_direction == Direction::Right;
  return isUpright ? Area{m_length, 1} : Area{1, m_length};
}

// Drawn with its nozzle to the right.
void VacuumBlocker::OnShown() {
  CollectorBlocker::OnShown();
  Mono()->TurnPart("Turned", AngleOf(m_direction));
  Mono()->TurnPart("Upright", -AngleOf(m_direction));
  Mono()->StretchPart("Body", {Tiled::WIDTH, float(m_length) * Tiled::HEIGHT});
  Mono()->ShowPart("Count", true);
  Mono()->SetPartText("Count", std::to_string(NeedCollectCount()));
}

void VacuumBlocker::SetFlight(CollectData& flight) const {
  Level().Stage().PlayLimitSound(kSoundDustFlies);
  // A way of 18 units takes half a second; below 5.76 units the least time holds.
  flight.CBTime = std::max(engine::Distance(flight.StartPos, flight.EndPos) / kDustSpeed, kLeastDustTime);
  flight.WaitTime = 0.01f + 0.03f * float(Level().TakeCollectWaitFlyTime());
  flight.CurveType = CollectCurveType::enPicnicBasket;
  flight.MaxScale = flight.FinalScale = 1;
}

void VacuumBlocker::OnCollected(int missing) {
  if (Mono()) Mono()->SetPartText("Count", std::to_string(missing));
  PlayCommonAnimation("ele_anim_vacuum_collect");
  Level().Stage().PlayLimitSound(kSoundVacuumCollects);
  Level().Stage().Vibrate(kVibrateVacuumCollect);
}

void VacuumBlocker::OnFull() {
  PlayCommonAnimation("ele_anim_vacuum_shake");
  Level().Stage().PlayLimitSound(kSoundShakes);
  Later(kShakes, [this] { Run(); });
}

// Its cells are free at once, and the player may go on when the wind has died down; it is seen a little longer.
void VacuumBlocker::Run() {
  IsTabDestroy = true;
  if (Mono()) Mono()->ShowPart("Count", false);
  ChangeSortLayer("Effect");
  PlayCommonAnimation("ele_anim_vacuum_run");
  Level().Stage().PlayLimitSound(kSoundRuns);
  // IsDecrTargetCountOnDestroy is false, so End won't count this one and it has to be done here.
  DecrNeedTargetCount();
  struct Wind {
    EffectData data;
    FallingHold hold;
  };
  // The callback's copy of this pointer keeps the effect's data and the hold alive after Run has
  // returned.
  auto wind = std::make_shared<Wind>();
  // The hold now belongs to the sweep, so its release no longer depends on when the vacuum ends.
  wind->hold = std::move(m_hold);
  EffectController& sweep = EffectControllerFactory::PopController([wind] { wind->hold.Release(); });
  sweep.CreateEffect(EffectType::VacuumCrush, SelfTiled, wind->data, {.direction = m_direction});
  sweep.Execute();
  // Comes after CreateEffect, which takes SelfTiled as the start of the sweep.
  RemoveAllCom(true);
  Later(kRuns, [this] { End(); });
}

}  // namespace board
