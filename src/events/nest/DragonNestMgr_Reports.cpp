// What is reported of the nest.
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "events/nest/DragonNestMgr.h"
#include "social/friends/FriendMgr.h"

namespace events {

using std::to_string;

namespace {

// The friends field is a score, that of real and simulated partners together, while partners and
// robots are head counts that exclude each other.
struct Totals {
  int player = 0, friends = 0, partners = 0, robots = 0;
};
Totals Sum() {
  Totals totals;
  for (const DragonSlotInfo& slot : DragonNestData::Instance().SlotInfos) {
    totals.player += slot.Score;
    totals.friends += slot.GetInviteScore();
    ++(slot.IsRobot() ? totals.robots : totals.partners);
  }
  return totals;
}

// The order matters: simulated partners are sorted out before the friend list is asked, and a real
// one who is not on it counts as "guild".
std::string GetFriendType(const DragonSlotInfo& slot) {
  if (slot.user_id->empty()) return "";
  if (slot.IsRobot()) return "robot";
  return social::FriendMgr::Instance().IsFriend(slot.user_id) ? "friend" : "guild";
}

}  // namespace

analytics::Parameters DragonNestMgr::Base() const {
  return {{"event_loop", to_string(LoopNum())},
          {"personal_event_loop", to_string(Data().PersonalEventLoop)},
          {"level_number", to_string(Data().NewUserInfo->TotalPassLevel)},
          {"tokens_current", to_string(Data().CoinNum)},
          {"tokens_earned", to_string(Data().NewUserInfo->TotalEarnedTokens)}};
}

// event_level is the stage that the island has shown, which can lag behind the stages already
// paid.
analytics::Parameters DragonNestMgr::Progress() const {
  const Totals totals = Sum();
  return {{"event_level", to_string(Data().CurStageNum)},
          {"friends_count", to_string(totals.partners)},
          {"robot_count", to_string(totals.robots)}};
}

// friend_score includes simulated partners, although friends_count in Progress() leaves them out.
analytics::Parameters DragonNestMgr::Scores() const {
  const Totals totals = Sum();
  return {{"player_score", to_string(totals.player)}, {"friend_score", to_string(totals.friends)}};
}

analytics::Parameters DragonNestMgr::EventState() const {
  const bool isCompleted = Data().CurStageNum >= MAX_STAGE_COUNT;
  // Time goes first: a player with all nine stages is still "active" until the run's time is over.
  return {{"event_state", IsActivityOpenByTime() ? "active" : isCompleted ? "completed" : "unfinished"}};
}

analytics::Parameters DragonNestMgr::SlotOf(int slotID) const {
  const DragonSlotInfo* slot = Data().GetSlotInfo(slotID);
  // Without a partner in that place the event goes out without these keys, rather than with zeros.
  if (!slot) return {};
  return {{"boss_id", to_string(slot->BossID)},
          {"boss_stage", to_string(slot->GetStageRewards.Count())},
          {"friend_type", GetFriendType(*slot)},
          {"player_score", to_string(slot->Score)},
          {"friend_score", to_string(slot->GetInviteScore())}};
}

// Of the place, or of the first free one.
analytics::Parameters DragonNestMgr::BossOf(int slotID) const {
  // Runs only for a slotID below 1, and finding a free place ends it. With places 1 and 2 taken, 0
  // becomes 3; with all three taken it stays 0, and boss_id is reported as 0.
  for (int place = 1; slotID < 1 && place <= DragonNestData::MAX_SLOT_COUNT; ++place) {
    if (!Data().GetSlotInfo(place)) slotID = place;
  }
  return {{"boss_id", to_string(GetBossIDBySlotID(slotID))}};
}

// Joins the blocks in the given order and drops no duplicates, so blocks used together must not
// share a key.
void DragonNestMgr::Report(const char* event, std::initializer_list<analytics::Parameters> blocks) const {
  analytics::Parameters all;
  for (const analytics::Parameters& block : blocks) all.insert(all.end(), block.begin(), block.end());
  analytics::Report(event, all);
}

void DragonNestMgr::LogMainShow(const std::string& pageFrom) const {
  const Totals totals = Sum();
  // event_number is the sum of the player's points and those of all partners.
  Report("SkyIsland_Main_Show", {{{"page_from", pageFrom}},
                                 Base(),
                                 {{"event_number", to_string(totals.player + totals.friends)}},
                                 Progress(),
                                 EventState()});
}
void DragonNestMgr::LogInviteSend(const char* friendType, int slotID) const {
  Report("SkyIsland_Invite_Send", {{{"friend_type", friendType}}, Base(), Progress(), BossOf(slotID)});
}
void DragonNestMgr::LogInviteAccept(const char* friendType) const {
  // Names the boss of the first place free at the time of the call, so once the new partner has
  // been seated it is the next one.
  Report("SkyIsland_Invite_Accept", {{{"friend_type", friendType}}, Base(), Progress(), BossOf(0)});
}
void DragonNestMgr::LogSpinShow(int slotID, int multiplier) const {
  Report("SkyIsland_Spin_Show",
         {Base(), SlotOf(slotID), {{"multiplier_number", to_string(multiplier)}}, EventState()});
}
// The scores are read at the time of the call, so after Spin() they include that spin. spin_mode
// is 1 for automatic and 0 for manual.
void DragonNestMgr::LogSpinResult(int slotID, int multiplier, bool isAuto) const {
  Report("SkyIsland_Spin_Result",
         {Base(),
          SlotOf(slotID),
          {{"multiplier_number", to_string(multiplier)}, {"spin_mode", to_string(int(isAuto))}}});
}

void DragonNestMgr::ReportStage(const DragonSlotInfo& slot, int stage) const {
  // Stages are stored from 0 and reported from 1: stage 0 goes out as "stage1".
  Report("SkyIsland_Stage_Reward_Claim", {Base(),
                                          Progress(),
                                          {{"rewards_from", "stage" + to_string(stage + 1)},
                                           {"boss_id", to_string(slot.BossID)},
                                           {"player_score", to_string(slot.Score)},
                                           {"friend_score", to_string(slot.GetInviteScore())}},
                                          EventState()});
}
// Takes the island's stage, not the box number: box 2 is reported as "stage6".
void DragonNestMgr::ReportBox(int stageCount) const {
  Report("SkyIsland_Chest_Reward_Claim",
         {Base(), Progress(), {{"rewards_from", "stage" + to_string(stageCount)}}, Scores(), EventState()});
}
void DragonNestMgr::ReportFinish() const {
  // What was earned less what is left: 120 earned with 15 left gives 105.
  const int used = Data().NewUserInfo->TotalEarnedTokens - Data().CoinNum;
  Report("SkyIsland_Finish",
         {Base(), Progress(), Scores(), EventState(), {{"tokens_used", to_string(used)}}});
}

}  // namespace events
