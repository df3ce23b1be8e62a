#include "board/outlines/BentRing.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>
#include <utility>

#include "board/map/TiledMap.h"
#include "board/outlines/JoinedCells.h"

namespace board {
namespace {

using engine::Vec2;
using Step = BoardEdge::Step;

constexpr float kRound = 0.17f, kRoundInHole = 0.3f;  // radius of a corner, on the edge of the cells
constexpr int kCornerSteps = 16;  // with fewer, grain is torn where the ring is turned inside out

// A side of a cell. The line runs along it with the cell at its right.
struct Side {
  int row, col;
  int x, y;  // outward
  auto operator<=>(const Side&) const = default;
};

struct Turn {
  Vec2 corner, before, after;  // outward before it and after it
  bool isHole;
};

void AddRound(std::vector<Step>& line, const Turn& turn) {
  const float radius = turn.isHole ? -kRoundInHole : kRound;
  const Vec2 middle = turn.corner - (turn.before + turn.after) * radius;
  for (int i = 0; i <= kCornerSteps; ++i) {
    const float angle = float(i) / kCornerSteps * std::numbers::pi_v<float> / 2;
    const Vec2 outward = turn.before * std::cos(angle) + turn.after * std::sin(angle);
    line.push_back({middle + outward * radius, outward});
  }
}

struct Bent {
  const engine::Sprite& ring;
  std::vector<engine::Sprite::Corner> corners;
  std::vector<uint16_t> triangles;

  Vec2 UvAt(Vec2 outward, float beyond) const {
    const engine::Rect drawn = ring.DrawnBounds(), uv = ring.DrawnUv();
    const Vec2 at = outward * (kCellsAt + beyond) - drawn.Min();
    return {uv.x + at.x / drawn.width * uv.width, uv.y + at.y / drawn.height * uv.height};
  }
  void Add(engine::Sprite::Corner a, engine::Sprite::Corner b, engine::Sprite::Corner c,
           engine::Sprite::Corner d) {
    const auto first = uint16_t(corners.size());
    for (const auto& corner : {a, b, c, d}) corners.push_back(corner);
    for (int corner : {0, 1, 2, 2, 3, 0}) triangles.push_back(uint16_t(first + corner));
  }
};

}  // namespace

std::vector<BoardEdge> EdgesOf(const TiledMap& map) {
  const auto isGround = [&map](int row, int col) {
    return row >= 0 && col >= 0 && col < TiledMap::MAX_COL && HasGround(map.GetTiled(row, col));
  };
  std::set<Side> seen;
  std::vector<BoardEdge> edges;
  const auto follow = [&](const Side& first) {
    BoardEdge edge;
    std::vector<Turn> turns;
    Side side = first;
    while (seen.insert(side).second) {
      const Vec2 outward{float(side.x), float(side.y)}, along{outward.y, -outward.x};
      const Vec2 cell = map.GetTiled(side.row, side.col)->LocalPosition().XY();
      const Vec2 end = cell + (outward + along) * (Tiled::WIDTH / 2);
      edge.cells.push_back({cell + outward * (Tiled::WIDTH / 2), outward});
      const int nextRow = side.row - int(along.y), nextCol = side.col + int(along.x);
      if (!isGround(nextRow, nextCol)) {
        turns.push_back({end, outward, along, false});
        side = {side.row, side.col, int(along.x), int(along.y)};
      } else if (isGround(nextRow - side.y, nextCol + side.x)) {
        turns.push_back({end, outward, -along, true});
        side = {nextRow - side.y, nextCol + side.x, -int(along.x), -int(along.y)};
      } else {
        side.row = nextRow;
        side.col = nextCol;
      }
    }
    const size_t count = turns.size();
    for (size_t i = 0; i < count; ++i) {
      const Turn &turn = turns[i], &last = turns[(i + count - 1) % count], &next = turns[(i + 1) % count];
      const auto away = [&](const Turn& other) {
        return std::hypot(other.corner.x - turn.corner.x, other.corner.y - turn.corner.y);
      };
      AddRound(edge.line, turn);
      edge.corners.push_back({turn.corner, turn.before + turn.after, away(last), away(next), turn.isHole});
    }
    edge.line.push_back(edge.line.front());
    edges.push_back(std::move(edge));
  };
  for (const auto& tiled : map.TiledArray()) {
    if (!HasGround(tiled.get())) continue;
    for (const auto& [x, y] : {std::pair{0, 1}, {1, 0}, {0, -1}, {-1, 0}}) {
      const Side side{tiled->Row(), tiled->Col(), x, y};
      if (!isGround(side.row - y, side.col + x) && !seen.contains(side)) follow(side);
    }
  }
  return edges;
}

void OpenBelow(std::vector<BoardEdge>& edges, float bottom) {
  const auto isBelow = [bottom](const auto& place) { return place.at.y < bottom + kRound - 0.01f; };
  std::vector<BoardEdge> open;
  for (BoardEdge& edge : edges) {
    std::vector<Step>& line = edge.line;
    const auto gap = std::ranges::find_if(line, isBelow);
    if (gap != line.end()) {
      line.pop_back();  // what is left begins behind a gap
      std::ranges::rotate(line, gap);
    }
    std::vector<Step> part;
    for (const Step& step : line) {
      if (!isBelow(step)) {
        part.push_back(step);
      } else if (!part.empty()) {
        open.emplace_back().line = std::exchange(part, {});
      }
    }
    std::erase_if(edge.corners, isBelow);
    std::erase_if(edge.cells, isBelow);
    edge.line = std::move(part);
  }
  std::ranges::move(open, std::back_inserter(edges));
}

std::shared_ptr<const engine::Sprite> BendRing(const std::vector<BoardEdge>& edges,
                                               const engine::Sprite& ring, const Band& band) {
  Bent bent{ring, {}, {}};
  const auto at = [&](const Step& step, float beyond) {
    return engine::Sprite::Corner{step.at + step.outward * beyond, bent.UvAt(step.outward, beyond)};
  };
  const auto below = [&](const Step& step) {
    auto corner = at(step, band.to);
    corner.position = step.at + step.outward * band.from - Vec2{0, band.drop};
    return corner;
  };
  for (const BoardEdge& edge : edges) {
    for (size_t i = 1; i < edge.line.size(); ++i) {
      const Step &from = edge.line[i - 1], &to = edge.line[i];
      const engine::Vec2 look = (from.outward + to.outward) * band.toward;
      if (band.toward != engine::Vec2() && look.x + look.y <= 0) continue;
      if (band.drop == 0) {
        bent.Add(at(from, band.from), at(from, band.to), at(to, band.to), at(to, band.from));
      } else if (from.outward.y + to.outward.y < -0.01f) {
        bent.Add(at(from, band.from), below(from), below(to), at(to, band.from));
      }
    }
  }
  auto sprite = std::make_shared<engine::Sprite>(ring);
  sprite->SetGeometry(std::move(bent.corners), std::move(bent.triangles));
  return sprite;
}

}  // namespace board
