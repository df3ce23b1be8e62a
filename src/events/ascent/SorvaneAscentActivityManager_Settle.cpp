// The end of a run of the ascent: the last places are fetched, the result waits for the player, and he takes it.
#include "analytics/Report.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "events/ascent/SorvaneAscentActivityManager.h"
#include "events/ascent/SorvaneAscentWindows.h"
#include "home/tabs/TabNews.h"
#include "rewards/RewardManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using core::CommonSourceAlias::SorvaneAscent;

bool SorvaneAscentActivityManager::IsEnterSettle() const {
  return GetSettlePhase() != Phase::None && GetSettlePhase() != Phase::Finished;
}

// Starts the settling. RequestSettle acts on its answer only while the phase is Start, and
// OnRankUpdated ends that phase.
void SorvaneAscentActivityManager::EnterSettleStart() {
  SetSettlePhase(Phase::Start);
  m_askedAt = 0;
  // RequestSettle counts up from here. At the twelfth request without an answer it goes on with
  // the places known last.
  m_finalRequests = 0;
  // What would only have told him how he stands comes too late.
  ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::SORVANE_ASCENT_SWITCH_POP);
}

// True means that there is no active board to settle. Otherwise the phase leaves None just once,
// so that further calls don't set the count of requests back, and only the way to the result is
// queued again.
bool SorvaneAscentActivityManager::OnSettle() {
  if (!HasActiveCurrentBoard()) return true;
  if (GetSettlePhase() == Phase::None) EnterSettleStart();
  TryAutoSwitchSettle();
  return false;
}

void SorvaneAscentActivityManager::OnRankUpdated() {
  const int rank = GetSelfRank(), tier = GetTier();
  SorvaneAscentLocalData& own = *Data().localData;
  // The phase and the masks come before the notifications: the page and the banner read the phase
  // as soon as they hear of it, and TryAutoSwitchSettle below looks for the pop bit.
  SetSettlePhase(Phase::WaitSettle);
  own.SetPopMaskBit(SorvaneAscentPopMask::AutoSwitchSettle, true);
  own.SetTipMaskBit(SorvaneAscentTipMask::Red, true);
  own.SetTipMaskBit(SorvaneAscentTipMask::HighLight, GetRankRewardId(rank) > 0);
  Report("SorvaneAscent_Finish", {{"player_tier", std::to_string(tier)},
                                  {"player_rank", std::to_string(rank)},
                                  {"player_score", std::to_string(own.score)},
                                  {"level_number", std::to_string(Data().analysisData->durationLevelNum)},
                                  {"result", ResultOf(rank).Name()}});
  core::EventDispatcher::Notify(home::event::OnTabNews);
  core::EventDispatcher::Notify(event::OnSorvaneAscentWaitSettle);
  TryAutoSwitchSettle();
}

// The event can't close before he has taken his result. So he is brought there with each start until then.
void SorvaneAscentActivityManager::TryAutoSwitchSettle() const {
  const bool isDue = Data().localData->HasPopMask(SorvaneAscentPopMask::AutoSwitchSettle);
  if (isDue && IsSettling()) UICtrlSorvaneAscentSettleSwitch::Queue();
}

void SorvaneAscentActivityManager::OnPageSeen() {
  // While a result is ready the bit stays, so that merely looking at the page doesn't stop him
  // from being brought to it.
  if (IsResultReady()) return;
  Data().localData->SetPopMaskBit(SorvaneAscentPopMask::AutoSwitchSettle, false);
}

void SorvaneAscentActivityManager::TryContinueSettle(bool isBannerCall) {
  // WaitClaim is let through, too, so that a claim that was begun but not finished can be taken up
  // again.
  if (GetSettlePhase() != Phase::WaitSettle && GetSettlePhase() != Phase::WaitClaim) return;
  m_rewardFrom = isBannerCall ? "banner" : "activity_page";
  const auto claim = [this] {
    SetSettlePhase(Phase::WaitClaim);
    core::EventDispatcher::Notify(event::OnSorvaneAscentWaitClaim);
  };
  // From the page the claim is made at once, and its notification makes the page take the result.
  // From the banner it goes along with the queued switch as its open callback.
  if (!isBannerCall) return claim();
  UICtrlSorvaneAscentSettleSwitch::Queue(claim);
}

SorvaneAscentResult SorvaneAscentActivityManager::ResultOf(int rank) const {
  // In tier 3 a rank that goes up gives 4, one that goes down 2, and the others 3, before
  // ClampTier bounds it.
  const int tier = GetTier(), change = IsPromotionRank(rank) ? 1 : IsDemotionRank(rank) ? -1 : 0;
  return {.oldTier = tier, .newTier = ClampTier(tier + change), .rank = rank};
}

std::optional<SorvaneAscentResult> SorvaneAscentActivityManager::TrySettleActivity() {
  // Only WaitClaim gives a result. The phase is Finished before the prize is sent, so a second
  // call ends here and sends nothing.
  if (GetSettlePhase() != Phase::WaitClaim) return {};
  // Must be worked out before the new tier is stored below, since both the result and the prize
  // belong to the old one.
  SorvaneAscentResult result = ResultOf(GetSelfRank());
  const int prize = GetRankRewardId(result.rank);  // of the tier that it leaves
  Data().localData->tier = result.newTier;
  Data().localData->tipMask = 0;
  OnPageSeen();
  SetSettlePhase(Phase::Finished);
  if (prize > 0) {
    result.gift = rewards::RewardManager::Instance().SendReward(prize, SorvaneAscent, {.delay = true});
    analytics::Report("SorvaneAscent_Reward_Get",
                      {{"page_from", m_rewardFrom}, {"reward_id", std::to_string(prize)}});
  }
  m_rewardFrom = "activity_page";
  // The result is a copy, so the caller can still show it after the event has ended.
  if (State() != ActivityState::ON) End();
  return result;
}

}  // namespace events
