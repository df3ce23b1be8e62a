#pragma once
// What is kept of the nest: the player's tokens, three places with a boss and a partner each, and the simulated players
// who are partners, or would like to be.
#include "events/nest/DragonNestTables.h"
#include "social/KeptLooks.h"
#include "storage/StorageModule.h"

namespace events {

using storage::Record;
using storage::StorageField;
using storage::StorageList;

enum class DragonRole { Player = 0, Robot = 2 };

struct DragonSlotInfo : Record {
  StorageField<int> Score{this, "Score", 1};  // the player's own
  StorageField<int> BossID{this, "BossID", 2};
  StorageField<int> SlotID{this, "SlotID", 3};  // 1 to 3
  StorageField<std::string> user_id{this, "user_id", 4};
  StorageList<int> GetStageRewards{this, "GetStageRewards", 5};   // stages that were paid, from 0
  StorageField<int> LastFriendScore{this, "LastFriendScore", 6};  // when the player last looked
  StorageField<int> role{this, "role", 7};
  StorageField<int> LastTotalScore{this, "LastTotalScore", 8};  // that its bar has shown

  bool IsRobot() const { return role > 0; }
  const DragonNestBossTableData* Boss() const;  // null: the table has none
  int GetInviteScore() const;                   // the partner's
  int GetTotalScore() const { return Score + GetInviteScore(); }
  float GetStageProgress(int stage) const;     // 0 to 1
  social::SocialPlayer GetPlayerData() const;  // how the partner looks
  bool IsCompleteBoss() const;
  std::vector<int> GetCanClaimStages() const;  // reached, and not paid
};

struct DragonNestNewUserInfo : Record {
  StorageField<bool> IsAlertStartPop{this, "IsAlertStartPop", 1};  // the invitation came as the event opened
  // The player was on the island in this run.
  StorageField<bool> IsEnterMainPanel{this, "IsEnterMainPanel", 2};
  StorageField<double> RemainTimeByOpen{this, "RemainTimeByOpen", 3};
  StorageField<int> PassLv{this, "PassLv", 4};  // levels won since, without going there
  StorageField<bool> IsAlertStartPopAgain{this, "IsAlertStartPopAgain", 5};
  StorageField<bool> IsOpenedActivity{this, "IsOpenedActivity", 6};  // in an earlier run, too
  StorageField<int> TotalPassLevel{this, "TotalPassLevel", 7};
  StorageField<int> TotalEarnedTokens{this, "TotalEarnedTokens", 8};
  StorageField<bool> CanStartPop{this, "CanStartPop", 9};
};

// A simulated player. Until it is a partner its `state` is idle. bots/ says what else each kind keeps where.
struct DragonNestPlayerData : Record {
  StorageField<player::PlayerBasicInfo> basicInfo{this, "basicInfo", 1};
  StorageField<int> totalScore{this, "totalScore", 2};
  StorageField<int64_t> lastUpdateTime{this, "lastUpdateTime", 4};
  StorageField<bool> isOnline{this, "isOnline", 5};
  StorageField<int> rank{this, "rank", 6};
  StorageField<int> robotType{this, "robotType", 7};
  StorageField<int> slotId{this, "slotId", 8};
  StorageField<int> inviteStatus{this, "inviteStatus", 9};
  StorageField<int> state{this, "state", 10};
  StorageField<int64_t> createTime{this, "createTime", 11};  // read by no feature any more; players have it
  StorageField<int64_t> startTime{this, "startTime", 12};
  StorageField<int64_t> nextUpdateTime{this, "nextUpdateTime", 13};
  StorageField<int64_t> scheduledUpdateTime{this, "scheduledUpdateTime", 14};
  StorageField<float> difficultyCoefficient{this, "difficultyCoefficient", 15};
  StorageField<int> lastPlayerPassLevel{this, "lastPlayerPassLevel", 17};
  StorageField<int> totalChangedScore{this, "totalChangedScore", 18};
  StorageField<int> pendingPlayerScoreChange{this, "pendingPlayerScoreChange", 22};
  StorageField<int> targetScore{this, "targetScore", 23};
  StorageField<bool> isScoreCapped{this, "isScoreCapped", 24};
  StorageField<bool> isFinished{this, "isFinished", 29};
  StorageField<float> CoinNum{this, "CoinNum", 31};
  StorageList<int> LowResultPool{this, "LowResultPool", 32}, MidResultPool{this, "MidResultPool", 33},
      HighResultPool{this, "HighResultPool", 34};
  StorageField<int> LastSpinResult{this, "LastSpinResult", 35};
  StorageField<int> RemainFreeCount{this, "RemainFreeCount", 36};
  StorageField<bool> PendingStrike{this, "PendingStrike", 37};
  StorageField<int> LastSpinMultiNum{this, "LastSpinMultiNum", 38};
  StorageField<int> TierReleaseCoinMax{this, "TierReleaseCoinMax", 39};
  StorageField<int> RemainAdvanceRepayment{this, "RemainAdvanceRepayment", 40};
  StorageField<int64_t> AdvanceUpdateTime{this, "AdvanceUpdateTime", 41};

