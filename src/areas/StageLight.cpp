#include "areas/StageLight.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace areas {
namespace {

using engine::Color;
using engine::Picture;
using engine::Rect;
using engine::Vec2;

// Lengths are parts of a screen 1080 wide. What lies above or below each other is given for one of 1920, however high
// it really is.
constexpr float kScreenWidth = 1080, kScreenHeight = 1920;

struct Stop {
  float at;  // from the top
  Color color;
};

// Everything below the sky is multiplied with the light, and with white beside a lamp.
struct Hour {
  std::array<Stop, 6> sky;
  std::array<Stop, 5> light;
  Color corners;
};
constexpr Hour kEvening = {{{{0, Color::Hex(0x2A1F7E)},
                             {210, Color::Hex(0x6A3BB4)},
                             {350, Color::Hex(0xC9529F)},
                             {455, Color::Hex(0xFF8272)},
                             {560, Color::Hex(0xFFB469)},
                             {680, Color::Hex(0xFFDC92)}}},
                           {{{0, Color::Hex(0x9A7AE0)},
                             {400, Color::Hex(0xF0A0C8)},
                             {620, Color::Hex(0xFFC0A0)},
                             {960, Color::Hex(0xC8B0E8)},
                             {1700, Color::Hex(0x8498E8)}}},
                           Color::Hex(0x3A2E90)};
constexpr Hour kRedEvening = {{{{0, Color::Hex(0x2A0C3A)},
                                {210, Color::Hex(0x561844)},
                                {350, Color::Hex(0x8A2C4C)},
                                {455, Color::Hex(0xAE4850)},
                                {560, Color::Hex(0xC86C5C)},
                                {680, Color::Hex(0xDC9470)}}},
                              {{{0, Color::Hex(0xB080C0)},
                                {400, Color::Hex(0xD890A8)},
                                {620, Color::Hex(0xE0A0A0)},
                                {960, Color::Hex(0xC09CC8)},
                                {1700, Color::Hex(0x9078C0)}}},
                              Color::Hex(0x58143E)};
constexpr Color kDayCorners = Color::Hex(0x2E7FA8), kGoldenCorners = Color::Hex(0xC8701E);
constexpr Color kGolden = Color::Hex(0xFFE39A), kSun = Color::Hex(0xFFEDA0), kLamp = Color::Hex(0xFFF2CC);
constexpr Color kGlow = Color::Hex(0xFFC25A);

const Hour* HourOf(level::LevelKind kind) {
  if (kind == level::LevelKind::Hard) return &kEvening;
  return kind == level::LevelKind::SuperHard ? &kRedEvening : nullptr;
}

template <size_t N>
Color Between(const std::array<Stop, N>& stops, float at) {
  size_t next = 1;
  while (next + 1 < N && at > stops[next].at) ++next;
  const Stop &from = stops[next - 1], &to = stops[next];
  return Lerp(from.color, to.color, std::clamp((at - from.at) / (to.at - from.at), 0.0f, 1.0f));
}

float Smooth(float from, float to, float value) {
  const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
  return t * t * (3 - 2 * t);
}

Color Screened(Color below, Color above, float strength) {
  const auto lit = [strength](float a, float b) { return 1 - (1 - a) * (1 - b * strength); };
  return {lit(below.r, above.r), lit(below.g, above.g), lit(below.b, above.b)};
}

float Brightness(Color c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; }

Color ColorOf(const Picture::Pixel& p) {
  return {float(p.r) / 255, float(p.g) / 255, float(p.b) / 255, float(p.a) / 255};
}

Picture::Pixel PixelOf(Color c) {
  const auto byte = [](float value) { return uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
  return {byte(c.r), byte(c.g), byte(c.b), 255};
}

Picture Halved(const Picture& large) {
  Picture half(large.Width() / 2, large.Height() / 2);
  for (int y = 0; y < half.Height(); ++y) {
    for (int x = 0; x < half.Width(); ++x) {
      const Picture::Pixel &a = large.At(2 * x, 2 * y), &b = large.At(2 * x + 1, 2 * y),
                           &c = large.At(2 * x, 2 * y + 1), &d = large.At(2 * x + 1, 2 * y + 1);
      half.At(x, y) = {uint8_t((a.r + b.r + c.r + d.r) / 4), uint8_t((a.g + b.g + c.g + d.g) / 4),
                       uint8_t((a.b + b.b + c.b + d.b) / 4), uint8_t((a.a + b.a + c.a + d.a) / 4)};
    }
  }
  return half;
}

// Each pixel becomes the mean of those up to `reach` before and behind it, in a row or in a column.
Picture Blurred(const Picture& sharp, int reach, int alongX, int alongY) {
  Picture soft(sharp.Width(), sharp.Height());
  const int length = alongX ? sharp.Width() : sharp.Height(), lines = alongX ? sharp.Height() : sharp.Width();
  const int count = 2 * reach + 1;
  for (int line = 0; line < lines; ++line) {
    const auto at = [&](int i) -> const Picture::Pixel& {
      i = std::clamp(i, 0, length - 1);
      return sharp.At(alongX ? i : line, alongY ? i : line);
    };
    int r = 0, g = 0, b = 0, a = 0;
    for (int i = -reach; i <= reach; ++i) r += at(i).r, g += at(i).g, b += at(i).b, a += at(i).a;
    for (int i = 0; i < length; ++i) {
      soft.At(alongX ? i : line, alongY ? i : line) = {uint8_t(r / count), uint8_t(g / count),
                                                       uint8_t(b / count), uint8_t(a / count)};
      const Picture::Pixel &comes = at(i + reach + 1), &goes = at(i - reach);
      r += comes.r - goes.r, g += comes.g - goes.g, b += comes.b - goes.b, a += comes.a - goes.a;
    }
  }
  return soft;
}
Picture Blurred(const Picture& sharp, int reach) { return Blurred(Blurred(sharp, reach, 1, 0), reach, 0, 1); }

// Behind what is far away, the sky of an evening is taken half transparent: so it is known how much of a pixel is
// sky, also along the edge of a hill and within a thin cloud.
struct Sky {
  // Makes the picture whole, and keeps in its alpha what isn't sky.
  explicit Sky(Picture& taken) {
    constexpr int kOpen = 128 + 2;
    Color last;
    for (int y = 0; y < taken.Height(); ++y) {
      Color sum{0, 0, 0};
      int count = 0;
      for (int x = 0; x < taken.Width(); ++x) {
        const Picture::Pixel& pixel = taken.At(x, y);
        if (pixel.a > kOpen) continue;
        sum.r += float(pixel.r), sum.g += float(pixel.g), sum.b += float(pixel.b);
        ++count;
      }
      const float part = 1 / (255 * float(std::max(count, 1)));
      if (count > 0) last = {sum.r * part, sum.g * part, sum.b * part};
      rows.push_back(last);
      for (int x = 0; x < taken.Width(); ++x) {
        Picture::Pixel& pixel = taken.At(x, y);
        if (pixel.a == 255) continue;
        const float open = 1 - float(pixel.a) / 255;
        pixel = PixelOf(Lerp(ColorOf(pixel), last, open));
        pixel.a = uint8_t(255 * (1 - std::min(2 * open, 1.0f)));
      }
    }
  }
  std::vector<Color> rows;  // its colour in each, also where hills fill the row
};

// Its distance from the board's edge; 0 within the board.
float Outside(const std::vector<Rect>& board, Vec2 at) {
  float nearest = 1e6f;
  for (const Rect& part : board) {
    const float x = std::max(std::abs(at.x - part.Center().x) - part.width / 2, 0.0f),
                y = std::max(std::abs(at.y - part.Center().y) - part.height / 2, 0.0f);
    nearest = std::min(nearest, x * x + y * y);
  }
  return std::sqrt(nearest);
}

// What the light falls onto, on a screen 1080 wide.
struct Scene {
  Scene(const StageLight& light, const Picture& picture) : screen(light.screen) {
    height = kScreenWidth * screen.height * float(picture.Height()) / (screen.width * float(picture.Width()));
    for (const Rect& part : light.board) {
      const Vec2 from = PlaceOf(part.Min()), to = PlaceOf(part.Max());
      board.push_back({from.x, from.y, to.x - from.x, to.y - from.y});
    }
    for (Vec2 lamp : light.lamps) lamps.push_back(PlaceOf(lamp));
  }
  Vec2 PlaceOf(Vec2 onPicture) const {
    return {(onPicture.x - screen.x) / screen.width * kScreenWidth,
            (onPicture.y - screen.y) / screen.height * height};
  }

  Rect screen;
  float height;
  std::vector<Rect> board;
  std::vector<Vec2> lamps;
};

// Where it is night already, the evening takes little more light away.
float DayLeftIn(const Picture& picture) {
  float mean = 0;
  for (const Picture::Pixel& pixel : picture.Pixels()) mean += Brightness(ColorOf(pixel));
  return Smooth(0.28f, 0.5f, mean / float(picture.Pixels().size()));
}

// Over half a house that looks out below the far hills there is mist, as over a meadow in the morning.
float MistBelow(float horizon) {
  constexpr float kFull = 60, kThins = 260, kEnds = 560;
  return Smooth(0, kFull, horizon) * Smooth(kEnds, kThins, horizon);
}

// How much of what lies around a point is board: half of it at a straight edge.
Picture Nearness(const Scene& scene, int width, int height) {
  constexpr int kReach = 30;
  Picture board(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const Vec2 at = scene.PlaceOf({(float(x) + 0.5f) / float(width), (float(y) + 0.5f) / float(height)});
      board.At(x, y).r = Outside(scene.board, at) > 0 ? 0 : 255;
    }
  }
  return Blurred(Blurred(board, kReach), kReach);
}

// Where the board bends around a piece of the place, that lies in its shade: dark, and all of one tone.
Color InShadeOfBoard(Color color, float nearness) {
  constexpr Color kShade = Color::Hex(0x1B2E5C);
  return Lerp(color, kShade, 0.85f * Smooth(0.36f, 0.5f, nearness));
}

Color ByDay(Color color, Vec2 at) {
  const float sun = Smooth(640, 0, std::hypot(at.x - 40, at.y - 20));
  return Screened(color, kSun, 0.5f * sun);
}

// `outside`: how far from the board, which is a lamp, too.
Color ByEvening(Color color, const Hour& hour, const Scene& scene, Vec2 at, float outside, float day) {
  constexpr float kLampReach = 150, kGlowReach = 90, kBoardReach = 150;
  float lamp = 0.8f * Smooth(kBoardReach, 0, outside), glow = 0;
  for (Vec2 place : scene.lamps) {
    const float distance = std::hypot(at.x - place.x, at.y - place.y);
    lamp = std::max(lamp, Smooth(kLampReach, 0, distance));
    glow = std::max(glow, Smooth(kGlowReach, 0, distance));
  }
  const float down = at.y / scene.height * kScreenHeight;
  const Color evening = Lerp(Lerp({}, Between(hour.light, down), 0.45f + 0.55f * day), kLamp, lamp);
  return Screened(color * evening, kGlow, 0.55f * glow * glow);
}

Color Richer(Color color) {
  constexpr float kRich = 1.2f;
  const float bright = Brightness(color);
  return Lerp({bright, bright, bright}, color, kRich);
}

Color WithDarkCorners(Color color, Color corners, float x, float down) {
  const float corner = std::clamp((std::hypot(x - 460, down - 850) / 1300 - 0.66f) / 0.34f, 0.0f, 1.0f);
  const float foot = std::clamp((down - 1620) / 300, 0.0f, 1.0f);
  return color * Lerp({}, corners, corner) * Lerp({}, corners, 0.7f * foot);
}

}  // namespace

