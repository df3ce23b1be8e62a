#pragma once
// The rock where all begin, and the seven pillars. It shows where the player stands, how all leap on after a won
// level, or how he falls. A tap skips what moves.
#include "events/gemquest/UIItemAbyssalHead.h"
#include "ui/core/UICtrlBaseClock.h"

namespace events {

enum class AbyssalGemQuestScene { Stand, Leap, Fall };

struct AbyssalGemQuestPillar : ui::PartGroup {
  BUTTONS(TipsButton);
  NODES(Body, Rubble, PlayerHeadPoint, SplashLeft, SplashRight);
};

struct UIViewAbyssalGemQuestMain : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn);
  BUTTONS(BackBgBtn, ContinueBtn, IntroductionBtn, RewardTipsBtn);
  NODES(ClockRoot, HeadRoot);
  TEXTS(DescriptionText, LevelText_simple, PlayerNumberText_simple, RewardCountText, ContinueText);
  LIST_OF(AbyssalGemQuestPillar, PillarPointList);  // the farthest first, the rock last
};

class UICtrlAbyssalGemQuestMain
    : public ui::UICtrlBase<UICtrlAbyssalGemQuestMain, UIViewAbyssalGemQuestMain,
                            ui::Shows<AbyssalGemQuestScene, ui::UICtrlBaseClock>> {
 public:
  static bool IsShown() { return UICtrl() && UICtrl()->IsActive(); }
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;
  void OnEnd() override;

 private:
  int Pillars() const { return int(uiview->PillarPointList.size()); }
  const AbyssalGemQuestPillar& Pillar(int number) const {  // 0: the rock
    return *uiview->PillarPointList[size_t(Pillars() - 1 - number)];
  }
  void Place(int pillar, int heads, bool hasPlayer);
  UIItemAbyssalHead* AddHead(size_t number);
  void ShowPlayerAfloat();
  void ShowCounts(int levels, int players);
  void OnClickTips(int pillar);
  void OnClickIntroduction();

  engine::Task<> Replay(engine::CancelToken shown);
  void Crumble(int pillar);
  void Drop(UIItemAbyssalHead* head, size_t number);
  void ShowOutcome();
  void EndReplay();
  void RecycleHeads();

  std::vector<engine::Ref<UIItemAbyssalHead>> m_heads;  // the player's first
  int m_pillar = 0;                                     // on which they stand as it opens
  int m_falling = 0;                                    // of those who are shown, the player included
  bool m_isMoving = false;
  engine::CancelSource m_replay;
};

}  // namespace events
