#pragma once
// A picture that cameras and passes draw into, and that is then drawn like any other.
#include <memory>

#include "engine/draw/Texture.h"

namespace engine {

class RenderTexture : public Texture {
 public:
  static std::shared_ptr<RenderTexture> Create(int width, int height);  // transparent at first
  ~RenderTexture() override;

  void Resize(int width, int height);  // its content is lost when that changes something
  bool IsLost() const;   // nothing was drawn yet in this window: with each window, all of it goes
  Picture Read() const;  // slow: waits for the graphics chip. Transparent in a headless run

  uint32_t GpuHandle() const override;
  uint32_t GpuTarget() const;  // for the graphics back end: what is drawn into

 private:
  using Texture::Texture;
  void Free() const;
  mutable uint32_t m_target = 0;
};

}  // namespace engine
