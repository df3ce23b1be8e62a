#pragma once
// The gem quest: a hundred players on a rock, and a way of pillars over the water. Each won level leads on to the
// next one, and some stay behind; the few on the last pillar share the prize. Who loses a level or takes too long
// falls, and may try again after a while. All others are made up; the field is in
// AbyssalGemQuestManager_Field.cpp. What is kept of it stands in db/ActivityDB.h.
#include "activities/BaseTimeActivityManager.h"
#include "analytics/Report.h"
#include "config/level/LevelDifficulty.h"
#include "events/gemquest/AbyssalGemQuestGameBG.h"
#include "events/gemquest/AbyssalGemQuestTable.h"

namespace Game::Proto {
class ConfAbyssalGemQuestData;
}

namespace events {

// LevelFailed and TimeOverFailed last until the player has seen it; Settle until he has the prize.
enum class AbyssalGemQuestState { None, End, Open, Waiting, Playing, LevelFailed, TimeOverFailed, Settle };

class AbyssalGemQuestManager : public BaseTimeActivityManager,
                               public core::SingletonBase<AbyssalGemQuestManager> {
 public:
  static constexpr int kHeads = 22;  // faces of the field; the last one is the player's
  AbyssalGemQuestManager();
  ~AbyssalGemQuestManager() override;
  std::string GetEventTimeIds() const override {
    return Poster_AbyssalGemQuest::Instance().GetEventTimeIds();
  }

  AbyssalGemQuestState QuestState() const;
  bool IsCanJoin() const { return QuestState() == AbyssalGemQuestState::Open; }
  bool IsWaiting() const { return QuestState() == AbyssalGemQuestState::Waiting; }
  bool IsPlaying() const { return QuestState() == AbyssalGemQuestState::Playing; }
  bool IsSettle() const { return QuestState() == AbyssalGemQuestState::Settle; }
  bool IsTimeOverFailed() const { return QuestState() == AbyssalGemQuestState::TimeOverFailed; }
  bool HasFailed() const { return IsTimeOverFailed() || QuestState() == AbyssalGemQuestState::LevelFailed; }
  const AbyssalGemQuestTableData* TableData() const;  // its rules; null when there are none
  double AbyssalRemainTime() const;  // seconds: of the try, until the next one, or of the event

  bool Transition2PlayingState();             // the player begins; false: the event has just ended
  void TryTransition2FinishChallengeState();  // he has seen how he fell
  // True: it shows how the level has changed the field, and goes on by `then`.
  bool ShowAfterLevel(bool isWon, const std::function<void()>& then);
  void OnLevelBegins() override { OnEnterGameTryChangeBG(IsPlaying()); }
  void OnLevelEnds(LevelEnd end) override;
  void OnEnterGameTryChangeBG(bool isOpenBG);                      // what lies behind the board
  int GetOverrideLevel(config::LevelDifficulty difficulty) const;  // a step for the difficulty, or NULL_VALUE
  void Report(const char* event, analytics::Parameters more = {}) const;

  // --- its icon, and its banner ---
  bool IsRestingOrSays() const;                 // after a fall; else what he waits for
  void OnClickIcon(const char* from = "Icon");  // or a link that leads to the quest
  bool CheckIconActive() override;
  int RedPointCount() override;

  // --- its record in the cloud ---
  static void Fill(Game::Proto::ConfAbyssalGemQuestData& record);
  void Take(const Game::Proto::ConfAbyssalGemQuestData& record);

 private:
  bool ExtraOpenCondition() override { return TableData(); }
  void OnOpen() override;
  void OnClose() override;
  bool OnSettle() override;
  void Tick() override;
  bool IsAllWon() const override { return QuestState() == AbyssalGemQuestState::End; }
  bool IsPageDue() override;
  void OnPageShown() override;
  std::optional<EventPrize> DuePrize() override;

  static void SetState(AbyssalGemQuestState state);
  static void ResetData();
  void Transition2OpenState();
  void Transition2SettleState();
  void Transition2FailedState(AbyssalGemQuestState how);
  void CountWin();
  void OnCoinsSpent(int count, const std::string& target);
  void ResponseAbsoluteURL(const std::string& link);
  void OnNewDay();

  // --- the field ---
  static void InitPlayerHeads();
  void TryComputeFinalRemainPlayerNumber();
  void OnFinalRewardPlayerNumberChanged() const;
  void TryCompleteRoundRemainPlayerNumber() const;

  engine::Ref<AbyssalGemQuestGameBG> m_gameBG;
  bool m_hasTakenPage = false;       // his time was over while he looked at it: the fall follows at once
  bool m_isLeapDue = false;          // the last level was won, and the player hasn't seen yet who is left
  const char* m_pageFrom = "popup";  // how its invitation was opened last
};
inline AbyssalGemQuestManager& Quest() { return AbyssalGemQuestManager::Instance(); }

namespace event {
inline constexpr core::Event<> OnAbyssalGemQuestStateChange{"OnAbyssalGemQuestStateChange"};
}  // namespace event

}  // namespace events
