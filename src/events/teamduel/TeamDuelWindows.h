#pragma once
// What the player sees of the duel.
#include "activities/teamevents/TeamPages.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/teamduel/JackpotScene.h"
#include "events/teamduel/JackpotTrack.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace events {

struct UIViewJackpotMain : UIViewTeamPage {
  PARTS(JackpotScene, Arena);
  PARTS(JackpotTopPlayer, OwnBest, EnemyBest);
  PARTS(JackpotTrack, Track);
  IMAGES(EnemyBadge_img, Frenzy_img);
  TEXTS(EnemyName_txt, OwnScore_txt, EnemyScore_txt, Says_txt, Frenzy_txt);
  NODES(Frenzy_obj);
  BUTTONS(StepsBtn);  // to all gifts
};

// The beam tips and the pot grows before the player's eyes: from what he has seen last, and as long as he looks on. Gifts
// open only as the page opens. He has it all before.
class UICtrlJackpotMain : public TeamPageOf<UICtrlJackpotMain, JackpotManager, UIViewJackpotMain> {
 public:
  void RegisterEvent() override;
  void OnOpenAnimationEnd() override;

 private:
  void ShowStanding() override;
  void ShowTeams();
  engine::Task<> Play(JackpotWay way, engine::CancelToken shown);
  engine::Task<> LookOn(engine::CancelToken shown);
  bool m_isPlaying = true;  // until it stands as it is now
};

// A frenzy begins, and flies to the event's icon. Of several, the last one is told.
class UICtrlJackpotBuffReward : public TeamNewsOf<UICtrlJackpotBuffReward> {
 public:
  static void Tell(int multiplier);

 private:
  void OnClickClose() override;
};

// All gifts on the way, the last one on top; it opens at the next one.
struct JackpotSteps {
  const JackpotTrack::Steps* steps = nullptr;  // the window has them
};
struct UIViewJackpotRewardItem : ui::UIViewBase {
  PARTS(rewards::PrizeBox, Box);
  TEXTS(LevelTxt, Mark_txt);
  NODES(RunningObj, GetMarkObj);
};
class UICtrlJackpotRewardItem
    : public ui::UICtrlBase<UICtrlJackpotRewardItem, UIViewJackpotRewardItem,
                            ui::Shows<JackpotSteps, ui::GUIInfiniteScrollViewItemBase<>>> {
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
};
struct UIViewJackpotReward : ui::UIViewBase {
  CLOSE_BUTTONS(bgBtn, CloseBtn);
  PARTS(ui::GUIInfiniteScrollView, mainSlider);
  TEXTS(titleText);
};
class UICtrlJackpotReward : public ui::UICtrlBase<UICtrlJackpotReward, UIViewJackpotReward> {
  void OnShow() override;
  JackpotTrack::Steps m_steps;
};

struct UIViewJackpotStart : UIViewEventWindow {
  CLOSE_BUTTONS(BackBgBtn);
  BUTTONS(ContinueBtn);
  TEXTS(DescText, ContinueLabel);
};
class UICtrlJackpotStart : public ui::UICtrlBase<UICtrlJackpotStart, UIViewJackpotStart, EventWindow> {
  void RegisterEvent() override;
  void OnShow() override;
};

struct UIViewJackpotSettle : UIViewTeamResult {
  PARTS(JackpotTopPlayer, OwnBest, EnemyBest);
  NODES(Decision);  // lies over all else until the last pull is done
  PARTS(JackpotScene, Arena);
};
class UICtrlJackpotSettle
    : public TeamResultPageOf<UICtrlJackpotSettle, JackpotManager, UIViewJackpotSettle> {
  void ShowResult() override;
  void OnOpenAnimationEnd() override { Decide(Alive()).Start(); }
  bool TakesTaps() const override { return TeamResultPage::TakesTaps() && !uiview->Decision->IsActive(); }
  engine::Task<> Decide(engine::CancelToken shown);
};

class UICtrlJackpotInstruction : public EventRulesOf<UICtrlJackpotInstruction> {};

class UICtrlIconJackpot : public UICtrlCollectingIcon<UICtrlIconJackpot, JackpotManager> {
  void Refresh() override;
  void OnClickBtn() override;
};

// Over the team's chat.
struct UIViewJackpotBattleDetail : ui::UIViewBase {
  BUTTONS(BannerBtn);
  NODES(ClockRoot);
  IMAGES(TeamBadge_img, EnemyBadge_img);
  TEXTS(OwnScore_txt, EnemyScore_txt);
};
class UICtrlJackpotBattleDetail
    : public ui::UICtrlBase<UICtrlJackpotBattleDetail, UIViewJackpotBattleDetail, ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  void OnChanged(int activityId);
};

}  // namespace events
