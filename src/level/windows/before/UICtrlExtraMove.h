#pragma once
// Before the first move, where an experiment says so: more moves, for an advert or for coins. They are put
// aside (MoveReserve).
//
//   if (!UICtrlExtraMove::Offer(begin)) begin();
#include "ui/core/UICtrlBase.h"

namespace level {

enum class PreAddFiveMode { None = 0, Ad = 1, Coin = 2 };

struct UIViewExtraMove : ui::UIViewBase {
  CLOSE_BUTTONS(SkipBtn);
  BUTTONS(ExtraMoveBtn, CoinBtn);  // for an advert, and for coins
  TEXTS(Describe, CostTxt, CoinStepMarkerCount_simple);
  IMAGES(Bg_imgL);  // of the title, by the kind of level
  NODES(AdTipsGroup);
  TEXTS(AdTipsCount_simple);  // adverts left today
};

struct ExtraMoveOffer {
  PreAddFiveMode mode = PreAddFiveMode::Coin;
  std::function<void()> then;  // the level begins
};

class UICtrlExtraMove : public ui::UICtrlBase<UICtrlExtraMove, UIViewExtraMove, ui::Shows<ExtraMoveOffer>> {
 public:
  static bool Offer(std::function<void()> then);  // false: not in this level, and nothing is called
  static void OnBoardStuck();                     // the next try has what was bought for this one

  // In this try; for reports.
  static inline bool ExtraMoveIsShowForEs = false, ExtraMoveIsClickForEs = false;

  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnClickClose() override { Close(); }
  void Close() override;

 private:
  static PreAddFiveMode Mode();
  void OnClickAdvert();
  void OnClickCoins();
  void FlyIn();

  float m_waited = 0;  // seconds for an answer
  bool m_isShopping = false;
};

}  // namespace level
