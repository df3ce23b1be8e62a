#pragma once
// The album: which cards and books there are, what a pack holds, and what is drawn how often. Lists have an entry
// for each season; CollectCardsMgr::GetLoopNum says which one holds.
#include <span>
#include <string>
#include <vector>

#include "config/Table.h"

namespace cards {

struct CollectCardTableData {
  int ID = 0;  // 1 to 135; diamond cards 136 to 144
  int BookID = 0;
  int StarLv = 0;                  // what a double is worth; gold cards from 6 on
  std::vector<int> SpecialLvList;  // 0: drawn from the start; 1, 2: once those before are all there
  int Weight = 0;                  // among the cards of as many stars
  std::vector<int> IconList, NameIDList;
  FIELDS(ID, BookID, StarLv, SpecialLvList, Weight, IconList, NameIDList)
};

struct CollectCardBookTableData {
  int ID = 0;  // 1 to 15; the diamond book 16
  std::vector<int> CardIDList, RewardIDList, ColorList, NameIDList, IconList;
  FIELDS(ID, CardIDList, RewardIDList, ColorList, NameIDList, IconList)
};

struct CollectCardPackTableData {
  int ID = 0;       // its level; 3 is the free one of each round
  int CardNum = 0;  // cards in it
  int XLNum = 0;    // ... when it was won in the hour of bigger packs
  int ADBuff = 0;   // 0: an advert doesn't double it
  FIELDS(ID, CardNum, XLNum, ADBuff)
};

struct CollectCardStarWeightTableData {
  int ID = 0;  // stars
  int Weight = 0;
  int StarNum = 0;  // nobody reads it
  FIELDS(ID, Weight, StarNum)
};

// What a card of so many stars gains for each draw in which it didn't come.
struct CollectCardStarWeightPlusTableData {
  static constexpr char separator = '|';
  int ID = 0;
  int MaxCount = 0;  // draws that bring nothing yet
  int AddPercent = 0;
  FIELDS(ID, MaxCount, AddPercent)
};

// How many of the next cards are new and how many are doubles, from so many cards on. Of a group the last row that
// the player has reached holds.
struct CollectCardGuaranteedTableData {
  int ID = 0;
  std::vector<int> Progress, OldCardWeight, NewCardWeight;
  int GroupID = 0;  // the remote setting event_config_id
  FIELDS(ID, Progress, OldCardWeight, NewCardWeight, GroupID)
};
// The same by how much the player plays, when the remote switch is on.
struct CollectCardActiveLayerTableData {
  static constexpr char separator = '|';
  int id = 0;
  std::vector<int> progress, old_card, new_card;
  int group_id = 0;
  FIELDS(id, progress, old_card, new_card, group_id)
};

struct CollectCardDiamondRuleTableData {
  static constexpr char separator = '|';
  int ID = 0;
  int PackLevel = 0;                        // 3 or 4
  int GroupType = 0;                        // 1 basic, 2 deep, 3 rare
  int Prob = 0;                             // of 10,000 packs
  std::vector<int> GuaranteeThresholdList;  // progress that brings the first, the second ...
  int MaxTimes = 0;                         // in a round
  FIELDS(ID, PackLevel, GroupType, Prob, GuaranteeThresholdList, MaxTimes)
};

struct CollectCardWildCardRuleTableData {
  int WildType = 0;             // 1 silver, 2 gold
  int AllowedCardTypeMask = 0;  // 1 normal, 2 gold, 4 diamond
  int MinStar = 0, MaxStar = 0;
  FIELDS(WildType, AllowedCardTypeMask, MinStar, MaxStar)
};

// The days of a week with an hour of bigger packs. The first row is only drawn when it is the only one.
struct CollectCardXLRandomTableData {
  static constexpr char separator = '|';
  int id = 0;
  std::vector<int> WeekIndexs;  // Sunday 0 to Saturday 6
  FIELDS(id, WeekIndexs)
};

struct CollectCardStarBoxTableData {
  int ID = 0;
  int NeedStarNum = 0;
  int RewardID = 0;
  FIELDS(ID, NeedStarNum, RewardID)
};

struct CollectCardBadgeRewardTableData {
  int ID = 0;                                       // the album, as CollectCardsMgr::GetAlbum counts them
  int NormalBadgeItemId = 0, GrandBadgeItemId = 0;  // of its first and its second round
  FIELDS(ID, NormalBadgeItemId, GrandBadgeItemId)
};

struct CollectCardContentTableData {
  int ID = 0;  // CollectCardsContentType, and 1 more in the second round, 2 more in later ones
  std::vector<int> DictionaryIDList;
  FIELDS(ID, DictionaryIDList)
};

}  // namespace cards

