#pragma once
// The card collection: packs come from everywhere in the game, their cards fill the books of an album, and each book
// has its prize. Once the album is full the next round begins with fresh pages.
//
// A season lasts two months; it is the run of the event. Whatever is won is given and marked in one step, and the
// windows only show it.
#include <string>
#include <vector>

#include "activities/BaseTimeActivityManager.h"
#include "analytics/Report.h"
#include "cards/CollectCardsData.h"
#include "cards/Poster_CollectCards.h"
#include "rewards/RewardCheckManager.h"

namespace cards {

namespace CollectCardsContentType {
enum : int { PopTitle = 1, PopDesc = 4, FinishingTitle = 7 };
}

class CollectCardsMgr
    : public activities::TimeActivityOf<CollectCardsMgr, CollectCardsData, Poster_CollectCards> {
 public:
  static constexpr int FREE_PACK_ID = 3;  // of each round
  static constexpr const char* kFromWay = "collection";

  CollectCardsMgr();
  bool IsBegun();            // it goes on, and the player has been told
  bool GetActivitySwitch();  // and it can be shown
  // Otherwise rewards hold something else in their place.
  bool TakesCards() { return IsBegun() && !Data().IsComplete(); }
  bool AwaitsPictures() { return IsUnderWay() && !IsOpen(); }  // and its packs with it
  bool CheckGuide() { return GetActivitySwitch() && !Data().CollectionStartGuideShow; }

  // --- seasons and rounds ---
  int GetCollectCardLoopNum() const;                     // the season, from 1 on
  int GetLoopNum() const;                                // its entry in the lists of the tables
  static int GetConfigLoopIndex(int loopIndex);          // after the eighth season the last six come again
  int GetAlbum() const { return GetLoopNum() % 3 + 1; }  // three take turns
  int GetCurrentRound() const { return Data().Round(); }
  bool IsAtGrandStage() const { return GetCurrentRound() > 1; }
  int LeftToDo() const override { return Data().GetMaxCardNumber() - Data().GetActiveCardNumber(); }
  int GetPosterEventId();
  int GetSkinRewardID();  // what the album gives in this round; 0: nothing, and there is no round
  rewards::RewardList GetSkinRewardData(bool replaceReward);
  int GetCurBadgeRewardID();
  bool OffersLook(int headIconId) override;  // in one of its rounds
  void OnVisit();                            // the player opens the album's page
  void OnCollectCardsStartShown();           // the round's free pack is the player's

  // --- what is shown of it ---
  void OpenPacksAtHome(const std::function<void()>& then = {});  // when their turn comes there
  void OpenPacks(int title, std::function<void()> then);  // one after the other; then at once when none waits
  void OpenAllPack();                                     // without a window, and gives what is won by it
  void OfferPrizes();  // of books that are full, and of the album, when their turn comes among home's pop-ups

  // --- packs: CollectCardsMgr_Picking.cpp ---
  // Those among the rewards.
  void AddPacks(const rewards::RewardList& given, const std::string& fromWay, bool isDoubled);
  std::vector<int> TryPickCards(int packLevel, bool isXL, const std::string& fromWay);
  static int GetCardNumInPack(int packLevel, bool isXL);
  std::vector<int> OpenPack(const PackDataModel& pack);  // its cards are in the album, and it is gone
  bool IsRequestableCard(int cardId) const;
  bool HasAnyRequestableCard() const;
  std::vector<int> GetRequestableCardIds(const CollectCardBookTableData& book) const;
  bool IsChooseableCard(int cardId, int wildCardType) const;
  std::vector<int> GetChooseableCardIds(const CollectCardBookTableData& book, int wildCardType) const;
  bool HasAnyChooseableCard(int wildCardType) const;

  // --- the hour of bigger packs: CollectCardsMgr_BigHour.cpp ---
  bool IsXLWeek();
  double GetXLRemainTime();
  double GetAnnouncedXLTime();  // the same, once the player knows of it

  // --- names of pictures and texts: CollectCardsMgr_Looks.cpp ---
  int GetThemeId() const;
  int GetSkinBookRewardID(const CollectCardBookTableData& book) const { return EntryOf(book.RewardIDList); }
  int GetSkinBookNameID(const CollectCardBookTableData& book) const { return EntryOf(book.NameIDList); }
  int GetSkinBookColor(const CollectCardBookTableData& book) const { return EntryOf(book.ColorList); }
  int GetSkinCardNameID(const CollectCardTableData& card) const { return EntryOf(card.NameIDList); }
  int GetContentDictionaryID(int contentType) const {
    return GetContentDictionaryID(contentType, GetCurrentRound());
  }
  int GetContentDictionaryID(int contentType, int round) const;
  std::string GetCardBgName(const CollectCardBookTableData& book) const;  // a colour, for what is of any size
  std::string GetCardSceneName(
      const CollectCardBookTableData& book) const;  // painted, for what is as high as a card
  std::string GetCardIconName(const CollectCardTableData& card) const;
  std::string GetBookIconName(const CollectCardBookTableData& book) const;
  int GetDefaultNickNameStyleID() const;      // of who gives a card, and has chosen none; 0: the usual one
  std::string GetTopMainTextureName() const;  // the page's ground

  // --- reports: CollectCardsMgr_Reports.cpp ---
  void Es_CollectionShow();
  void Es_CollectionCardClaim(int cardId, const std::string& fromWay, int packLv);
  void Es_CollectionRewardsClaim(int bookID);
  void Es_CollectionStarChestClaim(int starNum);
  void Es_Collection_Finish();
  void EsCollectionCardSend(const char* way);
  void EsCollectionCardRequest();
  void Es_WildCardClaim(const std::string& rewardsFrom, int wildCardType);
  void Es_WildCardPopShow(const char* pageFrom);
  void Es_WildCardClick(int cardId);

  void OnLevelEnds(activities::LevelEnd end) override;

 private:
  std::vector<std::string> HotfixGroups() const override;
  void OnOpen() override;
  void OnReady() override;
  bool OnSettle() override;
  void OnClose() override;
  void Tick() override;
  bool VxConfigSwitch();
  void BeginRound(int round);
  void SettlePrizes();
  void AnnounceRound();
  std::vector<std::function<void()>> m_afterPacks;
  bool m_hasOfferedStars = false;  // that end with this round

  struct Draws;
  PickCardResult PickNewCard();
  bool GetIsNewCard();
  int GetCardStar(const CollectCardsData::Pool& pool);
  int GetCardId(const std::vector<int>& ids);
  std::vector<PickCardResult> TryPickDiamondCards(int packLevel);

  bool IsXLDay();
  int GetCurrentWeekNum() const;
  int GetCurrentWeekDay() const;
  int EntryOf(const std::vector<int>& seasons) const;
  void ReportWithCounts(const char* event, analytics::Parameters first, analytics::Parameters last);
};

}  // namespace cards
