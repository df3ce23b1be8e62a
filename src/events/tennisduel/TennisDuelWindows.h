#pragma once
// What the player sees of the tennis duel. One duel alone has a first page and rules of its own.
#include "events/tennisduel/TennisDuelManager.h"
#include "events/tennisduel/TennisDuelProgress.h"

namespace events {

class UICtrlTennisDuelInstruction : public RaceRulesOf<UICtrlTennisDuelInstruction, TennisDuelManager> {};
class UICtrlTennisDuelInstructionWithRank
    : public RaceRulesOf<UICtrlTennisDuelInstructionWithRank, TennisDuelManager> {};

// Who sees it for the first time is led to the rules.
struct UIViewTennisDuelStart : UIViewRaceStart {
  BUTTONS(InterduceBtn);
  PARTS(TennisDuelFigure, Self);
};
class TennisDuelStart : public RaceStart {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;

 private:
  UIViewTennisDuelStart& Parts() const { return static_cast<UIViewTennisDuelStart&>(*View()); }
  void OnIntroduceBtnClick();
};
class UICtrlTennisDuelStart
    : public RaceWindowOf<UICtrlTennisDuelStart, TennisDuelManager, UIViewTennisDuelStart, TennisDuelStart> {
};
class UICtrlTennisDuelStartWithRank : public RaceWindowOf<UICtrlTennisDuelStartWithRank, TennisDuelManager,
                                                          UIViewTennisDuelStart, TennisDuelStart> {};

// While it runs, and how it went: the last points are counted up before the winner is named.
struct UIViewTennisDuelMain : UIViewRacePage {
  BUTTONS(InterduceBtn, RewardBtn);
  PARTS(TennisDuelProgress, Progress);
  TEXTS(Result_Won, Result_Failed);
};
class UICtrlTennisDuelMain
    : public RaceWindowOf<UICtrlTennisDuelMain, TennisDuelManager, UIViewTennisDuelMain, RacePage> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;

 protected:
  void Refresh(const RaceProgress& progress) override;

 private:
  void ShowResult();
  bool m_isOpen = false, m_isResultDue = false;
};

// Whom the player meets, before a level begins.
struct UIViewTennisDuelGameFight : ui::UIViewBase {
  LIST_OF(engine::Node, Courts);  // of the stages
  PARTS(TennisDuelProgress, Progress);
};
class UITennisDuelGameFight : public ui::UICtrlBase<UITennisDuelGameFight, UIViewTennisDuelGameFight> {
 public:
  static bool ShowBeforePlay(const std::function<void()>& then);
  void OnShow() override;
  void OnOpenAnimationEnd() override { Destroy(); }
  bool AndroidBackPressed() override { return true; }
  std::string_view OpenClip() const override { return "ui_anim_UITennisDuelGameFight"; }
};

class UICtrlBuffBannerTennisDuel : public RaceBannerOf<UICtrlBuffBannerTennisDuel, TennisDuelManager> {
  void OnShow() override;
};

class UICtrlIconTennisDuel : public RaceIconOf<UICtrlIconTennisDuel, TennisDuelManager> {
  void Refresh() override;
};

}  // namespace events
