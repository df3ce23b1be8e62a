#pragma once
// What is seen while a booster looks for its aim: all is dark but the board and the booster's button, and a
// card says what it does. It goes once the booster has begun, or was put away.
#include "boosters/BoostProductTable.h"
#include "ui/core/UICtrlBase.h"
#include "ui/guides/GuideBackdrop.h"

namespace boosters {

struct UseBoostData {
  const BoostProductTableData* product = nullptr;
  engine::Ref<engine::Node> button;  // where it was taken up
  int paid = 0;                      // coins, a moment ago
};

struct UIViewUseBoostInGame : ui::UIViewBase {
  PARTS(ui::GuideBackdrop, bg_Image);
  PARTS(engine::CanvasGroup, topContent_Obj);
  IMAGES(icon_Image, BoostFather);  // the second shows which cells it clears
  TEXTS(name_Text, tips_Text);
  BUTTONS(WinnowerShuffleBtn);  // the shuffle needs no aim
  PARTS(engine::RectTransform, GuidedCell);
  NODES(Paid);  // the player's coins, from which the price goes
  TEXTS(Coins, Price);
};

class UICtrlUseBoostInGame
    : public ui::UICtrlBase<UICtrlUseBoostInGame, UIViewUseBoostInGame, ui::Shows<UseBoostData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override { ShowFrame(false); }
  bool AndroidBackPressed() override;

 private:
  void PutAway();
  void ShowProduct();
  void ShowPaid();
  void ShowHoles();
  void OnNewScreen() override;
  void Guide();
  bool PlaceGuidedCell();               // false: there is none
  static void ShowFrame(bool isShown);  // around the board
  void OnHideBoostUIMask();
};

}  // namespace boosters
