/*
 * Computes a signed distance for the middle of each pixel, in two separate parts. The size comes
 * from NearestLines, which is given only the true edges that WithoutInnerLines leaves over. The
 * sign comes from the winding of the untouched outline, swept row by row in DistanceField. Both
 * work in pixels, where the middle of pixel (x, y) lies at x + 0.5 and y + 0.5.
 */
#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {
namespace {

using Line = Font::Line;
// Stands for a squared distance not known yet. With no edges at all it stays, and each pixel ends
// up about 31623 outside.
constexpr float kFar = 1e9f;

// A line, ready to be measured against many points.
struct Edge {
  explicit Edge(const Line& line)
      : from(line.from), along(line.to - line.from), perSquare(1 / Dot(along, along)) {}
  // perSquare is computed from along, and members are set in the order they are declared, so along
  // must stay before it. The line needs a length, or this would divide by 0; CutAtCrossings drops
  // pieces that are too short.
  Vec2 from, along;
  float perSquare;

  float SquaredDistance(Vec2 point) const {
    // The nearest place on the endless line, held between both ends. For a line from (0, 0) to (4,
    // 0) and the point (6, 1), the share 1.5 becomes 1, the gap is (2, 1) and the result 5.
    const Vec2 start = point - from;
    const Vec2 gap = start - along * Clamp01(Dot(start, along) * perSquare);
    return Dot(gap, gap);
  }
};

// The lines by the rows of pixels that they touch: a Chinese sign has hundreds of them, and few in each row.
class LinesByRow {
 public:
  LinesByRow(const std::vector<Line>& lines, int height) : m_rows(size_t(height)) {
    for (const Line& line : lines) {
      const auto [bottom, top] = std::minmax(line.from.y, line.to.y);
      for (size_t row = RowOf(bottom); row <= RowOf(top); ++row) m_rows[row].push_back(line);
    }
  }

  // How often the outline runs around a point: 0 outside.
  int Winding(Vec2 point) const {
    // Follows a ray to the right and counts lines going up as 1, lines going down as -1. An end
    // exactly at the point's height counts as below it, so a corner shared by two lines isn't
    // counted twice. Level lines are skipped, which also keeps the division below from dividing by
    // 0.
    int winding = 0;
    for (const Line& line : m_rows[RowOf(point.y)]) {
      const bool up = line.from.y <= point.y, above = line.to.y <= point.y;
      if (up == above) continue;
      const float x =
          line.from.x + (point.y - line.from.y) / (line.to.y - line.from.y) * (line.to.x - line.from.x);
      if (x > point.x) winding += up ? 1 : -1;
    }
    return winding;
  }

 private:
  // Lines and points above or below the picture go to its last or first row, so they still meet
  // there. There must be at least one row.
  size_t RowOf(float y) const { return size_t(std::clamp(int(y), 0, int(m_rows.size()) - 1)); }
  std::vector<std::vector<Line>> m_rows;
};

// The same lines, cut wherever two of them cross.
std::vector<Line> CutAtCrossings(const std::vector<Line>& lines) {
  // For each line, the shares of its length at which it is cut. A pair is looked at once, and each
  // of the two gets its own share.
  std::vector<std::vector<float>> cuts(lines.size());
  for (size_t i = 0; i < lines.size(); ++i) {
    const Vec2 a = lines[i].from, along = lines[i].to - a;
    const auto [left, right] = std::minmax(a.x, lines[i].to.x);
    const auto [bottom, top] = std::minmax(a.y, lines[i].to.y);
    for (size_t k = 0; k < i; ++k) {
      const Vec2 b = lines[k].from, end = lines[k].to;
      if (std::max(b.x, end.x) < left || std::min(b.x, end.x) > right || std::max(b.y, end.y) < bottom ||
          std::min(b.y, end.y) > top) {
        continue;
      }
      // Solves a + t * along = b + u * other. With along (4, 0) from (0, 0) and other (0, 2) from
      // (1, -1), cross is 8, t is 0.25 and u is 0.5.
      const Vec2 other = end - b, gap = b - a;
      const float cross = along.x * other.y - along.y * other.x;
      if (std::abs(cross) < 1e-6f) continue;  // they run side by side
      const float t = (gap.x * other.y - gap.y * other.x) / cross;
      const float u = (gap.x * along.y - gap.y * along.x) / cross;
      if (t < 0 || t > 1 || u < 0 || u > 1) continue;
      cuts[i].push_back(t);
      cuts[k].push_back(u);
    }
  }
  std::vector<Line> pieces;
  for (size_t i = 0; i < lines.size(); ++i) {
    std::sort(cuts[i].begin(), cuts[i].end());
    // So that the last piece reaches the end of the line.
    cuts[i].push_back(1);
    const Line& line = lines[i];
    Vec2 from = line.from;
    for (float cut : cuts[i]) {
      const Vec2 to = Lerp(line.from, line.to, cut);
      // Lines that merely join at their ends give cuts at 0 or 1, and those would make empty
      // pieces. As from stays where it is, a tiny piece is added to the next one.
      if ((to - from).Length() < 1e-3f) continue;
      pieces.push_back({from, to});
      from = to;
    }
  }
  return pieces;
}

// Letters may be put together from overlapping parts: a stem and a bow, a c and its cedilla. Lines that lie
// inside the whole are no edge of it.
std::vector<Line> WithoutInnerLines(const std::vector<Line>& lines, int height) {
  const LinesByRow rows(lines, height);
  std::vector<Line> edges;
  for (const Line& line : CutAtCrossings(lines)) {
    const Vec2 along = line.to - line.from, middle = (line.from + line.to) / 2;
    // A step of 0.02 pixels to either side of the middle. After the cutting no piece changes sides
    // on its way, so its middle can speak for all of it.
    const Vec2 aside = Vec2{-along.y, along.x} * (0.02f / along.Length());
    // An edge has the outside on just one side. Where two parts with the same direction overlap, a
    // piece with windings 1 and 2 beside it is dropped, one with 0 and 1 is kept.
    if ((rows.Winding(middle + aside) != 0) != (rows.Winding(middle - aside) != 0)) edges.push_back(line);
  }
  return edges;
}

// For every pixel the nearest line. Pixels beside a line know it; from there it is passed on from neighbour
// to neighbour, upwards and then downwards.
class NearestLines {
 public:
  NearestLines(const std::vector<Line>& lines, int width, int height)
      : m_edges(lines.begin(), lines.end()), m_width(width), m_height(height) {
    m_pixels.resize(size_t(width) * size_t(height));
    // The order matters: the marks are the seeds, the way up carries them to higher rows, and the
    // way down brings them to the rows below.
    for (int i = 0; i < int(lines.size()); ++i) MarkBeside(lines[size_t(i)], i);
    for (int y = 1; y < height; ++y) PassRow(y, y - 1);
    for (int y = height - 2; y >= 0; --y) PassRow(y, y + 1);
  }
  float Distance(int x, int y) { return std::sqrt(At(x, y).squared); }

