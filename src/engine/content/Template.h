#pragma once
// A tree of nodes and components that can be made as often as wanted. Templates are JSON:
//
//   { "name": "Card", "position": [0, 40],
//     "components": { "Image": { "sprite": "Card" }, "Fader": { "target": "Title" } },
//     "children": [ { "name": "Title", "components": { "Text": { "text": "Hello" } } },
//                   { "use": "ButtonGreen", "name": "Play", "at": { "Label": { "Text": { "text": "Play" } } }
//                   } ] }
//
// A member that is a Ref<Node> or a Ref<component> takes a path from the template's root ("" is the root
// itself) and points into the copy that is being made. "use" puts another template in this place;
// "components" then change those of its root, "at" those of nodes inside it. The "position" of a node with a
// RectTransform counts from its anchors.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"
#include "engine/scene/Node.h"

namespace engine {

class Template {
 public:
  static constexpr std::string_view Folder = "templates/";
  static std::shared_ptr<const Template> Decode(std::string_view name, std::string_view bytes);

  // Active unless the template says otherwise. Throws JsonError.
  Node* Instantiate(Node* parent = nullptr) const;
  const Json& Tree() const { return m_tree; }
  Asset<Template> Piece(const std::string& name) const;  // another one that it uses; null when missing

 private:
  std::string m_name;
  Json m_tree;
  mutable std::vector<Asset<Template>> m_pieces;  // held, so that they needn't be read again for each copy
};

// Makes the named template; null, with a line in the log, when there is none.
Node* Instantiate(std::string_view name, Node* parent = nullptr);

// A copy of a node as it is now, with its registered components and what lies below it. References that
// pointed into the original point into the copy.
Node* CopyNode(const Node& from, Node* parent);

// References that can only be pointed at their targets once the whole tree stands.
class FieldLinks {
 public:
  explicit FieldLinks(Node& root);
  ~FieldLinks();
  // Calls `set` with the node at this path. One that leads nowhere, or to a node that doesn't fit, is an
  // error.
  void Link(const Json& path, std::function<bool(Node&)> set);
  // Calls `set` with the copy of this node, if it is among those that are copied.
  void LinkCopy(const Node& target, std::function<void(Node&)> set);
  void AddCopy(const Node& original, Node& copy);
  void Resolve();

 private:
  struct PathLink {
    std::string path;
    int line;
    std::function<bool(Node&)> set;
  };
  struct CopyLink {
    const Node* target;
    std::function<void(Node&)> set;
  };
  Node& m_root;
  std::vector<PathLink> m_pathLinks;
  std::vector<CopyLink> m_copyLinks;
  std::vector<std::pair<const Node*, Node*>> m_copies;
};

template <class T>
void FromJson(const Json& json, Ref<T>& out, FieldLinks* links) {
  if (!json.IsString() || !links) FailField(json, "the path of a node was expected");
  links->Link(json, [&out](Node& node) {
    if constexpr (std::is_same_v<T, Node>)
      out = &node;
    else
      out = node.Get<T>();
    return bool(out);
  });
}

template <class T>
void FromJson(const Json& json, Asset<T>& out, FieldLinks*) {
  if (!json.IsString()) FailField(json, "a name was expected");
  out = json.AsString().empty() ? nullptr : Load<T>(json.AsString());
}

template <class T>
void CopyFields(const T& from, T& to, FieldLinks& links) {  // all members that both list
  std::vector<void*> targets;
  T::Fields(to, [&](std::string_view, auto& member) { targets.push_back(&member); });
  size_t i = 0;
  T::Fields(from, [&](std::string_view, const auto& member) {
    CopyField(member, *static_cast<std::remove_cvref_t<decltype(member)>*>(targets[i++]), links);
  });
}
template <class T>
void CopyField(const T& from, T& to, FieldLinks&) {
  to = from;
}
template <class T>
void CopyField(const Ref<T>& from, Ref<T>& to, FieldLinks& links) {
  to = from;
  T* target = from.Get();
  if (!target) return;
  if constexpr (std::is_same_v<T, Node>) {
    links.LinkCopy(*target, [&to](Node& node) { to = &node; });
  } else {
    links.LinkCopy(target->GetNode(), [&to](Node& node) { to = node.Get<T>(); });
  }
}
template <class T>
void CopyField(const std::vector<Ref<T>>& from, std::vector<Ref<T>>& to, FieldLinks& links) {
  to.resize(from.size());
  for (size_t i = 0; i < from.size(); ++i) CopyField(from[i], to[i], links);
}
// Records within a component may hold references too.
template <HasFields T>
void CopyField(const std::vector<T>& from, std::vector<T>& to, FieldLinks& links) {
  to.resize(from.size());
  for (size_t i = 0; i < from.size(); ++i) CopyFields(from[i], to[i], links);
}

void RegisterComponentType(const char* name, ComponentType& type);
const ComponentType* FindComponentType(std::string_view name);  // null when there is none

// Lets templates name this class. Its FIELDS, where it has any, are what a template can fill.
template <class C>
void RegisterComponent(const char* name) {
  ComponentType& type = TypeOf<C>();
  if constexpr (HasFields<C>) {
    type.fill = [](Component& component, const Json& json, FieldLinks& links) {
      FromJson(json, static_cast<C&>(component), &links);
    };
    type.copy = [](const Component& from, Component& to, FieldLinks& links) {
      CopyFields(static_cast<const C&>(from), static_cast<C&>(to), links);
    };
  }
  RegisterComponentType(name, type);
}

}  // namespace engine
