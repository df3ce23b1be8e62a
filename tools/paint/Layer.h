#pragma once
// What a sprite is drawn from: layers, the lowest first, each an icon or a shape with its fill, borders and
// shadows. All places count from the sprite's middle, in its pixels, up is up.
#include <string>
#include <vector>

#include "engine/base/JsonFields.h"

namespace pack {

// One colour, or several from the top down: ["#A8EE62", "#63CF3B 48%", "#48B52C 52%", "#5CC737"].
struct Fill {
  struct Stop {
    engine::Color color;
    float at = 0;  // 0 to 1
  };
  std::vector<Stop> stops;
  engine::Color At(float t) const;
};
void FromJson(const engine::Json& json, Fill& out, engine::FieldLinks* = nullptr);
engine::Json ToJson(const Fill& fill);

// A line of even width along the edge.
struct Border {
  float width = 0;
  Fill fill;
  FIELDS(width, fill)
};

struct Shadow {
  engine::Vec2 at;  // moved by so much
  float blur = 0;   // 0 is hard, as for the lip below a button
  float grow = 0;
  float flat = 0;  // above 0 it lies on the ground below, as wide as the layer and so high for its width
  engine::Color color{0, 0, 0, 1};
  FIELDS(at, blur, grow, flat, color)
};

// The colour of lines round ready-made icons, by which they look drawn: a rim of it is left out round the game's signs.
constexpr engine::Color kInk = engine::Color::Hex(0x27406B);

struct Layer {
  std::string icon;   // the character itself, "🍓", or a sign of content/signs/
  bool typed = false;  // as phones show what is typed, also where the game has a sign of its own
  std::string shape;  // or one of Shape.h
  engine::Vec2 at, size;
  float turn = 0;  // degrees, to the left
  bool flip = false;
  bool inside = false;  // shows only where the layers below it do
  float alpha = 1;
  float blur = 0;

  // of a shape
  float radius = 0, inner = 0.5f, width = 8;
  int corners = 5;
  std::vector<engine::Vec2> points;
  Fill fill;
  std::string toward = "down";  // how the fill runs: down, right, or out from the middle

  // of an icon
  float pivot = 0.5f;             // how high the part of it is that lies at "at": 0 its foot, 1 its top
  engine::Rect crop{0, 0, 1, 1};  // the part that is used, of what can be seen in it
  engine::Color tint;             // multiplies
  float hue = 0;                  // turns all colours, in degrees: one box gives boxes in five colours
  float saturation = 1, light = 1;
  float lines = 0;  // above 0 it looks drawn, with ink so wide where its colours meet

  Border edge;                  // inside the outline
  Border rim;                   // outside it
  std::vector<Shadow> shadows;  // below, the first on top
  std::vector<Shadow> hollows;  // shadows or lights that fall into the shape from its edge

  FIELDS(icon, typed, shape, at, size, turn, flip, inside, alpha, blur, radius, inner, width, corners, points, fill,
         toward, pivot, crop, tint, hue, saturation, light, lines, edge, rim, shadows, hollows)
};

}  // namespace pack
