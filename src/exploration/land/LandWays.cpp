/*
 * Keeps two nets of ways for the land shown: m_ways over the ground that is open now, and
 * m_trails, built once from the plan. Load makes both on the pool. Later openings mark m_ways as
 * old, and OnLate has it built again; until that is done, searches use the net before it.
 */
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
  // Another one may have been enabled meanwhile; then the entry is left to it.
  if (s_ways.Get() == this) s_ways = nullptr;
}

engine::Task<> LandWays::Load(int mapId, const LandRecords& records) {
  const LandPlan& plan = LandPlan::Of(mapId);
  if (plan.IsEmpty()) co_return;
  m_records = &records;
  struct Made {
    std::shared_ptr<const WalkableLand> land;
    std::shared_ptr<const Ways> trails;
  };
  // The plan and the items are captured as copies, so the work on the pool doesn't lean on the
  // references held here.
  const auto make = [plan, things = FogExplorationLand::Of(mapId).Items()] {
    const auto land = std::make_shared<WalkableLand>(plan, things);
    return Made{land, Ways::Build(land->Always(), WalkableLand::Margin)};
  };
  const Made made = co_await engine::OnPool(make, Alive());
  m_land = made.land;
  m_trails = made.trails;
  co_await Build(Alive());
}

void LandWays::OnLate() {
  // Several openings before this step cost one build. One that comes during a build waits until
  // that is over.
  if (m_isOld && !m_isBuilding && m_land) Build(Alive()).Start();
}

engine::Task<> LandWays::Build(engine::CancelToken) {
  m_isBuilding = true;
  // Cleared before the progress is read, so that an opening during the pool's work marks the
  // result as old again.
  m_isOld = false;
  const auto build = [land = m_land, progress = m_land->ProgressOf(*m_records)] {
    return Ways::Build(land->GroundWith(progress), WalkableLand::Margin);
  };
  m_ways = co_await engine::OnPool(build);
  m_isBuilding = false;
}

std::vector<Vec2> LandWays::Find(Vec2 from, Vec2 to) const {
  return m_ways ? m_ways->Find(from, to) : std::vector<Vec2>();
}

bool LandWays::IsReachable(Vec2 from, Vec2 to) const {
  // The goal itself has to lie on the ways, which Find alone isn't asked to tell.
  return m_ways && m_ways->IsOn(to) && !m_ways->Find(from, to).empty();
}

std::vector<Vec2> LandWays::FindTrail(Vec2 from, Vec2 to) const {
  return m_trails ? m_trails->Find(from, to) : std::vector<Vec2>();
}

}  // namespace exploration
