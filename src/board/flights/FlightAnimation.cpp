/*
 * Runs one flight at a time on its node. Begin stores the data and builds the curve, OnFixed first
 * uses up the wait and then advances along the curve, and End clears up and calls the CallBack
 * last. While m_path is empty nothing flies and OnFixed does nothing.
 */
#include "board/flights/FlightAnimation.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/particles/ParticleSystem.h"

namespace board {

using engine::Vec3;

namespace {

constexpr float kTrailFades = 1.5f;  // seconds
constexpr float kMaxDistance = 15.8f, kMaxSpeed = 30, kLeastTime = 0.27f;

}  // namespace

float FlightAnimation::FlightTime(const CollectData& data) {
  if (!data.IsSameSpeed) return data.CBTime;
  const float distance = Vec3(data.EndPos.x - data.StartPos.x, data.EndPos.y - data.StartPos.y).Length();
  // A distance of 15 takes 0.5 seconds. Ways below 8.1 take 0.27, and from 15.8 on the time stays
  // at about 0.53.
  return std::max(std::min(distance, kMaxDistance) / kMaxSpeed, kLeastTime);
}

void FlightAnimation::Begin(CollectData data, engine::Node* picture) {
  m_data = std::move(data);
  m_picture = picture;
  m_path = std::make_unique<FlightCurve>(m_data, FlightTime(m_data));
  m_distCovered = 0;
  m_waitTime = m_data.WaitTime;
  engine::Node& node = GetNode();
  node.SetActive(true);
  node.SetPosition(m_data.StartPos);
  node.SetLocalAngle(0);
  node.SetLocalScale({m_data.OrginScaleX, m_data.OrginScaleY, 1});
  if (picture) picture->SetLocalRotation(engine::Quat::Euler(m_data.StartDir));
  if (m_data.CollectObj) {
    m_data.CollectObj->SetParent(picture ? picture : &node, false);
    m_data.CollectObj->SetLocalPosition({});
    m_data.CollectObj->SetLocalAngle(0);
  }
  if (m_data.OnProgress) m_data.OnProgress(0);
}

void FlightAnimation::OnFixed() {
  if (!m_path) return;
  const float seconds = engine::Time::Delta();
  // This wait is in plain seconds; the Speed of the curve doesn't stretch it.
  if (m_waitTime > 0) {
    m_waitTime -= seconds;
    return;
  }
  // The end is reached in one step and handled in the next, so the last position stands for a
  // step.
  if (m_distCovered >= m_path->CurTime) return End();
  if (!m_trail && !m_data.TrailPath.empty()) BeginTrail();
  // Time on the curve, not on the clock: 0.355 at a speed of 0.44 takes about 0.81 seconds.
  m_distCovered = std::min(m_distCovered + seconds * m_path->Speed, m_path->CurTime);
  Move();
}

void FlightAnimation::Move() {
  const float time = m_distCovered;
  engine::Node& node = GetNode();
  if (m_path->HasPath()) node.SetPosition(m_path->At(time));
  if (m_path->ScaleX.KeyCount() > 0 && m_path->ScaleY.KeyCount() > 0) {
    node.SetLocalScale({m_path->ScaleX.Evaluate(time), m_path->ScaleY.Evaluate(time), 1});
  }
  if (m_path->Euler.KeyCount() > 0 && m_picture) m_picture->SetLocalAngle(m_path->Euler.Evaluate(time));
  OnMoved(time);
  if (m_data.OnProgress) m_data.OnProgress(time);
}

void FlightAnimation::BeginTrail() {
  m_trail = assets::ResourcePool::Instance().Pop(m_data.TrailPath, &GetNode());
  if (!m_trail) return;
  m_trail->SetLocalPosition({});
  m_trail->SetLocalAngle(0);
  m_trail->SetLocalScale(1);
  m_trail->SetActive(true);
}

// It fades where it has ended; its node may fly again meanwhile.
void FlightAnimation::EndTrail() {
  const engine::Ref<engine::Node> trail = std::exchange(m_trail, nullptr);
  if (!trail) return;
  // Taken off the node first, or it would move and vanish with it.
  trail->SetParent(GetNode().Parent());
  for (auto* particles : trail->AllInChildren<engine::ParticleSystem>()) particles->Stop(false);
  assets::ResourcePool::Instance().Push(m_data.TrailPath, trail.Get(), kTrailFades);
}

void FlightAnimation::End() {
  // Path() can't be used in OnEnd any more, but Data() still can.
  m_path.reset();
  EndTrail();
  if (m_data.CollectObj) m_data.CollectObj->Destroy();
  OnEnd();
  // The data is emptied before the call, so the CallBack can begin a new flight on this object
  // without losing it.
  if (auto arrived = std::exchange(m_data, {}).CallBack) arrived();
}

}  // namespace board
