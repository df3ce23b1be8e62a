#include "board/blockers/core/Spout.h"

#include <algorithm>
#include <cmath>

#include "board/blockers/core/Blocker.h"
#include "board/BoardEvents.h"
#include "board/LevelContext.h"
#include "board/TiledMap.h"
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
  m_popEndCallBack = std::move(done);
  m_self.StopMatchTipsAnimation();
  m_self.CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
  if (PopTiledList.empty()) return OnPopFailEnd();

  m_hold = FallingHold::Take();
  m_totalPopCount = int(PopTiledList.size());
  for (Tiled* tiled : PopTiledList) {
    tiled->SetMarked(true);
    Level().SelectTiled(*tiled);
    if (tiled->CanMoveBlocker) tiled->CanMoveBlocker->Marked = true;
  }
  OnPlayPopSuccessEffect();
  m_popTimer.Start(GetStyle().Pop_Time, [this] { Throw(); });
  m_popEndTimer.Start(GetStyle().PopEnd_Time, [this] { OnPopSuccessEnd(); });
}

// The time decides when each one lands, seen or unseen.
void Spout::Throw() {
  const Style& style = GetStyle();
  const int childId = m_childId > 0 ? m_childId : m_self.TableData().data.ChildId;
  const BlockScriptableData* child = GetBlockData(childId);
  const int icon = style.IconId > 0 || !child ? style.IconId : child->data.IconId;
  TiledMapMono* view = Level().Map().Mono();
  for (Tiled* tiled : PopTiledList) {
    const float time = FlyTime(*tiled);
    After(style.FlyHoverTime + time, [this, tiled, childId] {
      OnPopSucCallBack(*tiled, childId);
      if (--m_totalPopCount > 0) return;
      m_hold.Release();
      OnPopLanded();
    });
    if (!view) continue;
    view->Fly(config::GameTable::IconTableAsset.GetIcon(icon),
              {.StartPos = m_self.Position() + engine::Vec3(style.PopX_Offset, style.PopY_Offset),
               .EndPos = tiled->Position(),
               .CBTime = time,
               .WaitTime = style.FlyHoverTime,
               .OrginScaleX = style.Orgin_Scale,
               .OrginScaleY = style.Orgin_Scale,
               .MaxScale = style.Max_Scale,
               .FinalScale = style.Final_Scale,
               .SortLayer = kFlightOrder,
               .TrailPath = std::string(style.Fly_TrailPath),
               .CurveType = style.CurveType});
  }
}

// It starts with some speed and gets faster.
float Spout::FlyTime(const Tiled& to) const {
  const Style& style = GetStyle();
  if (style.Use_Min_Fly_Time) return style.Min_Fly_Time;
  const float way = engine::Distance(m_self.LocalPosition(), to.LocalPosition());
  const float speed = style.Fly_Speed;
  return std::max(style.Min_Fly_Time,
                  (std::sqrt(2 * style.Fly_Acc * way + speed * speed) - speed) / style.Fly_Acc1);
}

void Spout::OnPopSucCallBack(Tiled& tiled, int childId) {
  tiled.UpdateToSpecial(childId, {});
  RemoveTargetTiledMarked(tiled);
}

void Spout::RemoveTargetTiledMarked(Tiled& tiled) {
  Level().DeselectTiled(tiled);
  if (tiled.CanMoveBlocker) tiled.CanMoveBlocker->Marked = false;
  tiled.SetMarked(false);
  tiled.CheckTriggerFall(true);
}

void Spout::OnPopFailEnd() {
  m_popEndTimer.StartHolding(GetStyle().PopFail_Time, [this] { OnPopFailCallBack(); });
}

void Spout::OnPopFailCallBack() {
  if (!IsJellyMonster(m_self.Id()) && !IsJellyPot(m_self.Id())) {
    app::EventDispatcher::Notify(event::ObstacleTriggerFail, m_self.TableData().data.PerfabName);
  }
  EndPop(false);
}

void Spout::EndPop(bool successed) {
  PopTiledList.clear();
  m_childId = -1;
  m_self.IsTabDestroy = false;
  if (auto done = std::exchange(m_popEndCallBack, nullptr)) done(successed);
}

void Spout::StopPop() {
  m_popTimer.Stop();
  m_popEndTimer.Stop();
}

void Spout::ResetPop() {
  StopPop();
  PopTiledList.clear();
  m_totalPopCount = 0;
  m_childId = -1;
  m_popEndCallBack = nullptr;
  m_hold.Release();
}

}  // namespace board
