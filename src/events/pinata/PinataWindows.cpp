#include "events/pinata/PinataWindows.h"

#include "player/PlayerServices.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

void UICtrlIconPinata::OnInit() {
  AddEvent(event::OnPinataStageChanged, ui::On<&UICtrlIconPinata::SpanTick>(this));
  player::PlayerServices::Current().Report("Pinata_Icon_Show");
}

void UICtrlIconPinata::Refresh() {
  const TrackState track = PinataManager::Instance().Track();
  uiview->SkeletonAnimation_skeletonAni->SetSkin(std::to_string(track.chestLevel));
  uiview->IconSliceProgressBar->ShowPercentDirectly(track.cur, track.total);
}

void UICtrlIconPinata::OnClickBtn() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlPinataMain>(ui::UIPopDefinitionEnum::UNDEFINED);
}

}  // namespace events
