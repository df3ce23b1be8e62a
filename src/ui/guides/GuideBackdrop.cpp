/*
 * Draws a dark sheet with soft, rounded holes as a mesh whose colours are computed per vertex.
 * FillMesh asks Cuts for grid lines, crowded where an edge bends, and ColorAt for the colour at
 * each crossing; Grid then joins cells of one colour and skips the clear ones. Everything rests on
 * DistanceTo, the signed distance to a hole's edge. While CloseIn runs, m_around enlarges the
 * drawn holes and each change marks the mesh dirty, but taps are tested against the final holes.
 */
#include "ui/guides/GuideBackdrop.h"

#include <algorithm>
#include <cmath>

namespace ui {
namespace {

using engine::Rect;
using engine::Vec2;

constexpr int kSteps = 6;  // of an edge, from light to dark
constexpr float kFarAround = 500, kCloseSeconds = 0.4f;

// Fills a mesh between lines that cross. A part that is all of one colour is one large box, as a phone's chip works longest
// on narrow ones; where it is clear there is none.
class Grid {
 public:
  // Keeps references to xs and ys, so both must outlive the grid. Colours are stored row by row,
  // one for each crossing of lines.
  template <class ColorAt>
  Grid(const std::vector<float>& xs, const std::vector<float>& ys, ColorAt colorAt)
      : m_xs(xs), m_ys(ys), m_isFilled(xs.size() * ys.size()) {
    for (float y : ys) {
      for (float x : xs) m_colors.push_back(colorAt(Vec2{x, y}).Packed());
    }
  }

  void Fill(engine::GraphicMesh& mesh) {
    for (size_t row = 0; row + 1 < m_ys.size(); ++row) {
      for (size_t column = 0; column + 1 < m_xs.size(); ++column) {
        if (!m_isFilled[At(column, row)]) FillFrom(column, row, mesh);
      }
    }
  }

 private:
  size_t At(size_t column, size_t row) const { return row * m_xs.size() + column; }

  // Not yet filled, and only of this colour.
  bool IsPlain(size_t column, size_t row, uint32_t color) const {
    // Cells share the index of their lower left crossing, so the last column and row of crossings
    // start no cell.
    if (column + 1 >= m_xs.size() || row + 1 >= m_ys.size() || m_isFilled[At(column, row)]) return false;
    const uint32_t* low = &m_colors[At(column, row)];
    const uint32_t* high = &m_colors[At(column, row + 1)];
    return low[0] == color && low[1] == color && high[0] == color && high[1] == color;
  }

  void FillFrom(size_t column, size_t row, engine::GraphicMesh& mesh) {
    const uint32_t color = m_colors[At(column, row)];
    // The box grows to the right over plain cells, then upwards as long as the whole row above is
    // plain. If the first cell has mixed colours, right and top stay put, and that one cell is
    // drawn with its colours blended between the corners.
    size_t right = column, top = row;
    while (IsPlain(right, row, color)) ++right;
    const bool isPlain = right > column;
    const auto isRowPlain = [&] {
      for (size_t each = column; each < right; ++each) {
        if (!IsPlain(each, top, color)) return false;
      }
      return true;
    };
    while (isPlain && isRowPlain()) ++top;
    for (size_t filled = row; filled < top; ++filled) {
      for (size_t each = column; each < right; ++each) m_isFilled[At(each, filled)] = true;
    }
    // The cells are already marked as filled, so a clear area is left out without being looked at
    // again. The top byte holds the alpha.
    if (isPlain && color >> 24 == 0) return;
    if (!isPlain) ++right, ++top;
    const auto add = [&](size_t x, size_t y) {
      return mesh.AddVertex({m_xs[x], m_ys[y]}, {}, m_colors[At(x, y)]);
    };
    const int first = add(column, row);
    add(column, top), add(right, top), add(right, row);
    mesh.AddTriangle(first, first + 1, first + 2);
    mesh.AddTriangle(first + 2, first + 3, first);
  }

