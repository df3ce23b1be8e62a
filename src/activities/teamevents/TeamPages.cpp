/*
 * Fills the pages of a team event: the daily one with badge, clock and scorers, the last one with
 * place and prizes, and the short news in between. The daily page draws what is known, and draws
 * again by ShowStanding whenever OnTeamEventChanged names its event. The last page reads the kept
 * result of the round, and its Claim works out which rewards the closing window has to show.
 */
#include "activities/teamevents/TeamPages.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamIcons.h"

namespace activities {

using config::GameTable::GetStr;

void TeamPage::ListenTo(int activityId) {
  m_activity = activityId;
  AddEvent(event::OnTeamEventChanged, engine::On<&TeamPage::OnChanged>(this));
  // After either event the page would speak of a team that is no longer the player's, so it goes
  // away instead of drawing again.
  for (const auto& changed : {social::event::OnTeamJoinSuccess, social::event::OnBeQuitTeam})
    AddEvent(changed, engine::On<&TeamPage::Destroy>(this));
}

void TeamPage::OnShow() {
  m_hasComeIn = false;
  const auto& view = static_cast<UIViewTeamPage&>(*View());
  const social::M3UnionItem& team = *social::M3UnionInfo::Instance().team;
  social::ShowTeamBadge(view.TeamBadge_img, team.icon);
  view.TeamName_txt->SetString(team.clan_name);
  if (Event()) ShowClock(Event()->RemainTime());
  social::CheckTeamConnection();
  // Refresh only asks, and what it learns comes by OnTeamEventChanged. ShowStanding is therefore
  // called here as well, so that the page has something to show until then.
  Team().Refresh();
  ShowStanding();
}

void TeamPage::ShowScorers(std::vector<ScorerRow> rows) {
  const auto& view = static_cast<UIViewTeamPage&>(*View());
  view.Buffering_obj.SetActive(rows.empty());
  view.Scorers->Show(std::move(rows));
}

// ---------------------------------------------------------------- the end

void TeamResultPage::RegisterEvent() {
  AddUIClickEvent(Parts().ClaimBtn, [this] { Claim(); });
}

// What was won is taken, not left.
bool TeamResultPage::AndroidBackPressed() {
  // True also while no taps are taken: the key is used up, and the page can't be left by it
  // without Claim.
  if (TakesTaps()) Claim();
  return true;
}

void TeamResultPage::OnShow() {
  constexpr int kContinueText = 10065, kPlaceText = 918204;
  const rewards::RewardList prizes = Team().Round().result.All();
  Parts().ClaimLabel->SetString(kContinueText);
  Parts().Place_txt->SetString(engine::FormatText(GetStr(kPlaceText), Team().Round().result.place));
  Parts().NoPrize_txt.SetActive(prizes.empty());
  Parts().Rewards->Config({.Places = 3.1f}).Show(prizes);
  Parts().Scorers->Show(Rows());
  ShowResult();
}

// They are the player's since the round was settled: here they land. Lives may have begun before, with others.
void TeamResultPage::Claim() {
  constexpr int kPrizeText = 918205;
  const rewards::RewardList won = Team().Round().result.All();
  rewards::RewardList prizes = rewards::DelayRewardManager::Instance().WaitingFrom(Team().Team.Source, won);
  // Adds what was won but isn't in the waiting list. With 1 and 2 won and only 1 waiting, 2 is
  // appended and 1 stays as WaitingFrom returned it.
  for (const rewards::RewardData& reward : won)
    if (std::ranges::count(prizes, reward.rewardId, &rewards::RewardData::rewardId) == 0)
      prizes.push_back(reward);
  ReportClaim(!prizes.empty());
  // The list is copied into the callback, which needs nothing of the page any more.
  Answer([prizes] {
    if (prizes.empty()) return;
    rewards::UICtrlCommonReward::OpenUI({.RewardDataList = prizes, .ContentStrId = kPrizeText});
  });
}

// ---------------------------------------------------------------- in between

void TeamNews::OnShow() {
  const auto& view = static_cast<UIViewTeamNews&>(*View());
  core::Utils::SetSprite(view.Badge_img, m_data.sprite);
  view.Upgrade_txt_simple->SetString(m_data.title);
  view.Description_txt_simple->SetString(m_data.says);
  if (m_data.audio > 0) app::AudiosManager::Instance().PlayOneShot(m_data.audio);
}

}  // namespace activities
