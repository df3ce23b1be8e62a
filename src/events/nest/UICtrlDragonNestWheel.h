#pragma once
// The wheel of the nest, under the boss of one place. What a turn costs and brings is the player's before the wheel
// moves (DragonNestMgr::Spin): this only shows it, and may be left at any time.
//
//   UICtrlDragonNestWheel::OpenUI(slot.SlotID, [] { ... });   // back on the island
#include "activities/EventWindow.h"
#include "events/nest/DragonNestBoss.h"
#include "events/nest/DragonNestMgr.h"
#include "events/nest/UIItemDragonNestWheel.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/guides/GuideHand.h"
#include "ui/widgets/FortuneWheel.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct UIViewDragonNestWheel : UIViewEventWindow {
  BUTTONS(SpinBtn, MultiChangeBtn, InfoBtn, BossBtn);
  PARTS(engine::Animation, Wheel);
  PARTS(ui::FortuneWheel, WheelRootTransform);
  LIST_OF(UIItemDragonNestWheelInfo, InfoContents);
  NODES(NormalWheelBgObj, StrikeWheelBgObj);
  NODES(GreenSpinBtnBgObj, YellowSpinBtnBgObj, FreeSpinBtnBgObj, StrikeSpinBtnBgObj);
  IMAGES(AutoProgressEffectImage);  // fills while the button is held
  TEXTS(CoinNumText, FreeSpinCountText, MultiChangeCountText);
  NODES(CoinNumParent, SpecialText);  // what it costs, or that it costs nothing
  NODES(PurpleMultiBtnBgObj, BlueMultiBtnBgObj, GrayMultiBtnBgObj);

  NODES(BossRoot, BossHitEffectRoot, SelfHitStart, OtherHitStart);  // points fly from there to the boss
  PARTS(engine::Animation, BossHitTextGroup);
  TEXTS(BossHitText);
  PARTS(UIItemDragonNestWheelScoreInfo, MyScoreInfos, OtherScoreInfos);
  PARTS(ui::ProgressBar, ProgressBar);
  LIST_OF(rewards::PrizeBox, ProgressStageRewardItems);

  PARTS(engine::Animation, CenterTipsAnimation);
  NODES(CenterTipsFreeObj, CenterTipsStrikeObj);
  PARTS(ui::GuideHand, GuideHand);
};

class UICtrlDragonNestWheel
    : public ui::UICtrlBase<UICtrlDragonNestWheel, UIViewDragonNestWheel, ui::Shows<int, EventWindow>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void Tick() override;
  void OnEnd() override;

 private:
  int SlotID() const { return std::max(1, m_data); }
  DragonSlotInfo* Slot() const { return DragonNestData::Instance().GetSlotInfo(SlotID()); }

  // --- a turn ---
  void OnBtnDown(engine::PointerEvent);
  void OnBtnUp();
  void TrySpin();
  engine::Task<> Turn(DragonNestSpin spin, engine::CancelToken shown);
  void ReportTurn();
  engine::Task<> ShowCenterTips(DragonNestWheelSlotType result, engine::CancelToken shown);

  // --- what it does to the boss ---
  struct Attack {
    int points = 0, total = 0, friends = 0;  // of both players after it, and what of that is the other's
    DragonNestHit hit = DragonNestHit::Soft;
    bool isMine = true;
  };
  engine::Task<> Hit(Attack attack, engine::CancelToken shown);
  engine::Task<> ShowTotal(int total, engine::CancelToken shown);  // and gives what it has reached
  void CatchUp();                                                  // what the partner did meanwhile
  engine::Task<> LookOn(engine::CancelToken shown);                // what he does now
  void OnPartners();
  void PlayHitEffect();

  // --- buttons ---
  void ShowSpinType();  // what the next turn is
  void ShowSpinBtn();
  void ShowMultiplier();
  void ShowBoxes();
  void OnClickMultiChangeBtn();
  static int MultiplierUpTo(int tokens);  // the largest that is no more than that; 1 at least
  void SetAuto(bool isAuto);
  float Speed() const { return m_isAuto ? 2 : 1; }
  void CheckHold();

  // --- UICtrlDragonNestWheel_Guide.cpp ---
  engine::Task<> CheckGuide(engine::CancelToken shown);
  engine::Task<> GuideStopAuto(engine::CancelToken shown);
  void TryGuide(DragonNestMgr::GuideStep step);
  bool IsGuideLongPress() const;
  void ShowHints();
  void PointAt(const ui::Part<ui::GUIButton>& button, double until);

  engine::Ref<DragonNestBoss> m_boss;
  DragonNestWheelBtnType m_type{};
  int m_freeSpins = 0, m_multiplier = 1;
  bool m_isSpinning = false, m_isAuto = false, m_isPressed = false;
  float m_pressTime = 0;
  int m_unreported = 0;  // the multiplier of a turn that will bring points; 0: there is none

  int m_lowSpins = 0;                       // since the player was last told of the multiplier
  double m_lastTouch = 0, m_handUntil = 0;  // in seconds of the game
  bool m_hasShownIdleHand = false;
};

}  // namespace events
