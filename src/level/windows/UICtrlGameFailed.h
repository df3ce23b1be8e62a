#pragma once
// A lost level: what was reached and what was missing, and another try.
//
//   UICtrlGameFailed::OpenUI();
#include "level/windows/UICtrlLevelCard.h"
#include "level/windows/UICtrlTarget.h"
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewGameFailed : UIViewLevelCard {
  ui::Part<ui::SimpleTextMeshPro> TitleText_simple{this, "TitleText_simple"};
  ui::Part<ui::GUIButton> CloseBtn{this, "CloseBtn"};
  ui::Part<engine::Node> Friend{this, "Friend"};  // looks over the card
};

class UICtrlGameFailed : public ui::UICtrlBase<UIViewGameFailed, UICtrlLevelCard> {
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

  UICtrlGameFailed() : UICtrlBase(PopPositionType::Fail, FreeLiveGetWay::RetryAD) {}
  static void OpenUI();
  static UICtrlGameFailed* UICtrl();  // null when it isn't there
  static void CloseUI();
  void RegisterEvent() override;

 private:
  void SetState() override;
  void LayOut() override;
  void InitTarget();
  void OnClickPlay() override;  // again
  void OnClickClose() override;
  void OnCovered() override { SetViewActive(false); }
  void OnReturn() override;
  void OnAdvertChosen() override;
  void OnNoLife() override { PlayCloseAni(CloseType::NoLifes); }
  void OnFreeBooster() override { PlayCloseAni(CloseType::ADShown); }
  void PlayCloseAni(CloseType style);
  void AgainBtnTrigger();

  UICtrlTarget::List m_targets;  // stay while the page leaves, and end with it
};

class UICtrlGameFailedNormal : public UICtrlGameFailed {};
class UICtrlGameFailedHardLevel : public UICtrlGameFailed {};
class UICtrlGameFailedSuperHardLevel : public UICtrlGameFailed {};

}  // namespace level
