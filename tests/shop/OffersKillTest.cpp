// Six weeks with all offers at once: a player wins, loses, buys and claims at random, is killed, stays away for days,
// and pays late, twice, or as the time runs out. In the end each thing that a page had promised is there, once.
//
// MATCH3_PLAYERS=40 lets so many play.
#include <filesystem>
#include <random>
#include <ranges>
#include <set>
#include <thread>

#include "activities/TimeActivityControllerManager.h"
#include "core/GameServices.h"
#include "core/utils/Random.h"
#include "db/Prefs.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "events/addfive/AddFiveGiftBagNewManager.h"
#include "events/bubblegift/BubbleGiftMgr.h"
#include "events/chaingift/NewChainGiftManager.h"
#include "events/coinbonanza/CoinBonanzaActivityManager.h"
#include "events/doublegiftbags/DoubleGiftBagsManager.h"
#include "events/fourdaygift/FourDayGiftManager.h"
#include "events/hardlevelgift/HardLevelGiftManager.h"
#include "events/oneplusn/OnePlusNGiftManger.h"
#include "events/savingpot/SavingPotActivityManager.h"
#include "events/starterpacks/StarterPacks.h"
#include "events/weekpackage/WeekPackageManager.h"
#include "events/welcomeback/RewardBackManager.h"
#include "level/LevelManager.h"
#include "player/Visit.h"
#include "rewards/BackpackManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindow.h"
#include "shop/purchase/IAPManager.h"
#include "shop/wares/ShopManager.h"
#include "storage/StorageManager.h"
#include "support/Content.h"
#include "support/KilledProcess.h"
#include "support/ProbeState.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;
using core::Utils::RandomRange;
using player::User;
using rewards::RewardList;
using rewards::RewardManager;
using shop::EnStoreWaresType;
using shop::TrialOrderState;

constexpr int kFirstCoins = 2000, kDay = 86400, kDaysOfPlay = 42, kDaysToSettle = 21;
const DateTime kBegin(2026, 3, 2, 8, 0, 0, core::DateTimeKind::Utc);  // a Monday

int Hammers() {
  return rewards::BackpackManager::Instance().GetBackpackItemCount(rewards::BoostProductId::HammerMallet);
}

struct Goods {
  int coins = 0, hammers = 0;
  void Add(const RewardList& list) {
    for (const rewards::RewardData& reward : rewards::RewardCheckManager::CheckReward(list)) {
      if (reward.rewardId == rewards::BoostProductId::Coin) coins += reward.rewardNum;
      if (reward.rewardId == rewards::BoostProductId::HammerMallet) hammers += reward.rewardNum;
    }
  }
  void AddBundle(int id) {
    if (id > 0) Add(RewardManager::Instance().GetRewardBundle(id));
  }
};

// ---------------------------------------------------------------- what was promised

// It is kept in the same moment as the game's own data.
struct Ledger : storage::StorageModule<Ledger> {
  static constexpr auto ModuleKey = "OffersKillTestLedger";
  storage::StorageField<int> seconds{this, "seconds", 1};  // since the beginning
  storage::StorageField<int> coins{this, "coins", 2};      // besides what is in the store's book
  storage::StorageField<int> hammers{this, "hammers", 3};
  storage::StorageDictionary<int, int> taps{this, "taps", 4};  // of wares that don't always hold the same
  storage::StorageList<int> coinsOfOrders{this, "coinsOfOrders", 5};
  storage::StorageList<int> hammersOfOrders{this, "hammersOfOrders", 6};
  storage::StorageList<int> daysOfOrders{this, "daysOfOrders", 7};  // of parcels: run × 10 + day
  storage::StorageField<int> pathRun{this, "pathRun", 8};
  storage::StorageField<int> giftOfPath{this, "giftOfPath", 9};
  storage::StorageField<int> ladderRun{this, "ladderRun", 10};
  // Coins of a ladder that is bought.
  storage::StorageField<int> ladderNotReached{this, "ladderNotReached", 11};
  storage::StorageField<int> coinsOfPathsEnd{this, "coinsOfPathsEnd", 12};  // due if it ended now
  storage::StorageField<int> hammersOfPathsEnd{this, "hammersOfPathsEnd", 13};
  storage::StorageField<int> giftsOfReturn{this, "giftsOfReturn", 14};

