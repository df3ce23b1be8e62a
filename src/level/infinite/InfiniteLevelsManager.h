#pragma once
// What comes after the last level: rounds of a week with levels that never end. Each one won brings cups, cups
// bring gifts, and who has most of them leads the player's group. The server says when a round ends and who is in it
// (InfiniteLevelServer.h); until its next answer the player's clock counts on. A round runs to its own end, also when
// new levels come meanwhile, and its place is paid once.
//
// Rounds: InfiniteLevelsManager_Rounds.cpp.
#include "activities/IActivity.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "level/infinite/InfiniteLevelServer.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "rewards/RewardCheckManager.h"
#include "storage/StorageModule.h"

namespace config {
enum class LevelDifficulty;
}

namespace level {

struct InfiniteLevelProgressData : storage::StorageModule<InfiniteLevelProgressData> {
  static constexpr auto ModuleKey = "InfiniteLevelProgressData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::infinitelevelprogressdata,
                                           storage::CsDataPriority::First, storage::CsDataPriority::First, 0};
  storage::StorageField<int> RealProgressRewardLv{this, "RealProgressRewardLv", 1, 1};  // the next step
  storage::StorageField<int> LastScore{this, "LastScore", 2};   // cups that the player has seen counted
  storage::StorageField<int> CurStage{this, "CurStage", 3, 1};  // the cup's look
  storage::StorageField<int> OldStage{this, "OldStage", 4, 1};  // ... that the player has seen last
  storage::StorageField<int> OldProgressRewardLv{this, "OldProgressRewardLv", 5, 1};  // all before are given
  storage::Lesson<bool> IsBtnGuide{this, "IsBtnGuide", 6};
  storage::Lesson<bool> IsInstructionGuide{this, "IsInstructionGuide", 7};

  // --- the server's round, and how the last one has ended, until the player has seen it ---
  storage::StorageField<int> ServerRound{this, "ServerRound", 200};
  storage::StorageField<std::string> EndedGroup{this, "EndedGroup", 201};  // empty: there is nothing to see
  storage::StorageField<int> EndedPrize{this, "EndedPrize", 202};          // a bundle that was given; 0: none
  // The player's own: another phone of his knows them before the server has named his group there.
  storage::StorageField<int> Cups{this, "Cups", 203}, Levels{this, "Levels", 204};
  storage::StorageField<int> CupsRound{this, "CupsRound", 205};       // in which they were won
  storage::StorageField<bool> IsBeginAnim{this, "IsBeginAnim", 206};  // its first page is still to be seen
};

class InfiniteLevelsManager final : public activities::IActivity,
                                    public boosters::IBuffSystemActivity,
                                    public core::SingletonBase<InfiniteLevelsManager> {
 public:
  using Players = std::vector<InfiniteLevelUserData>;  // the best first

  InfiniteLevelsManager();
  void Refresh();  // home is entered: a round may have ended, and the next one have begun
  void Tick();     // in every step there
  void OnLevelEnds(activities::LevelEnd end) override;
  int LevelOrder() const override { return 0; }

  // --- home, where their button takes the place of the hammer while they are open ---
  bool IsOpen() const;
  int GetCurLevelNumber() const;  // which comes next
  // Of the ordinary levels, how many are open; rounds may open more.
  static int OpenLevelCount(int all);
  static int GetOpenMaxLevel(int round, int anchor, const std::vector<InfiniteLevelOpenLevelData>& rows);
  int TakeFormerRank();                       // before it last changed; the next answer is the current one
  double GetInfiniteLevelRemainTime() const;  // seconds
  static double GetNextInfiniteLevelRemainTime();
  int GetOldStage() const { return Data().OldStage; }  // which the button is dressed for
  int GetCanClaimProgressRewardCount();
  void OnButtonTapped();
  void OpenContest();  // a pop-up of home: the ranks
  bool NeedsBtnGuide() const { return !Data().IsBeginAnim && !Data().IsBtnGuide; }
  void SetBtnGuideSeen() { Data().IsBtnGuide = true; }
  void SetBeginSeen() { Data().IsBeginAnim = false; }

  bool IsValidForBuff() const override { return IsOpen(); }
  std::string BuffIcon() const override { return "ui_infinite_cup_1"; }
  static bool IsInfiniteLevel();   // the level that is chosen, or played
  int GetCurCollectScore() const;  // cups of this level
  static int RankLevel() {
    return Instance().Self().current_level + 1;
  }  // the player's next one in the contest
  // Of that one: its place in the round tells, not the level that it is made of. Nothing: that tells.
  static std::optional<config::LevelDifficulty> DifficultyOfNext();

  // --- the contest ---
  const Players& Group() const;
  const InfiniteLevelUserData& Self() const;
  static int PrizeOf(int place);  // a bundle; 0: none
  static int StageOf(int cups);   // the cup's look
  struct Step {
    int id = 0, score = 0, of = 0, reward = 0;  // `of` 0: all gifts are won
  };
  static Step StepOf(int cups);               // on the way to the next gift
  rewards::RewardList TakeProgressRewards();  // all that is reached and not yet given
  void OnContestSeen();

  // --- how the last round has ended; the page that shows it takes what it has brought ---
  Players EndedGroup() const;  // empty: there is nothing to see
  rewards::RewardList OnEndSeen();

  // With values that it knows by these names.
  void Report(const char* event, std::initializer_list<const char*> names) const;

 private:
  static InfiniteLevelProgressData& Data() { return InfiniteLevelProgressData::Instance(); }
  void Ask();
  void OnBackToGame();
  static void FollowOpenLevels(int round);
  engine::Task<> FollowRounds();
  engine::Task<bool> MeetGroup(bool isOver);
  engine::Task<> EnterRound(InfiniteLevelServer::Round round);
  static bool MayEnter(const InfiniteLevelServer::Round& round);
  void TakeGroup(const InfiniteLevelServer::Group& group, bool isOver);
  void CloseRound();
  void ShowBegin();
  void ShowEnd();
  void ShowWhatWasWon();
  void RefreshStage(bool isWon);
  void StoreGroup(Players group);
  std::string ValueOf(std::string_view name) const;

  mutable Players m_group;  // as it is kept in the text
  mutable std::string m_groupText, m_ownId;
  std::optional<engine::Task<>> m_question;
  bool m_isAnswered = true;  // all that was asked last
  float m_sinceAsked = 0;
  int m_formerRank = 0;
  int m_wonCups = 0;               // by the last level: they fly to the button at home
  rewards::RewardList m_wonAtEnd;  // still parked
};

namespace event {
using core::Event;
inline constexpr Event<> OnInfiniteLevelOpen{"OnInfiniteLevelOpen"};
inline constexpr Event<> OnInfiniteLevelCloseRefreshHomepage{"OnInfiniteLevelCloseRefreshHomepage"};
inline constexpr Event<> OnInfiniteLevelRankChange{"OnInfiniteLevelRankChange"};
inline constexpr Event<> OnInfiniteLevelBtnGuide{"OnInfiniteLevelBtnGuide"};
inline constexpr Event<> OnInfiniteLevelRewardCountChange{"OnInfiniteLevelRewardCountChange"};
// What a level has brought flies to the button: one by one, then all are there.
inline constexpr Event<> OnInfiniteBtnCollectOne{"OnInfiniteBtnCollectOne"};
inline constexpr Event<> OnInfiniteLevelCollectAnimEnd{"OnInfiniteLevelCollectAnimEnd"};
}  // namespace event

}  // namespace level
