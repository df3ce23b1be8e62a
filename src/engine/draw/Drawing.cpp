#include "engine/draw/Drawing.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guard.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CameraPass.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Gpu.h"
#include "engine/window/Window.h"

namespace engine {
namespace {

struct AddedPass {
  CameraPass::Stage stage;
  CameraPass* pass;
};
std::vector<AddedPass> s_passes;
Drawing::Counts s_counts;

Gpu::Area ToPixels(const Rect& rect) {
  const int x = int(std::lround(rect.x)), y = int(std::lround(rect.y));
  return {x, y, int(std::lround(rect.Right())) - x, int(std::lround(rect.Top())) - y};
}

bool RunPasses(CameraPass::Stage stage, CameraFrame& frame) {
  bool any = false;
  for (size_t i = 0; i < s_passes.size(); ++i) {
    if (s_passes[i].stage != stage) continue;
    any = true;
    Guarded("camera pass", [&] { s_passes[i].pass->Run(frame); });
  }
  return any;
}

void DrawObjects(CameraFrame& frame) {
  RunPasses(CameraPass::Stage::BeforeObjects, frame);
  if (!RunPasses(CameraPass::Stage::Objects, frame)) frame.DrawObjects();
  RunPasses(CameraPass::Stage::AfterObjects, frame);
}

}  // namespace

// ---------------------------------------------------------------- passes

CameraPass::~CameraPass() { Remove(this); }

void CameraPass::Add(Stage stage, CameraPass* pass) { s_passes.push_back({stage, pass}); }

void CameraPass::Remove(CameraPass* pass) {
  std::erase_if(s_passes, [pass](const AddedPass& each) { return each.pass == pass; });
}

CameraFrame::CameraFrame(const Camera& camera)
    : camera(camera), isOverlay(camera.type == CameraType::Overlay), m_toView(camera.ToView()) {
  const Camera* base = camera.BaseCamera();
  m_target = base && base->target ? base->target->GpuTarget() : 0;
  const Gpu::Area area = ToPixels(camera.PixelRect());
  m_area = {float(area.x), float(area.y), float(area.width), float(area.height)};
}

void CameraFrame::DrawObjects(const ObjectFilter& filter) {
  static DrawList& list = *new DrawList;  // keeps its memory from frame to frame
  Gpu& gpu = Gpu::Get();
  list.Start(camera.View(), m_area.height / std::max(2 * camera.orthographicSize, 1e-6f));
  s_counts.renderers += DrawOrder::Draw(list, filter, camera.cullingMask);
  const Rect& clip = filter.clip;
  const Rect within{m_area.x + clip.x * m_area.width, m_area.y + clip.y * m_area.height,
                    clip.width * m_area.width, clip.height * m_area.height};
  gpu.Begin(m_target, ToPixels(m_area));
  gpu.Draw(list, m_toView, ToPixels(within));
  s_counts.drawCalls += list.BatchCount();
  s_counts.triangles += int(list.Indices().size() / 3);
}

void CameraFrame::CopyTo(RenderTexture& copy) {
  const uint32_t to = copy.GpuTarget();
  Gpu::Get().Begin(m_target, ToPixels(m_area));
  Gpu::Get().CopyViewport(to, copy.Width(), copy.Height());
}

void CameraFrame::Filter(const Material& material) {
  static std::shared_ptr<RenderTexture>& before = *new std::shared_ptr<RenderTexture>;
  const int width = int(m_area.width), height = int(m_area.height);
  if (!before) before = RenderTexture::Create(width, height);
  before->Resize(width, height);
  CopyTo(*before);
  DrawList list;
  list.Start({-1, -1, 2, 2}, m_area.height / 2);
  const Vertex corners[] = {{{-1, -1}, {0, 0}}, {{-1, 1}, {0, 1}}, {{1, 1}, {1, 1}}, {{1, -1}, {1, 0}}};
  list.AddQuads(corners, *before, &material);
  Gpu::Get().Begin(m_target, ToPixels(m_area));
  Gpu::Get().Draw(list, {}, ToPixels(m_area));
}

Vec2 CameraFrame::PixelSize() const { return m_area.Size(); }

// ---------------------------------------------------------------- the frame

void Drawing::DrawFrame() {
  if (!Gpu::Session()) return;
  s_counts = {};
  DrawOrder::Settle();
  Gpu& gpu = Gpu::Get();
  const std::vector<Camera*> cameras = Camera::All();
  const bool isCovered = std::any_of(cameras.begin(), cameras.end(), [](const Camera* camera) {
    return !camera->target && camera->clears && camera->viewport == Rect{0, 0, 1, 1};
  });
  if (!isCovered) {
    const Vec2 page = Window::Size();
    gpu.Begin(0, {0, 0, int(page.x), int(page.y)});
    gpu.Clear({0, 0, 0, 1});
  }
  for (const Camera* camera : cameras) {
    CameraFrame frame(*camera);
    if (frame.PixelSize().x < 1 || frame.PixelSize().y < 1) continue;
    if (camera->clears) {
      gpu.Begin(frame.m_target, ToPixels(frame.m_area));
      gpu.Clear(camera->background);
    }
    DrawObjects(frame);
    for (const auto& overlay : camera->stack) {
      if (!overlay || !overlay->IsRunning() || overlay->type != CameraType::Overlay) continue;
      CameraFrame above(*overlay);
      DrawObjects(above);
    }
    RunPasses(CameraPass::Stage::AfterAll, frame);
  }
  Texture::SendOneAhead();
}

Picture Drawing::Capture() {
  if (!Gpu::Session()) return {};
  DrawFrame();
  const Vec2 page = Window::Size();
  Picture picture = ReadPicture(0, {0, 0, int(page.x), int(page.y)});
  for (Picture::Pixel& pixel : picture.Pixels()) pixel.a = 255;
  return picture;
}

Drawing::Counts Drawing::LastFrame() { return s_counts; }

}  // namespace engine
