/*
 * Runs a slot machine whose remaining hits tell how many reels have stopped and whose prize is an
 * index into kPrizes. DestroyCom notes each hit. When the board settles after a new move without
 * one, OnBoardSettled moves on to the next prize and frees the stopped reels. Once set off, it
 * waits for its winning animation, then throws the prize at the chosen targets.
 */
#include "board/blockers/multi/SlotBlocker.h"

#include <algorithm>

#include "board/blockers/core/AnchorRecord.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kPrizes[] = {BlockerID::vertical, BlockerID::multicolor, BlockerID::squareid,
                           BlockerID::package};
constexpr int kPrizeCount = int(std::size(kPrizes));
constexpr int kReels = 3;
constexpr int kSlotHitSounds[] = {610, 609, 607, 611}, kSoundTurnsBack = 608;
constexpr int kVibrateRoll = 132, kVibrateCharge = 133;
constexpr float kPays = 1.23f;  // seconds

}  // namespace

const Spout::Style& SlotBlocker::GetStyle() const {
  static constexpr Style style{
      .Pop_Time = 0.016f, .PopEnd_Time = 0.16f, .PopFail_Time = 0, .PopY_Offset = 0, .LandSound = 403};
  return style;
}

void SlotBlocker::OnCreated(const config::LevelBlockData* saved) {
  MultiTiledSpoutBlocker::OnCreated(saved);
  const auto* record = FindRecord(Level().CurrentLevelScriptableData->GenericObstacleDataList, SelfTiled);
  // A saved machine keeps its prize and its last move count. A fresh one takes the level's index,
  // and a negative one is replaced by a random draw.
  if (!saved) m_startRandomIndex = record ? record->StartRandomIndex : -1;
  if (m_startRandomIndex < 0) m_startRandomIndex = Level().RandomRange(0, kPrizeCount);
  if (!saved) m_lastStep = Level().CurUseStep();
  m_isHit = false;
  ShowStage();
}

void SlotBlocker::Remember(BlockerMemory& memory) {
  memory("StartRandomIndex", m_startRandomIndex);
  memory("LastStep", m_lastStep);
}

// The index may still be -1, which counts as 0, and the remainder keeps a large one in range: 5
// gives entry 1.
int SlotBlocker::GetPopBlockerId() const { return kPrizes[std::max(m_startRandomIndex, 0) % kPrizeCount]; }

// --- the reels ---

// Those that have stopped show the prize, the others something else each.
void SlotBlocker::ShowStage() {
  if (!Mono()) return;
  Mono()->ChangeSortLayer("Block");
  Mono()->ChangeSortLayerOrder(int(Layer()));
  Mono()->ShowPart("Cover", CurHP > kReels);
  for (int i = 0; i < kReels; ++i) {
    const bool hasStopped = i < kReels - CurHP;
    // Running reels are offset by 1 to 3 among four prizes, so none shows the winning one. With
    // index 1 and two hits left, the reels show entries 1, 3 and 0.
    const int shown = hasStopped ? GetPopBlockerId() : kPrizes[(m_startRandomIndex + 1 + i) % kPrizeCount];
    Mono()->SetPartIcon("Reel" + std::to_string(i + 1), GetBlockData(shown)->data.IconId);
  }
}

Blocker* SlotBlocker::DestroyCom(MultiTiledComBlocker& part) {
  m_isHit = true;
  Level().Stage().Vibrate(kVibrateRoll);
  // Two hits left names Reel1 and none left names Reel3, matching the reels that ShowStage counts
  // as stopped.
  if (Mono() && CurHP < kReels) Mono()->Play("slot_reel_stops", "Reel" + std::to_string(kReels - CurHP));
  return MultiTiledSpoutBlocker::DestroyCom(part);
}

// The mask keeps the index within the four sounds: 3 gives 611, and 4 wraps round to 610.
int SlotBlocker::HitSound(int hitsLeft) const { return kSlotHitSounds[hitsLeft & 3]; }

void SlotBlocker::OnBoardSettled() {
  const int steps = Level().CurUseStep();
  // The move count must have grown, so a board that settles twice in one move does not turn the
  // reels. With three or more hits left no reel has stopped, and there is nothing to undo.
  if (!m_isHit && steps > m_lastStep && !IsGone() && CurHP < kReels) TurnBack();
  m_lastStep = steps;
  m_isHit = false;
}

void SlotBlocker::TurnBack() {
  m_startRandomIndex = (m_startRandomIndex + 1) % kPrizeCount;
  // Three hits, not more, so the cover stays off. Prize and hits must both be set before ShowStage
  // draws them.
  SetHits(kReels);
  Level().Stage().PlayLimitSound(kSoundTurnsBack);
  ShowStage();
  PlayCommonAnimation("spout_looks_round");
}

// --- it pays ---

void SlotBlocker::SetOff() {
  PlayCommonAnimation("slot_wins");
  m_payTimer.StartHolding(kPays, [this] { Throw(); });
}

std::vector<Tiled*> SlotBlocker::ChooseTargets() {
  return SpoutTargets(CantAsBlockerTargetType::Slot).Choose(NormalPopCount());
}

void SlotBlocker::OnPopSucCallBack(Tiled& tiled, int childId) {
  Level().Stage().Vibrate(kVibrateCharge);
  const bool isLine = IsLineBlocker(childId);
  // A line piece becomes horizontal in one of two draws. The draw is made only for line pieces;
  // other prizes use up no random number.
  const int id = isLine && Level().RandomRange(0, 2) == 0 ? int(BlockerID::horizontal) : childId;
  MultiTiledSpoutBlocker::OnPopSucCallBack(tiled, id);
}

}  // namespace board
