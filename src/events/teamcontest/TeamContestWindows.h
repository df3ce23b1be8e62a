#pragma once
// What the player sees of the contest.
#include "activities/teamevents/TeamPages.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/teamcontest/GvgTrack.h"
#include "events/teamcontest/NewTeamGVGManager.h"
#include "ui/widgets/lists/TabGroupController.h"

namespace events {

struct UIViewNewTeamGVGMain : UIViewTeamPage {
  PARTS(GvgTrack, Track);
  PARTS(ui::TabGroupController, Tabs);  // the own team, and all teams of the group
  PARTS(ScorerList, Groups);            // the latter
  NODES(FlyFootball);
  TEXTS(FootballFly_txt);
};

// What has been won since the player looked last is played before his eyes: the bar fills, boxes open, footballs fly to
// his row, and it climbs. He has it all before: closing the page leaves out nothing.
class UICtrlNewTeamGVGMain
    : public TeamPageOf<UICtrlNewTeamGVGMain, NewTeamGVGManager, UIViewNewTeamGVGMain> {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnOpenAnimationEnd() override;

 private:
  enum Tab { kMembers, kTeams };
  void ShowStanding() override;
  void OnTab(int tab);
  void ReportList() const;  // once, as he turns to it
  void ShowRows();
  void ShowRules();
  void PointAtRules();
  void TellBadge(const GvgWay& way);
  engine::Task<> Play(GvgWay way, engine::CancelToken shown);
  engine::Task<> Fly(engine::Vec3 from, int footballs, engine::CancelToken shown);

  bool m_isSeen = false;
  bool m_isPlaying = true;   // until it stands as it is now
  int m_shownFootballs = 0;  // on the player's row meanwhile
};

struct UIViewNewTeamGVGPoints : UIViewEventWindow {
  CLOSE_BUTTONS(BackBgBtn);
  BUTTONS(ContinueBtn);
  TEXTS(DescText, ContinueLabel);
};
class UICtrlNewTeamGVGPoints
    : public ui::UICtrlBase<UICtrlNewTeamGVGPoints, UIViewNewTeamGVGPoints, EventWindow> {
  void RegisterEvent() override;
  void OnShow() override;
};

class UICtrlNewTeamGVGBadgeUpgrade : public TeamNewsOf<UICtrlNewTeamGVGBadgeUpgrade> {
 public:
  static void Tell(TeamGVGBadgeType badge);
};

class UICtrlNewTeamGVGSettle : public TeamResultPageOf<UICtrlNewTeamGVGSettle, NewTeamGVGManager> {
  void ShowResult() override;
  void ReportClaim(bool hasPrizes) const override;
  std::vector<ScorerRow> Rows() const override { return NewTeamGVGManager::Instance().TeamRows(); }
};

class UICtrlNewTeamGVGInstruction : public EventRulesOf<UICtrlNewTeamGVGInstruction> {};

class UICtrlNewIconTeamGVG : public UICtrlCollectingIcon<UICtrlNewIconTeamGVG, NewTeamGVGManager> {
  void OnInit() override;
  void Refresh() override;
  void OnClickBtn() override;
};

// Over the team's chat.
struct UIViewGVGTeamBanner : ui::UIViewBase {
  BUTTONS(BannerBtn);
  NODES(ClockRoot);
  PARTS(GvgTrack, Track);
};
class UICtrlGVGTeamBanner
    : public ui::UICtrlBase<UICtrlGVGTeamBanner, UIViewGVGTeamBanner, ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  void OnChanged(int activityId);
};

}  // namespace events
