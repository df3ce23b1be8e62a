#pragma once
// The page of the digging: the chamber that is being dug, with its gate above and the boxes of all chambers below.
// Each dig happens at once, and is shown after it; what the player sees may be left at any time.
#include "activities/EventWindow.h"
#include "events/digging/TempleDiggingManager.h"
#include "events/digging/UIItemTempleDiggingChessBoard.h"
#include "events/digging/UIItemTempleDiggingRewardPart.h"
#include "events/digging/UIItemTempleDiggingTopPart.h"

namespace events {

// Wall, gate and ground of one stage. There are two: the next one lies behind the gate.
class UIItemTempleDiggingChamber : public ui::UIItemBase {
 public:
  void Build(const TempleDiggingMapTableData& stage);
  IMAGES(Wall, Slab, Frame, Ground);
  PARTS(UIItemTempleDiggingTopPart, TopPart);
  PARTS(UIItemTempleDiggingChessBoard, ChessBoard);
};

struct UIViewTempleDigging : UIViewEventWindow {
  BUTTONS(InfoBtn);
  PARTS(UIItemTempleDiggingChamber, Chamber1, Chamber2);
  PARTS(UIItemTempleDiggingRewardPart, RewardPart);
  PARTS(engine::RectTransform, PickaxeTopPart_rect);
  TEXTS(PickaxeCount_txt);
  NODES(FlyCanvas_rect);              // for what flies to the gate
  NODES(FinishedFireworkEffect_obj);  // the last chamber is done
};

class UICtrlTempleDigging
    : public EventWindowOf<UICtrlTempleDigging, TempleDiggingManager, UIViewTempleDigging> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override { TryStartGuide(); }
  void OnEnd() override;
  bool IsPlayingAnimation() const { return m_isChanging; }  // a chamber is done, the next not there yet

 private:
  void TapBlock(int x, int y);
  engine::Task<> ShowDig(DigResult dig, int x, int y, engine::CancelToken shown);
  engine::Task<> Fly(TreasureFlyData found, engine::CancelToken shown);
  engine::Task<> ShowStageEnd(StageEnd& end, engine::CancelToken shown);
  engine::Task<> GoThroughGate(engine::CancelToken shown);
  void Enter(UIItemTempleDiggingChamber& chamber, const TempleDiggingMapTableData& stage);
  void ShowPickaxes();

  // --- UICtrlTempleDigging_Guide.cpp ---
  void TryStartGuide();
  void Explain(engine::RectTransform& part, int text, int step);
  static bool CanClickBlockDuringGuide(int x, int y);
  static void CountGuidedDig(int step);  // the hand may not have been there yet
  static void FinishGuide(int step);

  static TempleDiggingActivityData& Kept() { return TempleDiggingActivityData::Instance(); }
  UIItemTempleDiggingChamber& Chamber() const { return m_isSecond ? *uiview->Chamber2 : *uiview->Chamber1; }
  UIItemTempleDiggingChamber& NextChamber() const {
    return m_isSecond ? *uiview->Chamber1 : *uiview->Chamber2;
  }
  bool m_isSecond = false, m_isChanging = false;
  int m_flying = 0;  // animals on their way to the gate
};

class UICtrlTempleDiggingInstruction : public EventRulesOf<UICtrlTempleDiggingInstruction> {};

}  // namespace events
