/*
 * Lends scene nodes out by name and takes them back. Each variant name has a shelf with two lists:
 * Pop moves a node from idle to out, or makes one through AssetManager, and Push returns it, at
 * once or by way of m_pending after a delay. Nodes may be destroyed elsewhere in the meantime, so
 * the references are checked before use. Release settles the pending pushes first, and then clears
 * the shelves.
 */
#include "assets/ResourcePool.h"

#include <cmath>

#include "assets/AssetManager.h"
#include "core/DebugView.h"
#include "engine/loop/Task.h"

namespace assets {
namespace {

using core::DebugView;
using engine::Node;

constexpr float kNoDelay = 0.01f;  // seconds

// Takes the last one that is still alive, so that what was used a moment ago is used again.
template <class Item>
Node* TakeLast(std::vector<Item>& items) {
  while (!items.empty()) {
    Node* node = items.back().node.Get();
    items.pop_back();
    if (node) return node;
  }
  return nullptr;
}

}  // namespace

void AssetBehaviour::Recycle(float delay) {
  if (PoolBase) PoolBase->Push(this, delay);
}

ResourcePool& ResourcePool::Instance() {
  static ResourcePool& pool = *new ResourcePool;
  return pool;
}

ResourceUIPool& ResourceUIPool::Instance() {
  static ResourceUIPool& pool = *new ResourceUIPool;
  return pool;
}

// The roots are made again after a test has cleared the scene.
Node& ResourcePoolBase::Root() {
  if (!m_root) {
    m_root = Node::Create(m_rootName);
    m_root->KeepOnSceneChange();
  }
  return *m_root;
}

Node& ResourcePoolBase::IdleRoot() {
  if (!m_idleRoot) m_idleRoot = Node::Create("Idle", &Root(), false);
  return *m_idleRoot;
}

ResourcePoolBase::Shelf& ResourcePoolBase::ShelfOf(std::string_view variantName) {
  auto at = m_shelves.find(variantName);
  // Shelves stay where they are in a std::map when others are added, so a reference to one
  // outlasts later calls.
  if (at == m_shelves.end()) at = m_shelves.emplace(variantName, Shelf()).first;
  return at->second;
}

Node* ResourcePoolBase::Pop(std::string_view name, Node* parent, ResourceMemoryType memoryType) {
  name = AssetManager::VariantOf(name);
  if (!parent) parent = &Root();
  Node* node = TakeLast(ShelfOf(name).idle);
  if (node) {
    node->SetParent(parent, false);
  } else {
    node = AssetManager::InstAsset(name, parent);
  }
  // The memory type asked for now replaces the one the node had while idle, and goes back to the
  // shelf with it.
  if (node) ShelfOf(name).out.push_back({node, memoryType});
  return node;
}

void ResourcePoolBase::Claim(AssetBehaviour& behaviour, std::string_view name) {
  if (behaviour.PoolBase) return;
  // The name stored is already a variant, and Push maps it once more: VariantRule has to leave
  // such a name as it is, or the node would land on another shelf.
  behaviour.AsssetName = AssetManager::VariantOf(name);
  behaviour.PoolBase = this;
}

void ResourcePoolBase::ReportMissing(std::string_view name) {
  DebugView::Assert("Resource Pool Pop Error, asset inst is null, name = " + std::string(name));
}

void ResourcePoolBase::Push(AssetBehaviour* obj, float delay) {
  if (!obj) {
    DebugView::Assert("----Resource Pool Push Error, null resource");
  } else if (obj->IsAlive()) {
    Push(obj->AsssetName, &obj->GetNode(), delay);
  }
}

void ResourcePoolBase::Push(std::string_view name, Node* obj, float delay) {
  if (!obj) {
    DebugView::Assert("----Resource Pool Push Error, null resource name:" + std::string(name));
    return;
  }
  name = AssetManager::VariantOf(name);
  if (std::abs(delay) <= kNoDelay) {
    PushNow(name, *obj);
  } else {
    // The id tells this push from others of the same node. If the entry is gone when the delay
    // ends, PushLater does nothing.
    m_pending.push_back({++m_lastPendingId, std::string(name), obj});
    PushLater(delay, m_lastPendingId).Start();
  }
}

engine::Task<> ResourcePoolBase::PushLater(float delay, int id) {
  co_await engine::Seconds(delay);
  for (const PendingPush& push : m_pending) {
    if (push.id != id) continue;
    PendingPush due = push;  // pushing takes it off the list
    if (due.node) PushNow(due.name, *due.node);
    // PushNow may have erased from the list under this loop, so going on would use iterators that
    // no longer hold.
    break;
  }
  // Still needed where the node has died or was idle already, since then PushNow hasn't removed
  // the entry.
  std::erase_if(m_pending, [id](const PendingPush& push) { return push.id == id; });
}

void ResourcePoolBase::PushNow(std::string_view variantName, Node& node) {
  if (!node.IsAlive() || node.Parent() == &IdleRoot()) return;
  // A push that was still to come must not take the object from whoever gets it next.
  std::erase_if(m_pending, [&](const PendingPush& push) { return push.node.Get() == &node; });
  Shelf& shelf = ShelfOf(variantName);
  // A node that this shelf hasn't lent is taken in too, as Temporary. For a lent one the record
  // from the out list replaces this, which preserves its memory type.
  Item item{&node};
  for (size_t i = shelf.out.size(); i-- > 0;) {
    if (shelf.out[i].node.Get() != &node) continue;
    item = shelf.out[i];
    shelf.out.erase(shelf.out.begin() + std::ptrdiff_t(i));
    break;
  }
  shelf.idle.push_back(item);
  node.SetActive(false);
  node.SetParent(&IdleRoot(), false);
}

void ResourcePoolBase::PreLoadAsset(std::string_view name, int count, ResourceMemoryType memoryType) {
  name = AssetManager::VariantOf(name);
  // Only idle ones count, not those lent out: with 5 wanted and 3 idle, two are made.
  for (int missing = count - int(ShelfOf(name).idle.size()); missing > 0; --missing) {
    Node* node = AssetManager::InstAsset(name, &IdleRoot());
    if (!node) return;
    node->SetActive(false);
    ShelfOf(name).idle.push_back({node, memoryType});
  }
}

void ResourcePoolBase::Release() {
  // The list is emptied before the loop because PushNow erases from m_pending. Delays still
  // running find no entry later and end quietly.
  for (const PendingPush& push : std::exchange(m_pending, {})) {
    if (push.node) PushNow(push.name, *push.node);
  }
  for (auto at = m_shelves.begin(); at != m_shelves.end();) {
    auto& [name, shelf] = *at;
    // This test has an effect: for each dead node it gives back one instance of the template, so
    // it may see an item only once before that is erased.
    auto isGone = [&name = name](const Item& item) {
      if (!item.node) AssetManager::UnloadPrefab(name);
      return !item.node;
    };
    std::erase_if(shelf.out, isGone);
    if (m_takesAllBack) {
      // Walks a copy, as PushNow erases from the out list. The dead ones were removed just before,
      // so the nodes can be dereferenced.
      for (const Item& item : std::vector<Item>(shelf.out)) PushNow(name, *item.node);
    }
    std::erase_if(shelf.idle, [&](const Item& item) {
      if (isGone(item)) return true;
      if (item.memoryType == ResourceMemoryType::Persistent) return false;
      AssetManager::DestroyAsset(name, item.node.Get());
      return true;
    });
    // Last, because name and shelf refer into the map entry. Persistent or still lent nodes keep
    // their shelf.
    at = shelf.idle.empty() && shelf.out.empty() ? m_shelves.erase(at) : std::next(at);
  }
}

}  // namespace assets
