#pragma once
// The streak outside a level: its banner below the cards, and the page that explains it. The panel on the card
// before a level is activities/ranks/UICtrlBuffProgress.h.
#include "activities/ranks/StreakBox.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/streak/StreakActivityManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct UIViewBuffBannerStreak : ui::UIViewBase {
  IMAGES(Board, Line);
  TEXTS(TitleTxt, StreakProgress_txt);
  NODES(ClockRoot);
  PARTS(ui::ProgressBar, Progress);
  LIST_OF(StreakBox, StreakBoxList);  // one for each rank
};

// Goes on from the rank that the player has seen last.
class UICtrlBuffBannerStreak : public ui::UICtrlBase<UICtrlBuffBannerStreak, UIViewBuffBannerStreak,
                                                     home::UICtrlBuffBannerActivityBase> {
  void OnShow() override;
  void OnParentOpenAnimationEnd() override;
  void ShowRank(int rank);
  void OpenBox(int rank);
  void MoveBoxes(int from, int to);
  void PlayOpenEffect(int rank);
};

struct UIViewStreakRewardInfo : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, OkBtn);
  LIST_OF(StreakBox, ThreeBoxPos);
  LIST_OF(engine::Node, Ticks);
};

class UICtrlStreakRewardInfo : public ui::UICtrlBase<UICtrlStreakRewardInfo, UIViewStreakRewardInfo> {
  void OnShow() override;
  void OnClickClose() override;
};

class UICtrlIconStreak : public UICtrlActivityIcon<UICtrlIconStreak, StreakActivityManager> {
  void OnClickBtn() override { UICtrlStreakRewardInfo::OpenUI(); }
};

}  // namespace events
