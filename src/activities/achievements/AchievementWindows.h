#pragma once
// The small windows around the wall of cups.
#include "activities/achievements/AchievementManager.h"
#include "activities/achievements/UICtrlAchievementInfo.h"
#include "activities/EventWindow.h"

namespace activities {

// A run begins, or has ended.
struct AchievementOpenData {
  bool isEnd = false;
};
struct UIViewAchievementOpen : UIViewEventWindow {
  TEXTS(Content_txt);
  CLOSE_BUTTONS(Continue_btn);
};
class UICtrlAchievementOpen : public ui::UICtrlBase<UICtrlAchievementOpen, UIViewAchievementOpen,
                                                    ui::Shows<AchievementOpenData, EventWindow>> {
  void OnShow() override;
  void OnEnd() override;
};

class UICtrlAchievementInstruction : public EventRulesOf<UICtrlAchievementInstruction> {};

// A new cup. With a tap it flies to the player's head, behind which his wall is.
struct UIViewAchievementUpgradePop : ui::UIViewBase {
  CLOSE_BUTTONS(Upgrade_btn);
  NODES(Root);
  IMAGES(CupIcon_img);
  TEXTS(Name_txt, Event_txt);
};
class UICtrlAchievementUpgradePop
    : public ui::UICtrlBase<UICtrlAchievementUpgradePop, UIViewAchievementUpgradePop> {
  void OnShow() override;
  void OnClickClose() override;
  bool TakesTaps() const override { return !IsClosing; }
  engine::Task<> Fly(engine::CancelToken);
};

// One cup, of the player or somebody else: what it took, and what the next one takes.
struct AchievementPopTipsData {
  AchievementType type = AchievementType::Undefined;
  int wins = 0;
  std::optional<social::PlayerLeaderboardCellData> player;  // none: the player himself
};
struct UIItemAchievementCupIcon : ui::PartGroup {
  IMAGES(CupIcon_img);
  NODES(Ticked_tra);  // won
};
struct UIViewAchievementPopTips : ui::UIViewBase {
  CLOSE_BUTTONS(Close_btn, Mask_btn);
  IMAGES(CurrentCup_img);
  TEXTS(Event_txt, ActivityTips_txt);
  LIST_OF(UIItemAchievementCupIcon, CupList);
};
class UICtrlAchievementPopTips : public ui::UICtrlBase<UICtrlAchievementPopTips, UIViewAchievementPopTips,
                                                       ui::Shows<AchievementPopTipsData>> {
  void OnShow() override;
};

}  // namespace activities
