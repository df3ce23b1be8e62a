#pragma once
// What lies over the land: how much energy and how many coins there are, the tasks, and the way home. When the explorer
// has been out of sight for a while, a button at the edge leads back to her.
#include "engine/motion/Animation.h"
#include "exploration/FogExplorationActivityManager.h"
#include "rewards/RewardData.h"
#include "ui/core/UICtrlBase.h"

namespace exploration {

struct FogExplorationTaskBanner : ui::PartGroup {
  IMAGES(BannerIcon);
  TEXTS(BannerText);
  PARTS(engine::Animation, BannerMotion);
};

struct UIViewFogExploration : ui::UIViewBase {
  BUTTONS(BackBtn, InfoBtn, TaskMenuBtn, AddEnergyBtn, AddCoinBtn, AutoChaseBtn, EnergyPackBtn);
  TEXTS(CurrentEnergyText, CurrentCoinText, EnergyRecoverCountDownText, TaskBtnCountdownText, TaskCountText,
        EnergyPackTimeText);
  NODES(EnergyRecoverCountDownBoardRoot, TaskDot, AutoChaseTransRootTrans);
  PARTS(FogExplorationTaskBanner, TaskBanner);
  PARTS(engine::Canvas, Counters);
};

class UICtrlFogExploration : public ui::UICtrlBase<UICtrlFogExploration, UIViewFogExploration> {
 public:
  bool LeavesFree(engine::Vec2 screen) const;  // no bar and no button lies there
  void LiftCounters();                         // above windows
  void PutBackCounters();

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override { return OnClickBackBtn(), true; }

  void RefreshEnergyCount(int count);
  void RefreshCoinCount(int count);
  void OnCoinsLand(int count);
  void OnCoinsChange() { RefreshCoinCount(Event().GetDisplayCoinCount()); }
  void RefreshTasks();
  void ShowDots();
  void OnTaskCounted(int) { RefreshTasks(); }
  void OnRegion();
  void OnRewardFlies(rewards::ItemType type);
  void OnAllArrived();

  void OpenTaskMenu();
  void OnClickBackBtn();
  void OnClickCoins();
  void OnRoleInView(bool isInView);
  void OnRoleOutOfView(engine::Vec3 role, engine::Vec3 middle);
  engine::Task<> ShowBanner(engine::CancelToken shown);

  engine::CancelSource m_banner;
};

}  // namespace exploration
