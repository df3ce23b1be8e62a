/*
 * Declares the window that asks before a level is left, with its view and controller. The view
 * holds both states of the heart, and a second board that takes the place of the heart and its
 * text. The controller keeps the player's choice in FinalCloseStype until the window ends.
 */
#pragma once
// Asks whether the player really wants to leave a level, and says what it costs.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewHalfWayQuit : ui::UIViewBase {
  ui::Part<ui::GUIButton> BlackBackBtn{this, "BlackBackBtn"}, CloseBtn{this, "CloseBtn"};
  ui::Part<ui::GUIButton> GiveUpBtn{this, "GiveUpBtn", 40002};
  ui::Part<engine::Node> SaveDialog_rect{this, "SaveDialog_rect"};  // what running events would lose
  ui::Part<engine::Node> SaveDialogTargetBoard{this, "SaveDialogTargetBoard"};
  ui::Part<engine::Node> InfiniteObj{this, "InfiniteObj"}, FullHeartObj{this, "FullHeartObj"};
  ui::Part<engine::Node> BrokenHeartObj{this, "BrokenHeartObj"};
  ui::Part<ui::SimpleTextMeshPro> Describe{this, "Describe"};
  ui::Part<engine::Animation> BreakHeartAnim{this, "BreakHeartAnim"};
};

class UICtrlHalfWayQuit : public ui::UICtrlBase<UIViewHalfWayQuit> {
 public:
  enum class CloseType { Outside = 0, GiveUpBtn = 1, Close = 2 };
  static UICtrlHalfWayQuit* OpenUI();

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  void DestroyImmediately() override;
  bool AndroidBackPressed() override;

 private:
  void InitUI();
  void OnClickCloseBtn();
  void OnClickGiveUpBtn();
  void OnGiveUp();
  void OnCloseEnd();
  // Static, so it can be handed on as a plain function and outlive the window.
  static void CloseBtnTrigger();
  // Stays at Outside until a button is used, so a window that ends by other means never counts as
  // giving up.
  CloseType FinalCloseStype = CloseType::Outside;
};

// Empty types that share all the behaviour; WindowLooks takes them as the looks to choose from.
class UICtrlHalfWayQuitNormal : public UICtrlHalfWayQuit {};
class UICtrlHalfWayQuitHardLevel : public UICtrlHalfWayQuit {};
class UICtrlHalfWayQuitSuperHardLevel : public UICtrlHalfWayQuit {};
class UICtrlHalfWayQuitOneHitWinLevel : public UICtrlHalfWayQuit {};

}  // namespace level
