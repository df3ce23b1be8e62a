#pragma once
// The page of the bingo: a house with its windows and three doors, and above it how many houses the round has.
// Each ticket has done its work before the light begins to run; the page may be left at any time.
#include "activities/EventWindow.h"
#include "activities/UICtrlActivityIcon.h"
#include "engine/ui/Image.h"
#include "events/bingo/BingoActivityManager.h"
#include "events/bingo/UIItemBingoTiled.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UIList.h"
#include "ui/widgets/UIDimGroup.h"

namespace events {

struct UIViewBingoActivityMain : UIViewEventWindow {
  PARTS(ui::UIGrayGroup, PlaceLook);
  BUTTONS(Help_btn, Place_btn, PlaceAll_btn);  // the rules; a ticket; as many as the house takes
  TEXTS(TicketCount_txt_simple);
  IMAGES(House);
  PARTS(ui::UIList, TiledMap);              // its windows, row by row
  LIST_OF(rewards::PrizeBox, BonusChests);  // at its doors
  PARTS(ui::UIList, FinalRewardProgress);   // a small house for each of the round
  PARTS(rewards::PrizeBox, FinalReward);
  NODES(Fireworks);                 // with words: the last house is done
  NUMBER(SelectEffectTime, 0.1f);   // of the light in each window
  NUMBER(PlayBingoLineTime, 0.2f);  // between two windows of a line, twice
  NUMBER(ResetMapTime, 0.1f);       // between two diagonals that light up
};

class UICtrlBingoActivityMain
    : public EventWindowOf<UICtrlBingoActivityMain, BingoActivityManager, UIViewBingoActivityMain> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override { CheckGuide(); }
  void OnEnd() override;
  bool IsPlaying() const { return m_isPlaying; }  // what the last tickets have done is still being shown

 private:
  void OnPlaceBtnClick();
  void OnClickFlipAll();
  void OnHelpBtnClick();
  void OnClaimBoxReward(int door);
  void CheckGuide();
  void ExplainFlipAll();
  void BuildHouse();
  void ShowTickets();
  void ShowProgress(int done);
  void Play(BingoStamp stamp);
  engine::Task<> ShowStamp(BingoStamp stamp, engine::CancelToken shown);
  engine::Task<> RunLight(int tile, engine::CancelToken shown);
  engine::Task<> LightAll(std::vector<int> tiles, std::vector<int> lines, engine::CancelToken shown);
  engine::Task<> ShowLine(std::vector<int> line, int door, engine::CancelToken shown);
  engine::Task<> ShowAllPrizes(rewards::RewardList given, engine::CancelToken shown);
  engine::Task<> ShowMapEnd(rewards::RewardList finalReward, engine::CancelToken shown);
  engine::Task<> BringNextHouse(engine::CancelToken shown);
  UIItemBingoTiled* TileAt(int index) const {
    return uiview->TiledMap->GetComponent<UIItemBingoTiled>(index);
  }
  bool m_isPlaying = false;
  bool m_isNextWanted = false;  // tapped meanwhile
  int m_side = 0;
};

class UICtrlBingoActivityInstruction : public EventRulesOf<UICtrlBingoActivityInstruction> {
  void InitCtrl() override;
  void OnEnd() override;
};

namespace event {
inline constexpr core::Event<> BingoInstructionClosed{"BingoInstructionClosed"};
}

// A window of the house at home: won levels let tickets fly into it.
class UICtrlIconBingoActivity : public UICtrlCollectingIcon<UICtrlIconBingoActivity, BingoActivityManager> {
  void OnInit() override {
    AddEvent(event::OnRefreshBingoActivityIcon, ui::On<&UICtrlIconBingoActivity::SpanTick>(this));
  }
  void OnClickBtn() override;
};

}  // namespace events
