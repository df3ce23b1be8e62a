#pragma once
// The ascent: a league of fifty for some days. A level won at the first try brings three points, any other one. At the
// end the first ten go up a tier, with a gift, and the last five go down. The game server says who is in the league;
// without one it is kept on the phone.
#include "activities/BaseTimeActivityManager.h"
#include "activities/ranks/RankedPlayers.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "engine/loop/Task.h"
#include "events/ascent/SorvaneAscentData.h"

namespace events {

using activities::LevelEnd;

enum class SorvaneAscentRankCellType { RankCell, UpLine, DownLine };
struct SorvaneAscentRankInfo {  // a line of the list
  SorvaneAscentRankCellType cellType{};
  RankedPlayer player = {};
};

struct SorvaneAscentResult {
  int oldTier = 1, newTier = 1;
  int rank = 0;  // 0: nobody knows
};

class SorvaneAscentActivityManager
    : public TimeActivityOf<SorvaneAscentActivityManager, SorvaneAscentData, Poster_SorvaneAscent>,
      public boosters::IBuffSystemActivity {
 public:
  static constexpr int POOL_SIZE = 50, MIN_TIER = 1, FIRST_TRY_EXTRA_MAGNIFICATION = 3;
  SorvaneAscentActivityManager();
  bool IsOpen() override;  // with a league
  void OnLevelEnds(LevelEnd end) override;
  bool IsValidForBuff() const override { return CanAddCollection(); }
  std::string BuffIcon() const override { return TierIcon(GetTier()); }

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
  double LogicRemainTime() const;  // seconds that points still count
  int TakeLastShowRank();          // where the player saw himself last; he sees it now
  bool NeedShowRedPoint();
  bool NeedNewGuide() { return !Data().localData->isGuideFinished && IsRunning(); }

  void Report(const char* event, std::vector<std::pair<std::string, std::string>> values = {}) const;

 private:
  using Phase = SorvaneAscentSettlePhase;
  bool ExtraOpenCondition() override;
  void OnOpen() override;
  void Tick() override;
  bool OnSettle() override;
  std::optional<EventPrize> DuePrize() override;
  static int64_t Now();
  Phase GetSettlePhase() const { return Phase(Data().localData->settlePhase.Get()); }
  void SetSettlePhase(Phase phase) { Data().localData->settlePhase = int(phase); }
  bool HasActiveCurrentBoard() const;
  bool CanAddCollection() const;
  int ClampTier(int tier) const;
  int PoolSize() const;

  // --- the league on the phone ---
  bool IsOnPhone() const { return Data().curRankData->config->groupId > 0; }
  void BeginOnPhone();
  void PlayOthers(int64_t now);

  // --- the league of the server: SorvaneAscentActivityManager_Server.cpp ---
  engine::Task<> Join();
  engine::Task<bool> JoinOnServer();
  engine::Task<> RequestReport();
  engine::Task<> RequestRefresh();
  engine::Task<> RequestSettle();
  bool ApplyRankInfo(const engine::Json& board,
                     bool isFinal);  // false: it isn't this league's, or without the player

  void OnJoined();
  void RefreshRankList();
  void ShowResult();
  void Claim();
  void UpdateTier();
  void ShowTierChange() const;

  bool m_isAsking = false, m_isReporting = false;  // the server
  double m_askedAt = 0, m_reportedAt = 0;          // in real seconds; 0: not yet
  int m_finalRequests = 0;                         // without an answer
  bool m_isResultQueued = false;
  SorvaneAscentResult m_result;
};

namespace event {
inline constexpr app::Event<> OnSorvaneAscentRankRefreshed{"OnSorvaneAscentRankRefreshed"};
}

}  // namespace events
