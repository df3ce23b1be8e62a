#pragma once
// A scene object: a name, a place, components, and children that move with it. Owned by its parent, or by the
// scene when it has none.
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Hears what happens to a node's place. The interface's rectangles stand on it; nobody else sets one.
class NodeWatcher {
 public:
  virtual void OnMoved() = 0;  // its own place, turn or scale was set
  virtual void OnParentChanged() = 0;
  virtual void OnChildrenChanged() = 0;  // one came, went, moved among them, or was switched on or off

 protected:
  ~NodeWatcher() = default;
};

class Node final : public Object {
 public:
  // Made under the parent, or at the scene's top; active unless told otherwise.
  static Node* Create(std::string name, Node* parent = nullptr, bool active = true);

  const std::string& Name() const { return m_name; }
  void SetName(std::string name) { m_name = std::move(name); }
  const std::string& Tag() const { return m_tag; }
  void SetTag(std::string tag) { m_tag = std::move(tag); }
  int Layer() const { return m_layer; }  // 0 to 31; cameras choose by it
  void SetLayer(int layer) { m_layer = uint8_t(layer); }

  bool IsActive() const { return m_active; }  // its own flag
  bool IsActiveInHierarchy() const { return m_activeInHierarchy; }
  void SetActive(bool active);

  // --- the tree ---
  Node* Parent() const;  // null at the scene's top
  void SetParent(Node* parent, bool keepWorld = true);
  static uint32_t TreeVersion() { return s_treeVersion; }  // another one after some node changed its parent
  int ChildCount() const { return int(m_children.size()); }
  Node* Child(int index) const { return m_children.at(size_t(index)); }
  const std::vector<Node*>& Children() const { return m_children; }  // don't add or remove while walking it
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // clamped to the siblings there are
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
  Node* Find(std::string_view path) const;      // "Card/Title"; inactive ones too; null when there is none
  Node* FindDeep(std::string_view name) const;  // the first of that name below, level by level
  bool IsChildOf(const Node& other) const;      // or the same
  void Destroy();     // marked at once, with all below it; freed at the end of the frame
  void DestroyNow();  // freed before this returns
  void KeepOnSceneChange();

  // --- components ---
  template <class C, class... Args>
  C* Add(Args&&... args) {
    auto* component = new C(std::forward<Args>(args)...);
    Attach(component, TypeOf<C>());
    return component;
  }
  Component* Add(const ComponentType& type);
  template <class C>
  C* Get() const {  // by class, base or interface; null when there is none
    for (Component* component : m_components) {
      if (auto* found = dynamic_cast<C*>(component)) return found;
    }
    return nullptr;
  }
  template <class C>
  C* GetOrAdd() {
    C* found = Get<C>();
    return found ? found : Add<C>();
  }
  template <class C>
  C* GetInChildren(bool inactiveToo = false) const {  // itself first, then depth first
    return static_cast<C*>(
        FindInChildren([](Component* one) -> void* { return dynamic_cast<C*>(one); }, inactiveToo));
  }
  template <class C>
  std::vector<C*> AllInChildren(bool inactiveToo = false) const {
    std::vector<C*> found;
    CollectInChildren(found, inactiveToo);
    return found;
  }
  template <class C>
  C* GetInParent() const {  // itself first, then upwards
    for (const Node* node = this; node; node = node->Parent()) {
      if (C* found = node->Get<C>()) return found;
    }
    return nullptr;
  }
  const std::vector<Component*>& AllComponents() const { return m_components; }

  // --- its place, in its parent's space ---
  Vec3 LocalPosition() const { return m_position; }
  void SetLocalPosition(Vec3 position);
  Quat LocalRotation() const { return m_rotation; }
  void SetLocalRotation(const Quat& rotation);
  void SetLocalAngle(float degrees) { SetLocalRotation(Quat::Turn(degrees)); }
  Vec3 LocalScale() const { return m_scale; }
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }

  // --- and in the world ---
  Vec3 Position() const { return World().origin; }
  void SetPosition(Vec3 position);
  Quat Rotation() const;
  void SetRotation(const Quat& rotation);
  Vec3 WorldScale() const;  // exact while no parent is both turned and stretched
  const Affine& World() const {
    if (m_worldStale) UpdateWorld();
    return m_world;
  }
  Vec3 ToWorld(Vec3 local) const { return World().Point(local); }
  Vec3 ToLocal(Vec3 world) const { return World().Inverse().Point(world); }

  NodeWatcher* Watcher() const { return m_watcher; }
  void SetWatcher(NodeWatcher* watcher) { m_watcher = watcher; }

 private:
  friend class Component;
  friend class Components;
  friend class Scene;
  explicit Node(std::string name) : m_name(std::move(name)) {}
  ~Node() override;
  void Attach(Component* component, const ComponentType& type);
  void* FindInChildren(void* (*cast)(Component*), bool inactiveToo) const;
  template <class C>
  void CollectInChildren(std::vector<C*>& found, bool inactiveToo) const {
    if (!inactiveToo && !m_activeInHierarchy) return;
    for (Component* component : m_components) {
      if (auto* match = dynamic_cast<C*>(component)) found.push_back(match);
    }
    for (Node* child : m_children) child->CollectInChildren(found, inactiveToo);
  }
  void RefreshActive();
  void ApplyActive(bool active, std::vector<Ref<Component>>& changed);
  void Detach();
  void TellParent();  // that its children changed
  void SetMoved();
  void MarkMoved();
  void UpdateWorld() const;
  void EndComponents();
  void MarkAllDestroyed();

  static inline uint32_t s_treeVersion = 1;
  std::string m_name, m_tag;
  Node* m_parent = nullptr;
  NodeWatcher* m_watcher = nullptr;
  std::vector<Node*> m_children;
  std::vector<Component*> m_components;
  Vec3 m_position, m_scale{1, 1, 1};
  Quat m_rotation;
  mutable Affine m_world;
  mutable bool m_worldStale = false;
  uint8_t m_layer = 0;
  bool m_active = true, m_activeInHierarchy = false, m_ending = false, m_keep = false;
};

// The nodes at the top, and what becomes of them when one scene makes way for the next.
class Scene {
 public:
  static const std::vector<Node*>& Roots();
  static Node* Find(std::string_view path);  // "Canvas/Card" from the top
  static void Change();                      // destroys all but those that asked to be kept
  static void Clear();                       // destroys all, at once
  static void FreeDestroyed();               // the end of a frame
  template <class C>
  static std::vector<C*> All(bool inactiveToo = false) {
    std::vector<C*> found;
    for (Node* root : Roots()) root->CollectInChildren(found, inactiveToo);
    return found;
  }
};

}  // namespace engine