  void Owe(const Goods& goods) { coins += goods.coins, hammers += goods.hammers; }
};
Ledger& Book() { return Ledger::Instance(); }

shop::Ware WareOf(const std::string& sku) {
  for (const shop::ShopTableData& row : config::GameTable::ShopTableAsset.Rows()) {
    const auto* product = config::GameTable::SalesSKUTableAsset.Lookup(row.SKUIndex);
    if (product && product->SKU == sku) return shop::ShopManager::Instance().LookUpById(row.ID);
  }
  return nullptr;
}

template <class Rows, class Field>
auto RowOf(const Rows& rows, Field field, int value) {
  return std::ranges::find(rows, value, field);
}

// With all that comes with it for nothing.
Goods PromiseOf(const shop::StoreWaresInfo& ware) {
  using namespace config::GameTable;
  Goods goods;
  switch (ware.Type) {
    case EnStoreWaresType::SavingPotGiftBag:
      goods.coins = Book().taps.Get(ware.ID);
      return goods;
    case EnStoreWaresType::NewChainGift:
      goods.AddBundle(
          RowOf(NewChainGiftTierTableAsset.Rows(), &NewChainGiftTierTableData::shop_id, ware.ID)->reward_id);
      return goods;
    case EnStoreWaresType::FourDayGift:
      for (int slot = 1; slot <= FourDayGiftManager::kSlots; ++slot)
        goods.Add(RewardManager::Instance().GetRewardBundle(ware.ContentIndex, slot));
      return goods;
    case EnStoreWaresType::CoinBonanza:
      for (int coins : RowOf(CoinBonanzaTableAsset.Rows(), &CoinBonanzaTableData::ShopID, ware.ID)->CoinNums)
        goods.coins += coins;
      return goods;
    case EnStoreWaresType::BubbleGift:
      goods.AddBundle(
          RowOf(BubbleGiftRewardTableAsset.Rows(), &BubbleGiftRewardTableData::shopID, ware.ID)->FreeReward);
      break;
    case EnStoreWaresType::OnePlusN: {
      const auto row = RowOf(OnePlusNGiftTableAsset.Rows(), &OnePlusNGiftTableData::ShopId, ware.ID);
      for (int free : {row->freeRewardId1, row->freeRewardId2, row->freeRewardId3}) goods.AddBundle(free);
      break;
    }
    default:
      break;
  }
  goods.Add(ware.Contents);
  return goods;
}

// Each gift that the player has passed. One path may end, pay who has bought of it, and the next one begin at once.
void ObservePath() {
  Ledger& book = Book();
  const auto& path = NewChainGiftActivityData::Instance();
  const NewChainGiftManager& event = NewChainGiftManager::Instance();
  const auto freeGift = [&](int rank) {
    const auto* gift = event.GetTierConfigByRank(rank);
    Goods goods;
    if (!gift->is_paid) goods.AddBundle(gift->reward_id);
    return goods;
  };
  if (book.pathRun != path.event_loop) {
    book.Owe({book.coinsOfPathsEnd, book.hammersOfPathsEnd});
    book.pathRun = path.event_loop.Get(), book.giftOfPath = 1;
  }
  for (; book.giftOfPath < path.current_rank; ++book.giftOfPath) book.Owe(freeGift(book.giftOfPath));
  Goods end;  // who pays when all is over has it at once, as gifts that he has passed
  const bool isDue = path.has_paid_this_cycle && event.State() != ActivityState::OFF;
  for (int i = isDue ? event.GetClaimableRewardCount() : 0; i > 0; --i) {
    const Goods gift = freeGift(path.current_rank + i - 1);
    end.coins += gift.coins, end.hammers += gift.hammers;
  }
  if (book.coinsOfPathsEnd != end.coins) book.coinsOfPathsEnd = end.coins;
  if (book.hammersOfPathsEnd != end.hammers) book.hammersOfPathsEnd = end.hammers;
}

