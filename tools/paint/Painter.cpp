#include "paint/Painter.h"

#include <algorithm>
#include <cmath>

#include "paint/InkLines.h"
#include "paint/Shape.h"

namespace pack {
namespace {

using engine::Color;
using engine::Vec2;

constexpr float kRadians = 3.14159265f / 180;

float Cover(float distance) { return engine::Clamp01(0.5f - distance); }

// A layer before its borders and shadows.
struct Body {
  Canvas colors;  // not yet cut to the outline when it is a shape
  Mask distance;  // to the outline
  bool hasInk = false;  // its outline is drawn already
};

Vec2 Turned(Vec2 p, float degrees) {
  float c = std::cos(degrees * kRadians), s = std::sin(degrees * kRadians);
  return {p.x * c - p.y * s, p.x * s + p.y * c};
}

// Hue, saturation and value, the hue from 0 to 6.
void ToHsv(const Color& c, float& h, float& s, float& v) {
  v = std::max({c.r, c.g, c.b});
  float range = v - std::min({c.r, c.g, c.b});
  s = v > 0 ? range / v : 0;
  if (range <= 0) {
    h = 0;
  } else if (v == c.r) {
    h = (c.g - c.b) / range;
  } else if (v == c.g) {
    h = 2 + (c.b - c.r) / range;
  } else {
    h = 4 + (c.r - c.g) / range;
  }
}

Color FromHsv(float h, float s, float v, float alpha) {
  auto part = [&](float n) {
    float k = std::fmod(n + h + 12, 6.0f);
    return v - v * s * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
  };
  return {part(5), part(3), part(1), alpha};
}

void Recolor(Canvas& canvas, const Layer& layer) {
  if (layer.tint == Color() && layer.hue == 0 && layer.saturation == 1 && layer.light == 1) return;
  for (Pixel& p : canvas.pixels) {
    if (p.a <= 0) continue;
    Color color{p.r / p.a, p.g / p.a, p.b / p.a, p.a};
    float h, s, v;
    ToHsv(color, h, s, v);
    color = FromHsv(h + layer.hue / 60, std::min(1.0f, s * layer.saturation), std::min(1.0f, v * layer.light),
                    p.a);
    p = Pixel::From(color * layer.tint);
  }
}

Canvas TurnedPicture(const Canvas& from, float degrees) {
  float c = std::abs(std::cos(degrees * kRadians)), s = std::abs(std::sin(degrees * kRadians));
  float w = float(from.width), h = float(from.height);
  Canvas result(int(std::ceil(w * c + h * s)) + 2, int(std::ceil(w * s + h * c)) + 2);
  auto value = [&](int x, int y) {
    return x < 0 || y < 0 || x >= from.width || y >= from.height ? Pixel() : from.At(x, y);
  };
  for (int y = 0; y < result.height; ++y) {
    for (int x = 0; x < result.width; ++x) {
      Vec2 p = Turned({float(x) + 0.5f - float(result.width) / 2, float(y) + 0.5f - float(result.height) / 2},
                      degrees);  // rows run down, so this turns back
      float px = p.x + w / 2 - 0.5f, py = p.y + h / 2 - 0.5f, left = std::floor(px), top = std::floor(py);
      float fx = px - left, fy = py - top;
      int ix = int(left), iy = int(top);
      result.At(x, y) = (value(ix, iy) * (1 - fx) + value(ix + 1, iy) * fx) * (1 - fy) +
                        (value(ix, iy + 1) * (1 - fx) + value(ix + 1, iy + 1) * fx) * fy;
    }
  }
  return result;
}

// The icon as large as fits the layer's size.
Body IconBody(const Layer& layer, int width, int height, const FindIcon& findIcon) {
  const Icon& found = findIcon(layer);
  const Canvas& whole = found.picture;
  float w = float(whole.width), h = float(whole.height);
  Canvas icon = Cut(whole, {int(layer.crop.x * w), int(layer.crop.y * h),
                            std::max(1, int(layer.crop.width * w)), std::max(1, int(layer.crop.height * h))});
  const bool getsLines = layer.lines > 0 && !found.isDrawn;
  if (!getsLines) Recolor(icon, layer);
  if (layer.flip) {
    for (int y = 0; y < icon.height; ++y) std::reverse(&icon.At(0, y), &icon.At(0, y) + icon.width);
  }
  if (layer.turn != 0) {
    icon = TurnedPicture(icon, layer.turn);
    icon = Cut(icon, Visible(icon));
  }
  float scale = std::min(layer.size.x / float(icon.width), layer.size.y / float(icon.height));
  icon = Resized(icon, std::max(1, int(std::lround(float(icon.width) * scale))),
                 std::max(1, int(std::lround(float(icon.height) * scale))));
  if (getsLines) {  // before its colours go: what is cast in gold keeps its lines
    icon = WithInkLines(icon, layer.lines);
    Recolor(icon, layer);
  }
  int left = int(std::lround(float(width) / 2 + layer.at.x - float(icon.width) / 2));
  int top = int(std::lround(float(height) / 2 - layer.at.y - float(icon.height) * (1 - layer.pivot)));
  Body body{Cut(icon, {-left, -top, width, height}), {}, found.isDrawn};
  body.distance = DistanceToEdge(Alpha(body.colors));
  return body;
}

Body ShapeBody(const Layer& layer, int width, int height) {
  Shape shape;
  shape.kind = FindShape(layer.shape);
  shape.size = layer.size;
  shape.radius = layer.radius;
  shape.corners = layer.corners;
  shape.inner = layer.inner;
  shape.width = layer.width;
  shape.points = layer.points;
  shape.Prepare();
  Body body{Canvas(width, height), Mask(width, height)};
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      Vec2 p(float(x) + 0.5f - float(width) / 2, float(height) / 2 - float(y) - 0.5f);
      p = Turned(p - layer.at, -layer.turn);
      if (layer.flip) p.x = -p.x;
      body.distance.At(x, y) = shape.Distance(p);
      if (layer.fill.stops.empty()) continue;
      float t = layer.toward == "out"     ? Vec2(p.x * 2 / layer.size.x, p.y * 2 / layer.size.y).Length()
                : layer.toward == "right" ? 0.5f + p.x / layer.size.x
                                          : 0.5f - p.y / layer.size.y;
      body.colors.At(x, y) = Pixel::From(layer.fill.At(t));
    }
  }
  return body;
}

