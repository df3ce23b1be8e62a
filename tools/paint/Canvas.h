#pragma once
// The paper on which sprites are drawn: colours as floats with their alpha multiplied in, rows from the top.
// Blending and blurring there need no special care, and nothing rounds until the very end.
#include <cstddef>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Picture.h"

namespace pack {

struct Pixel {
  float r = 0, g = 0, b = 0, a = 0;
  static Pixel From(engine::Color c) { return {c.r * c.a, c.g * c.a, c.b * c.a, c.a}; }
};
inline Pixel operator*(Pixel p, float k) { return {p.r * k, p.g * k, p.b * k, p.a * k}; }
inline Pixel operator+(Pixel p, Pixel q) { return {p.r + q.r, p.g + q.g, p.b + q.b, p.a + q.a}; }
inline Pixel Over(Pixel top, Pixel below) { return top + below * (1 - top.a); }

// How much of each pixel a shape covers, 0 to 1.
struct Mask {
  Mask() = default;
  Mask(int width, int height) : width(width), height(height), values(size_t(width) * size_t(height)) {}
  float& At(int x, int y) { return values[size_t(y) * size_t(width) + size_t(x)]; }
  float At(int x, int y) const { return values[size_t(y) * size_t(width) + size_t(x)]; }
  float Near(float x, float y) const;  // between the pixels' middles; 0 outside
  int width = 0, height = 0;
  std::vector<float> values;
};

struct Canvas {
  Canvas() = default;
  Canvas(int width, int height) : width(width), height(height), pixels(size_t(width) * size_t(height)) {}
  Pixel& At(int x, int y) { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
  const Pixel& At(int x, int y) const { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
  int width = 0, height = 0;
  std::vector<Pixel> pixels;
};

Canvas FromPicture(const engine::Picture& picture);
engine::Picture ToPicture(const Canvas& canvas);

Canvas Resized(const Canvas& canvas, int width, int height);  // sharp, in either direction
Mask Blurred(const Mask& mask, float radius);                 // as a soft shadow is; the radius is CSS's
Mask Alpha(const Canvas& canvas);

// For each pixel the distance to the edge of what is covered: below zero inside, above it outside.
Mask DistanceToEdge(const Mask& mask);

// Where anything can be seen, from the top left; empty for a blank canvas.
struct Box {
  int x = 0, y = 0, width = 0, height = 0;
};
Box Visible(const Canvas& canvas);
Canvas Cut(const Canvas& canvas, Box box);  // what lies outside the canvas stays clear

}  // namespace pack
