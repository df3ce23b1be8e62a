#include "engine/draw/Distortion.h"

#include <algorithm>
#include <set>

#include "engine/draw/Camera.h"
#include "engine/draw/CameraPass.h"
#include "engine/draw/Renderer.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr float kKept = 20;  // seconds
constexpr const char* kSceneColor = "_SceneColor";

std::vector<const Distortion*> s_sources;
std::shared_ptr<RenderTexture> s_copy;
double s_lastUsed = 0;

Task<> LetGoLater() {
  while (s_copy) {
    co_await RealSeconds(kKept);
    if (Time::Real() - s_lastUsed < kKept) continue;
    s_copy = nullptr;
    Material::SetGlobalTexture(kSceneColor, nullptr);
  }
}

// What lies behind such a layer is copied just before it is drawn.
class DistortionPass final : public CameraPass {
 public:
  void Run(CameraFrame& frame) override {
    int next = -32768;
    for (const int layer : Distortion::LayersSeenBy(frame.camera)) {
      frame.DrawObjects({.firstSortingLayer = next, .lastSortingLayer = layer});
      CopyFrom(frame);
      frame.DrawObjects(
          {.firstSortingLayer = layer, .lastSortingLayer = layer, .materialPass = Distortion::Pass});
      next = layer + 1;
    }
    frame.DrawObjects({.firstSortingLayer = next});
  }

 private:
  static void CopyFrom(CameraFrame& frame) {
    const int width = int(frame.PixelSize().x), height = int(frame.PixelSize().y);
    s_lastUsed = Time::Real();
    if (!s_copy) {
      s_copy = RenderTexture::Create(width, height);
      Material::SetGlobalTexture(kSceneColor, s_copy);
      LetGoLater().Start();
    }
    s_copy->Resize(width, height);
    frame.CopyTo(*s_copy);
  }
};

// Drawing by passes costs more than the usual way, so there is one only while it is needed.
std::unique_ptr<DistortionPass> s_pass;

}  // namespace

void Distortion::OnEnabled() {
  s_sources.push_back(this);
  if (s_pass) return;
  s_pass = std::make_unique<DistortionPass>();
  CameraPass::Add(CameraPass::Stage::Objects, s_pass.get());
}

void Distortion::OnDisabled() {
  std::erase(s_sources, this);
  if (s_sources.empty()) s_pass = nullptr;
}

std::vector<int> Distortion::LayersSeenBy(const Camera& camera) {
  static const int firstWindow = SortingLayer("UI").Value();
  const Rect view = camera.View();
  std::set<int> layers;
  for (const Distortion* source : s_sources) {
    const auto* renderer = source->GetNode().Get<Renderer>();
    if (!renderer || !renderer->IsRunning() || !(camera.cullingMask >> renderer->CameraLayer() & 1)) continue;
    const Rect bounds = renderer->Bounds();
    const bool isSeen = bounds.width > 0 && bounds.x < view.Right() && bounds.Right() > view.x &&
                        bounds.y < view.Top() && bounds.Top() > view.y;
    if (isSeen && renderer->sortingLayer.Value() < firstWindow) layers.insert(renderer->sortingLayer.Value());
  }
  return {layers.begin(), layers.end()};
}

bool Distortion::HoldsCopy() { return s_copy != nullptr; }

}  // namespace engine
