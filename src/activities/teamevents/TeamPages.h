#pragma once
// The pages of a team event: the one for every day, with the team and how much each member has brought, and the last one,
// on which all that was earned comes out. An event adds what is its own:
//
//   struct UIViewTeamGVEInfo : UIViewTeamPage { PARTS(GoalTrack, Track); };
//   class UICtrlTeamGVEInfo
//       : public TeamPageOf<UICtrlTeamGVEInfo, TeamGVEActivityManager, UIViewTeamGVEInfo> {
//     void ShowStanding() override { ... }      // whenever it changes: until HasComeIn, as he saw it last
//   };
//   class UICtrlTeamGVESettle : public TeamResultPageOf<UICtrlTeamGVESettle, TeamGVEActivityManager> {};
//
// with templates that use "TeamPage" and "TeamResultPage". What moves only shows: it may be closed at any time.
#include "activities/EventWindow.h"
#include "activities/teamevents/ScorerList.h"
#include "activities/teamevents/TeamEvent.h"

namespace activities {

struct UIViewTeamPage : UIViewEventWindow {
  BUTTONS(InfoBtn);
  IMAGES(TeamBadge_img);
  TEXTS(TeamName_txt);
  PARTS(ScorerList, Scorers);
  NODES(Buffering_obj);
};

class TeamPage : public EventWindow {
 public:
  void OnShow() override;
  void OnOpenAnimationEnd() override { m_hasComeIn = true; }

 protected:
  virtual void ShowStanding() = 0;
  bool HasComeIn() const { return m_hasComeIn; }
  virtual TeamEventHost& Team() const = 0;
  void ListenTo(int activityId);
  void ShowScorers(std::vector<ScorerRow> rows);  // a wheel turns while there are none

 private:
  void OnChanged(int activityId) {
    if (activityId == m_activity) ShowStanding();
  }
  int m_activity = 0;
  bool m_hasComeIn = false;
};

template <class TCtrl, class TManager, class TView = UIViewTeamPage>
class TeamPageOf : public EventWindowOf<TCtrl, TManager, TView, TeamPage> {
 public:
  void RegisterEvent() override { this->ListenTo(TManager::Instance().Def.ActivityID); }

 protected:
  TeamEventHost& Team() const final { return TManager::Instance(); }
};

// ---------------------------------------------------------------- the end

struct UIViewTeamResult : ui::UIViewBase {
  BUTTONS(ClaimBtn);
  TEXTS(ClaimLabel, Place_txt, Says_txt, NoPrize_txt);
  PARTS(rewards::GUIRewardsDisplay, Rewards);
  PARTS(ScorerList, Scorers);
};

class TeamResultPage : public ui::IUICtrlBase {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override;

 protected:
  virtual const TeamEventHost& Team() const = 0;
  virtual std::vector<ScorerRow> Rows() const = 0;
  virtual void ShowResult() {}  // what only it shows
  virtual void ReportClaim(bool /*hasPrizes*/) const {}

 private:
  UIViewTeamResult& Parts() const { return static_cast<UIViewTeamResult&>(*View()); }
  void Claim();
};

template <class TCtrl, class TManager, class TView = UIViewTeamResult>
class TeamResultPageOf : public ui::UICtrlBase<TCtrl, TView, TeamResultPage> {
 protected:
  const TeamEventHost& Team() const final { return TManager::Instance(); }
  std::vector<ScorerRow> Rows() const override { return TManager::Instance().Rows(); }
};

// ---------------------------------------------------------------- in between

// Good news: a picture in the midst of rays. A tap closes it. With templates that use "TeamNews".
struct TeamNewsData {
  std::string sprite, title, says;
  int audio = 0;
};
struct UIViewTeamNews : ui::UIViewBase {
  CLOSE_BUTTONS(Bg_Button);
  IMAGES(Badge_img);
  TEXTS(Upgrade_txt_simple, Description_txt_simple);
};
class TeamNews : public ui::Shows<TeamNewsData> {
 public:
  void OnShow() override;
};
template <class TCtrl>
class TeamNewsOf : public ui::UICtrlBase<TCtrl, UIViewTeamNews, TeamNews> {};

}  // namespace activities
