#pragma once
// The pages of the super cards: all three, one of them, and what they are about.
#include "activities/UICtrlActivityIcon.h"
#include "events/supercards/UIItemSuperCardLevelBase.h"
#include "ui/core/UICtrlBaseClock.h"
#include "ui/guides/EnGuideType.h"

namespace events {

struct UIViewSuperCardMain : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, Close_btn);
  BUTTONS(Des_btn, Play_btn);
  LIST_OF(engine::Node, ItemLevelRoots);  // where the cards lie
  NODES(Clock);
  TEXTS(Says);
};

// A card that is new to the player opens here before their eyes, and waits to be looked at.
class UICtrlSuperCardMain
    : public ui::UICtrlBase<UICtrlSuperCardMain, UIViewSuperCardMain, ui::UICtrlBaseClock> {
 public:
  static UICtrlSuperCardMain* OpenBeforeLevel();  // the card of that level follows

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  bool TakesTaps() const override { return UICtrlBase::TakesTaps() && !m_isPlayingUnlockAnim; }

  void GuideToDescription();
  void OnGuideClosed(ui::EnGuideType type);
  void ShowNewCard();
  void OnCardInfoClicked(int tier);
  void EndGuide();
  void OnClickDescription();

  std::vector<engine::Ref<UIItemSuperCardLevelBase>> m_levelCards;
  int m_guideTier = -1;  // the new card; -1: there is none
  bool m_isPlayingUnlockAnim = false;
};

class UICtrlIconSuperCards : public UICtrlActivityIcon<UICtrlIconSuperCards, ActivitySuperCardBuffMgr> {
  void OnClickBtn() override { UICtrlSuperCardMain::OpenUI(); }
  void Refresh() override {  // the cards go sooner than their day, or later
    if (const double cardsStay = Cards().GetRemainTime(); cardsStay > 0) ShowCountDown(cardsStay);
  }
};

struct SuperCardChoice {
  int tier = 0;
};

struct UIViewSuperCardBuffInfo : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, Close_btn);
  NODES(ItemRoot, VideoRoot);
  TEXTS(NameText, DescText);
};

class UICtrlSuperCardBuffInfo
    : public ui::UICtrlBase<UICtrlSuperCardBuffInfo, UIViewSuperCardBuffInfo, ui::Shows<SuperCardChoice>> {
  void OnShow() override;
};

struct UIViewSuperCardInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, InstructionClose_btn);
};
class UICtrlSuperCardInstruction
    : public ui::UICtrlBase<UICtrlSuperCardInstruction, UIViewSuperCardInstruction> {};

}  // namespace events
