#pragma once
// The land under clouds. Won levels and time bring energy; on the land it clears obstacles, and behind them lie coins,
// further areas and the goals of tasks. A chapter that is done brings a box.
//
//   FogExplorationActivityManager& event = FogExplorationActivityManager::Instance();
//   event.GoOnFogExploration();                       // the player goes there
//   if (event.TryUnlockItem(12)) ...                  // pays, and keeps all that follows in one step
//
// It knows nothing of pictures: the things on the land follow FogExplorationEvents.h, and a whole land can be played
// without one. What is open never opens again, whoever asks.
#include "activities/CollectingEvent.h"
#include "exploration/FogExplorationActivityData.h"
#include "exploration/FogExplorationEvents.h"
#include "exploration/FogExplorationLand.h"
#include "exploration/FogExplorationTaskTables.h"

namespace exploration {

using namespace activities;

struct FogFilm;

// Energy grows by one each interval, up to a cap. `since` is until when it has done so.
struct GrownEnergy {
  int count = 0;
  int64_t since = 0;
  int secondsToNext = 0;
};
GrownEnergy Grow(int count, int64_t since, int64_t now, int cap, int interval);

struct ChapterProgress {
  int chapter = 1;
  int done = 0, total = 0;  // tasks
  float Share() const { return total > 0 ? float(done) / float(total) : 0; }
};

class FogExplorationActivityManager
    : public activities::CollectingEvent<activities::TimeActivityOf<
          FogExplorationActivityManager, FogExplorationActivityData, Poster_FogExploration>>,
      public LandRecords {
 public:
  static constexpr int CoinItemId = 11, EnergyItemId = 252;
  FogExplorationActivityManager();
  using TimeActivityOf::Data;

  // --- things on the land: FogExplorationActivityManager_Land.cpp ---
  const FogExplorationLand& Land() const;
  bool TryUnlockItem(int itemId);  // false: not yet, or energy is missing, and the player is offered some
  bool IsItemUnlock(int itemId) const override;
  bool IsCloudAreaUnlocked(int areaId) const override;
  bool IsTaskDone(int taskId) const override;
  bool IsTaskCompleted(int taskId) const;                    // and ticked off, as its region's turn has come
  bool IsItemUnlock(const std::vector<int>& itemIds) const;  // all of them
  int GetCurUnlockCloudMaxID() const;
  int GetMultiProgressItemStage(int itemId) const;        // stages paid
  int PriceOf(const FogExplorationItemData& item) const;  // in energy, now
  bool CanSpendEnergy() const;                            // there is enough for something
  bool IsShown(int itemId) const override;  // one that begins hidden: a film has shown it, or is about to
  void RevealWhatFilmsShow();  // of begun chapters and open things, whether or not they were watched
  void KeepWhatFilmChanges(const FogFilm& film);  // as it is in its end

  // --- coins that lie there ---
  int GetTotalCoinItemCount() const;
  int GetClaimedCoinItemCount() const;
  int GetTotalClaimableCoinAmount() const;  // in open areas
  bool IsAllCoinItemsClaimed() const { return GetClaimedCoinItemCount() >= GetTotalCoinItemCount(); }
  float GetCoinItemClaimedRatio() const;
  const FogExplorationItemData* NextCoinItem() const;  // the next to be picked up; null: none is left

  // --- tasks: FogExplorationActivityManager_Tasks.cpp ---
  std::vector<const TaskRow*> CurMapRegionTaskDatas() const;  // of the region that the player is in
  int RemainingOf(const TaskRow& task) const;                 // things still to open
  bool IsAllMapTasksCompleted() const;
  int GetCurrentChapter() const;
  ChapterProgress GetChapterProgress(int chapter) const;
  int GetChapterRewardId(int chapter) const;
  int ChapterToShow() const { return Data().ChapterToShow; }  // done, and its box not yet seen; 0: none
  void ShowChapterCompleteTaskPanel();                        // once there is a quiet moment
  void OnChapterShown();                                      // it is now
  const TaskRow* LastCompletedTask() const;                   // that the list of tasks hasn't ticked off yet
  void ConsumeLastCompletedTask() { m_lastCompletedTask = 0; }
  int GetMaxCompletedTaskId() const;
  int GetMinUnfinishedTaskId() const;

  // --- a task's path ---
  const TaskRow* TaskWithPathOver(int itemId) const;  // of this region; one that ends there comes first
  int FirstLockedOf(const TaskRow& task) const;       // 0: all of it is open

  // --- energy: FogExplorationActivityManager_Energy.cpp ---
  int GetCurEnergyCount() const { return GrownByNow().count; }
  int GetEnergyNaturalCap() const;
  int GetEnergyRegenIntervalSec() const;
  int GetPassLevelBaseEnergy() const;
  int EnergyOfNextWin() const;                             // from home
  int GetCurCollectScore() { return CollectedInLevel(); }  // of the level that is played
  float GetDifficultyConfigValue() const;                  // of this chapter
  bool IsEnergyAtNaturalCap() const { return GetCurEnergyCount() >= GetEnergyNaturalCap(); }
  int EnergyRegenTimer() const { return GrownByNow().secondsToNext; }  // seconds until the next one
  void ChangeEnergyCount(int change, bool notify = true);
  // Given or bought. But on the land, what comes once a run is over waits for the next one.
  void CreditEnergy(int energy);
  bool TrySpendEnergyToUnlock(int consume);
  int GetTodayCoinBuyEnergyCount() const { return Data().CoinBuyEnergyData->DailyCoinBuyEnergyCount; }
  const FogExplorationVXCoinBuyEnergyTier* GetNextCoinBuyEnergyTier() const;  // null: none is left today
  bool TryCoinBuyEnergy();

  // --- what the counters show: without what still flies there ---
  int GetDisplayEnergyCount() const;
  int GetDisplayCoinCount() const;
  void BeginInFlight(bool isCoin, int amount);
  void LandInFlight(bool isCoin, int amount);
  void ResetInFlight();

  // --- there and back ---
  void GoOnFogExploration();
  void GoOutFogExploration(std::function<void()> atHome = {});
  void OnLandEntered();  // what is due there since the last visit
  bool CanForceClose() const { return IsAllMapTasksCompleted() && IsAllCoinItemsClaimed(); }
  void SettleLeaveAndClose();  // pays the coins that still lie there, and ends the run

  // --- what its windows ask and tell ---
  void TryShowStartPopup();
  void OnStartPageShown();
  bool TryShowEndFirst();  // to who comes when it is over, and hasn't been told
  // He is told anew if the game ends while he is there.
  void OnLastVisit() { Data().PopupData->HasShownEndPopup = false; }
  std::string RemainTimeString() const;
  void MarkIconManualClicked() { Data().PopupData->HasClickedIconManually = true; }
  void MarkTaskCompleteRetentionShown() { Data().PopupData->HasShownTaskCompleteRetention = true; }
  bool NeedShowRedDot() const;
  void MarkRedDotClicked();
  bool NeedsIconGuide() const;  // in place of the first start page; a tap there opens that
  void OnIconGuideEnds();

  // --- reports: FogExplorationActivityManager_Reports.cpp ---
  std::string PageFrom = "icon", BuyEnergyPageFrom = "icon";  // from where the next page is opened
  void LogShowEvent() const;
  void LogStartPopupShowEvent() const;
  void LogRuleShowEvent() const;
  void LogBuyEnergyShowEvent() const;
  void LogRetentionShowEvent() const;
  void LogStorySkip(const std::string& film) const;

  // --- its icon ---
  std::string BuffIcon() const override { return "ui_itemnumicon_fogexplorationenergy"; }
  int RedPointCount() override { return NeedShowRedDot() ? GetCurEnergyCount() : 0; }
  bool HasPrizeToTake() override { return false; }

 private:
  using Values = std::vector<std::pair<std::string, std::string>>;

  void OnOpen() override;
  void OnReady() override;
  bool OnSettle() override;
  void OnClose() override;
  void Tick() override;
  bool IsAllWon() const override { return CanForceClose(); }
  int CollectedInLevel() override;
  void OnCollected(int energy) override;
  void ShowEndPage(bool isAskedFor);
  void OnLevelEnds(LevelEnd end) override;
  void OnNewDay();
  GrownEnergy GrownByNow() const;
  void GrowEnergy();
  int64_t TimeToGrow();

  struct Opened;
  void Open(const FogExplorationItemData& item, Opened& opened);  // and what opens with it
  void Give(const FogExplorationItemData& item);
  bool UpdateTasks();  // counts, and goes on as often as a region is done: true when it did
  bool UpdateRegions();
  void CompleteIfDone(const TaskRow& task);
  void KeepRemaining(const std::vector<const TaskRow*>& tasks);
  void CompleteChapter();
  void SendAllClaimableCoinRewards();
  bool IsClaimable(const FogExplorationItemData& item) const;  // coins that lie in an open area
  void UpdateMultiprogressItemStage(int itemId, int stage);
  void NotifyDisplay() const;
  static int64_t Now();  // seconds since 1970, by the player's clock

  enum class Common { None, Run, Core, CoreAndState, Full };
  void Report(const char* name, Values values, Common common = Common::None) const;
  void LogClickItemEvent(const FogExplorationItemData& item) const;

  int64_t m_lookedAt = 0, m_grownUntil = 0;
  int m_inFlightEnergy = 0, m_inFlightCoin = 0;
  int m_redDotClickCount = 0;
  int m_lastCompletedTask = 0;
  std::string m_finishReason;
};

inline FogExplorationActivityManager& Event() { return FogExplorationActivityManager::Instance(); }

}  // namespace exploration
