#pragma once
// What takes the place of the card for a moment, after a won level that was something special.
#include "engine/motion/Animation.h"
#include "events/levelstreak/UIItemLevelStreak.h"
#include "ui/core/UICtrlBase.h"

namespace events {

// The first win of a day, and how many days in a row there was one.
struct LoginStreakDayNode : ui::PartGroup {
  NODES(IconDone);
};
struct UIViewLevelFirstWin : ui::UIViewBase {
  CLOSE_BUTTONS(ContinueButton_btn);
  BUTTONS(ChestButton_btn);
  PARTS(engine::Animation, ChestAnim);
  TEXTS(DayDescText, TapToContinueText);
  LIST_OF(LoginStreakDayNode, DayNodes);
};
class UICtrlLevelFirstWin : public ui::UICtrlBase<UICtrlLevelFirstWin, UIViewLevelFirstWin> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void Leave();
  void OpenChest();
};

// A streak that is longer than ever, or a milestone.
struct LevelMaxStreakData {
  bool isMilestone = false;
};
struct UIViewLevelMaxStreak : ui::UIViewBase {
  CLOSE_BUTTONS(ContinueButton_btn);
  TEXTS(Title_txt, Count, Description_txt);
  PARTS(UIItemLevelStreak, StreakItem);
};
class UICtrlLevelMaxStreak
    : public ui::UICtrlBase<UICtrlLevelMaxStreak, UIViewLevelMaxStreak, ui::Shows<LevelMaxStreakData>> {
  void OnShow() override;
  void OnClickClose() override;
};

}  // namespace events
