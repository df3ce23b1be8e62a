#pragma once
// What comes after the last level: rounds of a week with levels that never end. Each one won brings cups, cups
// bring gifts, and who has most of them leads the player's group (InfiniteLevelServer.h knows the others).
#include "activities/ForEvents.h"
#include "activities/IActivity.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "core/SingletonBase.h"
#include "events/infinite/InfiniteLevelServer.h"
#include "rewards/RewardCheckManager.h"
#include "storage/StorageModule.h"

namespace events {

struct InfiniteLevelProgressData : storage::StorageModule<InfiniteLevelProgressData> {
  static constexpr auto ModuleKey = "InfiniteLevelProgressData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::infinitelevelprogressdata,
                                           storage::CsDataPriority::First, storage::CsDataPriority::First, 0};
  storage::StorageField<int> RealProgressRewardLv{this, "RealProgressRewardLv", 1, 1};  // the next step
  storage::StorageField<int> LastScore{this, "LastScore", 2};   // cups that the player has seen counted
  storage::StorageField<int> CurStage{this, "CurStage", 3, 1};  // the cup's look
  storage::StorageField<int> OldStage{this, "OldStage", 4, 1};  // ... that the player has seen last
  storage::StorageField<int> OldProgressRewardLv{this, "OldProgressRewardLv", 5, 1};  // all before are given
  storage::StorageField<bool> IsBtnGuide{this, "IsBtnGuide", 6};
  storage::StorageField<bool> IsInstructionGuide{this, "IsInstructionGuide", 7};
};

class InfiniteLevelsManager final : public IActivity,
                                    public boosters::IBuffSystemActivity,
                                    public core::SingletonBase<InfiniteLevelsManager> {
 public:
  InfiniteLevelsManager();
  void Refresh();  // home is entered: a round may have ended, and the next one have begun
  void OnLevelEnds(LevelEnd end) override;
  int LevelOrder() const override { return 0; }

  // --- home, where their button takes the place of the hammer while they are open ---
  bool IsOpen() const;
  void Play();                          // the play button was tapped
  int TakeFormerRank();                 // before it last changed; the next answer is the current one
  double GetInfiniteLevelRemainTime();  // seconds
  int GetOldStage() const { return Data().OldStage; }  // which the button is dressed for
  int GetCanClaimProgressRewardCount();
  void OpenContest();  // a pop-up of home: the ranks
  bool NeedsBtnGuide() const { return !IsBeginAnim && !Data().IsBtnGuide; }
  void SetBtnGuideSeen() { Data().IsBtnGuide = true; }

  bool IsBeginAnim = false;  // the page with which a round begins is still to be seen

  bool IsValidForBuff() const override;
  static bool IsInfiniteLevel();  // the level that is chosen, or played
  static int RankLevel() {
    return Instance().Self().current_level + 1;
  }  // the player's next one in the contest

  // --- the contest ---
  const std::vector<InfiniteLevelUserData>& Group() const { return m_group; }  // the best first
  const InfiniteLevelUserData& Self() const;
  struct Step {
    int score = 0, of = 0, reward = 0;  // `of` 0: all gifts are won
  };
  static Step StepOf(int cups);               // on the way to the next gift
  rewards::RewardList TakeProgressRewards();  // all that is reached and not yet given
  void OnContestSeen();

 private:
  static InfiniteLevelProgressData& Data() { return InfiniteLevelProgressData::Instance(); }
  void CheckRound();
  void OnGroupKnown();
  void ReadGroup();
  void RankGroup();
  void EnterRound(int number);
  void ShowWhatWasWon();
  void CloseRound();
  void RefreshStage();
  int GetCurLevelNumber() const;

  std::vector<InfiniteLevelUserData> m_group;
  int m_formerRank = 0;
  int m_wonCups = 0;  // by the last level: they fly to the button at home
};

namespace event {
using app::Event;
inline constexpr Event<> OnInfiniteLevelOpen{"OnInfiniteLevelOpen"};
inline constexpr Event<> OnInfiniteLevelCloseRefreshHomepage{"OnInfiniteLevelCloseRefreshHomepage"};
inline constexpr Event<> OnInfiniteLevelRankChange{"OnInfiniteLevelRankChange"};
inline constexpr Event<> OnInfiniteLevelBtnGuide{"OnInfiniteLevelBtnGuide"};
inline constexpr Event<> OnInfiniteLevelRewardCountChange{"OnInfiniteLevelRewardCountChange"};
// What a level has brought flies to the button: one by one, then all are there.
inline constexpr Event<> OnInfiniteBtnCollectOne{"OnInfiniteBtnCollectOne"};
inline constexpr Event<> OnInfiniteLevelCollectAnimEnd{"OnInfiniteLevelCollectAnimEnd"};
}  // namespace event

}  // namespace events
