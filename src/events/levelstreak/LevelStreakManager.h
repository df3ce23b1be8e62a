#pragma once
// Levels won in a row, without end in time: a badge that grows with them, and a page after a win that is
// something special: the first of a day, a new record, a milestone.
//
//   auto& streak = LevelStreakManager::Instance();
//   if (streak.HasSettlementPageType()) streak.OnOpenLevelStreakPage([] { ... });   // before the card
#include "activities/ForEvents.h"
#include "activities/IActivity.h"
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "events/levelstreak/LoginStreak.h"
#include "events/levelstreak/StreakNumData.h"
#include "level/windows/end/SaveDialogTable.h"

namespace events {

class LevelStreakManager : public IActivity, public core::SingletonBase<LevelStreakManager> {
 public:
  enum class SettlementPageType { None, FirstWin, BestRecord, Milestone, NormalSettlement };

  void Init();  // once the player is signed in
  void OnLevelBegins() override { m_isLongOneLost = false; }
  void OnLevelEnds(LevelEnd end) override;  // longer by one, or over
  void TrySilentClaimPendingReward() { FirstWins.TrySilentClaimPendingReward(); }

  static bool IsStreakFeatureEnabled();
  static int StreakNum() { return StreakNumData::Instance().streak_num; }
  static int HighestStreak() { return StreakNumData::Instance().highest_streak; }
  static int GetStreakTier(int streak);  // 1 to 6
  static std::string GetStreakBadgeSpriteName(int streak);
  // The last win was the best, and not just the player's first streak.
  bool IsCurrentStreakNewRecord() const { return m_isCurrentStreakNewRecord; }
  static bool IsLong();                                   // enough to be missed
  bool IsLongOneLost() const { return m_isLongOneLost; }  // with the level that has just ended
  static std::optional<level::LevelStake> AtStake();

  SettlementPageType PageType() const { return m_pageType; }
  bool HasSettlementPageType() const { return m_pageType != SettlementPageType::NormalSettlement; }
  void OnOpenLevelStreakPage(std::function<void()> then);
  static void OnCloseLevelStreakPage();  // by the page

  LoginStreak FirstWins;

 private:
  friend class core::SingletonBase<LevelStreakManager>;
  LevelStreakManager();
  static void MigrateStreakDataFromActivityDB();
  void CountWin();
  void BeginAnew();
  bool TakeBestRecord();
  static bool TakeMilestone(int streak);

  SettlementPageType m_pageType = SettlementPageType::NormalSettlement;
  std::function<void()> m_afterPage;
  bool m_isCurrentStreakNewRecord = false, m_isLongOneLost = false;
};

namespace event {
// That many levels are won in a row: worth a word in the player's team.
inline constexpr core::Event<int> OnLevelStreakMilestone{"OnLevelStreakMilestone"};
}  // namespace event

}  // namespace events
