#include "engine/ui/Canvas.h"

#include <algorithm>
#include <tuple>

#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/RectTransform.h"
#include "engine/window/Window.h"

namespace engine {
namespace {

std::vector<Canvas*> s_running;  // in the order in which they were enabled
Ref<Camera> s_overlayCamera;     // shows what lies over everything; its world is measured in pixels

void FitOverlayCamera() {
  if (!s_overlayCamera) {
    Node* node = Node::Create("OverlayCamera");
    node->KeepOnSceneChange();
    s_overlayCamera = node->Add<Camera>();
    s_overlayCamera->cullingMask = 1u << Canvas::OverlayLayer;
    s_overlayCamera->clears = false;
    s_overlayCamera->order = 1 << 20;
  }
  const Vec2 page = Window::Size();
  s_overlayCamera->orthographicSize = page.y / 2;
  if (s_overlayCamera->GetNode().Position().XY() != page / 2)
    s_overlayCamera->GetNode().SetPosition(page / 2);
}

struct Painter {
  DrawList& list;
  const Canvas& canvas;

  // `seen` is the part of the world in which this node can be seen.
  void Draw(Node& node, CanvasGroup::State state, const Rect& seen) {
    if (RectTransform* rectangle = RectTransform::Of(node)) {
      const RectTransform::Roles& parts = rectangle->Parts();
      if (parts.canvas && parts.canvas != &canvas && parts.canvas->IsDrawnAlone()) return;
      if (parts.group) state = state.Below(*parts.group);
      if (state.alpha <= 0) return;
      const bool fadesAsOne = (parts.group || parts.canvas == &canvas) && !node.Children().empty();
      if (fadesAsOne && state.alpha < 1) {
        const Rect bounds = rectangle->ContentBounds();
        const Node* parent = node.Parent();
        if (list.BeginFade(state.alpha, parent ? WorldBounds(parent->World(), bounds) : bounds)) {
          state.alpha = 1;
          DrawParts(node, state, seen);
          return list.EndFade();
        }
      }
    }
    DrawParts(node, state, seen);
  }

