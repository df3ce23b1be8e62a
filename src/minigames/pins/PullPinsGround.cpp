#include "minigames/pins/PullPinsGround.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"
#include "exploration/land/LandNoise.h"

namespace minigames {

using engine::Texture;
using engine::Vec2;

namespace {

// The distance from a point to a cell, or to the half of it that is earth (or air).
float DistanceTo(char cell, bool ofEarth, Vec2 at) {  // `at` from the cell's lower left corner
  const Vec2 nearest{std::clamp(at.x, 0.0f, 1.0f), std::clamp(at.y, 0.0f, 1.0f)};
  const float toCell = (at - nearest).Length();
  if (cell != '/' && cell != '\\') return (cell == '#') == ofEarth ? toCell : 9;
  const float across = cell == '/' ? at.y - at.x : at.x + at.y - 1;  // above 0: in the air
  const float toHalf = std::max(ofEarth ? across : -across, 0.0f) * std::sqrt(0.5f);
  return std::max(toCell, toHalf);
}

struct Tints {
  engine::Color earth, cave;
};
constexpr Tints kTints[] = {{{1, 1, 1}, {1, 1, 1}},
                            {{1, 0.86f, 0.86f}, {1.5f, 0.95f, 1.05f}},
                            {{0.85f, 0.97f, 1.25f}, {0.7f, 1.35f, 1}},
                            {{0.84f, 0.74f, 0.7f}, {1.3f, 1.1f, 0.85f}}};

}  // namespace

engine::Picture DepthsOf(const std::vector<std::string>& rows) {
  constexpr int kDots = 10;  // a cell
  const int height = int(rows.size()), width = int(rows.empty() ? 0 : rows[0].size());
  engine::Picture picture(width * kDots, height * kDots);
  const auto cellAt = [&](int x, int y) {  // from the top; outside there is earth
    return x < 0 || x >= width || y < 0 || y >= height ? '#' : rows[size_t(y)][size_t(x)];
  };
  for (int py = 0; py < picture.Height(); ++py) {
    for (int px = 0; px < picture.Width(); ++px) {
      const Vec2 at{(float(px) + 0.5f) / kDots, (float(py) + 0.5f) / kDots};  // from the upper left
      float toEarth = 1, toAir = 1;
      for (int y = int(at.y) - 1; y <= int(at.y) + 1; ++y) {
        for (int x = int(at.x) - 1; x <= int(at.x) + 1; ++x) {
          const Vec2 inCell{at.x - float(x), float(y) + 1 - at.y};
          toEarth = std::min(toEarth, DistanceTo(cellAt(x, y), true, inCell));
          toAir = std::min(toAir, DistanceTo(cellAt(x, y), false, inCell));
        }
      }
      const auto depth = uint8_t(std::lround(std::clamp(0.5f + toAir - toEarth, 0.0f, 1.0f) * 255));
      picture.At(px, py) = {depth, depth, depth, 255};
    }
  }
  return picture;
}

void PullPinsGround::OnCreated() {
  m_material = std::make_shared<engine::Material>("PullPinsGround");
  if (behind) {
    m_size = behind->m_size;
    m_material->SetTexture("_Ground", behind->m_material->GetTexture("_Ground"));
  } else {
    m_size = {float(rows.empty() ? 0 : rows[0].size()), float(rows.size())};
    m_material->SetTexture("_Ground", Texture::Create(DepthsOf(rows), Texture::Filter::Linear));
  }
  m_material->SetTexture("_Noise", exploration::LandNoise());
  m_material->SetVector("_Size", m_size.x, m_size.y);
  const Tints& tints = kTints[size_t(behind ? behind->kind : kind) % std::size(kTints)];
  m_material->SetVector("_Earth", tints.earth.r, tints.earth.g, tints.earth.b);
  m_material->SetVector("_Cave", tints.cave.r, tints.cave.g, tints.cave.b);
  m_material->SetNumber("_Front", behind ? 1 : 0);
}

engine::Rect PullPinsGround::Bounds() const {
  constexpr float kFar = 1000;
  return {-kFar, -kFar, 2 * kFar, 2 * kFar};
}

void PullPinsGround::Draw(engine::DrawList& list) {
  engine::Vertex corners[4];
  engine::PlaceQuad(corners, {}, list.View(), {0, 0, 1, 1}, 0xFFFFFFFF);
  for (engine::Vertex& corner : corners)
    corner.more = GetNode().ToLocal(corner.position).XY() + m_size * 0.5f;
  list.AddQuads(corners, *Texture::White(), m_material.get());
}

}  // namespace minigames
