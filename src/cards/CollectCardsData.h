#pragma once
// The player's album: cards and their doubles, packs that wait, the books that are closed, and what decides which
// card comes next. Whatever changes here together reaches the disk together, so that a card that is drawn and the
// pack that it came from can't be parted.
#include <map>
#include <vector>

#include "cards/CardTables.h"
#include "core/EventDispatcher.h"
#include "storage/StorageModule.h"

namespace cards {

struct GachaLimitData : storage::Record {  // how many of the next cards are new
  storage::StorageField<int> newCardMax{this, "newCardMax", 1};
  storage::StorageField<int> repeatedCardMax{this, "repeatedCardMax", 2};
  storage::StorageField<int> remainCount{this, "remainCount", 3};
};

struct CardDataModel : storage::Record {
  storage::StorageField<int> cardID{this, "cardID", 1};
  storage::StorageField<int> cardNum{this, "cardNum", 2};
  storage::StorageField<int> cardStar{this, "cardStar", 3};
};

struct PackDataModel : storage::Record {
  storage::StorageField<int> packID{this, "packID", 1};
  storage::StorageField<bool> isXL{this, "isXL", 2};
  storage::StorageField<std::string> formWay{this, "formWay", 3};
  storage::StorageField<bool> isPutOff{this, "isPutOff", 200};  // it came before the album's pictures
  std::string heldFor;  // a window that comes later; a new start opens it
};

struct SpecialCard : storage::Record {  // by when they are drawn: each list once the one before is complete
  storage::StorageList<int> specialLv0CardList{this, "specialLv0CardList", 1};
  storage::StorageList<int> specialLv1CardList{this, "specialLv1CardList", 2};
  storage::StorageList<int> specialLv2CardList{this, "specialLv2CardList", 3};
};

struct StarBoxInfo : storage::Record {
  storage::StorageList<int> LastCanExchangeList{this, "LastCanExchangeList", 1};
  storage::StorageList<int> CurCanExchangeList{this, "CurCanExchangeList", 2};
};

struct PickCardResult {
  bool isNewCard = false;
  int cardId = 0;  // 0: none could be drawn
};

// The cards of a stage in a season, from 0 on.
std::vector<int> CardsOfStage(int stage, int season);

struct CollectCardsData : storage::StorageModule<CollectCardsData> {
  static constexpr auto ModuleKey = "CollectCardsData";
  static constexpr auto Cloud = storage::UserDataType::collect_cards;

