#include "activities/merge/MergeCatalog.h"
#include "activities/merge/MergeFrameReward.h"
#include "activities/merge/UICtrlMergeUpgrade.h"
#include "activities/merge/UIItemMergeBoard.h"
#include "activities/merge/UIItemMergeProgress.h"
#include "core/Register.h"
#include "ui/core/WindowList.h"

namespace activities {

// All merging events show their boards with these.
const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlMergeFrameReward>();
  windows.Add<UICtrlMergeUpgrade>();
  windows.AddItem<MergeCatalogCell>();
  windows.AddItem<UIItemMergeBlock>();
  windows.AddItem<UIItemMergeBoard>();
  windows.AddItem<UIItemMergeCloud>();
  windows.AddItem<UIItemMergeProgress>();
  windows.AddItem<UIItemMergeTiled>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<MergeClouds>("MergeClouds");
});

}  // namespace activities
