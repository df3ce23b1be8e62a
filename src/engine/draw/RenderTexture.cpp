/*
 * Keeps a texture and its drawing target on the graphics chip, both made at first use and
 * remembered with the session they belong to. When the session has changed, the next use makes new
 * ones.
 */
#include "engine/draw/RenderTexture.h"

#include <algorithm>

#include "engine/draw/Gpu.h"

namespace engine {

std::shared_ptr<RenderTexture> RenderTexture::Create(int width, int height) {
  return std::shared_ptr<RenderTexture>(
      new RenderTexture(std::max(width, 1), std::max(height, 1), Filter::Linear));
}

RenderTexture::~RenderTexture() { Free(); }

void RenderTexture::Free() const {
  // A target number means something only in the session that made it, so one from an earlier
  // session is just forgotten.
  if (m_target && m_session == Gpu::Session()) Gpu::Get().FreeTarget(m_target);
  m_target = 0;
  FreeHandle();
}

void RenderTexture::Resize(int width, int height) {
  width = std::max(width, 1), height = std::max(height, 1);
  if (width == m_width && height == m_height) return;
  Free();
  m_width = width, m_height = height;
}

uint32_t RenderTexture::GpuHandle() const {
  if (m_handle && m_session == Gpu::Session()) return m_handle;
  m_session = Gpu::Session();
  Gpu& gpu = Gpu::Get();
  m_handle = gpu.CreateTexture(m_width, m_height, 1, Gpu::Format::Color, m_filter);
  m_target = gpu.CreateTarget(m_handle, m_width, m_height);
  return m_handle;
}

uint32_t RenderTexture::GpuTarget() const {
  // Called for its effect: it makes or renews m_target along with the texture.
  GpuHandle();
  return m_target;
}

bool RenderTexture::IsLost() const { return Gpu::Session() && (!m_handle || m_session != Gpu::Session()); }

Picture RenderTexture::Read() const {
  // Without a session there is nothing to read, so a blank picture of the same size is returned.
  return Gpu::Session() ? ReadPicture(GpuTarget(), {0, 0, m_width, m_height}) : Picture(m_width, m_height);
}

}  // namespace engine
