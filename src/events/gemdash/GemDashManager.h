#pragma once
// The gem dash: the player and four rivals fill their tubes from one pool of gems, a helping for each won level. Once it
// is empty, each keeps what he has taken, and a store exchanges the player's gems. A day begins with free rounds; more
// cost coins. What is left at the end becomes boosters.
#include "activities/CollectingEvent.h"
#include "activities/race/RaceHost.h"
#include "activities/race/RacerFace.h"
#include "events/gemdash/GemDashData.h"
#include "shop/offers/OfferPage.h"

namespace events {

struct GemDashLane {
  social::PlayerLeaderboardCellData who;
  bool isSelf = false;
  int tokens = 0;
  int pending = 0;  // of them, since the player looked last
};

class GemDashManager : public CollectingEvent<TimeActivityOf<GemDashManager, GemDashData, Poster_GemDash>>,
                       public shop::Offer {
 public:
  static constexpr int BotCount = 4;
  GemDashManager();
  std::string BuffIcon() const override { return "ui_gemdash_icon_collectible"; }
  bool IsValidForBuff() const override { return false; }  // the pool is for all: nobody takes twice as much
  int RedPointCount() override;
  void OnLevelBegins() override { m_isResultTold = false; }

  // --- its rounds ---
  GemDashRoundState GetCurrentRoundState() const;
  bool IsResultKnown() const;  // the round is over, and all have taken their share
  int CurrentRound() const { return Data().currentRound; }
  int FreeRoundCount() const;
  bool IsCurrentRoundUnlocked() const;    // free, or paid today
  int GetCurrentRoundUnlockCost() const;  // coins
  double SecondsToFreeRounds() const;     // 0: there are some, or the event ends before
  int GetTokensPerLevel() const;
  int CurrentPoolTotal() const;
  int CurrentPoolRemaining() const { return Data().currentPoolRemaining; }
  bool StartRound();                       // false, and nothing is paid: it can't begin, or coins are missing
  void OnSettlementConfirmed();            // the player has seen its end: the next one, or the next day
  std::vector<GemDashLane> Lanes() const;  // the player first
  int GetCurrentRoundDisplayEarned() const;
  void ClearAllPendingSync();  // he has seen it all

  // --- its rivals ---
  void UpdateBotProgress();  // all that they have won meanwhile

  // --- its store ---
  int CurrentBalance() const { return Data().playerBalance; }
  int GetExchangeCount(int itemId) const;
  bool CanExchange(const GemDashExchangeTableData& item) const;
  // Parked until it is seen; none, and nothing is paid, when it can't be.
  rewards::RewardList TryExchange(int itemId);
  bool ShouldShowStoreRedPoint() const;  // something new can be had
  std::vector<const GemDashExchangeTableData*> GetTopExchangeableItems(int maxCount) const;
  bool ShouldShowOfferRedPoint() const { return !Data().offerRedSeen && !ShopIds().empty(); }
  void OnOfferSeen();
  bool IsStoreGuideDue() { return !IsSettling() && !Data().hasShownStoreGuide; }
  void OnStoreGuideSeen() { Data().hasShownStoreGuide = true; }
  bool TakeOfferAfter();  // true once: gems for money follow the store
  void OnStoreSeen();     // after the event what is left becomes boosters

  // --- gems for money ---
  std::vector<int> ShopIds() const override;
  double SecondsOffered() const override { return RemainTime(); }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"GemDash_SKU_Show", ""}; }
  void ReportShown(const std::string& from) const override {
    Report(ReportNames().shown, {{"page_from", from}});
  }

  void Report(const char* event, std::vector<std::pair<std::string, std::string>> first = {}) const;

 private:
  const GemDashConfigTableData& Round() const;
  bool IsOnline() const;  // the time is known
  bool IsPoolDepleted() const { return Data().currentPoolRemaining < 1; }
  int EarnedInRound() const;

  void OnOpen() override;
  void OnReady() override;
  bool OnSettle() override;
  std::optional<EventPrize> DuePrize() override;
  bool IsPageDue() override;
  bool IsPageWanted() override { return IsOpen() && IsPageDue(); }  // he may have begun by the banner
  void OnPageShown() override;
  void Tick() override;
  void TellResult();
  void TellNewRounds();
  void QueueStore(bool mayWait = true);  // for the next visit to home

  int CollectedInLevel() override;
  void OnCollected(int) override {}
  int EarnPlayerTokens();
  void AddRoundTokens(int amount);
  void CheckRoundCompletion();
  void SettleRoundToBalance();
  void Credit(int tokens);
  void ResetRoundState();
  void ResetDay();
  void TryCheckDailyReset();

  bool InitializeBotsForRound();
  GemDashBot* NextDue(int64_t now) const;
  bool NeedPlayerProtection() const;
  void RecordCompleteTimeAndCheckAcceleration();
  void CheckAndApplySlowdown();

  bool m_isResultTold = false;     // since the last level
  bool m_isLastStoreLeft = false;  // until then what is left can be spent, and no boosters come for it
};

namespace event {
inline constexpr core::Event<> OnRefreshGemDashIcon{"OnRefreshGemDashIcon"};
}

}  // namespace events
