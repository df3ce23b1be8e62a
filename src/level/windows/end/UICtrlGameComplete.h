#pragma once
// What a won level has brought, with the way on; the coins may be doubled for an advert.
// It stays until whoever has opened it closes it.
//
//   engine::Completion<bool> left;                // set as the player goes on: whether an advert was just seen
//   UICtrlGameComplete::OpenUI(left);
#include "board/flights/GetCoinEffect.h"
#include "engine/loop/Task.h"
#include "level/windows/BtnGroup.h"
#include "level/windows/EventPanels.h"
#include "level/windows/LevelKind.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/SafeAreaAdapters.h"
#include "ui/widgets/text/TextHelpers.h"

namespace level {

struct UIViewGameComplete : ui::UIViewBase {
  TEXTS(LevelText);
  NODES(DiamondGroup_rect);
  PARTS(board::GetCoinEffect, GetCoinMono, DiamondAnim);
  PARTS(ui::UITextColor, CoinTextColor);  // another while a buff raises them
  LIST_OF(BtnGroup, Btns);
  PARTS(ui::UICenterHelper, CenterHelper);
  // --- where events show their panels ---
  PARTS(engine::RectTransform, BuffBannerRoot);
  NODES(LevelStreakItemRoot_tra, CoinBuffRoot);  // a strip, and a sign beside the coins
  CLOSE_BUTTONS(CloseBtn);
};

class UICtrlGameComplete : public ui::UICtrlBase<UICtrlGameComplete, UIViewGameComplete,
                                                 ui::Shows<engine::Completion<bool>, UICtrlOfLevel>> {
 public:
  enum class CloseType { NextBtn, NextBtnNoAd };

  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override { PlayCloseAni(CloseType::NextBtn); }

 private:
  void ChangeBtnState();
  void ShowEvents();
  void LayOut();
  void OnNewScreen() override { LayOut(); }
  void ShowReward();
  void PlayCoinBuffDoubleAnim();
  void OnCoinBuffDoubleAnimEnd();
  void CancelCoinBuffAnim();
  void ColorCoins(int style);
  void OnClickADBtn();
  void OnAdvertShown();
  void OnAdvertAnswer(bool rewarded);
  void CountDoubledReward();
  void PlayCloseAni(CloseType style);

  bool m_skipCoinBuffAnim = false;
  EventPanelPtr m_banners, m_streakItem, m_coinBuffIcon;
};

}  // namespace level
