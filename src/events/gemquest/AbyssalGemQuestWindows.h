#pragma once
// What the player sees of the gem quest, but for the way over the water: UICtrlAbyssalGemQuestMain.h.
#include "activities/EventWindow.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/gemquest/AbyssalGemQuestManager.h"
#include "events/gemquest/UIItemAbyssalHead.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "rewards/ui/RewardWindow.h"

namespace events {

enum class AbyssalAudio { Won = 295, Splash, Jump, Counted, Crumbles, Appears };
void PlaySound(AbyssalAudio audio);

// The invitation.
struct UIViewAbyssalGemQuestOpen : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, Close_btn);
  BUTTONS(Continue_btn);
  TEXTS(Dest_txt);
  NODES(ClockRoot);
};
class UICtrlAbyssalGemQuestOpen
    : public ui::UICtrlBase<UICtrlAbyssalGemQuestOpen, UIViewAbyssalGemQuestOpen, ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
};

// How long it is until the next try.
struct UIViewAbyssalGemQuestWait : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, Close_btn);
  NODES(ClockRoot);
};
class UICtrlAbyssalGemQuestWait
    : public ui::UICtrlBase<UICtrlAbyssalGemQuestWait, UIViewAbyssalGemQuestWait, ui::UICtrlBaseClock> {
  void OnShow() override;
};

class UICtrlAbyssalGemQuestInstruction : public EventRulesOf<UICtrlAbyssalGemQuestInstruction> {
  void InitCtrl() override;
};

// All come together: the player first, then the others, faster and faster.
struct UIViewAbyssalGemQuestTarget : ui::UIViewBase {
  CLOSE_BUTTONS(BackBgBtn, Continue_btn);
  TEXTS(Dest_txt_simple);
  LIST_OF(engine::Node, PlayerHeadList);
};
class UICtrlAbyssalGemQuestTarget
    : public ui::UICtrlBase<UICtrlAbyssalGemQuestTarget, UIViewAbyssalGemQuestTarget> {
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  engine::Task<> Gather(engine::CancelToken shown);
  bool m_isGathering = false;
  std::vector<engine::Ref<UIItemAbyssalHead>> m_heads;
};

// The prize, and with whom it is shared.
struct UIViewAbyssalGemQuestComplete : rewards::UIViewReward {
  NODES(Winners, SelfHeadNode);
  LIST_OF(engine::Node, PlayerHeadList);
};
class AbyssalGemQuestWinners : public rewards::RewardWindow {
 public:
  void OnShow() override;
  void OnEnd() override;

 private:
  std::vector<engine::Ref<UIItemAbyssalHead>> m_heads;
};
class UICtrlAbyssalGemQuestComplete
    : public rewards::RewardWindowOf<UICtrlAbyssalGemQuestComplete, UIViewAbyssalGemQuestComplete,
                                     AbyssalGemQuestWinners> {};

class UICtrlIconAbyssalGemQuest
    : public UICtrlActivityIcon<UICtrlIconAbyssalGemQuest, AbyssalGemQuestManager> {
  void OnInit() override;
  void Refresh() override;
  void OnClickBtn() override { AbyssalGemQuestManager::Instance().OnClickIcon(); }
};

// Below a level's card, while home has no room for the icon and the player waits for his next try.
struct UIViewBuffBannerAbyssal : ui::UIViewBase {
  IMAGES(Board, Line);
  BUTTONS(BgBtn);
  NODES(ClockRoot);
};
class UICtrlBuffBannerAbyssal : public ui::UICtrlBase<UICtrlBuffBannerAbyssal, UIViewBuffBannerAbyssal,
                                                      home::UICtrlBuffBannerActivityBase> {
  void RegisterEvent() override;
  void OnShow() override;
};

}  // namespace events
