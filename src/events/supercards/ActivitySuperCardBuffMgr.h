#pragma once
// Super cards: each day, after some levels, the player's special pieces get stronger for three hours. Levels
// passed in that time bring one card after another; a lost one takes them all, and the next win begins anew.
#include "activities/BaseTimeActivityManager.h"
#include "events/supercards/ActivitySuperCardBuff.h"
#include "events/supercards/SuperCardBuffTable.h"

namespace events {

class ActivitySuperCardBuffMgr
    : public TimeActivityOf<ActivitySuperCardBuffMgr, ActivitySuperCardBuff, Poster_ActivitySuperCardBuff> {
 public:
  static constexpr int TIER_COUNT = 3;
  ActivitySuperCardBuffMgr();
  bool IsOpen() override;
  bool CheckIconActive() override;  // not where they never come
  bool IsActiveBuff();              // the cards are there, or to be won
  static SuperCardBuffType GetTierBuffId(int tier);
  static const SuperCardBuffTableData* GetTierCard(int tier);  // null without a row
  int GetUnlockedTierCount();       // the cards that the player has: the first so many
  int GetWinsTo(int tier);          // levels that this card still takes
  int GetProgress();                // levels on the way to the last one
  double GetRemainTime() const;     // seconds
  std::string GetSuperCardState();  // for reports: "1|1|0"

  // --- levels ---
  void OnLevelBegins() override;  // the board keeps the cards that the player has now
  void OnLevelEnds(LevelEnd end) override;

  // --- explained on its page: first what it is about, then each new card ---
  bool IsFirstGuideShowed() const { return Data().isGuideShowed; }
  void MarkGuideShowed() { Data().isGuideShowed = true; }
  int GetGuideTier();  // -1: there is nothing new
  void MarkTierUnlockGuideShown(int tier);
  bool TryInterceptBeforeMenuPlay();  // its page comes before the card of a level

  int LastShowProgress = 0;  // that the player has seen

 private:
  void OnOpen() override;
  void OnReady() override;
  bool OnSettle() override;
  void Tick() override;
  bool ExtraOpenCondition() override;

  bool IsOver() const;
  void CountWin();
  void LoseCards();
  void OnReachActivationTarget();
  void BeginHours();
  void EndBuff();
  void MigrateUnlockGuideShownMask();

  bool m_isLevelWithBuff = false;  // the one that is played has begun with it
};
inline ActivitySuperCardBuffMgr& Cards() { return ActivitySuperCardBuffMgr::Instance(); }

}  // namespace events
