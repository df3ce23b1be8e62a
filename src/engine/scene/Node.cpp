#include "engine/scene/Node.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/scene/Components.h"

namespace engine {
namespace {

std::vector<Node*> s_roots;
std::vector<Node*> s_destroyedNodes;
std::vector<Component*> s_destroyedComponents;
uint32_t s_lastSerial = 0;

Node* FindIn(const std::vector<Node*>& nodes, std::string_view path) {
  size_t slash = path.find('/');
  std::string_view name = path.substr(0, slash);
  for (Node* node : nodes) {
    if (node->Name() != name) continue;
    if (slash == std::string_view::npos) return node;
    if (Node* found = node->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

}  // namespace

// ---------------------------------------------------------------- component

void Component::SetEnabled(bool enabled) {
  if (m_enabled == enabled) return;
  m_enabled = enabled;
  if (!m_node || !m_node->IsActiveInHierarchy() || !IsAlive()) return;
  if (enabled) Components::Create(*this);
  Components::SetRunning(*this, enabled);
}

void Component::Destroy() {
  if (!IsAlive() || Components::IsEnding(*this)) return;
  m_ending = true;
  Components::SetRunning(*this, false);
  Guarded("OnEnding", [&] { OnEnding(); });
  if (m_created) Guarded("OnDestroyed", [&] { OnDestroyed(); });
  m_alive.reset();
  std::erase(m_node->m_components, this);
  MarkDestroyed();
  s_destroyedComponents.push_back(this);
}

CancelToken Component::Alive() {
  if (!m_alive) m_alive = std::make_unique<CancelSource>();
  return m_alive->Token();
}

// ---------------------------------------------------------------- the tree

Node* Node::Create(std::string name, Node* parent, bool active) {
  auto* node = new Node(std::move(name));
  node->m_active = active;
  node->m_parent = parent;
  (parent ? parent->m_children : s_roots).push_back(node);
  if (parent) {
    node->m_layer = parent->m_layer;
    node->m_worldStale = true;
  }
  node->m_activeInHierarchy = active && (!parent || parent->m_activeInHierarchy);
  node->m_ending = parent && parent->m_ending;  // it goes with its parent
  node->TellParent();
  return node;
}

Node::~Node() {
  for (Component* component : m_components) delete component;
  for (Node* child : m_children) delete child;
}

Node* Node::Parent() const { return m_parent; }

void Node::TellParent() {
  if (m_parent && m_parent->m_watcher) m_parent->m_watcher->OnChildrenChanged();
}

void Node::Detach() {
  auto& siblings = m_parent ? m_parent->m_children : s_roots;
  if (!siblings.empty() && siblings.back() == this) {
    siblings.pop_back();
  } else {
    std::erase(siblings, this);
  }
  TellParent();
}

void Node::SetParent(Node* parent, bool keepWorld) {
  if (parent == m_parent || m_ending) return;
  if (parent && parent->IsChildOf(*this)) throw std::logic_error("a node can't move below itself: " + m_name);
  Vec3 position, scale;
  Quat rotation;
  if (keepWorld) position = Position(), rotation = Rotation(), scale = WorldScale();
  Detach();
  m_parent = parent;
  ++s_treeVersion;
  (parent ? parent->m_children : s_roots).push_back(this);
  m_worldStale = false;  // so that the mark reaches what is below
  MarkMoved();
  TellParent();
  if (m_watcher) m_watcher->OnParentChanged();
  if (keepWorld) {
    Vec3 outer = parent ? parent->WorldScale() : Vec3(1, 1, 1);
    auto ratio = [](float a, float b) { return b != 0 ? a / b : 0; };
    m_scale = {ratio(scale.x, outer.x), ratio(scale.y, outer.y), ratio(scale.z, outer.z)};
    SetRotation(rotation);
    SetPosition(position);
  }
  RefreshActive();
  if (parent && parent->m_ending) {  // it goes with its new parent
    EndComponents();
    MarkAllDestroyed();
  }
}

void* Node::FindInChildren(void* (*cast)(Component*), bool inactiveToo) const {
  if (!inactiveToo && !m_activeInHierarchy) return nullptr;
  for (Component* component : m_components) {
    if (void* found = cast(component)) return found;
  }
  for (const Node* child : m_children) {
    if (void* found = child->FindInChildren(cast, inactiveToo)) return found;
  }
  return nullptr;
}

int Node::SiblingIndex() const {
  const auto& siblings = m_parent ? m_parent->m_children : s_roots;
  return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
  auto& siblings = m_parent ? m_parent->m_children : s_roots;
  index = std::clamp(index, 0, int(siblings.size()) - 1);
  if (siblings[size_t(index)] == this) return;
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + index, this);
  TellParent();
}

Node* Node::Find(std::string_view path) const { return FindIn(m_children, path); }

Node* Node::FindDeep(std::string_view name) const {
  for (Node* child : m_children) {
    if (child->m_name == name) return child;
  }
  for (Node* child : m_children) {
    if (Node* found = child->FindDeep(name)) return found;
  }
  return nullptr;
}

bool Node::IsChildOf(const Node& other) const {
  for (const Node* node = this; node; node = node->m_parent) {
    if (node == &other) return true;
  }
  return false;
}

void Node::KeepOnSceneChange() { m_keep = true; }

// ---------------------------------------------------------------- life cycle

void Node::Attach(Component* component, const ComponentType& type) {
  component->m_node = this;
  component->m_type = &type;
  component->m_serial = ++s_lastSerial;
  m_components.push_back(component);
  component->OnAttached();
  if (!m_activeInHierarchy) return;
  Components::Create(*component);
  if (component->m_enabled && m_activeInHierarchy) Components::SetRunning(*component, true);
}

Component* Node::Add(const ComponentType& type) {
  Component* component = type.create();
  Attach(component, type);
  return component;
}

void Node::SetActive(bool active) {
  if (m_active == active || m_ending) return;
  m_active = active;
  TellParent();
  RefreshActive();
}

void Node::RefreshActive() {
  bool active = m_active && (!m_parent || m_parent->m_activeInHierarchy);
  if (active == m_activeInHierarchy) return;
  std::vector<Ref<Component>> changed;
  ApplyActive(active, changed);
  // Everything is created before anything runs, so that what is set up together can rely on each other.
  if (active) {
    for (const auto& component : changed) {
      if (component && component->m_node->m_activeInHierarchy) Components::Create(*component);
    }
  }
  for (const auto& component : changed) {
    if (!component) continue;
    bool run = component->m_enabled && component->m_node->m_activeInHierarchy;
    if (run == active) Components::SetRunning(*component, run);
  }
}

void Node::ApplyActive(bool active, std::vector<Ref<Component>>& changed) {
  m_activeInHierarchy = active;
  for (Component* component : m_components) changed.push_back(component);
  for (Node* child : m_children) {
    if (child->m_active && child->m_activeInHierarchy != active) child->ApplyActive(active, changed);
  }
}

// Tells the components, parents before children, while all their Refs still hold. They may add and destroy
// others meanwhile: what is ending stays where it is, so these walks miss nothing.
void Node::EndComponents() {
  if (std::exchange(m_ending, true)) return;
  for (size_t i = 0; i < m_components.size(); ++i) Components::SetRunning(*m_components[i], false);
  for (size_t i = 0; i < m_components.size(); ++i) {
    Component& component = *m_components[i];
    if (std::exchange(component.m_ending, true)) continue;  // it destroyed itself, and its node meanwhile
    Guarded("OnEnding", [&] { component.OnEnding(); });
    if (component.m_created) Guarded("OnDestroyed", [&] { component.OnDestroyed(); });
    component.m_alive.reset();
  }
  for (size_t i = 0; i < m_children.size(); ++i) m_children[i]->EndComponents();
}

void Node::MarkAllDestroyed() {
  for (Component* component : m_components) component->MarkDestroyed();
  for (Node* child : m_children) child->MarkAllDestroyed();
  m_activeInHierarchy = false;
  MarkDestroyed();
}

void Node::Destroy() {
  if (!IsAlive() || m_ending) return;
  EndComponents();
  Detach();
  m_parent = nullptr;
  MarkAllDestroyed();
  s_destroyedNodes.push_back(this);
}

void Node::DestroyNow() {
  Destroy();
  auto at = std::find(s_destroyedNodes.rbegin(), s_destroyedNodes.rend(), this);
  if (at == s_destroyedNodes.rend()) return;
  s_destroyedNodes.erase(std::next(at).base());
  delete this;
}

// ---------------------------------------------------------------- places

void Node::MarkMoved() {
  if (m_worldStale) return;  // then all below is stale too
  m_worldStale = true;
  for (Node* child : m_children) child->MarkMoved();
}

void Node::SetMoved() {
  MarkMoved();
  if (m_watcher) m_watcher->OnMoved();
}

void Node::SetLocalPosition(Vec3 position) {
  m_position = position;
  SetMoved();
}

void Node::SetLocalRotation(const Quat& rotation) {
  m_rotation = rotation;
  SetMoved();
}

void Node::SetLocalScale(Vec3 scale) {
  m_scale = scale;
  SetMoved();
}

void Node::UpdateWorld() const {
  Affine local = Affine::From(m_position, m_rotation, m_scale);
  m_world = m_parent ? m_parent->World() * local : local;
  m_worldStale = false;
}

void Node::SetPosition(Vec3 position) { SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position); }

Quat Node::Rotation() const { return m_parent ? m_parent->Rotation() * m_rotation : m_rotation; }

void Node::SetRotation(const Quat& rotation) {
  SetLocalRotation(m_parent ? m_parent->Rotation().Inverse() * rotation : rotation);
}

Vec3 Node::WorldScale() const { return m_parent ? m_parent->WorldScale() * m_scale : m_scale; }

// ---------------------------------------------------------------- the scene

const std::vector<Node*>& Scene::Roots() { return s_roots; }

Node* Scene::Find(std::string_view path) { return FindIn(s_roots, path); }

void Scene::Change() {
  std::vector<Ref<Node>> leaving;
  for (Node* root : s_roots) {
    if (!root->m_keep) leaving.push_back(root);
  }
  for (const auto& root : leaving) {
    if (root) root->Destroy();
  }
}

void Scene::Clear() {
  while (!s_roots.empty()) s_roots.back()->Destroy();
  FreeDestroyed();
}

void Scene::FreeDestroyed() {
  // A destructor may destroy more.
  while (!s_destroyedNodes.empty() || !s_destroyedComponents.empty()) {
    for (Component* component : std::exchange(s_destroyedComponents, {})) delete component;
    for (Node* node : std::exchange(s_destroyedNodes, {})) delete node;
  }
}

}  // namespace engine
