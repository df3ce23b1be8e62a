#pragma once
// The knock ball event. Won levels bring balls; a cannon shoots them at towers, and each tower that is down brings a
// prize. Who gets nowhere at a level gets more balls and harder shots. KnockBallMapRoot is the game itself.
//
//   KnockBallActivityManager& event = KnockBallActivityManager::Instance();
//   if (event.TryConsumeBalls(event.LevelOpenCost())) ...     // a level begins
//   event.RecordLevelPassed(levelId, loop);                   // and is won
//
// A run is played in one of two ways: a level costs balls and brings its own, or each shot takes one of the player's
// (IsAutoPlayMode); there a level that was left goes on later.
#include "activities/buffs/OwnMagnification.h"
#include "activities/CollectingEvent.h"
#include "events/knockball/game/KnockBallLevelData.h"
#include "events/knockball/KnockBallActivityData.h"
#include "events/knockball/KnockBallEvents.h"
#include "events/knockball/KnockBallTables.h"

namespace events {

enum class KnockBallGuideStep { None, Icon, StartBtn, FireViewport };

// A card that introduces something new.
struct KnockBallInstructionEntry {
  int IconId = 0, NicknameId = 0, DescId = 0;
};

class KnockBallActivityManager
    : public CollectingEvent<
          TimeActivityOf<KnockBallActivityManager, KnockBallActivityData, Poster_KnockBall>>,
      public activities::IOwnHardLevels {
 public:
  static constexpr const char* CollectIconItemImgName = "ui_knockball_ball_icon";
  KnockBallActivityManager();

  // --- its levels ---
  int LoopNum() const { return Data().loopNum; }
  int NextLevelId() const;
  int CurrentGroupId() const { return Data().currentGroupId; }
  int PassedLevelIndex() const { return Data().passedLevelIndex; }
  int DisplayGroupId() const;
  std::vector<KnockBallLevelRewardTableData> DisplayGroupLevels() const;
  int DisplayNodeLevelCount() const;  // all but the last
  bool IsAllLevelsPassed() const;
  bool IsGroupFinalLevel(int levelId) const;
  // In the run in which it was begun: a later one's own levels stay as they are.
  void RecordLevelPassed(int levelId, int loop);
  void SettleOver() { End(); }  // the last balls are spent, or the last prize is taken

  // --- balls: KnockBallActivityManager_Balls.cpp ---
  int BallCount() const { return Data().ballCount; }
  int LevelOpenCost() const { return Data().openNum; }
  bool IsAutoPlayMode() const { return Data().configId == 1; }
  bool HasSpendableBalls() const;
  void AddBalls(int count);
  bool TryConsumeBalls(int cost);

  // --- the same level again and again ---
  void NotifyLevelEntered(int levelId);
  void ResetStreakProtection();
  float CurrentBallMomentumScale() const;
  int CurrentLevelBonusBalls() const;

  // --- a level that was left, or in which the game was closed ---
  static std::string ResumeFilePath();
  void SaveResumeSnapshot(int levelId, const KnockBallLevelData& level) const;
  bool HasResumeSnapshot(int levelId) const;
  // It stays until the next one is written. Balls that were shot since it was come back with it.
  std::optional<KnockBallLevelData> TryTakeResumeSnapshot(int levelId);
  static void ClearResumeSnapshot();

  // --- what its windows ask and tell: KnockBallActivityManager_Pages.cpp ---
  void MarkIconClicked() { Data().iconClicked = 1; }
  bool NeedGuide(KnockBallGuideStep step) const;
  void OnFinishGuide(KnockBallGuideStep step) { Data().guideStep = int(step); }
  std::vector<KnockBallInstructionEntry> CollectPendingInstructions(
      const std::vector<int>& itemIds, const std::vector<KnockBallLevelFeatureType>& features) const;
  void MarkIconIntroduced(int iconId);
  void LogOpenEvent(std::string_view from, int levelId) const;

  // --- its icon ---
  int ShowBallCount() { return BallCount() - CurrentCollectNum(); }  // what flies there comes later
  int RedPointCount() override { return Data().iconClicked ? 0 : kOnlyNew; }
  std::string BuffIcon() const override { return "ui_icon_collect_item_knockball"; }
  bool IsValidForHardLevel() const override { return false; }  // they bring more balls as it is
  int HardLevelMagnification() const override;

 private:
  using Values = std::vector<std::pair<std::string, std::string>>;

  void OnOpen() override { TryInitActivityData(); }
  void OnClose() override;
  bool OnSettle() override;
  void Tick() override;
  bool IsAllWon() const override { return IsAllLevelsPassed(); }
  void OnReady() override;
  bool IsPageWanted() override;
  void OnPageShown() override;
  int CollectedInLevel() override;
  void OnCollected(int balls) override;

  void TryInitActivityData();
  int ResolveGroupIdForNewLoop();
  int GetFrameworkGroupId() const;
  int ParseGroupId(const std::string& themeId) const;  // the last run's group, where that is none
  void GrantLevelReward(int levelId) const;

  void OnBallFired(int ballsLeft);
  void TakeBack(int shots);
  void TakeBackLostBalls();  // that flew as the game was closed
  void OfferLastBalls();
  void TryAutoPopUI();
  bool TryAutoPopUIByUnclickedIcon();
  void Report(const char* name, int levelId, Values more) const;

  int m_initializedLoopNum = 0;  // the run that this start of the game knows
  int m_sessionPassCount = 0;    // levels won since then
  bool m_sessionUnclickedIconPopped = false;
};
inline KnockBallActivityManager& KnockBall() { return KnockBallActivityManager::Instance(); }

}  // namespace events
