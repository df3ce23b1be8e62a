#include "pack/PackGround.h"

#include <algorithm>
#include <cmath>

#include "exploration/land/Smooth.h"

namespace pack {
namespace {

using engine::Clamp01;
using engine::Color;
using engine::Picture;
using engine::Vec2;
using exploration::LandPlan;

uint8_t ToByte(float part) { return uint8_t(std::lround(Clamp01(part) * 255)); }

struct Ground {
  float height;  // above the sea
  float green;   // more than 0 where grass or a path lies
  float path;    // how much of that is path

  Ground(const LandPlan& plan, Vec2 at, float rough) {
    constexpr float kRough = 0.1f, kSandAround = 0.2f;
    const float sand = plan.Share('s', at), trodden = plan.Share('p', at), lawn = plan.Share('g', at);
    height = sand + trodden + lawn - 0.5f + rough * kRough;
    green = std::min(height - kSandAround, 0.5f * (std::max(lawn, trodden) - sand) - rough * kRough);
    path = Clamp01(trodden / std::max(trodden + lawn, 0.001f) + rough * kRough);
  }
};

}  // namespace

Picture GroundPicture(const LandPlan& plan, const Picture& noise) {
  constexpr int kDots = 6;                     // a unit
  constexpr float kNoise = 5.7f;               // units until it begins again
  constexpr float kBank = 1.1f;                // twice as high as the bank: there the sand is flat again
  constexpr float kLawn = 0.3f, kPath = 0.5f;  // paths run down without a step
  Picture picture(plan.Width * kDots, plan.Height * kDots);
  const auto roughness = [&](Vec2 at) {
    const auto dot = [&](float along) { return int((along - std::floor(along)) * float(noise.Width() - 1)); };
    return float(noise.At(dot(at.x / kNoise), dot(at.y / kNoise)).r) / 127.5f - 1;
  };
  std::vector<Ground> row, above;
  std::vector<float> edge(size_t(picture.Width()), kBank);  // how far above here grass ends
  for (int y = 0; y < picture.Height(); ++y, std::swap(row, above)) {
    row.clear();
    for (int x = 0; x < picture.Width(); ++x) {
      const Vec2 at = Vec2{float(x) + 0.5f, float(picture.Height() - y) - 0.5f} / kDots;
      const Ground& here = row.emplace_back(plan, at, roughness(at));
      float& far = edge[size_t(x)];
      far += 1.0f / kDots;
      if (here.green <= 0 && !above.empty() && above[size_t(x)].green > 0) {
        const Ground& last = above[size_t(x)];
        const float passed = here.green / (here.green - last.green) / kDots;
        far = std::max(passed, kBank * exploration::Smooth(Clamp01((last.path - kLawn) / (kPath - kLawn))));
      }
      const float flat = here.green > 0 ? here.path : far / kBank;
      picture.At(x, y) = {ToByte(0.5f + here.height * 0.8f), ToByte(0.5f + here.green * 2), ToByte(flat),
                          255};
    }
  }
  return picture;
}

Picture LawnPicture(const exploration::LandSource& land) {
  constexpr int kReach = 4;  // units
  constexpr float kSoftness = 3.5f;
  const LandPlan& plan = land.plan;
  Picture picture(plan.Width, plan.Height);
  for (int y = 0; y < plan.Height; ++y) {
    for (int x = 0; x < plan.Width; ++x) {
      Color sum{0, 0, 0, 0};
      for (int j = -kReach; j <= kReach; ++j) {
        for (int i = -kReach; i <= kReach; ++i) {
          const float weight = std::exp(-float(i * i + j * j) / kSoftness);
          const auto lawn = land.lawns.find(plan.AreaAt(x + i, y + j));
          const Color color = lawn == land.lawns.end() ? exploration::LandSource::Meadow : lawn->second;
          sum = {sum.r + color.r * weight, sum.g + color.g * weight, sum.b + color.b * weight,
                 sum.a + weight};
        }
      }
      picture.At(x, plan.Height - 1 - y) = {ToByte(sum.r / sum.a), ToByte(sum.g / sum.a),
                                            ToByte(sum.b / sum.a), 255};
    }
  }
  return picture;
}

}  // namespace pack
