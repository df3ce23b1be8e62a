#pragma once
// Asks whether the player really wants to leave a level, and says what it costs.
#include "level/windows/LevelKind.h"
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewHalfWayQuit : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBackBtn, CloseBtn);
  BUTTONS(GiveUpBtn);
  NODES(SaveDialog_rect);  // what running events would lose
  NODES(SaveDialogTargetBoard, LostLife);  // and the life beside it
  NODES(InfiniteObj, FullHeartObj, BrokenHeartObj);
  TEXTS(Title, Describe);
  PARTS(engine::Animation, BreakHeartAnim);
};

class UICtrlHalfWayQuit : public ui::UICtrlBase<UICtrlHalfWayQuit, UIViewHalfWayQuit, UICtrlOfLevel> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickGiveUpBtn();
  void OnGiveUp();
};

}  // namespace level
