/*
 * Tells whether the textures and letters needed to show a node are ready, by drawing it into a
 * trial list and asking each texture found there for its handle. The overloads for a node go
 * through IsAllHere, which settles the layout, walks the tree with DrawAll and ends in the
 * overload for a drawn list. The one without arguments does this for each active root.
 */
#include "engine/draw/Sheets.h"
#include "engine/draw/DrawList.h"

#include <algorithm>

#include "engine/draw/Camera.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace engine {
namespace {

constexpr Rect kWholeWorld{-1e6f, -1e6f, 2e6f, 2e6f};

bool IsKeptOutOfSight(const Node& node) {
  const RectTransform* rectangle = RectTransform::Of(node);
  const CanvasGroup* group = rectangle ? rectangle->Parts().group : nullptr;
  // A group at alpha 0 that still blocks raycasts is not passed over. DrawAll asks this of
  // children only, so a hidden node can itself be the place in question.
  return group && group->alpha <= 0 && !group->blocksRaycasts;
}

using Cameras = std::vector<const Camera*>;

// Places in the world are larger than what is seen of them.
bool IsInView(const Renderer& renderer, const Cameras& cameras) {
  return std::ranges::any_of(cameras, [&](const Camera* camera) {
    const Rect common = Common(camera->View(), renderer.Bounds());
    // Rectangles that merely touch, with a common width or height of 0, count as seen. The shift
    // picks the layer's bit: mask 4 and layer 2 give 1.
    return camera->cullingMask >> renderer.CameraLayer() & 1 && common.width >= 0 && common.height >= 0;
  });
}

void DrawAll(const Node& node, DrawList& trial, const Cameras& cameras) {
  for (Component* component : node.AllComponents()) {
    if (!component->IsEnabled()) continue;
    auto* graphic = dynamic_cast<Graphic*>(component);
    auto* renderer = dynamic_cast<Renderer*>(component);
    // A canvas is skipped because the walk reaches its graphics one by one; these are drawn
    // whether or not a camera sees them.
    if (!graphic && (!renderer || dynamic_cast<Canvas*>(renderer) || !IsInView(*renderer, cameras))) continue;
    Guarded("drawing", [&] { graphic ? graphic->Draw(trial, 1) : renderer->Draw(trial); });
  }
  for (const Node* child : node.Children()) {
    if (child->IsActive() && !IsKeptOutOfSight(*child)) DrawAll(*child, trial, cameras);
  }
}

bool IsAllHere(const Node& place, const Cameras& cameras) {
  if (!DoSheetsComeLater()) return true;
  // The graphics need their final rectangles before they are drawn.
  Layout::Settle();
  // One list serves every call and is started anew each time, so the result has to be read before
  // the next call.
  static DrawList& trial = *new DrawList;
  trial.Start(kWholeWorld, 1);
  // Made before the drawing and asked after it, so that it spans the letters the trial needs.
  const GlyphAtlas::Order letters;
  DrawAll(place, trial, cameras);
  return AreSheetsHere(trial) && letters.IsHere();
}

}  // namespace

bool AreSheetsHere(const Node& place) {
  const std::vector<Camera*> running = Camera::All();
  return IsAllHere(place, Cameras(running.begin(), running.end()));
}

// Only what this one camera sees of the world's renderers counts, whichever others are running.
bool AreSheetsHere(const Node& place, const Camera& lens) { return IsAllHere(place, Cameras{&lens}); }

// What is laid out for that may bring new ones.
bool AreSheetsHere() {
  bool areHere = true;
  const std::vector<Node*> roots = Scene::Roots();
  for (const Node* root : roots) {
    // The call stands to the left of && so that each active root is asked even after another has
    // said no.
    if (root->IsActive()) areHere = AreSheetsHere(*root) && areHere;
  }
  return areHere;
}

bool AreSheetsHere(DrawList& drawn) {
  bool areHere = true;  // all are asked for, so that they come together
  for (const DrawList::Batch& batch : drawn.Finish()) areHere = batch.texture->GpuHandle() && areHere;
  for (const DrawList::Mask& mask : drawn.Masks()) {
    for (const DrawList::MaskShape& shape : mask.shapes) areHere = shape.texture->GpuHandle() && areHere;
  }
  return areHere;
}

}  // namespace engine
