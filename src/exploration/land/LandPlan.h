#pragma once
// The ground of a land: what each unit of it is, under whose clouds it lies, and the scenery on it. The packer writes it
// from the drawing (LandSource.h); the ground's picture and the ways over it are made from it.
//
//   const LandPlan& plan = LandPlan::Of(1);
//   if (plan.AreaAt(point) == 3) ...
//
// A unit's lower left corner is its number: x to the right, y up.
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ways/Ways.h"
#include "exploration/FogExplorationItemData.h"

namespace exploration {

struct LandScenery {
  std::string Sprite;
  engine::Vec3 Position;  // of its foot
  float Radius = 0;       // around its foot nobody walks
  bool IsMirrored = false;
  bool LiesOnGround = false;  // below all that stands and walks there
  bool PeeksOut = false;      // of the clouds over it
  bool operator==(const LandScenery&) const = default;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Sprite), visit(2, self.Position), visit(3, self.Radius), visit(4, self.IsMirrored);
    visit(5, self.LiesOnGround), visit(6, self.PeeksOut);
  }
};

struct LandPlan {
  static const LandPlan& Of(int mapId);           // read once; empty when there is none
  static std::string NameOf(int mapId);           // of its file
  static void Replace(int mapId, LandPlan plan);  // for tests

  int Width = 0, Height = 0;
  std::string Ground;      // a letter each, row by row from below: ~ water, s sand, g grass, p path
  std::vector<int> Areas;  // likewise
  std::vector<LandScenery> Scenery;
  bool operator==(const LandPlan&) const = default;

  bool IsEmpty() const { return Ground.empty(); }
  // Beyond the land's edge all is as it is there.
  char GroundAt(int x, int y) const { return Ground[IndexOf(x, y)]; }
  int AreaAt(int x, int y) const { return Areas[IndexOf(x, y)]; }
  int AreaAt(engine::Vec2 point) const { return AreaAt(int(std::floor(point.x)), int(std::floor(point.y))); }
  // How much of what lies around this point is such ground, 0 to 1. It changes softly from unit to unit.
  float Share(char ground, engine::Vec2 point) const;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Width), visit(2, self.Height), visit(3, self.Ground), visit(4, self.Areas);
    visit(5, self.Scenery);
  }

 private:
  size_t IndexOf(int x, int y) const;
};

// Where one can walk: on dry ground without clouds over it, round scenery and things that aren't open yet. It takes a
// hundredth of a second to make, and so does each ground: on the pool.
class WalkableLand {
 public:
  static constexpr float Margin = 0.2f;        // that the explorer keeps from all that
  static constexpr float ThingRadius = 0.42f;  // of what stands in the way

  WalkableLand(const LandPlan& plan, std::vector<FogExplorationItemData> things);
  // What is open at this moment.
  struct Progress {
    std::set<int> areas;                  // without clouds
    std::vector<engine::Vec2> obstacles;  // things that still stand there
  };
  Progress ProgressOf(const LandRecords& records) const;  // quick
  engine::WayGround GroundWith(const Progress& progress) const;
  engine::WayGround Now(const LandRecords& records) const { return GroundWith(ProgressOf(records)); }
  engine::WayGround Always() const;  // with all clouds and things gone
  static bool StandsInTheWay(const FogExplorationItemData& thing);

 private:
  engine::WayGround m_dry;   // without scenery's places
  std::vector<int> m_areas;  // of each cell
  std::set<int> m_allAreas;
  std::vector<FogExplorationItemData> m_things;
};

}  // namespace exploration
