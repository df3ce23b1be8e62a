/*
 * Keeps the one current back end and moves pictures to and from it. Until Start, and again after
 * Stop, that is a GpuNull, so callers of Get need not check for a window. The session number tells
 * handles of one window from those of the next. SendRows and ReadPicture work through Get, on
 * whichever back end is current.
 */
#include "engine/draw/Gpu.h"

#include <algorithm>

#include "engine/draw/ChipPicture.h"
#include "engine/draw/DrawList.h"

namespace engine {
namespace {

// For headless runs. Nothing is ever drawn, but asking is harmless.
class GpuNull : public Gpu {
  bool Reads(Format) const override { return true; }
  Handle CreateTexture(int, int, int, Format, Texture::Filter) override { return 0; }
  void UpdateTexture(Handle, int, Area, Format, const void*) override {}
  void FreeTexture(Handle) override {}
  Handle CreateTarget(Handle, int, int) override { return 0; }
  void FreeTarget(Handle) override {}
  void Begin(Handle, Area) override {}
  void Clear(Color) override {}
  int Draw(DrawList&, const Affine&, Area) override { return 0; }
  void CopyViewport(Handle, int, int) override {}
  void ReadViewport(uint32_t*) override {}
  Handle CreateShape(const SolidMesh&) override { return 0; }
  void FreeShape(Handle) override {}
  bool DrawSolids(Handle, int, int, const SolidPicture&) override { return true; }
  void WaitForLastFrame() override {}
  uint64_t Changes() override { return 0; }
};

// Textures that outlive the program's other statics may still ask.
std::unique_ptr<Gpu>& Current() {
  // Never deleted, so Get still works while other statics are being destroyed.
  static auto& gpu = *new std::unique_ptr<Gpu>(new GpuNull);
  return gpu;
}
uint32_t s_sessions = 0;
bool s_isOpen = false;

}  // namespace

Gpu& Gpu::Get() { return *Current(); }

uint32_t Gpu::Session() { return s_isOpen ? s_sessions : 0; }

void Gpu::Start() {
  Current() = CreateGpuGles();
  s_isOpen = true;
  ++s_sessions;
}

void Gpu::Stop() {
  // The unique_ptr holds the GpuNull before it deletes the old back end, so calls to Get during
  // that destructor reach the GpuNull.
  Current() = std::make_unique<GpuNull>();
  s_isOpen = false;
}

Gpu::Format FormatOf(const ChipPicture& picture) {
  switch (picture.BlockSide()) {
    case 4:
      return Gpu::Format::Blocks4;
    case 5:
      return Gpu::Format::Blocks5;
    case 6:
      return Gpu::Format::Blocks6;
    default:
      return Gpu::Format::Color;
  }
}

size_t SendRows(Gpu::Handle texture, const ChipPicture& picture, NextRows& next, size_t mostBytes) {
  const int side = picture.BlockSide();
  size_t sent = 0;
  while (sent < mostBytes && next.copy < int(picture.Copies().size())) {
    const ChipPicture::Copy& copy = picture.Copies()[size_t(next.copy)];
    // Rounded up: a height of 10 in blocks of 4 is 3 rows, and the last one sends only 2 pixels of
    // height.
    const int rows = (copy.height + side - 1) / side;
    const size_t rowBytes = copy.size / size_t(rows);
    // At least one row goes out even if it exceeds the budget; otherwise a small budget would
    // never finish a wide picture.
    const int count = int(std::clamp((mostBytes - sent) / rowBytes, size_t(1), size_t(rows - next.row)));
    const int y = next.row * side, height = std::min(count * side, copy.height - y);
    Gpu::Get().UpdateTexture(texture, next.copy, {0, y, copy.width, height}, FormatOf(picture),
                             picture.Bytes(copy) + size_t(next.row) * rowBytes);
    sent += size_t(count) * rowBytes;
    next.row += count;
    if (next.row == rows) ++next.copy, next.row = 0;
  }
  return sent;
}

Picture ReadPicture(Gpu::Handle target, Gpu::Area area) {
  std::vector<uint32_t> rows(size_t(area.width) * size_t(area.height));
  Gpu::Get().Begin(target, area);
  Gpu::Get().ReadViewport(rows.data());
  Picture picture(area.width, area.height);
  const uint32_t* from = rows.data();
  for (int y = area.height - 1; y >= 0; --y) {
    for (int x = 0; x < area.width; ++x, ++from) {
      const uint32_t a = *from >> 24;
      // Undoes the multiplication by alpha, rounded: 64 at alpha 128 gives (16320 + 64) / 128 =
      // 128. Colours above their alpha are held at 255, and alpha 0 gives black instead of a
      // division by zero.
      auto divided = [&](uint32_t c) { return uint8_t(a ? std::min(255u, (c * 255 + a / 2) / a) : 0); };
      picture.At(x, y) = {divided(*from & 255), divided(*from >> 8 & 255), divided(*from >> 16 & 255),
                          uint8_t(a)};
    }
  }
  return picture;
}

}  // namespace engine