// Those of the welcome-back page that he has taken, or had as he left it on its last day.
void ObserveReturn() {
  Ledger& book = Book();
  const auto& taken = BackGiftData::Instance().ClaimRewardDayList;
  if (book.giftsOfReturn > taken.Count()) book.giftsOfReturn = 0;  // another absence
  for (; book.giftsOfReturn < taken.Count(); ++book.giftsOfReturn) {
    Goods gift;
    gift.AddBundle(BackGiftData::Instance().RewardList[taken[book.giftsOfReturn] - 1]);
    book.Owe(gift);
  }
}

// What has happened since.
void Observe(const shop::TrialStore& store) {
  Ledger& book = Book();
  while (book.coinsOfOrders.Count() < int(store.Book().size())) {
    const shop::Ware ware = WareOf(store.Book()[size_t(book.coinsOfOrders.Count())].Sku);
    const Goods promise = PromiseOf(*ware);
    book.coinsOfOrders.Add(promise.coins);
    book.hammersOfOrders.Add(promise.hammers);
    book.daysOfOrders.Add(ware->Type == EnStoreWaresType::FourDayGift ? book.taps.Get(ware->ID) : 0);
  }
  ObservePath();
  ObserveReturn();
  const User& user = User::Instance();
  if (book.ladderRun != user.CoinBonanzaLoopNum) {
    book.coins -= book.ladderNotReached;
    book.ladderRun = user.CoinBonanzaLoopNum.Get();
  }
  int notReached = 0;
  const CoinBonanzaActivityManager& ladder = CoinBonanzaActivityManager::Instance();
  for (const CoinBonanzaItemData& rung : ladder.GetItemListData()) {
    if (user.IsPurchaseCoinBonanza && !ladder.IsReached(rung)) notReached += rung.coinNum;
  }
  if (book.ladderNotReached != notReached) book.ladderNotReached = notReached;
}

Goods Missing(const shop::TrialStore& store) {
  const Ledger& book = Book();
  Goods missing{kFirstCoins + book.coins - book.ladderNotReached - User::Instance().Gems,
                book.hammers - Hammers()};
  std::map<int, std::set<int>> parcels;
  for (int i = 0; i < book.coinsOfOrders.Count(); ++i) {
    const TrialOrderState state = store.Book()[size_t(i)].State;
    if (state == TrialOrderState::Refunded || state == TrialOrderState::Deferred) continue;
    missing.coins += book.coinsOfOrders[i];
    missing.hammers += book.hammersOfOrders[i];
    if (const int day = book.daysOfOrders[i]) parcels[day / 10].insert(day % 10);
  }
  for (const auto& [run, days] : parcels) {
    if (days.size() == FourDayGiftManager::MaxDayCount)
      missing.AddBundle(FourDayGiftManager::GRAND_PRIZE_REWARD_ID);
  }
  return missing;
}

// ---------------------------------------------------------------- the player

std::string RandomScript() {
  constexpr const char* kWords[] = {"paid",      "paid",       "paid",   "twice",    "slow 2",     "declined",
                                    "cancelled", "deferred 2", "silent", "refunded", "deferred 8", "offline"};
  std::string script = "paid";
  for (int i = 0; i < 100; ++i) script += std::string(", ") + kWords[RandomRange(0, int(std::size(kWords)))];
  return script;
}

class RandomPlayer : core::WithoutGame {
 public:
  explicit RandomPlayer(tests::Purchases& purchases) : m_purchases(purchases) {
    core::GameServices::SetCurrent(this);
    Pass(0);
  }

  // At home, in levels, and away.
  void Play() {
    for (int deeds = RandomRange(2, 8); deeds > 0; --deeds) {
      const int what = RandomRange(0, 10);
      what < 4 ? PlayLevels() : what < 7 ? Buy() : Claim();
      Observe(m_purchases.store());  // before time passes, and an offer ends
      if (RandomRange(0, 4) == 0) Pass(RandomRange(60, 4 * 3600));
      Steps(RandomRange(0, 30));
    }
    User::Instance().DateOfExitTime = DateTime::Now();
    constexpr int kHour = 3600;
    Pass(RandomRange(0, 15) == 0 ? RandomRange(3 * kDay, 9 * kDay) : RandomRange(kHour, 14 * kHour));
    ComeHome();
  }