// What the outline covers when it is grown by `grow` and moved.
Mask Covered(const Mask& distances, float grow, Vec2 at) {
  Mask mask(distances.width, distances.height);
  for (int y = 0; y < mask.height; ++y) {
    for (int x = 0; x < mask.width; ++x) {
      float px = std::clamp(float(x) + 0.5f - at.x, 0.5f, float(mask.width) - 0.5f);
      float py = std::clamp(float(y) + 0.5f + at.y, 0.5f, float(mask.height) - 0.5f);
      mask.At(x, y) = Cover(distances.Near(px, py) - grow);
    }
  }
  return mask;
}

// An ellipse around its foot.
Mask OnTheGround(const Mask& distances, const Shadow& shadow) {
  Mask mask(distances.width, distances.height);
  int left = mask.width, right = 0, foot = 0;
  for (int y = 0; y < mask.height; ++y) {
    for (int x = 0; x < mask.width; ++x) {
      if (distances.At(x, y) < 0) left = std::min(left, x), right = std::max(right, x + 1), foot = y + 1;
    }
  }
  const float radius = float(right - left) / 2 + shadow.grow;
  if (radius <= 0) return mask;
  const Vec2 middle(float(left + right) / 2 + shadow.at.x, float(foot) - shadow.at.y);
  for (int y = 0; y < mask.height; ++y) {
    for (int x = 0; x < mask.width; ++x) {
      const Vec2 p(float(x) + 0.5f - middle.x, (float(y) + 0.5f - middle.y) / shadow.flat);
      mask.At(x, y) = Cover((p.Length() - radius) * shadow.flat);
    }
  }
  return mask;
}

void Lay(Canvas& below, const Mask& mask, Color color) {
  Pixel pixel = Pixel::From(color);
  for (size_t i = 0; i < mask.values.size(); ++i) {
    below.pixels[i] = Over(pixel * mask.values[i], below.pixels[i]);
  }
}

