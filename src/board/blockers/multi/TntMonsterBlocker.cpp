/*
 * Collects pieces of one colour and, once full, sets off a blast. The colour lies in the id, which
 * LayOver may swap before the cells are laid. OnCollected shows the progress, OnFull starts the
 * charge, and after 1.25 seconds Explode spills the juice, hides the monster and starts the
 * effect. The blocker itself lives on until the callback of that effect ends it.
 */
#include "board/blockers/multi/TntMonsterBlocker.h"

#include <algorithm>

#include "board/falling/DropColors.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr float kCharge = 1.25f;  // seconds
constexpr int kSoundCollect = 166, kSoundRelease = 167, kSoundCharge = 263, kVibrateShake = 34;
// A monster's id is that of its colour plus this distance, which holds only while both groups of
// ids list the colours in the same order.
constexpr int kIdOfColor = BlockerID::tnt_monster_a_id - BlockerID::baseredid;

bool IsMonsterOfColor(int color) {
  const auto& cells = Level().Map().TiledArray();
  return std::any_of(cells.begin(), cells.end(), [&](const auto& tiled) {
    const Blocker* middle = tiled->MiddleBlocker();
    return middle && middle->Id() == color + kIdOfColor;
  });
}

}  // namespace

void TntMonsterBlocker::LayOver(Tiled& anchor) {
  if (Id() == BlockerID::tnt_monster_g_id) ChangeColor();
  CollectorBlocker::LayOver(anchor);
}

// A colour of the level that no other monster has, while there is one.
void TntMonsterBlocker::ChangeColor() {
  const std::vector<int>& colors = Level().CurrentLevelScriptableData->ColorLimitList;
  std::vector<int> taken;
  int color = BlockerID::baseredid;
  // Random draws may repeat, so only distinct taken colours are counted. Once there are as many as
  // the level has colours, the loop gives up and keeps the last draw. An empty list leaves
  // baseredid.
  while (taken.size() < colors.size()) {
    color = Level().Colors.RandomID();
    if (!IsMonsterOfColor(color)) break;
    if (std::find(taken.begin(), taken.end(), color) == taken.end()) taken.push_back(color);
  }
  Become(color + kIdOfColor);
}

void TntMonsterBlocker::OnShown() {
  CollectorBlocker::OnShown();
  ShowWants(NeedCollectCount());
  m_idle.Start({"ele_anim_tntmonster_idle", "ele_anim_tntmonster_idle_shake"});
}

void TntMonsterBlocker::OnCollected(int missing) {
  ShowWants(missing);
  // At zero only the number changes, as the clip and sound of a full monster belong to OnFull.
  if (missing < 1) return;
  PlayCommonAnimation("ele_anim_tntmonster_collect");
  Level().Stage().PlayLimitSound(kSoundCollect);
}

void TntMonsterBlocker::OnFull() {
  m_idle.Stop();
  PlayCommonAnimation("ele_anim_tntmonster_attack");
  Level().Stage().PlayLimitSound(kSoundCharge);
  Level().Stage().Vibrate(kVibrateShake);
  ++Level().SameColorTriggeringCount;  // landing pieces wait from now on
  m_playEffectTimer.Start(kCharge, [this] { Explode(); });
}

// Juice under one of its cells runs under all, and with the blast over the whole board.
void TntMonsterBlocker::SpillJuice() const {
  std::vector<IJuiceFloor*> floors;
  for (const MultiTiledComBlocker* part : SelfComList()) {
    // A cell without a bottom blocker, or with one that is no juice floor, gives null here and is
    // left out.
    if (auto* floor = dynamic_cast<IJuiceFloor*>(part->SelfTiled->BottomBlocker())) floors.push_back(floor);
  }
  // For an empty list none_of is true as well, so a monster without juice floors beneath it stops
  // here.
  if (std::none_of(floors.begin(), floors.end(), [](const auto* floor) { return floor->HasJuice(); })) return;
  Juice().Bring(*SelfTiled, *SelfTiled);
  for (IJuiceFloor* floor : floors) floor->Fill(Direction::None);
}

void TntMonsterBlocker::Explode() {
  SpillJuice();
  Level().Stage().PlayLimitSound(kSoundRelease);
  SetActive(false);
  // The monster may be gone by the time this is called, so the callback holds a reference that can
  // be tested, not a bare pointer.
  EffectController& blast = EffectControllerFactory::PopController([self = BlockerRefTo(this)] {
    if (self) self->End();
  });
  blast.CreateEffect(EffectType::TntMonster, SelfTiled, m_effData, {.piece = this});
  // Takes back the one added in OnFull, and only after the effect has been created.
  --Level().SameColorTriggeringCount;  // the blast counts itself
  blast.Execute();
}

}  // namespace board
