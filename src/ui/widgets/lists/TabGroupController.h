#pragma once
// A row of tabs, one of which is chosen and lies above the others.
//
//   tabs->IsTabVisible = [](int tab) { return tab != kTeams || HasTeam(); };
//   tabs->OnTabChanged.Add(On<&UICtrlRanks::ShowTab>(this));
//   tabs->InitializeTabs();
//
//   "TabGroupController": { "tabs": ["Tabs/Friends", "Tabs/Players"], "layoutGroup": "Tabs" }
#include <functional>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Handler.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutGroup.h"
#include "ui/widgets/GUIButton.h"

namespace ui {

class TabItemComponent : public engine::Component {
 public:
  engine::Ref<GUIButton> tabButton;
  engine::Ref<engine::CanvasGroup> canvasGroup;  // half faded while it isn't chosen
  engine::Ref<engine::RectTransform> normalRoot, selectedRoot;
  FIELDS(tabButton, canvasGroup, normalRoot, selectedRoot)
  void SetState(bool selected);
};

class TabGroupController : public engine::Component {
 public:
  bool isStartAutoInitialize = true;
  std::vector<engine::Ref<TabItemComponent>> tabs;
  int defaultTabIndex = 0;
  engine::Ref<engine::LinearLayout> layoutGroup;  // on only while it places them
  FIELDS(isStartAutoInitialize, tabs, defaultTabIndex, layoutGroup)

  engine::HandlerList<int> OnTabChanged, OnTabChangedManual;  // the second by a tap only, after the first
  std::function<bool(int tab)> IsTabVisible;                  // all are
  std::function<int(int tab)> GetTabShowIndex;                // their order

  void InitializeTabs();
  void SwitchTab(int index, bool manual = false);  // nothing for the present one and for one that is hidden
  void SetTabVisibleAndSwitchTab(int index, bool isVisible,
                                 const std::function<void()>& onSwitchSuccess = {});
  TabItemComponent* GetTabItem(int index) const;             // null when there is none
  int CurrentTabIndex() const { return m_currentTabIndex; }  // -1: none is chosen

  void OnStarted() override;

 private:
  void PlaceTabs();
  int m_currentTabIndex = -1;
};

}  // namespace ui
