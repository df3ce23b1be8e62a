#pragma once
// The pages of a race, each a class line and a template of its own:
//
//   class UICtrlPropellerChaseStart : public RaceStartOf<UICtrlPropellerChaseStart, PropellerChaseMgr> {};
//   class UICtrlPropellerChaseItem : public RaceRowOf<UICtrlPropellerChaseItem, PropellerChaseMgr> {};
//   class UICtrlPropellerChaseInstruction
//       : public RaceRulesOf<UICtrlPropellerChaseInstruction, PropellerChaseMgr> {};
//   class UICtrlPropellerChaseMain
//       : public RaceTableOf<UICtrlPropellerChaseMain, PropellerChaseMgr, UICtrlPropellerChaseItem,
//                            UICtrlPropellerChaseInstruction> {};
//   class UICtrlBuffBannerPropellerChase
//       : public RaceBannerOf<UICtrlBuffBannerPropellerChase, PropellerChaseMgr> {};
//   class UICtrlIconPropellerChase : public RaceIconOf<UICtrlIconPropellerChase, PropellerChaseMgr> {};
//
// The templates use "RaceStart", "RaceTable" and so on, and say what only theirs look like. An event with other
// pages derives them from RacePage.
#include "activities/race/RaceHost.h"
#include "activities/UICtrlActivityIcon.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/profile/UIItemName.h"
#include "ui/widgets/lists/RankedList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

// The prize of a stage; a tap tells what it holds.
struct RaceBox : ui::PartGroup {
  BUTTONS(BoxBtn);
  NODES(Won, Chosen);  // the stage is behind him, or the one that he stands before
  NODES(Next, Later);  // ground of its number
  TEXTS(Number);
};

class RaceWindow : public ui::UICtrlBaseClock {
 protected:
  virtual RaceHost& Race() const = 0;
  void RegisterBoxes(const ui::Parts<RaceBox>& boxes);
  static void ShowBoxes(const ui::Parts<RaceBox>& boxes, const RaceProgress& progress);
};

// One button leads on, whatever the step: to begin, to play, to claim, to go on.
struct UIViewRacePage : ui::UIViewBase {
  CLOSE_BUTTONS(Close);
  BUTTONS(PlayBtn);
  TEXTS(BtnDesc, StageName);
  NODES(Clock);
  LIST_OF(engine::Node, ListBg);  // what belongs to one stage only
  NUMBER(StageTextId, 0);         // of the first stage
};

class RacePage : public RaceWindow {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override;

 protected:
  virtual void Refresh(const RaceProgress& progress);  // also each time that something has changed
  virtual void OnPlay();
  bool IsFromLevelCard() const;  // which comes back by itself as the page closes
  // Offline an event waits until its end is certain (CertainEnd.h): it begins no more races.
  static bool IsTooLate(const RaceProgress& progress) {
    return progress.step == RaceStep::Waiting && progress.remainTime < 1;
  }

 private:
  UIViewRacePage& Parts() const { return static_cast<UIViewRacePage&>(*View()); }
  void OnRaceChanged() {
    if (!IsClosing) Refresh(Race().Progress());  // its answer belongs to the next page
  }
  void SayWhenDecided();
};

// --- before a race: its stages, and how long there is time for them ---
struct UIViewRaceStart : UIViewRacePage {
  LIST_OF(RaceBox, Boxes);
  TEXTS(Desc);
  NUMBER(DescTextId, 0);  // of the first stage
};
class RaceStart : public RacePage {
 public:
  void RegisterEvent() override;

 protected:
  void Refresh(const RaceProgress& progress) override;

 private:
  UIViewRaceStart& Parts() const { return static_cast<UIViewRaceStart&>(*View()); }
};

// --- while it runs, and when it is decided: who stands where ---
struct UIViewRaceTable : UIViewRacePage {
  BUTTONS(BtnInfo, BtnFinalBox);
  IMAGES(WonBox);
  NODES(InGameView, EndView, FinalRewardBox, NoneRewardObj);
  TEXTS(RankNum);
  PARTS(ui::GUIInfiniteScrollView, Slider);
  NUMBER(WonAudio, 0);
  NUMBER(LostAudio, 0);
};
class RaceTable : public RacePage {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void Tick() override;

 protected:
  void Refresh(const RaceProgress& progress) override;
  virtual ui::IInfiniteScrollViewItem* AddRow(engine::Node* root) const = 0;
  virtual void OpenRules() const = 0;

 private:
  UIViewRaceTable& Parts() const { return static_cast<UIViewRaceTable&>(*View()); }
  void ShowStandings(const std::vector<RaceStanding>& rows);
  std::vector<RaceStanding> m_rows;  // as they are shown
  bool m_isClimbing = false, m_isResultShown = false;
  float m_scoreTimer = 0;
};

struct UIViewRaceRow : ui::UIViewBase {
  NODES(SelfGround, HeadRoot);
  IMAGES(Rank_img);  // a medal, for the first three
  TEXTS(Rank_txt, CupCount_txt);
  PARTS(home::UIItemName, NameItem);
  BUTTONS(BgBtn, Reward_Box_btn);  // the latter: what his place gets
};
class RaceRow : public ui::RankedRow {
 public:
  void RegisterEvent() override;
  void OnRefresh() override;
  void RefreshWithOldIndex(int oldIndex) override { ShowPlace(oldIndex); }
  void Glide(float from, float to);  // in the list

