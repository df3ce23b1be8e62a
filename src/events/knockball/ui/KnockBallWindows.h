#pragma once
// The small windows over the knock ball page: how a level ended, what is new in the next one, the balls that come for
// trying again; and the event's icon at home.
#include "activities/UICtrlActivityIcon.h"
#include "engine/motion/TweenGraphView.h"
#include "events/knockball/KnockBallActivityManager.h"

namespace events {

struct KnockBallResult {
  bool isWin = false;
};
struct UIViewKnockBallLevelResult : ui::UIViewBase {
  NODES(WinResultRootObj, FailedResultRootObj);
  PARTS(engine::Animation, ResultAnim);
};
// Goes by itself.
class UICtrlKnockBallLevelResult
    : public ui::UICtrlBase<UICtrlKnockBallLevelResult, UIViewKnockBallLevelResult,
                            ui::Shows<KnockBallResult>> {
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }
  float Play(const char* clip);
};

struct KnockBallBonus {
  int balls = 0;
  std::optional<engine::Vec3> flyTarget;  // beside the cannon
};
struct UIViewKnockBallStreakBonus : ui::UIViewBase {
  NODES(Ball);
  TEXTS(BonusCountTxt);
};
class UICtrlKnockBallStreakBonus
    : public ui::UICtrlBase<UICtrlKnockBallStreakBonus, UIViewKnockBallStreakBonus,
                            ui::Shows<KnockBallBonus>> {
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }
  engine::Task<> Fly(engine::CancelToken token);
};

struct KnockBallInstructions {
  std::vector<KnockBallInstructionEntry> entries;
};
struct UIViewKnockBallItemInstruction : ui::UIViewBase {
  IMAGES(ItemInstructionImg);
  TEXTS(ItemNameText, ItemDescriptionText);
  BUTTONS(ContinueBtn);
};
// One card after the other. A card that wasn't read comes again with a later level.
class UICtrlKnockBallItemInstruction
    : public ui::UICtrlBase<UICtrlKnockBallItemInstruction, UIViewKnockBallItemInstruction,
                            ui::Shows<KnockBallInstructions>> {
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return OnContinue(), true; }
  void ShowEntry();
  void OnContinue();
  size_t m_index = 0;
};

struct UIViewIconKnockBallActivity : home::UIViewIcon {
  TEXTS(RemainRewardCount_txt);
  PARTS(engine::Animation, GreenPoint_animation);
};
class UICtrlIconKnockBallActivity
    : public UICtrlCollectingIcon<UICtrlIconKnockBallActivity, KnockBallActivityManager,
                                  UIViewIconKnockBallActivity> {
  void OnInit() override;
  void Refresh() override;
  void OnClickBtn() override;
  void OnCollected() override;
  void ShowBalls(int count);
  void OnBallCountChanged(int) { Refresh(); }
};

}  // namespace events
