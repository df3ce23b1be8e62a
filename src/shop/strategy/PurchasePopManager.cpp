/*
 * Decides which purchase offers open by themselves at login or after a level. Each moment runs
 * BeginCheck, then the scene checks, whose finds ExecuteOpenMethod notes in m_candidates, then
 * CheckPop, which sorts them, applies the limits and opens what remains. RegisterAll has to come
 * before, since candidates are looked up in m_registered. The User holds the counters: showings of
 * each kind, login rounds of the day and moments still to be skipped.
 */
#include "shop/strategy/PurchasePopManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "config/RemoteConfig.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"
#include "ui/popups/AutoPopUIManager.h"

namespace shop {

using config::GameTable::PurchasePopTableAsset;
using player::User;
using ui::PopScene;

static const Game::Proto::ConfRemoteConfigData& Limits() {
  static const Game::Proto::ConfRemoteConfigData none;
  const auto* data = config::RemoteConfig::Instance().Data();
  return data ? *data : none;
}

void PurchasePopManager::RegisterAll() {
  if (!m_registered.empty()) return;
  PurchasePops pops;
  core::Registration<PurchasePops>::FillAll(pops);
  m_registered = pops.All();
  for (const PurchasePop& pop : m_registered) {
    const auto count = [kind = pop.kind] { AddPurchasePopTimes(kind); };
    // The counting hangs on OnOpened; CheckPop opens offers but counts nothing itself.
    Register({.ID = pop.id, .OpenMethod = pop.open, .ExtraCondition = pop.isDue, .OnOpened = count});
  }
}

// What is due is only noted here: who really comes is chosen among all.
void PurchasePopManager::ExecuteOpenMethod(const ui::AutoPop& pop) {
  for (const PurchasePop& each : m_registered) {
    if (each.id == pop.ID) m_candidates.push_back(each);
  }
}

// ---------------------------------------------------------------- the moments

// At the first login of a day, and at one more that comes hours later.
bool PurchasePopManager::IsDailyLaunchPopLimit() const {
  const User& user = User::Instance();
  const double hours = (core::DateTime::Now() - user.DailyFirstLaunchTime.Get()).TotalHours();
  // True means that offers may come, whatever the name suggests: the first round at once, the
  // second when enough hours have passed since the day's first launch, a third not at all.
  return user.DailyLaunchPurchasePopTimes == 0 ||
         (user.DailyLaunchPurchasePopTimes == 1 && hours >= Limits().purchasepopnextlaunchtimelimit());
}

// After too many at once, some moments pass without any.
bool PurchasePopManager::BeginCheck() {
  User& user = User::Instance();
  // Lowered before it is tested: a value of 3 skips two moments and lets the third through, and 1
  // skips none.
  user.PurchasePopNextCheckTimes = std::max(0, user.PurchasePopNextCheckTimes - 1);
  m_candidates.clear();
  return user.PurchasePopNextCheckTimes < 1;
}

void PurchasePopManager::CheckLoginCondition() {
  if (!IsDailyLaunchPopLimit()) return;
  m_isLoginCheck = true;
  if (BeginCheck()) {
    CheckAutoPopCondition(PopScene::Always);
    CheckAutoPopCondition(PopScene::AfterLogin);
    CheckPop();
  }
  m_isLoginCheck = false;
  // The round counts even if BeginCheck refused it. It is counted after CheckPop because
  // IsLimitReached reads this counter.
  ++User::Instance().DailyLaunchPurchasePopTimes;
}

void PurchasePopManager::CheckBackToMainCondition(bool isLevelOfPath, bool isWon, bool isLost) {
  if (!BeginCheck()) return;
  CheckAutoPopCondition(PopScene::Always);
  CheckAutoPopCondition(PopScene::AfterLevel);
  if (isLevelOfPath && isWon) CheckAutoPopCondition(PopScene::AfterLevelSuccess);
  if (isLevelOfPath && isLost) CheckAutoPopCondition(PopScene::AfterLevelFailed);
  CheckPop();
}

// ---------------------------------------------------------------- the choice

bool PurchasePopManager::IsLimitReached(const PurchasePopTableData& row) const {
  const User& user = User::Instance();
  return user.GetPurchasePopDailyTimes(row.ID) >= row.DailyPopLimit ||
         user.PurchasePopAllTimes >= Limits().purchasepopdailytotaltimeslimit() ||
         (m_isLoginCheck && user.DailyLaunchPurchasePopTimes != 0 && !IsDailyLaunchPopLimit());
}

// Why one has to wait although it may come today; empty: it needn't.
std::string PurchasePopManager::CheckLimitLagging(size_t opening) {
  User& user = User::Instance();
  std::string reasons;
  if (ui::AutoPopUIManager::Instance().PopCount() + int(opening) >= Limits().purchasepoproundmaxpopcount()) {
    // Set, not added: more candidates refused in the same round don't lengthen the pause. When
    // both limits are reached, the value set below stands.
    user.PurchasePopNextCheckTimes = Limits().purchasepoproundmaxnextcheck();
    reasons += "#event_pop_limit";
  }
  if (int(opening) >= Limits().purchasepoproundpurchasepopcount()) {
    user.PurchasePopNextCheckTimes = Limits().purchasepoproundpurchasenextcheck();
    reasons += "#purchase_pop_limit";
  }
  return reasons;
}

void PurchasePopManager::CheckPop() {
  const auto rowOf = [](const PurchasePop& pop) { return PurchasePopTableAsset.Lookup(int(pop.kind)); };
  std::vector<PurchasePop> candidates = std::exchange(m_candidates, {}), opening;
  // Has to come first, as the sorting and the limits below dereference the row.
  std::erase_if(candidates, [&](const PurchasePop& pop) { return !rowOf(pop); });
  std::stable_sort(candidates.begin(), candidates.end(), [&](const PurchasePop& a, const PurchasePop& b) {
    return rowOf(a)->Priority > rowOf(b)->Priority;
  });
  // Kinds never shown move to the front, and both halves keep their order by priority. They pass
  // no limit, yet they take up places in the round: if two offers may open and two are new, no
  // other gets in.
  const auto firstSeen = std::stable_partition(
      candidates.begin(), candidates.end(),
      [](const PurchasePop& pop) { return User::Instance().GetPurchasePopFirst(int(pop.kind)) == 0; });
  opening.assign(candidates.begin(), firstSeen);
  for (auto pop = firstSeen; pop != candidates.end(); ++pop) {
    const PurchasePopTableData& row = *rowOf(*pop);
    // Dropped without a report or a pause; those come only from the limits of a round.
    if (IsLimitReached(row)) continue;
    const std::string reasons = CheckLimitLagging(opening.size());
    if (reasons.empty()) {
      opening.push_back(*pop);
    } else {
      analytics::Report("Purchase_Pop_LagShow", {{"lagshow_reason", reasons}, {"popup_name", row.Name}});
    }
  }
  for (const PurchasePop& pop : opening) {
    engine::Guarded("an offer that opens by itself", [&] { pop.open(); });
  }
}

// The first time is free for most.
void PurchasePopManager::AddPurchasePopTimes(PurchasePopEnum kind) {
  using enum PurchasePopEnum;
  User& user = User::Instance();
  const bool isFirst = user.GetPurchasePopFirst(int(kind)) == 0;
  if (isFirst) user.AddPurchasePopFirst(int(kind));
  const bool countsAlways = kind == SeasonRewardPopup || kind == FestivalPack || kind == EverlastingTreasure;
  // The first showing of most kinds leaves the daily count alone, so with a DailyPopLimit of 1
  // such a kind can come twice on its first day. The three named above count from the start.
  if (!isFirst || countsAlways) user.AddPurchasePopDailyTimes(int(kind));
}

}  // namespace shop
