/*
 * Reads a land's plan, tells which ground and area lie at a point, and derives the cells where one
 * can walk. LandPlan::Of keeps each plan it has read. WalkableLand works out the dry cells once,
 * in its constructor; ProgressOf then takes from the records what is open, and GroundWith closes
 * the rest in a copy. GroundWith needs no records, only that progress, so the two steps can run
 * apart.
 */
#include "exploration/land/LandPlan.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "assets/AssetManager.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "storage/TagWire.h"

namespace exploration {

using engine::Vec2;

namespace {

// Five cells along a unit's side, 25 to a unit.
constexpr float kCell = 0.2f;
// The share of land from which on it is dry; the picture's water ends at a half.
constexpr float kShore = 0.55f;

std::map<int, LandPlan>& Plans() {
  static std::map<int, LandPlan> plans;
  return plans;
}

// Closes the cells whose middle is nearer than the radius; a radius of 0 closes none. The search
// goes one cell further because the middle is cut to a whole cell: 0.42 with cells of 0.2 gives a
// reach of 4.
void Close(engine::WayGround& ground, Vec2 foot, float radius) {
  const Vec2 middle = (foot - ground.origin) / ground.cell;
  const int reach = int(std::ceil(radius / ground.cell)) + 1;
  for (int y = int(middle.y) - reach; y <= int(middle.y) + reach; ++y) {
    for (int x = int(middle.x) - reach; x <= int(middle.x) + reach; ++x) {
      if ((ground.Middle(x, y) - foot).Length() < radius) ground.Open(x, y, false);
    }
  }
}

}  // namespace

std::string LandPlan::NameOf(int mapId) {
  return engine::Format("FogExplorationMap_{}_NavMesh_Graph", mapId);
}

const LandPlan& LandPlan::Of(int mapId) {
  // Makes an empty entry if there is none. It stays empty when loading fails, so the next call
  // tries again.
  LandPlan& plan = Plans()[mapId];
  if (!plan.IsEmpty()) return plan;
  const auto bytes = assets::AssetManager::LoadTable(NameOf(mapId));
  if (!bytes) return plan;
  try {
    plan = storage::FromTagWire<LandPlan>(*bytes);
    const size_t units = size_t(std::max(plan.Width, 0)) * size_t(std::max(plan.Height, 0));
    // Lookups index both lists by width and height without a further check, so a plan of another
    // size must not get through.
    if (plan.Ground.size() != units || plan.Areas.size() != units)
      throw storage::WireError("units are missing");
  } catch (const storage::WireError& error) {
    core::DebugView::Assert(engine::Format("{} can't be read: {}", NameOf(mapId), error.what()));
    // Drops what was read before the error, so that callers find an empty plan, not half of one.
    plan = {};
  }
  return plan;
}

void LandPlan::Replace(int mapId, LandPlan plan) { Plans()[mapId] = std::move(plan); }

// Needs a plan that isn't empty. With a width of 10, (3, 2) is 23, and (-1, 2) is taken as (0, 2),
// which is 20.
size_t LandPlan::IndexOf(int x, int y) const {
  return size_t(std::clamp(y, 0, Height - 1)) * size_t(Width) + size_t(std::clamp(x, 0, Width - 1));
}

// Weighs the 5 by 5 units around the point by their distance: one whose middle is 1 away counts
// about 0.16 of one right at the point. Dividing by the sum of weights keeps the result within 0
// and 1.
float LandPlan::Share(char ground, Vec2 point) const {
  constexpr int kReach = 2;
  constexpr float kSoftness = 0.55f;
  const int x = int(std::floor(point.x)), y = int(std::floor(point.y));
  float share = 0, all = 0;
  for (int j = -kReach; j <= kReach; ++j) {
    for (int i = -kReach; i <= kReach; ++i) {
      const Vec2 away = Vec2{float(x + i) + 0.5f, float(y + j) + 0.5f} - point;
      const float weight = std::exp(-Dot(away, away) / kSoftness);
      all += weight;
      if (GroundAt(x + i, y + j) == ground) share += weight;
    }
  }
  return share / all;
}

WalkableLand::WalkableLand(const LandPlan& plan, std::vector<FogExplorationItemData> things)
    : m_dry{{0, 0}, int(float(plan.Width) / kCell), int(float(plan.Height) / kCell), kCell},
      m_allAreas(plan.Areas.begin(), plan.Areas.end()),
      m_things(std::move(things)) {
  for (int y = 0; y < m_dry.height; ++y) {
    for (int x = 0; x < m_dry.width; ++x) {
      const Vec2 middle = m_dry.Middle(x, y);
      // Dry where water has less than 0.45 of the share.
      m_dry.Open(x, y, 1 - plan.Share('~', middle) > kShore);
      // Row by row, in the order of the grid's cells: GroundWith uses one index for both.
      m_areas.push_back(plan.AreaAt(middle));
    }
  }
  // Only after the loop, which sets each cell anew and would open these again.
  for (const LandScenery& each : plan.Scenery) Close(m_dry, each.Position.XY(), each.Radius);
}

bool WalkableLand::StandsInTheWay(const FogExplorationItemData& thing) {
  return thing.ItemUnlockType != FogExplorationItemUnlockType::SendRewardItem &&
         thing.ItemUnlockType != FogExplorationItemUnlockType::ChangeRendererItem;
}

WalkableLand::Progress WalkableLand::ProgressOf(const LandRecords& records) const {
  Progress progress;
  for (const int area : m_allAreas) {
    if (records.IsCloudAreaUnlocked(area)) progress.areas.insert(area);
  }
  for (const FogExplorationItemData& thing : m_things) {
    // Things of the two kinds left out by StandsInTheWay never block, whether unlocked or not.
    if (StandsInTheWay(thing) && !records.IsItemUnlock(thing.ItemId))
      progress.obstacles.push_back(thing.Position.XY());
  }
  return progress;
}

engine::WayGround WalkableLand::GroundWith(const Progress& progress) const {
  // A copy, so that m_dry stays as made and serves the next progress too.
  engine::WayGround ground = m_dry;
  for (size_t i = 0; i < m_areas.size(); ++i) {
    if (!progress.areas.contains(m_areas[i])) ground.open[i] = 0;
  }
  for (const Vec2 obstacle : progress.obstacles) Close(ground, obstacle, ThingRadius);
  return ground;
}

// Areas and things are only ever closed in copies, so m_dry itself is the land with all of them
// open.
engine::WayGround WalkableLand::Always() const { return m_dry; }

}  // namespace exploration