 private:
  struct Pixel {
    int line = -1;
    float squared = kFar;
  };
  Pixel& At(int x, int y) { return m_pixels[size_t(y) * size_t(m_width) + size_t(x)]; }

  void Offer(int x, int y, int line) {
    Pixel& pixel = At(x, y);
    if (line < 0 || line == pixel.line) return;
    // Only the line's number is passed on, and its distance is measured anew from this pixel, so
    // no error adds up along the way.
    const float squared = m_edges[size_t(line)].SquaredDistance({float(x) + 0.5f, float(y) + 0.5f});
    if (squared < pixel.squared) pixel = {line, squared};
  }
  void MarkBeside(const Line& line, int index) {
    // The line's box with a margin of more than a pixel: from 3.2 to 5.8 it covers the pixels 1 to
    // 7.
    const int left = std::max(0, int(std::min(line.from.x, line.to.x) - 1.5f));
    const int right = std::min(m_width - 1, int(std::max(line.from.x, line.to.x) + 1.5f));
    const int bottom = std::max(0, int(std::min(line.from.y, line.to.y) - 1.5f));
    const int top = std::min(m_height - 1, int(std::max(line.from.y, line.to.y) + 1.5f));
    for (int y = bottom; y <= top; ++y) {
      for (int x = left; x <= right; ++x) Offer(x, y, index);
    }
  }
  // Takes over from the three neighbours in the row before, which must be done already, then
  // carries lines through the row itself, first to the right and then to the left.
  void PassRow(int y, int before) {
    for (int x = 0; x < m_width; ++x) {
      Offer(x, y, At(x, before).line);
      if (x > 0) Offer(x, y, At(x - 1, before).line);
      if (x + 1 < m_width) Offer(x, y, At(x + 1, before).line);
    }
    for (int x = 1; x < m_width; ++x) Offer(x, y, At(x - 1, y).line);
    for (int x = m_width - 2; x >= 0; --x) Offer(x, y, At(x + 1, y).line);
  }

  std::vector<Edge> m_edges;
  std::vector<Pixel> m_pixels;
  int m_width, m_height;
};

}  // namespace

std::vector<float> DistanceField(const std::vector<Line>& lines, int width, int height) {
  NearestLines nearest(WithoutInnerLines(lines, height), width, height);
  std::vector<float> result(size_t(width) * size_t(height));
  struct Crossing {
    float x;
    int turn;
  };
  std::vector<Crossing> crossings;
  for (int y = 0; y < height; ++y) {
    const float middle = float(y) + 0.5f;
    crossings.clear();
    for (const Line& line : lines) {
      const bool up = line.from.y <= middle, above = line.to.y <= middle;
      if (up == above) continue;
      const float part = (middle - line.from.y) / (line.to.y - line.from.y);
      crossings.push_back({line.from.x + part * (line.to.x - line.from.x), up ? 1 : -1});
    }
    // Sorted, the crossings can be used up in one sweep from left to right.
    std::sort(crossings.begin(), crossings.end(),
              [](const Crossing& a, const Crossing& b) { return a.x < b.x; });
    int winding = 0;
    size_t next = 0;
    for (int x = 0; x < width; ++x) {
      // Adds up what lies left of the pixel's middle. With crossings at 2.3 and 6.1, the pixels 2
      // to 5 are inside, and at 6 the sum is 0 again.
      while (next < crossings.size() && crossings[next].x <= float(x) + 0.5f)
        winding += crossings[next++].turn;
      const float distance = nearest.Distance(x, y);
      result[size_t(y) * size_t(width) + size_t(x)] = winding != 0 ? distance : -distance;
    }
  }
  return result;
}

}  // namespace engine
