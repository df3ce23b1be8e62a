/*
 * Carries over from a game that gives way what the player keeps for good. The constructor copies
 * the texts of its records while they can still be had; BringAlong runs once the other game is in
 * place, compares with what the player holds by then and adds what is missing. Looks and cards are
 * compared by their ids. Coins and items are compared by count, as the gain since a copy was made,
 * less what purchases and gifts have just added, so the order within BringAlong matters.
 */
#include "net/cloud/OtherGame.h"

#include "boosters/BoostProductTable.h"
#include "cards/CollectCardsData.h"
#include "engine/base/Guard.h"
#include "net/cloud/CloudRecords.h"
#include "net/cloud/CloudSyncData.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "records/GoodsPurchase.pb.h"
#include "records/ServerBackpack.pb.h"
#include "rewards/BackpackManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "shop/purchase/PaidGoods.h"

namespace net {
namespace {

using player::User;
using storage::StorageField, storage::StorageList, storage::UserDataType;

void BringLooks(const std::string& record) {
  // Names just the lists that are wanted here; the numbers have to be those under which the avatar
  // record holds them.
  struct : storage::Record {
    StorageList<int> frames{this, "frames", 4}, badges{this, "badges", 7}, nameStyles{this, "nameStyles", 10};
    StorageList<int> framesOfCups{this, "framesOfCups", 12};
  } other;
  other.Decode(record, storage::Form::Cloud);
  auto& own = player::UserAvatarData::Instance();
  for (int id : other.frames)
    if (!own.unlockedFrameList.Contains(id)) User::Instance().AddNewFrame(id);
  for (int id : other.badges)
    if (!own.badgeList.Contains(id)) User::Instance().AddNewBadge(id);
  for (int id : other.nameStyles)
    if (!own.nameStyleList.Contains(id)) User::Instance().AddNewNameStyle(id);
  for (int id : other.framesOfCups)
    if (!own.achievementUnlockFrameList.Contains(id)) own.achievementUnlockFrameList.Add(id);
}

// Each once: doubles may have been given away since.
void BringCards(const std::string& record) {
  struct : storage::Record {
    StorageField<int> round{this, "round", 2}, season{this, "season", 20};
    StorageList<cards::CardDataModel> cards{this, "cards", 3};
  } other;
  other.Decode(record, storage::Form::Cloud);
  cards::CollectCardsData& own = cards::CollectCardsData::Instance();
  // Cards count only within the same loop and the same season; from any other the album here takes
  // nothing.
  const bool isSame = other.round == own.curLoopNum && other.season == own.selfRoundNum;
  if (!isSame || own.cardList.Count() == 0) return;  // a season that is over leaves none
  // Five of a card there become one here, and an entry with a count below one isn't a card he has.
  // The list, the list of new ones and the count are changed together.
  for (const cards::CardDataModel& card : other.cards) {
    if (card.cardNum < 1 || own.HaveCard(card.cardID)) continue;
    const auto added = std::make_shared<cards::CardDataModel>();
    added->cardID = card.cardID, added->cardStar = card.cardStar, added->cardNum = 1;
    own.cardList.Add(added);
    own.newCardList.Add(card.cardID);
    ++own.curCardNum;
  }
}

// Empty texts give zero coins and no items. Items that this program doesn't know, or that run for
// a time, are left out, as a count says nothing about them. emplace keeps the first count for an
// id, so the coins can't be replaced by an entry of the backpack.
std::map<int, int> HeldIn(const std::string& coins, const std::string& items) {
  Game::Proto::ConfGemsData gems;
  Game::Proto::ConfServerBackpackDataList backpack;
  gems.ParseFromString(coins), backpack.ParseFromString(items);
  std::map<int, int> held{{rewards::BoostProductId::Coin, gems.goldcount()}};
  for (const auto& item : backpack.list()) {
    const auto* product = rewards::BackpackManager::GetBoostProduct(item.itemid());
    if (product && product->LimitCondition == db::enNormal) held.emplace(item.itemid(), item.count());
  }
  return held;
}

// Coins that were bought, and are given again, are among those that were won.
void BringWon(const std::map<int, int>& won, const std::map<int, int>& before) {
  const std::map<int, int> now = HeldHere();
  const auto countIn = [](const auto& held, int id) { return held.contains(id) ? held.at(id) : 0; };
  for (const auto& [id, count] : won) {
    // With 500 coins won, 1000 held before and 1300 now, 300 have already come with purchases or
    // gifts and 200 are given. Had 600 come, the rest would be -100 and nothing is given.
    const int left = count - (countIn(now, id) - countIn(before, id));
    if (left > 0) rewards::RewardManager::Instance().SyncReward2Property({id, left, "cloud"});
  }
}

}  // namespace

// Reads the game's own records as they would go up, so that the same rules count both sides of a
// difference.
std::map<int, int> HeldHere() {
  const auto record = [](UserDataType type) { return CloudRecords::All().Find(type)->GetUploadData(); };
  return HeldIn(record(UserDataType::user_goldcount), record(UserDataType::backpack));
}

OtherGame::OtherGame(const std::function<std::string(UserDataType)>& recordOf)
    : m_purchases(recordOf(UserDataType::goodspurchaseinfo)),
      m_gifts(recordOf(UserDataType::compensation)),
      m_looks(recordOf(UserDataType::user_avatar)),
      m_cards(recordOf(UserDataType::collect_cards)) {
  const CloudSyncData& data = CloudSyncData::Instance();
  if (!data.isCopy || data.copyBeganWith.Count() == 0) return;  // an earlier version didn't note it
  m_won = HeldIn(recordOf(UserDataType::user_goldcount), recordOf(UserDataType::backpack));
  // 800 coins in the record of a copy that began with 500 leave 300. The result is negative if
  // more was spent than won, and BringWon then has nothing to give for it.
  for (auto& [id, count] : m_won) count -= data.copyBeganWith.Get(id);
}

void OtherGame::BringAlong() const {
  // Has to be taken before anything is given, as BringWon, which comes last, subtracts all that
  // was added in between.
  const std::map<int, int> before = HeldHere();
  engine::Guarded("what was bought on another phone",
                  [&] { shop::PaidGoods::Instance().GiveWhatIsOnlyIn(m_purchases); });
  engine::Guarded("what a server gave on another phone",
                  [&] { rewards::ServerGifts::Instance().GiveWhatIsOnlyIn(m_gifts); });
  engine::Guarded("looks that were won on another phone", [&] { BringLooks(m_looks); });
  engine::Guarded("cards that were drawn on another phone", [&] { BringCards(m_cards); });
  engine::Guarded("what was won on a copy", [&] { BringWon(m_won, before); });
}

void OtherGame::KeepHistory(const std::string& purchases) {
  Game::Proto::ConfGoodsPurchaseInfo record;
  // Without a single readable purchase the player isn't marked as one who has paid. With some,
  // they are only noted: the goods themselves aren't given.
  if (!record.ParseFromString(purchases) || record.list().empty()) return;
  User& user = User::Instance();
  for (const auto& entry : record.list())
    user.AddGoodsPurchaseInfo({.GoodsId = entry.goods_id(),
                               .GoodsPrice = entry.goods_price(),
                               .GoodsPurchaseFrom = entry.goods_purchase_from(),
                               .GoodsPurchaseTime = entry.goods_purchase_time(),
                               .GoodPurchaseArchiveLevel = entry.good_purchase_archive_level()});
  user.IsPurchaseGood = true;
}

}  // namespace net
