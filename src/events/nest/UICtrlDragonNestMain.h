#pragma once
// The island of the nest. It was turned to stone; each stage that was won brings a part of it back to life. Below stand
// its three bosses, and who fights them with the player.
#include "activities/EventWindow.h"
#include "events/nest/DragonNestMgr.h"
#include "events/nest/UIItemDragonNestInfoContent.h"
#include "rewards/ui/PrizeBox.h"

namespace events {

struct UIViewDragonNestMain : UIViewEventWindow {
  BUTTONS(InfoBtn, CoinBtn, FinalRewardBtn);
  TEXTS(CoinNumText);
  LIST_OF(engine::Node, Lands);         // of each stage, the ground that is green again
  LIST_OF(engine::Animation, Things);   // and what stands there
  PARTS(engine::Animation, Shine);      // over what comes to life
  LIST_OF(rewards::PrizeBox, BoxList);  // after each third stage
  LIST_OF(UIItemDragonNestInfoContent, InfoContents);
  NODES(PlayerHeadRoot, Fireworks);  // at the end of it all
};

class UICtrlDragonNestMain : public EventWindowOf<UICtrlDragonNestMain, DragonNestMgr, UIViewDragonNestMain> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override { TryStartGuide(); }
  void OnEnd() override;
  bool TakesTaps() const override { return EventWindow::TakesTaps() && !IsSendingReward(); }

  void RefreshView();          // tokens and bosses
  void CheckPlayIslandAnim();  // the wheel has closed: shows the stages that were won there
  bool IsSendingReward() const { return m_stages && !m_stages->IsDone(); }

 private:
  engine::Task<> PlayStages(std::vector<DragonNestStage> stages, rewards::RewardList prize,
                            engine::CancelToken shown);
  engine::Task<> PlayIslandAnim(DragonNestStage stage, engine::CancelToken shown);
  void ShowIsland(int stages);
  void OnPartners();
  void Invite(int slotIndex);
  void Fight(int slotIndex);
  void TryStartGuide();

  std::optional<engine::Task<>> m_stages;
};

}  // namespace events
