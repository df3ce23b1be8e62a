/*
 * Runs the contest's windows: the page with its two lists, the introduction, the badge news, the
 * result, the icon at home and the banner over the chat. They keep little themselves and ask the
 * manager through Contest() each time. The page first stands at the points seen last; once its
 * opening animation ends, it takes the way from the manager and plays it as a coroutine, which
 * fills the bar, opens boxes and lets footballs fly. Until that is over, m_isPlaying keeps other
 * refreshes from jumping ahead, and m_shownFootballs holds the number on the player's row.
 */
#include "events/teamcontest/TeamContestWindows.h"

#include "activities/LastPrize.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "engine/motion/Tween.h"
#include "home/HomepageManager.h"
#include "home/HomePages.h"
#include "net/offline/NetWorkImprovementManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamMembers.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using core::EventDispatcher;
using engine::On;

static NewTeamGVGManager& Contest() { return NewTeamGVGManager::Instance(); }

// ---------------------------------------------------------------- its page

void UICtrlNewTeamGVGMain::RegisterEvent() {
  TeamPageOf::RegisterEvent();
  uiview->Tabs->OnTabChanged.Add(On<&UICtrlNewTeamGVGMain::OnTab>(this));
  AddUIClickEvent(uiview->InfoBtn, [this] { ShowRules(); });
}

void UICtrlNewTeamGVGMain::InitCtrl() {
  // With 120 points and 80 of them seen, the page opens on the own team, where the footballs will
  // land; with nothing new it opens on the teams of the group.
  const bool isNews = Contest().Total() > Contest().SeenPoints();
  uiview->Tabs->defaultTabIndex = isNews ? kMembers : kTeams;
  uiview->Tabs->InitializeTabs();
  uiview->FlyFootball.SetActive(false);
}

void UICtrlNewTeamGVGMain::ShowRules() {
  Contest().Report("TeamBattleNew_Rank_ExplainClick");
  // Whoever finds the rules by himself is not pointed to them afterwards: this ends what
  // IsRulesGuideDue asks for.
  Contest().OnRulesShown();
  UICtrlNewTeamGVGInstruction::OpenUI();
}

void UICtrlNewTeamGVGMain::ShowStanding() {
  const GvgSteps steps = Contest().Steps();
  // While the way is played, Play alone moves the bar and the numbers; a refresh in between would
  // show the end too early.
  if (m_isPlaying && HasComeIn()) return;
  const int points = HasComeIn() ? Contest().Total() : Contest().SeenPoints();
  // Fly counts on from this number, so it must match the points on the bar.
  m_shownFootballs = steps.FootballsOf(points);
  uiview->Track->Show(steps, points);
  ShowRows();
}

void UICtrlNewTeamGVGMain::OnTab(int tab) {
  analytics::Report("TeamBattleNew_TapButton_Click", {{"button_name", tab == kTeams ? "Battle" : "MyTeam"}});
  ShowRows();
  // Changes of tab before the opening animation has ended are not reported here;
  // OnOpenAnimationEnd reports the list that is open by then.
  if (m_isSeen) ReportList();
}

void UICtrlNewTeamGVGMain::ReportList() const {
  if (uiview->Tabs->CurrentTabIndex() == kTeams) {
    Contest().Report(
        "TeamBattleNew_TeamRank_Show",
        {{"page_from", CameFrom()}, {"event_number", std::to_string(Contest().TeamFootballs())}});
  } else {
    Contest().Report("TeamBattleNew_PersonalRank_Show",
                     {{"event_number", std::to_string(Contest().Total())}});
  }
}

void UICtrlNewTeamGVGMain::ShowRows() {
  const bool isOfTeams = uiview->Tabs->CurrentTabIndex() == kTeams;
  uiview->Scorers->Root()->SetActive(!isOfTeams);
  uiview->Groups->Root()->SetActive(isOfTeams);
  if (isOfTeams) {
    uiview->Groups->Show(Contest().TeamRows());
  } else {
    // Takes the number shown so far and not the total, so turning the tabs during play does not
    // give away footballs that are still to come.
    ShowScorers(Contest().MemberRows(m_shownFootballs));
  }
}

