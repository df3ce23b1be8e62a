/*
 * Samples a land plan at six dots a unit and makes from it the picture of the ground and the
 * scenery at the ends of banks. Both go through Relief, which works out each dot, and BanksOf,
 * which follows the lower edge of the grass from column to column. They build their relief
 * separately, so they need the same plan and noise, or the scenery misses the painted banks. The
 * picture of the lawn is made apart from this, with one pixel a unit.
 */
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

// Parts beyond 0 to 1 are cut off, and a half becomes 128.
uint8_t ToByte(float part) { return uint8_t(std::lround(Clamp01(part) * 255)); }

constexpr int kDots = 6;  // a unit

// The edges of grass and paths swing, also along a straight row of units.
Vec2 Swung(Vec2 at) {
  return at + Vec2{0.36f * std::sin(at.y * 1.13f + std::sin(at.x * 0.31f)) +
                       0.17f * std::sin(at.y * 2.6f + at.x * 0.6f),
                   0.3f * std::sin(at.x * 1.07f + 2 + std::sin(at.y * 0.37f)) +
                       0.15f * std::sin(at.x * 2.4f + at.y * 0.5f)};
}

struct Ground {
  float height;  // above the sea
  float green;   // more than 0 where grass or a path lies
  float path;    // how much of that is path

  Ground(const LandPlan& plan, Vec2 at, float rough) {
    constexpr float kRough = 0.1f, kSandAround = 0.2f;
    const Vec2 swung = Swung(at);
    const float trodden = plan.Share('p', swung), lawn = plan.Share('g', swung);
    // The sea is looked up at the unswung place, so only the noise moves the shore.
    height = 0.5f - plan.Share('~', at) + rough * kRough;
    // The lesser of two: how far the ground rises above the sand by the sea, and how far grass or
    // path outweighs the rest. With lawn 0.7, trodden 0.1, no sea and no roughness that is
    // min(0.3, 0.5 * (0.7 - 0.2)) = 0.25.
    green = std::min(height - kSandAround,
                     0.5f * (std::max(lawn, trodden) - (1 - trodden - lawn)) - rough * kRough);
    path = Clamp01(trodden / std::max(trodden + lawn, 0.001f) + rough * kRough);
  }
};

// A land dot by dot, from its upper left corner.
class Relief {
 public:
  Relief(const LandPlan& plan, const Picture& noise)
      : width(plan.Width * kDots), height(plan.Height * kDots) {
    constexpr float kNoise = 5.7f;  // units until it begins again
    // Only the part after the whole number counts, so the noise repeats. The width serves for rows
    // too, so the noise must be at least as high as it is wide.
    const auto dot = [&](float along) { return int((along - std::floor(along)) * float(noise.Width() - 1)); };
    m_dots.reserve(size_t(width) * size_t(height));
    for (int y = 0; y < height; ++y) {
      for (int x = 0; x < width; ++x) {
        const Vec2 at = Middle(x, y);
        // Red from 0 to 255 becomes -1 to 1.
        const float rough = float(noise.At(dot(at.x / kNoise), dot(at.y / kNoise)).r) / 127.5f - 1;
        m_dots.emplace_back(plan, at, rough);
      }
    }
  }
  const Ground& At(int x, int y) const { return m_dots[size_t(y) * size_t(width) + size_t(x)]; }
  // Row 0 is the top one, while y grows upwards: in a land 10 units high its dots lie at y = 59.5
  // / 6, about 9.92.
  Vec2 Middle(int x, int y) const { return Vec2{float(x) + 0.5f, float(height - y) - 0.5f} / kDots; }

  const int width, height;

 private:
  std::vector<Ground> m_dots;
};

// Where grass ends towards us, a bank leads down to the sand: from column `x` on, in each the first dot below the grass.
struct Bank {
  int x;
  std::vector<int> feet;
  int End() const { return x + int(feet.size()); }
};

