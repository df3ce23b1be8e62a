#pragma once
// A dark house front at dusk. Each won level brings a ticket, and each ticket lights a window. A whole line of them
// opens a door with a prize; three lines bring the next house, and the last house the last prize, which ends the
// round. What is won belongs to the player at once; the page shows it afterwards.
// What is kept of it stands in db/ActivityDB.h.
#include "activities/CollectingEvent.h"
#include "analytics/Report.h"
#include "events/bingo/BingoTables.h"
#include "rewards/RewardCheckManager.h"

namespace Game::Proto {
class ConfBingoActivityData;
}

namespace events {

enum class BingoMapState { None, Normal, Bingo };           // of a window: dark, lit, in a whole line
enum class BingoRewardState { Locked, Unlocked, Claimed };  // of a door

struct BingoPrize {
  int door = 0;  // from 0 on
  rewards::RewardList given;
};

// What tickets have done. The player has the prizes already.
struct BingoStamp {
  std::vector<int> tiles;     // windows that are lit now; none: nothing has happened
  std::vector<int> line;      // that have completed lines
  int door = -1;              // that the last line opens, from 0 on
  rewards::RewardList given;  // for the tickets
  // Three lines: what was left behind its doors is given, and the next house is there.
  bool isMapDone = false;
  std::vector<BingoPrize> prizes;   // that was this
  rewards::RewardList finalReward;  // it was the last house

  rewards::RewardList All() const;  // each item once
};

// An event of its own data store: the base without a storage module.
class BingoBase : public BaseTimeActivityManager {
 public:
  using BaseTimeActivityManager::BaseTimeActivityManager;
  std::string GetEventTimeIds() const override { return Poster_Bingo::Instance().GetBingoEventTimeIds(); }
};

class BingoActivityManager : public CollectingEvent<BingoBase>,
                             public core::SingletonBase<BingoActivityManager> {
 public:
  BingoActivityManager();
  std::string BuffIcon() const override { return "ui_bingoactivity_icon_collectible"; }
  int RedPointCount() override;
  bool HasPrizeToTake() override { return DoorsWaiting() > 0; }
  int LeftToDo() const override { return MaxRoundBingo() - CurrentRoundBingoProgress(); }  // houses
  EventTokens TokensLeft() const override;
  int GetCurCollectScore() const { return IsValidForBuff() ? WithBuffs(1) : 0; }  // of the next win

  // --- its houses ---
  const BingoActivityConfigTableData& ConfigTableData() const;
  int BingoMapRow() const;                // windows along each side
  int CurrentRoundBingoProgress() const;  // houses that are done
  int MaxRoundBingo() const;              // of so many
  bool IsFinishAllBingo() const;
  int FinalRewardId() const;

  // --- tickets ---
  bool CanPlaceBingo() const;
  BingoStamp TrySpentBingoTickets();
  int NeedTicketNum() const;     // so many light the house for sure
  bool NeedShowFlipAll() const;  // and these are there
  BingoStamp OnClickFlipAll();

  // --- doors, from 0 on ---
  BingoRewardState DoorState(int door) const;
  std::vector<int> RewardIdsOf(int door) const;  // bundles
  rewards::RewardList ClaimBox(int door);        // none, and nothing changes, when it isn't unlocked

  // --- the first round explains itself ---
  bool NeedShowFirstGuideStep() const;   // what the event is
  bool NeedShowSecondGuideStep() const;  // the first ticket
  void SetRulesGuideCompleted();
  void SetAllGuidePassed();

  void OnPageSeen(bool isTapped);  // its page has opened

  // --- its record in the cloud ---
  void Fill(Game::Proto::ConfBingoActivityData& record) const;
  void Take(const Game::Proto::ConfBingoActivityData& record);  // nothing, when it is of another round

 private:
  void OnOpen() override;
  void OnClose() override;
  bool IsPageDue() override;
  void OnCollected(int tickets) override;
  void OnNewDay();
  void CheckNewRoundLevel();
  void GiveFirstTickets();
  static int DoorsWaiting();   // with a prize behind them
  void RefreshNewRoundData();  // the next house
  void ResetBingoRewardData();
  void ResetBingoMapData();
  int TryGetRandomReward(const std::vector<int>& rows) const;
  void FinishOnceBingo(BingoStamp& stamp);
  void FinishMap(BingoStamp& stamp);
  rewards::RewardList Give(int bundleId);
  // With these values, after those that only this event has.
  void Report(const char* event, std::initializer_list<std::string_view> names,
              analytics::Parameters first = {}) const;
};

namespace event {
inline constexpr core::Event<> OnRefreshBingoActivityIcon{
    "OnRefreshBingoActivityIcon"};  // something has changed
}

}  // namespace events
