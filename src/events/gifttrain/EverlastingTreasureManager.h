#pragma once
// A train of gifts, from Monday to Wednesday. The first wagon may be emptied, then the train pulls up by one. Some
// wagons cost money, and behind each stand free ones. Lollies on the way fill a jar, with a gift at every mark.
#include <optional>

#include "analytics/Report.h"
#include "config/Table.h"
#include "shop/offers/OfferPage.h"
#include "storage/StorageModule.h"

namespace events {

struct EverlastingTreasureTableData {
  int ID = 0;  // its place in the train, from 1 on
  bool IsPurchase = false;
  int ShopID = 0;                                      // of one that is sold
  int ActivityType = 0, RewardID1 = 0, RewardID2 = 0;  // of earlier trains; nobody reads them
  int RewardID3 = 0;
  int LollyScore1 = 0, LollyScore2 = 0;  // nobody reads them
  int LollyScore3 = 0;
  FIELDS(ID, IsPurchase, ShopID, ActivityType, RewardID1, RewardID2, RewardID3, LollyScore1, LollyScore2,
         LollyScore3)
};
using EverlastingTreasureTable =
    config::Table<EverlastingTreasureTableData, &EverlastingTreasureTableData::ID>;

struct EverlastingTreasureRewardTableData {  // a mark on the jar
  int ID = 0;
  int ActivtyType = 0;  // nobody reads it
  int RewardID = 0;
  int Score = 0;  // lollies since the mark before
  FIELDS(ID, ActivtyType, RewardID, Score)
};
using EverlastingTreasureRewardTable =
    config::Table<EverlastingTreasureRewardTableData, &EverlastingTreasureRewardTableData::ID>;

struct LollyProgress {
  int score = 0, needed = 0;  // since the last mark, and up to the next one
  int index = 0;              // of the next one; the last one once all are reached
  int rewardId = -1;
};

struct EverlastingTreasureData : storage::StorageModule<EverlastingTreasureData> {
  static constexpr auto ModuleKey = "EverlastingTreasureData";
  // To which the player's stage belongs, as the timetable counts them.
  storage::StorageField<int> run{this, "run", 0};
};

class EverlastingTreasureManager : public shop::OfferOf<EverlastingTreasureManager> {
 public:
  EverlastingTreasureManager();
  std::string GetEventTimeIds() const override;

  // --- its wagons: the stage is the first one's place ---
  int Stage() const;
  static const EverlastingTreasureTableData* Wagon(int stage);  // null: there are no more
  static int GetUnClaimNum(int stage);  // that may be emptied now, before the next one that is sold
  bool IsAlreadyGetAllReward() const { return !Wagon(Stage()); }
  // The first one was tapped. False: nothing comes of it.
  bool OnDealPurchase(int stage, float standingSeconds);

  // --- its lollies ---
  int GetAlreadyHaveLollyScore() const;
  static LollyProgress GetProgressShow(int total);
  static bool IsAlreadyGetAllScore(int total);
  static std::string BoxLook(int rewardId);  // empty: the gift itself is shown

  // --- it opens by itself with the first run, and after some levels ---
  bool CheckCyclePop();
  void PurchasePopWindow();
  void OnLevelBegins() override;

  int RedPointCount() override { return GetUnClaimNum(Stage()); }
  void OnPageLeft();
  activities::EventTokens TokensLeft() const override;  // free wagons that were paid for with one before them
  std::vector<int> ShopIds() const override { return {}; }  // its page has a button on each wagon
  std::string Run() const override;
  std::string RunOf(const shop::StoreWaresInfo& ware) const override;  // none: it isn't the first wagon
  rewards::RewardList ContentsOf(const shop::StoreWaresInfo& ware) const override;
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override {
    return {"EverlastingTreasure_Page_Show", "EverlastingTreasure_Page_Close"};
  }
  void ReportShown(const std::string& from) const override;
  void OnRemoteChangeStage(int run, int stage, int activityType);

 private:
  void OnOpen() override;
  void OnClose() override;
  bool OnSettle() override;
  bool IsAllWon() const override { return IsAlreadyGetAllReward(); }
  bool IsPageDue() override;
  void OnPageShown() override;
  void OnNewDay();
  rewards::RewardList PullUp(bool isParked = false);     // the first wagon is empty; what its mark brings
  void EmptyWhatIsPaid(rewards::RewardList given = {});  // shown together with what was given before
  analytics::Parameters WithRun(analytics::Parameters values) const;
};

}  // namespace events

namespace config::GameTable {
inline events::EverlastingTreasureTable EverlastingTreasureTableAsset;
inline events::EverlastingTreasureRewardTable EverlastingTreasureRewardTableAsset;
}  // namespace config::GameTable
