/*
 * Makes trees of nodes, either from JSON templates or as copies of trees that exist. Both ways
 * create nodes switched off, fill their components and collect references in a FieldLinks, since a
 * target may not exist yet when it is named. Resolve sets those references once the tree stands,
 * and only then is the root switched on. Component types come from a registry that must be filled
 * before a template names them.
 */
#include "engine/content/Template.h"

#include <unordered_map>

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/scene/Animatable.h"

namespace engine {
namespace {

constexpr int kDeepestUse = 16;  // templates inside templates; more is a circle

// Made on the first call, so a type can register while other statics are still being set up. The
// keys are views of the registered names, whose text must live as long as the program uses the
// map.
std::unordered_map<std::string_view, const ComponentType*>& Types() {
  static std::unordered_map<std::string_view, const ComponentType*> types;
  return types;
}

// Taking the one that is there lets a template change components that came with a "use" instead of
// adding a second.
Component& FindOrAdd(Node& node, const ComponentType& type) {
  for (Component* component : node.AllComponents()) {
    if (component->Type() == &type) return *component;
  }
  return *node.Add(type);
}

void FillComponents(Node& node, const Json& components, FieldLinks& links) {
  if (!components.IsObject()) FailField(components, "\"components\" must be an object");
  for (const auto& [name, fields] : components.Members()) {
    const ComponentType* type = FindComponentType(name);
    if (!type) FailField(fields, "there is no component \"" + name + "\"");
    Component& component = FindOrAdd(node, *type);
    if (const Json* enabled = fields.Find("enabled")) component.SetEnabled(enabled->AsBool(true));
    if (type->fill) {
      // "enabled" belongs to every component and isn't one of the type's own fields, so it is
      // taken out of a copy before those are filled.
      Json own = fields;
      own.Remove("enabled");
      type->fill(component, own, links);
    }
    // References given as paths in this fill aren't set yet; Resolve comes later. A component
    // filled by a used template and again from outside gets this call each time.
    component.OnFilled();
  }
}

// Switched off; `isActive`: what it shall be once all of it is filled.
Node* Build(const Template& whole, const Json& tree, Node* parent, FieldLinks* outer, int depth,
            bool& isActive);

void FillNode(const Template& whole, Node& node, const Json& tree, FieldLinks& links, int depth) {
  for (const auto& [key, value] : tree.Members()) {
    if (key == "name") {
      node.SetName(value.AsString());
    } else if (key == "tag") {
      node.SetTag(value.AsString());
    } else if (key == "layer") {
      node.SetLayer(int(value.AsInt()));
    } else if (key == "position") {
      Vec3 position;
      FromJson(value, position);
      // With an Anchored on the node by now, x and y count from the anchors and z is dropped.
      if (auto* anchored = node.Get<Anchored>()) {
        anchored->SetAnchoredPosition(position.XY());
      } else {
        node.SetLocalPosition(position);
      }
    } else if (key == "rotation") {
      Vec3 angles;
      // A single number turns about z: 90 becomes (0, 0, 90).
      if (value.IsNumber())
        angles.z = float(value.AsDouble());
      else
        FromJson(value, angles);
      node.SetLocalRotation(Quat::Euler(angles));
    } else if (key == "scale") {
      Vec3 scale(1, 1, 1);
      if (value.IsNumber())
        scale *= float(value.AsDouble());
      else
        FromJson(value, scale);
      node.SetLocalScale(scale);
    } else if (key == "components") {
      FillComponents(node, value, links);
    } else if (key == "children") {
      for (const Json& child : value.Items()) {
        bool isActive = true;
        Node* built = Build(whole, child, &node, &links, depth, isActive);
        built->SetActive(isActive);
      }
    } else if (key == "at") {
      // Paths of nodes start at this node, but references inside these components go to the links
      // of the template that wrote the "at", and so start at that one's root.
      for (const auto& [path, components] : value.Members()) {
        Node* inner = node.Find(path);
        if (!inner) FailField(components, "there is no node \"" + path + "\" in it");
        FillComponents(*inner, components, links);
      }
    } else if (key != "use" && key != "active") {
      FailField(value, "\"" + key + "\" is not known here");
    }
  }
}

// The root of a template links its own references; a child shares its root's.
Node* Build(const Template& whole, const Json& tree, Node* parent, FieldLinks* outer, int depth,
            bool& isActive) {
  if (!tree.IsObject()) FailField(tree, "a node must be an object");
  // Depth grows with each "use", not with children, so a deep tree in one template is no problem.
  // Depth 16 still passes, 17 throws.
  if (depth > kDeepestUse) FailField(tree, "this template uses itself");
  const Json* use = tree.Find("use");
  Node* node;
  if (use) {
    Asset<Template> inner = whole.Piece(use->AsString());
    if (!inner) FailField(*use, "there is no template \"" + use->AsString() + "\"");
    // Without outer links the used template resolves its own references against its own root,
    // before anything from here is applied. Its "active" comes back through isActive and holds
    // unless this tree has one too.
    node = Build(*inner, inner->Tree(), parent, nullptr, depth + 1, isActive);
  } else {
    node = Node::Create("", parent, false);
  }
  try {
    if (outer) {
      FillNode(whole, *node, tree, *outer, depth);
    } else {
      FieldLinks links(*node);
      FillNode(whole, *node, tree, links, depth);
      links.Resolve();
    }
  } catch (...) {
    // No half-filled node stays behind under the parent when something in it throws.
    node->Destroy();
    throw;
  }
  if (const Json* own = tree.Find("active")) isActive = own->AsBool(true);
  return node;
}

Node* CopyTree(const Node& from, Node* parent, FieldLinks* outer) {
  Node* node = Node::Create(from.Name(), parent, false);
  node->SetTag(from.Tag());
  node->SetLayer(from.Layer());
  node->SetLocalPosition(from.LocalPosition());
  node->SetLocalRotation(from.LocalRotation());
  node->SetLocalScale(from.LocalScale());
  FieldLinks own(*node);
  // Everything below the root shares one set of links, so a reference may lead to any node of the
  // copied tree.
  FieldLinks& links = outer ? *outer : own;
  links.AddCopy(from, *node);
  size_t copied = 0;
  for (const Component* component : from.AllComponents()) {
    const ComponentType* type = component->Type();
    // Types that can't be created are left out and not counted, so `copied` stays in step with the
    // components of the copy.
    if (!type->create) continue;
    // One that needs another adds it by itself: then it is there already.
    const auto& there = node->AllComponents();
    // If adding X also adds Y, an original with X, Y finds a Y at index 1 after X is copied, and
    // fills that one.
    bool isThere = copied < there.size() && there[copied]->Type() == type;
    Component* copy = isThere ? there[copied] : node->Add(*type);
    ++copied;
    copy->SetEnabled(component->IsEnabled());
    if (type->copy) type->copy(*component, *copy, links);
    copy->OnFilled();
  }
  for (const Node* child : from.Children()) CopyTree(*child, node, &links);
  // Waits until all children are copied, as a reference may point to a later sibling. Until then
  // copied references still point into the original.
  if (!outer) own.Resolve();
  // The root is left off here; CopyNode switches it on after the references are resolved.
  if (outer && from.IsActive()) node->SetActive(true);
  return node;
}

}  // namespace

std::shared_ptr<const Template> Template::Decode(std::string_view name, std::string_view bytes) {
  auto result = std::make_shared<Template>();
  result->m_name = name;
  result->m_tree = Json::Parse(bytes, name);
  return result;
}

// Pieces found are kept for the next instance. A missing one isn't remembered, so it is looked up
// again each time.
Asset<Template> Template::Piece(const std::string& name) const {
  for (const auto& piece : m_pieces) {
    if (piece->m_name == name) return piece;
  }
  auto piece = Load<Template>(name);
  if (piece) m_pieces.push_back(piece);
  return piece;
}

Node* Template::Instantiate(Node* parent) const {
  try {
    bool isActive = true;
    Node* node = Build(*this, m_tree, parent, nullptr, 0, isActive);
    node->SetActive(isActive);
    return node;
  } catch (const JsonError& e) {
    throw e.In(m_name);
  }
}

Node* Instantiate(std::string_view name, Node* parent) {
  Asset<Template> found = Load<Template>(name);
  if (!found) {
    LogWarning("there is no template " + std::string(name));
    return nullptr;
  }
  Node* node = nullptr;
  Guarded("template", [&] { node = found->Instantiate(parent); });
  return node;
}

Node* CopyNode(const Node& from, Node* parent) {
  Node* node = CopyTree(from, parent, nullptr);
  if (from.IsActive()) node->SetActive(true);
  return node;
}

FieldLinks::FieldLinks(Node& root) : m_root(root) {}
FieldLinks::~FieldLinks() = default;

// `set` is only kept here and runs in Resolve, so what it writes to must still exist then. The
// line is kept for the error message.
void FieldLinks::Link(const Json& path, std::function<bool(Node&)> set) {
  m_pathLinks.push_back({path.AsString(), path.Line(), std::move(set)});
}

void FieldLinks::LinkCopy(const Node& target, std::function<void(Node&)> set) {
  m_copyLinks.push_back({&target, std::move(set)});
}

void FieldLinks::AddCopy(const Node& original, Node& copy) { m_copies.emplace_back(&original, &copy); }

void FieldLinks::Resolve() {
  for (const PathLink& link : m_pathLinks) {
    Node* node = link.path.empty() ? &m_root : m_root.Find(link.path);
    if (!node || !link.set(*node)) {
      throw JsonError("", link.line, "nothing fits the path \"" + link.path + "\"");
    }
  }
  // A target outside the copied tree matches nothing here, and the reference keeps pointing to the
  // original.
  for (const CopyLink& link : m_copyLinks) {
    for (const auto& [original, copy] : m_copies) {
      if (original == link.target) link.set(*copy);
    }
  }
}

// Stores the address of `type` and not a copy, so it must outlive the registry's use. Registering
// a name again replaces the earlier type.
void RegisterComponentType(const char* name, ComponentType& type) {
  type.name = name;
  Types()[name] = &type;
}

const ComponentType* FindComponentType(std::string_view name) {
  auto at = Types().find(name);
  return at == Types().end() ? nullptr : at->second;
}

}  // namespace engine
