// The graphics chip through OpenGL ES 3, in whatever window SDL has made current.
#include <GLES3/gl3.h>

#include <cmath>
#include <map>

#include "engine/base/Log.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/GlesPieces.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Shaders.h"
#include "engine/draw/SolidPainter.h"
#include "engine/loop/Time.h"

namespace engine {
namespace {

// Software drivers unpack blocks inside, one picture after another, and keep both.
bool ReadsBlocks() {
  const auto text = [](GLenum name) {
    // glGetString gives null without a current context, and a string_view must not be built from
    // that.
    const auto* found = reinterpret_cast<const char*>(glGetString(name));
    return std::string_view(found ? found : "");
  };
  const std::string_view driver = text(GL_RENDERER);
  for (const char* software : {"llvmpipe", "softpipe", "SwiftShader"}) {
    if (driver.find(software) != std::string_view::npos) return false;
  }
  return text(GL_EXTENSIONS).find("GL_KHR_texture_compression_astc_ldr") != std::string_view::npos;
}

constexpr GLenum kAstc4 = 0x93B0, kAstc5 = 0x93B2, kAstc6 = 0x93B4;  // of GL_KHR_texture_compression_astc_ldr

struct FormatOnChip {
  GLenum kept;
  int blockSide = 1;
};
FormatOnChip OnChip(Gpu::Format format) {
  switch (format) {
    case Gpu::Format::Color:
      return {GL_RGBA8};
    case Gpu::Format::Distance:
      return {GL_R16F};
    case Gpu::Format::Blocks4:
      return {kAstc4, 4};
    case Gpu::Format::Blocks5:
      return {kAstc5, 5};
    case Gpu::Format::Blocks6:
      return {kAstc6, 6};
  }
  // Reached only by a value outside the enum.
  return {GL_RGBA8};
}

// A linked program and the properties that its materials may set.
struct Program {
  // Found by asking the linked program, so a property that the shader declares but doesn't use is
  // absent here.
  struct Property {
    std::string name;
    GLint location;
    GLenum type;
  };
  GLuint id = 0;
  // OpenGL ignores a uniform set at -1, so a shader without one of these needs no special case.
  GLint toView = -1, time = -1;
  std::vector<Property> properties;
};

// Compiles and links the paint code of one shader and sorts its uniforms: two are set by Use, the
// picture is bound by whoever draws, and the rest become properties. A program with id 0 comes
// back if anything failed, already logged.
Program Link(const std::string& name, const std::string& paint) {
  Program program;
  program.id = LinkProgram(kVertexShader, WholeFragmentShader(paint), name);
  if (!program.id) return program;
  GLint isLinked = 0, count = 0;
  glGetProgramiv(program.id, GL_LINK_STATUS, &isLinked);
  if (!isLinked) {
    char reason[1024] = "";
    glGetProgramInfoLog(program.id, sizeof(reason), nullptr, reason);
    LogError("shader " + name + ": " + reason);
    // With the id at 0, Find sees the failure and falls back to the plain shader.
    glDeleteProgram(std::exchange(program.id, 0));
    return program;
  }
  glGetProgramiv(program.id, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char uniform[128];
    GLint size;
    GLenum type;
    glGetActiveUniform(program.id, GLuint(i), sizeof(uniform), nullptr, &size, &type, uniform);
    const GLint location = glGetUniformLocation(program.id, uniform);
    if (std::string_view(uniform) == "toView") {
      program.toView = location;
    } else if (std::string_view(uniform) == "time") {
      program.time = location;
    } else if (std::string_view(uniform) != "picture") {  // that one stays at unit 0
      program.properties.push_back({uniform, location, type});
    }
  }
  return program;
}

// Triangles on their way to the chip.
class Stream {
 public:
  // The vertex array remembers the attributes and the index buffer, so it has to be bound before
  // they are set. Afterwards Bind alone restores them for drawing.
  void Create() {
    glGenVertexArrays(1, &m_array);
    glGenBuffers(2, m_buffers);
    glBindVertexArray(m_array);
    glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_buffers[1]);
    SetAttribute(0, 3, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, position));
    SetAttribute(1, 2, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, uv));
    SetAttribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), offsetof(Vertex, color));
    SetAttribute(3, 2, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, more));
  }
  void Bind() const { glBindVertexArray(m_array); }
  void Send(const std::vector<Vertex>& vertices, const std::vector<uint32_t>& indices) {
    Bind();
    // Unlike the index buffer, this binding is not part of the vertex array, and the other stream
    // may have changed it.
    glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
    // Gives the buffer new contents as a whole, so draws already issued from the old ones are not
    // disturbed.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STREAM_DRAW);
  }

 private:
  GLuint m_array = 0, m_buffers[2] = {};
};

