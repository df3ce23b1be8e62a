#pragma once
// The ascent: a league of fifty for some days. A level won at the first try brings three points, any other one. At the
// end the first ten go up a tier, with a gift, and the last five go down. The game server says who is in the league;
// without one it is kept on the phone.
//
// Some time before the event closes the points are counted. From then on the result waits on the page with the boards,
// to which the player is brought. TrySettleActivity() pays the gift and moves the tier in one step; what is shown of it
// then decides nothing any more.
#include "activities/BaseTimeActivityManager.h"
#include "activities/buffs/OwnMagnification.h"
#include "activities/ranks/RankedPlayers.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "engine/loop/Task.h"
#include "events/ascent/SorvaneAscentData.h"
#include "rewards/RewardCheckManager.h"

namespace config {
enum class GlobalTableID;
}

namespace events {

using activities::LevelEnd;

enum class SorvaneAscentRankCellType { RankCell, UpLine, DownLine };
struct SorvaneAscentRankInfo {  // a line of the list
  SorvaneAscentRankCellType cellType{};
  RankedPlayer player = {};
};

// PoolGap: it is too late to join. ComingSoon: the player has his result, and this run still goes on.
enum class SorvaneAscentPhase { Running, PoolGap, ComingSoon };

struct SorvaneAscentResult {
  int oldTier = 1, newTier = 1;
  int rank = 0;                   // 0: nobody knows
  rewards::RewardList gift = {};  // that the player has already; it is still to be seen
  const char* Name() const { return newTier > oldTier ? "up" : newTier < oldTier ? "down" : "stay"; }
};

struct SorvaneAscentPauses {  // between questions to the server, in seconds
  double again = 5, refresh = 300;
};

class SorvaneAscentActivityManager
    : public TimeActivityOf<SorvaneAscentActivityManager, SorvaneAscentData, Poster_SorvaneAscent>,
      public boosters::IBuffSystemActivity,
      public activities::IOwnMagnification {
 public:
  static constexpr int POOL_SIZE = 50, MIN_TIER = 1, FIRST_TRY_EXTRA_MAGNIFICATION = 3;
  static inline SorvaneAscentPauses Between;  // tests are in a hurry
  SorvaneAscentActivityManager();
  bool IsOpen() override;  // with a league, or with a word on the next one
  void OnLevelEnds(LevelEnd end) override;
  bool IsValidForBuff() const override { return CanAddCollection() || IsNextRunOn(); }
  std::string BuffIcon() const override { return TierIcon(GetTier()); }
  int PointsOfLevel() const;  // that this one brings if it is won now
  // A first try counts more. `isBegun`: of the level that is on, or has just ended; else of the next one.
  static int GetExtraMagnification(bool isBegun);
  int OwnMagnification() const override { return GetExtraMagnification(false); }

  // --- the tiers ---
  int GetTier() const { return ClampTier(Data().localData->tier); }
  int GetDisplayTierCount() const;
  static std::string TierIcon(int tier) { return "ui_sorvaneascent_tier_" + std::to_string(tier); }
  static std::string GetTierName(int tier);
  int GetRankRewardId(int rank) const;  // 0: none

  // --- the list ---
  RankedPlayers GetRankList() const;
  std::vector<SorvaneAscentRankInfo> BuildDisplayRankList() const;  // with the lines where tiers part
  int GetSelfRank() const;                                          // 0: he isn't on it
  bool IsPromotionRank(int rank) const;
  bool IsDemotionRank(int rank) const;
  int TakeLastShowRank();  // where the player saw himself last; he sees it now
  int TakeRankChange();    // that he should hear of: up above 0, down below
  bool NeedShowRedPoint() {
    return (IsResultReady() || Data().localData->HasTipMask(SorvaneAscentTipMask::Red)) && IsOpen();
  }
  bool NeedShowHighLightTip() {  // a gift is waiting
    return Data().localData->HasTipMask(SorvaneAscentTipMask::HighLight) && IsOpen();
  }
  bool NeedNewGuide() { return !Data().localData->isGuideFinished && IsRunning(); }
  void SetFinishedNewGuide() { Data().localData->isGuideFinished = true; }

  // --- its end ---
  SorvaneAscentPhase GetPhase() const;
  double LogicRemainTime() const;  // seconds that points still count
  bool IsEnterSettle() const;      // they count no more, and the player hasn't seen what came of it
  bool IsResultReady() const { return GetSettlePhase() == Phase::WaitSettle; }
  bool NeedShowSettleRankAnim() const { return Data().localData->vxShowRankAnim; }
  void OnPageSeen();  // he has been there: he isn't brought again, unless his result still waits
  void TryContinueSettle(bool isBannerCall);               // the player wants to see it
  std::optional<SorvaneAscentResult> TrySettleActivity();  // none: he doesn't, or has it

  // --- reports ---
  void SetNextShowPageFromPopup() { m_pageFrom = "popup"; }
  std::string ConsumeShowPageFrom();
  void Report(const char* event, std::vector<std::pair<std::string, std::string>> values = {}) const;

 private:
  using Phase = SorvaneAscentSettlePhase;
  bool ExtraOpenCondition() override;
  void OnOpen() override;
  void Tick() override;
  bool OnSettle() override;
  static int64_t Now();
  Phase GetSettlePhase() const { return Phase(Data().localData->settlePhase.Get()); }
  void SetSettlePhase(Phase phase) { Data().localData->settlePhase = int(phase); }
  bool HasActiveCurrentBoard() const;
  bool CanAddCollection() const;
  int RunOfCalendar() const;
  bool IsNextRunOn() const;  // by the calendar: the result of this one still waits to be seen
  void WinAhead(int points);
  void TakeWonAhead();
  int ClampTier(int tier) const;
  int PoolSize() const;
  static int SecondsOf(config::GlobalTableID minutes);
  SorvaneAscentResult ResultOf(int rank) const;
  void OnNewDay() { Data().analysisData->dailyRankChangeNum = 0; }

  // --- the league on the phone ---
  bool IsOnPhone() const { return Data().curRankData->config->groupId > 0; }
  void BeginOnPhone();
  void PlayOthers(int64_t now);

  // --- the league of the server: SorvaneAscentActivityManager_Server.cpp ---
  engine::Task<> Join();
  engine::Task<bool> JoinOnServer();
  bool IsReportDue() const;
  engine::Task<bool> RequestReport();  // false: nobody has answered
  bool IsOver() const;
  engine::Task<> RequestRefresh();
  engine::Task<> RequestSettle();
  // False: it isn't this league's, or without the player.
  bool ApplyRankInfo(const engine::Json& board, bool isFinal);

  void OnJoined();
  void RefreshRankList();
  void TryRankChangeAutoPop(int previousRank);
  void EnterSettleStart();
  void OnRankUpdated();
  void TryAutoSwitchSettle() const;

  bool m_isAsking = false, m_isReporting = false;  // the server
  bool m_isRefused = false;                        // it doesn't want him, until the next start
  bool m_hasToldLast = false;                      // his points, after the end
  double m_askedAt = 0, m_reportedAt = 0;          // in real seconds; 0: not yet
  bool m_isBoardFresh = false;                     // told since he joined, when the others weren't all there
  int m_finalRequests = 0;                         // without an answer
  int m_toldRank = 0;                              // of which he has heard; 0: of none since he looked
  const char *m_pageFrom = nullptr, *m_rewardFrom = "activity_page";
};
inline SorvaneAscentActivityManager& Ascent() { return SorvaneAscentActivityManager::Instance(); }

namespace event {
inline constexpr core::Event<> OnSorvaneAscentRankRefreshed{"OnSorvaneAscentRankRefreshed"};
inline constexpr core::Event<> OnSorvaneAscentWaitSettle{"OnSorvaneAscentWaitSettle"};  // the result is there
inline constexpr core::Event<> OnSorvaneAscentWaitClaim{"OnSorvaneAscentWaitClaim"};    // he wants to see it
}  // namespace event

}  // namespace events