  storage::StorageField<bool> redPoint{this, "redPoint", 1};
  storage::StorageField<int> curLoopNum{this, "curLoopNum", 2};  // the round; 0 counts as 1
  storage::StorageList<CardDataModel> cardList{this, "cardList", 3};
  storage::Lesson<bool> newUserGuideShow{this, "newUserGuideShow", 4};
  storage::StorageField<GachaLimitData> gachaLimitData{this, "gachaLimitData", 5};
  storage::StorageField<int> curCardNum{this, "curCardNum", 6};  // different cards drawn in this round
  storage::StorageField<int> curStarNum{this, "curStarNum", 7};  // what the doubles are worth
  storage::StorageField<SpecialCard> specialCardData{this, "specialCardData", 8};
  storage::StorageField<StarBoxInfo> starBoxInfo{this, "StarBoxInfo", 9};
  storage::StorageList<int> newCardList{this, "newCardList", 10};  // not looked at yet
  storage::StorageField<int64_t> nextRequestCardTime{this, "nextRequestCardTime", 11};
  storage::StorageField<int64_t> nextFreshSendCardTime{this, "nextFreshSendCardTime", 12};
  storage::StorageField<int> alreadySendCardNum{this, "alreadySendCardNum", 13};
  storage::StorageList<PackDataModel> packList{this, "packList", 14};
  storage::StorageList<int> alreadyCollectBook{this, "alreadyCollectBook", 15};  // whose prize was given
  storage::StorageField<int> usePackNumer{this, "usePackNumer", 16};
  storage::StorageField<int> totalSendCardNum{this, "totalSendCardNum", 17};
  storage::StorageField<int> totalReceiveCardNum{this, "totalReceiveCardNum", 18};
  storage::StorageField<int> totalGetCardNum{this, "totalGetCardNum", 19};
  storage::StorageField<int> selfRoundNum{this, "selfRoundNum", 20};  // seasons that the player took part in
  storage::StorageField<int> passLevel{this, "passLevel", 21};
  storage::StorageField<bool> IsAlertFirstOpen{this, "IsAlertFirstOpen", 22};  // this season was announced
  storage::Lesson<bool> CollectionStartGuideShow{this, "CollectionStartGuideShow", 23};
  storage::StorageList<int> alreadyGetFirstXlPackList{this, "alreadyGetFirstXlPackList", 24};
  storage::StorageField<int> CurSkinReward{this, "CurSkinReward", 25};
  storage::StorageField<int> XLWeekNum{this, "XLWeekNum", 26};
  storage::StorageField<int> XLDayConfigID{this, "XLDayConfigID", 27};
  storage::StorageField<int> XLDayInWeek{this, "XLDayInWeek", 28};
  storage::StorageField<std::string> XLEndTime{this, "XLEndTime", 29};
  storage::StorageField<bool> RemoteSwitchInit{this, "RemoteSwitchInit", 30};
  storage::StorageField<bool> RemoteSwitch{this, "RemoteSwitch", 31};
  storage::StorageList<int> LayerList{this, "LayerList", 32};
  storage::StorageField<std::string> LayerTime{this, "LayerTime", 33};
  storage::StorageField<int> LayerID{this, "LayerID", 34};
  storage::StorageDictionary<int, int> NoPickStarDic{this, "NoPickStarDic", 35};
  storage::StorageField<int> ConfigEventID{this, "ConfigEventID", 37};
  storage::StorageField<bool> ConfigEventIDInit{this, "ConfigEventIDInit", 38};
  storage::StorageField<int> migrationVersion{this, "migrationVersion", 44};
  storage::StorageDictionary<int, int> diamondRuleOpenCount{this, "diamondRuleOpenCount", 47};
  storage::StorageDictionary<int, int> diamondRuleGrantCount{this, "diamondRuleGrantCount", 48};
  storage::StorageDictionary<int, int> diamondCardGroupType{this, "diamondCardGroupType", 49};
  // 4: that round is still to begin, after an update; below 0: the round -n has begun, and its free pack is due.
  storage::StorageField<int> pendingCollectCardsRoundStart{this, "pendingCollectCardsRoundStart", 50};
  storage::StorageField<int> lastDiamondRareCardId{this, "lastDiamondRareCardId", 51};
  storage::Lesson<int> diamondGuideState{this, "diamondGuideState", 52};  // 1 started, 2 finished
  storage::Lesson<bool> diamondGuideShownOnce{this, "diamondGuideShownOnce", 53};
  storage::StorageField<int> wonBadge{this, "wonBadge", 220};  // by this album; its box is still to be opened
  storage::StorageField<bool> wasVisited{this, "wasVisited", 221};  // its page, while there was an album

  int Round() const { return std::max(curLoopNum.Get(), 1); }
  void ResetData(int loopNum, bool preservePendingRoundStart = false,
                 bool preserveExistingDiamondGroups = false);
  void TryMigrateCollectCardsData();

