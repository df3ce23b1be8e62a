/*
 * Redraws an icon in flat tones with ink where its colours meet. WithInkLines takes the alpha out
 * of the colours, flattens them twice, measures the edges and blurs these into lines. It then
 * mixes toned colour with kInk and gives each pixel its old alpha back, so the outline stays as
 * soft as it was.
 */
#include "paint/InkLines.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Math.h"
#include "paint/Layer.h"

namespace pack {
namespace {

float Brightness(const Pixel& p) { return 0.3f * p.r + 0.59f * p.g + 0.11f * p.b; }

float Rise(float value, float from, float to) {
  // Runs from 0 at "from" to 1 at "to" with soft ends, and is 0.5 halfway. The two must differ, or
  // this divides by zero.
  const float t = engine::Clamp01((value - from) / (to - from));
  return t * t * (3 - 2 * t);
}

float Difference(const Pixel& a, const Pixel& b) {
  // Squared and without alpha; Edge takes the root itself.
  const float r = a.r - b.r, g = a.g - b.g, blue = a.b - b.b;
  return r * r + g * g + blue * blue;
}

// The colour of each pixel as it is without its edge, which is half clear; nothing where nothing is.
Canvas Solid(const Canvas& icon) {
  Canvas solid = icon;
  // What is left has alpha 1 or 0, so the steps after this only need to ask whether it is above 0.
  for (Pixel& p : solid.pixels) p = p.a > 0.05f ? p * (1 / p.a) : Pixel{};
  return solid;
}

// Soft shades become flat, and edges stay.
Canvas Flattened(const Canvas& from, int reach) {
  constexpr float kAlike = 0.013f;
  Canvas result = from;
  for (int y = 0; y < from.height; ++y) {
    for (int x = 0; x < from.width; ++x) {
      const Pixel& own = from.At(x, y);
      if (own.a <= 0) continue;
      Pixel sum;
      float weights = 0;
      for (int ny = std::max(0, y - reach); ny <= std::min(from.height - 1, y + reach); ++ny) {
        for (int nx = std::max(0, x - reach); nx <= std::min(from.width - 1, x + reach); ++nx) {
          const Pixel& other = from.At(nx, ny);
          if (other.a <= 0) continue;
          // Likeness decides the weight, not distance. A step of 0.1 in one channel still counts
          // 0.46, one of 0.3 about 0.001, so colours don't run across an edge.
          const float weight = std::exp(-Difference(own, other) / kAlike);
          sum = sum + other * weight;
          weights += weight;
        }
      }
      // The pixel's own weight is 1, so the sum can't be 0.
      result.At(x, y) = sum * (1 / weights);
    }
  }
  return result;
}

// How sharply the colours change there.
float Edge(const Canvas& flat, int x, int y) {
  float change = 0;
  for (auto [dx, dy] : {std::pair{1, 0}, {0, 1}, {1, 1}, {1, -1}}) {
    const int ax = x - dx, ay = y - dy, bx = x + dx, by = y + dy;
    if (ax < 0 || ay < 0 || by < 0 || bx >= flat.width || ay >= flat.height || by >= flat.height) continue;
    const Pixel &a = flat.At(ax, ay), &b = flat.At(bx, by);
    // A pair with one side empty is left out, so the icon's outline gets no ink from here.
    if (a.a <= 0 || b.a <= 0) continue;
    // A light that shines on something is no part of it.
    const float white = std::max(std::min({a.r, a.g, a.b}), std::min({b.r, b.g, b.b}));
    // Beside near white, three quarters of the change are dropped: 0.4 becomes 0.1, which is just
    // where WithInkLines still sees nothing.
    change = std::max(change, std::sqrt(Difference(a, b)) * (1 - 0.75f * Rise(white, 0.86f, 0.97f)));
  }
  return change;
}

// Light, middle and shade, with clearer colours.
Pixel Toned(Pixel p) {
  constexpr float kTones = 5, kClearer = 1.22f;
  const float light = Brightness(p), step = light * kTones, down = std::floor(step);
  // Pulls brightness most of the way to one of the steps. At 0.46 the step is 2.3, its tone 0.4,
  // and the result 0.418.
  const float toned = (down + Rise(step - down, 0.35f, 0.65f)) / kTones, now = light + (toned - light) * 0.7f;
  auto clearer = [&](float value) { return engine::Clamp01(now + (value - light) * kClearer); };
  return {clearer(p.r), clearer(p.g), clearer(p.b), 1};
}

}  // namespace

Canvas WithInkLines(const Canvas& icon, float width) {
  constexpr int kReach = 4;
  constexpr float kSeen = 0.1f, kFull = 0.24f;
  const Canvas flat = Flattened(Flattened(Solid(icon), kReach), kReach);
  Mask edges(icon.width, icon.height);
  for (int y = 0; y < icon.height; ++y)
    for (int x = 0; x < icon.width; ++x)
      edges.values[size_t(y * icon.width + x)] =
          flat.At(x, y).a > 0 ? Rise(Edge(flat, x, y), kSeen, kFull) : 0;
  // The narrow blur gives the lines their width; the wide one tells how crowded with edges the
  // surroundings are, and takes ink away there.
  const Mask lines = Blurred(edges, width), crowd = Blurred(edges, 7 * width);
  Canvas result = icon;
  for (size_t i = 0; i < result.pixels.size(); ++i) {
    // Where all is small, lines would bury it.
    const float ink = Rise(lines.values[i], 0.25f, 0.55f) * (1 - Rise(crowd.values[i], 0.24f, 0.42f));
    // Pixels that Solid emptied keep what the icon had.
    if (flat.pixels[i].a > 0)
      result.pixels[i] = (Toned(flat.pixels[i]) * (1 - ink) + Pixel::From(kInk) * ink) * icon.pixels[i].a;
  }
  return result;
}

}  // namespace pack
