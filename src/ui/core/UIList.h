#pragma once
// Repeats one template as often as a window needs it: rows of rewards, slots, invitations. What is made stays
// for the next time.
//
//   uiview->Rewards->CreateCells(count, [&](int i, engine::Node& cell) { ... });
//
//   "UIList": { "itemPrefab": "List/Content/Row" }
#include <functional>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/scene/Node.h"

namespace ui {

class UIList : public engine::Component {
 public:
  engine::Ref<engine::Node> itemPrefab;          // hidden itself
  std::vector<engine::Ref<engine::Node>> Items;  // in their order; templates may name fixed ones
  FIELDS(itemPrefab, Items)

  // Shows the first `count`, making those that are missing, and hides the rest; nothing for less than one.
  void CreateItems(int count);
  void CreateCells(int count, const std::function<void(int, engine::Node&)>& onCellCreated);
  int GetItemCount() const { return int(Items.size()); }
  engine::Node* GetItem(int index) const;  // null when there is none
  void SetItemActive(int index, bool active);
  template <class T>
  T* GetComponent(int index) const {  // null when the item has none
    engine::Node* item = GetItem(index);
    return item ? item->Get<T>() : nullptr;
  }
  void Clear() { Items.clear(); }  // forgets them

  void OnCreated() override;

  // --- the game doesn't call these yet ---
  void AddRange(const std::vector<engine::Ref<engine::Node>>& items);
  void Reverse();  // the list, not the places
  void ClearAndDestroy();
};

}  // namespace ui
