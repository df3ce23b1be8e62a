#pragma once
// The card before a level: its number, what is to be collected, and the button that begins it.
//
//   UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);    // of the level that was chosen
#include "level/windows/before/LevelKindTag.h"
#include "level/windows/before/UICtrlLevelCard.h"
#include "level/windows/screen/UICtrlTarget.h"
#include "ui/core/UICtrlBase.h"

namespace level {

// Who asked for the card; nobody reads it.
enum class OpenMenuPlayWay {
  enNone = 0,
  enClickLevelBtn = 1,
  enLevelPass = 2,
  enCurrencyTipsUIPlay = 3,
  enWaterRaceUIClickStart = 4,
  enWaterRaceUIClickClose = 5,
  enInfiniteLevelPass = 6,
  enInfiniteUIClickLevelBtn = 7,
  enEscapeLevelPass = 8,
  enTeamGve = 9,
  enBuffAct = 10,
  enRaceVoyage = 11,
  enTennisDuel = 12,
  enMergeActivity = 13,
  enKnockBallActivity = 14,
};

struct UIViewMenuPlay : UIViewLevelCard {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_btn);
  TEXTS(TitleTexts_simple);
  PARTS(level::LevelKindTag, LevelKindTag);
  NODES(TargetGroupBorad);
  NODES(CoinPicture);   // of a level without targets, whose player collects what coins there are
  NODES(BuffRoot_obj);  // an event's progress, below the targets
  TEXTS(SinglePlayBtnDesc_simple);
  BUTTONS(OneHitWinInfo_btn);  // of such a level: what it pays
};

class UICtrlMenuPlayBase : public ui::UICtrlBase<UICtrlMenuPlayBase, UIViewMenuPlay, UICtrlLevelCard> {
 public:
  enum class CloseType {
    Outside = 0,
    NoLives = 1,
    HaveLives = 2,
    Close = 3,
    ADShown = 4,
    FreeLive = 5,
    ActivityTag = 6,
    BoostPurchase = 7,
  };
  static constexpr std::array<std::string_view, 5> Looks{"Normal", "HardLevel", "SuperHardLevel",
                                                         "OneHitWinLevel", "CoinLevel"};
  static size_t Look();

  UICtrlMenuPlayBase() : UICtrlBase(PopPositionType::Main) {}
  static void OpenUI(OpenMenuPlayWay openWay);  // nothing without a chosen level

  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void Close() override;
  // The way in is open at once.
  bool TakesTaps() const override { return IsActive() && !IsClosing && !IsBusy(); }

 private:
  void ShowTargets();
  void ShowBuffProgress();
  void ExplainOneHitWin();
  void GuideToOneHitWinInfo();
  bool IsBusy() const override;
  void OnClickPlay() override;
  void OnClickClose() override;
  void OnCovered() override;
  void OnReturn() override;
  void OnNoLife() override { PlayCloseAni(CloseType::NoLives); }
  void OnFreeBooster() override { PlayCloseAni(CloseType::ADShown); }
  void PlayCloseAni(CloseType closeType);

  UICtrlTarget::List m_targets;  // stay while the card leaves, and end with it
  EventPanelPtr m_buffProgress;
  double m_shownAt = 0;
  bool m_isCovered = false;             // it has made room for a page, and comes back after it
  std::shared_ptr<void> m_withoutPlay;  // home's, as the card has one
};

}  // namespace level