void UICtrlNewTeamGVGMain::OnOpenAnimationEnd() {
  TeamPageOf::OnOpenAnimationEnd();
  Contest().OnStartShown();  // whoever has seen it needs no introduction
  m_isSeen = true;
  ReportList();
  // TakeWay runs before the coroutine begins, and Play gets its own copy of the way to work
  // through.
  Play(Contest().TakeWay(), Alive()).Start();
}

// Once, and it holds nothing up.
void UICtrlNewTeamGVGMain::PointAtRules() {
  constexpr int kRulesText = 918309;
  // Stays due until OnRulesShown is called, either by the guide as it starts or by a tap on the
  // info button.
  if (!Contest().IsRulesGuideDue()) return;
  ui::CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enGVGRules,
       .ResponseArea = &engine::RectTransform::Ensure(uiview->InfoBtn->GetNode()),
       .ContentTxt = config::GameTable::GetStr(kRulesText),
       .StartAct = [] { Contest().OnRulesShown(); }});
}

// Goes from mark to mark: fill the bar, open the box, let the footballs fly. Then come the points
// beyond the last mark, the badge, the climb of the player and, if his team has risen, the climb
// of the team.
engine::Task<> UICtrlNewTeamGVGMain::Play(GvgWay way, engine::CancelToken shown) {
  // Refers to the coroutine's own way, so it sees what is still in the boxes at the time it asks,
  // including those of marks that are skipped below.
  const activities::ShownAtHome rest([&way] { return way.Unseen(); }, 0);
  const GvgSteps steps = Contest().Steps();
  std::vector<int> stops = steps.Next(way.fromPoints, way.toPoints);
  constexpr size_t kMostStops = 8;  // of many, the last ones
  // Of 11 marks the first 3 are dropped and 8 are played.
  if (stops.size() > kMostStops) stops.erase(stops.begin(), stops.end() - kMostStops);
  for (int stop : stops) {
    co_await uiview->Track->Fill(steps, stop);
    const GvgBox* box = uiview->Track->BoxAt(steps, stop);
    const engine::Vec3 from = box ? box->Root()->Position() : uiview->Track->Bar->GetNode().Position();
    const auto prizes = std::ranges::find(way.boxes, stop, &GvgWay::Box::points);
    // The exchange empties the box as it is opened, so that Unseen no longer counts what the
    // player has just been shown.
    if (box && prizes != way.boxes.end())
      co_await box->Box->OpenWith(std::exchange(prizes->given, {}), shown);
    // Only the difference flies: if the row shows 40 and this mark stands for 100, it is 60.
    // Footballs of skipped marks thus come with the first one played.
    co_await Fly(from, steps.FootballsOf(stop) - m_shownFootballs, shown);
    if (steps.BeginsAnew(stop)) uiview->Track->Show(steps, stop);
  }
  // If the last mark was 30 and the way ends at 37, the bar still fills from 30 to 37. Without any
  // mark it starts from where the way began.
  const int filled = stops.empty() ? way.fromPoints : stops.back();
  if (way.toPoints > filled) co_await uiview->Track->Fill(steps, way.toPoints);
  TellBadge(way);
  const auto isBadgeSeen = [] { return !UICtrlNewTeamGVGBadgeUpgrade::UICtrl(); };
  co_await engine::Until(isBadgeSeen);  // it would cover what follows
  // Must come before ShowStanding, which would otherwise return at once.
  m_isPlaying = false;
  ShowStanding();
  uiview->Scorers->Climb(way.fromRank);
  const int clanRank = Contest().Ranks().clan_rank;
  // A smaller rank is better: from 5 to 3 goes on to the teams, while 3 to 3, or a rank not known
  // yet, ends here with the guide. After a climb the guide is left out and stays due.
  if (way.fromClanRank <= clanRank || clanRank < 1) co_return PointAtRules();
  constexpr float kSeen = 1.2f;
  const auto hasClimbed = [this] { return !uiview->Scorers->IsClimbing(); };
  co_await engine::Until(hasClimbed);
  co_await engine::Seconds(way.toPoints > way.fromPoints ? kSeen : 0);
  uiview->Tabs->SwitchTab(kTeams);
  uiview->Groups->Climb(way.fromClanRank);
}

