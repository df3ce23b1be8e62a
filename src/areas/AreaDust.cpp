#include "areas/AreaDust.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace areas {

using engine::Clamp01;
using engine::Vec2;

namespace {

constexpr float kDrawn = 2.1f;                           // units that a cloud is drawn wide
constexpr float kSmallest = 1.5f, kLargest = 3.4f;       // and that it is shown
constexpr float kLongestLag = 0.14f;                     // seconds
constexpr float kApart = 0.64f;                          // of its width, to the next one
constexpr engine::Color kBelow{0.97f, 0.93f, 0.91f, 1};  // the shade near the ground

// Goes a little beyond 1, and comes back.
float Swell(float way) {
  const float left = way - 1;
  return 1 + left * left * (2.6f * left + 1.6f);
}

}  // namespace

// Those further down lie in front, and the largest one over them all.
void AreaDust::Cover(Vec2 size, float speed) {
  for (const Cloud& old : m_clouds) {
    if (old.picture) old.picture->GetNode().Destroy();
  }
  m_clouds.clear();
  m_age = 0, m_speed = speed;
  const float width = std::clamp(0.8f * std::sqrt(size.x * size.y), kSmallest, kLargest);
  const auto count = [&](float length) { return std::max(1, int(std::lround(length / (width * kApart)))); };
  const int across = count(size.x), high = count(size.y);
  for (int row = 0; row < high; ++row) {
    const float narrows = 1 - 0.15f * float(high - 1 - row);  // a heap, not a wall
    for (int i = 0; i < across; ++i) {
      const float aside = (float(i) + 0.5f) / float(across) - 0.5f,
                  up = 0.5f - (float(row) + 0.5f) / float(high);
      const float lean = across > 1 && row % 2 ? 0.12f : -0.04f;
      Add({(aside + lean / float(across)) * size.x * narrows, (up + 0.03f) * size.y},
          width * (row % 2 == i % 2 ? 1.08f : 0.92f), 0.08f + 0.06f * float((row + i) % 2));
    }
  }
  if (across * high > 1) Add({0, -0.12f * size.y}, width * 1.15f, 0);
  OnFrame();
}

void AreaDust::Add(Vec2 place, float size, float lag) {
  const size_t number = m_clouds.size(), shapes = std::max<size_t>(1, clouds.size() / size_t(steps));
  auto* picture = engine::Node::Create("Cloud", &GetNode())->Add<engine::SpriteRenderer>();
  picture->sortingOrder = int(number);
  picture->color = engine::Lerp({1, 1, 1, 1}, kBelow, Clamp01(0.5f - place.y / std::max(size, kSmallest)));
  picture->flipX = number / shapes % 2 == 1;
  m_clouds.push_back({picture, place, size / kDrawn, lag, number % shapes});
}

void AreaDust::OnFrame() {
  for (size_t i = 0; i < m_clouds.size(); ++i) Show(m_clouds[i], i);
  m_age += engine::Time::Delta() * m_speed;
}

void AreaDust::Show(const Cloud& cloud, size_t number) const {
  if (!cloud.picture || clouds.empty()) return;
  engine::Node& node = cloud.picture->GetNode();
  const float grown = Clamp01((m_age - cloud.lag / 2) / covers);
  const float torn = (m_age - tears - cloud.lag) / (gone - tears - kLongestLag);
  node.SetActive(grown > 0 && torn < 1);
  const float open = Clamp01(torn), apart = 1 - (1 - open) * (1 - open);
  const size_t step = std::min(size_t(steps) - 1, torn <= 0 ? 0 : 1 + size_t(open * float(steps - 1)));
  cloud.picture->sprite = clouds[std::min(cloud.shape * size_t(steps) + step, clouds.size() - 1)];
  cloud.picture->color.a = Clamp01((1 - open) * 3);
  const float stirs = std::sin(m_age * 11 + float(number) * 2.4f);
  const Vec2 at = cloud.place * (0.55f + 0.45f * grown + 0.5f * apart) + Vec2(0, 0.3f * apart);
  node.SetLocalPosition({at.x, at.y, 0});
  node.SetLocalScale(cloud.size * Swell(grown) * (1 + 0.035f * stirs + 0.16f * apart));
  node.SetLocalRotation(engine::Quat::Turn(5 * stirs));
}

}  // namespace areas
