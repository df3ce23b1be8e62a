#pragma once
// What the player sees of the super lollipop away from the board.
#include "engine/motion/Animation.h"
#include "engine/motion/Skeleton.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "level/windows/EventPanels.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

// Beside the card of a level: wins on the way to the bomb, which dances once it is there. Before the level it
// explains itself and leads to the event's page; after a lost one it shows what that has cost.
struct UIViewMenuPlaySuperColorBomb : ui::UIViewBase {
  BUTTONS(Icon_btn);
  NODES(LockedRoot_obj, NormalRoot_obj);
  PARTS(engine::Skeleton, Bomb_skeletonAni);
  PARTS(ui::ProgressBar, CircleProgressBar);
  TEXTS(Progress_txt);
  PARTS(engine::Animation, Unlock_animation);
};

class UICtrlMenuPlaySuperColorBomb
    : public ui::UICtrlBase<UICtrlMenuPlaySuperColorBomb, UIViewMenuPlaySuperColorBomb,
                            ui::Shows<level::PopPositionType>> {
 public:
  static bool IsGuiding();

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void ShowLook(SuperColorActivityManager::ActivityIconState state);
  void ShowProgress();
  void PointOut();
  void PlayUnlock();
  static void OnClickIconBtn();
};

struct SuperColorBombFrom {
  std::string page = "click";  // for reports
};

struct UIViewSuperColorBomb : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_btn, PlayBtn_btn);
  BUTTONS(Info_btn);
  NODES(NormalState_obj);  // how far it is
  PARTS(ui::ProgressBar, ProgressBar);
  TEXTS(ProgressBar_text, Describe_txt);
};

class UICtrlSuperColorBomb
    : public ui::UICtrlBase<UICtrlSuperColorBomb, UIViewSuperColorBomb, ui::Shows<SuperColorBombFrom>> {
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void OnClickInfoBtn();
};

struct UIViewSuperColorBombInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, InstructionClose_btn);
  TEXTS(Instruction_CompleteLevels_txt, Instruction_ProgressBar_text);
};

class UICtrlSuperColorBombInstruction
    : public ui::UICtrlBase<UICtrlSuperColorBombInstruction, UIViewSuperColorBombInstruction> {
  void OnShow() override;
  void OnClickClose() override;
};

// The bomb is earned: it flies to the play button.
struct UIViewSuperColorReward : ui::UIViewBase {
  CLOSE_BUTTONS(ClaimBtn_btn);
  NODES(Gift_trans);
};

class UICtrlSuperColorReward : public ui::UICtrlBase<UICtrlSuperColorReward, UIViewSuperColorReward> {
  void InitCtrl() override;
  void OnClickClose() override;
  std::string_view OpenClip() const override { return "ui_anim_supercolorreward_open"; }
};

}  // namespace events
