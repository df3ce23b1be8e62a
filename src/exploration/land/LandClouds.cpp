/*
 * Covers the land and a wide border with puffs. Show scatters them once; Refresh chooses those
 * that the mask still leaves closed. When nothing is opening, a task on the pool then cuts away
 * what lies hidden behind nearer puffs and finds the gaps between them. Draw only reads m_shown,
 * which holds either the uncut choice or the cut one. The order of the puffs from top to bottom
 * matters to both the cutting and the drawing.
 */
#include "exploration/land/LandClouds.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <random>
#include <ranges>

#include "engine/draw/DrawList.h"

namespace exploration {

using engine::Rect;
using engine::Vec2;

namespace {

constexpr float kBeyond = 16;  // units around the land: as far as the camera ever sees
constexpr float kStep = 0.5f;
// Draw widens its search by this much, so no puff may have a larger radius.
constexpr float kLargest = 1.55f;
constexpr float kLargeOnes = 0.16f;  // of all places
constexpr float kSolid = 0.86f;      // of a puff's radius: nothing shines through
constexpr float kStirs = 0.05f;      // as soon as the mask is so far open at its middle
constexpr float kGapCloses = 0.2f;   // by then nothing is left between the puffs

// The areas around a place, its own first.
std::vector<int> AreasAround(const LandPlan& plan, Vec2 at) {
  // Nine samples, 0.8 units apart, with each area listed once. More than one entry means that a
  // border is near.
  std::vector<int> areas{plan.AreaAt(at)};
  for (int y = -1; y <= 1; ++y) {
    for (int x = -1; x <= 1; ++x) {
      const int area = plan.AreaAt(at + Vec2{float(x), float(y)} * 0.8f);
      if (std::ranges::find(areas, area) == areas.end()) areas.push_back(area);
    }
  }
  return areas;
}

// How high in its heap a place lies, from 0 at the foot to 1. Heaps stand side by side, one row behind another.
float HeightInHeap(Vec2 at) {
  constexpr float kWide = 7, kHigh = 4.6f, kRound = 2.2f;
  const auto row = [&](float number) {  // up to where it reaches there
    // Each row is shifted against the one below, so that their tops don't stand in columns.
    const float turn = at.x / kWide + number * 0.41f;
    return (number + 1) * kHigh + kRound * std::abs(std::sin(std::numbers::pi_v<float> * turn));
  };
  // Starts at a row that surely doesn't rise above the place and climbs to the first that reaches
  // it. At (0, 10) it starts with row 0, which reaches 4.6; row 1 reaches about 11.3, so the
  // height is 5.4 / 6.7, or 0.8. Rows are at least 2.4 apart, so the division below is sound.
  float number = std::floor((at.y - kRound) / kHigh) - 1;
  while (row(number) < at.y) ++number;
  const float below = row(number - 1);
  return std::clamp((at.y - below) / (row(number) - below), 0.0f, 1.0f);
}

// Which small squares of the sky lie under puffs. Those in front come first.
class CoveredSky {
 public:
  explicit CoveredSky(const Rect& place)
      : m_low(place.Min()),
        m_width(size_t(place.width * kDots)),
        m_height(size_t(place.height * kDots)),
        m_covered(m_width * m_height) {}

  // Calls back with each strip of a puff that is still in sight.
  template <class Show>
  void Add(Vec2 middle, float radius, Show show) {
    const Vec2 at = (middle - m_low) * kDots;
    const float reach = radius * kDots, solid = reach * kSolid;
    const size_t top = Inside(at.y + reach + 1, m_height);
    // Goes through the puff in strips one small square high. A strip runs from the first uncovered
    // square to the last, and covered ones between them stay in it.
    for (size_t y = Inside(at.y - reach, m_height); y < top; ++y) {
      const float below = at.y - float(y), above = 1 - below;  // to the strip's edges
      // The disc's widest part within the strip, so that nothing visible is cut off.
      const float half = HalfWidth(reach, std::max({-below, -above, 0.0f}));
      const auto row = m_covered.begin() + ptrdiff_t(y * m_width);
      const auto start = row + ptrdiff_t(Inside(at.x - half, m_width));
      const auto end = row + ptrdiff_t(Inside(at.x + half + 1, m_width));
      const auto first = std::find(start, end, false);
      if (first == end) continue;
      const auto last = std::find(std::reverse_iterator(end), std::reverse_iterator(first), false).base();
      const Vec2 low = m_low + Vec2{float(first - row), float(y)} / kDots;
      show({low.x, low.y, float(last - first) / kDots, 1.0f / kDots});
      // Here the narrowest part counts, as a square may only be marked when the solid disc covers
      // it wholly. For a radius of 1 the solid part is 4.3 squares; in a strip from 0 to 1 above
      // the middle, whole is 4.18, and with the middle at 20 squares 16 to 23 are marked.
      const float whole = HalfWidth(solid, std::max(std::abs(below), std::abs(above)));
      const size_t from = Inside(at.x - whole + 1, m_width), to = Inside(at.x + whole, m_width);
      if (from < to) std::fill(row + ptrdiff_t(from), row + ptrdiff_t(to), true);
    }
  }

