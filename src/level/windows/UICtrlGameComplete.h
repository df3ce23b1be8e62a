/*
 * Declares the page for a won level, as a view of named parts and a controller that works on them.
 * The controller overrides the window's life-cycle hooks and keeps its click handlers, its coin
 * buff animation and its advert steps private. A CloseType travels with PlayCloseAni and
 * NextBtnTrigger, so the way in which the page was left is known to both. The two flags and the
 * panel pointers are its whole state here.
 */
#pragma once
// What a won level has brought, with the way on; the coins may be doubled for an advert.
//
//   UICtrlGameComplete::OpenUI();
#include "board/flights/GetCoinEffect.h"
#include "level/windows/BtnGroup.h"
#include "level/windows/LevelEvents.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/SafeAreaAdapters.h"
#include "ui/widgets/TextHelpers.h"

namespace level {

struct UIViewGameComplete : ui::UIViewBase {
  ui::Part<ui::SimpleTextMeshPro> LevelText{this, "LevelText"};
  ui::Part<engine::RectTransform> CoinGroup_rect{this, "CoinGroup_rect"};
  ui::Part<engine::RectTransform> DiamondGroup_rect{this, "DiamondGroup_rect"};
  ui::Part<board::GetCoinEffect> GetCoinMono{this, "GetCoinMono"};
  ui::Part<board::GetCoinEffect> DiamondAnim{this, "DiamondAnim"};
  ui::Part<ui::UITextColor> CoinTextColor{this, "CoinTextColor"};  // another while a buff raises them
  BtnGroups Btns{this, "Btns", 2};
  ui::Part<ui::UICenterHelper> CenterHelper{this, "CenterHelper"};
  // --- where events show their panels ---
  ui::Part<engine::RectTransform> BuffBannerRoot{this, "BuffBannerRoot"};
  ui::Part<engine::Node> LevelStreakItemRoot_tra{this, "LevelStreakItemRoot_tra"};
  ui::Part<engine::Node> CoinBuffRoot{this, "CoinBuffRoot"};
  ui::Part<ui::GUIButton> CloseBtn{this, "CloseBtn"};
};

class UICtrlGameComplete : public ui::UICtrlBase<UIViewGameComplete> {
 public:
  // The two NextBtn values keep apart a way on with an advert and one without.
  enum class CloseType { Outside, Close, NextBtn, NextBtnNoAd };

  static void OpenUI();
  // Look the page up anew and test the result at each use, since it may have gone in the meantime.
  static UICtrlGameComplete* UICtrl();  // null when it isn't there

  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;
  bool AndroidBackPressed() override;
  void OnOpenAnimationEnd() override;
  void DestroyImmediately() override;

 private:
  void SetState();
  void ChangeBtnState();
  void CoinGroupAdapter();
  void ShowEvents();
  void LayOut();
  void ShowReward();
  void PlayCoinBuffDoubleAnim();
  void OnCoinBuffDoubleAnimEnd();
  void CancelCoinBuffAnim();
  void ColorCoins(int style);
  void OnClickNextBtn();
  void OnClickADBtn();
  void OnAdvertShown();
  void OnAdvertAnswer(bool rewarded);
  void CountDoubledReward();
  void PlayCloseAni(CloseType style);
  void NextBtnTrigger(CloseType style);

  bool m_ifNextClick = false;  // any button acts once for each showing
  bool m_skipCoinBuffAnim = false;
  // One pointer for each kind of event panel, matching the three roots in the view.
  EventPanelPtr m_banners, m_streakItem, m_coinBuffIcon;
};

// These add no members. Each is a type of its own, so it can be told apart from the others by type
// while all the behaviour stays in the base.
class UICtrlGameCompleteNormal : public UICtrlGameComplete {};
class UICtrlGameCompleteHardLevel : public UICtrlGameComplete {};
class UICtrlGameCompleteSuperHardLevel : public UICtrlGameComplete {};
class UICtrlGameCompleteOneHitWinLevel : public UICtrlGameComplete {};

}  // namespace level
