#include "areas/UICtrlTabAreas.h"

#include <algorithm>
#include <cmath>

#include "areas/AreaEvents.h"
#include "areas/MiniBuildManager.h"
#include "areas/UICtrlAreasItem.h"

namespace areas {

static int AreaCount() { return int(MiniBuildManager::Instance().GetAreasDisplayList().size()); }

void UICtrlTabAreas::RegisterEvent() {
  AddEvent(event::RefreshAreaListOnMaxLevelUpdated, ui::On<&UICtrlTabAreas::RefreshAreaList>(this));
  AddEvent(event::MiniBuildAreasUnlock, ui::On<&UICtrlTabAreas::RefreshAreaList>(this));
  AddEvent(event::MiniBuildTaskFinish, ui::On<&UICtrlTabAreas::LayOut>(this));
  AddEvent(event::MiniBuildAreasFinishAnimEnd, ui::On<&UICtrlTabAreas::LayOut>(this));
}

void UICtrlTabAreas::InitCtrl() {
  uiview->slider->InitWithIndex(AreaCount(), MiniBuildManager::Instance().GetCurAreasIndex(),
                                [](engine::Node* root) { return UICtrlAreasItem::OpenChildUI(root); });
}

// The current area lies in the middle of what the camera leaves, be it the first one, with nothing below it.
void UICtrlTabAreas::ScreenAdapter(const home::PageRoom& room) {
  constexpr float kLeastRoom = 60;
  ui::GUIInfiniteScrollView& list = *uiview->slider;
  const auto around = [&](int index) {
    return std::max(kLeastRoom, (list.ViewSize() - list.GetItemSize(index)) / 2);
  };
  m_lower = room.topDistance / 2;
  list.StartRemainOffset = around(0) + m_lower;
  list.EndRemainOffset = around(std::max(0, AreaCount() - 1));
  PutWay();
  RefreshAreaList();
}

// Its picture repeats with every second card, or with a large one: so it crosses between any two, once it does
// below the first.
void UICtrlTabAreas::PutWay() {
  constexpr float kPicture = 1060, kCrossing = 590;     // its height, and where the road crosses it
  constexpr float kStart = 320;                         // so far below the first card stands the signpost
  const float first = uiview->slider->EndRemainOffset;  // it lies at the end
  const float foot = std::fmod(first - kCrossing + kPicture, kPicture) - kPicture;
  const float top = uiview->Way->GetAnchoredPosition().y;
  uiview->Way->SetSizeDelta({uiview->Way->SizeDelta().x, top - foot});
  uiview->Start->SetAnchoredPosition({uiview->Start->GetAnchoredPosition().x, first - kStart});
}

// With what was built at home meanwhile.
void UICtrlTabAreas::PureShow() {
  Show();
  for (ui::GUIInfiniteScrollView::Cell* card : uiview->slider->Items()) card->Refresh(card->Index);
}

void UICtrlTabAreas::RefreshAreaList() {
  ui::GUIInfiniteScrollView& list = *uiview->slider;
  list.RefreshCount(AreaCount());
  list.JumpToIndex(MiniBuildManager::Instance().GetCurAreasIndex());
  list.ContentRect().SetAnchoredPosition({0, list.CurPos() - m_lower});
  list.RefreshAllItem();
}

void UICtrlTabAreas::LayOut() { uiview->slider->ShowAnew(AreaCount()); }

}  // namespace areas
