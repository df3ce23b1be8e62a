#pragma once
// The programs that paint triangles, in GLSL. A shader is a function `vec4 Paint()` that gives the pixel, its
// colour multiplied by its alpha. It may use:
//   sampler2D picture, vec2 uv     the texture, and the place in it; its colours are multiplied by alpha
//   vec4 color                     of the corners, multiplied by alpha
//   vec2 more, vec2 place          Vertex::more; the place in the viewport, from (0, 0) to (1, 1)
//   float time                     seconds since the start of the program
// and uniforms of its own, which are the properties of its materials. One that no material sets is 0, a
// texture white.
#include <string>
#include <string_view>

namespace engine {

// The built-in one of this name, or the one in the folder shaders/. Empty when there is none.
std::string FindShader(std::string_view name);

constexpr int kLetterPixels = 64;  // to the font size, in the texture that holds the letters

extern const char* const kVertexShader;
std::string WholeFragmentShader(std::string_view paint);

}  // namespace engine
