#pragma once
// What the player sees of super kites away from the board.
#include "activities/buffs/BuffReward.h"
#include "activities/EventPage.h"
#include "events/superpropeller/ActivitySuperPropellerMgr.h"
#include "level/windows/before/UICtrlMenuPlay.h"

namespace events {

// Beside the card of a level: how far it is, and how long there is time. On that of a lost one the ring empties.
struct UIViewMenuPlaySuperPropeller : ui::UIViewBase {
  BUTTONS(Icon_btn);
  PARTS(ui::ProgressBar, CircleProgressBar);
  TEXTS(Progress_txt, RemainTime_txt);
};

class UICtrlMenuPlaySuperPropeller
    : public ui::UICtrlBase<UICtrlMenuPlaySuperPropeller, UIViewMenuPlaySuperPropeller,
                            ui::Shows<level::PopPositionType>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnWindowOpened();
  static bool IsDue() { return ActivitySuperPropellerMgr::Instance().IsActivityIconShow(); }
  void Tick() override;

 private:
  void OnClickIconBtn();
};

struct UIViewSuperPropellerMain : UIViewEventPage {
  BUTTONS(Info_btn);
};

class UICtrlSuperPropellerMain
    : public EventPageOf<UICtrlSuperPropellerMain, ActivitySuperPropellerMgr, UIViewSuperPropellerMain> {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnOpenAnimationEnd() override;
};

struct UIViewSuperPropellerInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(BackBgBtn, InstructionClose_btn);
  TEXTS(Instruction_CompleteLevels_txt);
};

class UICtrlSuperPropellerInstruction
    : public ui::UICtrlBase<UICtrlSuperPropellerInstruction, UIViewSuperPropellerInstruction> {
  void OnShow() override;
};

class UICtrlSuperPropellerReward
    : public ui::UICtrlBase<UICtrlSuperPropellerReward, UIViewBuffReward, BuffReward> {
  void OnArrived() override { ActivitySuperPropellerMgr::Instance().SendBuffTimeAfterAnimate(); }
  std::string Text() const override;
};

}  // namespace events