  void PassDay() { Pass(kDay), ComeHome(); }

  void ComeHome() {
    shop::IAPManager::Instance().OnWaitTimedOut();  // for an answer that hasn't come
    tests::TimedEvents::GoTo(ENState::enMain);
    TimeActivityControllerManager::Instance().RestartTick();
    Call([] { player::Visit::Instance().OnLogin(); });
    Call([] { OnePlusNGiftManger::Instance().CheckGetReward(); });
    Call([] { FourDayGiftManager::Instance().TryShowPopup(); });
    Seconds(3);
    CloseWindows();
  }

 private:
  bool IsNetworkState() override { return true; }
  DateTime AppTime() override { return User::Instance().AppTime; }

  void Call(const std::function<void()>& what) { what(), Observe(m_purchases.store()); }

  void Steps(int count) {
    for (; count > 0; --count) {
      TimeActivityControllerManager::Instance().OnFixedUpdate();
      User::Instance().OnFixedUpdate();
      Observe(m_purchases.store());
      storage::StorageManager::Instance().Update();
      db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
      engine::Loop::RunSteps(1);
      Observe(m_purchases.store());
    }
  }
  void Seconds(float seconds) { Steps(int(seconds / engine::Time::StepLength()) + 1); }

  void Pass(int seconds) {
    Book().seconds += seconds;
    m_clock.emplace(kBegin.AddSeconds(Book().seconds));
    User::Instance().FixAppTime(DateTime::UtcNow());
    User::Instance().AppTimeIsValid = true;
  }

  void PlayLevels() {
    tests::TimedEvents::GoTo(ENState::enGamePlay);
    TimeActivityControllerManager::Instance().PauseTick();
    for (int levels = RandomRange(1, 6); levels > 0; --levels) {
      const LevelEnd end = RandomRange(0, 4) == 0 ? LevelEnd::Failed : LevelEnd::Won;
      level::LevelManager::Instance().CollectCoin += RandomRange(10, 60);
      for (IActivity* offer :
           std::initializer_list<IActivity*>{&WeekPackageManager::Instance(), &BubbleGiftMgr::Instance(),
                                             &OnePlusNGiftManger::Instance()}) {
        offer->OnLevelBegins();
        offer->OnLevelEnds(end);
      }
      if (end != LevelEnd::Won) continue;
      for (home::ICollectIconManager* offer : std::initializer_list<home::ICollectIconManager*>{
               &SavingPotActivityManager::Instance(), &NewChainGiftManager::Instance(),
               &CoinBonanzaActivityManager::Instance()}) {
        offer->SyncRealData();
        offer->SyncTempData();
      }
      Observe(m_purchases.store());  // a rung may be reached just before its ladder ends
      ++User::Instance().MaxLevel;
      Pass(RandomRange(60, 600));
      Steps(RandomRange(0, 10));
    }
    tests::TimedEvents::GoTo(ENState::enMain);
    TimeActivityControllerManager::Instance().RestartTick();
  }

