#include "exploration/land/LandWays.h"

#include "core/EventDispatcher.h"
#include "exploration/FogExplorationEvents.h"
#include "exploration/FogExplorationLand.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Vec2;
using engine::Ways;

namespace {

engine::Ref<LandWays> s_ways;

}  // namespace

LandWays* LandWays::Instance() { return s_ways.Get(); }

void LandWays::OnEnabled() {
  s_ways = this;
  EventDispatcher::AddListener(event::OnUnlockFogExplorationMapItem, On<&LandWays::OnOpened>(this));
  EventDispatcher::AddListener(event::OnUnlockCloudArea, On<&LandWays::OnOpened>(this));
}
void LandWays::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnUnlockFogExplorationMapItem, On<&LandWays::OnOpened>(this));
  EventDispatcher::RemoveListener(event::OnUnlockCloudArea, On<&LandWays::OnOpened>(this));
  if (s_ways.Get() == this) s_ways = nullptr;
}

engine::Task<> LandWays::Load(int mapId, const LandRecords& records) {
  const LandPlan& plan = LandPlan::Of(mapId);
  if (plan.IsEmpty()) co_return;
  m_records = &records;
  m_land = std::make_unique<WalkableLand>(plan, FogExplorationLand::Of(mapId).Items());
  co_await Build(Alive());
}

void LandWays::OnLate() {
  if (m_isOld && !m_isBuilding && m_land) Build(Alive()).Start();
}

engine::Task<> LandWays::Build(engine::CancelToken) {
  m_isBuilding = true;
  m_isOld = false;
  auto build = [ground = m_land->Now(*m_records)] { return Ways::Build(ground, WalkableLand::Margin); };
  m_ways = co_await engine::OnPool(build);
  m_isBuilding = false;
}

std::vector<Vec2> LandWays::Find(Vec2 from, Vec2 to) const {
  return m_ways ? m_ways->Find(from, to) : std::vector<Vec2>();
}

bool LandWays::IsReachable(Vec2 from, Vec2 to) const {
  return m_ways && m_ways->IsOn(to) && !m_ways->Find(from, to).empty();
}

std::vector<Vec2> LandWays::FindTrail(Vec2 from, Vec2 to) {
  if (!m_trails && m_land) m_trails = Ways::Build(m_land->Always(), WalkableLand::Margin);
  return m_trails ? m_trails->Find(from, to) : std::vector<Vec2>();
}

}  // namespace exploration