void UICtrlNewTeamGVGMain::TellBadge(const GvgWay& way) {
  const GvgSteps steps = Contest().Steps();
  const TeamGVGBadgeType badge = steps.BadgeOf(way.toPoints);
  // Compares only the two ends of the way, so several badges passed at once bring one window, for
  // the last.
  if (badge != steps.BadgeOf(way.fromPoints)) UICtrlNewTeamGVGBadgeUpgrade::Tell(badge);
}

void UICtrlNewTeamGVGBadgeUpgrade::Tell(TeamGVGBadgeType badge) {
  constexpr int kNames = 22176, kDescription = 22184;
  // Indexed by the badge's number, as the names are: number 1 has its title at 22177 and its text
  // at 22182. A badge beyond 3 needs an entry here, unless it takes kDescription.
  constexpr int kWon[] = {0, 22182, 22183, 22188};
  using config::GameTable::GetStr;
  if (badge == TeamGVGBadgeType::None) return;
  OpenUI({.sprite = NewTeamGVGManager::GetTeamGVGBadgeIcon(badge),
          .title = GetStr(kNames + int(badge)),
          .says = GetStr(badge == TeamGVGBadgeType::Badge_CorePlayer ? kDescription : kWon[int(badge)])});
}

// Up, and then down onto the player's row, whose number grows as they land.
engine::Task<> UICtrlNewTeamGVGMain::Fly(engine::Vec3 from, int footballs, engine::CancelToken) {
  constexpr int kBegins = 213, kLands = 270;  // sounds
  constexpr float kRise = 0.25f, kFlight = 0.5f;
  if (footballs < 1) co_return;
  const std::optional<engine::Vec3> to = uiview->Scorers->OwnPlace();
  // Counted before the flight, so that rows drawn anew meanwhile already include them. Without a
  // place to fly to, the number simply changes.
  m_shownFootballs += footballs;
  if (to) {
    engine::Node* ball = uiview->FlyFootball.Get();
    uiview->FootballFly_txt->SetString("+" + std::to_string(footballs));
    ball->SetActive(true);
    ball->SetPosition(from);
    app::AudiosManager::Instance().PlayOneShot(kBegins);
    engine::TweenScale(ball, 1.5f, kRise);
    co_await engine::Seconds(kRise);
    engine::TweenScale(ball, 0.8f, kFlight);
    // The middle point lies halfway across and 1 above the start: from (0, 0) to (4, -3) the ball
    // passes by way of (2, 1).
    engine::TweenPathWorld(ball, {from, {(from.x + to->x) / 2, from.y + 1, 0}, *to}, kFlight)
        .SetEase(engine::Ease::InQuad);
    co_await engine::Seconds(kFlight);
    ball->SetActive(false);
    app::AudiosManager::Instance().PlayOneShot(kLands);
  }
  uiview->Scorers->ShowOwnScore(m_shownFootballs);
}

// ---------------------------------------------------------------- it has begun

static bool HasTeam() { return social::M3UnionInfo::Instance().HasUnion(); }

void UICtrlNewTeamGVGPoints::RegisterEvent() {
  AddUIClickEvent(uiview->ContinueBtn, [this] {
    Contest().Report(!HasTeam() ? "TeamBattleNew_NoTeam_JoinClick"
                     : Contest().IsTeamSmall() && !Contest().IsJoined()
                         ? "TeamBattleNew_Undercount_ContinueClick"
                         : "TeamBattleNew_Open_PlayClick");
    Answer([] {
      // A team that is too small does not keep him from playing; only without a team is he sent to
      // the team tab.
      if (HasTeam()) return home::HomepageManager::Instance().ClickLevelBtn();
      EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
    });
  });
}

void UICtrlNewTeamGVGPoints::OnShow() {
  constexpr int kPlayDesc = 21187, kFewDesc = 21155, kJoinDesc = 21154, kPlayText = 10075, kJoinText = 20993;
  const bool isFew = HasTeam() && Contest().IsTeamSmall() && !Contest().IsJoined();
  uiview->DescText->SetString(!HasTeam() ? kJoinDesc : isFew ? kFewDesc : kPlayDesc);
  uiview->ContinueLabel->SetString(HasTeam() ? kPlayText : kJoinText);
  ShowClock(Contest().RemainTime());
  Contest().Report(!HasTeam() ? "TeamBattleNew_Join_Show"
                   : isFew    ? "TeamBattleNew_Undercount_Show"
                              : "TeamBattleNew_Open_Show",
                   {{"teambattle_page_from", CameFrom()}});
  Contest().OnStartShown();
}

