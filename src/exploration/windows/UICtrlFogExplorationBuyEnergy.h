/*
 * Declares the window that sells energy and its view; Tick keeps the waiting time current, and the
 * buttons lead to OnPlay and OnBuy.
 */
#pragma once
// More energy: for coins, by a won level, or by waiting.
#include "exploration/FogExplorationActivityManager.h"
#include "ui/core/UICtrlBase.h"

namespace exploration {

struct UIViewFogExplorationBuyEnergy : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BlackBack_btn);
  BUTTONS(PlayBtn, BuyEnergyBtn);
  TEXTS(CoinCostText, GetEnergyCountTxt, EnergyRecoverText, LevelEnergyText);
  NODES(EnergyRecoverBoard, FlyStartPoint);
};

class UICtrlFogExplorationBuyEnergy
    : public ui::UICtrlBase<UICtrlFogExplorationBuyEnergy, UIViewFogExplorationBuyEnergy> {
 public:
  // Static, so the time can be asked for without an open window; 0 at or above the natural cap.
  static int SecondsUntilFull();
  void OnClickClose() override;

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  void Tick() override;
  void OnPlay();
  void OnBuy();
};

}  // namespace exploration
