#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <unordered_map>
#include <unordered_set>

#include "engine/draw/Gpu.h"
#include "engine/draw/Shaders.h"
#include "engine/draw/Sheets.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Language.h"

namespace engine {
namespace {

constexpr int kWidth = 2048, kLeastHeight = 2048, kMostHeight = 4096;
constexpr int kMargin = int(GlyphAtlas::Margin * kLetterPixels);
constexpr int kMostAtOnce = 4;  // new shapes for which a frame waits while the game is played

// All of their letters would have to be made again when the texture grows.
bool HasManySigns(const Language& language) {
  return language.tag.starts_with("ja") || language.tag.starts_with("ko") || language.tag.starts_with("zh");
}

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

std::vector<Font::Line> OutlineIn(const Cell& cell, const Font& font, uint32_t glyph) {
  std::vector<Font::Line> lines = font.Outline(glyph, kLetterPixels);
  for (Font::Line& line : lines) {
    const Vec2 shift{float(-cell.left), float(-cell.bottom)};
    line.from += shift, line.to += shift;
  }
  return lines;
}

// The numbers here are small and ordinary, so this needs none of the format's special cases.
uint16_t ToHalf(float value) {
  const uint32_t bits = std::bit_cast<uint32_t>(value);
  const int exponent = int(bits >> 23 & 255) - 127 + 15;
  const uint32_t sign = bits >> 16 & 0x8000;
  if (exponent <= 0) return uint16_t(sign);
  return uint16_t((sign | uint32_t(exponent) << 10 | (bits >> 13 & 1023)) + (bits >> 12 & 1));
}

std::vector<uint16_t> Paint(const Cell& cell, const std::vector<Font::Line>& lines) {
  const std::vector<float> distances = DistanceField(lines, cell.width, cell.height);
  std::vector<uint16_t> pixels(distances.size());
  std::transform(distances.begin(), distances.end(), pixels.begin(), [](float distance) {
    return ToHalf(std::clamp(distance / kLetterPixels, -2 * GlyphAtlas::Margin, 2 * GlyphAtlas::Margin));
  });
  return pixels;
}

class AtlasTexture : public Texture {
 public:
  AtlasTexture() : Texture(kWidth, kLeastHeight, Filter::Linear) {}
  void Grow() {
    FreeHandle();
    m_handle = 0;
    m_height = kMostHeight;
  }
  uint32_t GpuHandle() const override {
    if (m_handle && m_session == Gpu::Session()) return m_handle;
    m_session = Gpu::Session();
    m_handle = Gpu::Get().CreateTexture(m_width, m_height, 1, Gpu::Format::Distance, m_filter);
    return m_handle;
  }
};

// Shapes are put side by side, row above row. Once there is no room for another row, the one that was seen longest ago
// makes room.
struct Row {
  int y = 0, height = 0, x = 0;  // x: where the next one goes
  uint64_t seenIn = 0;           // the frame in which one of them was seen last
};

struct State {
  AtlasTexture texture;
  struct Known {
    Rect uv;
    size_t row = 0;
  };
  std::unordered_map<uint64_t, Known> places;  // by font and shape
  std::unordered_set<uint64_t> ordered;        // and on their way
  std::unordered_set<uint64_t> wereInSight;    // as the texture was emptied
  uint32_t session = 0;
  std::vector<Row> rows;
  size_t row = 0;                         // that is being filled
  uint64_t drawnIn = 0, drawnBefore = 0;  // the last two frames that had letters
  uint64_t fullSince = 0;                 // a frame; 0 while there is room
  uint64_t madeIn = 0;                    // the last frame that has waited for new ones,
  int madeAtOnce = 0;                     // and for how many
  int orders = 0;                         // that live
  bool isMissing = false;                 // something that they have asked for

