/*
 * Draws shapes with shadows and ink lines through one shader program. CreateShape hands out the
 * handles that a picture's solids name. Paint runs DrawAll over them for the depths seen from the
 * sun, then for the colours in multisampled layers, and once more if there is ink, and resolves
 * the result into the caller's framebuffer. Prepare makes the shared objects in steps when Paint
 * first needs them; End drops them with the last shape, and a later Paint builds them anew. All of
 * this needs a current GL context.
 */
#include "engine/draw/SolidPainter.h"

#include <GLES3/gl3.h>

#include <utility>

#include "engine/draw/GlesPieces.h"
#include "engine/draw/Sheets.h"

namespace engine {
namespace {

// The fragment shader has the same 2048 written out for its steps between shadow samples, so both
// must change together.
constexpr int kShadowSide = 2048;

// Ink lies outside the shape as it is seen, of one width all around. Stretched shapes keep their normals upright.
constexpr const char* kCorner = R"(#version 300 es
layout(location = 0) in vec3 position; layout(location = 1) in vec3 outwards; layout(location = 2) in vec4 paint;
layout(location = 3) in vec2 spot; layout(location = 4) in vec4 rim;
uniform mat4 view, light, place; uniform vec2 ink;
out vec3 normal, world; out vec4 shadow, own; centroid out vec2 at; out float cover;
void main() {
  mat3 turn = mat3(place);
  vec3 scale = vec3(length(turn[0]), length(turn[1]), length(turn[2]));
  normal = normalize(turn * (outwards / (scale * scale)));
  world = (place * vec4(position, 1.0)).xyz;
  shadow = light * vec4(world + normal * 0.03, 1.0);
  own = paint;
  at = spot;
  cover = rim.w;
  gl_Position = view * vec4(world, 1.0);
  float sharp = length(rim.xyz);
  if (ink.x > 0.0 && sharp > 0.0) {
    vec2 way = (view * vec4(turn * (rim.xyz / (scale * scale)), 0.0)).xy / ink;
    float wide = sharp * min(1.0, scale.x * 4.0);  // what shrinks away loses it
    gl_Position.xy += way / max(length(way), 1e-6) * ink * wide;
  }
})";

// The ink pass leaves early: squaring the base darkens it, 0.5 to 0.25, while white keeps the
// plain ink colour. Otherwise four shadow lookups count a quarter each, so two lit ones give 0.5,
// and the small depth offset keeps surfaces from shadowing themselves. The alpha of a corner's
// colour is its shine, not its opacity; that comes from the solid's alpha and the cover. Colours
// leave multiplied by it, as the blending in Paint expects.
constexpr const char* kPaint = R"(#version 300 es
precision highp float; precision highp sampler2DShadow;
in vec3 normal, world; in vec4 shadow, own; centroid in vec2 at; in float cover;
uniform vec4 color, inkColor, sheetPlace; uniform vec3 eye, sun; uniform vec2 ink;
uniform sampler2DShadow dark; uniform sampler2D sheet;
out vec4 pixel;
void main() {
  vec3 base = color.rgb * own.rgb;
  if (ink.x > 0.0) { pixel = vec4(base * base * inkColor.rgb, 1.0) * color.a; return; }
  vec4 paint = texture(sheet, sheetPlace.xy + at * sheetPlace.zw);
  if (at.x >= 0.0 && sheetPlace.z > 0.0) base = base * (1.0 - paint.a) + paint.rgb * color.rgb;
  vec3 seen = shadow.xyz / shadow.w * 0.5 + 0.5;
  float lit = 0.0;
  for (int i = 0; i < 4; ++i) {
    vec2 beside = vec2(float(i % 2) - 0.5, float(i / 2) - 0.5) * 1.8 / 2048.0;
    lit += texture(dark, vec3(seen.xy + beside, seen.z - 0.0012)) * 0.25;
  }
  vec3 n = normalize(normal), v = normalize(eye - world);
  float face = smoothstep(-0.05, 0.35, dot(n, sun)) * lit;
  vec3 shade = base * mix(vec3(0.50, 0.56, 0.80), vec3(0.72, 0.80, 0.95), n.y * 0.5 + 0.5);
  vec3 c = mix(shade, base * 1.08 + 0.03, face);
  c += face * own.a * pow(max(dot(normalize(sun + v), n), 0.0), 40.0);
  c += pow(1.0 - max(dot(v, n), 0.0), 3.0) * 0.10;
  c += smoothstep(0.80, 0.97, dot(n, normalize(sun * vec3(1.0, 1.3, 0.0) + v))) * lit * 0.22;  // on upper edges
  pixel = vec4(min(c, 1.0), 1.0) * color.a * cover;
})";

}  // namespace

