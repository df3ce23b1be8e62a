#pragma once
// The knock ball page: the field with its cannon, and between two levels a cart that brings the next one, with what it
// costs and what it gives. Above lie the group's levels; a tap on them shows all prizes.
//
//   cart comes → level begins → result → the row fills → cart comes with the next one, or the last prize
#include "events/knockball/game/KnockBallViewportInput.h"
#include "events/knockball/KnockBallActivityManager.h"
#include "events/knockball/ui/KnockBallProgress.h"
#include "ui/core/UICtrlBaseClock.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace events {

struct UIViewKnockBallActivityMain : ui::UIViewBase {
  CLOSE_BUTTONS(close_Button);
  PARTS(KnockBallViewportInput, viewportInput);
  PARTS(KnockBallProgress, progress);
  TEXTS(TitleStageText);
  NODES(ClockRootTransform);
  NODES(TitleScaleRoot, LevelMenuScaleRoot);  // smaller on wide screens

  BUTTONS(info_Button, infoClose_Button);
  NODES(instruction_Obj);

  PARTS(engine::RectTransform, LevelMenuCart);
  NODES(LevelMenuRoot, LevelMenuRewardLoadRoot, StartRoot);
  NODES(LevelMenuAnimMask);  // nothing can be touched while the cart moves
  TEXTS(LevelMenuStageText, LevelMenuStartCountText, LevelMenuAllBallCountText);
  BUTTONS(LevelMenuStartBtn);

  NODES(RewardPageRoot, RewardPageFinalRoot);
  PARTS(engine::Animation, RewardPageAnim);
  PARTS(ui::GUIInfiniteScrollView, RewardPageScroll);
  BUTTONS(RewardPageOpenBtn, RewardPageCloseBtn);
  TEXTS(RewardPageFinalLevelTxt);

  PARTS(engine::RectTransform, GuideFireClickPoint);
};

class UICtrlKnockBallActivityMain
    : public ui::UICtrlBase<UICtrlKnockBallActivityMain, UIViewKnockBallActivityMain, ui::UICtrlBaseClock> {
 public:
  ui::WindowTypeEnum WindowTypeEnum() const override { return ui::WindowTypeEnum::FullScreen; }
  static float AdaptScale(float width, float height);

  void RegisterEvent() override;
  void InitCtrl() override;
  void FitToScreen();
  void OnShow() override;
  void OnClickClose() override;
  void OnEnd() override;
  bool GoesOnWithLevel();  // the event's time is over; false: none is being played

 private:
  // --- a level is prepared, and begins ---
  bool SpawnMapRoot();
  void PrepareLevel(int levelId);
  void ShowMenuRewards();
  void SetLevelMenuVisible(bool isVisible);
  void OnMenuOpened();
  void OnMenuClosed();
  void ShowBallCount();
  void ShowRules(bool isShown);
  void OnClickStart();
  void AutoStart();
  void EnterPendingLevel();
  void ShowNews();
  void ShowStreakBonus();
  void AddStreakBalls(int count);
  void ShowEarnTips();

  // --- and ends ---
  void OnWin();
  void OnLose();
  void ShowLevelResult(bool isWin, std::function<void()> then);
  void ReturnToMenuWith(int levelId);
  engine::Task<> ShowGrandPrize(int levelId, engine::CancelToken token);
  void FinishActivity();
  int BallsInCannon() const;
  void AskToLeave(int balls, std::function<void()> leave);
  void SaveResume();

  // --- all prizes ---
  void ToggleRewardPage();
  void OpenRewardPage();
  void CloseRewardPage();

  // --- guides ---
  void TryStartGuide();
  void TryFireGuide();

  void OnRemainBallsChanged(int balls);
  void OnFireNoBalls();
  void SayThatBallsAreGone();
  void OnStuck();
  void OnBallCountChanged(int) { ShowBallCount(); }

  engine::Ref<KnockBallMapRoot> m_mapRoot;
  int m_levelId = 0, m_loop = 0;                     // and the run in which the page was opened
  std::optional<KnockBallLevelData> m_pendingLevel;  // none: its file can't be read
  std::vector<engine::Ref<KnockBallProgressItem>> m_menuRewards;
  engine::Ref<KnockBallProgressItem> m_finalReward;
  bool m_isMenuMoving = false;
  int m_rewardPageTurn = 0;  // counts how often it was opened or closed
};

}  // namespace events
