#pragma once
// A window's view is the list of what its code works with: components of named nodes, numbers, groups of
// these. Each is named once; the template fills it by that name.
//
//   struct UIViewShop : UIViewBase {
//     CLOSE_BUTTONS(CloseBtn, BlackBackBtn);    // end the window, as the back key does
//     BUTTONS(PayBtn, MoreBtn);
//     TEXTS(TitleText, PriceText);
//     NODES(SoldOut);
//     PARTS(engine::Animation, ChestAnim);      // any other component
//     LIST_OF(PackParts, Packs);                // one for each child of that node; a struct of parts, too
//     NUMBER(Discount, 0.5f);
//   };
//   uiview->PriceText->SetString("900");
//   uiview->SoldOut.SetActive(true);            // nothing when the template has none
//
// A part takes its component from the node of its name, or from below it. What a drawn template says in other
// words stands in the component "View" of its root: a number, the node that a part is found at, or "" for one
// that it leaves out on purpose; any other that is missing is reported.
//
//   "View": { "Discount": 0.7, "PriceText": "PayBtn", "MoreBtn": "" }
#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {
class Button;
class Image;
class Json;
class ScrollRect;
class TextGraphic;
}  // namespace engine

namespace ui {

class GUIButton;
class PartBase;
class SimpleTextMeshPro;
class UIItemBase;
class UIList;

// Whatever lists parts: a view, a widget, or a record of references inside one.
class PartGroup {
 public:
  PartGroup() = default;
  virtual ~PartGroup() = default;
  PartGroup(const PartGroup&) = delete;  // parts point at their group
  PartGroup& operator=(const PartGroup&) = delete;
  const std::vector<PartBase*>& DeclaredParts() const { return m_parts; }
  void FillParts(engine::Node& root);  // from this node and those below it
  const engine::Ref<engine::Node>& Root() const { return m_root; }
  std::vector<std::string> MissingParts() const;  // by mistake; also those of its groups

 protected:
  void MayLackParts() { m_mayLackParts = true; }  // each template has as many of them as it needs

 private:
  friend class PartNames;
  engine::Ref<engine::Node> m_root;
  std::vector<std::string> m_missingParts;
  std::vector<PartBase*> m_parts;  // in order of declaration
  bool m_mayLackParts = false;
};

// Where a group finds its parts.
struct PartSource {
  engine::Node& root;
  const engine::Json* said;  // by the template's "View"; null when it says nothing

  engine::Node* Find(std::string_view name) const;  // null when there is no such node
  float Number(std::string_view name, float fallback) const;
  bool LeavesOut(std::string_view name) const;  // on purpose
};

class PartBase {
 public:
  PartBase() = default;
  virtual ~PartBase() = default;
  PartBase(const PartBase&) = delete;
  PartBase& operator=(const PartBase&) = delete;
  virtual void Fill(const PartSource& source) = 0;
  virtual bool IsThere() const { return true; }                         // in the template
  virtual std::vector<std::string> MissingParts() const { return {}; }  // of a part that is a group
  virtual bool Closes() const { return false; }                         // a button that ends its window

  std::string_view name;

 protected:
  [[noreturn]] void FailMissing() const;
};

namespace detail {
template <class C>
constexpr bool IsPartGroup() {
  static_assert(
      requires { sizeof(C); }, "include the header of the component that the part takes");
  return std::is_base_of_v<PartGroup, C> && !std::is_base_of_v<engine::Component, C>;
}
template <class C>
C* FindComponent(const engine::Node& node) {
  if constexpr (std::is_same_v<C, engine::Node>) {
    return const_cast<engine::Node*>(&node);
  } else {
    return node.GetInChildren<C>(true);
  }
}
template <class C>
concept IsGroup = IsPartGroup<C>();
}  // namespace detail

// Reads as empty while the template has no such part, or once it is destroyed; using it then throws.
template <class C>
class Part : public PartBase {
 public:
  C* Get() const { return m_target.Get(); }
  bool IsThere() const override { return bool(m_target); }
  explicit operator bool() const { return IsThere(); }
  C* operator->() const {
    if (C* target = Get()) return target;
    FailMissing();
  }
  C& operator*() const { return *operator->(); }
  operator engine::Ref<C>() const { return m_target; }

  // Shows or hides its node; nothing without one.
  void SetActive(bool active) const {
    C* target = Get();
    if (!target) return;
    if constexpr (std::is_same_v<C, engine::Node>) {
      target->SetActive(active);
    } else {
      target->GetNode().SetActive(active);
    }
  }