  // --- read by no feature any more; players have them ---
  StorageField<int> currentBossId{this, "currentBossId", 3};
  StorageField<int> passLevelThreshold{this, "passLevelThreshold", 16};
  StorageField<int> accumulatedOnlineScore{this, "accumulatedOnlineScore", 19};
  StorageField<int> accumulatedOfflineScore{this, "accumulatedOfflineScore", 20};
  StorageField<int> pendingScore{this, "pendingScore", 21};
  StorageField<bool> isOfflineScoreCapped{this, "isOfflineScoreCapped", 25};
  StorageField<bool> isWaitingForDelay{this, "isWaitingForDelay", 26};
  StorageField<bool> isWaitingForExit{this, "isWaitingForExit", 27};
  StorageField<bool> isWaitingForPassLevel{this, "isWaitingForPassLevel", 28};
  StorageField<int> accumulatedPlayerScoreChange{this, "accumulatedPlayerScoreChange", 30};
};

// The player and a partner, as the game server knows them.
struct DragonNestGroupsData : Record {
  StorageField<std::string> invite_user_id{this, "invite_user_id", 1};
  StorageField<std::string> group_id{this, "group_id", 2};
  StorageField<int> progress{this, "progress", 3};  // the partner's score
  StorageField<std::string> name{this, "name", 4};
  StorageField<int> avatar{this, "avatar", 5}, avatar_frame_id{this, "avatar_frame_id", 6};
  social::KeptAccounts social_profile{this, "social_profile", 7};
  StorageField<bool> is_season_vip{this, "is_season_vip", 8};
  StorageField<int> medal{this, "medal", 9};
  StorageField<int> main_level{this, "main_level", 10};
  StorageField<int> round{this, "round", 11};
  StorageField<int> boss_id{this, "boss_id", 12};  // 1 to 3, of the run's three
  StorageField<int> avatar_badge{this, "avatar_badge", 13}, name_style{this, "name_style", 14};
  StorageField<int> role{this, "role", 15};

  auto Looks() {
    return std::tie(invite_user_id, name, is_season_vip, avatar, avatar_frame_id, avatar_badge, name_style);
  }
};

struct DragonNestSpinAddScoreResult {
  int OldScore = 0, AddScore = 0;
};

struct DragonNestData : storage::StorageModule<DragonNestData> {
  static constexpr auto ModuleKey = "DragonNestData";
  static constexpr auto Cloud = storage::UserDataType::dragon_nest;
  static constexpr int MAX_SLOT_COUNT = 3;

  StorageField<int> CoinNum{this, "CoinNum", 1};  // tokens for the wheel
  StorageField<int> SpinCount{this, "SpinCount", 2};
  StorageField<int> LastSpinResult{this, "LastSpinResult", 3};
  StorageList<int> LowResultPool{this, "LowResultPool", 4}, MidResultPool{this, "MidResultPool", 5},
      HighResultPool{this, "HighResultPool", 6};  // what the next spins land on
  StorageField<int> LastMultiNum{this, "LastMultiNum", 7};
  StorageField<DragonNestNewUserInfo> NewUserInfo{this, "NewUserInfo", 8};
  StorageList<DragonSlotInfo> SlotInfos{this, "SlotInfos", 9};
  StorageField<int> RemainFreeCount{this, "RemainFreeCount", 10};  // free spins
  StorageField<bool> CurSpinIsStrike{this, "CurSpinIsStrike", 11};
  StorageField<float> LastWheelRotation{this, "LastWheelRotation", 12};
  StorageField<int> CurStageNum{this, "CurStageNum", 13};  // that the island has shown, 0 to 9
  StorageList<DragonNestPlayerData> PlayerDatas{this, "PlayerDatas", 14};
  StorageList<DragonNestGroupsData> GroupsDatas{this, "GroupsDatas", 15};  // with real players
  StorageList<std::string> InviteUserIds{this, "InviteUserIds", 16};
  StorageField<bool> IsSendUnionInvite{this, "IsSendUnionInvite", 17};  // the team was asked
  StorageField<int> LastWheelRange{this, "LastWheelRange", 18};
  storage::Lesson<int> GuideStep{this, "GuideStep", 19};  // the last one that was done
  StorageField<int> PersonalEventLoop{this, "PersonalEventLoop", 20};
  StorageField<int> WheelConfig{this, "WheelConfig", 21};
  StorageField<std::string> RobotConfig{this, "RobotConfig", 22};
  StorageField<int> LastSpinMultiNum{this, "LastSpinMultiNum", 23};
  // Read by no feature any more; players have it.
  StorageField<bool> IsNewRobotLogic{this, "IsNewRobotLogic", 24};     // simulated partners spin, too
  StorageField<int64_t> PartnersAskedAt{this, "PartnersAskedAt", 200};  // since the run's end; 0: not yet

  void ResetData();          // a run begins
  void SetDefaultCoinNum();  // one more for who has never played it
  void AddCoinNum(int coin);

  DragonSlotInfo* GetSlotInfo(int slotID) const;  // null: nobody is there yet
  DragonSlotInfo* GetSlotInfoByUserId(const std::string& userId) const;
  DragonNestPlayerData* GetPlayerData(const std::string& userId) const;  // a simulated player
  DragonNestGroupsData* GetGroup(const std::string& userId) const;       // with a real one
  // In the lowest free place, with the boss that the group names. Null: there is no room, or nobody in it.
  DragonSlotInfo* AddSlot(const std::shared_ptr<DragonNestGroupsData>& group);

  bool IsCompleteCurrentBoss(int slotID) const;
  int GetCanClaimStageRewardCount() const;
  int GetClaimedStageCount() const;
  DragonNestSpinAddScoreResult AddMyScore(int slotID, int addScore);

 private:
  int GetFreeBoss(int wanted) const;
};
inline DragonNestData& NestData() { return DragonNestData::Instance(); }

}  // namespace events