  void Buy() {
    auto& pot = SavingPotActivityManager::Instance();
    auto& path = NewChainGiftManager::Instance();
    auto& parcels = FourDayGiftManager::Instance();
    const int what = RandomRange(0, 6);
    if (what == 0 && pot.SavingPotGiftBagInfo()) {
      const shop::Ware ware = pot.SavingPotGiftBagInfo();
      Book().taps.Set(ware->ID, pot.ContentsOf(*ware).front().rewardNum);
      return pot.Buy();
    }
    if (what == 1) return void(path.IsOpen() && path.TryPurchaseRank(path.GetCurrentRank()));
    const int day = RandomRange(1, FourDayGiftManager::MaxDayCount + 1);
    if (what < 4 && parcels.IsOpen() && parcels.CanPurchaseDay(day)) {
      Book().taps.Set(parcels.GetShopInfoForDay(day)->ID, std::atoi(parcels.Run().c_str()) * 10 + day);
      return void(parcels.TryPurchase(day, shop::PurchaseFrom::IconClick));
    }
    std::vector<const shop::Offer*> offers;
    const auto add = [&](const shop::Offer& offer, bool isOffered) {
      if (isOffered) offers.push_back(&offer);
    };
    add(DoubleGiftBagsManager::Instance(), DoubleGiftBagsManager::Instance().IsOpen());
    add(WeekPackageManager::Instance(), WeekPackageManager::Instance().IsOpen());
    add(CoinBonanzaActivityManager::Instance(), CoinBonanzaActivityManager::Instance().IsOpen());
    add(BubbleGiftMgr::Instance(), BubbleGiftMgr::Instance().IsShowIcon());
    add(OnePlusNGiftManger::Instance(), OnePlusNGiftManger::Instance().Row());
    add(StarterPack::Offered(), StarterPack::Offered().CheckIconActive());
    add(NewFriendGiftBagManager::Instance(), NewFriendGiftBagManager::Instance().CheckIconActive());
    add(HardLevelGiftManager::Instance(), HardLevelGiftManager::IsOpen());
    if (AddFiveGiftBagNewManager::Instance().IsOpen() && RandomRange(0, 6) == 0) {
      AddFiveGiftBagNewManager::CheckAddFiveActivityRank();
      return tests::Purchases::Buy(AddFiveGiftBagNewManager::ShopId());
    }
    if (offers.empty()) return;
    const shop::Offer& offer = *offers[size_t(RandomRange(0, int(offers.size())))];
    const std::vector<int> wares = offer.ShopIds();
    if (!wares.empty()) tests::Purchases::Buy(wares[size_t(RandomRange(0, int(wares.size())))]);
  }

  void Claim() {
    auto& path = NewChainGiftManager::Instance();
    while (RandomRange(0, 4) > 0 && path.IsOpen() && !path.TryClaimRank(path.GetCurrentRank()).empty())
      Observe(m_purchases.store());
    auto& ladder = CoinBonanzaActivityManager::Instance();
    for (const CoinBonanzaItemData& rung : ladder.GetItemListData()) {
      if (RandomRange(0, 3) == 0 && ladder.IsOpen()) ladder.Claim(rung);
    }
    OnePlusNGiftManger::Instance().TryClaimReward(RandomRange(1, 4));
    RewardBackManager::Instance().Claim(RandomRange(1, 8));
    const int coins = RandomRange(0, 5) == 0 ? User::Instance().Gems / 2 : 0;
    if (coins > 0 && User::Instance().SpendGems(coins, "test")) Book().coins -= coins;
    if (RandomRange(0, 2) == 0) tests::Purchases::Land();
  }

  // However they came: the player can get rid of them.
  void CloseWindows() {
    const auto& windows = ui::GUIManager::Instance().UIList();
    constexpr int kMostTries = 200;  // one that waits for the store goes by itself, after a minute and a half
    const auto isOpen = [](const auto& window) { return window->IsActive(); };
    for (int tries = 0; std::ranges::any_of(windows, isOpen) && tries < kMostTries; ++tries) {
      const auto top = std::ranges::find_if(std::views::reverse(windows), &ui::IUICtrlBase::IsActive);
      const bool isGift = top != windows.rend() && dynamic_cast<rewards::RewardWindow*>(&**top);
      const bool isAsked = tests::Windows::IsShown("No_Btn");  // whether he leaves something behind
      const char* button = isGift ? "NormalBtn" : isAsked ? "No_Btn" : "GiveUpBtn";
      if (tests::Windows::IsShown(button)) {
        tests::Windows::Click(button);
      } else {
        tests::Windows::PressBack();
      }
      Seconds(0.7f);
    }
    for (const auto& window : windows) {
      if (isOpen(window)) tests::KilledProcess::Log("can't be closed: " + window->ClassName());
    }
  }

  tests::Purchases& m_purchases;
  std::optional<core::StoppedClock> m_clock;
};

struct Screen : tests::Windows {
  void TestBody() override {}
};

