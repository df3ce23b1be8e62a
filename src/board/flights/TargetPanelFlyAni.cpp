/*
 * Carries a node along a curve in two phases, a wait and then the flight, with one clock that
 * restarts between them. InitAnimation builds the path; OnFixed follows it, then hides the node
 * and calls back. The badge adds a picture and a pooled trail, which goes back to the pool when
 * the flight lands.
 */
#include "board/flights/TargetPanelFlyAni.h"

#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"

namespace board {

void TargetPanelFlyAni::InitAnimation(engine::Vec3 endPos, std::function<void()> cb) {
  engine::Node& node = GetNode();
  node.SetLocalScale(1);
  node.SetLocalPosition({});
  node.SetActive(true);
  m_cb = std::move(cb);
  m_isWaiting = true;
  m_distCovered = 0;
  CollectData data;
  // Read after the node is back at its local origin, so a repeated flight doesn't start where the
  // last one ended.
  data.StartPos = node.Position();
  data.EndPos = endPos;
  data.CBTime = CurveTime;
  data.WaitFly = BeginMoveTime;
  data.OffSetY = EndOffestY;
  data.OffSetPro = OffSetPro;
  data.OrginScaleX = data.OrginScaleY = OrginScale;
  data.MaxScale = MidScale;
  data.FinalScale = FinalScale;
  data.CurveType = CollectCurveType::enFlyTargets;
  m_path = std::make_unique<FlightCurve>(data, CurveTime);
}

void TargetPanelFlyAni::OnFixed() {
  if (!m_path) return;
  if (m_isWaiting) {
    // With WaitTime 0 the first call only ends the wait; the node moves from the second.
    if (m_distCovered >= WaitTime) {
      m_isWaiting = false;
      m_distCovered = 0;
    } else {
      m_distCovered += engine::Time::Delta();
    }
    return;
  }
  if (m_distCovered >= CurveTime) {
    // The path is dropped before the callback, which can therefore start another flight with
    // InitAnimation.
    m_path.reset();
    GetNode().SetActive(false);
    if (auto arrived = std::exchange(m_cb, nullptr)) arrived();
    return;
  }
  m_distCovered += engine::Time::Delta();
  GetNode().SetPosition(m_path->At(m_distCovered));
  if (m_path->ScaleX.KeyCount() > 0) {
    GetNode().SetLocalScale(
        {m_path->ScaleX.Evaluate(m_distCovered), m_path->ScaleY.Evaluate(m_distCovered), 1});
  }
}

void AddFiveFlyAni::Init(int count, engine::Vec3 tarPos, std::function<void()> cb) {
  constexpr const char* kTrail = "CommonTrail";
  FlyGroup->SetLocalPosition({});
  NumIcon->sprite = assets::AssetManager::LoadSprite(engine::Format("ui_commonicon_add{}", count), true);
  Animation->Play("ui_anim_addfive_shown");
  engine::Ref<engine::Node> trail = assets::ResourcePool::Instance().Pop(kTrail, FlyGroup.Get());
  if (trail) {
    trail->SetLocalPosition({});
    trail->SetLocalScale(1);
    trail->SetActive(true);
  }
  Flight->InitAnimation(tarPos, [trail, cb = std::move(cb)] {
    if (trail) assets::ResourcePool::Instance().Push(kTrail, trail.Get());
    if (cb) cb();
  });
}

}  // namespace board
