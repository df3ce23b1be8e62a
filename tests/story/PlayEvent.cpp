/*
 * Plays one event the way a player would, by calling its manager directly instead of tapping
 * through pages. Each entry point gets the event as its base class, finds out at run time which
 * kind it is, and runs the moves written for that kind; an event that matches none is left as it
 * is. Much of what is read and written lies in singletons that outlive the call, so what one
 * function does is there for the next. Time passes only through the sleep callback.
 */
#include "story/PlayEvent.h"

#include "activities/merge/MergeGame.h"
#include "activities/merge/pass/MergePassManager.h"
#include "activities/missions/MissionType.h"
#include "activities/race/RaceHost.h"
#include "cards/CollectCardsMgr.h"
#include "events/ascent/SorvaneAscentActivityManager.h"
#include "events/chaingift/NewChainGiftManager.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/fourdaygift/FourDayGiftManager.h"
#include "events/gemdash/GemDashManager.h"
#include "events/gemquest/AbyssalGemQuestManager.h"
#include "events/gifttrain/EverlastingTreasureManager.h"
#include "events/knockball/KnockBallActivityManager.h"
#include "events/missions/MissionEvent.h"
#include "events/nest/DragonNestMgr.h"
#include "events/nest/M3DragonMgr.h"
#include "events/propellerchase/PropellerChaseMgr.h"
#include "events/season/SeasonActivityManager.h"
#include "events/teampack/TeamPackManager.h"
#include "events/tennisduel/TennisDuelManager.h"
#include "events/weeklycontest/WeeklyContestActivityManager.h"
#include "level/statistics/CollectBlockHandler.h"
#include "player/User.h"
#include "shop/offers/OfferPage.h"
#include "shop/purchase/IAPManager.h"
#include "shop/wares/ShopManager.h"
#include "support/LandVisitor.h"
#include "support/MergePlayer.h"

