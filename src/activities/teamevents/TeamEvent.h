#pragma once
// An event in which the members of a team score together. The game server counts; the event says what is its own:
//
//   class TeamGVEActivityManager
//       : public TeamEvent<TimeSyntaxActivityOf<TeamGVEActivityManager>, M3UnionGVEInfo> {
//     bool IsStartDue() override;                             // its first page comes by itself
//     void AskForRound() override;                            // and then TakeRound
//     int Total() const override;                             // the player's points, of all won levels together
//     engine::Json ReportBody() const override;               // tells them
//     void OnWonLevel(int count) override;                    // adds to them
//     engine::Task<TeamResult> TakeResult(CancelToken) override;   // once it is over: ranks, and what they are worth
//     void Forget() override;                                 // a new round, or another team
//   };
//
// with its data derived from TeamEventData. What follows is done here, each second, by what is there and not by what
// was heard of: so nothing is missed by a kill, without a connection, or when the player changes teams.
//
// All that is kept of a round goes with the player to his other phones: what one has paid, none pays again, and a new one
// settles what was won on the old one.
//
// A player counts for one team in each round: who has changed, wins nothing more until the next one (IsBarred).
//
//   opens → asks for the round → reports each win, until the server has it → ends → last report, final ranks
//         → all prizes and the mark that they were given, in one step → the last page, tomorrow too → closes
//
// Pages: TeamPages.h.
#include "activities/CollectingEvent.h"
#include "activities/teamevents/TeamScorer.h"
#include "activities/teamevents/TeamTalk.h"
#include "net/GameServer.h"
#include "rewards/RewardCheckManager.h"
#include "storage/StorageData.h"
#include "storage/StorageModule.h"

namespace activities {

enum class AchievementType;

struct TeamResult {
  int place = 0;                            // the player's, or his team's; 0: none
  std::vector<int> prizes;                  // bundles
  int coins = 0;                            // beside them
  bool isShown = false;                     // also without prizes
  std::optional<AchievementType> cup = {};  // won by it, and given with the prizes
  FIELDS(place, prizes, coins, isShown)
  rewards::RewardList All() const;
};

struct TeamRound {
  std::string team;            // for which the player plays; empty: none
  std::string boundTo;         // the only one for which he may score; empty: any
  int number = 0;              // as the server counts them; 0: it hasn't named it yet
  int64_t start = 0, end = 0;  // by its clock
  std::string group;           // of teams, as it calls it; empty: the one of the round at hand
  int settled = 0;             // the last one whose prizes were given
  TeamResult result;           // of this one, once they were
  bool isBannerSeen = false;   // over the team's chat
  FIELDS(team, boundTo, number, start, end, group, settled, result, isBannerSeen)
  bool IsSettled() const { return number > 0 && number == settled; }
};

template <class Self>
struct TeamEventData : storage::StorageModule<Self> {
  storage::StorageData<TeamRound> teamRound{this, "teamRound", 200};
};

namespace event {
inline constexpr core::Event<int> OnTeamEventChanged{
    "OnTeamEventChanged"};  // its id: points, ranks or prizes
}

struct TeamEventDef {
  net::M3NetCode Report{};     // that takes the player's total
  const char* Source = "";     // of its prizes, for reports
  PageEntry StartPage;         // introduces it, or invites who has no team
  PageEntry LastPage;          // with ranks and prizes
  bool LeavingEndsIt = false;  // for the player, in this round, even if he has brought nothing yet
};

class TeamEventHost {
 public:
  explicit TeamEventHost(TeamEventDef def);
  virtual ~TeamEventHost() = default;
  TeamEventHost(const TeamEventHost&) = delete;
  const TeamEventDef Team;

  const TeamRound& Round() const { return *StoredRound(); }
  bool IsJoined() const { return Round().number > 0; }  // the player's team takes part
  bool IsOver() const;         // by his clock; without a connection the event goes on
  bool IsBarred() const;       // he has left the team for which he counts in this round
  bool NoteBannerSeen();       // over the team's chat; true once a round
  virtual void Refresh() = 0;  // asks for the ranks: OnTeamEventChanged
  virtual int Total() const = 0;
  virtual bool TakesPlaceOf(int /*activityId*/) const { return false; }  // now

