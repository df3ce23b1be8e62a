#include "core/Register.h"

#include "areas/MiniBuildTables.h"
#include "areas/SpineAnimationManager.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "areas/UICtrlAreasFinish.h"
#include "areas/UICtrlAreasItem.h"
#include "areas/UICtrlCurrencyTips.h"
#include "areas/UICtrlFixHouseDialog.h"
#include "areas/UICtrlMiniBuildDialog.h"
#include "areas/UICtrlMiniBuildNew.h"
#include "areas/UICtrlMiniBuildNewHand.h"
#include "areas/UICtrlMiniBuildUnlock.h"
#include "areas/UICtrlTabAreas.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace areas {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("MiniBuildTable", MiniBuildTableAsset);
  tables.Add("MiniBuildAreasTable", MiniBuildAreasTableAsset);
  tables.Add("MiniBuildAreasConsumeTable", MiniBuildAreasConsumeTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAreasBuildVideo>();
  windows.Add<UICtrlAreasFinish>();
  windows.Add<UICtrlAreasItem>();
  windows.Add<UICtrlCurrencyTips>();
  windows.Add<UICtrlFixHouseDialog>();
  windows.Add<UICtrlMiniBuildDialog>();
  windows.Add<UICtrlMiniBuildNew>();
  windows.Add<UICtrlMiniBuildNewHand>();
  windows.Add<UICtrlMiniBuildUnlock>();
  windows.Add<UICtrlTabAreas>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<SpineAnimationManager>("SpineAnimationManager");
  components.Add<SpineAnimationManager_App1>("SpineAnimationManager_App1");
});

}  // namespace areas
