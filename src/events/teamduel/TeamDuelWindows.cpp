/*
 * Draws the windows of a duel between two teams and answers taps on them, from the main page and
 * its popups to the result page, the home icon and the banner over the chat. They keep little
 * themselves and read what they show from the JackpotManager behind Duel(). The main page first
 * stands at what the player saw last; then Play runs from there to the newest standing, while
 * LookOn ticks beside it. The start popup picks its text and its button's effect by the team's
 * state.
 */
#include "events/teamduel/TeamDuelWindows.h"

#include <algorithm>

#include "activities/LastPrize.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Row.h"
#include "home/HomepageManager.h"
#include "home/HomePages.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "rewards/flight/CopyFlight.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamIcons.h"
#include "social/WordFilter.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace events {

using config::GameTable::GetStr;
using core::EventDispatcher;
using engine::On;

static JackpotManager& Duel() { return JackpotManager::Instance(); }
// Needs a team, since the pointer is dereferenced as it is. GetStartOpenType therefore asks
// HasUnion before it comes here.
static const social::M3UnionItem& OwnTeam() { return *social::M3UnionInfo::Instance().team; }

// ---------------------------------------------------------------- its page

void UICtrlJackpotMain::RegisterEvent() {
  TeamPageOf::RegisterEvent();
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlJackpotInstruction::OpenUI(); });
  AddUIClickEvent(uiview->StepsBtn, [] { UICtrlJackpotReward::OpenUI(); });
}

void UICtrlJackpotMain::ShowTeams() {
  constexpr int kSearchingText = 918402, kWinText = 918403, kNothingDoneText = 918404, kBarredText = 24371;
  const JackpotEnemyTeamInfo& enemy = Duel().Ranks().opponent_clan_info;
  // An empty clan_id stands for no opponent yet: the badge is hidden and the searching text takes
  // the place of the name.
  const bool hasEnemy = !enemy.clan_id.empty();
  uiview->EnemyBadge_img.SetActive(hasEnemy);
  if (hasEnemy) social::ShowTeamBadge(uiview->EnemyBadge_img, enemy.icon);
  uiview->EnemyName_txt->SetString(hasEnemy ? enemy.clan_name : GetStr(kSearchingText));
  uiview->OwnScore_txt->SetString(core::Utils::GetNumberString(Duel().TeamScore()));
  uiview->EnemyScore_txt->SetString(core::Utils::GetNumberString(enemy.score));
  const std::vector<TeamScorer> crew = Duel().Crew();
  uiview->Arena->ShowCrews(crew, Duel().Rivals());
  uiview->OwnBest->Show(crew);
  uiview->EnemyBest->Show(Duel().Rivals());
  const int coins = Duel().GetIfWinSettleResult();
  // Being barred outweighs the coins that could be won, so this text comes first and ends the
  // method.
  if (Duel().IsBarred()) return uiview->Says_txt->SetString(kBarredText);
  uiview->Says_txt->SetString(coins > 0
                                  ? engine::FormatText(GetStr(kWinText), core::Utils::GetNumberString(coins))
                                  : GetStr(kNothingDoneText));
}

void UICtrlJackpotMain::ShowStanding() {
  ShowTeams();
  ShowScorers(Duel().Rows());
  // Before the page has come in, it is set to what was seen last, so that Play has a place to
  // start from. While Play runs, neither branch is taken and the arena is left to it. After that,
  // a call moves on from what is shown and notes the new standing as seen.
  if (!HasComeIn()) {
    uiview->Arena->Show(Duel().Seen());
    uiview->Track->Show(Duel().Steps(), Duel().Seen().progress);
  } else if (!m_isPlaying) {
    uiview->Arena->MoveTo(Duel().Standing());
    Duel().NoteSeen(Duel().Standing());
  }
}

void UICtrlJackpotMain::OnOpenAnimationEnd() {
  TeamPageOf::OnOpenAnimationEnd();
  Duel().OnStartShown();  // whoever has seen it needs no introduction
  const std::string from = CameFrom();
  Duel().Report("JackpotBrawl_Open_Show", {{"page_from", from == "icon" ? "Icon" : from}});
  Duel().Report("JackpotBrawl_PersonalRank_Show");
  // Neither task is awaited here, so they run side by side: Play goes through the way once, LookOn
  // round after round.
  Play(Duel().TakeWay(), Alive()).Start();
  LookOn(Alive()).Start();
}

