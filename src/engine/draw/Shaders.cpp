#include "engine/draw/Shaders.h"

#include <algorithm>

#include "engine/content/Content.h"

namespace engine {
namespace {

struct BuiltIn {
  std::string_view name, paint;
};

const BuiltIn kBuiltIn[] = {
    {"Sprite", R"(
vec4 Paint() { return texture(picture, uv, -0.5) * color; }
)"},

    // Shades of gray, as bright as the colours were.
    {"Gray", R"(
vec4 Paint() {
  vec4 c = texture(picture, uv, -0.5) * color;
  return vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a);
}
)"},

    // The sprite's shape in one colour, for flashes and shadows.
    {"Silhouette", R"(
vec4 Paint() { return texture(picture, uv, -0.5).a * color; }
)"},

    // The texture holds, for each point, how far it lies inside the letter (as a share of the font size).
    // more.x: how far outside the letter the paint still reaches; more.y: over which width it fades, or, when
    // negative, how far from its outer edge the paint begins.
    {"Letters", R"(
vec4 Paint() {
  vec2 size = vec2(textureSize(picture, 0)) / LETTER_PIXELS;
  vec2 dx = dFdx(uv) * size, dy = dFdy(uv) * size;
  float pixel = sqrt(abs(dx.x * dy.y - dx.y * dy.x));
  float inside = texture(picture, uv).r + more.x;
  float fade = max(pixel, more.y);
  float cover = clamp(inside / fade + 0.5, 0.0, 1.0);
  if (more.y > pixel) cover = cover * cover * (3.0 - 2.0 * cover);
  if (more.y < 0.0) cover -= clamp((inside + more.y) / pixel + 0.5, 0.0, 1.0);
  return color * cover;
}
)"},

    // Marks pixels for the masks. more.x: the alpha below which a pixel lies outside.
    {"Mask", R"(
vec4 Paint() {
  if (texture(picture, uv).a <= more.x) discard;
  return vec4(0.0);
}
)"},
};

}  // namespace

const char* const kVertexShader = R"(#version 300 es
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
layout(location = 3) in vec2 vertexMore;
uniform mat4 toView;
out vec2 uv, more, place;
out vec4 color;
void main() {
  vec4 position = toView * vec4(vertexPosition, 1.0);
  gl_Position = vec4(position.xy, 0.0, position.w);
  uv = vertexUv;
  more = vertexMore;
  place = position.xy * 0.5 + 0.5;
  color = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
}
)";

std::string WholeFragmentShader(std::string_view paint) {
  std::string whole = R"(#version 300 es
precision highp float;
#define LETTER_PIXELS )" +
                      std::to_string(kLetterPixels) +
                      R"(.0
in vec2 uv, more, place;
in vec4 color;
uniform sampler2D picture;
uniform float time;
out vec4 pixel;
)";
  return whole.append(paint).append("\nvoid main() { pixel = Paint(); }\n");
}

std::string FindShader(std::string_view name) {
  for (const BuiltIn& each : kBuiltIn) {
    if (each.name == name) return std::string(each.paint);
  }
  std::string paint(Content::Find("shaders/" + std::string(name)).value_or(""));
  // What several have in common stands in a file of its own: a line "#include FogLand".
  constexpr std::string_view kInclude = "#include ";
  for (size_t at = 0; (at = paint.find(kInclude)) != std::string::npos;) {
    const size_t begin = at + kInclude.size(), end = std::min(paint.find('\n', at), paint.size());
    paint.replace(at, end - at, FindShader(paint.substr(begin, end - begin)));
  }
  return paint;
}

}  // namespace engine