// ---------------------------------------------------------------- the end

void UICtrlNewTeamGVGSettle::ShowResult() {
  Contest().Report("TeamBattleNew_Finish_Show");
  if (Contest().IsBestOfTeam()) UICtrlNewTeamGVGBadgeUpgrade::Tell(TeamGVGBadgeType::Badge_MVP);
  constexpr int kTooFewText = 918317, kNoneText = 918206;
  const int place = Contest().Round().result.place, needed = Contest().Steps().PointsToFirst();
  // Place 0 is no win. With three rewards in the list, places 1 to 3 win and 4 does not.
  const bool hasTeamWon = place > 0 && place <= int(NewTeamGVGManager::GroupRewardList().size());
  // The team has won, but he has too few points of his own: with 10 needed and 4 reached, the text
  // names both numbers.
  if (hasTeamWon && Contest().Total() < needed) {
    uiview->NoPrize_txt->SetStringFormat(kTooFewText, needed, Contest().Total());
  } else {
    uiview->NoPrize_txt->SetString(kNoneText);
  }
}

void UICtrlNewTeamGVGSettle::ReportClaim(bool hasPrizes) const {
  analytics::Report(hasPrizes ? "TeamBattle_Finish_Cliam_Click" : "TeamBattle_Finish_Finish_Click");
}

// ---------------------------------------------------------------- at home

// Without a connection the places are old ones.
void UICtrlNewIconTeamGVG::OnInit() {
  net::NetWorkImprovementManager::Instance().AddNetWorkTag(
      net::NetWorkTagMember::TeamGvg, IconView().NetWordTag_obj.Get(), [] { return true; });
}

void UICtrlNewIconTeamGVG::Refresh() {
  // Counts marks up to the points that have landed on the icon: with a total of 120, 20 still on
  // their way and 80 seen, those between 80 and 100.
  ShowRedPoint(int(Contest().Steps().Next(Contest().SeenPoints(), Contest().PointsOnIcon()).size()),
               Contest().HasPrizeToTake());
  const int rank = Contest().RankOnIcon();
  IconView().RankFather_obj.SetActive(rank > 0);
  IconView().Rank_txt_simple->SetString(std::to_string(rank));
  const bool isCounting = Contest().IsValidForBuff();
  IconView().IconSliceProgressBarBG_obj.SetActive(isCounting);
  if (isCounting)
    IconView().IconSliceProgressBar->ShowPercentDirectly(
        Contest().Steps().ShareOfNext(Contest().PointsOnIcon()));
}

void UICtrlNewIconTeamGVG::OnClickBtn() {
  Contest().Report("TeamBattle_IconClick");
  if (Contest().IsJoined()) return Contest().OpenPageOnTap();
  UICtrlNewTeamGVGPoints::OpenUI();
}

// ---------------------------------------------------------------- over the chat

void UICtrlGVGTeamBanner::RegisterEvent() {
  AddEvent(activities::event::OnTeamEventChanged, On<&UICtrlGVGTeamBanner::OnChanged>(this));
  AddUIClickEvent(uiview->BannerBtn, [] {
    EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
    // Asked at the tap, as the contest may have ended while the banner was open; then he only gets
    // to the home page.
    if (Contest().IsRunning()) Contest().OpenPageOnTap("popup_team");
  });
}

void UICtrlGVGTeamBanner::OnShow() {
  InitCommonClock(uiview->ClockRoot.Get(), Contest().RemainTime(), "CommonActivityClock");
  // Shows the full total at once, since new points are played only on the page.
  uiview->Track->Show(Contest().Steps(), Contest().Total());
}

void UICtrlGVGTeamBanner::OnChanged(int activityId) {
  // The event carries the id of an activity, and those of others are passed over.
  if (activityId == Contest().Def.ActivityID) uiview->Track->Show(Contest().Steps(), Contest().Total());
}

}  // namespace events
