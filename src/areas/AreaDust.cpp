#include "areas/AreaDust.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace areas {

using engine::Clamp01;
using engine::Rect;
using engine::Vec2;

namespace {

constexpr float kDrawn = 3.1f;                         // units that a cloud is drawn wide
constexpr float kWidths[] = {4.6f, 3.6f, 2.8f, 2.1f};  // and that it is shown
constexpr Vec2 kHides{0.41f, 0.27f};  // of its width: how far from its middle nothing shines through
constexpr float kLongestLag = 0.2f;   // seconds
constexpr float kCell = 0.4f;
constexpr int kLeastCells = 2, kMostClouds = 16;  // what is smaller lies at the rim of a cloud

struct Place {
  Vec2 middle;
  float width = 0;
};

// Which cells of a page have something to hide.
class Cells {
 public:
  explicit Cells(const std::vector<Rect>& things) {
    Rect all;
    for (const Rect& thing : things) all = engine::Around(all, thing);
    m_start = all.Min();
    m_columns = int(std::ceil(all.width / kCell)), m_rows = int(std::ceil(all.height / kCell));
    m_isOpen.resize(size_t(m_columns) * size_t(m_rows));
    for (int i = 0; i < int(m_isOpen.size()); ++i) {
      const Vec2 at = Middle(i);
      m_isOpen[size_t(i)] =
          std::ranges::any_of(things, [at](const Rect& thing) { return thing.Contains(at); });
    }
    m_isFilled = m_isOpen;
    m_filled = m_open = AddedUp(m_isOpen);
  }

  // Where a cloud hides most, and lies least over what may be seen. Its width is 0 when fewer cells are left.
  Place HideMost(int leastCells) {
    Place best;
    int most = 0;
    const auto tryAt = [&](const Place& cloud) {
      int hidden = 0, beside = 0;
      ForEachRowBelow(cloud, [&](int row, int from, int to) {
        hidden += Count(m_open, row, from, to);
        beside += to - from - Count(m_filled, row, from, to);
      });
      const int worth = hidden - beside;
      if (hidden < leastCells || (best.width > 0 && worth <= most)) return;
      most = worth;
      best = cloud;
    };
    for (float width : kWidths) {
      for (int i = 0; i < int(m_isFilled.size()); ++i) {
        if (!m_isFilled[size_t(i)]) continue;
        tryAt({Middle(i), width});
        tryAt({Middle(i) + Vec2{kCell, kCell} / 2, width});
      }
    }
    if (best.width == 0) return best;
    ForEachRowBelow(best, [&](int row, int from, int to) {
      if (row < 0 || row >= m_rows) return;
      for (int column = std::max(from, 0); column < std::min(to, m_columns); ++column)
        m_isOpen[size_t(row * m_columns + column)] = false;
    });
    m_open = AddedUp(m_isOpen);
    return best;
  }

 private:
  Vec2 Middle(int cell) const {
    return m_start + Vec2(float(cell % m_columns) + 0.5f, float(cell / m_columns) + 0.5f) * kCell;
  }
  template <class Do>
  void ForEachRowBelow(const Place& cloud, Do&& each) const {
    const Vec2 reach = kHides * cloud.width / kCell,
               middle = (cloud.middle - m_start) / kCell - Vec2{0.5f, 0.5f};
    for (int row = int(std::ceil(middle.y - reach.y)); float(row) <= middle.y + reach.y; ++row) {
      const float up = (float(row) - middle.y) / reach.y,
                  aside = reach.x * std::sqrt(std::max(1 - up * up, 0.0f));
      each(row, int(std::ceil(middle.x - aside)), int(std::floor(middle.x + aside)) + 1);
    }
  }