TEST(OffersKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  const Screen screen;
  const tests::Topics topics(tests::ReadContent("settings/RemoteTopics/offers.json"));
  tests::LoadRewardTables();
  tests::LoadTables({"AutoPopTable", "TimeActivityControllerTable", "TimeActivityOpenConfigTable",
                     "StartAtZoneForPeriodActivityTable", "GiftBagUnlockTable", "SavingPotRankTable",
                     "DoubleGiftBagsTable", "WeekPackageConfigTable", "CoinBonanzaTable",
                     "BubbleGiftRewardTable", "OnePlusNGiftTable", "HardLevelGiftTable",
                     "AddFiveGiftBagTable", "NewChainGiftConfigTable", "NewChainGiftTierTable",
                     "FourDayGiftConfigTable", "RewardBackTable"});
  tests::StartPlayer();
  User& user = User::Instance();
  if (Book().seconds == 0) {
    user.MaxLevel = RandomRange(0, 2) == 0 ? 30 : 180;
    rewards::BackpackManager::Instance().Init();  // brings a gift with each booster that is open now
    Book().hammers = Hammers();
    Book().seconds = 1;
  }
  user.SeasonActivityIsWaitPassLevelForNextLoop = true;
  std::string states;
  for (ENState state : {ENState::enMain, ENState::enGamePlay}) tests::ProbeState::Put(state, states);
  tests::Purchases purchases;
  shop::ShopManager::Instance().Init();
  const shop::TrialStore before;
  Observe(before);
  const Goods tooMuch = Missing(before);
  tests::KilledProcess::Log(
      tooMuch.coins < 0 || tooMuch.hammers < 0
          ? engine::Format("too much: {0} coins, {1} hammers", -tooMuch.coins, -tooMuch.hammers)
          : "began");
  TimeActivityControllerManager::Instance().Init();
  const bool isSettling = Book().seconds > kDaysOfPlay * kDay;
  purchases.Answer(isSettling ? "paid" : RandomScript());
  RandomPlayer player(purchases);
  player.ComeHome();
  while (Book().seconds <= kDaysOfPlay * kDay) player.Play();
  while (!isSettling)
    std::this_thread::sleep_for(std::chrono::seconds(1));  // the next start pays what is due
  while (Book().seconds <= (kDaysOfPlay + kDaysToSettle) * kDay) player.PassDay();
  tests::Purchases::Land();
  const Goods missing = Missing(purchases.store());
  tests::KilledProcess::Log(engine::Format("in the end {0} coins, {1} hammers are missing of {2} orders",
                                           missing.coins, missing.hammers, purchases.store().Book().size()));
  for (;;) std::this_thread::sleep_for(std::chrono::seconds(1));
}

TEST(OffersKillTest, WhatAPagePromisesIsHadOnce) {
  const char* wanted = std::getenv("MATCH3_PLAYERS");
  const int players = wanted ? std::atoi(wanted) : 3;
  std::atomic<int> next = 0;
  std::vector<std::thread> hands;
  for (int hand = 0; hand < 3; ++hand) {
    hands.emplace_back([&] {
      for (int seed = next++; seed < players; seed = next++) {
        char folder[] = "/tmp/match3-offers-XXXXXX";
        ASSERT_TRUE(::mkdtemp(folder));
        std::mt19937 random{unsigned(seed)};
        std::string last;
        for (int kill = 0; kill < 200 && !last.starts_with("in the end"); ++kill) {
          const double seconds = std::uniform_real_distribution(0.2, 1.8)(random);
          for (const std::string& line : tests::KilledProcess::Run(
                   "OffersKillTest.DISABLED_Play", folder, seconds, tests::KilledProcess::Since::FirstLine)) {
            last = line;
            EXPECT_TRUE(line == "began" || line.starts_with("in the end 0 coins, 0 hammers"))
                << "player " << seed << ", kill " << kill << ": " << line;
          }
        }
        EXPECT_TRUE(last.starts_with("in the end")) << "player " << seed << " takes too long";
        std::filesystem::remove_all(folder);
      }
    });
  }
  for (std::thread& hand : hands) hand.join();
}

}  // namespace
