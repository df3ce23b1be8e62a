#pragma once
// The narrow door to the graphics chip: two back ends, one over OpenGL ES 3 for windows shown or not, and one
// that does nothing, for headless runs. Only files of engine/draw, engine/text and engine/window use it.
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Material.h"
#include "engine/draw/Solids.h"

namespace engine {

class ChipPicture;
class Gpu {
 public:
  using Handle = uint32_t;  // 0 is nothing: the window, as a target
  enum class Format {
    Color,
    Distance,  // one half float each, for letters
    Blocks4,
    Blocks5,
    Blocks6  // colours in blocks of so many pixels a side, 16 bytes each
  };
  struct Area {
    int x = 0, y = 0, width = 0, height = 0;  // pixels from the lower left corner
    bool operator==(const Area&) const = default;
  };

  static Gpu& Get();
  static void Start();  // in the window that was just opened
  static void Stop();
  static uint32_t Session();  // 0 without a window; handles are worth nothing in the next one

  virtual ~Gpu() = default;
  virtual bool Reads(Format format) const = 0;  // not every chip reads blocks
  // Pixels are rows from the bottom, colours multiplied by their alpha. A texture may come with smaller
  // copies of itself, each half as large as the one before; the first has the number 0 and is the texture
  // itself.
  virtual Handle CreateTexture(int width, int height, int copies, Format format, Texture::Filter filter) = 0;
  virtual void UpdateTexture(Handle texture, int copy, Area area, Format format, const void* pixels) = 0;
  virtual void FreeTexture(Handle texture) = 0;
  virtual Handle CreateTarget(Handle texture, int width, int height) = 0;  // that texture, made transparent
  virtual void FreeTarget(Handle target) = 0;

  virtual void Begin(Handle target, Area viewport) = 0;  // where what follows is drawn
  virtual void Clear(Color color) = 0;                   // the viewport
  // `toView` takes the world to the viewport: (-1, -1) is its lower left corner, (1, 1) its upper right one.
  // Only pixels of the viewport inside `within` change. Returns how many parts are missing: their sheets are on the way.
  virtual int Draw(DrawList& list, const Affine& toView, Area within) = 0;
  // What the viewport shows, into a texture's target of that size.
  virtual void CopyViewport(Handle toTarget, int width, int height) = 0;
  virtual void ReadViewport(uint32_t* pixels) = 0;  // rows from the bottom
  // --- in depth ---
  virtual Handle CreateShape(const SolidMesh& mesh) = 0;
  virtual void FreeShape(Handle shape) = 0;
  // False: not yet, ask again in the next frame. The first picture takes several, so that none of them takes long.
  virtual bool DrawSolids(Handle target, int width, int height, const SolidPicture& picture) = 0;

  // At the end of a frame, until the one before it is drawn: the processor gets on with the next one while
  // the chip draws this.
  virtual void WaitForLastFrame() = 0;

  // Another number after anything was drawn, cleared or changed, and always while a shader watches the clock.
  virtual uint64_t Changes() = 0;
};

std::unique_ptr<Gpu> CreateGpuGles();

Gpu::Format FormatOf(const ChipPicture& picture);
// The rows of a picture that go to its texture next; a large one takes several frames.
struct NextRows {
  int copy = 0, row = 0;  // rows of blocks, where it has blocks
};
// Sends some, or all, and returns how many bytes that were: 0 when there were none left.
size_t SendRows(Gpu::Handle texture, const ChipPicture& picture, NextRows& next, size_t mostBytes);

Picture ReadPicture(Gpu::Handle target, Gpu::Area area);  // slow: waits for the chip

}  // namespace engine
