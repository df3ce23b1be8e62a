#pragma once
// The streak outside a level: its banner below the cards, the panel on the card before a level, and the page
// that explains it.
#include "activities/streak/StreakBox.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "ui/widgets/ProgressBar.h"

namespace activities {

struct UIViewBuffBannerStreak : ui::UIViewBase {
  IMAGES(Board, Line);
  TEXTS(TitleTxt, StreakProgress_txt);
  NODES(ClockRoot);
  PARTS(ui::ProgressBar, Progress);
  LIST_OF(StreakBox, StreakBoxList, 3);  // one for each rank
};

// Goes on from the rank that the player has seen last.
class UICtrlBuffBannerStreak : public ui::UICtrlBase<UICtrlBuffBannerStreak, UIViewBuffBannerStreak,
                                                     home::UICtrlBuffBannerActivityBase> {
  void OnShow() override;
  void OnParentOpenAnimationEnd() override;
  void ShowRank(int rank);
  void OpenBox(int rank);
  void CloseBoxes(int from);
  void PlayOpenEffect(int rank);
};

struct UIViewBuffProgress : ui::UIViewBase {
  BUTTONS(BuffImg_btn, BuffInfo_btn);
  TEXTS(BuffActName_txt, BuffProgress_txt);
  PARTS(ui::ProgressBar, Progress);
  PARTS(StreakBox, CurrentBox);
};

class UICtrlBuffProgress : public ui::UICtrlBase<UICtrlBuffProgress, UIViewBuffProgress> {
 public:
  void OnWindowOpened();  // explains itself the first time
  static bool IsGuiding();

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnBuffInfoShow();
  bool m_isCanClick = false;
};

struct UIViewStreakRewardInfo : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, OkBtn);
  LIST_OF(StreakBox, ThreeBoxPos, 3);
  LIST_OF(engine::Node, Ticks, 3);
};

class UICtrlStreakRewardInfo : public ui::UICtrlBase<UICtrlStreakRewardInfo, UIViewStreakRewardInfo> {
  void OnShow() override;
  void OnClickClose() override;
};

}  // namespace activities