class GpuGles : public Gpu {
 public:
  GpuGles() {
    m_frame.Create();
    m_single.Create();
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glDisable(GL_DITHER);
    // Rows come without padding. With the usual alignment of 4, a row of three half floats, 6
    // bytes, would be read as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
  }

  // ---------------------------------------------------------------- textures and targets

  bool Reads(Format format) const override { return OnChip(format).blockSide == 1 || m_readsBlocks; }

  // The storage is fixed in size here and its contents are undefined until UpdateTexture fills
  // them. Each of the copies has to be filled before drawing, because the smaller ones are sampled
  // as soon as there is more than one.
  Handle CreateTexture(int width, int height, int copies, Format format, Texture::Filter filter) override {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, copies, OnChip(format).kept, width, height);
    const GLint smooth = filter == Texture::Filter::Point ? GL_NEAREST : GL_LINEAR;
    // Smaller copies matter only when shrinking; enlarging reads copy 0 alone.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, copies > 1 ? GL_LINEAR_MIPMAP_LINEAR : smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
  }

  void UpdateTexture(Handle texture, int copy, Area area, Format format, const void* pixels) override {
    ++m_changes;
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    if (const auto [kept, side] = OnChip(format); side > 1) {
      // Blocks cut off by the edge count whole: 10 by 6 pixels in blocks of 4 are 3 * 2 = 6
      // blocks, 96 bytes. OpenGL refuses the call if the size doesn't match.
      const int blocks = (area.width + side - 1) / side * ((area.height + side - 1) / side);
      return glCompressedTexSubImage2D(GL_TEXTURE_2D, copy, area.x, area.y, area.width, area.height, kept,
                                       blocks * 16, pixels);
    }
    const bool color = format == Format::Color;
    glTexSubImage2D(GL_TEXTURE_2D, copy, area.x, area.y, area.width, area.height, color ? GL_RGBA : GL_RED,
                    color ? GL_UNSIGNED_BYTE : GL_HALF_FLOAT, pixels);
  }

  void FreeTexture(Handle texture) override {
    ++m_changes;
    glDeleteTextures(1, &texture);
  }

  Handle CreateTarget(Handle texture, int width, int height) override {
    GLuint target = 0;
    glGenFramebuffers(1, &target);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    m_targets[target] = {width, height, 0};
    const float nothing[4] = {};
    // A clear obeys the scissor, which may still belong to a small area of another target and
    // would leave the rest of this one undefined.
    glDisable(GL_SCISSOR_TEST);
    glClearBufferfv(GL_COLOR, 0, nothing);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, m_target);  // this may happen in the middle of a frame
    return target;
  }

  void FreeTarget(Handle target) override {
    // The stencil is 0 if no mask ever needed it, and deleting 0 does nothing.
    glDeleteRenderbuffers(1, &m_targets[target].stencil);
    m_targets.erase(target);
    glDeleteFramebuffers(1, &target);
    // OpenGL itself goes back to the window when the bound framebuffer is deleted; m_target has to
    // follow.
    if (m_target == target) m_target = 0;
  }

  // ---------------------------------------------------------------- drawing

  void Begin(Handle target, Area viewport) override {
    // Counted here for all that follows: Clear and Draw don't count by themselves.
    ++m_changes;
    m_target = target;
    m_viewport = viewport;
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
    // The viewport doesn't limit clears, only the scissor does.
    SetScissor(viewport);
  }

  void Clear(Color color) override {
    // Draw leaves the scissor at its last batch, which may be a small clip.
    SetScissor(m_viewport);
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
  }

  // Sends the whole list to the chip once, fills a sheet for each fade, then goes through the
  // batches in order. Those without a fade are drawn directly; those with one are represented by
  // their sheet. The counter m_missing collects batches left out along the way, in sheets too.
  int Draw(DrawList& list, const Affine& toView, Area within) override {
    const std::vector<DrawList::Batch> batches = list.Finish();
    m_missing = 0;
    if (batches.empty()) return 0;
    m_toView = toView;
    // The view and the clock are given to a program only when Use switches to it, so forgetting
    // the last one makes the new view arrive. It also picks up material values changed since the
    // last list.
    m_program = nullptr;
    // The marks in the stencil belong to an earlier list, where the same number could mean another
    // mask.
    m_preparedMask = 0;
    m_drawnFrame = Time::Frame();
    m_frame.Send(list.Vertices(), list.Indices());
    FreeOldSheets();  // before any is filled: the phone may sleep in the middle of a frame
    // All sheets first: for each one in between, a phone's chip would store and reload the whole picture.
    for (int fade = 1; fade < int(list.Fades().size()); ++fade) FillSheet(list, batches, fade, within);
    int laid = 0;
    for (const DrawList::Batch& batch : batches) {
      if (!batch.fade) {
        DrawBatch(list, batch, within);
      } else if (std::exchange(laid, batch.fade) != batch.fade) {
        LaySheet(list.Fades()[size_t(batch.fade)], batch.fade, within);
      }
    }
    return m_missing;
  }

  Handle CreateShape(const SolidMesh& mesh) override { return m_solids.CreateShape(mesh); }
  void FreeShape(Handle shape) override { m_solids.FreeShape(shape); }
  bool DrawSolids(Handle target, int width, int height, const SolidPicture& picture) override {
    ++m_changes;
    const bool isDrawn = m_solids.Paint(target, width, height, picture);
    // The painter works outside Use, so m_program no longer tells which program the chip has in
    // use.
    m_program = nullptr;
    Begin(m_target, m_viewport);  // this may happen in the middle of a frame
    return isDrawn;
  }

  void WaitForLastFrame() override {
    // Swaps in a fence for this frame and waits for the previous one: at the end of frame 5 it is
    // frame 4 that must be done. The first call has nothing to wait for.
    const GLsync last = std::exchange(m_drawn, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    // Sends the new fence on its way. The wait in the next call passes no flush flag and relies on
    // this.
    glFlush();
    if (!last) return;
    constexpr GLuint64 kSecond = 1'000'000'000;
    // Gives up after a second, so a stalled driver can't hold the program here for good.
    glClientWaitSync(last, 0, kSecond);
    glDeleteSync(last);
  }

  uint64_t Changes() override {
    // A shader that uses the clock looks different at each moment, so while the last drawn frame
    // had one, each call gives a new number. An m_clockFrame of 0 means that none has been seen.
    if (m_clockFrame && m_clockFrame == m_drawnFrame) ++m_changes;
    return m_changes;
  }

  void CopyViewport(Handle toTarget, int width, int height) override {
    // The scissor would cut the copy too, and it is set for the viewport, not for the target's own
    // pixels.
    glDisable(GL_SCISSOR_TEST);
    // Only the drawing side is switched; reading stays with m_target, whose viewport is copied and
    // scaled if the sizes differ.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, toTarget);
    const Area& v = m_viewport;
    glBlitFramebuffer(v.x, v.y, v.x + v.width, v.y + v.height, 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_target);
    glEnable(GL_SCISSOR_TEST);
  }

  void ReadViewport(uint32_t* pixels) override {
    // Reads from the target of the last Begin. The buffer needs room for width times height
    // pixels, and the call returns only when the chip has drawn them.
    glReadPixels(m_viewport.x, m_viewport.y, m_viewport.width, m_viewport.height, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels);
  }

 private:
  inline static const std::string kPlain = "Sprite", kMask = "Mask";

  struct Target {
    int width, height;
    GLuint stencil;  // made when a mask first needs it
  };

  // What two areas share. Where they don't meet the size is 0, which draws nothing; a negative one
  // would be an error to glScissor and leave the old scissor in force.
  static Area Inside(const Area& a, const Area& b) {
    const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0, std::min(a.x + a.width, b.x + b.width) - x),
            std::max(0, std::min(a.y + a.height, b.y + b.height) - y)};
  }

  // Takes a rectangle of the world to pixels of the viewport. Edges are rounded one by one instead
  // of the size, so rectangles that touch in the world touch here too. The smaller and larger
  // values are sorted because the view may mirror.
  Area ToPixels(const Rect& world) const {
    const Vec3 low = m_toView.Point(world.Min()), high = m_toView.Point(world.Max());
    auto pixel = [](float at, int start, int length) {
      // In a viewport of 800 pixels from 0, the middle is (0 + 1) / 2 * 800 = 400. Holding the
      // value within -2 and 2 keeps huge rectangles from overflowing the int, yet leaves their
      // edges outside the viewport.
      return start + int(std::lround((std::clamp(at, -2.0f, 2.0f) + 1) / 2 * float(length)));
    };
    const int left = pixel(std::min(low.x, high.x), m_viewport.x, m_viewport.width);
    const int bottom = pixel(std::min(low.y, high.y), m_viewport.y, m_viewport.height);
    return {left, bottom, pixel(std::max(low.x, high.x), m_viewport.x, m_viewport.width) - left,
            pixel(std::max(low.y, high.y), m_viewport.y, m_viewport.height) - bottom};
  }

  // Draws one range of the indices that Draw has sent, so m_frame has to be bound. The order
  // matters: the mask comes first because marking pixels changes the program, the scissor and the
  // bound texture.
  void DrawBatch(const DrawList& list, const DrawList::Batch& batch, const Area& within) {
    const GLuint texture = batch.texture->GpuHandle();
    if (!texture) return void(++m_missing);  // its sheet is on the way
    if (batch.mask) PrepareMask(list, batch.mask, within);
    Use(batch.material ? batch.material->Shader() : kPlain, batch.material);
    SetBlend(batch.isSolid ? Blend::None : batch.material ? batch.material->blend : Blend::Normal);
    SetScissor(Inside(within, batch.clip ? ToPixels(list.Clips()[size_t(batch.clip)]) : within));
    // Use may leave a higher unit active, so the picture's unit is chosen again.
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t(batch.firstIndex) * 4));
    if (batch.mask) glDisable(GL_STENCIL_TEST);
  }

  // ---------------------------------------------------------------- fades

  // Draws what fades together onto a sheet as large as the page, at the same place.
  void FillSheet(const DrawList& list, const std::vector<DrawList::Batch>& batches, int fade,
                 const Area& within) {
    // Begin overwrites both, and the rest of the list still needs them.
    const Handle target = m_target;
    const Area viewport = m_viewport;
    auto& [sheet, usedAt] = m_sheets[size_t(fade)];
    if (!sheet) sheet = RenderTexture::Create(1, 1);
    usedAt = Time::Real();
    // What lies behind a veil needs a smaller one, in the same frame.
    sheet->Resize(std::max(sheet->Width(), viewport.x + viewport.width),
                  std::max(sheet->Height(), viewport.y + viewport.height));
    Begin(sheet->GpuTarget(), viewport);
    const Area area = Inside(within, ToPixels(list.Fades()[size_t(fade)].world));
    SetScissor(area);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    // Marks live in the stencil of one target, so they are worthless after a change of target,
    // here and on the way back.
    m_preparedMask = 0;
    for (const DrawList::Batch& batch : batches) {
      if (batch.fade == fade) DrawBatch(list, batch, area);
    }
    m_preparedMask = 0;
    Begin(target, viewport);
  }

  // Each is as large as the screen.
  void FreeOldSheets() {
    constexpr double kStaysUnused = 10;  // seconds
    for (FadeSheet& each : m_sheets) {
      // Only the texture goes; FillSheet makes another when the fade is used again.
      if (each.texture && Time::Real() - each.usedAt > kStaysUnused) each.texture.reset();
    }
  }

  // Lays a filled sheet over the page as one picture, so overlapping things in it fade together
  // instead of showing through each other.
  void LaySheet(const DrawList::Fade& fade, int number, const Area& within) {
    const Texture& sheet = *m_sheets[size_t(number)].texture;
    const Area& v = m_viewport;
    const float width = float(sheet.Width()), height = float(sheet.Height());
    std::vector<Vertex> corners(4);
    // The vertex shader applies the view, so the inverse view places the corners exactly on the
    // viewport's. The second rectangle is the viewport's share of the sheet: 800 pixels from x 100
    // in a sheet 1000 wide start at 0.1 and span 0.8.
    PlaceQuad(corners.data(), m_toView.Inverse(), {-1, -1, 2, 2},
              {float(v.x) / width, float(v.y) / height, float(v.width) / width, float(v.height) / height},
              Color{1, 1, 1, fade.alpha}.Packed());
    Use(kPlain, nullptr);
    SetBlend(Blend::Normal);
    // The same area that FillSheet cleared. Beyond it the sheet may hold remains of earlier
    // frames.
    SetScissor(Inside(within, ToPixels(fade.world)));
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, sheet.GpuHandle());
    m_single.Send(corners, {0, 1, 2, 2, 3, 0});
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
    // The batches that follow take their indices from the frame's stream.
    m_frame.Bind();
  }

  void SetScissor(const Area& area) { glScissor(area.x, area.y, area.width, area.height); }

  // Colours arrive already multiplied by their alpha, which is why no case multiplies the source
  // by it.
  void SetBlend(Blend blend) {
    (blend == Blend::None ? glDisable : glEnable)(GL_BLEND);
    switch (blend) {
      case Blend::Normal:
        return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
      // Adds light but keeps the target's alpha, so a glow doesn't make a transparent target
      // opaque.
      case Blend::Add:
        return glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
      // Where the source is transparent the target shows unchanged: a source of 0.4 with alpha 0.5
      // over 0.5 gives 0.4 * 0.5 + 0.5 * 0.5 = 0.45.
      case Blend::Multiply:
        return glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
      case Blend::None:
        return;
    }
  }

  // Links a shader at its first use and remembers the outcome, failures included, so a broken one
  // is logged once and not compiled again each frame.
  const Program& Find(const std::string& shader) {
    auto [at, isNew] = m_programs.try_emplace(shader);
    if (!isNew) return at->second;
    const std::string paint = FindShader(shader);
    if (paint.empty()) {
      LogWarning("there is no shader " + shader);
    } else {
      at->second = Link(shader, paint);
    }
    // The failed name gets a copy of the plain program. The check for kPlain ends the recursion if
    // that one fails as well.
    if (!at->second.id && shader != kPlain) at->second = Find(kPlain);
    return at->second;
  }

  // Makes a program current with the properties of a material, skipping the work when nothing
  // changed. Materials are compared by address, so a value changed in between goes unnoticed until
  // m_program is forgotten.
  void Use(const std::string& shader, const Material* material) {
    if (m_program && material == m_material && shader == m_shader) return;
    const Program& program = Find(shader);
    if (&program != m_program) {
      glUseProgram(program.id);
      const Affine& m = m_toView;
      // Column by column, as OpenGL expects, with the fourth row 0, 0, 0, 1 that Affine leaves
      // out.
      const float columns[] = {
          m.right.x,   m.right.y,   m.right.z,   0, m.up.x,     m.up.y,     m.up.z,     0,
          m.forward.x, m.forward.y, m.forward.z, 0, m.origin.x, m.origin.y, m.origin.z, 1};
      glUniformMatrix4fv(program.toView, 1, GL_FALSE, columns);
      // A float gets coarser as it grows; below 6284 seconds its steps stay under a thousandth.
      // The jump back to 0 is 1000 full turns, so sin(3 * time) runs on smoothly.
      constexpr double kWaves = 2000 * 3.14159265358979;  // whole ones, of any whole number a second
      glUniform1f(program.time, float(std::fmod(Time::Real(), kWaves)));
      if (program.time >= 0) m_clockFrame = m_drawnFrame;
    }
    m_program = &program;
    m_shader = shader;
    m_material = material;
    // SetProperty counts up before use, so the first texture gets unit 1.
    GLint unit = 0;
    for (const Program::Property& property : program.properties) SetProperty(property, material, unit);
  }

  void SetProperty(const Program::Property& property, const Material* material, GLint& unit) {
    if (property.type == GL_SAMPLER_2D) {
      Asset<Texture> texture = material ? material->GetTexture(property.name) : nullptr;
      if (!texture) texture = Material::GetGlobalTexture(property.name);
      // Asked for before the unit is chosen: CreateTexture and UpdateTexture switch to unit 0, so
      // a texture made or filled at this point would otherwise move the binding below.
      const GLuint handle = (texture ? texture : Texture::White())->GpuHandle();
      glUniform1i(property.location, ++unit);
      glActiveTexture(GL_TEXTURE0 + GLenum(unit));
      glBindTexture(GL_TEXTURE_2D, handle);
      return;
    }
    const Material::Value* set = material ? material->Find(property.name) : nullptr;
    // A property that isn't set is still written, because the program would keep the value of the
    // material before.
    const Material::Value value = set ? *set : Material::Value{};
    switch (property.type) {
      case GL_FLOAT:
        return glUniform1f(property.location, value[0]);
      case GL_FLOAT_VEC2:
        return glUniform2f(property.location, value[0], value[1]);
      case GL_FLOAT_VEC3:
        return glUniform3f(property.location, value[0], value[1], value[2]);
      case GL_FLOAT_VEC4:
        return glUniform4fv(property.location, 1, value.data());
      case GL_INT:
        return glUniform1i(property.location, int(value[0]));
      default:
        return;
    }
  }

  // ---------------------------------------------------------------- masks

  void EnsureStencil() {
    // Attaches to the bound framebuffer, so m_target has to be the bound one, as Begin leaves it.
    auto at = m_targets.find(m_target);
    if (at == m_targets.end() || at->second.stencil) return;  // the window has one
    glGenRenderbuffers(1, &at->second.stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, at->second.stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, at->second.width, at->second.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                              at->second.stencil);
  }

  // Marks the pixels that this mask lets through: they have as many marks as there are masks to be inside of.
  void PrepareMask(const DrawList& list, int mask, const Area& within) {
    glEnable(GL_STENCIL_TEST);
    // Batches in a row with the same mask share its marks.
    if (mask != m_preparedMask) {
      m_preparedMask = mask;
      EnsureStencil();
      // The whole area and not the clip of the batch at hand, since later batches with this mask
      // may have other clips.
      SetScissor(within);
      glClearStencil(0);
      glClear(GL_STENCIL_BUFFER_BIT);
      glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
      m_marks = MarkPixels(list, list.Masks()[size_t(mask)]);
      glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
      // From here on drawing only tests the marks; otherwise each batch would change them.
      glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
      m_frame.Bind();
    }
    glStencilFunc(GL_EQUAL, m_marks, 255);
  }

  // Marks the outer masks first, then counts on from there. A pixel in an outer and an inner mask
  // goes from 0 to 1 to 2, and 2 is returned as the mark to look for. Since only pixels that still
  // have the previous mark are touched, overlapping shapes of one mask count once.
  GLint MarkPixels(const DrawList& list, const DrawList::Mask& mask) {
    const GLint marks = mask.outer ? MarkPixels(list, list.Masks()[size_t(mask.outer)]) : 0;
    glStencilFunc(GL_EQUAL, marks, 255);
    // What lies in the shapes of an outside mask gets a number that no count reaches.
    glStencilOp(GL_KEEP, GL_KEEP, mask.inside ? GL_INCR : GL_INVERT);
    for (const DrawList::MaskShape& shape : mask.shapes) {
      std::vector<Vertex> vertices = shape.corners;
      // The list is const, so the cutoff goes into a copy of the corners.
      for (Vertex& vertex : vertices) vertex.more.x = shape.cutoff;
      std::vector<uint32_t> indices(shape.triangles.begin(), shape.triangles.end());
      // Shapes without triangles of their own are quads of four corners: 8 vertices give 0, 1, 2,
      // 2, 3, 0 and 4, 5, 6, 6, 7, 4.
      for (uint32_t v = 0; indices.size() < vertices.size() / 4 * 6 && shape.triangles.empty(); v += 4) {
        indices.insert(indices.end(), {v, v + 1, v + 2, v + 2, v + 3, v});
      }
      const GLuint texture = shape.texture->GpuHandle();
      Use(kMask, nullptr);
      glActiveTexture(GL_TEXTURE0);
      glBindTexture(GL_TEXTURE_2D, texture);
      m_single.Send(vertices, indices);
      glDrawElements(GL_TRIANGLES, GLsizei(indices.size()), GL_UNSIGNED_INT, nullptr);
    }
    return marks + (mask.inside ? 1 : 0);
  }

  // Asked once, while the window's context is current; Reads answers from it.
  const bool m_readsBlocks = ReadsBlocks();
  Stream m_frame;
  Stream m_single;  // masks and sheets, one at a time
  struct FadeSheet {
    std::shared_ptr<RenderTexture> texture;
    double usedAt = 0;
  };
  // Fades count from 1, so the first place stays empty.
  std::array<FadeSheet, DrawList::MostFades + 1> m_sheets;  // by the number of the fade
  // A map never moves its entries and none is erased, so m_program can point into it.
  std::map<std::string, Program> m_programs;
  SolidPainter m_solids;
  std::map<GLuint, Target> m_targets;
  GLuint m_target = 0;
  Area m_viewport;
  Affine m_toView;
  const Program* m_program = nullptr;  // as it was set last, with the properties of that material
  std::string m_shader;
  // Only compared, never followed, so the material may be gone by now.
  const Material* m_material = nullptr;
  int m_preparedMask = 0;
  GLint m_marks = 0;
  // Starts at 1, so it never equals the 0 that GpuNull gives.
  uint64_t m_changes = 1;
  int m_missing = 0;                            // parts of the list that is drawn
  uint64_t m_drawnFrame = 0, m_clockFrame = 0;  // the last one, and the last in which a shader saw the clock
  GLsync m_drawn = nullptr;                     // signalled once the last frame is
};

}  // namespace

// Needs a current OpenGL context, because the constructor already makes calls to it.
std::unique_ptr<Gpu> CreateGpuGles() { return std::make_unique<GpuGles>(); }

}  // namespace engine
