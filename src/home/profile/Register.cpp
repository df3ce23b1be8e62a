/*
 * Enters the profile's windows, items, components and tables in the lists by which the rest of the
 * program finds them. Each static registration hands over a function that fills one list, so
 * nothing here is called by name.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "home/profile/FrameMotion.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UICtrlHeadSetting.h"
#include "home/profile/UICtrlSpecialHeadFramePreview.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/profile/UIItemHeadSettingCell.h"
#include "ui/core/WindowList.h"

namespace home {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlHeadSetting>();
  windows.Add<UICtrlSpecialHeadFramePreview>();
  windows.AddItem<UIItemCommonHead>();
  windows.AddItem<UIItemHeadSettingCell>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<HeadFrameDualSpineController>("HeadFrameDualSpineController");
  components.Add<NickNameParticlePerformance>("NickNameParticlePerformance");
  components.Add<UIItemFrameAnimation>("UIItemFrameAnimation");
  components.Add<UIItemName>("UIItemName");
  components.Add<UINickNameStyle>("UINickNameStyle");
});

// These are the same objects that the wardrobe and the reward page read their rows from; a table
// of one's own would have to be added here too.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("HeadIconTable", GameTable::HeadIconTableAsset);
  tables.Add("HeadIconChooseTable", GameTable::HeadIconChooseTableAsset);
});

}  // namespace home