  // --- cards and books ---
  void UpdateData(const PickCardResult& result, const std::string& fromWay, int packLv);
  void AddCard(int cardID, int cardNum);  // given by team mates
  void DeleteCard(int cardID);            // one double
  int GetCardNumber(int cardId) const;
  bool HaveCard(int cardId) const { return GetCardNumber(cardId) > 0; }
  int GetMaxCardNumber() const;
  int GetActiveCardNumber() const;
  int GetBookMaxCardNumber(const CollectCardBookTableData& book) const;
  int GetBookActiveCardNumber(const CollectCardBookTableData& book) const;
  int GetBookUnGetCardNumber(int bookId) const;
  int GetBookNewActiveCardNumber(const CollectCardBookTableData& book) const;
  bool IsBookComplete(const CollectCardBookTableData& book) const;
  bool IsComplete() const;
  bool CanClaimRoundReward() const;                         // and all books have given their prizes
  const CollectCardBookTableData* FindPendingBook() const;  // complete, and its prize not given yet
  void TryDeleteNewCard(const std::vector<int>& cardIdList);
  void UpdateRedPoint(bool hasLooked);  // it goes only once the player has looked
  void TryGrantBadgeAfterPick();

  // --- which card is drawn next: CollectCardsData_Pools.cpp ---
  using Pool = std::map<int, std::vector<int>>;  // cards by their stars
  Pool NewCardPool, OldCardPool;
  static int StageSize(int stage);
  void CheckSpecialCardList();
  void ResetSpecialCardList();
  void UpdateCardPool(const std::vector<int>& excluded = {});  // those that the pack holds already
  void TryUpdateGachaLimitData();
  bool IsVxSwitch();
  void ResetVxSwitch();
  int GetCurrentLayerID();
  void TryAddNoPickStar(int cardStar);

  // --- diamond cards: CollectCardsData_Diamonds.cpp ---
  bool IsDiamondCardGroupStateValid() const;
  int GetCurrentDiamondRareCardId() const;
  bool ResetDiamondCardGroups(int previousRareCardId);
  bool EnsureDiamondCardGroups();
  bool NeedDiamondGuideIcon() const;
  bool NeedDiamondGuideBookStep() const;
  void MarkDiamondGuideStarted();
  void MarkDiamondGuideFinished();

  // --- what doubles buy: CollectCardsData_Stars.cpp ---
  void ReSetStarNum();
  void UpdateCurCanExchangeStarBoxList();
  bool CanExchange() const { return !starBoxInfo->CurCanExchangeList.IsEmpty(); }  // the stars buy a box
  bool HaveExchangeRed() const;
  void UpdateStarBoxInfo();
  bool UpdateStarNum(int starNum);  // pays; false, and nothing has changed, when there are too few

  // --- giving and asking: CollectCardsData_Gifts.cpp ---
  static constexpr int kMostGifts = 3;                // a day
  int GetCanSendCardNum();                            // gifts left today
  int64_t GetSendCardCoolDown() const;                // seconds until there are new ones
  int64_t GetRequestCardCoolDown() const;             // seconds until the player may ask again
  void SendCardSuccess(int cardId, const char* way);  // where the player gave it, for reports
  void RequestCardSuccess(int cardId);
  void WaitSinceRequest(int64_t asked);  // when he did, in seconds

  // --- packs: CollectCardsData_Packs.cpp ---
  void AddPack(int packId, const std::string& fromWay, int count, bool isDoubleCallBack);
  void HoldPacks(const std::string& fromWay, const std::string& window);  // those that nothing holds yet
  void FreePacks(const std::string& window);
  std::shared_ptr<PackDataModel> GetPack() const;  // the smallest; null when none may be opened
  void RemovePack(const PackDataModel& pack);
  bool HavePack() const { return GetPack() != nullptr; }
  int PackCount() const;  // of those that may be opened
  bool HasPutOffPack() const;

  // --- read by no feature any more; players have them ---
  storage::StorageField<bool> WaitPopStart{this, "WaitPopStart", 36};

 private:
  std::vector<int> Copies() const;  // by the card's id
  bool m_diamondGuideNeedContinueInSession = false;
};

namespace event {
inline constexpr core::Event<> SendCardSuccess{"SendCardSuccess"};
inline constexpr core::Event<> SendCardFail{"SendCardFail"};
inline constexpr core::Event<> CollectCardsDataChanged{"CollectCardsDataChanged"};
inline constexpr core::Event<> CollectionFuncitonStateUpdate{"CollectionFuncitonStateUpdate"};
}  // namespace event

}  // namespace cards
