#include "ui/core/UIList.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "ui/core/UIItemBase.h"

namespace ui {

void UIList::OnCreated() {
  if (itemPrefab) itemPrefab->SetActive(false);
}

void UIList::CreateItems(int count) {
  if (!itemPrefab) {
    engine::LogWarning("[UIList] itemPrefab为空，无法创建列表项。GameObject: " + GetNode().Name());
    return;
  }
  if (count < 1) return;
  for (int i = 0; i < GetItemCount(); ++i) SetItemActive(i, i < count);
  for (int i = GetItemCount(); i < count; ++i) {
    engine::Node* item = engine::CopyNode(*itemPrefab, itemPrefab->Parent());
    item->SetName(itemPrefab->Name() + "_" + std::to_string(i));
    item->SetActive(true);
    auto* widget = item->Get<UIItemBase>();
    if (widget && !widget->Root()) widget->FillParts(*item);  // on a page that nobody sees yet
    Items.push_back(item);
  }
}

void UIList::CreateCells(int count, const std::function<void(int, engine::Node&)>& onCellCreated) {
  CreateItems(count);
  for (int i = 0; i < std::min(count, GetItemCount()); ++i) {
    if (engine::Node* item = GetItem(i); item && onCellCreated) onCellCreated(i, *item);
  }
}

engine::Node* UIList::GetItem(int index) const {
  return index >= 0 && index < GetItemCount() ? Items[size_t(index)].Get() : nullptr;
}

void UIList::SetItemActive(int index, bool active) {
  if (engine::Node* item = GetItem(index)) item->SetActive(active);
}

void UIList::AddRange(const std::vector<engine::Ref<engine::Node>>& items) {
  Items.insert(Items.end(), items.begin(), items.end());
}

void UIList::Reverse() { std::reverse(Items.begin(), Items.end()); }

void UIList::ClearAndDestroy() {
  for (const auto& item : Items) {
    if (item) item->Destroy();
  }
  Items.clear();
}

}  // namespace ui
