#pragma once
// An event's panel that is a pooled widget:
//
//   EventPanelPtr Attach(...) { return ItemPanel<UIItemCoinBuffIIcon>::Open(place); }
#include "level/windows/EventPanels.h"
#include "ui/core/GUIManager.h"

namespace level {

template <class Item>
class ItemPanel final : public EventPanel {
 public:
  static EventPanelPtr Open(engine::Node& place,
                            const std::string& look = core::ShortTypeName(typeid(Item))) {
    Item* item = ui::GUIManager::Instance().AddUIItem<Item>(look, &place);
    return item ? EventPanelPtr(new ItemPanel(item)) : nullptr;
  }
  explicit ItemPanel(Item* item) : m_item(item), m_place(item->GetNode().Parent()) {}
  ~ItemPanel() override {
    if (m_item && m_place) m_item->Recycle();  // else it went with its window
  }
  engine::Node* Root() override { return m_item ? &m_item->GetNode() : nullptr; }
  bool Refresh() override {
    if (!m_item) return false;
    m_item->Show();
    if constexpr (requires { m_item->IsDue(); }) return m_item->IsDue();  // it may have nothing more to show
    return true;
  }
  void OnWindowOpened() override {
    if constexpr (requires { m_item->OnWindowOpened(); }) {
      if (m_item) m_item->OnWindowOpened();
    }
  }

 private:
  engine::Ref<Item> m_item;
  engine::Ref<engine::Node> m_place;
};

}  // namespace level
