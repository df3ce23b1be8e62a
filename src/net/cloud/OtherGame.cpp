#include "net/cloud/OtherGame.h"

#include "cards/CollectCardsData.h"
#include "engine/base/Guard.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "records/GoodsPurchase.pb.h"
#include "rewards/ServerGifts.h"
#include "shop/purchase/PaidGoods.h"

namespace net {
namespace {

using player::User;
using storage::StorageField, storage::StorageList, storage::UserDataType;

void BringLooks(const std::string& record) {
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
  const bool isSame = other.round == own.curLoopNum && other.season == own.selfRoundNum;
  if (!isSame || own.cardList.Count() == 0) return;  // a season that is over leaves none
  for (const cards::CardDataModel& card : other.cards) {
    if (card.cardNum < 1 || own.HaveCard(card.cardID)) continue;
    const auto added = std::make_shared<cards::CardDataModel>();
    added->cardID = card.cardID, added->cardStar = card.cardStar, added->cardNum = 1;
    own.cardList.Add(added);
    own.newCardList.Add(card.cardID);
    ++own.curCardNum;
  }
}

}  // namespace

OtherGame::OtherGame(const std::function<std::string(UserDataType)>& recordOf)
    : m_purchases(recordOf(UserDataType::goodspurchaseinfo)),
      m_gifts(recordOf(UserDataType::compensation)),
      m_looks(recordOf(UserDataType::user_avatar)),
      m_cards(recordOf(UserDataType::collect_cards)) {}

void OtherGame::BringAlong() const {
  engine::Guarded("what was bought on another phone",
                  [&] { shop::PaidGoods::Instance().GiveWhatIsOnlyIn(m_purchases); });
  engine::Guarded("what a server gave on another phone",
                  [&] { rewards::ServerGifts::Instance().GiveWhatIsOnlyIn(m_gifts); });
  engine::Guarded("looks that were won on another phone", [&] { BringLooks(m_looks); });
  engine::Guarded("cards that were drawn on another phone", [&] { BringCards(m_cards); });
}

void OtherGame::KeepHistory(const std::string& purchases) {
  Game::Proto::ConfGoodsPurchaseInfo record;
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
