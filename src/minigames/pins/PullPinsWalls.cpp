/*
 * Turns the rows of a level's drawing into a sorted list of sprites to place. Edges finds the
 * outline between earth and open cells, and each of its stretches gets stones, with timber below
 * roofs and moss on narrow ledges. Finds, roots and turf follow from the size and the earth alone.
 * Work is done in cells from the lower left corner with y upwards; Add moves each part to the
 * level's middle. The constructor does everything in one go, and its order matters because the
 * stones share one sequence of random numbers.
 */
#include "minigames/pins/PullPinsWalls.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"

namespace minigames {

using engine::Vec2;

namespace {

constexpr float kThick = 0.5f;  // of a stone, where another room begins behind the wall
constexpr float kNear = 0.1f;   // to look at both sides of an edge
constexpr int kCuts = 5;        // drawings of stones that lie, and of those that stand

}  // namespace

// A straight stretch of the outline.
struct PullPinsWalls::Edge {
  // Edges gives stretches at least one cell long, so Along never divides by zero. Roofs and floors
  // run from left to right, which AddTimber and AddMoss rely on.
  Vec2 from, to, out;  // the latter into the earth
  Vec2 Along() const { return (to - from) / Length(); }
  float Length() const { return (to - from).Length(); }
  Vec2 Middle() const { return (from + to) * 0.5f; }
  bool IsSlope() const { return out.x != 0 && out.y != 0; }
};

// The rows are kept by reference, so they must outlive any later call of IsEarth. Each has to be
// as long as the first, which alone sets the width.
PullPinsWalls::PullPinsWalls(const std::vector<std::string>& rows) : m_rows(rows), m_random(7) {
  m_size = {float(rows.empty() ? 0 : rows[0].size()), float(rows.size())};
  for (const std::string& row : rows) {
    for (const char cell : row) m_random = m_random * 31 + uint32_t(cell);
  }
  float highest = 0;
  for (const Edge& edge : Edges()) {
    AddStones(edge);
    // Slopes have an out.y of about -0.71, so exactly 1 means a roof and exactly -1 a floor.
    if (edge.out.y == 1) {
      AddTimber(edge);
      // Must be compared before highest is raised below. Of roofs at the same height the first one
      // found stays.
      if (edge.from.y > highest) highestRoof = edge.Middle().x - m_size.x / 2;
      highest = std::max(highest, edge.from.y);
    }
    if (edge.out.y == -1) AddMoss(edge);
  }
  AddFinds();
  AddTurf();
  FindTorch();
  FindFilled();
  // Stable, so that parts of one layer keep the order in which they were added.
  std::ranges::stable_sort(parts, {}, &WallPart::layer);
}

char PullPinsWalls::CellAt(int x, int y) const {
  const bool isInside = x >= 0 && y >= 0 && x < int(m_size.x) && y < int(m_size.y);
  // The drawing's first row is the top one while y counts from below: of 10 rows, y = 0 reads row
  // 9.
  return isInside ? m_rows[m_rows.size() - 1 - size_t(y)][size_t(x)] : '#';
}

bool PullPinsWalls::IsEarth(Vec2 at) const {
  const Vec2 corner{std::floor(at.x), std::floor(at.y)}, in = at - corner;
  const char cell = CellAt(int(corner.x), int(corner.y));
  // A '/' has its earth at the lower right and a '\\' at the lower left. In a '/' the point (0.8,
  // 0.2) is earth and (0.2, 0.8) is open.
  return cell == '#' || (cell == '/' && in.x > in.y) || (cell == '\\' && in.x + in.y < 1);
}

void PullPinsWalls::Add(WallPart part) {
  part.at = part.at - m_size * 0.5f;
  parts.push_back(std::move(part));
}

// Every call moves the sequence on, so one call more or less changes all stones that come after
// it. The upper 24 bits divided by 2^24 stay below 1, which keeps 1 + int(Random() * kCuts)
// between 1 and 5.
float PullPinsWalls::Random() {
  m_random = m_random * 1664525 + 1013904223;
  return float(m_random >> 8) / float(1 << 24);
}

std::vector<PullPinsWalls::Edge> PullPinsWalls::Edges() const {
  std::vector<Edge> edges;
  // Only the last edge is compared, so the cells of a line have to be added one after the other to
  // become one stretch.
  const auto add = [&](Vec2 from, Vec2 to, Vec2 out) {  // or the last one becomes longer
    const bool goesOn =
        !edges.empty() && edges.back().out == out && (edges.back().to - from).Length() < 0.01f;
    goesOn ? void(edges.back().to = to) : edges.push_back({from, to, out});
  };
  for (const Vec2 out : {Vec2{0, 1}, Vec2{0, -1}, Vec2{1, 0}, Vec2{-1, 0}}) {
    const Vec2 along{std::abs(out.y), std::abs(out.x)}, across{std::abs(out.x), std::abs(out.y)};
    // One line more than there are cells, because the level's own border counts as an edge too:
    // beyond it CellAt tells of earth.
    for (int line = 0; line <= int(Dot(m_size, across)); ++line) {
      for (int cell = 0; cell < int(Dot(m_size, along)); ++cell) {
        const Vec2 from = across * float(line) + along * float(cell), middle = from + along * 0.5f;
        if (IsEarth(middle + out * kNear) && !IsEarth(middle - out * kNear)) add(from, from + along, out);
      }
    }
  }
  for (const char slope : {'/', '\\'}) {
    const int up = slope == '/' ? 1 : -1;
    for (int y = 0; y < int(m_size.y); ++y) {
      for (int x = 0; x < int(m_size.x); ++x) {
        // Starts only at the leftmost cell of a slope; the loop below then follows the diagonal to
        // its end. Starting at each cell would add the same stretch several times.
        if (CellAt(x, y) != slope || CellAt(x - 1, y - up) == slope) continue;
        for (int i = 0; CellAt(x + i, y + up * i) == slope; ++i) {
          const Vec2 from(float(x + i), float(y + up * i + (up < 0)));
          add(from, from + Vec2(1, float(up)), Vec2(float(up), -1) * std::sqrt(0.5f));
        }
      }
    }
  }
  return edges;
}

// ---------------------------------------------------------------- stones

// Their inner sides lie on the outline.
void PullPinsWalls::AddStones(const Edge& edge) {
  constexpr float kUsual = 1.15f, kAtLeast = 0.3f;  // cells long
  const Vec2 along = edge.Along(), out = edge.out;
  Vec2 from = edge.from, to = edge.to;
  for (const bool isEnd : {false, true}) {
    const Vec2 onwards = along * (isEnd ? 1.0f : -1.0f), corner = isEnd ? to : from;
    // Looks a little past the corner and into the earth: if that is open, the earth ends here; if
    // not, another wall goes on and the corner gets a stone.
    const bool isLedge = !IsEarth(corner + (onwards * 0.8f + out) * kNear);
    if (isLedge && out.y == 0) (isEnd ? to : from) = corner - onwards * kThick;  // another stone lies on it
    if (!isLedge) AddCorner(corner, onwards, out);
  }
  const float length = Dot(to - from, along);
  if (length < kAtLeast) return;

  // A stretch of 5 cells gets round(5 / 1.15) = 4 stones. Their shares of 0.7 to 1.3 are divided
  // by the sum, so that together they fill the length exactly.
  std::vector<float> shares(size_t(std::max(1.0f, std::round(length / kUsual))));
  float sum = 0;
  for (float& share : shares) sum += share = 0.7f + 0.6f * Random();
  for (const float share : shares) {
    const float own = length * share / sum;
    const Vec2 middle = from + along * (own / 2);
    // Only where the earth reaches 1.3 cells in may stones be thicker or have others behind them.
    // In a wall one cell wide they would show in the next room.
    const bool isDeep = IsEarth(middle + out * 1.3f);
    const float thick = kThick + (isDeep ? 0.14f * Random() : 0);
    const bool stands = out.y == 0;
    const Vec2 size = stands ? Vec2{thick, own} : Vec2{own, thick};
    const char* cut = stands ? "standing" : "lying";
    Add({.sprite = engine::Format("pins_stone_{}_{}", cut, 1 + int(Random() * kCuts)),
         .at = middle + out * (thick / 2),
         .size = size,
         .angle = edge.IsSlope() ? out.x > 0 ? 45.0f : -45.0f : 0});
    if (isDeep && Random() < 0.5f) {
      Add({.sprite = engine::Format("pins_stone_{}_{}", cut, 1 + int(Random() * kCuts)),
           .layer = WallLayer::FarStones,
           .at = middle + out * (thick + 0.12f) + along * (0.5f * (Random() - 0.5f)),
           .size = size * (0.62f / std::max(size.x, size.y) + 0.12f)});
    }
    from = from + along * own;
  }
}

// A strong stone where two walls meet at a right angle, else one that fills what is left open.
void PullPinsWalls::AddCorner(Vec2 corner, Vec2 onwards, Vec2 out) {
  constexpr float kStrong = 0.6f;
  // Both points lie ahead on the room's side, one further onwards and one further in. A wall at a
  // right angle covers both, a slope at 45 degrees just one, so it gets a joint instead.
  const bool isRight = out.x * out.y == 0 && IsEarth(corner + onwards * kNear - out * (kNear / 4)) &&
                       IsEarth(corner + onwards * (kNear / 4) - out * kNear);
  if (isRight && out.y == 0) return;  // the other wall has it
  // Half the stone's width onwards and half outwards puts its inner corner exactly on the corner
  // of the room.
  const Vec2 way = isRight ? (onwards + out) * (kStrong / 2) : out * 0.27f + onwards * 0.1f;
  Add({.sprite = engine::Format("pins_stone_square_{}", 1 + int(Random() * 2)),
       .layer = isRight ? WallLayer::Stones : WallLayer::Joints,
       .at = corner + way,
       .size = {kStrong, kStrong}});
}

void PullPinsWalls::AddMoss(const Edge& floor) {
  constexpr float kWidest = 2;
  const Vec2 side(kNear, -kNear);
  // Open below both ends means a block that stands free, not the floor of a room between walls.
  const bool isLedge = !IsEarth(floor.to + side) && !IsEarth(floor.from + Vec2(-side.x, side.y));
  if (!isLedge || floor.Length() > kWidest) return;
  Add({.sprite = "pins_moss",
       .layer = WallLayer::Timber,
       .at = floor.Middle() - Vec2{0, 0.12f},
       .size = {floor.Length() + 0.06f, 0.3f}});
}

// ---------------------------------------------------------------- in the shaft

// A beam below a roof, and under its ends posts as high as the walls there.
void PullPinsWalls::AddTimber(const Edge& roof) {
  constexpr float kBeam = 0.42f, kPost = 0.34f, kShortest = 2, kForPosts = 3, kHighest = 5;
  if (roof.Length() < kShortest) return;
  // Counts the cells downwards, up to 5, that have earth on the outer side and are open on the
  // inner one. It gives 0 where the roof does not end at a wall, and then there is no beam either.
  const auto wallBelow = [&](Vec2 corner, float onwards) {
    float height = 0;
    const auto isWall = [&](float below) {
      return IsEarth(corner + Vec2(onwards * kNear, -below)) &&
             !IsEarth(corner - Vec2(onwards * kNear, below));
    };
    while (height < kHighest && isWall(height + 0.5f)) ++height;
    return height;
  };
  const float left = wallBelow(roof.from, -1), right = wallBelow(roof.to, 1);
  if (left == 0 || right == 0) return;
  const auto addPost = [&](float x, float height) {
    if (roof.Length() < kForPosts || height <= 1) return;
    Add({.sprite = "pins_post",
         .layer = WallLayer::Timber,
         .at = {x, roof.from.y - height / 2},
         .size = {kPost, height},
         .isSliced = true});
  };
  addPost(roof.from.x + kPost / 2, left);
  addPost(roof.to.x - kPost / 2, right);
  Add({.sprite = "pins_beam",
       .layer = WallLayer::Timber,
       .at = roof.Middle() - Vec2{0, kBeam / 2},
       .size = {roof.Length(), kBeam},
       .isSliced = true});
}

// In the widest room without things or pins; the higher one of two.
void PullPinsWalls::FindTorch() {
  constexpr float kWidest = 4;
  // One more row and column of zeros at the lower left, so that the first cells have neighbours to
  // ask.
  std::vector<std::vector<float>> rooms(size_t(m_size.y) + 1, std::vector<float>(size_t(m_size.x) + 1));
  for (size_t y = 1; y < rooms.size(); ++y) {
    for (size_t x = 1; x < rooms[y].size(); ++x) {
      if (CellAt(int(x) - 1, int(y) - 1) != ' ') continue;
      // The side of the largest empty square whose upper right cell is this one. Neighbours of 2,
      // 3 and 2 make it 3; a cell with anything in it leaves 0.
      const float room = 1 + std::min({rooms[y - 1][x], rooms[y][x - 1], rooms[y - 1][x - 1]});
      rooms[y][x] = room;
      // Equal rooms pass, and rows are read upwards, so the higher one wins. Rooms wider than 4
      // count as 4 and don't beat a higher one of 4.
      if (room < 2 || std::min(room, kWidest) < torchRoom) continue;
      torchRoom = std::min(room, kWidest);
      torch = Vec2(float(x), float(y)) - Vec2(room, room) * 0.5f - m_size * 0.5f;
    }
  }
}

void PullPinsWalls::FindFilled() {
  Vec2 sum;
  float cells = 0;
  for (int y = 0; y < int(m_size.y); ++y) {
    for (int x = 0; x < int(m_size.x); ++x) {
      if (CellAt(x, y) != 'U') continue;
      // The middles of the cells are averaged: two beside each other at x = 2 and 3 give 3.
      sum += {float(x) + 0.5f, float(y) + 0.5f};
      ++cells;
    }
  }
  if (cells > 0) filled = sum / cells - m_size * 0.5f;
}

// ---------------------------------------------------------------- in the earth, and on it

void PullPinsWalls::AddFinds() {
  constexpr float kFree = 1.2f, kApart = 3.2f, kSides = 8;
  // The place itself and eight points 1.2 cells around it have to be earth.
  const auto isFree = [&](Vec2 at) {
    for (float i = 0; i < kSides; ++i) {
      const float angle = i * 6.2831853f / kSides;
      if (!IsEarth(at + Vec2(std::cos(angle), std::sin(angle)) * kFree)) return false;
    }
    return IsEarth(at);
  };
  std::vector<Vec2> taken;
  const char* const kFinds[] = {"pins_crystal_violet", "pins_ammonite", "pins_crystal_blue", "pins_bone"};
  for (float y = 0.4f; y < m_size.y - 4; y += 0.8f) {
    for (float x = 0.4f; x < m_size.x; x += 0.8f) {
      const Vec2 at{x, y};
      const bool isNear = std::ranges::any_of(taken, [&](Vec2 one) { return (one - at).Length() < kApart; });
      // The number of places taken also picks the next sprite, so each find appears at most once.
      // The places in taken are still counted from the corner, as at is.
      if (isNear || taken.size() == std::size(kFinds) || !isFree(at)) continue;
      Add({.sprite = kFinds[taken.size()], .layer = WallLayer::InEarth, .at = at});
      taken.push_back(at);
    }
  }
  for (int x = 1; x <= int(m_size.x); x += 4) {
    // The two roots take turns: x = 1 gives 1, 5 gives 2, 9 gives 1 again.
    Add({.sprite = engine::Format("pins_root_{}", 1 + x / 4 % 2),
         .layer = WallLayer::InEarth,
         .at = {float(x) - 0.3f, m_size.y - 1.5f}});
  }
}

void PullPinsWalls::AddTurf() {
  for (const int tile : {-1, 0, 1}) {  // a tablet shows more than the level's width
    const Vec2 at(m_size.x * (0.5f + float(tile)), m_size.y);
    Add({.sprite = "pins_hills", .layer = WallLayer::InEarth, .at = at});
    Add({.sprite = "pins_turf", .layer = WallLayer::Turf, .at = at});
  }
}

}  // namespace minigames
