/*
 * Descriptions sink into the smallest box that alone touches them, and a view walking the boxes
 * asks for or gives up what they hold. That walk only marks wishes in the manager; its Update, run
 * afterwards, destroys and makes the nodes. A box passes on its own objects only when isInside
 * flips, so a still camera asks for nothing anew.
 */
#include "app/developer/SceneObjects.h"

#include "assets/AssetManager.h"

namespace app {

using engine::Rect;

static bool Overlap(const Rect& a, const Rect& b) {
  return a.x <= b.x + b.width && b.x <= a.x + a.width && a.y <= b.y + b.height && b.y <= a.y + a.height;
}

Rect ObjData::GetObjBounds() const {
  const engine::Vec2 whole{scale.x * size.x, scale.y * size.y};
  return {pos.x - whole.x / 2, pos.y - whole.y / 2, whole.x, whole.y};
}

// ---------------------------------------------------------------- objects

void ObjManager::LoadAsync(const ObjData& data) {
  // A known uid keeps its old data and its node and is only wanted again, so Unload and LoadAsync
  // between two updates cancel out.
  m_objects.try_emplace(data.uid, SceneObjData{data, {}}).first->second.isWanted = true;
}

void ObjManager::Unload(int uid) {
  if (const auto at = m_objects.find(uid); at != m_objects.end()) at->second.isWanted = false;
}

// One without a template is there as nothing.
void ObjManager::Update() {
  std::erase_if(m_objects, [](const auto& entry) {
    const SceneObjData& each = entry.second;
    if (!each.isWanted) assets::AssetManager::DestroyAsset(each.data.resPath, each.obj.Get());
    return !each.isWanted;
  });
  for (auto& [uid, each] : m_objects) {
    // Marked before the attempt, so a missing template is tried once and not in every frame.
    if (std::exchange(each.isMade, true)) continue;
    each.obj = assets::AssetManager::InstAsset(each.data.resPath, m_parent.Get());
    if (!each.obj) continue;
    each.obj->SetPosition(each.data.pos);
    each.obj->SetLocalScale({each.data.scale.x, each.data.scale.y, 1});
  }
}

// ---------------------------------------------------------------- boxes

void Tree::Quarter::Insert(const ObjData& data) {
  if (depth < maxDepth && children.empty()) {
    const float width = bound.width / 2, height = bound.height / 2;
    for (const float x : {bound.x, bound.x + width}) {
      for (const float y : {bound.y, bound.y + height})
        children.push_back({{x, y, width, height}, depth + 1});
    }
  }
  Quarter* only = nullptr;
  int count = 0;
  for (Quarter& child : children) {
    if (Overlap(child.bound, data.GetObjBounds())) only = &child, ++count;
  }
  // Bounds of x 2 to 4 and y 3 to 7 in a root from -100 to 100 sink to the 12.5 wide box at depth
  // 4, as y crosses 6.25 there. What touches no child stays here as well.
  if (count == 1) return only->Insert(data);
  objects.push_back(data);
}

void Tree::Quarter::Inside(const Rect& view, ObjManager& manager) {
  for (Quarter& child : children) {
    if (Overlap(child.bound, view)) {
      child.Inside(view, manager);
    } else {
      child.Outside(manager);
    }
  }
  if (std::exchange(isInside, true)) return;
  for (const ObjData& each : objects) manager.LoadAsync(each);
}

void Tree::Quarter::Outside(ObjManager& manager) {
  for (Quarter& child : children) child.Outside(manager);
  if (!std::exchange(isInside, false)) return;
  for (const ObjData& each : objects) manager.Unload(each.uid);
}

}  // namespace app