  void DrawParts(Node& node, const CanvasGroup::State& state, const Rect& seen) {
    RectTransform* rectangle = RectTransform::Of(node);
    bool clips = false;
    Rect inner = seen;
    RectMask::List entries;
    if (rectangle) {
      const RectTransform::Roles& parts = rectangle->Parts();
      if (parts.graphic) {
        list.NextIsBy(node);
        Guarded("drawing", [&] { parts.graphic->Draw(list, state.alpha); });
      }
      if (parts.mask) {
        const Rect shown = WorldBounds(node.World(), rectangle->LocalRect());
        inner = Common(seen, shown);
        if (inner.IsEmpty()) return;
        list.PushClip(shown);
        clips = true;
        entries = parts.mask->ListIn(shown);
      }
    }
    const auto& children = node.Children();
    if (!children.empty()) {
      const Affine& world = node.World();
      for (Node* child : children) {
        if (!child->IsActive()) continue;
        if (RectTransform* below = RectTransform::Of(*child)) {
          const Rect bounds = below->ContentBounds();
          if (bounds.width <= 0 && bounds.height <= 0) continue;
          const Rect common = Common(WorldBounds(world, bounds), inner);
          if (common.width < 0 || common.height < 0) continue;
        }
        const bool isList = child == entries.content;
        if (isList) list.PushClip(entries.room, entries.fadesAbove, entries.fadesBelow);
        Draw(*child, state, inner);
        if (isList) list.PopClip();
      }
    }
    if (clips) list.PopClip();
  }
};

}  // namespace

// ---------------------------------------------------------------- life

void Canvas::OnAttached() { m_rectangle = &RectTransform::Ensure(GetNode()); }

void Canvas::OnEnabled() {
  m_rectangle->Parts().canvas = this;
  s_running.push_back(this);
  Renderer::OnEnabled();
}

void Canvas::OnDisabled() {
  m_rectangle->Parts().canvas = nullptr;
  std::erase(s_running, this);
  Renderer::OnDisabled();
}

Canvas* Canvas::Parent() const {
  for (const Node* node = GetNode().Parent(); node; node = node->Parent()) {
    const RectTransform* rectangle = RectTransform::Of(*node);
    if (rectangle && rectangle->Parts().canvas) return rectangle->Parts().canvas;
  }
  return nullptr;
}

const Canvas& Canvas::Root() const {
  const Canvas* root = this;
  while (const Canvas* parent = root->Parent()) root = parent;
  return *root;
}

bool Canvas::IsDrawnAlone() const { return overrideSorting || !Parent(); }

// ---------------------------------------------------------------- its place on the screen

void Canvas::FitAll() {
  for (size_t i = 0; i < s_running.size(); ++i) {  // whoever hears of a new size may open and close others
    if (!s_running[i]->Parent()) s_running[i]->Fit();
  }
}

void Canvas::Fit() {
  if (!camera) FitOverlayCamera();
  const Camera& shownBy = *GetCamera();
  const float factor = ScaleFactor();
  if (factor <= 0) return;
  const Vec2 size = shownBy.PixelRect().Size() / factor;
  const float scale = 2 * shownBy.orthographicSize / size.y;
  const Vec2 fromMiddle = (m_rectangle->Pivot() - Vec2{0.5f, 0.5f}) * size * scale;
  const Vec2 place = shownBy.GetNode().Position().XY() + fromMiddle;
  Node& node = GetNode();
  if (m_rectangle->Size() != size) m_rectangle->SetSize(size);
  if (node.Position().XY() != place) node.SetPosition({place, node.Position().z});
  if (node.LocalScale().x != scale) node.SetLocalScale(scale);
}

Camera* Canvas::GetCamera() const {
  Camera* chosen = Root().camera.Get();
  return chosen ? chosen : s_overlayCamera.Get();
}

float Canvas::ScaleFactor() const {
  const Canvas& root = Root();
  const Camera* shownBy = GetCamera();
  const Vec2 pixels = shownBy ? shownBy->PixelRect().Size() : Window::Size();
  return std::min(pixels.x / root.referenceSize.x, pixels.y / root.referenceSize.y);
}

Vec2 Canvas::ScreenToWorld(Vec2 screen) const {
  const Camera* shownBy = GetCamera();
  return shownBy ? shownBy->ScreenToWorldPoint(screen).XY() : screen;
}

Vec2 Canvas::WorldToScreen(Vec3 world) const {
  const Camera* shownBy = GetCamera();
  return shownBy ? shownBy->WorldToScreenPoint(world).XY() : world.XY();
}

Vec2 Canvas::MiddleOnScreen(const Node& node) {
  const Vec2 middle = RectTransform::Of(node)->LocalRect().Center();
  return node.GetInParent<Canvas>()->WorldToScreen(node.ToWorld(middle));
}

// ---------------------------------------------------------------- drawing

void Canvas::Draw(DrawList& list) {
  if (!IsDrawnAlone()) return;
  const Node* parent = GetNode().Parent();
  Painter{list, *this}.Draw(GetNode(), parent ? CanvasGroup::At(*parent) : CanvasGroup::State(), list.View());
}

int Canvas::CameraLayer() const { return Root().camera ? GetNode().Layer() : OverlayLayer; }

Rect Canvas::Bounds() const { return WorldBounds(GetNode().World(), m_rectangle->LocalRect()); }

std::vector<Canvas*> Canvas::All() {
  struct Place {
    int camera;
    SortingLayer layer;
    int order;
    Canvas* canvas;
  };
  std::vector<const Camera*> cameras;
  for (const Camera* base : Camera::All()) {
    cameras.push_back(base);
    for (const auto& overlay : base->stack) cameras.push_back(overlay.Get());
  }
  std::vector<Place> places;
  for (Canvas* canvas : s_running) {
    if (!canvas->IsDrawnAlone()) continue;
    const auto camera = std::find(cameras.begin(), cameras.end(), canvas->GetCamera()) - cameras.begin();
    places.push_back({int(camera), canvas->sortingLayer, canvas->sortingOrder, canvas});
  }
  std::stable_sort(places.begin(), places.end(), [](const Place& a, const Place& b) {
    return std::tie(a.camera, a.layer, a.order) < std::tie(b.camera, b.layer, b.order);
  });
  std::vector<Canvas*> canvases;
  for (const Place& place : places) canvases.push_back(place.canvas);
  return canvases;
}

}  // namespace engine