namespace config::GameTable {
inline Table<cards::CollectCardTableData> CollectCardTableAsset;
inline Table<cards::CollectCardBookTableData> CollectCardBookTableAsset;
inline Table<cards::CollectCardPackTableData> CollectCardPackTableAsset;
inline Table<cards::CollectCardStarWeightTableData> CollectCardStarWeightTableAsset;
inline Table<cards::CollectCardStarWeightPlusTableData> CollectCardStarWeightPlusTable;
inline Table<cards::CollectCardGuaranteedTableData> CollectCardGuaranteedTableAsset;
inline Table<cards::CollectCardActiveLayerTableData, &cards::CollectCardActiveLayerTableData::id>
    CollectCardActiveLayerTable;
inline Table<cards::CollectCardDiamondRuleTableData> CollectCardDiamondRuleTableAsset;
inline Table<cards::CollectCardWildCardRuleTableData, &cards::CollectCardWildCardRuleTableData::WildType>
    CollectCardWildCardRuleTableAsset;
inline Table<cards::CollectCardXLRandomTableData, &cards::CollectCardXLRandomTableData::id>
    CollectCardXLRandomTable;
inline Table<cards::CollectCardStarBoxTableData> CollectCardStarBoxTableAsset;
inline Table<cards::CollectCardBadgeRewardTableData> CollectCardBadgeRewardTableAsset;
inline Table<cards::CollectCardContentTableData> CollectCardContentTableAsset;
}  // namespace config::GameTable

namespace cards {

// The shape of the album, and what kind of card a card is.
namespace CollectCardConfigExtend {

inline constexpr int BaseBookCount = 15, CardsPerBook = 9, BaseCardCount = 135;
inline constexpr int DiamondBookId = 16, FirstDiamondCardId = 136, LastDiamondCardId = 144;
inline constexpr int DiamondCardCount = 9, TotalBookCount = 16, TotalCardCount = 144;
inline constexpr int DiamondGroupBasic = 1, DiamondGroupDeep = 2, DiamondGroupRare = 3;
inline constexpr int DiamondBasicCardCount = 3, DiamondDeepCardCount = 5, DiamondRareCardCount = 1;
inline constexpr int CardTypeNormal = 0, CardTypeGold = 1, CardTypeDiamond = 2;
inline constexpr int WildCardTypeSilver = 1, WildCardTypeGold = 2;
inline constexpr int GoldWildCardRewardId = 293;

int GetWildCardType(int rewardId);
constexpr int GetCardTypeMask(int cardType) { return cardType >= 0 && cardType <= 2 ? 1 << cardType : 0; }
inline bool IsDiamondCard(const CollectCardTableData& card) { return card.BookID == DiamondBookId; }
inline bool IsDiamondBook(const CollectCardBookTableData& book) { return book.ID == DiamondBookId; }
constexpr bool IsExpectedDiamondCardId(int id) { return id >= FirstDiamondCardId && id <= LastDiamondCardId; }
inline int GetEffectiveCardType(const CollectCardTableData& card) {
  if (IsDiamondCard(card)) return CardTypeDiamond;
  return card.StarLv > 5 ? CardTypeGold : CardTypeNormal;
}
// By and to team mates.
inline bool CanGiftOrRequest(const CollectCardTableData& card) {
  return GetEffectiveCardType(card) == CardTypeNormal;
}
// Diamonds come with the second round.
inline bool IsAvailableInRound(const CollectCardTableData& card, int round) {
  return round > 1 || !IsDiamondCard(card);
}
inline bool IsAvailableInRound(const CollectCardBookTableData& book, int round) {
  return round > 1 || !IsDiamondBook(book);
}

}  // namespace CollectCardConfigExtend

// The album is as the rules need it, or nothing of it can ever be complete.
class CollectCardConfigValidator {
 public:
  static bool Validate();  // what is loaded now
  static bool IsValid() { return s_isValid; }
  static std::vector<std::string> FindMistakes();  // a line for each

 private:
  static inline bool s_isValid = false;
};

}  // namespace cards
