/*
 * Runs a race in which the player and his rivals take gems from one pool, round after round, and
 * lets him exchange them in a store. StartRound brings in the rivals, CollectedInLevel takes gems
 * for a won level, SettleRoundToBalance moves a round's gems into the balance, and
 * OnSettlementConfirmed goes on to the next round. The state of a round isn't stored but worked
 * out from the rivals, the pool and the paid rounds. OnReady and Tick let the rivals catch up
 * before they look at the day and the result. When the run ends, OnSettle books what is open, and
 * leaving the store leads to a last prize or to End.
 */
#include "events/gemdash/GemDashManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/gemdash/GemDashWindows.h"
#include "level/statistics/UserDailyActiveEsManager.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/wares/ShopManager.h"

namespace events {

using config::GameTable::GemDashConfigTableAsset;
using config::GameTable::GemDashExchangeTableAsset;
using core::DateTime;
using core::CommonSourceAlias::GemDashStore;
using player::User;
using rewards::RewardManager;
using enum GemDashRoundState;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kLeastForStore = 100;  // at the end; with less there is nothing to be had

// A day of the event lasts from eight to eight.
DateTime StartOfDay() {
  constexpr int kEight = 8 * 3600;
  // Taking eight hours off before cutting to the date puts the early morning into the day before:
  // 07:30 on the 5th gives 08:00 on the 4th, and 09:00 on the 5th gives 08:00 on the 5th.
  return User::Instance().AppTime.Get().AddSeconds(-kEight).Date().AddSeconds(kEight);
}
bool WasToday(int64_t ticks) { return ticks >= StartOfDay().Ticks(); }

// "A1", "A2", "A3", "B1" ...: its shelf, and where it stands there.
std::string PlaceInStore(const GemDashExchangeTableData& item) {
  constexpr int kOnShelf = 3;
  // The row number comes from the item's address, so the item must be the table's own row and not
  // a copy. The fourth row has place 3 and becomes "B1".
  const int place = int(&item - GemDashExchangeTableAsset.Rows().data());
  return engine::Format("{}{}", char('A' + place / kOnShelf), place % kOnShelf + 1);
}

}  // namespace

GemDashManager::GemDashManager()
    : CollectingEvent({.ActivityID = 64,
                       .ActivityName = "GemDash",
                       .IconType = home::enIconType::enGemDash,
                       .HotfixGroups = {"hotfix_gemdash"},
                       .Page = PageOf<UICtrlGemDashMain>(GEM_DASH_MAIN),
                       .LastPagePop = GEM_DASH_STORE}) {}

// ---------------------------------------------------------------- its run

void GemDashManager::OnOpen() {
  GemDashData& data = Data();
  // The group and the start time must be set before ResetDay, which takes the pool from the
  // group's first round and counts the day from the start time.
  data.groupId = Poster_GemDash::Instance().GetGroupID();
  data.periodStartTime = User::Instance().AppTime.Ticks();
  ResetDay();
  // Gems that were bought between runs open the new balance. They are cleared right after, so that
  // the next run doesn't get them again.
  data.playerBalance = data.paidBetweenRuns;
  data.paidBetweenRuns = 0;
  data.eventLoop = Schedule().GetLoopNumByTime(User::Instance().AppTime);
  data.totalEarnedThisCycle = 0;
  data.hasOpenedStore = false;
  data.hasClosedStoreOnce = false;
  data.hasShownGiftPopupOnce = false;
  data.offerRedSeen = false;
  data.lastDailyStartPopTime = 0;
  data.purchasedItems.Clear();
  data.storeRedSeenItems.Clear();
  m_isLastStoreLeft = false;
}

void GemDashManager::OnReady() {
  // The rivals come first, since they may have emptied the pool while the player was away, and the
  // checks below depend on that.
  UpdateBotProgress();
  TryCheckDailyReset();
  TellResult();
  CollectingEvent::OnReady();
}

void GemDashManager::Tick() {
  if (!IsOpen() || IsSettling()) return;
  UpdateBotProgress();
  TryCheckDailyReset();
  TellResult();
  TellNewRounds();
}

