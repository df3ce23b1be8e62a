#include "paint/Canvas.h"

#include <algorithm>
#include <cmath>

namespace pack {
namespace {

// How much each pixel of a row takes from which pixels of the row it is made from.
struct Weights {
  int first;
  std::vector<float> values;
};

// Lanczos, widened when it shrinks so that nothing falls between the pixels.
std::vector<Weights> ResizeWeights(int from, int to) {
  constexpr float kReach = 3, kPi = 3.14159265f;
  auto lanczos = [&](float x) {
    if (std::abs(x) < 1e-4f) return 1.0f;
    if (std::abs(x) >= kReach) return 0.0f;
    return kReach * std::sin(kPi * x) * std::sin(kPi * x / kReach) / (kPi * kPi * x * x);
  };
  float step = float(from) / float(to), widen = std::max(1.0f, step);
  std::vector<Weights> all(size_t(to), Weights{});
  for (int i = 0; i < to; ++i) {
    float middle = (float(i) + 0.5f) * step;
    int first = std::max(0, int(std::floor(middle - kReach * widen)));
    int last = std::min(from - 1, int(std::ceil(middle + kReach * widen)));
    float sum = 0;
    Weights weights{first, {}};
    for (int k = first; k <= last; ++k) {
      weights.values.push_back(lanczos((float(k) + 0.5f - middle) / widen));
      sum += weights.values.back();
    }
    for (float& value : weights.values) value /= sum;
    all[size_t(i)] = std::move(weights);
  }
  return all;
}

// Sharpening overshoots at hard edges; a colour brighter than its alpha allows would glow.
Pixel Sane(Pixel p) {
  p.a = std::clamp(p.a, 0.0f, 1.0f);
  return {std::clamp(p.r, 0.0f, p.a), std::clamp(p.g, 0.0f, p.a), std::clamp(p.b, 0.0f, p.a), p.a};
}

// The squared distance of each place to the nearest low one, along one line (Felzenszwalb and Huttenlocher).
struct DistanceLine {
  explicit DistanceLine(int length)
      : values(size_t(length)), places(size_t(length)), limits(size_t(length) + 1) {}
  void Run(float* line, size_t stride, int length) {
    for (int i = 0; i < length; ++i) values[size_t(i)] = line[size_t(i) * stride];
    int k = 0;
    places[0] = 0;
    limits[0] = -1e20f, limits[1] = 1e20f;
    for (int q = 1; q < length; ++q) {
      double at;
      do {
        int p = places[size_t(k)];
        at = (values[size_t(q)] - values[size_t(p)] + double(q * q - p * p)) / double(2 * (q - p));
      } while (at <= limits[size_t(k)] && --k >= 0);
      ++k;
      places[size_t(k)] = q;
      limits[size_t(k)] = at, limits[size_t(k) + 1] = 1e20f;
    }
    k = 0;
    for (int q = 0; q < length; ++q) {
      while (limits[size_t(k) + 1] < q) ++k;
      int p = places[size_t(k)];
      line[size_t(q) * stride] = float(values[size_t(p)] + (q - p) * (q - p));
    }
  }
  std::vector<double> values;  // floats are too coarse beside what is far away
  std::vector<int> places;
  std::vector<double> limits;
};

void SquaredDistance(Mask& grid) {
  DistanceLine line(std::max(grid.width, grid.height));
  for (int x = 0; x < grid.width; ++x) line.Run(&grid.At(x, 0), size_t(grid.width), grid.height);
  for (int y = 0; y < grid.height; ++y) line.Run(&grid.At(0, y), 1, grid.width);
}

// The mean of each pixel and `reach` ones to both sides, in place; three in a row are all but a Gaussian.
void BoxBlur(Mask& mask, int reach, bool rows) {
  int length = rows ? mask.width : mask.height, lines = rows ? mask.height : mask.width;
  size_t stride = rows ? 1 : size_t(mask.width);
  std::vector<float> sums(size_t(length) + 1);
  for (int l = 0; l < lines; ++l) {
    float* line = rows ? &mask.At(0, l) : &mask.At(l, 0);
    for (int i = 0; i < length; ++i) sums[size_t(i) + 1] = sums[size_t(i)] + line[size_t(i) * stride];
    for (int i = 0; i < length; ++i) {
      int from = std::max(0, i - reach), to = std::min(length, i + reach + 1);
      line[size_t(i) * stride] = (sums[size_t(to)] - sums[size_t(from)]) / float(2 * reach + 1);
    }
  }
}

// Each value with its eight neighbours, the nearer ones counting more.
Mask Smoothed(const Mask& mask) {
  Mask result(mask.width, mask.height);
  for (int y = 0; y < mask.height; ++y) {
    int above = std::max(0, y - 1), below = std::min(mask.height - 1, y + 1);
    for (int x = 0; x < mask.width; ++x) {
      int left = std::max(0, x - 1), right = std::min(mask.width - 1, x + 1);
      auto row = [&](int at) { return mask.At(left, at) + 2 * mask.At(x, at) + mask.At(right, at); };
      result.At(x, y) = (row(above) + 2 * row(y) + row(below)) / 16;
    }
  }
  return result;
}

}  // namespace

float Mask::Near(float x, float y) const {
  float left = std::floor(x - 0.5f), top = std::floor(y - 0.5f), fx = x - 0.5f - left, fy = y - 0.5f - top;
  auto value = [&](int px, int py) {
    return px < 0 || py < 0 || px >= width || py >= height ? 0.0f : At(px, py);
  };
  int ix = int(left), iy = int(top);
  return engine::Lerp(engine::Lerp(value(ix, iy), value(ix + 1, iy), fx),
                      engine::Lerp(value(ix, iy + 1), value(ix + 1, iy + 1), fx), fy);
}

Canvas FromPicture(const engine::Picture& picture) {
  Canvas canvas(picture.Width(), picture.Height());
  for (size_t i = 0; i < canvas.pixels.size(); ++i) {
    engine::Picture::Pixel p = picture.Pixels()[i];
    canvas.pixels[i] = Pixel::From({float(p.r) / 255, float(p.g) / 255, float(p.b) / 255, float(p.a) / 255});
  }
  return canvas;
}

engine::Picture ToPicture(const Canvas& canvas) {
  engine::Picture picture(canvas.width, canvas.height);
  auto byte = [](float value) { return uint8_t(std::clamp(value * 255 + 0.5f, 0.0f, 255.0f)); };
  for (size_t i = 0; i < canvas.pixels.size(); ++i) {
    const Pixel& p = canvas.pixels[i];
    if (p.a > 0) picture.Pixels()[i] = {byte(p.r / p.a), byte(p.g / p.a), byte(p.b / p.a), byte(p.a)};
  }
  return picture;
}

Canvas Resized(const Canvas& canvas, int width, int height) {
  if (width == canvas.width && height == canvas.height) return canvas;
  std::vector<Weights> across = ResizeWeights(canvas.width, width),
                       down = ResizeWeights(canvas.height, height);
  Canvas rows(width, canvas.height);
  for (int y = 0; y < canvas.height; ++y) {
    for (int x = 0; x < width; ++x) {
      const Weights& weights = across[size_t(x)];
      Pixel sum;
      for (size_t i = 0; i < weights.values.size(); ++i) {
        sum = sum + canvas.At(weights.first + int(i), y) * weights.values[i];
      }
      rows.At(x, y) = sum;
    }
  }
  Canvas result(width, height);
  for (int y = 0; y < height; ++y) {
    const Weights& weights = down[size_t(y)];
    for (int x = 0; x < width; ++x) {
      Pixel sum;
      for (size_t i = 0; i < weights.values.size(); ++i) {
        sum = sum + rows.At(x, weights.first + int(i)) * weights.values[i];
      }
      result.At(x, y) = Sane(sum);
    }
  }
  return result;
}

Mask Blurred(const Mask& mask, float radius) {
  Mask result = mask;
  // CSS's radius is twice the Gaussian's deviation; three boxes of width w have a deviation of about w / 2.
  int reach = int(std::lround((radius - 1) / 2));
  if (reach < 1) return result;
  for (int i = 0; i < 3; ++i) {
    BoxBlur(result, reach, true);
    BoxBlur(result, reach, false);
  }
  return result;
}

Mask Alpha(const Canvas& canvas) {
  Mask mask(canvas.width, canvas.height);
  for (size_t i = 0; i < mask.values.size(); ++i) mask.values[i] = canvas.pixels[i].a;
  return mask;
}

Mask DistanceToEdge(const Mask& mask) {
  constexpr float kFar = 1e10f;
  Mask outside(mask.width, mask.height), inside(mask.width, mask.height);
  for (size_t i = 0; i < mask.values.size(); ++i) {
    // The edge runs through half covered pixels. Those that are nearly clear or nearly full tell little of
    // it.
    float a = mask.values[i], d = (0.5f - a) * 1.5f;
    outside.values[i] = a >= 0.8f ? 0 : a <= 0.2f ? kFar : std::max(0.0f, d) * std::max(0.0f, d);
    inside.values[i] = a >= 0.8f ? kFar : a <= 0.2f ? 0 : std::max(0.0f, -d) * std::max(0.0f, -d);
  }
  SquaredDistance(outside);
  SquaredDistance(inside);
  for (size_t i = 0; i < mask.values.size(); ++i) {
    outside.values[i] = std::sqrt(outside.values[i]) - std::sqrt(inside.values[i]);
  }
  // Half covered pixels tell the edge's place only roughly; a mean with the neighbours removes the ripples.
  for (int round = 0; round < 2; ++round) outside = Smoothed(outside);
  return outside;
}

Box Visible(const Canvas& canvas) {
  int left = canvas.width, top = canvas.height, right = 0, bottom = 0;
  for (int y = 0; y < canvas.height; ++y) {
    for (int x = 0; x < canvas.width; ++x) {
      if (canvas.At(x, y).a < 0.5f / 255) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = std::max(bottom, y + 1);
    }
  }
  if (right <= left) return {};
  return {left, top, right - left, bottom - top};
}

Canvas Cut(const Canvas& canvas, Box box) {
  Canvas result(box.width, box.height);
  for (int y = std::max(0, -box.y); y < std::min(box.height, canvas.height - box.y); ++y) {
    for (int x = std::max(0, -box.x); x < std::min(box.width, canvas.width - box.x); ++x) {
      result.At(x, y) = canvas.At(box.x + x, box.y + y);
    }
  }
  return result;
}

}  // namespace pack
