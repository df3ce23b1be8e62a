/*
 * Keeps a queue of cows on a carpet in step with a shrinking row of cells, and shoots out one cow
 * per step. LayOver fills m_carpet and m_cows in parallel: entry i of both belongs to cell i + 1
 * of SelfComList(), because cell 0 is the cannon. ShowStep sets the cows walking, and OnStepped
 * then drops the used entries and hands over to Spout for the shot. Spout gets its timing, figure
 * and effects from the overrides at the end.
 */
#include "board/blockers/multi/CowMachineBlocker.h"

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

constexpr int kSoundCowLands = 20021, kSoundWalk = 20022, kSoundCowMachineFallsApart = 20023,
              kSoundShot = 912110;
// The carpet adds the shape from PieceBetween to 1, so shapes have to stay below 3 or they would
// run into the cow icons at 4.
constexpr int kStraightCarpet = 1, kQueuingCow = 4, kFlyingCow = 5;  // icons behind that of the row
constexpr int kCarpetOrder = 1, kCowOrder = 3;

}  // namespace

void CowMachineBlocker::Reborn(int id, int parent) {
  ShrinkingBlocker::Reborn(id, parent);
  // Spout is a base of its own beside ShrinkingBlocker, so its state is reset separately.
  ResetPop();
}

std::vector<Tiled*> CowMachineBlocker::Cells() const {
  return FollowPath(*SelfTiled, [](const auto& cell) { return NextOf(cell.cowMachinePathData); });
}

void CowMachineBlocker::LayOver(Tiled& anchor) {
  ShrinkingBlocker::LayOver(anchor);
  // Without a view both lists stay empty, and the loops over them elsewhere do nothing.
  if (!Mono()) return;
  for (int i = 1; i < int(SelfComList().size()); ++i) {
    const engine::Vec3 at = SelfComList()[size_t(i)]->SelfTiled->LocalPosition();
    m_carpet.Add(at, kCarpetOrder);
    BlockerMono& cow = *m_cows.Add(at, kCowOrder);
    cow.ShowIcon(StageIcon(TableData().data.IconId, kQueuingCow));
    cow.PlayLoop("cow_waits");
  }
  ShowCarpet();
}

// It ends with the last cow.
void CowMachineBlocker::ShowCarpet() {
  const auto& parts = SelfComList();
  // With four cells, pieces 0 to 2 lie on cells 1 to 3. Piece 0 joins cells 0 and 2; piece 2 has
  // no cell after it, gets Direction::None and so becomes the end of the carpet.
  for (size_t i = 0; i < m_carpet.Count() && i + 1 < parts.size(); ++i) {
    const Tiled& tiled = *parts[i + 1]->SelfTiled;
    const Direction next = i + 2 < parts.size() ? WayTo(tiled, *parts[i + 2]->SelfTiled) : Direction::None;
    const PathPiece piece = PieceBetween(WayTo(tiled, *parts[i]->SelfTiled), next);
    m_carpet[i].ShowIcon(StageIcon(TableData().data.IconId, kStraightCarpet + piece.shape));
    m_carpet[i].GetNode().SetLocalAngle(piece.angle);
  }
}

// --- they walk on ---

void CowMachineBlocker::ShowStep() {
  // Cow i stood on cell i + 1 and moves to cell i, so cow 0 walks into the cannon and the others
  // close up.
  for (size_t i = 0; i < m_cows.Count() && i < SelfComList().size(); ++i) {
    engine::TweenMove(&m_cows[i].GetNode(), SelfComList()[i]->SelfTiled->LocalPosition(), GetPace().step)
        .SetEase(engine::Ease::InOutQuad);
    m_cows[i].Play(i == 0 ? "cow_climbs_in" : "cow_walks");
  }
  if (m_carpet.Count() > 0) m_carpet.Last().Play("carpet_rolls_up");
  PlayCommonAnimation("ele_anim_CowLine_machine_shake");
}

void CowMachineBlocker::OnStep(int /*stepsLeft*/) { Level().Stage().PlayLimitSound(kSoundWalk); }

void CowMachineBlocker::OnStepped() {
  // The first cow is inside and the carpet is a cell shorter, so one entry goes from the front of
  // one list and from the back of the other. After that cow i stands on cell i + 1 again, as
  // ShowStep expects.
  m_cows.RemoveFirst();
  m_carpet.RemoveLast();
  // Another piece is the last one now and needs the shape of an end.
  ShowCarpet();
  for (size_t i = 0; i < m_cows.Count(); ++i) m_cows[i].PlayLoop("cow_waits");
  if (Level().IsTriggerImmediateEffect())
    PopOnto(SpoutTargets(CantAsBlockerTargetType::CowMachine).Choose(1));
}

void CowMachineBlocker::OnFinished() {
  Level().Stage().PlayLimitSound(kSoundCowMachineFallsApart);
  if (TiledMapMono* board = Level().Map().Mono()) board->ShowEffect("CowLineMachineDestroy", LocalPosition());
}

void CowMachineBlocker::OnDestroyObj(bool isQuit) {
  // Carpet and cows are extra views beside the blocker's own, so they are cleared here.
  m_carpet.Clear();
  m_cows.Clear();
  ShrinkingBlocker::OnDestroyObj(isQuit);
}

// --- one is shot ---

const Spout::Style& CowMachineBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0,
                               .PopEnd_Time = 0.02f,
                               .PopY_Offset = 0.6f,
                               .Orgin_Scale = 0.7f,
                               .Max_Scale = 1.7f,
                               .Min_Fly_Time = 0.6f,
                               .Use_Min_Fly_Time = true,
                               .Fly_TrailPath = "CowFlyTrail",
                               .NormalPopCount = 1,
                               .ThrowSound = kSoundShot,
                               .LandSound = kSoundCowLands};
  return style;
}

void CowMachineBlocker::OnPlayPopSuccessEffect() {
  PlayCommonAnimation("cannon_fires");
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect("CowLineDestroy", LocalPosition() + engine::Vec3(0, 0.6f));
}

engine::Node* CowMachineBlocker::FigureFor(const Tiled& /*to*/) {
  engine::Node* cow = NewFigure("", "ele_anim_CowLinw_cow_fly");
  // NewFigure may give nothing, and then there is no icon to set.
  if (cow) cow->Get<BlockerMono>()->ShowIcon(StageIcon(TableData().data.IconId, kFlyingCow));
  return cow;
}

// She has nowhere to land, so the level no longer waits for her.
void CowMachineBlocker::OnPopFailEnd() {
  Level().Map().ChangeTargetCount(BlockerID::cow_b_id, -1);
  ReportNoRoom();
}

}  // namespace board