  // Row by row, how many there are before each column: so a row of a cloud is counted at once.
  std::vector<int> AddedUp(const std::vector<char>& cells) const {
    std::vector<int> sums;
    for (int row = 0; row < m_rows; ++row) {
      sums.push_back(0);
      for (int column = 0; column < m_columns; ++column)
        sums.push_back(sums.back() + cells[size_t(row * m_columns + column)]);
    }
    return sums;
  }
  int Count(const std::vector<int>& sums, int row, int from, int to) const {
    if (row < 0 || row >= m_rows) return 0;
    const int* first = &sums[size_t(row * (m_columns + 1))];
    return first[std::clamp(to, 0, m_columns)] - first[std::clamp(from, 0, m_columns)];
  }

  Vec2 m_start;
  int m_columns = 0, m_rows = 0;
  std::vector<char> m_isFilled, m_isOpen;  // that has something to hide, and no cloud yet
  std::vector<int> m_filled, m_open;       // added up
};

// Goes a little beyond 1, and comes back.
float Swell(float way) {
  const float left = way - 1;
  return 1 + left * left * (2.6f * left + 1.6f);
}

}  // namespace

void AreaDust::Cover(const std::vector<Rect>& things, float speed) {
  for (const Cloud& old : m_clouds) {
    if (old.picture) old.picture->GetNode().Destroy();
  }
  m_clouds.clear();
  m_age = 0, m_speed = speed;
  Cells cells(things);
  std::vector<Place> places;
  for (Place place = cells.HideMost(1); place.width > 0 && places.size() < kMostClouds;
       place = cells.HideMost(kLeastCells))
    places.push_back(place);
  std::ranges::sort(places, std::greater(), [](const Place& place) { return place.middle.y; });
  m_middle = {};
  for (const Place& place : places) m_middle = m_middle + place.middle / float(places.size());
  float farthest = 1;
  for (const Place& place : places) {
    Add(place.middle, place.width);  // those further down lie in front
    farthest = std::max(farthest, (place.middle - m_middle).Length());
  }
  for (Cloud& cloud : m_clouds) cloud.lag = kLongestLag * (cloud.place - m_middle).Length() / farthest;
  OnFrame();
}

void AreaDust::Add(Vec2 place, float width) {
  const size_t number = m_clouds.size(), shapes = std::max<size_t>(1, clouds.size() / size_t(steps));
  auto* picture = engine::Node::Create("Cloud", &GetNode())->Add<engine::SpriteRenderer>();
  picture->sortingOrder = int(number);
  picture->flipX = number / shapes % 2 == 1;
  m_clouds.push_back({picture, place, width / kDrawn, 0, number % shapes});
}

void AreaDust::OnFrame() {
  for (size_t i = 0; i < m_clouds.size(); ++i) Show(m_clouds[i], i);
  m_age += engine::Time::Delta() * m_speed;
}

void AreaDust::Show(const Cloud& cloud, size_t number) const {
  if (!cloud.picture || clouds.empty()) return;
  engine::Node& node = cloud.picture->GetNode();
  const float grown = Clamp01((m_age - cloud.lag / 4) / covers);
  const float torn = (m_age - tears - cloud.lag) / (gone - tears - kLongestLag);
  node.SetActive(grown > 0 && torn < 1);
  const float open = Clamp01(torn), apart = 1 - (1 - open) * (1 - open);
  const size_t step = torn <= 0 ? 0 : std::min(size_t(steps) - 1, 1 + size_t(open * float(steps - 1)));
  cloud.picture->sprite = clouds[std::min(cloud.shape * size_t(steps) + step, clouds.size() - 1)];
  cloud.picture->color.a = Clamp01((1 - open) * 3);
  const float stirs = std::sin(m_age * 11 + float(number) * 2.4f);
  const Vec2 at =
      m_middle + (cloud.place - m_middle) * (0.6f + 0.4f * grown + 0.12f * apart) + Vec2(0, 0.3f * apart);
  node.SetLocalPosition({at.x, at.y, 0});
  node.SetLocalScale(cloud.size * Swell(grown) * (1 + 0.03f * stirs + 0.2f * apart));
  node.SetLocalRotation(engine::Quat::Turn(3 * stirs));
}

}  // namespace areas
