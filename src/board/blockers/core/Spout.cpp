/*
 * Throws pieces from an obstacle onto chosen cells. Pop reserves the cells and gathers what the
 * throw needs in a shared Flight, Throw sets a timer for each cell, and Land changes the cell and
 * counts down to OnPopLanded. Without targets it fails after a pause. The timers share the Flight,
 * so it outlasts a reset of the spawner's own fields; its FallingHold is released with the last
 * landing or the failure.
 */
#include "board/blockers/core/Spout.h"

#include <algorithm>
#include <cmath>

#include "board/blockers/core/Blocker.h"
#include "board/blockers/core/KindTraits.h"
#include "board/falling/Delay.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/tables/IconTable.h"

namespace board {
namespace {

constexpr int kFlightOrder = 1500;

}  // namespace

int Spout::SpoutId() const { return m_self.Id(); }

void Spout::PopOnto(std::vector<Tiled*> targets, int childId) {
  PopTiledList = std::move(targets);
  m_childId = childId;
  Pop({});
}

void Spout::Pop(std::function<void(bool needFalling)> done) {
  // Made even when there are no targets, because the failure path needs it for the hold and for
  // done.
  m_flight = std::make_shared<Flight>();
  m_flight->spawner = &m_self;
  m_flight->done = std::move(done);
  m_self.StopMatchTipsAnimation();
  m_self.CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
  if (PopTiledList.empty()) return OnPopFailEnd();

  // A copy, because EndPop and ResetPop clear PopTiledList while pieces may still be in the air.
  m_flight->targets = PopTiledList;
  m_flight->left = int(PopTiledList.size());
  m_flight->childId = m_childId > 0 ? m_childId : m_self.TableData().data.ChildId;
  m_flight->hold = FallingHold::Take();
  for (Tiled* tiled : PopTiledList) {
    Level().Reserve(*tiled);
    Blocker* piece = tiled->CanMoveBlocker;
    // An empty cell adds a null, so that pieces and targets keep the same numbers. Land unmarks
    // the piece noted here, even if the cell holds another by then.
    m_flight->pieces.push_back(piece);
    if (piece) piece->Marked = true;
  }
  Level().Stage().PlayLimitSound(GetStyle().ThrowSound);
  OnPlayPopSuccessEffect();
  // Both times count from now, so OnPopSuccessEnd doesn't wait for the landings.
  After(GetStyle().Pop_Time, [this, flight = m_flight] { Throw(flight); });
  After(GetStyle().PopEnd_Time, [this, self = BlockerRef(&m_self)] {
    if (self) OnPopSuccessEnd();
  });
}

// The time decides when each one lands, seen or unseen.
void Spout::Throw(const std::shared_ptr<Flight>& flight) {
  const Style& style = GetStyle();
  TiledMapMono* view = Level().Map().Mono();
  for (size_t i = 0; i < flight->targets.size(); ++i) {
    Tiled& tiled = *flight->targets[i];
    const float time = FlyTime(tiled);
    // With 0.2 s of hovering and 0.5 s of flight, the cell changes 0.7 s after Throw. The timer
    // takes its own copy of the shared pointer.
    After(style.FlyHoverTime + time, [=, this] { Land(*flight, i); });
    if (!view) continue;
    engine::Node* figure = FigureFor(tiled);
    view->Fly(figure ? nullptr : config::GameTable::IconTableAsset.GetIcon(IconFor(tiled, flight->childId)),
              {.StartPos = StartOf(i),
               .EndPos = EndOf(tiled),
               .CBTime = time,
               .WaitTime = style.FlyHoverTime,
               .OrginScaleX = style.Orgin_Scale,
               .OrginScaleY = style.Orgin_Scale,
               .MaxScale = style.Max_Scale,
               .FinalScale = style.Final_Scale,
               .SortLayer = kFlightOrder,
               .TrailPath = std::string(style.Fly_TrailPath),
               .CurveType = style.CurveType,
               .CollectObj = figure});
  }
}

void Spout::Land(Flight& flight, size_t number) {
  Tiled& tiled = *flight.targets[number];
  if (const BlockerRef& piece = flight.pieces[number]) piece->Marked = false;
  Level().Stage().PlayLimitSound(GetStyle().LandSound);
  OnPopSucCallBack(tiled, flight.childId);
  // Of three targets the first two return here; the third releases the hold and finishes the
  // throw.
  if (--flight.left > 0) return;
  flight.hold.Release();
  if (flight.spawner) OnPopLanded();
  Finish(flight, true);
}

void Spout::Finish(Flight& flight, bool successed) {
  // Emptied before the call, so done runs once at most, though both EndPop and Land come here.
  if (auto done = std::exchange(flight.done, nullptr)) done(successed);
}

engine::Vec3 Spout::StartOf(size_t /*number*/) const {
  return m_self.Position() + engine::Vec3(GetStyle().PopX_Offset, GetStyle().PopY_Offset);
}

engine::Vec3 Spout::EndOf(const Tiled& to) const { return to.Position(); }

int Spout::IconFor(const Tiled& /*to*/, int childId) const {
  const BlockScriptableData* child = GetBlockData(childId);
  // An icon set in the style wins over the child's; it is also returned when the child has no row.
  return GetStyle().IconId > 0 || !child ? GetStyle().IconId : child->data.IconId;
}

engine::Node* Spout::NewFigure(std::string_view prefabName, std::string_view clip) {
  TiledMapMono* board = Level().Map().Mono();
  if (!board) return nullptr;
  // The pattern is only borrowed: the copy flies, and the pattern goes back at once.
  BlockerMono* pattern = board->TakeBlocker(prefabName);
  engine::Node* figure = pattern->Copy();
  board->GiveBack(*pattern);
  auto* looks = figure->Get<BlockerMono>();
  looks->Reset();
  looks->ChangeSortLayer("UI");
  looks->PlayLoop(clip);
  return figure;
}

// It starts with some speed and gets faster.
float Spout::FlyTime(const Tiled& to) const {
  const Style& style = GetStyle();
  if (style.Use_Min_Fly_Time) return style.Min_Fly_Time;
  const float way = engine::Distance(m_self.LocalPosition(), to.LocalPosition());
  const float speed = style.Fly_Speed;
  // Where Fly_Acc and Fly_Acc1 are equal, this is the time to cover the way from a starting speed.
  // A way of 10, a speed of 5 and both at 10 give (sqrt(225) - 5) / 10 = 1 s; a Min_Fly_Time of
  // 1.2 would win over it.
  return std::max(style.Min_Fly_Time,
                  (std::sqrt(2 * style.Fly_Acc * way + speed * speed) - speed) / style.Fly_Acc1);
}

void Spout::OnPopSucCallBack(Tiled& tiled, int childId) {
  tiled.UpdateToSpecial(childId, {});
  RemoveTargetTiledMarked(tiled);
}

void Spout::RemoveTargetTiledMarked(Tiled& tiled) {
  // Released and unmarked before the check for falling, so that the check meets the cell in its
  // final state.
  Level().Release(tiled);
  if (tiled.CanMoveBlocker) tiled.CanMoveBlocker->Marked = false;
  tiled.CheckTriggerFall(true);
}

void Spout::OnPopFailEnd() {
  m_flight->hold = FallingHold::Take();
  After(GetStyle().PopFail_Time, [this, flight = m_flight] {
    flight->hold.Release();
    if (flight->spawner) OnPopFailCallBack();
    Finish(*flight, false);
  });
}

void Spout::OnPopFailCallBack() {
  if (m_self.ClassType() != BlockerClassType::JellyMonster) ReportNoRoom();
  EndPop(false);
}

// Most obstacles have no template, but a picture.
void Spout::ReportNoRoom() const {
  const std::string& name = m_self.TableData().data.PerfabName;
  core::EventDispatcher::Notify(event::ObstacleTriggerFail, name.empty() ? m_self.GetMainSprite() : name);
}

void Spout::EndPop(bool successed) {
  PopTiledList.clear();
  m_childId = -1;
  m_self.IsTabDestroy = false;
  // Taken out before Finish, so that a done which starts another throw keeps its new m_flight.
  if (auto flight = std::exchange(m_flight, nullptr)) Finish(*flight, successed);
}

void Spout::ResetPop() {
  // Unlike EndPop this doesn't call done; timers already set keep their Flight and go on.
  PopTiledList.clear();
  m_childId = -1;
  m_flight = nullptr;
}

bool Spout::TakeFromStock(int count) {
  int* stock = StockOf(m_self.Id());
  // A kind without a shared stock is never limited.
  if (!stock) return true;
  if (*stock < 1) return false;
  *stock -= count;
  // From a stock of 3, taking 2 leaves 1 and ends here; taking 3 leaves 0, and the spawners of
  // this class on the board, this one included, are told by OnSpent.
  if (*stock > 0) return true;
  for (Blocker* blocker : Level().Map().AllBlockers()) {
    auto* spawner = blocker->ClassType() == m_self.ClassType() ? dynamic_cast<Spout*>(blocker) : nullptr;
    if (spawner) spawner->OnSpent();
  }
  return true;
}

}  // namespace board