// Takes three calls: the first links the program, the second makes the textures and framebuffers,
// and the third returns true. The count goes up before the work is done, so each step runs once
// until End sets it back to 0.
bool SolidPainter::Prepare() {
  if (m_prepared == 2) return true;
  if (m_prepared++ == 0) {
    m_program = LinkProgram(kCorner, kPaint, "of solids");
    return false;  // the driver builds it meanwhile, unless somebody asks about it
  }
  const auto find = [this](const char* name) { return glGetUniformLocation(m_program, name); };
  m_view = find("view"), m_light = find("light"), m_place = find("place"), m_color = find("color");
  m_eye = find("eye"), m_sun = find("sun"), m_ink = find("ink"), m_inkColor = find("inkColor");
  m_paint = find("sheet"), m_paintPlace = find("sheetPlace");

  glGenTextures(1, &m_shadow);
  glBindTexture(GL_TEXTURE_2D, m_shadow);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, kShadowSide, kShadowSide);
  // With comparison on, a lookup returns how much of it is lit instead of a depth, and linear
  // filtering blends the results of neighbouring texels. The shader's sampler2DShadow relies on
  // this mode.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glGenFramebuffers(1, &m_shadowTarget);
  glBindFramebuffer(GL_FRAMEBUFFER, m_shadowTarget);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_shadow, 0);
  glGenFramebuffers(1, &m_target);
  glGenRenderbuffers(2, m_layers);
  return false;
}

void SolidPainter::End() {
  // Does nothing if nothing was prepared, so it may be called twice.
  if (!std::exchange(m_prepared, 0)) return;
  glDeleteProgram(m_program);
  glDeleteTextures(1, &m_shadow);
  glDeleteFramebuffers(1, &m_shadowTarget);
  glDeleteFramebuffers(1, &m_target);
  glDeleteRenderbuffers(2, m_layers);
  m_program = m_shadow = m_shadowTarget = m_target = m_layers[0] = m_layers[1] = 0;
  // Forgetting the size makes the next Resize give storage to the new layers, even if the picture
  // is as large as before.
  m_width = m_height = 0;
}

void SolidPainter::Resize(int width, int height) {
  // Storage is only made anew when the size changes, as this runs with every picture.
  if (width == m_width && height == m_height) return;
  m_width = width, m_height = height;
  glBindFramebuffer(GL_FRAMEBUFFER, m_target);
  const auto add = [&](GLuint layer, GLenum place, GLenum format) {
    glBindRenderbuffer(GL_RENDERBUFFER, layer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, Samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, layer);
  };
  add(m_layers[0], GL_COLOR_ATTACHMENT0, GL_RGBA8);
  add(m_layers[1], GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24);
}

uint32_t SolidPainter::CreateShape(const SolidMesh& mesh) {
  Shape shape{.count = int(mesh.triangles.size())};
  glGenVertexArrays(1, &shape.array);
  // The vertex array remembers the index buffer and the attributes bound while it is bound itself.
  // So it comes first here, and is let go before anybody else binds an index buffer.
  glBindVertexArray(shape.array);
  glGenBuffers(2, shape.buffers);
  glBindBuffer(GL_ARRAY_BUFFER, shape.buffers[0]);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.vertices.size() * sizeof(SolidVertex)), mesh.vertices.data(),
               GL_STATIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, shape.buffers[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.triangles.size() * 2), mesh.triangles.data(),
               GL_STATIC_DRAW);
  SetAttribute(0, 3, GL_FLOAT, sizeof(SolidVertex), offsetof(SolidVertex, position));
  SetAttribute(1, 3, GL_FLOAT, sizeof(SolidVertex), offsetof(SolidVertex, normal));
  SetAttribute(2, 4, GL_UNSIGNED_BYTE, sizeof(SolidVertex), offsetof(SolidVertex, color));
  SetAttribute(3, 2, GL_FLOAT, sizeof(SolidVertex), offsetof(SolidVertex, paint));
  // Four floats are read from the start of rim, so cover has to stay right behind it in
  // SolidVertex.
  SetAttribute(4, 4, GL_FLOAT, sizeof(SolidVertex), offsetof(SolidVertex, rim));  // and its cover
  glBindVertexArray(0);
  m_shapes[shape.array] = shape;
  return shape.array;
}

void SolidPainter::FreeShape(uint32_t shape) {
  const auto at = m_shapes.find(shape);
  if (at == m_shapes.end()) return;
  glDeleteVertexArrays(1, &at->second.array);
  glDeleteBuffers(2, at->second.buffers);
  m_shapes.erase(at);
  if (m_shapes.empty()) End();
}

