/*
 * Two static objects enter the preview table and the windows in their lists. Being const at
 * namespace scope, they are local to this file, so their names can't clash with those of other
 * registrations.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "home/previews/EventPreviews.h"
#include "home/previews/FeaturePreviewTable.h"
#include "home/previews/LockedIcons.h"
#include "ui/core/WindowList.h"

namespace home {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("FeaturePreviewTable", config::GameTable::FeaturePreviewTableAsset);
});

// The four merge events have an icon and a pop-up each, the two races an icon alone.
const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconMerge2Locked>();
  windows.Add<UICtrlIconMerge3Locked>();
  windows.Add<UICtrlIconMerge4Locked>();
  windows.Add<UICtrlIconMerge5Locked>();
  windows.Add<UICtrlIconRaceVoyageLocked>();
  windows.Add<UICtrlIconWaterRaceLocked>();
  windows.Add<UICtrlMerge2Preview>();
  windows.Add<UICtrlMerge3Preview>();
  windows.Add<UICtrlMerge4Preview>();
  windows.Add<UICtrlMerge5Preview>();
});

}  // namespace home