// Until he has seen how a round ended, no other one begins. The others mostly end it while he is away.
void GemDashManager::TellResult() {
  // Once the round has moved on, the end of the next one may be told again.
  if (GetCurrentRoundState() != Completed) m_isResultTold = false;
  if (!IsRunning() || !IsResultKnown() || m_isResultTold || UICtrlGemDashMain::UICtrl()) return;
  ui::AutoPopConfig page = Def.Page.Create(GEM_DASH_ROUND_OVER);
  page.MayWait = false;
  page.Condition = [this] { return IsResultKnown(); };
  // OnPageShown sets m_isResultTold, after which this method returns early until another round is
  // over.
  page.OpenCallback = [this] { OnPageShown(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// Each day's first round: without a network no new ones are there.
bool GemDashManager::IsPageDue() {
  // The pool is 0 when the table has no round to offer. The last check makes it once a day, as
  // OnPageShown stores the time.
  return GetCurrentRoundState() == WaitingToStart && CurrentPoolTotal() > 0 &&
         WasToday(Data().lastDailyResetTime) && !WasToday(Data().lastDailyStartPopTime);
}

// Also to who has left the game open overnight.
void GemDashManager::TellNewRounds() {
  if (!IsRunning() || !IsPageDue()) return;
  // A page that is open already counts as shown; otherwise HasPop keeps the ticks from queueing it
  // twice.
  if (UICtrlGemDashMain::UICtrl()) return OnPageShown();
  if (!ui::AutoPopUIManager::Instance().HasPop(Def.Page.PopId)) OpenPage();
}

void GemDashManager::OnPageShown() {
  Data().lastDailyStartPopTime = User::Instance().AppTime.Ticks();
  m_isResultTold = IsResultKnown();
}

int GemDashManager::RedPointCount() { return IsResultKnown() || ShouldShowStoreRedPoint() ? kOnlyNew : 0; }

// The running round ends with what the player has; one that is over has paid all but what he won without a network.
// The store comes once more, and then boosters for the rest.
bool GemDashManager::OnSettle() {
  // Read before anything changes, because emptying the pool below would turn Playing into
  // Completed.
  const bool isPlaying = GetCurrentRoundState() == Playing;
  const int wonOffline = Data().unsettledTokens;
  Data().unsettledTokens = 0;
  AddRoundTokens(wonOffline);
  if (isPlaying) {
    Data().currentPoolRemaining = 0;
    // Say the round holds 30 gems and 10 more were won offline. A running round is credited here
    // with the whole 40; one that had ended has its 30 in the balance already and gets just the 10
    // below. A second call pays nothing more, since the offline gems are zeroed and the round no
    // longer counts as playing.
    SettleRoundToBalance();
  } else {
    Credit(wonOffline);
  }
  // When one of these pages is open, OnStoreSeen or OnOfferSeen goes on with the end as it is
  // left.
  if (UICtrlGemDashStore::UICtrl() || UICtrlGemDashOffer::UICtrl()) return false;  // he may still be paying
  if (CurrentBalance() < kLeastForStore) return true;
  QueueStore();
  return false;
}

std::optional<EventPrize> GemDashManager::DuePrize() {
  constexpr int kRainbow = 1, kFirecracker = 2, kRocket = 3;
  const int left = CurrentBalance();
  if (!IsSettling() || left < kLeastForStore || !m_isLastStoreLeft) return {};
  rewards::RewardList prizes;
  // 100 to 399 gems bring a rocket, 400 to 699 a firecracker, and 700 or more a rocket and a
  // rainbow.
  if (left >= 700) {
    prizes = {{kRocket, 1}, {kRainbow, 1}};
  } else {
    prizes = {{left >= 400 ? kFirecracker : kRocket, 1}};
  }
  return activities::PrizeOf<rewards::UICtrlCommonRewardNew>(
      {.popId = GEM_DASH_RESULT, .rewards = std::move(prizes), .fromWay = GemDashStore, .onGiven = [] {
         // The balance goes to 0 when the prize is given, and with that no further prize is due.
         Data().playerBalance = 0;
       }});
}

// ---------------------------------------------------------------- its rounds

const GemDashConfigTableData& GemDashManager::Round() const {
  // Stands in where the table has no row. Its pool of 0 keeps StartRound from starting anything.
  static const GemDashConfigTableData none;
  const auto* row = GemDashConfigTableAsset.GetByGroupAndRound(Data().groupId, Data().currentRound);
  return row ? *row : none;
}
int GemDashManager::FreeRoundCount() const {
  return GemDashConfigTableAsset.GetFreeRoundCount(Data().groupId);
}
int GemDashManager::GetCurrentRoundUnlockCost() const { return Round().UnlockCost; }
double GemDashManager::SecondsToFreeRounds() const {
  // 0 means that there is nothing to wait for: the round can be played now, the run is over, or it
  // ends before new rounds come. At 20:00 it is 12 hours, 43200 seconds, but 0 if the run has just
  // 10 hours left.
  if (IsCurrentRoundUnlocked() || RemainTime() <= 0) return 0;
  const double seconds = (StartOfDay().AddDays(1) - User::Instance().AppTime).TotalSeconds();
  return seconds > RemainTime() ? 0 : seconds;
}
int GemDashManager::GetTokensPerLevel() const { return Round().TokensPerLevel; }
int GemDashManager::CurrentPoolTotal() const { return Round().PoolTokens; }
bool GemDashManager::IsCurrentRoundUnlocked() const {
  return CurrentRound() <= FreeRoundCount() || Data().paidRounds.Contains(CurrentRound());
}

// Without a network the others stand still, and may still take gems from the player.
bool GemDashManager::IsResultKnown() const { return GetCurrentRoundState() == Completed && IsOnline(); }

GemDashRoundState GemDashManager::GetCurrentRoundState() const {
  // Rivals in the list are what marks a round as started. Clearing them is therefore enough to
  // bring it back to WaitingToStart, whatever the pool holds.
  if (!IsCurrentRoundUnlocked() || Data().bots.Count() == 0) return WaitingToStart;
  return IsPoolDepleted() ? Completed : Playing;
}

bool GemDashManager::StartRound() {
  if (!IsOpen() || IsSettling() || GetCurrentRoundState() != WaitingToStart || Round().PoolTokens < 1)
    return false;
  // Rivals come before the payment, so a round that can't get them costs nothing. If the payment
  // fails, ResetRoundState takes them out again.
  if (!InitializeBotsForRound()) return false;
  if (!IsCurrentRoundUnlocked()) {
    if (!User::Instance().SpendGems(GetCurrentRoundUnlockCost(), "gem_dash_unlock_round"))
      return ResetRoundState(), false;
    Data().paidRounds.Add(CurrentRound());
  }
  // A pool that still holds gems is left as it is; an empty one would make the round Completed at
  // once.
  if (IsPoolDepleted()) Data().currentPoolRemaining = Round().PoolTokens;
  // The entry of 0 also puts a round without any win into the daily report.
  Data().roundEarnedTokens.Set(CurrentRound(), 0);
  Report("GemDash_Start_Click");
  core::EventDispatcher::Notify(event::OnRefreshGemDashIcon);
  return true;
}

void GemDashManager::OnSettlementConfirmed() {
  if (!IsResultKnown()) return;
  const int round = CurrentRound();
  // This must come first: TryCheckDailyReset does nothing unless the round is waiting to start. If
  // the day has changed, play goes on with round 1 instead of the next one.
  ResetRoundState();
  if (!WasToday(Data().lastDailyResetTime)) return TryCheckDailyReset();
  Data().currentRound = round + 1;
  // Round() follows currentRound, so the number has to be raised before the pool is read.
  Data().currentPoolRemaining = Round().PoolTokens;
  core::EventDispatcher::Notify(event::OnRefreshGemDashIcon);
  // With three free rounds the store comes after round 1, unless it was opened before in this run,
  // and after round 3.
  const bool isStoreDue = (round == 1 && !Data().hasOpenedStore) || round == FreeRoundCount();
  if (!isStoreDue) return;
  if (auto* page = UICtrlGemDashMain::UICtrl()) return page->OpenStore("popup");
  QueueStore();
}

void GemDashManager::ResetRoundState() {
  // The round number, the pool and the gems earned by round are left to the caller. Rounds count
  // from 1, so a settledRound of 0 fits none of them.
  GemDashData& data = Data();
  data.bots.Clear();
  data.unsettledTokens = 0;
  data.pendingSyncTokens = 0;
  data.settledRound = 0;
  data.isRoundAccelerated = false;
  data.isRoundSlowedDown = false;
  data.slowdownFactor = 0;
}

void GemDashManager::ResetDay() {
  GemDashData& data = Data();
  const DateTime now = User::Instance().AppTime;
  ResetRoundState();
  // Set before the pool, which is read from this round's row.
  data.currentRound = 1;
  data.currentPoolRemaining = Round().PoolTokens;
  data.paidRounds.Clear();
  data.minCompleteTime = 0;
  data.roundEarnedTokens.Clear();
  data.lastDailyResetTime = now.Ticks();
  // Counts calendar dates from 1: a run begun on the 5th is in its third day on the 7th.
  data.personalEventLoop =
      int((now.Date() - DateTime::FromTicks(data.periodStartTime).Date()).TotalDays()) + 1;
}

// A round that runs is played to its end first.
void GemDashManager::TryCheckDailyReset() {
  if (!IsOnline() || GetCurrentRoundState() != WaitingToStart || WasToday(Data().lastDailyResetTime)) return;
  std::string scores;
  // Rounds with 30 and 50 gems give "30|50|". This has to be read and reported before ResetDay
  // clears it.
  for (const auto& [round, tokens] : Data().roundEarnedTokens.Dict()) scores += std::to_string(tokens) + "|";
  Report("GemDash_Daily_Finish", {{"player_state_score", scores.empty() ? "0|" : scores}});
  ResetDay();
  core::EventDispatcher::Notify(event::OnRefreshGemDashIcon);
}

// ---------------------------------------------------------------- won levels

int GemDashManager::EarnedInRound() const {
  return Data().roundEarnedTokens.ContainsKey(CurrentRound()) ? Data().roundEarnedTokens.Get(CurrentRound())
                                                              : 0;
}
// Gems won offline show at once, though they aren't booked to the round yet.
int GemDashManager::GetCurrentRoundDisplayEarned() const { return EarnedInRound() + Data().unsettledTokens; }

// Who is nearly there takes his gems before the others are looked after.
int GemDashManager::CollectedInLevel() {
  if (IsSettling() || GetCurrentRoundState() != Playing) return 0;
  int earned = 0;
  // The order decides who gets the last gems, because the player and the rivals draw on the same
  // pool.
  if (NeedPlayerProtection()) {
    earned = EarnPlayerTokens();
    UpdateBotProgress();
  } else {
    UpdateBotProgress();
    earned = EarnPlayerTokens();
  }
  RecordCompleteTimeAndCheckAcceleration();
  // Settling is looked at after both sides have taken their gems, and just when the player got
  // some.
  if (earned > 0) CheckRoundCompletion();
  core::EventDispatcher::Notify(event::OnRefreshGemDashIcon);
  return earned;
}

// Never a part of a helping; the others take what is left.
int GemDashManager::EarnPlayerTokens() {
  const int tokens = GetTokensPerLevel();
  // With 8 gems left and 10 to a level, the player gets none and the 8 stay in the pool.
  if (tokens < 1 || Data().currentPoolRemaining < tokens) return 0;
  Data().currentPoolRemaining -= tokens;
  if (IsOnline()) {
    AddRoundTokens(tokens);
  } else {
    // The pool shrinks offline too, but the gems are kept apart from those booked to the round.
    Data().unsettledTokens += tokens;
  }
  return tokens;
}

void GemDashManager::AddRoundTokens(int amount) {
  // OnSettle may come with 0, which needs no entry.
  if (amount < 1) return;
  Data().roundEarnedTokens.Set(CurrentRound(), EarnedInRound() + amount);
  Data().pendingSyncTokens += amount;
}

// Once: with the gem that was the last.
void GemDashManager::CheckRoundCompletion() {
  // Comparing with settledRound keeps the same round from being credited twice.
  if (GetCurrentRoundState() == Completed && Data().settledRound != CurrentRound()) SettleRoundToBalance();
}

void GemDashManager::SettleRoundToBalance() {
  // Marked before the check for gems, so a round that brought nothing counts as settled too.
  Data().settledRound = CurrentRound();
  if (EarnedInRound() < 1) return;
  // Credited before the report, whose balance and total are then those after the round.
  Credit(EarnedInRound());
  std::string rivals;
  float fastest = 0;
  for (const auto& bot : Data().bots.List()) {
    const float seconds = bot->passInterval;
    rivals += "|" + std::to_string(bot->currentProgress);
    // 0 stands for none found yet, and rivals without an interval are passed over: 90, 0 and 75
    // give 75.
    if (seconds > 0 && (fastest == 0 || seconds < fastest)) fastest = seconds;
  }
  Report("GemDash_Round_Finished", {{"robot_tools", rivals.empty() ? "|" : rivals},
                                    {"base_time", engine::Format("{:.2f}", fastest)},
                                    {"token_amount", std::to_string(EarnedInRound())}});
}

void GemDashManager::Credit(int tokens) {
  // The balance goes down when gems are exchanged; the total of the run doesn't.
  Data().playerBalance += tokens;
  Data().totalEarnedThisCycle += tokens;
}

std::vector<GemDashLane> GemDashManager::Lanes() const {
  // The player has the first lane, and the rivals follow in their stored order.
  std::vector<GemDashLane> lanes{{.who = activities::LooksOfPlayer(),
                                  .isSelf = true,
                                  .tokens = GetCurrentRoundDisplayEarned(),
                                  .pending = Data().pendingSyncTokens}};
  for (const auto& bot : Data().bots.List())
    lanes.push_back({.who = activities::RacerFace::Of(*bot->basicInfo).Looks(),
                     .tokens = bot->currentProgress,
                     .pending = bot->pendingSyncProgress});
  return lanes;
}

void GemDashManager::ClearAllPendingSync() {
  Data().pendingSyncTokens = 0;
  for (const auto& bot : Data().bots.List()) bot->pendingSyncProgress = 0;
}

// ---------------------------------------------------------------- its store

int GemDashManager::GetExchangeCount(int itemId) const {
  // The list holds the ID as text once for each exchange, so an item taken twice is found twice.
  // With a MaxCount of 2 it can't be had again.
  const std::string id = std::to_string(itemId);
  return int(
      std::ranges::count_if(Data().purchasedItems.List(), [&](const auto& each) { return each == id; }));
}
bool GemDashManager::CanExchange(const GemDashExchangeTableData& item) const {
  return CurrentBalance() >= item.GemCost && GetExchangeCount(item.Id) < item.MaxCount;
}

rewards::RewardList GemDashManager::TryExchange(int itemId) {
  const auto* item = GemDashExchangeTableAsset.Lookup(itemId);
  // Checked before any gem is taken: an unknown item, too few gems, a reached limit or an empty
  // bundle costs nothing.
  if (!item || !CanExchange(*item) || RewardManager::Instance().GetRewardBundle(item->RewardId).empty())
    return {};
  Data().playerBalance -= item->GemCost;
  Data().purchasedItems.Add(std::to_string(itemId));
  // Sent after the payment, so the balance in it is what remains.
  Report("GemDash_Store_Purchase", {{"group_number", PlaceInStore(*item)}});
  return RewardManager::Instance().SendReward(item->RewardId, GemDashStore, {.delay = true});
}

bool GemDashManager::ShouldShowStoreRedPoint() const {
  return std::ranges::any_of(GemDashExchangeTableAsset.Rows(), [this](const GemDashExchangeTableData& item) {
    // Seeing the store clears the point until another item comes within reach.
    return CanExchange(item) && !Data().storeRedSeenItems.Contains(item.Id);
  });
}
void GemDashManager::OnStoreSeen() {
  Data().hasOpenedStore = true;
  for (const GemDashExchangeTableData& item : GemDashExchangeTableAsset.Rows()) {
    if (CanExchange(item) && !Data().storeRedSeenItems.Contains(item.Id))
      Data().storeRedSeenItems.Add(item.Id);
  }
  if (!IsSettling()) return;
  // DuePrize gives nothing until this is set, so it must come before the prize is offered. Without
  // a prize the run ends here.
  m_isLastStoreLeft = true;
  if (!OfferPrize()) End();
}

std::vector<const GemDashExchangeTableData*> GemDashManager::GetTopExchangeableItems(int maxCount) const {
  std::vector<const GemDashExchangeTableData*> items;
  for (const GemDashExchangeTableData& item : GemDashExchangeTableAsset.Rows()) {
    if (CanExchange(item)) items.push_back(&item);
  }
  std::ranges::sort(items, {}, &GemDashExchangeTableData::Id);
  // The lowest IDs stay: with five items in reach and a maxCount of 3, the first three. The
  // smaller of both sizes keeps resize from adding null pointers.
  items.resize(std::min(items.size(), size_t(maxCount)));
  return items;
}

// The end has waited for it, unless the store below is left next.
void GemDashManager::OnOfferSeen() {
  Data().offerRedSeen = true;
  // With the store still open below, leaving that one leads to OnStoreSeen, which brings the end.
  if (!IsSettling() || UICtrlGemDashStore::UICtrl()) return;
  // Gems bought on the offer may have lifted the balance to 100, and then the store is worth
  // another visit before the end.
  CurrentBalance() < kLeastForStore ? End() : QueueStore(false);
}

bool GemDashManager::TakeOfferAfter() {
  if (IsSettling() || ShopIds().empty() || Data().hasShownGiftPopupOnce) return false;
  // Set as soon as the offer is granted, so a second call in the same run gets false. OnOpen
  // clears it.
  Data().hasShownGiftPopupOnce = true;
  return true;
}

void GemDashManager::QueueStore(bool mayWait) {
  auto store = ui::AutoPopUIManager::CreateConfig<UICtrlGemDashStore>(GEM_DASH_STORE);
  // This can switch waiting off but not on, so a store that mustn't wait by its own settings stays
  // so.
  store.MayWait &= mayWait;
  store.Condition = [this] { return IsOpen(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(store));
}

// ---------------------------------------------------------------- gems for money

std::vector<int> GemDashManager::ShopIds() const {
  std::vector<shop::Ware> packs =
      shop::ShopManager::Instance().LookUpByType(shop::EnStoreWaresType::GemDashPack);
  // OnBought reads a pack's level from its place in this order, the cheapest first.
  std::ranges::sort(packs, {}, [](const shop::Ware& ware) { return ware->DollarPrice; });
  std::vector<int> ids;
  for (const shop::Ware& ware : packs) ids.push_back(ware->ID);
  return ids;
}

// What comes too late for its run can be spent in the next one.
void GemDashManager::OnBought(const shop::Purchase& purchase) {
  // While the run is being settled, a purchase in time still goes into its balance. A late one is
  // put aside, and OnOpen adds it to the next run.
  const bool isOfRun = State() == activities::ActivityState::ON || (IsSettling() && !purchase.isLate);
  for (const rewards::RewardData& item : purchase.contents) {
    if (item.rewardId != boosters::BoostProductId::GemDashGem) continue;
    if (isOfRun) {
      Credit(item.rewardNum);
    } else {
      Data().paidBetweenRuns += item.rewardNum;
    }
  }
  constexpr const char* kLevels[] = {"Low", "Mid", "High"};
  const std::vector<int> packs = ShopIds();  // by their price
  // The second cheapest pack has place 1 and is "Mid". A place past the third, also that of a pack
  // which isn't in a list of three, is held at "High".
  const size_t level = size_t(std::ranges::find(packs, purchase.ware->ID) - packs.begin());
  const auto* page = UICtrlGemDashOffer::UICtrl();
  Report("GemDash_SKU_Purchase", {{"page_from", page ? page->PageFrom() : "store"},
                                  {"pack_level", kLevels[std::min(level, std::size(kLevels) - 1)]}});
}

void GemDashManager::Report(const char* event,
                            std::vector<std::pair<std::string, std::string>> values) const {
  // These values are read at the moment of the call, so a caller has to choose whether it reports
  // before or after it changes them.
  const auto add = [&](const char* name, int value) { values.emplace_back(name, std::to_string(value)); };
  add("event_loop", Data().eventLoop);
  add("personal_event_loop", Data().personalEventLoop);
  add("event_round", CurrentRound());
  add("event_number", CurrentBalance());
  add("send_number", Data().totalEarnedThisCycle);
  analytics::Report(event, values);
}

}  // namespace events
