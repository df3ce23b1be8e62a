#pragma once
// The champions clash: the player and seven simulated players meet in three stages. In each, two race each
// other for some minutes: special pieces score in every level that the player plays, and the one with more
// goes on. Who wins the final has won the event; who loses a stage may begin anew.
//
//   clash.JoinActivity();                            // the start window
//   auto [self, other] = clash.GetSelfAndOtherPlayer(clash.CurStage());
//   clash.ClaimFinalReward();                        // the last window has closed
//
// What it keeps stands in ChampionsClashData; how the simulated players play, in ChampionsClashRobotHandler;
// what scores, in ChampionsCollectHandler.
#include "activities/CollectingEvent.h"
#include "events/championsclash/ChampionsClashRobotHandler.h"
#include "events/championsclash/ChampionsCollectHandler.h"

namespace events {

enum class ChampionsClashState { None, Idle, Joined, StageFinished, LoseActivity, WinActivity };
enum class ChampionsClashGuideStep { None, GuidePlayer, GuideFinalStage, GuideGameBanner };

struct ChampionsClashPair {
  ChampionsClashPlayer self, other;
};

struct ChampionsClashStageResult {
  int stage = 0;
  ChampionsClashPlayer self, other, next;  // the player, whom he met, and whom he meets now
};

class ChampionsClashActivityManager
    : public CollectingEvent<
          TimeActivityOf<ChampionsClashActivityManager, ChampionsClashData, Poster_ChampionsClash>>,
      public IChampionsClashRobotContext {
 public:
  static constexpr int FinalRewardId = 1816, FinalStage = 3;
  ChampionsClashActivityManager();

  // --- the run ---
  bool IsJoined() const { return Data().curStage > 0; }
  bool IsActivityOpen() { return IsOpen() && IsJoined() && Data().IsValid(); }
  bool IsActivityRunning() const;  // a stage is being played
  ChampionsClashState GetCurState() const;
  int CurStage() const { return Data().curStage; }
  double LogicChampionRemainTime() const;  // of the stage, in seconds
  bool IsClockHeld() const;                // until the first move after joining
  bool IsFreeLifeSend() const { return Data().freeLiveSend; }

  // --- its players ---
  ChampionsClashPlayer GetPlayerAt(int position) const;       // in the bracket: 1 to 14
  ChampionsClashPair GetSelfAndOtherPlayer(int stage) const;  // nobody when the player never got there
  bool IsSelfStall() const;
  static int GetStage(int position) { return position < 9 ? 1 : position < 13 ? 2 : 3; }
  static std::string GetStageName(int stage);

  // --- the player's way ---
  bool JoinActivity(int& rewardId);  // false: too late, or he has. The first time there is a gift
  void ClaimFinalReward();
  void OnLevelBegins() override { m_scores.OnLevelStart(); }
  void OnLevelEnds(LevelEnd end) override;  // after a lost one nothing counts until the next win

  // --- what scores ---
  ChampionsCollectHandler& Scores() { return m_scores; }
  int GetCurrentMultiplier() const;
  void AddSelfScore(int score);

  // The bonus of a won level flies with what it had brought before.
  int CurrentCollectNum() override { return CollectingEvent::CurrentCollectNum() + m_bonus; }
  void OnInitIconData() override { CollectingEvent::OnInitIconData(), m_bonus = 0; }
  void SyncTempData() override { CollectingEvent::SyncTempData(), m_bonus = 0; }

  // --- what its windows ask and tell ---
  void OnStartWindowShown(const char* pageFrom);
  void OnMainWindowShown();
  bool NeedGuide(ChampionsClashGuideStep step) const;
  static void OnFinishGuide(ChampionsClashGuideStep step) { Data().guideStep = int(step); }
  bool NeedStallToast() const { return State() == ActivityState::ON && !Data().stallToastShown; }
  void OnFinishStallToast() { Data().stallToastShown = true; }

  // --- its icon ---
  bool IsCollecting() override { return IsUnderWay() && !Data().isFinished && Data().IsValid(); }
  bool CheckIconActive() override { return IsOpen() && IsCollecting(); }
  int RedPointCount() override { return Data().clickedIcon ? 0 : kOnlyNew; }
  std::string BuffIcon() const override { return "ui_icon_championsclash"; }

 private:
  void OnOpen() override;
  void OnReady() override;
  bool OnSettle() override;
  void OnClose() override;
  void Tick() override;
  // They were multiplied and added one by one, as the pieces went off.
  int CollectedInLevel() override { return IsJoined() ? m_scores.TotalScore() : 0; }
  void OnCollected(int score) override;
  void OnNewDay() { Data().analysisData->dailyPopCount = 0; }
  void OnFirstMove() { m_joinTime.reset(); }

  // --- the bracket: ChampionsClashActivityManager_Bracket.cpp ---
  void CreateChampionData();
  bool SettleStage();  // false when the player has lost
  void EnterNextStage(const std::vector<ChampionsClashPlayer>& winners);
  static std::pair<int, int> GetStagePositions(int stage);  // the first and the last
  static int DrawTargetLevel();
  void UpdateWinRate(bool isWin);

  void CheckRun();  // settles what has ended
  void OnStageWon();
  void OnRunLost(ChampionsClashStageResult lost);
  void OnRunWon();
  void ShowWithPictures(std::function<void()> result);  // of a round
  void TryPopDailyUI();
  void Report(const char* name, std::vector<std::pair<std::string, std::string>> values = {}) const;
  void ReportRoundStart() const;
  void ReportRound(const char* name) const;  // of the one that the player is in

  // --- robots: ChampionsClashActivityManager_Robots.cpp ---
  int64_t CurTime() const override;
  int64_t RoundEndTime() const override { return Data().curStageEndTime; }
  int CurrentRound() const override { return Data().curStage; }
  ChampionsClashPlayer GetPlayer(const std::string& id) const override;
  ChampionsClashPlayer GetSelfPlayer() const override { return GetPlayer(Data().PlayerId()); }
  void AddRobotScore(const std::string& id, int score) override;
  int GetRobotScoreMultiplier(const ChampionsClashPlayer& robot) const;
  void ExecuteRobots();
  void CreateRobots();
  void CatchUp(int64_t until);
  void CatchUp(const ChampionsClashPlayer& robot, int64_t until);

  std::vector<std::unique_ptr<ChampionsClashRobotHandler>> m_robots;  // of the stage
  int m_robotsStage = 0;
  int64_t m_lastTick = 0;
  std::optional<int64_t> m_joinTime;  // until the first move
  std::optional<ChampionsClashStageResult> m_unseenWin;
  std::function<void()> m_awaitsPictures;  // the last result
  ChampionsCollectHandler m_scores;
  int m_bonus = 0;
};
inline ChampionsClashActivityManager& Clash() { return ChampionsClashActivityManager::Instance(); }

namespace event {
inline constexpr core::Event<> OnChampionsClashStateChanged{"OnChampionsClashStateChanged"};
inline constexpr core::Event<> OnChampionsClashCheckGuideInGame{"OnChampionsClashCheckGuideInGame"};
// The player is in a level, where the banner shows it.
inline constexpr core::Event<> OnChampionsClashStageWinInGame{"OnChampionsClashStageWinInGame"};
inline constexpr core::Event<> OnChampionsClashStageLoseInGame{"OnChampionsClashStageLoseInGame"};
inline constexpr core::Event<> OnChampionsClashFinalWinInGame{"OnChampionsClashFinalWinInGame"};
}  // namespace event

}  // namespace events
