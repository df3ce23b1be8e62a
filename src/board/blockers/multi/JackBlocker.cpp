/*
 * Breaks a hive in stages and then sends up to three bees to squares of four cells. DestroyCom
 * shows each stage and, with no hits left, calls StartCrush, which picks the targets. CreateBeeFly
 * starts one timer for all bees, FlyOn moves them, and OnArrivedTargetTiled sets off a sting for
 * each. m_onTheirWay counts the stings still to finish, and the last one ends the hive.
 */
#include "board/blockers/multi/JackBlocker.h"

#include "board/blockers/core/StageIcon.h"
#include "board/effects/targets/BestMatchFacade.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

constexpr float kFreesItsCells = 0.6f;  // seconds
constexpr int kSoundJackBreaks = 58, kSoundBees = 62, kVibrateStings = 125;

// Of the four cells that a bee reaches, all but the first, which is reserved already.
void ReserveOthers(const Tiled& first) {
  for (Direction way : {Direction::Right, Direction::RightDown, Direction::Down}) {
    // Cells off the board or not valid are passed over, so a square at the rim reserves fewer.
    Tiled* tiled = first.Neighbor(way);
    if (tiled && tiled->IsValidTiled()) tiled->SetSquareTarget(true);
  }
}

}  // namespace

void JackBlocker::OnShown() {
  MultiTiledBlocker::OnShown();
  const BlockTableData& row = TableData().data;
  // The stage is the number of hits taken: with 3 of 5 left it is 2.
  Mono()->ShowIcon(StageIcon(row.IconId, row.HP - CurHP));
}

void JackBlocker::DecrHP() {
  if (!IsGone()) MultiTiledBlocker::DecrHP();
}

Blocker* JackBlocker::DestroyCom(MultiTiledComBlocker& part) {
  Level().Stage().PlayLimitSound(kSoundJackBreaks);
  PlayCrushParticle(false);
  SetMarkMatch(false);  // the same move may hit it again
  if (CurHP > 0) {
    ShowAnew();
  } else {
    IsTabDestroy = true;
    StartCrush();
  }
  return &part;
}

void JackBlocker::StartCrush() {
  if (!Level().IsTriggerImmediateEffect()) return;
  m_hold = FallingHold::Take();
  SetActive(false);
  Level().Stage().PlayLimitSound(kSoundBees);
  // The cells are freed on their own timer, whether or not the bees have landed.
  m_crushBodyTimer.Start(kFreesItsCells, [this] { RemoveAllCom(true); });
  m_onTheirWay = 0;
  for (Bee& bee : m_bees) {
    bee.target = BestMatchFacade::GetBestToJack(*SelfTiled, false, 2, 2);
    if (!bee.target) continue;
    // Reserved before the next bee chooses, so that its choice can take this square into account.
    ReserveOthers(*bee.target);
    ++m_onTheirWay;
  }
  if (m_onTheirWay > 0) {
    CreateBeeFly();
  } else {
    // Without a target no sting will ever report back, so the hive has to end here.
    End();
  }
}

// --- the bees ---

void JackBlocker::CreateBeeFly() {
  const engine::Vec3 kOut[] = {{0, 1.16f}, {1.16f, -0.7424f}, {-1.16f, -0.7424f}};
  // The target is the upper left cell, so half a cell right and half a cell down is the middle of
  // the square.
  const engine::Vec3 toMiddle(Tiled::WIDTH / 2, -Tiled::HEIGHT / 2);
  for (size_t i = 0; i < m_bees.size(); ++i) {
    Bee& bee = m_bees[i];
    if (!bee.target) continue;
    bee.flight =
        BeeFlyBehaviour(LocalPosition(), LocalPosition() + kOut[i], bee.target->LocalPosition() + toMiddle);
    if (Level().Map().Mono()) bee.view.Show("MonsterJack_BeeFly", LocalPosition());
  }
  m_flownFor = 0;
  m_flyTimer.StartEach([this] { return FlyOn(); });
}

// All arrive together, or at once when the player skips the end of the level.
bool JackBlocker::FlyOn() {
  m_flownFor += engine::Time::StepLength();
  const bool isSkipped = Level().GameState() == LevelPlayState::enSkipComplete;
  if (m_flownFor < BeeFlyBehaviour::kFlight && !isSkipped) {
    for (Bee& bee : m_bees) {
      if (engine::Node* view = bee.view.Get()) bee.flight.Show(*view, m_flownFor);
    }
    // True keeps the timer calling each step; false after the landing stops it.
    return true;
  }
  for (Bee& bee : m_bees) {
    if (bee.target) OnArrivedTargetTiled(bee);
  }
  return false;
}

void JackBlocker::OnArrivedTargetTiled(Bee& bee) {
  bee.view.Recycle();
  Level().Stage().Vibrate(kVibrateStings);
  const engine::Vec3 middle =
      bee.target->LocalPosition() + engine::Vec3(Tiled::WIDTH / 2, -Tiled::HEIGHT / 2);
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowEffect("MonsterJackBang", middle);
  EffectController& sting = EffectControllerFactory::PopController([this, self = BlockerRef(this)] {
    // All bees were counted before the flight, so a sting that finishes at once cannot end the
    // hive early. With three bees the count goes 2, 1, 0, and only 0 calls End.
    if (self && --m_onTheirWay < 1) End();
  });
  // Juice needs the target, so this comes before the exchange below clears it. A cleared target
  // also keeps the bee from landing twice.
  if (JuiceFlow::IsOn(*SelfTiled)) Juice().Bring(*SelfTiled, *bee.target);
  sting.CreateEffect(EffectType::JackCrush, std::exchange(bee.target, nullptr), bee.effData);
  sting.Execute();
}

void JackBlocker::OnDestroyObj(bool isQuit) {
  // Bees may still be in the air when the hive is taken down, and their views go back here.
  for (Bee& bee : m_bees) bee.view.Recycle();
  MultiTiledBlocker::OnDestroyObj(isQuit);
}

}  // namespace board
