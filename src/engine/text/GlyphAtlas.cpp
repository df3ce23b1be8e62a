#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <unordered_map>

#include "engine/draw/Gpu.h"
#include "engine/draw/Shaders.h"
#include "engine/loop/Time.h"
#include "engine/text/DistanceField.h"

namespace engine {
namespace {

constexpr int kSide = 2048;
constexpr int kMargin = int(GlyphAtlas::Margin * kLetterPixels);

// A cell of whole pixels around a shape; (0, 0) is its origin.
struct Cell {
  int left, bottom, width, height;
};

Cell CellOf(const Font& font, uint32_t glyph) {
  const Rect box = font.Box(glyph);
  const int left = int(std::floor(box.x * kLetterPixels)) - kMargin;
  const int bottom = int(std::floor(box.y * kLetterPixels)) - kMargin;
  return {left, bottom, int(std::ceil(box.Right() * kLetterPixels)) + kMargin - left,
          int(std::ceil(box.Top() * kLetterPixels)) + kMargin - bottom};
}

// The numbers here are small and ordinary, so this needs none of the format's special cases.
uint16_t ToHalf(float value) {
  const uint32_t bits = std::bit_cast<uint32_t>(value);
  const int exponent = int(bits >> 23 & 255) - 127 + 15;
  const uint32_t sign = bits >> 16 & 0x8000;
  if (exponent <= 0) return uint16_t(sign);
  return uint16_t((sign | uint32_t(exponent) << 10 | (bits >> 13 & 1023)) + (bits >> 12 & 1));
}

class AtlasTexture : public Texture {
 public:
  AtlasTexture() : Texture(kSide, kSide, Filter::Linear) {}
  uint32_t GpuHandle() const override {
    if (m_handle && m_session == Gpu::Session()) return m_handle;
    m_session = Gpu::Session();
    m_handle = Gpu::Get().CreateTexture(kSide, kSide, 1, Gpu::Format::Distance, m_filter);
    return m_handle;
  }
};

struct State {
  AtlasTexture texture;
  std::unordered_map<uint64_t, Rect> places;  // by font and shape
  uint32_t session = 0;
  uint64_t fullSince = 0;           // the frame in which there was no more room; 0 while there is
  int x = 0, y = 0, rowHeight = 0;  // shapes are put side by side, row above row

  void Clear() {
    places.clear();
    x = y = rowHeight = 0;
    fullSince = 0;
  }
};

State& All() {
  static State& state = *new State;
  return state;
}

}  // namespace

Rect GlyphAtlas::Place(const Font& font, uint32_t glyph) {
  const Cell cell = CellOf(font, glyph);
  const float unit = 1.0f / kLetterPixels;
  return {float(cell.left) * unit, float(cell.bottom) * unit, float(cell.width) * unit,
          float(cell.height) * unit};
}

const Texture& GlyphAtlas::Picture() { return All().texture; }

Rect GlyphAtlas::Uv(const Font& font, uint32_t glyph) {
  State& s = All();
  if (!Gpu::Session()) return {};
  if (s.session != Gpu::Session()) {
    s.session = Gpu::Session();
    s.Clear();
  }
  // What this frame has drawn already must stay. The next one starts afresh, and what is still in use comes
  // back by itself.
  if (s.fullSince && s.fullSince != Time::Frame() + 1) s.Clear();
  const uint64_t key = uint64_t(font.Id()) << 32 | glyph;
  auto known = s.places.find(key);
  if (known != s.places.end()) return known->second;

  const Cell cell = CellOf(font, glyph);
  if (cell.width > kSide || cell.height > kSide) return {};
  if (s.x + cell.width > kSide) s.x = 0, s.y += s.rowHeight, s.rowHeight = 0;
  if (s.y + cell.height > kSide) {
    if (!s.fullSince) s.fullSince = Time::Frame() + 1;
    return {};
  }

  std::vector<Font::Line> lines = font.Outline(glyph, kLetterPixels);
  for (Font::Line& line : lines) {
    const Vec2 shift{float(-cell.left), float(-cell.bottom)};
    line.from += shift, line.to += shift;
  }
  const std::vector<float> distances = DistanceField(lines, cell.width, cell.height);
  std::vector<uint16_t> pixels(distances.size());
  std::transform(distances.begin(), distances.end(), pixels.begin(), [](float distance) {
    return ToHalf(std::clamp(distance / kLetterPixels, -2 * GlyphAtlas::Margin, 2 * GlyphAtlas::Margin));
  });
  Gpu::Get().UpdateTexture(s.texture.GpuHandle(), 0, {s.x, s.y, cell.width, cell.height},
                           Gpu::Format::Distance, pixels.data());
  const float unit = 1.0f / kSide;
  const Rect uv{float(s.x) * unit, float(s.y) * unit, float(cell.width) * unit, float(cell.height) * unit};
  s.x += cell.width;
  s.rowHeight = std::max(s.rowHeight, cell.height);
  return s.places[key] = uv;
}

}  // namespace engine
