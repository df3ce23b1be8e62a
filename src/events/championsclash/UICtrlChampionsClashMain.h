#pragma once
// The bracket of the champions clash: the eight players of the first stage, above and below, and the winners
// between them on their way to the cup. When the player has won it, the page celebrates, and leads to the
// prize.
#include "events/championsclash/UIItemChampionsClashPlayer.h"
#include "ui/core/UICtrlBaseClock.h"

namespace events {

struct UIViewChampionsClashMain : ui::UIViewBase {
  CLOSE_BUTTONS(closeBtn);
  BUTTONS(infoBtn, rewardBtn, playBtn);
  TEXTS(stageText);
  NODES(ClockRootTransform);
  PARTS(engine::RectTransform, midBg);
  LIST_OF(engine::RectTransform, playerPositions);  // from 1 on, as in the bracket
};

class UICtrlChampionsClashMain
    : public ui::UICtrlBase<UICtrlChampionsClashMain, UIViewChampionsClashMain, ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void OnClickPlay();
  void Tick() override;

  void OnStateChanged();
  void RefreshStageInfo();
  void RefreshClock();
  void RefreshPlayer(int position);
  void OnClickPlayer(int position);
  void ShowReward();
  bool TryPlayWinAnim();
  void TryStartGuide();

  std::map<int, engine::Ref<UIItemChampionsClashPlayer>> m_players;  // by position
  float m_scoreTimer = 0;
  bool m_isPlayingWinAnim = false;
};

// Into home's queue of pop-ups: after a won stage before what the player asked for.
void OpenChampionsClashMain(bool isAfterWin);

}  // namespace events
