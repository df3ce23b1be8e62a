/*
 * Runs two stages in one blocker, told apart by IsNutCrackerA. In the first each hit knocks out
 * soldiers; at 0 hits left RiseFromBox turns the blocker into its parent stage with fresh hits and
 * new parts, and in that one 0 hits left is the end.
 */
#include "board/blockers/multi/NutCracker.h"

#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundBox = 585, kSoundSoldier = 586, kSoundNutCracker = 587;

}  // namespace

void NutCracker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  if (IsNutCrackerA(Id())) {
    AddCom<CommonDestroyableMultiComBlocker>(tiled);
  } else {
    AddCom<CommonDestroyableComBlocker>(tiled);
  }
}

// The soldiers stand in the first box only; the nutcracker looks worse with each hit.
void NutCracker::OnShown() {
  FilledBoxBlocker::OnShown();
  const int born = TableData().data.HP;
  Mono()->ShowPart("Front", IsNutCrackerA(Id()));
  if (IsNutCrackerA(Id())) {
    m_standing = CurHP;
    return ShowThings(born - CurHP, CurHP);
  }
  ShowThings(0, 0);
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, born - CurHP));
}

Blocker* NutCracker::DestroyCom(MultiTiledComBlocker& part) {
  IsNutCrackerA(Id()) ? KnockOutSoldiers() : HitNutCracker();
  if (CurHP > 0) {
    SetMarkMatch(false);  // the same move may hit it again
  } else if (IsNutCrackerA(Id())) {
    RiseFromBox();
  } else {
    End();
  }
  return &part;
}

Blocker* NutCracker::RealDestroyCom(MultiTiledComBlocker& part) {
  // Skips to the second stage, since the first at 0 hits would only let the nutcracker rise.
  if (IsNutCrackerA(Id())) Become(ParentId());
  CurHP = 0;
  return DestroyCom(part);
}

void NutCracker::KnockOutSoldiers() {
  // With 6 soldiers, 6 standing and CurHP at 4, this takes out numbers 0 and 1. A further call at
  // the same CurHP takes out none.
  for (; m_standing > CurHP; --m_standing)
    TakeOut(TableData().data.HP - m_standing, "Nutcracker_soldier_destory");
  PlayCommonAnimation("ele_anim_nutcracker_yellow");
  Level().Stage().PlayLimitSound(kSoundSoldier);
}

void NutCracker::HitNutCracker() {
  if (CurHP > 0) ShowAnew();
  PlayCommonAnimation("ele_anim_nutcracker_black1");
  ShowEffect(CurHP > 0 ? "Nutcracker_soldier_big_destory" : "Nutcracker_box_black_destory");
  Level().Stage().PlayLimitSound(CurHP > 0 ? kSoundNutCracker : kSoundBox);
}

// What still hits the soldiers' parts doesn't reach him.
void NutCracker::RiseFromBox() {
  ShowEffect("Nutcracker_box_yellow_destory");
  Level().Stage().PlayLimitSound(kSoundBox);
  // Read before Become, while ParentId still names the stage to come.
  CurHP = GetBlockData(ParentId())->data.HP;
  Become(ParentId());
  PlayCommonAnimation("ele_anim_nutcracker_black");
  SetMarkMatch(false);
  // A copy, so that releasing parts cannot upset the loop. LayOver comes after Become because the
  // kind of part depends on Id.
  const std::vector<MultiTiledComBlocker*> soldiers = SelfComList();
  for (MultiTiledComBlocker* part : soldiers) ReleaseCom(*part, false);
  LayOver(*SelfTiled);
}

}  // namespace board