engine::Task<> UICtrlJackpotMain::Play(JackpotWay way, engine::CancelToken shown) {
  // The way is a parameter taken by value, so it lives as long as the coroutine, and this
  // reference to it holds across the waits. Whenever the callback runs, it sees the steps as
  // emptied so far.
  const activities::ShownAtHome rest([&way] { return way.Unseen(); }, 0);
  const JackpotTrack::Steps steps = Duel().Steps();
  uiview->Arena->MoveTo(way.to);
  uiview->Scorers->Climb(way.from.place);
  int filled = way.from.progress;
  // From progress 30 to 120 with gifts at 50 and 100, the track fills to 50, opens a gift, fills
  // to 100, opens the next, and the last fill after the loop goes on to 120.
  for (JackpotWay::Step& step : way.steps) {
    // If the track has no gift for this mark at present, it is drawn anew at the progress filled
    // so far. There may still be none after that, so the lookup below is checked again.
    if (!uiview->Track->GiftAt(steps, step.mark)) uiview->Track->Show(steps, filled);
    co_await uiview->Track->Fill(steps, step.mark);
    // The exchange empties the step before the box starts to open, so what is being thrown out is
    // no longer in the way that the callback above looks at.
    if (const JackpotGift* gift = uiview->Track->GiftAt(steps, step.mark))
      co_await gift->Box->OpenWith(std::exchange(step.given, {}), shown);
    filled = step.mark;
  }
  if (way.to.progress > way.from.progress) co_await uiview->Track->Fill(steps, way.to.progress);
  uiview->Track->Show(steps, way.to.progress);
  // Must drop before ShowStanding is called, or that call would neither move the arena to the
  // newest standing nor note it as seen.
  m_isPlaying = false;
  ShowStanding();
}

// The other team plays on meanwhile.
engine::Task<> UICtrlJackpotMain::LookOn(engine::CancelToken shown) {
  constexpr int kRefresh = 10;
  // Counting starts at 1, so the first Refresh comes after nine waits and then on every tenth
  // pass.
  for (int second = 1;; ++second) {
    const int multiplier = Duel().FrenzyMultiplier();
    uiview->Frenzy_obj.SetActive(multiplier > 1);
    if (multiplier > 1)
      core::Utils::SetSprite(uiview->Frenzy_img, "ui_jackpot_frenzy_x" + std::to_string(multiplier));
    uiview->Frenzy_txt->SetString(core::TimeUtils::GetFormatCountDownStr(Duel().FrenzyRemainTime()));
    if (second % kRefresh == 0) Duel().Refresh();
    co_await engine::Seconds(1, shown);
  }
}

// ---------------------------------------------------------------- a frenzy

void UICtrlJackpotBuffReward::Tell(int multiplier) {
  constexpr int kText = 24365, kFirstName = 918430, kAudio = 844;
  constexpr auto kPlace = ui::UIPopDefinitionEnum::JackpotBuffRewardPanel;
  // The names lie one after another: a multiplier up to 2 takes 918430, 3 and 4 take 918431, and
  // higher ones take 918432.
  const int name = kFirstName + (multiplier > 4 ? 2 : multiplier > 2 ? 1 : 0);
  const TeamNewsData data{.sprite = "ui_jackpot_frenzy_x" + std::to_string(multiplier),
                          .title = GetStr(name),
                          .says = engine::FormatText(GetStr(kText), multiplier),
                          .audio = kAudio};
  ui::AutoPopConfig news = ui::AutoPopUIManager::CreateConfig<UICtrlJackpotBuffReward>(kPlace, data);
  news.MayWait = false;  // it is over soon
  // Asks for the multiplier of the moment instead of keeping the one told here, so it turns false
  // once the frenzy has ended.
  news.Condition = [] { return Duel().FrenzyMultiplier() > 1; };
  // The earlier news at this place has to go first; the other way round, the new one could be
  // cancelled with it.
  ui::AutoPopUIManager::Instance().CancelUI(kPlace);
  ui::AutoPopUIManager::Instance().OpenUI(std::move(news));
}

void UICtrlJackpotBuffReward::OnClickClose() {
  constexpr int kFlies = 845;
  Answer([this] {
    const home::UICtrlHomepage* page = home::UICtrlTab::HomePageCtrl();
    engine::Node* icon = home::UICtrlHomePageIconGroup::IconAtHome(Duel().IconType());
    // The event's icon is the first choice and the play button the second. With neither icon nor
    // page the place stays null, and the test on page keeps it from being dereferenced.
    rewards::FlyCopy(uiview->Badge_img->GetNode(),
                     {.place = icon || !page ? icon : page->GetPlayButtonTransform(), .startAudio = kFlies});
  });
}

