#pragma once
// What leads to the nest: its icon at home, the page that tells of it, its rules, and the story of the island, which the
// player sees once in a run.
#include "activities/EventWindow.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/nest/DragonNestMgr.h"

namespace home {
class UIItemCommonHead;
}

namespace events {

// The bosses take turns in a bubble beside the egg: it shows who fights there with the player, or that nobody does.
struct UIViewIconDragonNest : home::UIViewIcon {
  PARTS(engine::Animation, Pop);
  NODES(PopHeadRoot, InviteObj, RewardUpObj, NewsObj);
};
class UICtrlIconDragonNest
    : public UICtrlCollectingIcon<UICtrlIconDragonNest, DragonNestMgr, UIViewIconDragonNest> {
  void OnInit() override;
  void Refresh() override;
  void OnClickBtn() override;
  void ShowBoss(int slotID);
  void ShowPop();

  int m_slotID = 0, m_seconds = 0;
  engine::Ref<home::UIItemCommonHead> m_head;
};

struct UIViewDragonNestStart : UIViewEventWindow {
  BUTTONS(Info_Button, Start_Button);
};
class UICtrlDragonNestStart
    : public EventWindowOf<UICtrlDragonNestStart, DragonNestMgr, UIViewDragonNestStart> {
  void RegisterEvent() override;
  void OnShow() override;
};

class UICtrlDragonNestInstruction : public EventRulesOf<UICtrlDragonNestInstruction> {};

struct UIViewDragonNestAnimation : ui::UIViewBase {
  CLOSE_BUTTONS(BackBtn);
  PARTS(engine::Animation, Story);
};
class UICtrlDragonNestAnimation
    : public ui::UICtrlBase<UICtrlDragonNestAnimation, UIViewDragonNestAnimation> {
 public:
  static void OpenIslandOrStory(const char* pageFrom);  // the story comes first

 private:
  void OnShow() override;
  void OnClickClose() override;
  bool TakesTaps() const override { return IUICtrlBase::TakesTaps() && m_isTold; }
  bool m_isTold = false;
};

}  // namespace events
