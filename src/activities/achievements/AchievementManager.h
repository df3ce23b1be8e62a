#pragma once
// The cups that a player wins in events. Each kind of event has one, which gets finer with every few wins of a run of
// about a month. Cups are worth points, and points bring gifts: at last a frame that only this run gives.
//
//   AchievementManager::Instance().TryAddProgress(AchievementType::WaterRace);    // an event was won: that is all
//   OpenWallOf(row, "team_chat");                                                 // somebody's wall of cups
//
// Points are paid for as the player looks at his wall; a large gift comes as soon as it is reached. Points and gifts:
// AchievementManager_Points.cpp; the game server's copy of all cups: AchievementManager_Server.cpp.
#include <map>

#include "activities/achievements/AchievementData.h"
#include "activities/BaseTimeActivityManager.h"
#include "engine/loop/Task.h"

namespace activities {

struct AchievementCup {
  int level = 0;                 // 0: not won yet
  int levels = 0;                // the finest
  int progress = 0, needed = 0;  // wins towards the next one
  bool IsFull() const { return level >= levels; }
};

class AchievementManager
    : public TimeActivityOf<AchievementManager, AchievementDiffcultyData, Poster_AchievementSystem> {
 public:
  using Wins = std::map<AchievementType, int>;
  AchievementManager();

  void TryAddProgress(AchievementType type);
  // Of anybody; none: no answer.
  static engine::Task<std::optional<Wins>> QueryPlayerInfo(std::string userId);
  bool ActivityIsOpen() { return IsOpen() && HaveDifficultyConfig(); }
  bool SelfDataInit() const;  // what other phones have won is known here, too

  // --- cups ---
  static const std::vector<AchievementType>& AchievementShowList();
  static const AchievementTableData* GetAchievementCfg(AchievementType type);  // null: it has no cup
  int GetTotalProgress(AchievementType type) const;
  AchievementCup GetCup(AchievementType type, int wins) const;
  AchievementCup GetCup(AchievementType type) const { return GetCup(type, GetTotalProgress(type)); }
  int GetAchievementCountByLevel(int level) const;  // kinds of cups that have come so far
  std::string GetCupSprite(AchievementType type, int level) const;
  std::string GetTrophyName(AchievementType type, int level) const;
  static std::string GetEventName(AchievementType type);
  static std::string GetAchievementEsString(AchievementType type, int wins);  // for reports

  // --- their events ---
  static ActivityManagerBase* EventOf(AchievementType type);  // null: it isn't there
  static bool IsLock(AchievementType type);
  static int GetActivityOpenLv(AchievementType type);  // 0: no level opens it

  // --- points and gifts ---
  int GetPointByIndex(AchievementType type, int level) const;
  int GetCurrentAchievementPoint() const { return Data().PointData->Point; }
  bool IsPointRewardGranted(int stageId) const { return Data().PointData->Claimed.Contains(stageId); }
  int GetCurHeadIcon() const { return Data().CurHeadIcon; }  // the frame of this run; 0: there is none
  bool OffersLook(int headIconId) override { return GetCurHeadIcon() == headIconId; }
  int GetFrameRewardBundleId() const { return Data().CurRewardID; }
  Wins GrantPointOnPageOpen();  // what was paid for now, by kinds

  // --- the player's look at them ---
  bool HaveWarning();  // there is something new on his wall
  bool IsNew(AchievementType type) const { return Won().WarningList.Contains(int(type)); }
  int GetSeenProgress(AchievementType type) const { return Won().RecordDic.Get(int(type)); }
  void ClearWarning();
  AchievementType TakeNewCup();  // to be celebrated, with all others that are new

 private:
  static M3AchievementData& Won() { return M3AchievementData::Instance(); }
  bool HaveDifficultyConfig();
  int MetalOf(AchievementType type, int level) const;

  // --- its run ---
  void OnOpen() override;
  void TakeFrame();
  void Tick() override;
  void OnReady() override;
  bool OnSettle() override;
  void OnEndSeen();
  bool IsOfThisRun() const;

  // --- wins ---
  void AddProgress(AchievementType type);
  void ShowWhatIsNew();
  void OnConnectedGameServer();
  engine::Task<> Sync(engine::CancelToken);
  void Take(const Wins& fromServer);
  void TellServer();
  engine::Task<> Report(engine::CancelToken owner);

  // --- points ---
  int GetUngrantedPoint(AchievementType type) const;
  int GetUngrantedPointTotal() const;
  void GrantPointRewardsUpTo(int points);
  static int FrameOf(int bundleId);  // 0: it holds none
  bool TryGetAchievementFrame();
  void TryGrantFinalStageReward();
  bool HasPendingFinalStageToFly() const;
  void TryShowAchievementFrameCompletePop();
  void TryPopPointFlyPage();
  void TryDoUpgradeLogic();

  bool m_selfDataInit = false;
  engine::CancelSource m_sync, m_report;
};

namespace event {
inline constexpr core::Event<> RefreshAchievementWarning{"RefreshAchievementWarning"};
inline constexpr core::Event<> AchievementCollectFlyFinished{"AchievementCollectFlyFinished"};  // at the head
inline constexpr core::Event<> OnAchievementOpenClose{"OnAchievementOpenClose"};  // the player knows of it
}  // namespace event

}  // namespace activities