Picture InLightOfLevel(const Picture& sharp, const StageLight& light) {
  const Hour* hour = HourOf(light.kind);
  Picture whole = sharp;
  const Sky sky(whole);
  const Picture near = Halved(whole), far = Blurred(Blurred(near, 3), 3),
                misty = Blurred(Blurred(far, 18), 18);
  const Scene scene(light, near);
  const float horizon = scene.PlaceOf({0, light.horizon}).y;
  const float day = DayLeftIn(far);
  const Picture nearness = Nearness(scene, near.Width(), near.Height());
  const bool isGolden = light.kind == level::LevelKind::OneHitWin;
  const Color corners = hour ? hour->corners : isGolden ? kGoldenCorners : kDayCorners;

  Picture lit(near.Width(), near.Height());
  for (int y = 0; y < lit.Height(); ++y) {
    for (int x = 0; x < lit.Width(); ++x) {
      const Vec2 at =
          scene.PlaceOf({(float(x) + 0.5f) / float(lit.Width()), (float(y) + 0.5f) / float(lit.Height())});
      const float outside = Outside(scene.board, at), down = at.y / scene.height * kScreenHeight;
      Color color = Lerp(ColorOf(far.At(x, y)), ColorOf(near.At(x, y)), Smooth(25, 75, outside));
      if (at.y > horizon) color = Lerp(color, ColorOf(misty.At(x, y)), MistBelow(at.y - horizon));
      const float open = (1 - color.a) * day;
      color = Richer(color);
      if (hour) {
        color = ByEvening(color, *hour, scene, at, outside, day);
        if (open > 0) {  // the evening's sky in place of the day's
          const Color own = ByEvening(Richer(sky.rows[size_t(2 * y)]), *hour, scene, at, outside, day),
                      evening = Between(hour->sky, down);
          color = {color.r + open * (evening.r - own.r), color.g + open * (evening.g - own.g),
                   color.b + open * (evening.b - own.b)};
        }
      } else {
        color = ByDay(isGolden ? color * kGolden : color, at);
      }
      color = InShadeOfBoard(color, ColorOf(nearness.At(x, y)).r);
      lit.At(x, y) = PixelOf(WithDarkCorners(color, corners, at.x, down));
    }
  }
  return lit;
}

}  // namespace areas