  bool IsCovered(Vec2 corner) const {  // the whole unit there
    // Nothing is checked here: the whole unit has to lie within the place given to the
    // constructor.
    const Vec2 at = (corner - m_low) * kDots;
    for (size_t y = 0; y < kDots; ++y) {
      const auto start = m_covered.begin() + ptrdiff_t((size_t(at.y) + y) * m_width + size_t(at.x));
      if (std::find(start, start + kDots, false) != start + kDots) return false;
    }
    return true;
  }

 private:
  static constexpr int kDots = 5;                       // a unit
  static float HalfWidth(float radius, float height) {  // so far from the middle of a disc
    return radius > height ? std::sqrt(radius * radius - height * height) : 0;
  }
  static size_t Inside(float at, size_t end) { return size_t(std::clamp(at, 0.0f, float(end))); }
  Vec2 m_low;
  size_t m_width, m_height;
  std::vector<char> m_covered;
};

}  // namespace

void LandClouds::Show(int mapId, const MapCloudMask& mask) {
  const LandPlan& plan = LandPlan::Of(mapId);
  if (plan.IsEmpty()) return;
  // Only the address is kept, so the mask has to live as long as it is used here.
  m_mask = &mask;
  m_material = std::make_shared<engine::Material>("FogPuff");
  m_base = std::make_shared<engine::Material>("FogCloudBase");
  mask.Describe(*m_base);
  m_place = {-kBeyond, -kBeyond, float(plan.Width) + 2 * kBeyond, float(plan.Height) + 2 * kBeyond};
  // The fixed seed gives a map the same clouds each time.
  std::minstd_rand random(7);
  std::uniform_real_distribution<float> any;
  for (float y = float(plan.Height) + kBeyond; y > -kBeyond; y -= kStep) {
    for (float x = -kBeyond; x < float(plan.Width) + kBeyond; x += kStep) {
      const Vec2 at{x + any(random) * kStep, y + any(random) * kStep};
      // All numbers are drawn before a place can be skipped, so skipping one doesn't shift those
      // that follow.
      const float size = any(random), chance = any(random), drift = any(random), height = HeightInHeap(at);
      const bool isOutside =
          at.x < -1 || at.y < -1 || at.x > float(plan.Width) + 1 || at.y > float(plan.Height) + 1;
      std::vector<int> areas = isOutside ? std::vector<int>{} : AreasAround(plan, at);
      const bool isLarge = chance < kLargeOnes;
      // Small puffs stand only near borders between areas. Large ones may stand anywhere and keep
      // an empty list, which Refresh takes as belonging to no border.
      if (!isLarge && areas.size() < 2) continue;
      m_puffs.push_back({at, isLarge ? 1.05f + (kLargest - 1.05f) * size : 0.55f + 0.45f * size, drift,
                         height, mask.ToMask(at), isLarge ? std::vector<int>{} : std::move(areas)});
    }
  }
  // Puffs further down are drawn later and so lie in front. Draw's binary search needs this order
  // too.
  std::ranges::stable_sort(m_puffs, std::greater(), [](const Puff& puff) { return puff.middle.y; });
  Refresh();
}

void LandClouds::Refresh() {
  if (!m_mask) return;
  const bool isOpening = m_mask->IsOpening();
  // A puff whose middle is 0.6 open stays while an area opens, and is gone once the mask rests.
  const float gone = isOpening ? 0.9f : 0.5f;  // none stays half seen
  const auto isOpen = [this](int area) { return m_mask->IsAreaOpen(area); };
  // Until the pool has answered, the whole place counts as one gap, so the base lies under
  // everything.
  m_shown = {{}, {m_place}, {m_place}};
  for (const Puff& puff : m_puffs) {
    // A border between closed areas isn't to be seen, so its small puffs are left out.
    if (!puff.edgeOf.empty() && std::ranges::none_of(puff.edgeOf, isOpen)) continue;
    const float open = m_mask->SampleDissolveAtWorldPos(puff.middle);
    if (open < gone) m_shown.puffs.push_back({&puff, puff.Place(), open < kStirs});
  }
  ++m_changes;
  if (!isOpening) LeaveOutWhatIsCovered(Alive()).Start();
}

// It takes some hundredths of a second; nobody sees a difference.
engine::Task<> LandClouds::LeaveOutWhatIsCovered(engine::CancelToken) {
  const int changes = m_changes;
  // Works on copies, since Refresh may replace m_shown in the meantime.
  const auto leaveOut = [place = m_place, all = m_shown.puffs] {
    CoveredSky sky(place);
    Shown left;
    for (const Part& puff : all | std::views::reverse) {
      const auto show = [&](const Rect& part) { left.puffs.push_back({puff.of, part}); };
      // A puff that has begun to open is shown whole and hides nothing behind it.
      if (puff.isAtRest) {
        sky.Add(puff.place.Center(), puff.place.width / 2, show);
      } else {
        show(puff.place);
      }
    }
    // Back to the order for drawing. Strips of one puff share its middle, so the list stays
    // sorted.
    std::ranges::reverse(left.puffs);
    for (float y = place.y; y < place.Top(); ++y) {
      for (float x = place.x; x < place.Right(); ++x) {
        if (sky.IsCovered({x, y})) continue;
        left.gaps.push_back({x, y, 1, 1});
        // Neighbours in a row are joined: units at 3, 4 and 5 become one piece of width 3. A new
        // piece starts with width 0 and grows below.
        if (left.ground.empty() || left.ground.back().y != y || left.ground.back().Right() != x)
          left.ground.push_back({x, y, 0, 1});
        ++left.ground.back().width;
      }
    }
    return left;
  };
  Shown left = co_await engine::OnPool(leaveOut);
  // Another Refresh has run during the wait, so this result belongs to an older choice.
  if (changes != m_changes || !m_mask) co_return;
  std::erase_if(left.gaps, [this](const Rect& gap) { return IsOpenAround(gap.Min()); });
  m_shown = std::move(left);
}

bool LandClouds::IsOpenAround(Vec2 corner) const {
  return std::ranges::all_of(std::array{Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}, [&](Vec2 to) {
    return m_mask->SampleDissolveAtWorldPos(corner + to) > kGapCloses;
  });
}

Rect LandClouds::Bounds() const {
  constexpr float kFar = 1000;
  return {-kFar, -kFar, 2 * kFar, 2 * kFar};
}

void LandClouds::Draw(engine::DrawList& list) {
  if (!m_base) return;
  // The base goes first and the puffs over it. Both use m_corners in turn, which is emptied in
  // between.
  const Rect& view = list.View();
  const auto isInView = [&](const Rect& place) {
    return place.x < view.Right() && place.Right() > view.x && place.y < view.Top() && place.Top() > view.y;
  };
  const auto add = [this](const Rect& place, const Rect& uv, uint32_t color) {
    m_corners.resize(m_corners.size() + 4);
    engine::PlaceQuad(&m_corners[m_corners.size() - 4], {}, place, uv, color);
    return std::span(m_corners).last<4>();
  };
  m_corners.clear();
  for (const Rect& gap : m_shown.gaps) {
    if (!isInView(gap)) continue;
    for (engine::Vertex& corner : add(Common(gap, view), {}, 0xFFFFFFFF)) corner.more = corner.position.XY();
  }
  list.AddQuads(m_corners, *engine::Texture::White(), m_base.get());
  m_corners.clear();
  const std::vector<Part>& puffs = m_shown.puffs;
  // The list falls in y, so this finds the first puff low enough to reach into the view. For a
  // view from 10 to 20, middles from 21.55 down to 8.45 are looked at.
  const auto first = std::ranges::lower_bound(puffs, view.Top() + kLargest, std::greater(),
                                              [](const Part& part) { return part.of->middle.y; });
  for (auto each = first; each != puffs.end() && each->of->middle.y > view.y - kLargest; ++each) {
    if (!isInView(each->place)) continue;
    const Rect whole = each->of->Place();
    // Which part of the whole puff the strip shows: one that starts 1 unit into a puff 2 wide
    // starts at 0.5.
    const Vec2 from = (each->place.Min() - whole.Min()) / whole.width,
               size = each->place.Size() / whole.width;
    // Not a colour to be seen: it carries the puff's drift and light to the material.
    const uint32_t drift = engine::Color{each->of->drift, each->of->light, 1, 1}.Packed();
    for (engine::Vertex& corner : add(each->place, {from.x, from.y, size.x, size.y}, drift))
      corner.more = each->of->inMask;
  }
  list.AddQuads(m_corners, *engine::Texture::White(), m_material.get());
}

}  // namespace exploration