// ---------------------------------------------------------------- all gifts

void UICtrlJackpotRewardItem::OnRefresh() {
  const auto& steps = *m_data.steps;
  // Rows run against the steps: of 5 steps, Index 0 shows the last one and Index 4 the first. An
  // index beyond the steps leaves the row untouched.
  const int at = int(steps.size()) - 1 - Index;
  if (at < 0 || at >= int(steps.size())) return;
  const JackpotManager::Step& step = steps[size_t(at)];
  const int progress = Duel().Standing().progress;
  const bool isReached = progress >= step.mark;
  uiview->LevelTxt->SetString(std::to_string(at + 1));
  uiview->Mark_txt->SetString(core::Utils::GetNumberString(step.mark));
  uiview->GetMarkObj.SetActive(isReached);
  // Marks the step that is being worked on: not reached yet, while the one before it is. With
  // marks 50, 100 and 200 and a progress of 70, that is 100. The first step has none before it, so
  // at == 0 must be tested first.
  uiview->RunningObj.SetActive(!isReached && (at == 0 || progress >= steps[size_t(at) - 1].mark));
  uiview->Box->Set(BoxOf(step, progress));
}

void UICtrlJackpotReward::OnShow() {
  constexpr int kOwnTitle = 24357, kTeamTitle = 24358;
  // The rows get only a pointer to this member, so it has to be filled before the list is set up
  // and must outlive the rows.
  m_steps = Duel().Steps();
  const int progress = Duel().Standing().progress;
  const auto reached =
      std::ranges::count_if(m_steps, [&](const auto& step) { return step.mark <= progress; });
  uiview->titleText->SetString(Duel().AreGiftsOfTeam() ? kTeamTitle : kOwnTitle);
  // Starts at the next gift: with 2 of 5 steps reached, row 5 - 1 - 2 = 2 shows the third step.
  // With all of them reached this would be -1, so it is held at 0, the last gift.
  uiview->mainSlider->InitWithIndex(int(m_steps.size()), std::max(0, int(m_steps.size()) - 1 - int(reached)),
                                    [data = JackpotSteps{&m_steps}](engine::Node* root) {
                                      return UICtrlJackpotRewardItem::OpenChildUI(root, data);
                                    });
}

// ---------------------------------------------------------------- it has begun

namespace {

struct StartSays {
  int desc = 0, button = 0;
  const char* report = "";
};
constexpr int kContinueText = 10065;
// RegisterEvent compares these by address, so GetStartOpenType has to return references to them
// and not copies.
constexpr StartSays kNoTeam{918410, 20993, "JackpotBrawl_NoTeam_Show"},
    kUndercount{918411, kContinueText, "JackpotBrawl_Undercount_Show"}, kMatching{918412, kContinueText},
    kStart{918413, 10075};

const StartSays& GetStartOpenType() {
  // The order counts. The team may be read only once it is known to exist, and a team that has
  // joined gets the start text whatever its size is now.
  if (!social::M3UnionInfo::Instance().HasUnion()) return kNoTeam;
  if (Duel().IsJoined()) return kStart;
  return OwnTeam().members < JackpotManager::MIN_MEMBER_COUNT ? kUndercount : kMatching;
}

}  // namespace

void UICtrlJackpotStart::RegisterEvent() {
  AddUIClickEvent(uiview->ContinueBtn, [this] {
    // The state is read again at the tap, so it may differ from the one OnShow wrote. For an
    // undercount or a running search, the answer has nothing more to do.
    Answer([says = &GetStartOpenType()] {
      if (says == &kNoTeam) EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
      if (says == &kStart) Duel().OpenPageOnTap("popup");
    });
  });
}

void UICtrlJackpotStart::OnShow() {
  const StartSays& says = GetStartOpenType();
  uiview->DescText->SetString(says.desc);
  uiview->ContinueLabel->SetString(says.button);
  ShowClock(Duel().RemainTime());
  if (*says.report) Duel().Report(says.report);
  Duel().OnStartShown();
}

// ---------------------------------------------------------------- the end

static bool HasWon() { return Duel().Round().result.place == 1; }

