/*
 * Takes obstacles of one cell down their chain of stages and sets how each stage is drawn.
 * DestroyStage goes one stage further or, on the last one, removes the obstacle; DestroyAll runs
 * down the chain and leaves the removal to DestroyStage. MultiLayerBlocker adds clips for some
 * classes and, with UpgradeBlock, the way to a new row.
 */
#include "board/blockers/core/ObstacleBlocker.h"

#include "board/blockers/core/ObstacleCounters.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

struct DrawnAt {
  const char* layer;
  int order;
};

// Floors lie under everything, the strongest on top; what holds a piece lies over all pieces.
DrawnAt DrawnAtOf(const Blocker& blocker) {
  // With a layer value of 100, floor c is drawn at 90, b at 88 and a at 86.
  const int layer = int(blocker.Layer());
  switch (blocker.Id()) {
    case BlockerID::bottom_c_id:
      return {"BlockBottom", layer - 10};
    case BlockerID::bottom_b_id:
    case BlockerID::spring_guard_ribbons_b_id:
      return {"BlockBottom", layer - 12};
    case BlockerID::bottom_a_id:
    case BlockerID::spring_guard_ribbons_a_id:
      return {"BlockBottom", layer - 14};
    case BlockerID::toplockid:
    case BlockerID::bubble_id:
      return {"Block", 990};
    case BlockerID::bread_id:
      return {"Block", 650};
  }
  // Statues are taller than their cells: the lower ones stand in front.
  if (IsDogStatue(blocker.Id()) && blocker.SelfTiled) return {"Block", layer + blocker.SelfTiled->Guid()};
  // A statue without a cell ends here too, as it has no Guid to add.
  return {"Block", layer};
}

}  // namespace

Blocker* ObstacleBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() < 1) return RealDestroy(tiled);
  SetMatchEffectType(EffectType::None);
  PlayCrushParticle(true);
  StepDown();
  return this;
}

Blocker* ObstacleBlocker::DestroyAll(Tiled* tiled) {
  // StepDown has to bring in the next row, or the loop wouldn't end. With two stages to follow it
  // plays two crush effects, then DestroyStage finds a ParentId below 1 and removes the obstacle.
  while (ParentId() > 0) {
    PlayCrushParticle(false);
    StepDown();
  }
  return DestroyStage(tiled);
}

void ObstacleBlocker::OnShown() {
  const DrawnAt at = DrawnAtOf(*this);
  Mono()->ShowIcon(TableData().data.IconId);
  Mono()->ChangeSortLayer(at.layer);
  Mono()->ChangeSortLayerOrder(at.order);
}

// --- MultiLayerBlocker ---

bool MultiLayerBlocker::IsMultiLayerBlocker(const BlockScriptableData& row) {
  const int id = row.id();
  if (row.layer() == BlockLayer::Bottom) return true;
  if (row.layer() == BlockLayer::Middle && row.type() == BlockType::StaticBlock &&
      row.subType() != BlockSubType::Monster) {
    return true;
  }
  // These count on whatever layer they lie, by their id or their class.
  return IsCatCookies(id) || IsRawStone(id) || IsDogStatue(id) || IsEasterEgg(id) ||
         row.blockerType() == BlockerClassType::Ice || row.blockerType() == BlockerClassType::VacuumBox ||
         row.blockerType() == BlockerClassType::OwlWood;
}

void MultiLayerBlocker::PlayFlyEndAnimation(Direction dir) {
  switch (ClassType()) {
    case BlockerClassType::Ice:
      return PlayCommonAnimation("ele_anim_IceMachine_icon");
    case BlockerClassType::Cow:
      return PlayCommonAnimation("ele_anim_CowLine_cow_shake");
    default:
      return ObstacleBlocker::PlayFlyEndAnimation(dir);
  }
}

void MultiLayerBlocker::OnPlayDropEndAnimation(Direction dir) {
  if (ClassType() == BlockerClassType::Ice) return PlayCommonAnimation("ele_anim_IceMachine_icon_fall");
  ObstacleBlocker::OnPlayDropEndAnimation(dir);
}

void MultiLayerBlocker::UpgradeBlock(int upgradeID) {
  // Ribbons of stage b are left out, so upgrading them changes nothing.
  const bool isRibbon =
      ClassType() == BlockerClassType::SpringGuardRibbons && Id() != BlockerID::spring_guard_ribbons_b_id;
  if (Id() != BlockerID::bottom_a_id && !isRibbon) return;
  // The row has to change first, because the hit points are read from the new one.
  SetTabledata(upgradeID);
  CurHP = TableData().data.HP;
  ShowAnew();
}

}  // namespace board
