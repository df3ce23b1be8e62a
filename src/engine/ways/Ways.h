#pragma once
// Which ways lead over flat ground, round whatever stands there.
//
//   WayGround ground{{0, 0}, 200, 300, 0.2f};                  // all closed at first
//   ground.Open(x, y);
//   auto build = [ground] { return Ways::Build(ground, 0.2f); };
//   std::shared_ptr<const Ways> ways = co_await OnPool(build);
//   for (Vec2 corner : ways->Find(feet, goal)) ...             // the last is the goal
//
// They never change: where something comes or goes, build them anew, which takes a few hundredths of a second. Asked
// by one thread at a time.
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// Ground in square cells, each open or closed.
struct WayGround {
  Vec2 origin;  // of its lower left corner
  int width = 0, height = 0;
  float cell = 0.2f;
  std::vector<uint8_t> open = std::vector<uint8_t>(size_t(width) * size_t(height));

  bool Has(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  bool IsOpen(int x, int y) const { return Has(x, y) && open[size_t(y) * size_t(width) + size_t(x)]; }
  void Open(int x, int y, bool isOpen = true) {
    if (Has(x, y)) open[size_t(y) * size_t(width) + size_t(x)] = isOpen;
  }
  Vec2 Middle(int x, int y) const { return origin + Vec2{float(x) + 0.5f, float(y) + 0.5f} * cell; }
};

class Ways {
 public:
  // For somebody so wide (half of it) that walls keep that distance. Ground without an open place leads nowhere.
  static std::shared_ptr<const Ways> Build(const WayGround& ground, float radius);
  ~Ways();

  std::optional<Vec2> Nearest(Vec2 point, float within) const;  // place to stand; itself where it is one
  bool IsOn(Vec2 point) const { return Nearest(point, 0.01f).has_value(); }
  // The corners of the shortest way, without its start. Empty when none leads there. Both ends may lie a little beside
  // the ground.
  std::vector<Vec2> Find(Vec2 from, Vec2 to) const;

 private:
  struct Mesh;
  explicit Ways(std::unique_ptr<Mesh> mesh);
  std::unique_ptr<Mesh> m_mesh;
};

}  // namespace engine