// Paths run down without one, and so does grass where it would end at once.
std::vector<Bank> BanksOf(const Relief& relief) {
  constexpr float kPath = 0.4f;
  constexpr int kSteepest = 4, kShortest = 9;  // dots
  std::vector<Bank> banks;
  for (int x = 0; x < relief.width; ++x) {
    for (int y = 1; y < relief.height; ++y) {
      const Ground& above = relief.At(x, y - 1);
      if (relief.At(x, y).green > 0 || above.green <= 0 || above.path > kPath) continue;
      const auto goesOn = [&](const Bank& bank) {
        // A bank that already took a foot in this column ends at x + 1, so a second edge further
        // down can't join it.
        return bank.End() == x && std::abs(bank.feet.back() - y) <= kSteepest;
      };
      const auto bank = std::ranges::find_if(banks, goesOn);
      bank == banks.end() ? banks.push_back({x, {y}}) : bank->feet.push_back(y);
    }
  }
  // Only now, since every bank starts out one column long.
  std::erase_if(banks, [](const Bank& bank) { return bank.feet.size() < kShortest; });
  return banks;
}

}  // namespace

Picture GroundPicture(const LandPlan& plan, const Picture& noise) {
  constexpr float kHeight = 1.1f;  // twice as high as a bank: there the sand is flat again
  constexpr float kEnds = 0.7f;    // units in which it sinks at either end
  const Relief relief(plan, noise);
  Picture picture(relief.width, relief.height);
  for (int y = 0; y < relief.height; ++y) {
    for (int x = 0; x < relief.width; ++x) {
      const Ground& here = relief.At(x, y);
      picture.At(x, y) = {ToByte(0.5f + here.height * 0.8f), ToByte(0.5f + here.green * 2),
                          ToByte(here.green > 0 ? here.path : 1), 255};
    }
  }
  for (const Bank& bank : BanksOf(relief)) {
    for (int x = bank.x; x < bank.End(); ++x) {
      const int foot = bank.feet[size_t(x - bank.x)];
      // The first is 0 or less and the second more than 0, so the division below is never by zero.
      // With -0.1 and 0.3 the edge lies a quarter of a dot above the middle of the foot.
      const float green = relief.At(x, foot).green, above = relief.At(x, foot - 1).green;
      const float toEnd = float(std::min(x - bank.x, bank.End() - 1 - x)) / kDots;
      float far = std::max(green / (green - above) / kDots,
                           kHeight / 2 * (1 - exploration::Smooth(Clamp01(toEnd / kEnds))));
      // Stops where green begins again, as blue tells of paths there.
      for (int y = foot; y < relief.height && far < kHeight && relief.At(x, y).green <= 0; ++y) {
        picture.At(x, y).b = ToByte(far / kHeight);
        far += 1.0f / kDots;
      }
    }
  }
  return picture;
}

std::vector<exploration::LandScenery> BankEnds(const LandPlan& plan, const Picture& noise) {
  constexpr float kBelowGrass = 0.4f;
  const Relief relief(plan, noise);
  std::vector<exploration::LandScenery> ends;
  const auto add = [&](int x, int foot) {
    const Vec2 at = relief.Middle(x, foot) - Vec2{0, kBelowGrass};
    // The size is taken before this one is added, so the second, fifth and eighth are bushes.
    ends.push_back({.Sprite = ends.size() % 3 == 1 ? "fog_bank_bush" : "fog_bank_stones", .Position = at});
  };
  for (const Bank& bank : BanksOf(relief)) {
    add(bank.x, bank.feet.front());
    add(bank.End() - 1, bank.feet.back());
  }
  return ends;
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
          // A unit right beside counts about 0.75, one four units away about 0.01, so little is
          // lost by stopping at kReach.
          const float weight = std::exp(-float(i * i + j * j) / kSoftness);
          const auto lawn = land.lawns.find(plan.AreaAt(x + i, y + j));
          const Color color = lawn == land.lawns.end() ? exploration::LandSource::Meadow : lawn->second;
          // Alpha gathers the weights for the mean below. The unit itself adds 1, so it is never
          // 0.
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
