#pragma once
// The card before a level: its number, what is to be collected, and the button that begins it.
//
//   UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);    // of the level that was chosen
#include "level/windows/UICtrlLevelCard.h"
#include "level/windows/UICtrlTarget.h"
#include "ui/core/UICtrlBase.h"

namespace level {

// Who asked for the card.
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
  ui::Part<ui::GUIButton> BlackBack_btn{this, "BlackBack_btn"}, CloseBtn_btn{this, "CloseBtn_btn"};
  ui::Part<ui::SimpleTextMeshPro> TitleTexts_simple{this, "TitleTexts_simple"};
  ui::Part<engine::Node> TargetGroupBorad{this, "TargetGroupBorad"};
  ui::Part<engine::Node> CoinPicture{this, "CoinPicture"};    // of a level without targets
  ui::Part<engine::Node> BuffRoot_obj{this, "BuffRoot_obj"};  // an event's progress, in place of the targets
  ui::Part<ui::SimpleTextMeshPro> SinglePlayBtnDesc_simple{this, "SinglePlayBtnDesc_simple"};
};

class UICtrlMenuPlayBase : public ui::UICtrlBase<UIViewMenuPlay, UICtrlLevelCard> {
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

  UICtrlMenuPlayBase() : UICtrlBase(PopPositionType::Main, FreeLiveGetWay::PlayAD) {}
  static void OpenUI(OpenMenuPlayWay openWay);  // nothing without a chosen level
  static UICtrlMenuPlayBase* GetUI();  // of the kind that the level calls for; null when it isn't there
  static OpenMenuPlayWay OpenWay() { return m_openWay; }  // of the last one; for reports

  void RegisterEvent() override;
  void Close() override;

 protected:
  void SetState() override;

 private:
  void OnClickPlay() override;
  void OnClickClose() override;
  void OnCovered() override { Close(); }
  void OnReturn() override;
  void OnNoLife() override { PlayCloseAni(CloseType::NoLives); }
  void OnFreeBooster() override { PlayCloseAni(CloseType::ADShown); }
  void PlayCloseAni(CloseType closeType);
  static inline OpenMenuPlayWay m_openWay = OpenMenuPlayWay::enNone;
};

class UICtrlMenuPlayNormal : public UICtrlMenuPlayBase {
 public:
  void DestroyImmediately() override;
  void OnOpenAnimationEnd() override;

 private:
  void SetState() override;
  bool IsBusy() const override;
  void BuildTargets();
  UICtrlTarget::List m_targets;  // stay while the card leaves, and end with it
  EventPanelPtr m_buffProgress;
};
class UICtrlMenuPlayHardLevel : public UICtrlMenuPlayNormal {};
class UICtrlMenuPlaySuperHardLevel : public UICtrlMenuPlayNormal {};
class UICtrlMenuPlayOneHitWinLevel : public UICtrlMenuPlayNormal {};
// Has no targets: the player collects what coins there are.
class UICtrlMenuPlayCoinLevel : public UICtrlMenuPlayBase {
  void SetState() override;
};

}  // namespace level
