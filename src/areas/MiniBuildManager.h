#pragma once
// The place behind home that the player puts in order: which area is built now, what can be built there and
// at what price, what it brings, and when the next area opens. The player's data hold what was built (bit
// BuildId - 1 of MiniBuildFinishBuild) and which areas are finished; all else follows from these and the
// tables.
//
//   MiniBuildManager& build = MiniBuildManager::Instance();
//   for (const MiniBuildTaskConfigData& task : build.GetCurBuildList()) ...
//   if (build.PayTask(buildId)) ...
//
// What is seen of it stands in AreaScene.h.
#include <optional>
#include <string>
#include <vector>

#include "areas/MiniBuildTaskConfigData.h"
#include "core/SingletonBase.h"
#include "rewards/RewardCheckManager.h"

namespace areas {

class MiniBuildManager : public core::SingletonBase<MiniBuildManager> {
 public:
  static constexpr int kFirstArea = 1;  // came with the game, and stands in for one that is still on its way

  using AreaList = std::vector<const MiniBuildAreasData*>;

  void Init();        // at login
  void OnRelaunch();  // the player's data were replaced
  void RefreshAllData();
  void OnUpdateMaxOpenLevel();
  std::string CurrentAreaContent() const;  // the group of assets that it is shown with

  // --- the area that is built now ---
  const MiniBuildAreasData* GetCurAreasCfg() const;  // null without tables
  int GetCurrencyCount() const;
  TaskList GetCurBuildList() const;  // what can be built now: tier by tier
  int CanBuildCount() const;         // how many of these the player can pay for together
  std::optional<MiniBuildTaskConfigData> GetConfigByBuildId(int buildId) const;
  int GetCurAreasBuildCount() const { return int(CurrentTasks().size()); }
  int CurAreasFinishTaskCount() const;      // paid tasks
  int FinishTaskCount() const;              // in all areas
  int SpentCurrency() const;                // for these
  int GetCurAreasBuildFinishCount() const;  // without the one that is being built before the player's eyes
  bool IsAllBuildTaskFinish() const;
  bool IsFinishAllBuild() const;  // and there is no other area
  bool IsUserBuildFinishTaskLegal();
  void ResetUserBuildFinishTask();

  // --- payment: stored as a whole, or not at all ---
  enum class Gift { None, HalfWay, End };
  std::optional<Gift> PayTask(int buildId);  // none when the player can't
  bool RapidBuildCurArea();                  // all that is left of it

  // --- all areas ---
  const MiniBuildAreasData* GetAreasConfigData(int areasId) const;  // null when there is none
  bool GetAreasIsFinish(int areasId) const;
  AreaList GetAreasDisplayList() const;  // ahead, the last one first; the current one; finished ones
  int GetCurAreasIndex() const;          // in that list
  const MiniBuildAreasData* GetNextAreasCfg() const;
  int GetAreasOrderById(int areasId) const;  // the how-manieth for this player, from 1
  int GetAreasConsumeById(int areasId) const;
  TaskList GetBuildListByAreasId(int areasId) const;
  TaskList GetReViewBuildListByAreasId(int areasId) const;  // in the order of the film
  bool IsAreaUnlockedByLevel(const MiniBuildAreasData& area) const;
  int GetMaxValidLevel() const;
  bool IsExistTargetAreaData(int areasId) const;  // its pictures are on the phone, or their download starts
  bool CheckIsCanUnlockAreas() const;
  bool IsShowNetWorkTag() const;  // it could be unlocked, but isn't on the phone yet
  void UnlockNextAreas();
  void CheckAllAreas();
  void ClearUnusedAreasRes();
  int GetBuildCompleteCount() const { return int(FinishedAreas().size()); }
  int GetTotalLeftAreaCount() const;  // tasks
  std::string GetCurAreasNameForES() const;

  // --- gifts ---
  rewards::RewardList GetAreasHalfReward(int areasId) const;
  rewards::RewardList GetAreasEndReward(int areasId) const;
  bool IsRewardBoxGot(Gift gift) const;  // after the building has been seen
  rewards::RewardList GetCurAreaLeftRewardList() const;
  int GetCurAreaCost() const;
  bool CanUseRapidBuild() const;
  void TryReplenishDiamond();
  bool HasRapidRewardWaitShow = false;

  // --- ways into it ---
  void OnHomepageClickBuild();
  void OfferNextArea();          // free to unlock, after the film of the last one
  void OpenMiniBuildForBuild();  // after a won level
  void CheckMiniBuildOpenGuide();
  void TryOpenGuide();
  void SendMiniBuildGuideCurrency();  // the first task is a gift
  bool IsCommonGuide = false;         // the build button is being pointed at

  // --- reports ---
  std::string GetCurrentAreaBuildProgress() const;  // percent
  void BuryPointBuildTaskShowNew() const;
  void BuryPointCurrencyLackShow(int buildPrice) const;

 private:
  friend class core::SingletonBase<MiniBuildManager>;
  MiniBuildManager();

  void OnConnectivityChanged(bool isConnected);
  TaskList CurrentTasks() const;
  std::vector<int> FinishedAreas() const;  // in the order in which they were finished
  AreaList Sequence() const;               // all areas as this player meets them
  int HalfWay() const { return (GetCurAreasBuildCount() + 1) / 2; }
  int LatestTier() const;
  void Record(const MiniBuildTaskConfigData& task);
  void AppUpgradeHandler();
  void RestartFirstArea(int order);
  void OpenActivity();
  void RepairFinishAreasData();
  void SetFinishedAreas(const std::vector<int>& areas);
  void OpenMiniBuild(bool isClick);
  void ReportPayment(const MiniBuildTaskConfigData& task) const;

  bool m_isInitSuccess = false;
};
inline MiniBuildManager& Build() { return MiniBuildManager::Instance(); }

}  // namespace areas
