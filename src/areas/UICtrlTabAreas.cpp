#include "areas/UICtrlTabAreas.h"

#include "areas/AreaEvents.h"
#include "areas/MiniBuildManager.h"
#include "areas/UICtrlAreasItem.h"

namespace areas {

static int AreaCount() { return int(MiniBuildManager::Instance().GetAreasDisplayList().size()); }

void UICtrlTabAreas::RegisterEvent() {
  AddEvent(event::RefreshAreaListOnMaxLevelUpdated, ui::On<&UICtrlTabAreas::RefreshAreaList>(this));
}

void UICtrlTabAreas::InitCtrl() {
  uiview->slider->InitWithIndex(AreaCount(), MiniBuildManager::Instance().GetCurAreasIndex(),
                                [](engine::Node* root) { return UICtrlAreasItem::OpenChildUI(root); });
}

void UICtrlTabAreas::RefreshAreaList() {
  uiview->slider->RefreshCount(AreaCount());
  uiview->slider->JumpToIndex(MiniBuildManager::Instance().GetCurAreasIndex());
}

}  // namespace areas
