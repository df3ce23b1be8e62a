/*
 * Counts passed levels against a sorted table of milestones and offers their prizes one after the
 * other. The start, a new highest level, a finished download and a prize just taken all lead to
 * TryClaimMilestoneReward, which holds back until the level is reached and the content is there.
 * Only the count and the claimed levels are stored; the next milestone and the progress are worked
 * out from them at each call.
 */
#include "events/milestone/MilestoneManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "assets/AssetManager.h"
#include "events/milestone/MilestoneWindows.h"
#include "home/HomePosters.h"
#include "home/icons/HomePageIconManager.h"
#include "player/User.h"

namespace events {

using assets::AssetManager;
using core::EventDispatcher;
using home::HomePageIconManager;
using player::User;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr const char* kGroup = "hotfix_milestone";

std::vector<MilestoneTableData> GetAllMilestones() {
  // The rows are copied, so sorting leaves the table as it is. Rows of equal level keep their
  // order.
  std::vector<MilestoneTableData> rows = config::GameTable::MilestoneTableAsset.Rows();
  std::ranges::stable_sort(rows, {}, &MilestoneTableData::milestone_level);
  return rows;
}

bool IsLevelClaimed(int level) { return MilestoneData::Instance().claimedLevels.Contains(level); }

// None once all prizes are claimed.
std::optional<MilestoneTableData> GetNextMilestone() {
  // Claims are kept by level, not by row, so two rows of the same level would count as claimed
  // together.
  for (const MilestoneTableData& row : GetAllMilestones()) {
    if (!IsLevelClaimed(row.milestone_level)) return row;
  }
  return {};
}

}  // namespace

MilestoneManager::MilestoneManager() {
  using engine::On;
  EventDispatcher::AddListener(player::event::MaxLevelAddSuccess, On<&MilestoneManager::OnMaxLevelAdd>(this));
  // IsLive may depend on a switch of this poster, so a download refused at the start gets another
  // chance here.
  EventDispatcher::AddListener(home::event::OnPreExperiencePosterReady,
                               On<&MilestoneManager::TryDownloadMilestoneRes>(this));
  EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                               On<&MilestoneManager::OnNetworkChange>(this));
}

void MilestoneManager::Init() {
  TryDownloadMilestoneRes();
  TryClaimMilestoneReward();
}

// ---------------------------------------------------------------- whether it is there

bool MilestoneManager::IsLive() const {
  // A function set from outside takes the place of the poster's switch.
  const bool isOn =
      IsFeatureEnabled ? IsFeatureEnabled() : home::Poster_PreExperience::MilestoneRewardSwitch();
  return isOn && GetNextMilestone();
}

bool MilestoneManager::IsOpen() {
  // The highest level must be just one above the count: 4 passed and level 5 fits. Whoever was at
  // level 20 when counting began has 21 against 1 after the next win, and the track stays hidden.
  return IsLive() && User::Instance().MaxLevel == MilestoneData::Instance().passedLevel + 1 &&
         AssetManager::IsGroupReady(kGroup);
}

void MilestoneManager::OnNetworkChange(bool isConnected) {
  if (isConnected) TryDownloadMilestoneRes();
}

void MilestoneManager::TryDownloadMilestoneRes() {
  // The checks let this be called as often as wanted: a running download is not started twice, and
  // a finished one is not repeated.
  if (!IsLive() || m_isDownloading || !AssetManager::IsGroupValid(kGroup) ||
      AssetManager::IsGroupReady(kGroup))
    return;
  m_isDownloading = true;
  // The icon and any prize already reached had to wait for the content, so both are looked at
  // again.
  const auto onThere = [this] {
    m_isDownloading = false;
    HomePageIconManager::Instance().OnDynamicConservativeCheck(true, IconType());
    TryClaimMilestoneReward();
  };
  // A failure also lowers the flag, or the next connection could not try again.
  AssetManager::StartDownloadGroup(kGroup, onThere, [this] { m_isDownloading = false; });
}

// ---------------------------------------------------------------- levels and prizes

void MilestoneManager::OnMaxLevelAdd() {
  if (!IsLive()) return;
  // This counts while the track is live, even if its content is still missing. A level left out
  // here would break the match with MaxLevel that IsOpen needs. The icon check and the claim below
  // both read the new count.
  ++MilestoneData::Instance().passedLevel;
  HomePageIconManager::Instance().OnDynamicConservativeCheck(true, IconType());
  TryClaimMilestoneReward();
}

bool MilestoneManager::TryClaimMilestoneReward() {
  const auto row = GetNextMilestone();
  if (!row || !IsOpen() || MilestoneData::Instance().passedLevel < row->milestone_level) return false;
  // The row is copied into the callback, which may run after this method has returned.
  const auto onGiven = [this, row = *row] {
    // The claim is stored first, because the check for a next milestone and the listeners of the
    // event read it.
    MilestoneData::Instance().claimedLevels.Add(row.milestone_level);
    analytics::Report("Milestone_Reward_Claim", {{"reward_id", std::to_string(row.chest_level)}});
    if (!GetNextMilestone()) HomePageIconManager::Instance().OnDynamicConservativeCheck(false, IconType());
    EventDispatcher::Notify(event::OnMilestoneChestLevelChanged);
  };
  return Offer(PrizeOf<UICtrlMilestoneReward>({.popId = MILESTONE_REWARD_POP,
                                               .rewardId = row->reward_id,
                                               .chestLevel = row->chest_level,
                                               .clickCount = row->click_count,
                                               .fromWay = "Milestone",
                                               .onGiven = onGiven,
                                               .onTaken = [this] { OnClaimRewardComplete(); }}));
}

// What was reached meanwhile is taken first.
void MilestoneManager::OnClaimRewardComplete() {
  // If another prize is offered, its own onTaken leads back here, so the main page opens only
  // after the last one that was reached. Once all are claimed the track is closed and no page
  // opens.
  if (TryClaimMilestoneReward() || !IsOpen()) return;
  AutoPopUIManager::Instance().OpenUI<UICtrlMilestoneMain>(MILESTONE_MAIN_POP);
}

EventProgress MilestoneManager::Progress() const {
  EventProgress progress;
  int before = 0;  // the last milestone that is claimed
  for (const MilestoneTableData& row : GetAllMilestones()) {
    // A figure of 0 stands for "no next one found yet", which works because chest levels start at
    // 1. If all are claimed, no row is next and figure, total and cur keep their defaults.
    const bool isClaimed = IsLevelClaimed(row.milestone_level), isNext = !isClaimed && progress.figure == 0;
    progress.stages.push_back(isClaimed ? EventStageState::Completed
                              : isNext  ? EventStageState::Running
                                        : EventStageState::Locked);
    if (isNext) {
      progress.figure = row.chest_level;
      // Progress is measured from the milestone before. With milestones at 5 and 12, the first
      // claimed and 8 levels passed, this gives 3 of 7; with 14 passed and the second not yet
      // claimed, it stops at 7 of 7.
      progress.total = std::max(row.milestone_level - before, 0);
      progress.cur = std::clamp(MilestoneData::Instance().passedLevel - before, 0, progress.total);
    }
    before = row.milestone_level;
  }
  return progress;
}

}  // namespace events
