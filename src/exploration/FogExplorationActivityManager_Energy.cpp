/*
 * Energy that grows with time isn't written down as it comes: the record holds a count and the
 * second from which it grows, and Grow works out the rest whenever somebody asks. GrowEnergy moves
 * m_grownUntil on, GrownByNow reads the count up to that moment, and ChangeEnergyCount writes
 * grown energy into the record together with what is spent or given. Obstacles and purchases both
 * end in ChangeEnergyCount. The counters show the balance less what is in flight, which is held in
 * members and never changes the balance itself.
 */
#include <algorithm>

#include "app/AppStateManager.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/windows/UICtrlFogExplorationBuyEnergy.h"
#include "player/User.h"

namespace exploration {

using core::EventDispatcher;
using player::User;

namespace {

// What remote settings leave out, or say wrongly.
int Or(int value, int usual) { return value > 0 ? value : usual; }

}  // namespace

// Whole seconds; the fraction is cut off.
int64_t FogExplorationActivityManager::Now() {
  return int64_t((User::Instance().AppTime - core::DateTime::UnixEpoch()).TotalSeconds());
}

// A clock that went back begins anew.
GrownEnergy Grow(int count, int64_t since, int64_t now, int cap, int interval) {
  // A count at or above the cap is kept as it is, not cut down, so given or bought energy may
  // exceed the cap. It just doesn't grow.
  if (count >= cap || now < since) return {count, now, interval};
  // With count 3, cap 10, interval 100, since 100 and now 340, two have grown: the result is 5,
  // since moves to 300, and the next one comes in 60 seconds.
  const int grown = int(std::min<int64_t>((now - since) / interval, cap - count));
  // At the cap the begun interval is dropped, so a full store has no head start once some is
  // spent.
  if (count + grown == cap) return {cap, now, interval};
  // Only whole intervals are taken off, so the begun one goes on counting.
  since += int64_t(grown) * interval;
  return {count + grown, since, int(interval - (now - since))};
}

// ---------------------------------------------------------------- how it comes

int FogExplorationActivityManager::GetEnergyNaturalCap() const {
  return Or(Data().FogExplorationVxData->VxEnergyConfigData->naturalCap,
            Poster_FogExploration::DefaultEnergyConfig.naturalCap);
}
int FogExplorationActivityManager::GetEnergyRegenIntervalSec() const {
  return Or(Data().FogExplorationVxData->VxEnergyConfigData->regenIntervalSec,
            Poster_FogExploration::DefaultEnergyConfig.regenIntervalSec);
}
int FogExplorationActivityManager::GetPassLevelBaseEnergy() const {
  return Or(Data().FogExplorationVxData->VxEnergyConfigData->stageRewardEnergy,
            Poster_FogExploration::DefaultEnergyConfig.stageRewardEnergy);
}
// The factor for prices, by chapter, with chapter 1 at index 0. GetCurrentChapter is at least 1,
// so the index can't fall below zero; a chapter past the list, or a factor that isn't positive,
// gives 1.
float FogExplorationActivityManager::GetDifficultyConfigValue() const {
  const std::vector<float>& factors =
      Data().FogExplorationVxData->VxDifficultyConfigData->difficulty_config.List();
  const size_t chapter = size_t(GetCurrentChapter());
  return chapter <= factors.size() && factors[chapter - 1] > 0 ? factors[chapter - 1] : 1;
}

// Reads up to m_grownUntil and not up to the clock, so the count stands still between two calls of
// GrowEnergy. The larger of the two times is taken because a spend from a full store may set
// LastServerTime later than m_grownUntil.
GrownEnergy FogExplorationActivityManager::GrownByNow() const {
  const int64_t since = Data().LastServerTime;
  return Grow(Data().EnergyCount, since, std::max(since, m_grownUntil), GetEnergyNaturalCap(),
              GetEnergyRegenIntervalSec());
}

// Without a clock that is confirmed only what is played counts. The time away follows once it is known.
int64_t FogExplorationActivityManager::TimeToGrow() {
  constexpr int64_t kBetweenLooks = 5;  // seconds, at most
  // The look is noted even when the clock is confirmed, so that the first look after it stops
  // being so measures a short step. At the very first look m_lookedAt is 0, the step is huge, and
  // it counts for nothing.
  const int64_t now = Now(), passed = now - std::exchange(m_lookedAt, now);
  if (User::Instance().AppTimeIsValid) return now;
  const bool isPlayed = passed >= 0 && passed <= kBetweenLooks;
  // Goes on from the time already reached, by 0 to 5 seconds a look. A longer gap or a step
  // backwards adds nothing.
  return std::max<int64_t>(m_grownUntil, Data().LastServerTime) + (isPlayed ? passed : 0);
}

// What grows by itself is only counted, until he spends or earns some: a record that changes by itself goes to the cloud
// by itself, and his other phone takes it.
void FogExplorationActivityManager::GrowEnergy() {
  if (m_grownUntil < 1) m_grownUntil = Data().GrownUntil;  // before the game was started
  const bool isGrowing = State() == ActivityState::ON || State() == ActivityState::WAIT_SETTLE;
  if (!isGrowing) return;
  // Count and dot are taken before m_grownUntil moves, as both are compared with what holds
  // afterwards.
  const int before = GetCurEnergyCount();
  const bool hadDot = NeedShowRedDot();
  m_grownUntil = TimeToGrow();
  // What has grown isn't taken away again. With 5 stored at 1000 and interval 100, time 1250 gave
  // 7; if the clock now says 1120, that would make 6, so 7 is stored and grows on from 1120.
  const bool isClockSetBack = m_grownUntil < Data().LastServerTime || GetCurEnergyCount() < before;
  if (isClockSetBack) Data().EnergyCount = before, Data().LastServerTime = m_grownUntil;
  if (GetCurEnergyCount() == before) return;
  Data().GrownUntil = m_grownUntil;
  if (hadDot != NeedShowRedDot()) EventDispatcher::Notify(event::OnFogExplorationIconRedDotChanged);
  NotifyDisplay();
}

// With 5 stored, 7 by now and a change of -3, the sums get 2 earned and 3 consumed, and 4 is
// stored. The result stops at zero but has no upper limit.
void FogExplorationActivityManager::ChangeEnergyCount(int change, bool notify) {
  const GrownEnergy grown = GrownByNow();
  const int after = std::max(0, grown.count + change);
  if (grown.count + change < 0) {
    core::DebugView::Assert(
        engine::Format("[FogExplorationActivityManager_Data] ChangeEnergyCount energy count is less than 0, "
                       "change:{} oldVal:{} newVal:{}",
                       change, grown.count, after));
  }
  const bool hadDot = NeedShowRedDot();
  FogExplorationAnalysisData& sums = Data().AnalysisData;
  // Needs the old EnergyCount, so it has to come before the new one is stored.
  sums.AllEarnEnergy += grown.count - Data().EnergyCount + std::max(0, change);
  sums.AllConsumeEnergy += std::max(0, -change);
  Data().EnergyCount = after;
  const bool wasFull = grown.count >= GetEnergyNaturalCap();  // until now: no clock counts that time later
  // Below the cap the begun interval is kept, so spending doesn't delay the next one. From a full
  // store the wait begins now.
  Data().LastServerTime = wasFull ? std::max(grown.since, Now()) : grown.since;
  if (hadDot != NeedShowRedDot()) EventDispatcher::Notify(event::OnFogExplorationIconRedDotChanged);
  if (notify) NotifyDisplay();
}

// Who comes home as a run is over may never go there again.
void FogExplorationActivityManager::CreditEnergy(int energy) {
  const bool isThere = app::AppStateManager::Instance().CurrentStateType() == app::ENState::enFogExploration;
  // Being on the land counts even when the run is no longer ON, so what is earned there can still
  // be spent there.
  if (State() == ActivityState::ON || isThere) return ChangeEnergyCount(energy);
  Data().EnergyBetweenRuns += energy;
}

// ---------------------------------------------------------------- how it goes, and more of it

bool FogExplorationActivityManager::TrySpendEnergyToUnlock(int consume) {
  // Brings the balance up to date first, or he might be refused for energy that has already grown.
  GrowEnergy();
  if (GetCurEnergyCount() >= consume) return ChangeEnergyCount(-consume), true;
  // Set before the window opens, as the report of that window reads it.
  BuyEnergyPageFrom = "obstacle";
  UICtrlFogExplorationBuyEnergy::OpenUI();
  return false;
}

// Purchases are numbered from 1 each day, and both ends of a tier belong to it. After two
// purchases the third is looked up: a tier of 1 to 2 is passed over, one of 3 to 5 is taken.
const FogExplorationVXCoinBuyEnergyTier* FogExplorationActivityManager::GetNextCoinBuyEnergyTier() const {
  const int purchase = GetTodayCoinBuyEnergyCount() + 1;
  for (const auto& tier : Data().FogExplorationVxData->VxCoinBuyEnergyConfigData->buy_energy) {
    if (tier.minTimes <= purchase && purchase <= tier.maxTimes) return &tier;
  }
  return nullptr;
}

bool FogExplorationActivityManager::TryCoinBuyEnergy() {
  const FogExplorationVXCoinBuyEnergyTier* tier = GetNextCoinBuyEnergyTier();
  // The gems are asked for last, so nothing is paid when no tier is left, and no energy comes when
  // paying fails.
  if (!tier ||
      !User::Instance().SpendGems(tier->coin, core::CommonSourceAlias::FogExplorationCoinBuyEnergy)) {
    return false;
  }
  ChangeEnergyCount(tier->energy, false);
  // Counted before the report, so click_number includes this purchase.
  ++Data().CoinBuyEnergyData->DailyCoinBuyEnergyCount;
  Report("FogExploration_BuyEnergy_Click", {{"click_number", std::to_string(GetTodayCoinBuyEnergyCount())},
                                            {"current_coins", std::to_string(User::Instance().Gems)}});
  return true;
}

// ---------------------------------------------------------------- what the counters show

int FogExplorationActivityManager::GetDisplayEnergyCount() const {
  // With 12 in the balance and 5 in flight it shows 7, and 12 once they have landed. Spending
  // during a flight could push it below zero, hence the limit.
  return std::max(0, GetCurEnergyCount() - m_inFlightEnergy);
}
int FogExplorationActivityManager::GetDisplayCoinCount() const {
  return std::max(0, User::Instance().Gems - m_inFlightCoin);
}
// The amount has to be in the balance already: this only holds it back from the counter.
void FogExplorationActivityManager::BeginInFlight(bool isCoin, int amount) {
  (isCoin ? m_inFlightCoin : m_inFlightEnergy) += std::max(0, amount);
  NotifyDisplay();
}
void FogExplorationActivityManager::LandInFlight(bool isCoin, int amount) {
  int& inFlight = isCoin ? m_inFlightCoin : m_inFlightEnergy;
  // Landing more than was begun, or landing after a reset, stops at zero and can't make the
  // counter show too much.
  inFlight = std::max(0, inFlight - std::max(0, amount));
  NotifyDisplay();
}
void FogExplorationActivityManager::ResetInFlight() {
  m_inFlightCoin = m_inFlightEnergy = 0;
  NotifyDisplay();
}
// Both counters are told, whichever of them changed.
void FogExplorationActivityManager::NotifyDisplay() const {
  EventDispatcher::Notify(event::FogExplorationEnergyCountChanged, GetDisplayEnergyCount());
  EventDispatcher::Notify(event::FogExplorationCoinCountChanged, GetDisplayCoinCount());
}

}  // namespace exploration