  const std::vector<float>&m_xs, &m_ys;
  std::vector<uint32_t> m_colors;
  std::vector<bool> m_isFilled;
};

}  // namespace

void GuideBackdrop::SetHoles(std::vector<Rect> holes) {
  // Unchanged holes don't cause a rebuild, so this may be called often.
  if (holes == m_holes) return;
  m_holes = std::move(holes);
  SetDirty();
}

void GuideBackdrop::CloseIn() {
  // An earlier tween would go on writing m_around against the new one.
  m_closing.Kill();
  m_closing = engine::TweenFloat(kFarAround, 0, kCloseSeconds,
                                 [this](float around) {
                                   m_around = around;
                                   SetDirty();
                                 })
                  .SetEase(engine::Ease::OutCubic)
                  .SetTarget(&GetNode());
}

float GuideBackdrop::DistanceTo(const Rect& hole, Vec2 at) const {
  const Vec2 half = hole.Size() / 2 + Vec2{m_around, m_around};
  // Limited to half the hole's size, so a small hole gets fully round ends instead of corners that
  // overlap.
  const float corner = std::min({radius, half.x, half.y});
  // For a hole of 200 by 100 with radius 44, a point 110 to the right of the centre gives out =
  // (54, -6), so the distance is 54 - 44 = 10. The centre gives (-56, -6), so -6 - 44 = -50.
  const Vec2 out =
      Vec2{std::abs(at.x - hole.Center().x), std::abs(at.y - hole.Center().y)} - half + Vec2{corner, corner};
  const Vec2 beyond{std::max(out.x, 0.0f), std::max(out.y, 0.0f)};
  return beyond.Length() + std::min(std::max(out.x, out.y), 0.0f) - corner;
}

float GuideBackdrop::DarknessAt(Vec2 at) const {
  float darkness = 1;
  for (const Rect& hole : m_holes) {
    const float part = std::clamp(DistanceTo(hole, at) / softness, 0.0f, 1.0f);
    // A smooth step from 0 at the edge to 1 at softness; with softness 30, a distance of 15 gives
    // 0.5. Multiplying keeps a point clear if it lies in one of several holes.
    darkness *= part * part * (3 - 2 * part);
  }
  return darkness;
}

// The light line lies over the dark, brightest where it begins.
engine::Color GuideBackdrop::ColorAt(Vec2 at) const {
  constexpr float kInside = 10;
  const engine::Color dark = color;
  float light = 0;
  for (const Rect& hole : m_holes) {
    const float distance = DistanceTo(hole, at);
    const float part = distance < 0 ? 1 + distance / kInside : 1 - distance / softness;
    // Squares part but keeps its sign, so that points more than kInside within the edge, or beyond
    // softness outside it, stay negative and lose against 0. A plain square would make them light
    // up again.
    light = std::max(light, glow * part * std::abs(part));
  }
  const float darkness = dark.a * DarknessAt(at) * (1 - light), alpha = light + darkness;
  // Avoids a division by zero below, and gives clear points one common colour, by which Grid finds
  // them plain.
  if (alpha <= 0) return dark.WithAlpha(0);
  // White light is laid over the dark colour; dividing by alpha gives the colour before blending.
  // Without light this is just value.
  const auto mix = [&](float value) { return (light + value * darkness) / alpha; };
  return {mix(dark.r), mix(dark.g), mix(dark.b), alpha};
}

// Lines close to each other where an edge or a corner bends; nothing between.
std::vector<float> GuideBackdrop::Cuts(float from, float to, bool isAcross) const {
  std::vector<float> cuts{from, to};
  for (const Rect& hole : m_holes) {
    const float low = (isAcross ? hole.x : hole.y) - m_around;
    const float high = (isAcross ? hole.Right() : hole.Top()) + m_around;
    for (int i = 0; i <= 2 * kSteps; ++i) {
      // Runs from softness outside the edge to radius inside it in 12 steps: with 30 and 44, a low
      // edge at 100 gets lines from 70 to 144, about 6 apart.
      const float inward = -softness + (softness + radius) * float(i) / (2 * kSteps);
      cuts.push_back(low + inward);
      cuts.push_back(high - inward);
    }
  }
  std::erase_if(cuts, [=](float cut) { return cut < from || cut > to; });
  std::sort(cuts.begin(), cuts.end());
  // Two equal lines would make cells without any width.
  cuts.erase(std::unique(cuts.begin(), cuts.end()), cuts.end());
  return cuts;
}

void GuideBackdrop::FillMesh(engine::GraphicMesh& mesh) {
  const Rect& page = Rectangle().LocalRect();
  const std::vector<float> xs = Cuts(page.x, page.Right(), true), ys = Cuts(page.y, page.Top(), false);
  Grid(xs, ys, [this](Vec2 at) { return ColorAt(at); }).Fill(mesh);
}

bool GuideBackdrop::IsHit(Vec2 local) const {
  // Uses the full rectangles, without m_around or the round corners, so a target can be tapped
  // while the hole is still closing in.
  return !areHolesOpen ||
         std::none_of(m_holes.begin(), m_holes.end(), [&](const Rect& hole) { return hole.Contains(local); });
}

}  // namespace ui