 protected:
  virtual RaceHost& Race() const = 0;

 private:
  UIViewRaceRow& Parts() const { return static_cast<UIViewRaceRow&>(*View()); }
  void ShowPlace(int index);
  engine::Ref<home::UIItemCommonHead> m_head;
  engine::Tween m_glide;
  int m_racer = -1, m_score = 0;  // that are shown
};

// --- what it is about ---
struct UIViewRaceRules : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn);
  TEXTS(RewardDesc);
  LIST_OF(RaceBox, Boxes);
  NUMBER(DescTextId, 0);  // of the first stage
};
class RaceRules : public RaceWindow {
 public:
  void RegisterEvent() override { RegisterBoxes(Parts().Boxes); }
  void OnShow() override;

 private:
  UIViewRaceRules& Parts() const { return static_cast<UIViewRaceRules&>(*View()); }
};

// --- below a level's card: the player overtakes the others, one by one ---
struct RacerCard : ui::PartGroup {
  NODES(SelfBoard, HeadRoot, RankBg);
  TEXTS(ScoreNum, RankNum);
  PARTS(home::UIItemName, NameItem);
};
struct UIViewRaceBanner : ui::UIViewBase {
  IMAGES(Board, Line, Picture);  // the last: of the race, or the box that it has won
  BUTTONS(StartBtn, BgBtn);
  TEXTS(StartText, Invitation);
  NODES(ContentView, StartView, ClockRoot);
  LIST_OF(RacerCard, Racers);
  PARTS(ui::ProgressBar, LeadBar);  // between two
};
class RaceBanner : public home::UICtrlBuffBannerActivityBase {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnParentOpenAnimationEnd() override;

 protected:
  virtual RaceHost& Race() const = 0;

 private:
  UIViewRaceBanner& Parts() const { return static_cast<UIViewRaceBanner&>(*View()); }
  void ShowRacers(const RaceProgress& progress);
  static void ShowPlace(const RacerCard& card, int place);
  void StandAsBefore(int from, int to);
  void Climb(int from, int to);
  void OnStart();
  void OnOpenRace();
  std::vector<engine::Vec2> m_places;  // of the cards, the best first
  bool m_isClimbDue = false;
  std::vector<engine::Ref<home::UIItemCommonHead>> m_heads;
};

// Whose banner comes before those of races that he hasn't joined.
template <class TManager>
bool HasJoined() {
  return TManager::Instance().Progress().step != RaceStep::Waiting;
}

void ShowBox(engine::Node& picture, const PlacePrize& prize);
// Head and name; the head stays with its place from one player to the next.
void ShowRacer(const RaceStanding& racer, engine::Node& headRoot, home::UIItemName& name,
               engine::Ref<home::UIItemCommonHead>& head);

// The level's card makes room for a page; what this returns brings it back. Empty when there is none.
std::function<void()> LeaveLevelCard();
// To the race's page, and back to the card; a prize comes by itself, at home. False: there is no card.
bool OpenFromLevelCard(RaceHost& race);

void ShowRaceOnIcon(home::UIViewIcon& icon, const RaceHost& race);

// ---------------------------------------------------------------- class lines

template <class TCtrl, class TManager, class TView, class TBase>
class RaceWindowOf : public ui::UICtrlBase<TCtrl, TView, TBase> {
 protected:
  RaceHost& Race() const final { return TManager::Instance(); }
};

template <class TCtrl, class TManager>
using RaceStartOf = RaceWindowOf<TCtrl, TManager, UIViewRaceStart, RaceStart>;
template <class TCtrl, class TManager>
using RaceRowOf = RaceWindowOf<TCtrl, TManager, UIViewRaceRow, RaceRow>;
template <class TCtrl, class TManager>
using RaceRulesOf = RaceWindowOf<TCtrl, TManager, UIViewRaceRules, RaceRules>;
template <class TCtrl, class TManager>
using RaceBannerOf = RaceWindowOf<TCtrl, TManager, UIViewRaceBanner, RaceBanner>;

template <class TCtrl, class TManager, class TRow, class TRules>
class RaceTableOf : public RaceWindowOf<TCtrl, TManager, UIViewRaceTable, RaceTable> {
  ui::IInfiniteScrollViewItem* AddRow(engine::Node* root) const final { return TRow::OpenChildUI(root); }
  void OpenRules() const final { TRules::OpenUI(); }
};

template <class TCtrl, class TManager>
class RaceIconOf : public UICtrlCollectingIcon<TCtrl, TManager> {
  void OnInit() override { this->AddEvent(event::OnRaceChanged, engine::On<&RaceIconOf::SpanTick>(this)); }
  void Refresh() override { ShowRaceOnIcon(*this->uiview, TManager::Instance()); }
  void OnClickBtn() override {
    if constexpr (requires { TManager::Instance().ReportTap(); }) TManager::Instance().ReportTap();
    TManager::Instance().Open("icon");
  }
};

}  // namespace activities
