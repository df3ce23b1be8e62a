/*
 * Plays a person who owns several phones and checks that what is done on one reaches the others
 * through the cloud records. A test takes a phone, signs in, changes the game, uploads, takes
 * another phone and signs in there, where the merged state is compared. user(), the managers and
 * the data singletons are shared by all phones in the process; TakePhone decides whose state they
 * hold, so what should reach another phone has to be uploaded before the switch. The last test
 * does the same for the stored values at large, with the helpers above it.
 */
#include <map>

#include "account/gamecenter/GameCenterManager.h"
#include "account/LinkedAccountsData.h"
#include "activities/teamevents/TeamEvent.h"
#include "areas/MiniBuildManager.h"
#include "cards/CollectCardsData.h"
#include "core/GameServices.h"
#include "core/time/TimeUtils.h"
#include "db/DBManager.h"
#include "events/digging/TempleDiggingActivityData.h"
#include "events/levelstreak/StreakNumData.h"
#include "events/season/SeasonTables.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "net/cloud/CloudRecords.h"
#include "net/ServerTime.h"
#include "player/UserAvatarData.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "storage/StorageManager.h"
#include "support/CloudPlayer.h"
#include "support/TimeZone.h"

namespace {

using engine::Json;
using storage::UserDataType;

// What he finds on another phone of his.
struct NewPhoneTest : tests::CloudPlayer {
  // The tests wrap this in ASSERT_TRUE, so that a sign-in that fails ends the test before it
  // compares values that never came.
  static bool SignsIn() { return GetsEverything(); }
};

// Diamonds buy nothing but buildings: who has won more has more, and who has built more has spent it.
TEST_F(NewPhoneTest, NoDiamondThatWasWonIsLost) {
  const std::string first = NewPhone(), second = NewPhone();
  // Bit 0 of the finished buildings is the one that paying for build 1 sets, as the second round
  // below expects.
  const auto holds = [](int diamonds, bool isBuilt) {
    EXPECT_EQ(user().MiniBuildCurrencyCount, diamonds);
    EXPECT_EQ(user().MiniBuildFinishBuild.get(0), isBuilt);
  };
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  user().MiniBuildCurAreasId = 1, user().MiniBuildCurrencyCount = 40;
  PlayUpTo(20, 1000, 0);
  ASSERT_TRUE(Uploads());
  // The phones should agree on the most that was won on one of them, less the price of what was
  // built. In the first round the second phone goes from 40 to 50 and the first from 40 to 140:
  // 140 are expected, not 150, so the second phone's 10 never enter won.
  int won = 40, price = 0;
  // The first round builds nothing. In the second, the phone that has won less pays for the
  // building: from a shared 140 it comes to 150 less the price, the other phone to 240, and the
  // merge has to leave 240 less the price, with the building.
  for (const bool builds : {false, true}) {
    TakePhone(second);
    ASSERT_TRUE(SignsIn());
    holds(won - price, false);
    user().MiniBuildCurrencyCount += 10;
    PlayUpTo(user().MaxLevel + 1, 1000, 0);
    if (builds) {
      // The price counts only from here, after this round's first comparison, since nothing was
      // spent until now. The check that it is above 0 keeps a free building from passing as proof.
      price = areas::Build().GetConfigByBuildId(1)->BuildPrice;
      EXPECT_TRUE(areas::Build().PayTask(1) && price > 0);
    }
    ASSERT_TRUE(Uploads());
    TakePhone(first);
    user().MiniBuildCurrencyCount += 100, won += 100;
    // Ten more levels against the other phone's one make this the farther game: 30 against 21 in
    // the first round, 40 against 31 in the second.
    PlayUpTo(user().MaxLevel + 10, 1000, 0);
    ASSERT_TRUE(SignsIn());
    holds(won - price, builds);
    ASSERT_TRUE(Uploads());
  }
  // The phone that built has not signed in since; it takes over the merged 240 less the price, and
  // its own payment must not be taken off again.
  TakePhone(second);
  ASSERT_TRUE(SignsIn());
  holds(won - price, true);
}

// Whichever game goes on.
TEST_F(NewPhoneTest, WhatHeHasForGoodComesAlong) {
  const auto& looks = player::UserAvatarData::Instance();
  auto& album = cards::CollectCardsData::Instance();
  constexpr int kFirstBadge = 20001, kMostLevels = 30;
  const std::string phones[] = {NewPhone(), NewPhone()};
  // Both phones start from the same game at level 20, so whatever differs later was gained apart.
  for (const std::string& phone : phones) {
    TakePhone(phone);
    ASSERT_TRUE(SignsIn());
    PlayUpTo(20, 1000, 0);
    ASSERT_TRUE(Uploads());
  }
  for (int i = 0; i < 2; ++i) {  // each without a word of the other
    TakePhone(phones[i]);
    user().AddNewBadge(kFirstBadge + i);
    auto card = std::make_shared<cards::CardDataModel>();
    card->cardID = 7 + i, card->cardNum = 3;
    album.cardList.Add(card);
    // The gifts differ in their second field, "0" and "1", so they are two gifts and not one that
    // was seen twice.
    rewards::ServerGifts::Instance().Keep({"mate", std::to_string(i), {{rewards::BoostProductId::Coin, 50}}});
    // Phone 0 reaches level 30 and phone 1 only 29, so it is phone 0's game that goes on.
    PlayUpTo(kMostLevels - i, 500, 0);
  }
  // Phone 1 is the one still in hand, and it uploads first. Phone 0 meets that upload in the loop
  // below, with progress of its own that it has never sent.
  ASSERT_TRUE(SignsIn());
  ASSERT_TRUE(Uploads());
  // Phone 0 merges, phone 1 comes back to the merged game, and the new phone has nothing but the
  // cloud to go by. All three must show the same.
  for (const std::string& phone : {phones[0], phones[1], NewPhone()}) {
    TakePhone(phone);
    ASSERT_TRUE(SignsIn());
    EXPECT_EQ(user().MaxLevel, kMostLevels);
    // 500 as played and one gift of 50. Counting both gifts on top would give 600.
    EXPECT_EQ(user().Gems, 550) << "the other phone's gift";
    EXPECT_EQ(looks.badgeList.Count(), 2);
    EXPECT_EQ(album.GetCardNumber(7), 3);
    // Three copies of card 8 lay on the phone whose game doesn't go on. The card comes along, but
    // as a single copy, while card 7 keeps its 3.
    EXPECT_EQ(album.GetCardNumber(8), 1);
    ASSERT_TRUE(Uploads());
  }
}

// A guide seen on either phone counts as seen on both. Each phone gets marks of its own before it
// signs in, and level 9 on the first one makes its game the farther one.
TEST_F(NewPhoneTest, WhatIsKnownOnOnePhoneIsntExplainedOnTheOther) {
  const std::string first = NewPhone(), second = NewPhone();
  for (const std::string& phone : {first, second}) {
    TakePhone(phone);
    ASSERT_TRUE(SignsIn());
  }
  auto& album = cards::CollectCardsData::Instance();
  auto& digging = events::TempleDiggingActivityData::Instance();
  auto& land = exploration::FogExplorationActivityData::Instance();
  // The loop left the second phone in hand, so these marks are its own and reach the first phone
  // through the upload.
  user().FlyDogIsGuide = true, user().BingoActivity_GuideStep = -1;
  user().MiniBuildGuideStep = -2;
  album.newUserGuideShow = true;
  ASSERT_TRUE(Uploads());
  TakePhone(first);
  user().AbyssalGemQuest_RulesGuideCompleted = true;
  land.GuideData->GuideStep = 1;
  PlayUpTo(9, 500, 0);
  for (const std::string& phone : {first, second}) {  // its own game goes on; the other one's
    // The first pass merges on the first phone. The second pass uploads that result and goes back
    // to the second phone, which gets two new marks before it takes over the other one's game.
    if (phone == second) {
      ASSERT_TRUE(Uploads());
      TakePhone(second);
      digging.guideStep = 3, user().MiniGameIsGuide = true;
    }
    ASSERT_TRUE(SignsIn());
    EXPECT_EQ(user().MaxLevel, 9);
    EXPECT_TRUE(user().FlyDogIsGuide && user().AbyssalGemQuest_RulesGuideCompleted);
    EXPECT_EQ(user().BingoActivity_GuideStep, -1);
    EXPECT_EQ(user().MiniBuildGuideStep, -2);
    EXPECT_TRUE(album.newUserGuideShow);
    EXPECT_EQ(land.GuideData->GuideStep, 1);
    // Neither phone has set this one. A merge that simply marked every guide as seen would be
    // caught here.
    EXPECT_FALSE(user().WaterRaceFirstOpenGuideCompleted);
  }
  // These two were set on the second phone after its last upload, so the cloud didn't know them.
  // They can only be here because the phone's own marks outlast the game that comes in.
  EXPECT_EQ(digging.guideStep, 3);
  EXPECT_TRUE(user().MiniGameIsGuide);
}

TEST_F(NewPhoneTest, TodaysWinsCountOnEachPhone) {
  ASSERT_TRUE(SignsIn());
  // Three different numbers, so that counters swapped on the way would show.
  user().TennisDuelTodayWinTimes = 1, user().PropellerChaseTodayWinTimes = 2;
  user().WaterRaceTodayWinTimes = 3;
  ASSERT_TRUE(Uploads());
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(user().TennisDuelTodayWinTimes, 1);
  EXPECT_EQ(user().PropellerChaseTodayWinTimes, 2);
  EXPECT_EQ(user().WaterRaceTodayWinTimes, 3);
}

TEST_F(NewPhoneTest, UnlimitedLivesLastAsLongWhereAnotherPhoneIs) {
  // Item 17 is a quarter of an hour of unlimited lives, so four of them make 4 * 15 * 60 = 3600
  // seconds.
  constexpr int kQuarterHour = 17;
  ASSERT_TRUE(SignsIn());
  rewards::RewardManager::Instance().SendRewardByNum(kQuarterHour, 4, "shop");
  ASSERT_TRUE(Uploads());
  // In POSIX notation CST-8 lies eight hours ahead of UTC. The end of the lives has to mean the
  // same moment in both zones; read as local clock time it would shift by the hours between them.
  const tests::TimeZone there{"CST-8"};
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  EXPECT_EQ(rewards::LifeManager::Instance().UnlimitedSeconds(), 3600);
}

// Their time begins as they land, and that is once only.
TEST_F(NewPhoneTest, GiftsOfTimeComeAlongWhileTheyFly) {
  constexpr int kQuarterHour = 17, kQuarterHourOfLollipops = 12;
  const std::string first = NewPhone();
  // Lives and lollipops are always sent in equal amounts here, so one number of minutes serves for
  // both. The clock runs on during the test, so 30 minutes may read as 1790 to 1810 seconds.
  const auto has = [](int minutes) {
    constexpr int kPasses = 10;  // seconds, on a busy machine
    EXPECT_NEAR(rewards::LifeManager::Instance().UnlimitedSeconds(), minutes * 60, kPasses);
    EXPECT_NEAR(rewards::BackpackManager::Instance().GetBoosterUnlimitedTime(rewards::ItemType::SameColor),
                minutes * 60, kPasses);
  };
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  PlayUpTo(40, 1000, 0);
  // Two quarters of an hour of each kind. With delay they are still under way after the upload,
  // which has(0) confirms: no time has begun.
  for (const int flies : {kQuarterHour, kQuarterHourOfLollipops})
    rewards::RewardManager::Instance().SendRewardByNum(flies, 2, "flies", {.delay = true});
  ASSERT_TRUE(Uploads());
  has(0);
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  // Nothing flies on the new phone itself, so the gifts that came with the upload count at once
  // and their 30 minutes begin.
  has(30);
  user().Gems = 900;
  ASSERT_TRUE(Uploads());
  // Here the same gifts are still flying, while the cloud says that they have landed. 30 minutes
  // and not 60 show that they count once.
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  has(30);
  // While they fly here, the other phone's records tell that they have landed there.
  for (const UserDataType type : {UserDataType::unlimitlivetime, UserDataType::backpack}) {
    const net::CsDataBase& record = *net::CloudRecords::All().Find(type);
    // Taken before the next gifts are sent, so these bytes tell of the 30 landed minutes alone.
    // They are applied while a new pair flies.
    const std::string landed = record.GetUploadData();
    // Each record gets the gift that belongs to it: lollipops for the backpack, lives for the
    // unlimited lives.
    const int flies = type == UserDataType::backpack ? kQuarterHourOfLollipops : kQuarterHour;
    rewards::RewardManager::Instance().SendRewardByNum(flies, 2, "flies", {.delay = true});
    record.ApplyData(landed);
  }
  // Settles what is still in the air. If applying the records had left the new pairs flying, they
  // would land now and make 60 minutes.
  rewards::DelayRewardManager::Instance().CheckSettle();
  has(30);
}

// Rewards sent with delay reach the other phone as received ones: the badge is in its list, and
// the energy stands at 30 + 1 = 31.
TEST_F(NewPhoneTest, ABadgeAndEnergyThatWereStillInSightComeAlong) {
  constexpr int kBadge = 20001, kEnergy = exploration::FogExplorationActivityManager::EnergyItemId;
  auto& land = exploration::FogExplorationActivityData::Instance();
  const std::string first = NewPhone();
  TakePhone(first);
  ASSERT_TRUE(SignsIn());
  // Not zero, so that adding the energy in flight can be told from putting it in place of the
  // count.
  land.EnergyCount = 30;
  for (const int flies : {kBadge, kEnergy})
    rewards::RewardManager::Instance().SendRewardByNum(flies, 1, "flies", {.delay = true});
  ASSERT_TRUE(Uploads());
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  EXPECT_TRUE(player::UserAvatarData::Instance().badgeList.Contains(kBadge));
  EXPECT_EQ(land.EnergyCount, 31);
}

TEST_F(NewPhoneTest, WhatWasSavedUpAndPaidForComesAlong) {
  ASSERT_TRUE(SignsIn());
  user().SavingPotRank = user().SavingPotPurchaseMaxRank = 2, user().SavingPotCoinCount = 900;
  user().CoinBonanzaLoopNum = 12, user().IsPurchaseCoinBonanza = true;
  user().CoinBonanzaPassedLevel = 9, user().CoinBonanzaRewardRecord = 3;
  user().TennisDuel_DuelState = 2, user().TennisDuel_StartTime = 5000,
  user().TennisDuel_RobotBaseInfo = "Um9i";
  user().TennisDuel_StageDifficultyList = std::vector{1, 2, 3};
  user().InfiniteLevelActivityState = 2, user().InfiniteLevelTotalRound = 7;
  user().MiniBuildCurAreasId = 1;
  // Read before the rewards are sent, so the expected balance is this plus 50, whether or not
  // sending already touches the counter.
  const int coins = user().Gems, diamonds = user().MiniBuildCurrencyCount;
  for (const int flies : {rewards::BoostProductId::Coin, rewards::BoostProductId::Diamond})
    rewards::RewardManager::Instance().SendRewardByNum(flies, 50, "flies", {.delay = true});
  ASSERT_TRUE(Uploads());

  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  // Get takes the plain value out of its field, so that the tuples hold and compare numbers rather
  // than field objects.
  EXPECT_EQ(std::tuple(user().SavingPotRank.Get(), user().SavingPotCoinCount.Get()), std::tuple(2, 900));
  EXPECT_TRUE(user().IsPurchaseCoinBonanza);
  EXPECT_EQ(std::tuple(user().CoinBonanzaPassedLevel.Get(), user().CoinBonanzaRewardRecord.Get()),
            std::tuple(9, 3));
  EXPECT_EQ(std::tuple(user().TennisDuel_DuelState.Get(), user().TennisDuel_StartTime.Get()),
            std::tuple(2, 5000));
  EXPECT_EQ(user().TennisDuel_RobotBaseInfo.Get(), "Um9i");
  EXPECT_EQ(user().TennisDuel_StageDifficultyList.Get(), (std::vector{1, 2, 3}));
  EXPECT_EQ(std::tuple(user().InfiniteLevelActivityState.Get(), user().InfiniteLevelTotalRound.Get()),
            std::tuple(2, 7));
  EXPECT_EQ(std::tuple(user().Gems.Get(), user().MiniBuildCurrencyCount.Get()),
            std::tuple(coins + 50, diamonds + 50))
      << "also what was still on its way to the counter";
}

TEST_F(NewPhoneTest, ATicketForTheNextSeasonComesAlong) {
  ASSERT_TRUE(SignsIn());
  events::SeasonData::Instance().isNextTicketPaid = true;
  ASSERT_TRUE(Uploads());
  TakePhone(NewPhone());
  ASSERT_TRUE(SignsIn());
  EXPECT_TRUE(events::SeasonData::Instance().isNextTicketPaid);
}

// By record and field.
std::map<std::string, std::string> AllThatWouldGoUp() {
  // Keys look like "upgrade_reward 1": the record's server key, a space and the field's tag. A
  // repeated field brings its tag several times; the pieces are joined in the order they were
  // written, so another order counts as another value.
  std::map<std::string, std::string> fields;
  for (const auto& record : net::CloudRecords::All().List()) {
    const std::string bytes = record->GetUploadData();
    storage::WireReader reader(bytes);
    for (storage::WireField field; reader.Next(field);)
      fields[record->Server_Key() + " " + std::to_string(field.tag)] += field.whole;
  }
  return fields;
}

// By module and member.
std::map<std::string, std::string> AllThatIsKept() {
  std::map<std::string, std::string> values;
  for (const storage::IStorageModule* module : storage::IStorageModule::All()) {
    const Json json = module->ToJson();
    for (const storage::MemberBase* member : module->Members()) {
      const Json* value = json.Find(member->name);
      // A member that the JSON leaves out still gets an entry, with an empty text, so that its
      // turning up on the other phone counts as a difference.
      values[std::string(module->GetModuleKey()) + " " + member->name] = value ? value->Dump() : "";
    }
  }
  return values;
}

// What belongs to a phone, or comes from a server to each.
bool Stays(const std::string& member) {
  // Whole modules, matched by the part of the key before the space: "CogvaneData x" stays,
  // whatever x is.
  constexpr std::string_view kOfPhone[] = {
      "BlockActivityData",       // no event keeps anything in it yet
      "CloudSyncData",           // what it has seen of the cloud
      "CogvaneData",             // its last forecast
      "DeviceUserInfo",          // what it is
      "GameCenterData",          // what its games service was told
      "LevelPassedData",         // how one plays on it
      "LinkedAccountsData",      // who is signed in
      "M3UnChatInfo",            // the game server has the chat
      "RecordLevelData",         // a level that was cut off, until the player goes on elsewhere
      "ReturnProtectLocalData",  // an old game that comes back to it
      "TeamHelpData",            // what it still has to tell the game server
      "TeamLooksData",           // what it has told the game server
  };
  // These must match the whole key, record with tag or module with member. Field 2 of
  // upgrade_reward, for one, would still be reported.
  constexpr std::string_view kOfUpdate[] = {
      // from which version this phone was updated
      "upgrade_reward 1", "upgrade_reward 3", "UpgradeVersionRewardData hasPendingUpgradeCheck",
      "UpgradeVersionRewardData cachedPreviousVersionCode"};
  constexpr std::string_view kSeenHere = "FogExplorationActivityData GrownUntil";  // grown energy, counted on each phone
  constexpr std::string_view kOfTests[] = {"TestData", "OldData",   "StarsData",
                                           "Order",    "GiftsData", "OffersKillTestLedger"};
  // Serves both kinds of key, as each is joined by a space. Without a space, find gives npos and
  // the whole text is taken as the module.
  const std::string module = member.substr(0, member.find(' '));
  return std::ranges::count(kOfPhone, module) + std::ranges::count(kOfTests, module) +
             std::ranges::count(kOfUpdate, member) >
             0 ||
         member == kSeenHere;
}

// Whatever he has isn't what a new player has.
void ChangeEverything() {
  // The stores hold their values through a common base, so the casts find out each one's type. A
  // kind that isn't named here keeps its value.
  for (db::PrefsDB* store : db::PrefsDB::All()) {
    for (db::PrefsDataBase* value : store->Values()) {
      if (auto* number = dynamic_cast<db::Pref<int>*>(value)) *number += 2;
      if (auto* number = dynamic_cast<db::Pref<float>*>(value)) *number += 2;
      if (auto* flag = dynamic_cast<db::Pref<bool>*>(value)) *flag = !*flag;
      // Only empty texts are filled; one with content keeps its form.
      if (auto* text = dynamic_cast<db::Pref<std::string>*>(value); text && (*text)->empty()) *text = "2";
      if (auto* list = dynamic_cast<db::PrefList<int>*>(value)) *list = std::vector{1, 2, 3};
      if (auto* bits = dynamic_cast<db::PrefBits*>(value)) bits->Set(true, 1);
    }
  }
  // In the modules, texts are overwritten even if they have content, and lists grow by one entry
  // instead of being replaced.
  for (storage::IStorageModule* module : storage::IStorageModule::All()) {
    for (storage::MemberBase* member : module->Members()) {
      if (auto* number = dynamic_cast<storage::StorageField<int>*>(member)) *number += 2;
      if (auto* number = dynamic_cast<storage::StorageField<int64_t>*>(member)) *number += 2;
      if (auto* flag = dynamic_cast<storage::StorageField<bool>*>(member)) *flag = !*flag;
      if (auto* text = dynamic_cast<storage::StorageField<std::string>*>(member)) *text = "2";
      if (auto* list = dynamic_cast<storage::StorageList<int>*>(member)) list->Add(2);
      // The round is changed in place through the pointer and not assigned, so it is saved by
      // hand.
      if (auto* round = dynamic_cast<storage::StorageData<activities::TeamRound>*>(member))
        (*round)->settled = 2, round->Save();
    }
  }
}

// Compares a new phone with the old one twice: by the fields that it would upload itself, and by
// the members that its storage modules keep. Whatever differs must be covered by Stays. Stores and
// modules list their own contents, so a new value of a known type is tested without being named
// here.
TEST_F(NewPhoneTest, EverythingStandsAsItStood) {
  tests::LoadTables({"PosterFlyDogTable"});
  ASSERT_TRUE(SignsIn());
  // Cleared first, so that the wait below can end only once the time has come anew.
  user().AppTimeIsValid = false;
  net::ServerTime::Request();
  ASSERT_TRUE(Comes([] { return user().AppTimeIsValid; }));  // as the other phone will
  ChangeEverything();
  // From here on, the lines have to follow ChangeEverything, which would alter what they set. They
  // put values that fit together in place of its blind ones.
  user().IsReloadUser = user().NeedsAccountSwitchSync = false;
  PlayUpTo(914, 3120, 4);
  user().FreeGoodsClaimTime = user().ClaimFreeLiveTime = user().AppTime.Get().Date();
  // Neighbouring fields get different numbers, so that one that lands in another's place shows.
  user().GiftBags.Edit(5) = {.Id = 5, .FirstBeginTime = 6, .BeginTime = 7, .OpenTimes = 8, .BuyTimes = 9};
  user().Activities.Edit(10023) = {
      .Id = 10023, .LastOpenTime = 6, .OpenLoop = 8, .State = 1, .ActiveIds = "2302"};
  user().AddGoodsPurchaseInfo({.Number = 1, .GoodsId = 2, .GoodsPrice = 3.5f, .GoodsPurchaseTime = 5});
  shop::GoodsPurchaseInfoManager::Instance().Init();  // knows what kind of buyer that makes
  user().AbyssalGemQuest_StartTime = core::TimeUtils::GetTotalSecondsFromTargetTime(user().AppTime);
  user().WaterRaceDailyPopTime = user().RaceVoyageDailyPopTime =
      core::GameServices::Current().AppTime().ToString();
  user().SuperColorWinLevel = events::SuperColorActivityManager::LEVEL_WIN_REWARD();
  events::StreakNumData::Instance().last_first_win_date = "2026-03-09";
  events::StreakNumData::Instance().login_streak_last_date = "2026-03-10";
  user().FlyDogDifficultyRank = 1, user().FlyDogCurLevelRank = 1, user().FlyDogCurPassLevel = 2;
  const auto before = AllThatWouldGoUp();
  // A minute passes without play. Bytes that moved with the clock would make every upload look
  // like a change.
  user().AppTime = user().AppTime.Get().AddSeconds(60);
  EXPECT_EQ(AllThatWouldGoUp(), before) << "nothing has happened";
  const auto kept = AllThatIsKept();
  ASSERT_TRUE(Uploads());
  const std::string other = NewPhone();
  TakePhone(other);
  ASSERT_TRUE(SignsIn());
  std::map<std::string, std::string> others;
  // The algorithm needs sorted input, which maps give. A field with two values is put out once
  // from each side, and the map keeps the first: "a 1" with x before and y now makes one entry,
  // and so one failure.
  std::ranges::set_symmetric_difference(before, AllThatWouldGoUp(), std::inserter(others, others.end()));
  TakePhone(other);  // what came lies on its disk, too
  std::ranges::set_symmetric_difference(kept, AllThatIsKept(), std::inserter(others, others.end()));
  for (const auto& [field, bytes] : others) {
    // ADD_FAILURE doesn't end the loop, so a single run names all the fields that differ.
    if (!Stays(field)) ADD_FAILURE() << field << " is another one";
  }
}

}  // namespace