namespace tests {
namespace {

using namespace events;
using activities::ActivityManagerBase;

// The cast yields null for another type, so act is skipped and calls can stand in a row without
// else. T may also be an interface that the event implements besides its base, and one event may
// match several calls, which then run in the order written.
template <class T, class Act>
void If(ActivityManagerBase& event, Act act) {
  if (auto* own = dynamic_cast<T*>(&event)) act(*own);
}

void PlayNest(DragonNestMgr& nest) {
  for (const auto& robot : DragonNestData::Instance().PlayerDatas.List())
    M3DragonMgr::Instance().AcceptRobot(robot->basicInfo->userId);
  // Each place is spun until CanSpin refuses, so the loop relies on Spin using up what CanSpin
  // checks.
  for (int place = 1; place <= 3; ++place)
    while (nest.CanSpin(place, 1)) nest.Spin(place, 1);
  // Claimed only after all spins. The stages of a slot are asked for once, before its first claim.
  for (DragonSlotInfo& slot : DragonNestData::Instance().SlotInfos)
    for (const int stage : slot.GetCanClaimStages()) nest.ClaimStage(slot, stage);
}

void PlayKnockBall(KnockBallActivityManager& event) {
  // The order of the conditions matters: a cost of zero or less ends the loop before any balls are
  // taken, and balls are taken last, so each payment is followed by a recorded level. Cost, next
  // level and loop number are read anew each time.
  while (!event.IsAllLevelsPassed() && event.LevelOpenCost() > 0 &&
         event.TryConsumeBalls(event.LevelOpenCost()))
    event.RecordLevelPassed(event.NextLevelId(), event.LoopNum());
}

void PlayMissions(MissionEvent& event) {
  // Half of the last stage's target, rounded down: 101 adds 50. Levels have to bring the rest.
  for (const MissionData* mission : event.Missions())
    activities::MissionType::AddValue(mission->Type(), mission->GetStageTarget(event.MaxStage()) / 2);
  // Every pair is tried without asking first whether the stage is reached. Stages count from 1,
  // missions from 0.
  for (int stage = 1; stage <= event.MaxStage(); ++stage)
    for (int mission = 0; mission < int(event.Missions().size()); ++mission)
      event.ClaimMissionStage(mission, stage);
}

void PlayGemDash(GemDashManager& event) {  // that its round is over, home tells him
  for (const auto* item : event.GetTopExchangeableItems(3)) event.TryExchange(item->Id);
}

// Two stages at once, and the next time he comes the third is over, too.
void PlayClash(ChampionsClashActivityManager& event, const std::function<void(double)>& sleep) {
  constexpr int kFarAhead = 1'000'000, kStage = 601;
  // The stage is read once and then counted here, while IsJoined is asked again after each sleep.
  // From stage 1 with a final stage of 3 he scores three times and sleeps twice, 1202 seconds in
  // all; after the last score he doesn't wait.
  for (int stage = event.CurStage(); event.IsJoined() && stage <= event.FinalStage; ++stage) {
    event.AddSelfScore(kFarAhead);
    if (stage < event.FinalStage) sleep(kStage);
  }
}

void FillAlbum(cards::CollectCardsMgr& album) {
  constexpr int kPacks = 40, kBest = 4;
  for (int i = 0; i < kPacks; ++i) album.TryPickCards(kBest, false, "story");
  album.OfferPrizes();
}

}  // namespace

bool TakeWhatWaits(ActivityManagerBase& event) {
  if (auto* season = dynamic_cast<SeasonActivityManager*>(&event)) return !season->ClaimAll().empty();
  auto* ascent = dynamic_cast<SorvaneAscentActivityManager*>(&event);
  // A result that isn't ready counts as nothing waiting, and settling isn't attempted.
  if (!ascent || !ascent->IsResultReady()) return false;
  ascent->TryContinueSettle(false);
  return ascent->TrySettleActivity().has_value();
}

void TakePart(ActivityManagerBase& event) {
  If<activities::RaceHost>(event, [](auto& race) {
    // Only a waiting race is started, so a second call leaves a running one alone.
    if (race.Progress().step == activities::RaceStep::Waiting) race.Start([] {}, "icon");
  });
  If<GemDashManager>(event, [](auto& dash) { dash.StartRound(); });
  If<AbyssalGemQuestManager>(event, [](auto& quest) { quest.Transition2PlayingState(); });
  If<ChampionsClashActivityManager>(event, [](auto& clash) {
    int gift = 0;
    clash.JoinActivity(gift);
  });
  If<WeeklyContestActivityManager>(event, [](auto&) {  // its rivals rest, or luck would say who is first
    for (const auto& rival : WeeklyContestData::Instance().robotsRankData.List()) rival->maxLevel = 1;
  });
}

void BeFarAhead(ActivityManagerBase& event) {
  const int points = 10'000;
  If<TennisDuelManager>(event,
                        [&](auto&) { player::User::Instance().TennisDuel_CurreltLevelScore = points; });
  // The score is kept in the event's data and the count in the level's handler; both get the same
  // number. selfData must exist by now.
  If<PropellerChaseMgr>(event, [&](auto&) {
    PropellerChaseData::Instance().selfData->CurLevelScore = points;
    level::CollectBlockHandler::Instance().SetKiteCount(points);
  });
}

void PlayEvent(ActivityManagerBase& event, const std::function<void(double)>& sleep) {
  If<activities::MergeGame>(event, [](auto& game) {
    // Act makes one move at a time and ends the loop by returning false.
    MergePlayer player{game};
    while (player.Act()) {}
  });
  If<exploration::FogExplorationActivityManager>(
      event, [](auto&) { LandVisitor([](size_t) { return 0; }).Visit(); });
  If<DragonNestMgr>(event, PlayNest);
  If<KnockBallActivityManager>(event, PlayKnockBall);
  If<MissionEvent>(event, PlayMissions);
  If<GemDashManager>(event, PlayGemDash);
  If<cards::CollectCardsMgr>(event, FillAlbum);
  // Wrapped in a lambda because this one needs sleep as well as the event.
  If<ChampionsClashActivityManager>(event, [&](auto& clash) { PlayClash(clash, sleep); });
}

// Some have free gifts before the first one that is sold.
static std::vector<int> SoldNow(ActivityManagerBase& event) {
  std::vector<int> wares;
  If<shop::Offer>(event, [&](auto& offer) { wares = offer.ShopIds(); });
  // Has to follow the offer's branch: it strikes packs already bought from the list filled there.
  // With 7 and 8 on offer and 7 bought, 8 is left.
  If<TeamPackManager>(event, [&](auto&) { std::erase_if(wares, &TeamPackManager::GetTeamPackBuyState); });
  If<EverlastingTreasureManager>(event, [&](auto& train) {
    // The stage is read anew in each turn, as a claim may move the train on. A refused claim ends
    // the loop too, so it can't spin forever on one gift.
    while (train.GetUnClaimNum(train.Stage()) > 0 && train.OnDealPurchase(train.Stage(), 0)) {}
    if (const auto* wagon = train.Wagon(train.Stage())) wares = {wagon->ShopID};
  });
  If<NewChainGiftManager>(event, [&](auto& path) {
    const int next = NewChainGiftActivityData::Instance().current_rank;
    // Only the gift at the current rank counts. If it is free or missing, the list stays empty,
    // and nothing is claimed here.
    if (const auto* gift = path.GetTierConfigByRank(next); gift && gift->is_paid) wares = {gift->shop_id};
  });
  If<FourDayGiftManager>(event, [&](auto& parcels) {
    if (const auto ware = parcels.GetShopInfoForDay(1)) wares = {ware->ID};
  });
  If<activities::IMergePassActivity>(event, [&](auto&) {
    const auto& pass = activities::MergePassManager::Instance();
    if (pass.IsSold()) wares = {pass.GetStoreWaresInfo()->ID};
  });
  return wares;
}

int BuyFrom(ActivityManagerBase& event) {
  for (const int id : SoldNow(event)) {
    const shop::Ware ware = shop::ShopManager::Instance().LookUpById(id);
    // An id that the shop doesn't know, or that isn't sold now, is passed over: of 5 and 6, with 5
    // not sold, 6 is bought.
    if (!ware || !shop::IAPManager::Instance().IsSold(*ware)) continue;
    shop::IAPManager::Instance().BuyIAPItem(ware, shop::PurchaseFrom::ShowClick);
    // Returned as soon as the order is handed over, so the id says what was ordered, not that it
    // has arrived.
    return id;
  }
  return 0;
}

std::optional<int> PointsOf(ActivityManagerBase& event) {
  // Stays empty for an event without such a count, which differs from having 0 left.
  std::optional<int> points;
  If<activities::MergeGame>(event, [&](auto& game) { points = game.GetResourceItemNum(); });
  If<exploration::FogExplorationActivityManager>(event,
                                                 [&](auto& land) { points = land.GetCurEnergyCount(); });
  If<DragonNestMgr>(event, [&](auto&) { points = DragonNestData::Instance().CoinNum; });
  If<KnockBallActivityManager>(event, [&](auto& game) { points = game.BallCount(); });
  If<GemDashManager>(event, [&](auto& dash) { points = dash.CurrentBalance(); });
  If<cards::CollectCardsMgr>(
      event, [&](auto&) { points = cards::CollectCardsData::Instance().GetActiveCardNumber(); });
  // These two are told apart by name, and their counts are read from the player's own record.
  const std::string_view name = event.Def.ActivityName;
  if (name == "Streak") points = player::User::Instance().StreakRewardCurState;
  if (name == "Ultimate") points = player::User::Instance().CurrentUltimateLevel;
  return points;
}

}  // namespace tests