  // What lies behind a window is painted now and then.
  bool IsInSight(const Row& each) const {
    constexpr uint64_t kNowAndThen = 30;  // frames
    return each.seenIn + kNowAndThen >= drawnBefore;
  }
  void Clear() {
    wereInSight.clear();
    for (const auto& [key, known] : places) {
      if (IsInSight(rows[known.row])) wereInSight.insert(key);
    }
    places.clear();
    rows.clear();
    fullSince = 0;
  }
  bool IsWorthWaitingFor(uint64_t key);
  Rect Put(uint64_t key, const Cell& cell, const std::vector<uint16_t>& pixels);
  bool HasRoomFor(const Cell& cell);  // in the row that is being filled then
  bool EmptyARowFor(const Cell& cell);
};

bool State::HasRoomFor(const Cell& cell) {
  if (cell.width > kWidth || cell.height > kLeastHeight) return false;
  const int top = rows.empty() ? 0 : rows.back().y + rows.back().height;
  if (!rows.empty() && rows[row].x + cell.width <= kWidth) {
    Row& open = rows[row];
    if (cell.height <= open.height) return true;
    if (row + 1 == rows.size() && open.y + cell.height <= texture.Height())
      return open.height = cell.height, true;
  }
  if (top + cell.height <= texture.Height()) {
    row = rows.size();
    rows.push_back({.y = top, .height = cell.height});
    return true;
  }
  if (texture.Height() == kMostHeight && EmptyARowFor(cell)) return true;
  if (!fullSince) fullSince = Time::Frame() + 1;
  return false;
}

bool State::EmptyARowFor(const Cell& cell) {
  size_t oldest = rows.size();
  for (size_t i = 0; i < rows.size(); ++i) {
    const bool fits = rows[i].height >= cell.height && !IsInSight(rows[i]);
    if (fits && (oldest == rows.size() || rows[i].seenIn < rows[oldest].seenIn)) oldest = i;
  }
  if (oldest == rows.size()) return false;
  std::erase_if(places, [oldest](const auto& each) { return each.second.row == oldest; });
  rows[row = oldest].x = 0;
  return true;
}

// What has just been seen, and a few more. The others are seen some frames later.
bool State::IsWorthWaitingFor(uint64_t key) {
  if (!DoSheetsComeLater() || wereInSight.contains(key)) return true;
  if (ordered.contains(key)) return false;
  if (std::exchange(madeIn, Time::Frame()) != Time::Frame()) madeAtOnce = 0;
  return ++madeAtOnce <= kMostAtOnce;
}

Rect State::Put(uint64_t key, const Cell& cell, const std::vector<uint16_t>& pixels) {
  Row& open = rows[row];
  Gpu::Get().UpdateTexture(texture.GpuHandle(), 0, {open.x, open.y, cell.width, cell.height},
                           Gpu::Format::Distance, pixels.data());
  const float across = 1.0f / kWidth, up = 1.0f / float(texture.Height());
  const Rect uv{float(open.x) * across, float(open.y) * up, float(cell.width) * across,
                float(cell.height) * up};
  open.x += cell.width;
  open.seenIn = Time::Frame();
  places[key] = {uv, row};
  return uv;
}

State& All() {
  static State& state = *new State;
  return state;
}

void MakeBesideTheGame(uint64_t key, const Cell& cell, std::vector<Font::Line> lines) {
  if (!All().ordered.insert(key).second) return;
  RunOnPool([key, cell, lines = std::move(lines), session = All().session] {
    RunOnMain([key, cell, session, pixels = Paint(cell, lines)] {
      State& s = All();
      s.ordered.erase(key);
      if (session == Gpu::Session() && !s.places.contains(key) && s.HasRoomFor(cell))
        s.Put(key, cell, pixels);
    });
  });
}

}  // namespace

GlyphAtlas::Order::Order() {
  if (All().orders++ == 0) All().isMissing = false;
}
GlyphAtlas::Order::~Order() { --All().orders; }
bool GlyphAtlas::Order::IsHere() const { return !All().isMissing; }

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
    if (HasManySigns(CurrentLanguage)) s.texture.Grow();
    s.Clear();
  }
  if (s.drawnIn != Time::Frame()) s.drawnBefore = std::exchange(s.drawnIn, Time::Frame());
  // What this frame has drawn already must stay. The next one starts afresh, if it can with more room, and what is still
  // in use comes back by itself.
  if (s.fullSince && s.fullSince != Time::Frame() + 1) {
    if (s.texture.Height() < kMostHeight) s.texture.Grow();
    s.Clear();
  }
  const uint64_t key = uint64_t(font.Id()) << 32 | glyph;
  if (auto known = s.places.find(key); known != s.places.end()) {
    s.rows[known->second.row].seenIn = Time::Frame();
    return known->second.uv;
  }

  const bool isWorthIt = !s.orders && s.IsWorthWaitingFor(key);
  if (!isWorthIt) s.isMissing = true;
  if (!isWorthIt && s.ordered.contains(key)) return {};  // the font takes long to tell its shape
  const Cell cell = CellOf(font, glyph);
  if (!isWorthIt) {
    MakeBesideTheGame(key, cell, OutlineIn(cell, font, glyph));
    return {};
  }
  if (!s.HasRoomFor(cell)) return {};
  return s.Put(key, cell, Paint(cell, OutlineIn(cell, font, glyph)));
}

}  // namespace engine