void PaintHollows(Canvas& face, const Mask& distance, const Layer& layer) {
  for (const Shadow& hollow : layer.hollows) {
    Mask open = Blurred(Covered(distance, -layer.edge.width - hollow.grow, hollow.at), hollow.blur);
    for (size_t i = 0; i < open.values.size(); ++i) {
      float reach = (1 - open.values[i]) * (layer.icon.empty() ? 1 : face.pixels[i].a);
      face.pixels[i] = Over(Pixel::From(hollow.color) * reach, face.pixels[i]);
    }
  }
}

// The face with its edge, cut to the outline, and the rim around it.
void PaintFace(Canvas& drawn, const Body& body, const Layer& layer) {
  for (int y = 0; y < drawn.height; ++y) {
    float t = 0.5f - (float(drawn.height) / 2 - float(y) - 0.5f - layer.at.y) / layer.size.y;
    Pixel edge = Pixel::From(layer.edge.fill.At(t)), rim = Pixel::From(layer.rim.fill.At(t));
    for (int x = 0; x < drawn.width; ++x) {
      float d = body.distance.At(x, y);
      Pixel p = body.colors.At(x, y);
      if (layer.edge.width > 0) {
        float inner = Cover(d + layer.edge.width);
        p = p * inner + Over(edge * (layer.icon.empty() ? 1 : p.a), p) * (1 - inner);
      }
      if (layer.icon.empty()) p = p * Cover(d);
      if (layer.rim.width > 0) p = Over(p, rim * Cover(d - layer.rim.width));
      drawn.At(x, y) = Over(p, drawn.At(x, y));
    }
  }
}

void Blur(Canvas& canvas, float radius) {
  for (float Pixel::*part : {&Pixel::r, &Pixel::g, &Pixel::b, &Pixel::a}) {
    Mask mask(canvas.width, canvas.height);
    for (size_t i = 0; i < mask.values.size(); ++i) mask.values[i] = canvas.pixels[i].*part;
    mask = Blurred(mask, radius);
    for (size_t i = 0; i < mask.values.size(); ++i) canvas.pixels[i].*part = mask.values[i];
  }
}

void PaintLayer(Canvas& canvas, Layer layer, const FindIcon& findIcon) {
  int width = canvas.width, height = canvas.height;
  Body body = layer.icon.empty() ? ShapeBody(layer, width, height) : IconBody(layer, width, height, findIcon);
  if (body.hasInk && layer.rim.fill.At(0) == kInk) layer.rim.width = 0;
  Canvas drawn(width, height);
  for (size_t i = layer.shadows.size(); i-- > 0;) {  // the first lies on top
    const Shadow& shadow = layer.shadows[i];
    const Mask shape = shadow.flat > 0 ? OnTheGround(body.distance, shadow)
                                       : Covered(body.distance, shadow.grow + layer.rim.width, shadow.at);
    Lay(drawn, Blurred(shape, shadow.blur), shadow.color);
  }
  PaintHollows(body.colors, body.distance, layer);
  PaintFace(drawn, body, layer);
  if (layer.blur > 0) Blur(drawn, layer.blur);
  for (size_t i = 0; i < drawn.pixels.size(); ++i) {
    float share = layer.alpha * (layer.inside ? canvas.pixels[i].a : 1);
    canvas.pixels[i] = Over(drawn.pixels[i] * share, canvas.pixels[i]);
  }
}

}  // namespace

Canvas Paint(const std::vector<Layer>& layers, int width, int height, const FindIcon& findIcon) {
  // The paper is larger than the sprite, so that shadows know what lies beyond its edges.
  float reach = 2;
  for (const Layer& layer : layers) {
    for (const auto* shadows : {&layer.shadows, &layer.hollows}) {
      for (const Shadow& s : *shadows) {
        reach = std::max(reach, s.at.Length() + 1.5f * s.blur + std::abs(s.grow) + layer.rim.width);
      }
    }
    reach = std::max(reach, 1.5f * layer.blur);
  }
  int room = int(std::ceil(reach));
  Canvas canvas(width + 2 * room, height + 2 * room);
  for (Layer layer : layers) {
    if (layer.size == Vec2()) layer.size = {float(width), float(height)};
    PaintLayer(canvas, layer, findIcon);
  }
  return Cut(canvas, {room, room, width, height});
}

}  // namespace pack