 protected:
  // --- what an event says ---
  virtual bool IsStartDue() = 0;  // its first page comes by itself
  virtual void AskForRound() = 0;
  virtual engine::Json ReportBody() const = 0;
  virtual void OnReported(const engine::Json& /*data*/) {}
  virtual engine::Task<TeamResult> TakeResult(engine::CancelToken running) = 0;
  virtual void Forget() = 0;
  virtual const std::vector<TeamScorer>& Members() const = 0;  // of the team, as the server lists them
  virtual bool AreRanksKnown() const { return true; }          // before that, wins don't count

  // One that is over, or was paid already, isn't taken: the server is asked again.
  bool TakeRound(int number, int64_t start, int64_t end);
  void KnowGroup(const std::string& group);
  void TurnOff();  // the server runs none now: nobody sees anything of it, and it is asked more rarely
  bool IsOff() const { return m_isOff; }
  void TellChange() const;
  // For the result. A server that fails each time ends nothing before the next round is due.
  engine::Task<net::GameServer::Answer> AskAtEnd(net::M3NetCode code, engine::Json body,
                                                 engine::CancelToken running) const;
  TeamTalk m_talk;

  // --- for TeamEvent ---
  virtual ActivityManagerBase& Activity() = 0;
  virtual const ActivityManagerBase& Activity() const = 0;
  virtual storage::StorageData<TeamRound>& StoredRound() const = 0;
  virtual void EndActivity() = 0;
  virtual void RefreshIcon() = 0;
  bool IsReplaced() const;  // another one runs in its place this week
  void Introduce();
  void Look();
  void BeginRound();  // the next one

 private:
  void Enter(const std::string& boundTo);
  engine::Task<> Settle(engine::CancelToken running);
  void ShowResult();
  bool MeetsTeam(bool isConnected);
  void Rest();

  std::string m_player;  // whose connection there is; empty: none
  int m_reported = 0;
  double m_askAgainAt = 0;  // real seconds
  bool m_isSettling = false, m_isOff = false;
};

template <class TBase, class TData>
class TeamEvent : public CollectingEvent<TBase>, public TeamEventHost {
 public:
  TeamEvent(ActivityDef def, TeamEventDef team)
      : CollectingEvent<TBase>(std::move(def)), TeamEventHost(std::move(team)) {}
  bool CheckIconActive() override { return this->IsRunning() && !IsOff(); }
  bool IsValidForBuff() const override {
    return this->State() == ActivityState::ON && IsJoined() && !IsOver() && AreRanksKnown() && !IsBarred();
  }
  int GetCurCollectScore() { return CollectedInLevel(); }  // of the next win
  bool HasMuchToLose() {                                   // by leaving the team now
    return this->GoesOn() && IsJoined() && !IsBarred() && (Team.LeavingEndsIt || Total() > 0);
  }
  storage::IStorageModule* StoredData() const override { return &Data(); }

 protected:
  static TData& Data() { return TData::Instance(); }
  virtual void OnWonLevel(int count) = 0;

  // Where there are no teams, there is nobody to win with.
  bool ExtraOpenCondition() override { return net::GameServer::IsThere() && !IsReplaced(); }
  void OnOpen() override { BeginRound(); }
  void OnReady() final {
    if (IsStartDue()) Introduce();
  }
  void OnClose() override { BeginRound(); }
  void Tick() override { Look(); }
  bool OnSettle() override { return false; }  // Look() goes on
  int CollectedInLevel() override { return IsValidForBuff() ? this->WithBuffs(1) : 0; }
  void OnCollected(int count) final {
    if (count < 1) return;
    OnWonLevel(count);
    TellChange();
  }

 private:
  ActivityManagerBase& Activity() final { return *this; }
  const ActivityManagerBase& Activity() const final { return *this; }
  storage::StorageData<TeamRound>& StoredRound() const final { return Data().teamRound; }
  void EndActivity() final { this->End(); }
  void RefreshIcon() final { this->TryShowIcon(); }
};

}  // namespace activities
