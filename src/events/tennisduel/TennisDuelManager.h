#pragma once
// The tennis duel: half an hour against one opponent. The lollipop is the smash: each piece that it
// reaches is a point, and each move left in a won level is five. Who wins the first court plays on the next,
// against a stronger one; a lost duel may be played again as often as the settings say.
//
// Difficulty: TennisDuelManager_Difficulty.cpp.
#include "activities/race/RacePoints.h"
#include "board/blockers/core/BlockerRef.h"
#include "events/tennisduel/TennisDuelPlayers.h"
#include "events/tennisduel/TennisDuelSettings.h"

namespace board {
class Tiled;
}
namespace Game::Proto {
class ConfTennisDuelManagerData;
}

namespace events {

enum class TennisDuelState { Finish = -1, None, Open, Playing, Settle };

class TennisDuelManager
    : public RaceEvent<TimeActivityOf<TennisDuelManager, TennisDuelPosterData, Poster_TennisDuel>> {
 public:
  static constexpr int OLD_VERSION_REWARD = 1213, STAGE_1_DEFAULT_REWARD = 1309, MaxStage = 3;
  TennisDuelManager();
  bool PlayingOldVersion() const {
    return Data().rule_config->daily_match_limit != MaxStage;
  }  // one duel alone
  int GetRewardConfigByActivityStage(int activityStage) const;
  bool CheckIsShowSaveDialog() const;  // the level in play would bring something
  std::string BuffIcon() const override { return "ui_tennisduel_dynamic_collect"; }
  int LeftToDo() const override;  // duels that can still be won
  bool HasNextDuel() const;       // after this one, today

  void OnLevelBegins() override;
  void OnLevelEnds(LevelEnd end) override;

  struct LollipopLeft {  // once the level is won
    board::BlockerRef piece;
    int score = 0;
  };

  // --- what the cloud keeps of it: TennisDuelManager_Cloud.cpp ---
  static void Fill(Game::Proto::ConfTennisDuelManagerData& record);
  static void Take(const Game::Proto::ConfTennisDuelManagerData& record);

 private:
  void OnNewRun() override;
  bool IsAllWon() const override;
  void OnNewDay() override;
  int Gift() const override;
  bool IsInviteDue() override;
  void OnPageShown() override;
  Invitation Invited() override { return {Data().isFirstPopped, Data().isDailyPopped, Data().passedLevels}; }
  void ReportPage(const char* pageFrom) override;
  void Report(const char* name, std::vector<std::pair<std::string, std::string>> values = {}) const;

  // --- the race ---
  int Stage() const override;
  std::vector<int> Prizes() const override;
  RaceResult& Result() const override { return Data().raceResult; }
  void Begin(int64_t now) override;
  RaceRound Round() const override;
  std::vector<Racer> Field() const override;
  social::PlayerLeaderboardCellData LooksOf(int racer) const override;
  bool Gain(int racer, int64_t at) override;
  void Decide(const std::vector<int>& places) override;
  void PlanNextGain(int64_t at);
  void Store();

  // --- the player's points ---
  void OnLink(const std::string& link);
  void OnLollipopBegins(int effectType, const board::Tiled* orign);
  void OnLollipopReaches(int effectType, int cells, int hits);
  void OnLollipopEnds() {
    if (--m_lollipopsAtWork < 1) m_bombPoints.End();
  }
  void OnSpecialMadeByMoveLeft(const board::Tiled* tiled);  // it is shown; ScoreOfLevel has counted it
  int ScoreOfLevel() override;
  void AddOwnScore(int score, int64_t now) override;

  // --- how strong the opponent is ---
  void InitDifficulty();
  void InitLeadingValue();
  void ChangeAllDifficultyStages(int by);

  TennisDuelSelfData& SelfData() const;
  TennisDuelRobotBaseInfo& Robot() const;
  DuelSide<TennisDuelSelfData> m_self;
  DuelSide<TennisDuelRobotBaseInfo> m_robot;
  int m_lollipopsAtWork = 0;
  activities::GrowingPoints m_bombPoints;     // of all these
  std::vector<LollipopLeft> m_lollipopsLeft;  // counted by ScoreOfLevel, and still to be seen
};

}  // namespace events
