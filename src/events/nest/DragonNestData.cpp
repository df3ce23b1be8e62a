/*
 * Holds the stored state of a dragon nest run: coins, slots, partners and their points. A slot
 * joins a boss with a partner, and the partner's points are looked up by user_id, for robots in
 * PlayerDatas and for people in GroupsDatas. AddSlot is where a group gets its place and a free
 * boss. From a slot's total come the stages that can be claimed, their progress and whether the
 * boss is beaten.
 */
#include "events/nest/DragonNestData.h"

#include <algorithm>

#include "activities/race/RacerFace.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "events/nest/DragonNestMgr.h"

namespace events {

namespace {

// Returns a pointer to the record inside the list, or null. The caller doesn't own it and must not
// keep it past a Clear of that list.
template <class TRecord, class IsIt>
TRecord* FirstOf(const StorageList<TRecord>& list, IsIt isIt) {
  const auto at = std::ranges::find_if(list.List(), [&isIt](const auto& record) { return isIt(*record); });
  return at == list.List().end() ? nullptr : &**at;
}

}  // namespace

// ---------------------------------------------------------------- a place of the nest

const DragonNestBossTableData* DragonSlotInfo::Boss() const {
  return config::GameTable::DragonNestBossTableAsset.Lookup(BossID);
}

int DragonSlotInfo::GetInviteScore() const {
  // A partner without a record counts as 0 points.
  if (IsRobot()) {
    const DragonNestPlayerData* robot = DragonNestData::Instance().GetPlayerData(user_id);
    return robot ? robot->totalScore.Get() : 0;
  }
  const DragonNestGroupsData* group = DragonNestData::Instance().GetGroup(user_id);
  return group ? group->progress.Get() : 0;
}

// A slot whose boss isn't in the table is never complete.
bool DragonSlotInfo::IsCompleteBoss() const { return Boss() && GetTotalScore() >= Boss()->Hp; }

std::vector<int> DragonSlotInfo::GetCanClaimStages() const {
  std::vector<int> stages;
  const int total = GetTotalScore();
  for (int stage = 0; Boss() && stage < int(Boss()->StageScore.size()); ++stage) {
    // Stages count from 0 and their scores are totals: with 100, 250 and 450, a total of 260 and
    // stage 0 already claimed, the result is just stage 1.
    if (total >= Boss()->StageScore[size_t(stage)] && !GetStageRewards.Contains(stage))
      stages.push_back(stage);
  }
  return stages;
}

float DragonSlotInfo::GetStageProgress(int stage) const {
  if (!Boss() || stage < 0 || stage >= int(Boss()->StageScore.size())) return 0;
  // A stage runs from the previous threshold to its own. Between 100 and 250, a total of 175 gives
  // 75 / 150 = 0.5.
  const int end = Boss()->StageScore[size_t(stage)],
            start = stage ? Boss()->StageScore[size_t(stage) - 1] : 0;
  // The 1 guards against dividing by zero when two thresholds are equal; the clamp covers totals
  // before or past this stage.
  return std::clamp(float(GetTotalScore() - start) / float(std::max(1, end - start)), 0.0f, 1.0f);
}

social::SocialPlayer DragonSlotInfo::GetPlayerData() const {
  if (const DragonNestPlayerData* robot = DragonNestData::Instance().GetPlayerData(user_id))
    return RacerFace::Of(*robot->basicInfo).Looks();
  social::SocialPlayer player;
  player.user_id = user_id;
  player.avatar = -2;  // nobody knows him any more: the usual head
  DragonNestGroupsData* group = DragonNestData::Instance().GetGroup(user_id);
  if (!group) return player;
  // Replaces the default head set above, now that the group is known.
  social::LooksOf(player) = group->Looks();
  player.main_level = group->main_level;
  player.social_profile = group->social_profile;
  return player;
}

// ---------------------------------------------------------------- a run

void DragonNestData::ResetData() {
  // IsOpenedActivity isn't among the fields reset here, so a later run starts with the usual
  // number of coins.
  NewUserInfo->IsEnterMainPanel = false;
  NewUserInfo->RemainTimeByOpen = 0;
  NewUserInfo->PassLv = 0;
  NewUserInfo->TotalPassLevel = 0;
  NewUserInfo->TotalEarnedTokens = 0;
  NewUserInfo->CanStartPop = true;
  for (StorageField<int>* number :
       {&CoinNum, &SpinCount, &LastSpinResult, &LastMultiNum, &CurStageNum, &LastWheelRange})
    *number = 0;
  for (StorageList<int>* pool : {&LowResultPool, &MidResultPool, &HighResultPool}) pool->Clear();
  InviteUserIds.Clear();
  IsSendUnionInvite = false;
  LastWheelRotation = 0;
  PartnersAskedAt = 0;
  SlotInfos.Clear();
  GroupsDatas.Clear();
  PlayerDatas.Clear();
}

void DragonNestData::SetDefaultCoinNum() {
  constexpr int kFirstTime = 6, kUsual = 5;
  // Reads the flag before it is set below: 6 coins the first time, 5 after that. The balance is
  // replaced, not added to.
  CoinNum = NewUserInfo->IsOpenedActivity ? kUsual : kFirstTime;
  NewUserInfo->TotalEarnedTokens = CoinNum.Get();
  NewUserInfo->IsOpenedActivity = true;
}

void DragonNestData::AddCoinNum(int coin) {
  // Balance and earned total move by the same amount, so a negative coin would lower both.
  CoinNum += coin;
  NewUserInfo->TotalEarnedTokens += coin;
}

// ---------------------------------------------------------------- who is where

DragonSlotInfo* DragonNestData::GetSlotInfo(int slotID) const {
  return FirstOf(SlotInfos, [slotID](const DragonSlotInfo& slot) { return slot.SlotID == slotID; });
}
DragonSlotInfo* DragonNestData::GetSlotInfoByUserId(const std::string& userId) const {
  return FirstOf(SlotInfos, [&userId](const DragonSlotInfo& slot) { return slot.user_id == userId; });
}
DragonNestPlayerData* DragonNestData::GetPlayerData(const std::string& userId) const {
  return FirstOf(PlayerDatas,
                 [&userId](const DragonNestPlayerData& robot) { return robot.basicInfo->userId == userId; });
}
DragonNestGroupsData* DragonNestData::GetGroup(const std::string& userId) const {
  return FirstOf(GroupsDatas,
                 [&userId](const DragonNestGroupsData& group) { return group.invite_user_id == userId; });
}

// Gives the slot of this group's partner, making one if needed. Calling it again for the same
// partner returns the slot that exists; null means no partner, no place or no boss.
DragonSlotInfo* DragonNestData::AddSlot(const std::shared_ptr<DragonNestGroupsData>& group) {
  const std::string& partner = group->invite_user_id;
  if (partner.empty()) return nullptr;
  if (DragonSlotInfo* known = GetSlotInfoByUserId(partner)) return known;
  // The lowest free number, counted from 1: with 1, 2 and 4 taken it is 3.
  int place = 1;
  while (GetSlotInfo(place)) ++place;
  const int boss = GetFreeBoss(DragonNestMgr::Instance().GetBossIDBySlotID(group->boss_id));
  // Both are checked before anything is added, so a refusal leaves the lists as they were.
  if (place > MAX_SLOT_COUNT || boss == 0) {
    core::DebugView::e(
        engine::Format("The nest has no place for {}, boss {}", partner, group->boss_id.Get()));
    return nullptr;
  }
  DragonSlotInfo& slot = SlotInfos.Add();
  slot.SlotID = place;
  slot.BossID = boss;
  slot.role = group->role;
  slot.user_id = partner;
  // A robot's points are read from PlayerDatas, so its group isn't kept.
  if (!slot.IsRobot()) GroupsDatas.Add(group);
  return &slot;
}

// The one that is wanted, or another: two groups may have been formed for the same one.
int DragonNestData::GetFreeBoss(int wanted) const {
  const auto isTaken = [this](int boss) {
    return FirstOf(SlotInfos, [boss](const DragonSlotInfo& slot) { return slot.BossID == boss; });
  };
  // A wanted boss of 0 is passed back as it is, and AddSlot refuses it.
  if (wanted == 0 || !isTaken(wanted)) return wanted;
  const std::vector<int> bosses = DragonNestMgr::Instance().GetBossIDsByRow();
  // The first free one in row order: if 2 is wanted but taken and the rows give 1, 2, 3, it is 1
  // if free, else 3. With none free the result is 0.
  const auto free = std::ranges::find_if_not(bosses, isTaken);
  return free == bosses.end() ? 0 : *free;
}

// ---------------------------------------------------------------- points

bool DragonNestData::IsCompleteCurrentBoss(int slotID) const {
  const DragonSlotInfo* slot = GetSlotInfo(slotID);
  return slot && slot->IsCompleteBoss();
}

int DragonNestData::GetCanClaimStageRewardCount() const {
  int count = 0;
  // Counts stages, not slots: a slot with two open rewards adds 2.
  for (const DragonSlotInfo& slot : SlotInfos) count += int(slot.GetCanClaimStages().size());
  return count;
}

int DragonNestData::GetClaimedStageCount() const {
  int count = 0;
  for (const DragonSlotInfo& slot : SlotInfos) count += slot.GetStageRewards.Count();
  return count;
}

DragonNestSpinAddScoreResult DragonNestData::AddMyScore(int slotID, int addScore) {
  DragonSlotInfo* slot = GetSlotInfo(slotID);
  // An unknown slot or an amount below 1 changes nothing and gives an empty result.
  if (addScore < 1 || !slot) return {};
  const int before = slot->Score;
  slot->Score += addScore;
  // Must follow the change of Score, so that the stored total includes the new points.
  slot->LastTotalScore = slot->GetTotalScore();
  // The first number is the player's own score before the addition, not the total with the
  // partner.
  return {before, addScore};
}

}  // namespace events