void UICtrlJackpotSettle::ShowResult() {
  constexpr int kWonText = 918420, kLostText = 918421;
  // As long as this cover is active, TakesTaps refuses taps; Decide takes it away.
  uiview->Decision.SetActive(true);
  uiview->Arena->ShowCrews(Duel().Crew(), Duel().Rivals());
  uiview->Arena->Show(Duel().Standing());
  uiview->Place_txt->SetString(HasWon() ? kWonText : kLostText);
  const JackpotEnemyTeamInfo& enemy = Duel().Ranks().opponent_clan_info;
  // A name in other letters would else take the numbers beside it into its own direction.
  const char* mark = engine::Row::Onwards(1) > 0 ? "\u200E" : "\u200F";
  // The direction mark stands on both sides of the scores, so neither name can pull them over. The
  // whole line goes through WithoutMarkup, both names included.
  uiview->Says_txt->SetString(social::WordFilter::WithoutMarkup(
      engine::Format("{}{} {} : {} {}{}", OwnTeam().clan_name, mark, Duel().TeamScore(), enemy.score, mark,
                     enemy.clan_name)));
  uiview->OwnBest->Show(Duel().Crew());
  uiview->EnemyBest->Show(Duel().Rivals());
  Duel().Report("JackpotBrawl_Finish_Show", {{"tools_number", std::to_string(Duel().Round().result.coins)},
                                             {"friend_id", enemy.clan_id}});
}

engine::Task<> UICtrlJackpotSettle::Decide(engine::CancelToken shown) {
  constexpr int kWonSound = 841, kLostSound = 842;
  constexpr float kSeen = 0.4f, kFades = 0.3f;
  co_await uiview->Arena->Decide(HasWon());
  co_await engine::Seconds(kSeen, shown);
  // Without this check the sound and the fade would follow even if the page was cancelled during
  // the waits.
  if (shown.IsCancelled()) co_return;
  app::AudiosManager::Instance().PlayOneShot(HasWon() ? kWonSound : kLostSound);
  co_await engine::TweenFade(uiview->Decision.Get(), 0, kFades);
  // The fade gets no token, so the page is checked once more. A faded cover would still block
  // taps, because TakesTaps asks whether the node is active.
  if (!shown.IsCancelled()) uiview->Decision.SetActive(false);
}

// ---------------------------------------------------------------- at home

void UICtrlIconJackpot::Refresh() {
  const int multiplier = Duel().FrenzyMultiplier();
  IconView().RankFather_obj.SetActive(multiplier > 1);
  IconView().Rank_txt_simple->SetString(engine::Format(
      "×{} {}", multiplier, core::TimeUtils::GetFormatCountDownStr(Duel().FrenzyRemainTime())));
}

void UICtrlIconJackpot::OnClickBtn() {
  if (Duel().IsJoined()) return Duel().OpenPageOnTap();
  UICtrlJackpotStart::OpenUI();
}

// ---------------------------------------------------------------- over the chat

void UICtrlJackpotBattleDetail::RegisterEvent() {
  AddEvent(activities::event::OnTeamEventChanged, On<&UICtrlJackpotBattleDetail::OnChanged>(this));
  AddUIClickEvent(uiview->BannerBtn, [] {
    EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
    // The banner may outlast the duel; a tap then leads to the home tab and no further.
    if (Duel().IsRunning()) Duel().OpenPageOnTap("popup_team");
  });
}

void UICtrlJackpotBattleDetail::OnShow() {
  InitCommonClock(uiview->ClockRoot.Get(), Duel().RemainTime(), "CommonActivityClock");
  // Fills the banner at once with what is known, on the same path as the event, before Refresh
  // asks for more.
  OnChanged(Duel().Def.ActivityID);
  Duel().Refresh();
}

void UICtrlJackpotBattleDetail::OnChanged(int activityId) {
  // The event names the activity that has changed, and changes of others don't concern this
  // banner.
  if (activityId != Duel().Def.ActivityID) return;
  const JackpotEnemyTeamInfo& enemy = Duel().Ranks().opponent_clan_info;
  social::ShowTeamBadge(uiview->TeamBadge_img, OwnTeam().icon);
  const bool hasEnemy = !enemy.clan_id.empty();
  uiview->EnemyBadge_img.SetActive(hasEnemy);
  uiview->EnemyScore_txt.SetActive(hasEnemy);
  if (hasEnemy) social::ShowTeamBadge(uiview->EnemyBadge_img, enemy.icon);
  uiview->OwnScore_txt->SetString(core::Utils::GetNumberString(Duel().TeamScore()));
  uiview->EnemyScore_txt->SetString(core::Utils::GetNumberString(enemy.score));
}

}  // namespace events