// The program must be in use already. An ink of 0 paints surfaces; anything greater pushes the
// corners outwards and paints lines.
void SolidPainter::DrawAll(const SolidPicture& picture, const Matrix& view, Vec2 ink) const {
  glUniformMatrix4fv(m_view, 1, GL_FALSE, view.data());
  glUniform2f(m_ink, ink.x, ink.y);
  for (const SolidPicture::Solid& solid : picture.solids) {
    const auto shape = m_shapes.find(solid.shape);
    // A shape that was freed while a picture still names it is left out.
    if (shape == m_shapes.end()) continue;
    const Affine& m = solid.place;
    const float place[] = {m.right.x,   m.right.y,   m.right.z,   0, m.up.x,     m.up.y,     m.up.z,     0,
                           m.forward.x, m.forward.y, m.forward.z, 0, m.origin.x, m.origin.y, m.origin.z, 1};
    glUniformMatrix4fv(m_place, 1, GL_FALSE, place);
    glUniform4f(m_color, solid.color.r, solid.color.g, solid.color.b, solid.color.a);
    glBindVertexArray(shape->second.array);
    glDrawElements(GL_TRIANGLES, shape->second.count, GL_UNSIGNED_SHORT, nullptr);
  }
}

bool SolidPainter::Paint(uint32_t target, int width, int height, const SolidPicture& picture) {
  // Prepare binds the shadow texture, which belongs on unit 0.
  glActiveTexture(GL_TEXTURE0);
  while (!Prepare()) {
    // False means that nothing was painted and the caller has to ask again. If sheets may not come
    // later, the loop goes through all the steps at once.
    if (DoSheetsComeLater()) return false;
  }
  Resize(width, height);
  glUseProgram(m_program);
  glUniform3f(m_eye, picture.eye.x, picture.eye.y, picture.eye.z);
  glUniform3f(m_sun, picture.sun.x, picture.sun.y, picture.sun.z);
  glUniform4f(m_inkColor, picture.ink.r, picture.ink.g, picture.ink.b, 1);
  glUniformMatrix4fv(m_light, 1, GL_FALSE, picture.light.data());
  // Without a sheet the width is 0, which tells the shader to keep the shape's own colours.
  const Rect paint = picture.paint ? picture.paintPlace : Rect{};
  glUniform4f(m_paintPlace, paint.x, paint.y, paint.width, paint.height);
  // The shadow sampler is never set and so reads unit 0. Two samplers of different types may not
  // share a unit, so the sheet needs its own.
  glUniform1i(m_paint, 1);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, picture.paint);
  glActiveTexture(GL_TEXTURE0);
  // The scissor would also cut the clears and the blit below.
  glDisable(GL_SCISSOR_TEST);
  glEnable(GL_DEPTH_TEST);
  glEnable(GL_CULL_FACE);
  glFrontFace(GL_CW);  // greater z lies further away here, which turns every triangle over

  // The shadow texture may still be bound from the last picture, and must not be readable while it
  // is drawn into.
  glBindTexture(GL_TEXTURE_2D, 0);
  glBindFramebuffer(GL_FRAMEBUFFER, m_shadowTarget);
  glViewport(0, 0, kShadowSide, kShadowSide);
  glClear(GL_DEPTH_BUFFER_BIT);
  DrawAll(picture, picture.light, {});

  glBindTexture(GL_TEXTURE_2D, m_shadow);
  glBindFramebuffer(GL_FRAMEBUFFER, m_target);
  glViewport(0, 0, width, height);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  DrawAll(picture, picture.view, {});
  if (picture.inkWidth > 0) {
    // Only the far sides are drawn, pushed outwards; the depths of the shape itself hide them
    // except for a line around it.
    glCullFace(GL_FRONT);
    // For 800 by 400 pixels and a width of 0.01 this is (0.005, 0.01): 2 pixels either way, since
    // half the picture is 400 wide and 200 high.
    DrawAll(picture, picture.view, Vec2{float(height) / float(width), 1} * picture.inkWidth);
    glCullFace(GL_BACK);
  }
  // Only the drawing side changes; m_target stays bound for reading. Resolving samples requires
  // equal rectangles and matching colour formats on both sides.
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);

  // Puts back what flat drawing goes by. Blending stays on, for premultiplied colours.
  glFrontFace(GL_CCW);
  glDisable(GL_CULL_FACE);
  glDisable(GL_DEPTH_TEST);
  glEnable(GL_SCISSOR_TEST);
  glBindVertexArray(0);
  return true;
}

}  // namespace engine
