/*
 * Keeps one tab of a row chosen and tells listeners when that changes. InitializeTabs sets which
 * tabs are visible, connects their buttons, places them and then chooses the default one through
 * SwitchTab, as taps and other callers do. The chosen tab is drawn on top by its sibling order,
 * the same order that the layout group places by. PlaceTabs therefore has to run before the states
 * are set, and leaves the group switched off.
 */
#include "ui/widgets/lists/TabGroupController.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "core/utils/Objects.h"

namespace ui {

constexpr int kSwitchAudio = 1;

void TabItemComponent::SetState(bool selected) {
  if (selected) {
    GetNode().SetAsLastSibling();
  } else {
    GetNode().SetAsFirstSibling();
  }
  if (normalRoot) normalRoot->GetNode().SetActive(!selected);
  if (selectedRoot) selectedRoot->GetNode().SetActive(selected);
  if (canvasGroup) canvasGroup->alpha = selected ? 1 : 0.5f;
}

TabItemComponent* TabGroupController::GetTabItem(int index) const {
  return index >= 0 && index < int(tabs.size()) ? tabs[size_t(index)].Get() : nullptr;
}

void TabGroupController::OnStarted() {
  if (isStartAutoInitialize) InitializeTabs();
}

// In their order, after which they stay where they are, whichever is drawn above the others.
void TabGroupController::PlaceTabs() {
  std::vector<std::pair<int, engine::Node*>> order;
  for (int i = 0; i < int(tabs.size()); ++i) {
    if (auto* tab = GetTabItem(i))
      order.emplace_back(GetTabShowIndex ? GetTabShowIndex(i) : i, &tab->GetNode());
  }
  // Tabs with equal places keep their order in the list: places 2, 0, 0 give the tabs 1, 2, 0.
  std::stable_sort(order.begin(), order.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  for (const auto& [place, tab] : order) tab->SetAsLastSibling();
  if (!layoutGroup) return;
  layoutGroup->SetEnabled(true);
  // Settling has to happen while the group is on. It is off afterwards, or the next SetState would
  // make the tabs change places.
  engine::Layout::Settle();
  layoutGroup->SetEnabled(false);
}

void TabGroupController::InitializeTabs() {
  for (int i = 0; i < int(tabs.size()); ++i) {
    auto* tab = GetTabItem(i);
    if (!tab) continue;
    tab->GetNode().SetActive(!IsTabVisible || IsTabVisible(i));
    if (tab->tabButton) tab->tabButton->Add([this, i](engine::Node*) { SwitchTab(i, true); });
  }
  PlaceTabs();
  for (const auto& tab : tabs) {
    if (tab) tab->SetState(false);
  }
  // With no present tab, SwitchTab doesn't take the default for already chosen, and plays no
  // sound.
  m_currentTabIndex = -1;
  SwitchTab(defaultTabIndex);
}

void TabGroupController::SwitchTab(int index, bool manual) {
  auto* tab = GetTabItem(index);
  if (index == m_currentTabIndex || !tab || !tab->GetNode().IsActive()) return;
  if (auto* before = GetTabItem(m_currentTabIndex)) {
    if (!manual) app::AudiosManager::Instance().PlayOneShot(kSwitchAudio);  // a tapped button has its own
    before->SetState(false);
  }
  tab->SetState(true);
  // Set before the listeners are told, so that CurrentTabIndex gives them the new tab.
  m_currentTabIndex = index;
  OnTabChanged.Notify("OnTabChanged", index);
  if (manual) OnTabChangedManual.Notify("OnTabChangedManual", index);
}

void TabGroupController::SetTabVisibleAndSwitchTab(int index, bool isVisible,
                                                   const std::function<void()>& onSwitchSuccess) {
  auto* tab = GetTabItem(index);
  if (!tab) return;
  tab->GetNode().SetActive(isVisible);
  PlaceTabs();
  // PlaceTabs has changed the sibling order, and SwitchTab does nothing for the present tab, so it
  // is put on top again here.
  if (auto* current = GetTabItem(m_currentTabIndex)) current->GetNode().SetAsLastSibling();
  SwitchTab(index);
  if (onSwitchSuccess) engine::Guarded("the switch of a tab", onSwitchSuccess);
}

}  // namespace ui
