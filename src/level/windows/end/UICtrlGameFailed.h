#pragma once
// A lost level: what was reached and what was missing, and another try.
//
//   UICtrlGameFailed::OpenUI();
#include "level/windows/before/UICtrlLevelCard.h"
#include "level/windows/screen/UICtrlTarget.h"
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewGameFailed : UIViewLevelCard {
  TEXTS(TitleText_simple, Consolation);
  CLOSE_BUTTONS(CloseBtn);
  NODES(LifeLost, LostRow);  // what the level has cost
  TEXTS(LostText);
};

class UICtrlGameFailed : public ui::UICtrlBase<UICtrlGameFailed, UIViewGameFailed, UICtrlLevelCard> {
 public:
  enum class CloseType {
    Outside = 0,
    AgainBtn = 1,
    Close = 2,
    ADShown = 3,
    NoLifes = 4,
    FreeLive = 5,
    ActivityTag = 6,
    BoostPurchase = 7,
  };

  UICtrlGameFailed() : UICtrlBase(PopPositionType::Fail) {}

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void InitTarget();
  void ShowLoss();
  void OnClickPlay() override;  // again
  void OnClickClose() override { PlayCloseAni(CloseType::Close); }
  void OnCovered() override { SetViewActive(false); }
  void OnReturn() override;
  void OnAdvertChosen() override;
  void OnNoLife() override { PlayCloseAni(CloseType::NoLifes); }
  void OnFreeBooster() override { PlayCloseAni(CloseType::ADShown); }
  void PlayCloseAni(CloseType style);
  void AgainBtnTrigger();

  UICtrlTarget::List m_targets;  // stay while the page leaves, and end with it
};

}  // namespace level
