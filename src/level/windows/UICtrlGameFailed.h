#pragma once
// A lost level: what was reached and what was missing, and another try.
//
//   UICtrlGameFailed::OpenUI();
#include "level/windows/LevelCard.h"
#include "level/windows/UICtrlTarget.h"

namespace level {

struct UIViewGameFailed : UIViewLevelCard {
  ui::Part<ui::SimpleTextMeshPro> TitleText_simple{this, "TitleText_simple"};
  ui::Part<ui::GUIButton> CloseBtn{this, "CloseBtn"};
  ui::Part<engine::Node> Friend{this, "Friend"};  // looks over the card
};

class UICtrlGameFailed : public ui::UICtrlBase<UIViewGameFailed> {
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

  UICtrlGameFailed();
  static void OpenUI();
  static UICtrlGameFailed* UICtrl();  // null when it isn't there
  static void CloseUI();
  void RemindPlayerSelectBoost() { m_boosters.RemindPlayerSelectBoost(); }

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  void DestroyImmediately() override;
  void OnOpenAnimationEnd() override;
  bool AndroidBackPressed() override;

 private:
  void SetState();
  void InitTarget();
  void LayOut();
  void OnClickAgain();
  void OnClickAdvert();
  void ShowAdvert();
  void OnAdvertAnswer(bool rewarded);
  void OnClickClose();
  void PlayCloseAni(CloseType style);
  void AgainBtnTrigger();
  // --- told by what lies over the page for a while ---
  void OnCovered() { SetViewActive(false); }
  void OnReturn();
  void OnBoostPurchaseClose(bool success, int itemType, int actionSpace);
  void OnPreBoostUnlock();
  void OnGuideShown() { m_boosters.OnGuideShown(); }
  void OnBuffState();

  UICtrlTarget::List m_targets;  // stay while the page leaves, and end with it
  PreBoosterRow m_boosters;
  CardPanels m_panels{PopPositionType::Fail};
  bool m_ifCloseClick = false, m_ifAgainClick = false;  // each acts once for each showing
};

class UICtrlGameFailedNormal : public UICtrlGameFailed {};
class UICtrlGameFailedHardLevel : public UICtrlGameFailed {};
class UICtrlGameFailedSuperHardLevel : public UICtrlGameFailed {};

}  // namespace level