  void Fill(const PartSource& source) override {
    engine::Node* node = source.Find(name);
    m_target = node ? detail::FindComponent<C>(*node) : nullptr;
  }

 private:
  engine::Ref<C> m_target;
};

// A record of references: its parts lie below the node of its name.
template <detail::IsGroup C>
class Part<C> : public PartBase {
 public:
  bool IsThere() const override { return bool(m_group.Root()); }
  std::vector<std::string> MissingParts() const override { return m_group.MissingParts(); }
  explicit operator bool() const { return IsThere(); }
  C* operator->() const {
    if (!IsThere()) FailMissing();
    return &m_group;
  }
  C& operator*() const { return *operator->(); }
  void SetActive(bool active) const {
    if (m_group.Root()) m_group.Root()->SetActive(active);
  }

  void Fill(const PartSource& source) override {
    if (engine::Node* node = source.Find(name)) m_group.FillParts(*node);
  }

 private:
  mutable C m_group;
};

// Several of a kind: one for each child of the node of its name, in their order.
//
//   for (const auto& boost : uiview->Boosts) AddUIClickEvent(boost->Button, ...);
template <class C>
class Parts : public PartBase {
 public:
  using Item = std::conditional_t<detail::IsGroup<C>, std::unique_ptr<C>, engine::Ref<C>>;

  size_t size() const { return m_items.size(); }
  bool empty() const { return m_items.empty(); }
  auto begin() const { return m_items.begin(); }
  auto end() const { return m_items.end(); }
  const Item& operator[](size_t index) const { return m_items.at(index); }
  bool IsThere() const override { return m_isThere; }
  std::vector<std::string> MissingParts() const override {
    std::vector<std::string> missing;
    if constexpr (detail::IsGroup<C>) {
      for (const Item& item : m_items) {
        for (std::string& name : item->MissingParts()) missing.push_back(std::move(name));
      }
    }
    return missing;
  }

  void Fill(const PartSource& source) override {
    m_items.clear();
    engine::Node* node = source.Find(name);
    m_isThere = node != nullptr;
    if (!node) return;
    for (engine::Node* child : node->Children()) {
      if constexpr (detail::IsGroup<C>) {
        m_items.emplace_back(std::make_unique<C>())->FillParts(*child);
      } else if (C* component = detail::FindComponent<C>(*child)) {
        m_items.push_back(component);
      }
    }
  }

 private:
  bool m_isThere = false;
  std::vector<Item> m_items;
};

// A button that ends its window.
template <class Button>
class ClosingPart : public Part<Button> {
 public:
  bool Closes() const override { return true; }
};

// A value that the designer of the template may change.
class Number : public PartBase {
 public:
  explicit Number(float initial) : m_value(initial) {}
  operator float() const { return m_value; }
  void Fill(const PartSource& source) override { m_value = source.Number(name, m_value); }

 private:
  float m_value;
};

// Adds parts to their group, with the names that the lists below have written down: "CloseBtn, PayBtn".
class PartNames {
 public:
  template <class... P>
  PartNames(PartGroup* group, std::string_view names, P&... parts) {
    (Add(*group, names, parts), ...);
  }

 private:
  static void Add(PartGroup& group, std::string_view& names, PartBase& part);
};

}  // namespace ui

#define PARTS(Type, ...)        \
  ::ui::Part<Type> __VA_ARGS__; \
  PART_NAMES(__VA_ARGS__)
#define BUTTONS(...) PARTS(::ui::GUIButton, __VA_ARGS__)
#define TEXTS(...) PARTS(::ui::SimpleTextMeshPro, __VA_ARGS__)
#define IMAGES(...) PARTS(::engine::Image, __VA_ARGS__)
#define NODES(...) PARTS(::engine::Node, __VA_ARGS__)
#define CLOSE_BUTTONS(...)                        \
  ::ui::ClosingPart<::ui::GUIButton> __VA_ARGS__; \
  PART_NAMES(__VA_ARGS__)
#define LIST_OF(Type, Name) \
  ::ui::Parts<Type> Name;   \
  PART_NAMES(Name)
#define NUMBER(Name, initial) \
  ::ui::Number Name{initial}; \
  PART_NAMES(Name)
#define PART_NAMES(...) \
  ::ui::PartNames PART_NAMES_FIRST(__VA_ARGS__, ) { this, #__VA_ARGS__, __VA_ARGS__ }
#define PART_NAMES_FIRST(first, ...) first##_names
