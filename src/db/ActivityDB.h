/*
 * Keeps what the player did in timed events in two shapes: single values under fixed keys, and a
 * table with one row per activity. The row's id is the family's number plus the activity's own,
 * and Activity and EditActivity both work it out, so that callers pass just family and id.
 * OnLoaded comes before any use of the rows, as it may still fill them from older preferences.
 * Lists of ids within a row are text, which SplitIds takes apart and JoinIds puts together.
 */
#pragma once
// Timed activities: a row for each, and what single events keep of the player.
#include "core/time/DateTime.h"
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

// Three families number their activities for themselves, below 10000. This is added to make the row's id.
enum class ActivityFamily { Duration = 10000, TimeSyntax = 20000, StartAtZoneForPeriod = 30000 };

// Each field hands itself to the base under its key, which works because the base is constructed
// before the members. The key is what finds a player's stored value: a member can be renamed
// freely, but a changed key loses the value. ResetData names just its exceptions, so a new field
// is reset without further code.
class ActivityDB : public PrefsDB {
 public:
  // Constructor and destructor are defined in the .cpp, so that the code for this long row of
  // fields isn't generated in each file that includes the header.
  ActivityDB();
  ~ActivityDB() override;
  // Mends rows at each load, but moves the old preferences just once, as m_isMoved tells.
  void OnLoaded() override;
  // Spares the mark of the move and two marks of completed guides, and leaves two tennis values at
  // 0 instead of their default.
  void ResetData() override;

  // --- team versus environment (GVE) event ---
  Pref<int> UnionGVESelfProgress{this, "s_UnionGVESelfProgress"};
  Pref<int> UnionGVESelfPassLevel{this, "s_UnionGVESelfPassLevel"};
  Pref<int> UnionGVESelfLoop{this, "s_UnionGVESelfLoop"};
  Pref<int> UnionGVEServerLoop{this, "s_UnionGVEServerLoop"};
  Pref<bool> UnionGVERankGuidePopped{this, "s_UnionGVERankGuidePopped"};
  // Outlives ResetData, unlike the guide marks of the gem quest and the tennis duel further down.
  Pref<bool> Gve_RulesGuideCompleted{this, "s_Gve_RulesGuideCompleted"};

  // --- team group versus group (GVG) event ---
  Pref<bool> Old_Gvg_RulesGuideCompleted{this, "s_Old_Gvg_RulesGuideCompleted"};

  // --- abyssal gem quest ---
  Pref<int> AbyssalGemQuest_QuestState{this, "s_AbyssalGemQuest_QuestState"};
  Pref<int> AbyssalGemQuest_StartTime{this, "s_AbyssalGemQuest_StartTime"};
  Pref<int> AbyssalGemQuest_PassLevelCount{this, "s_AbyssalGemQuest_PassLevelCount"};
  Pref<int> AbyssalGemQuest_EventLoop{this, "s_AbyssalGemQuest_EventLoop"};
  Pref<int> AbyssalGemQuest_PersonalEventLoop{this, "s_AbyssalGemQuest_PersonalEventLoop"};
  Pref<int> AbyssalGemQuest_PersonalEnterLoop{this, "s_AbyssalGemQuest_PersonalEnterLoop"};
  Pref<int> AbyssalGemQuest_PersonalClickStartCount{this, "s_AbyssalGemQuest_PersonalClickStartCount"};
  Pref<int> AbyssalGemQuest_DailyTry{this, "s_AbyssalGemQuest_DailyTry"};
  Pref<int> AbyssalGemQuest_RemainPlayerNumber{this, "s_AbyssalGemQuest_RemainPlayerNumber"};
  Pref<int> AbyssalGemQuest_RemainPlayerNumber_LastRound{this,
                                                         "s_AbyssalGemQuest_RemainPlayerNumber_LastRound"};
  Pref<int> AbyssalGemQuest_CoinsClaim{this, "s_AbyssalGemQuest_CoinsClaim"};
  Pref<int> AbyssalGemQuest_CoinsConsum{this, "s_AbyssalGemQuest_CoinsConsum"};
  // This list and the next two are stored under keys of their own. Nothing here keeps them at the
  // same length, so whoever reads them side by side has to check.
  PrefList<int> AbyssalGemQuest_RandomHeadIDList{this, "s_AbyssalGemQuest_RandomHeadIDList"};
  PrefList<int> AbyssalGemQuest_RandomFrameIDList{this, "s_AbyssalGemQuest_RandomFrameIDList"};
  PrefList<int> AbyssalGemQuest_RandomBadgeIDList{this, "s_AbyssalGemQuest_RandomBadgeIDList"};
  Pref<bool> AbyssalGemQuest_ShowIconRedPoint{this, "s_AbyssalGemQuest_ShowIconRedPoint"};
  Pref<int> AbyssalGemQuest_FinalRewardPlayerNumber{this, "s_AbyssalGemQuest_FinalRewardPlayerNumber"};
  Pref<bool> AbyssalGemQuest_CDEndPopStartUIState{this, "s_AbyssalGemQuest_CDEndPopStartUIState"};
  Pref<int> AbyssalGemQuest_Continuous_Enter_Count{this, "s_AbyssalGemQuest_Continuous_Enter_Count"};
  Pref<int> AbyssalGemQuest_Last_Enter_Loop{this, "s_AbyssalGemQuest_Last_Enter_Loop"};
  Pref<int> AbyssalGemQuest_Rate_Group{this, "s_AbyssalGemQuest_Rate_Group"};
  // -1 until an id is stored, so that 0 isn't taken for a missing one.
  Pref<int> AbyssalGemQuest_EventConfigId{this, "s_AbyssalGemQuest_EventConfigId", -1};
  Pref<int> AbyssalGemQuest_GotRewardCount{this, "s_AbyssalGemQuest_GotRewardCount"};
  Pref<std::string> AbyssalGemQuest_InterruptStrategy{this, "s_AbyssalGemQuest_InterruptStrategy"};
  Pref<std::string> AbyssalGemQuest_RewardStrategy{this, "s_AbyssalGemQuest_RewardStrategy"};
  // Not among the exceptions of ResetData, so the guide counts as not completed after a reset.
  Pref<bool> AbyssalGemQuest_RulesGuideCompleted{this, "s_AbyssalGemQuest_RulesGuideCompleted"};

  // --- tennis duel ---
  Pref<int> TennisDuel_DuelState{this, "s_TennisDuel_DuelState"};
  Pref<int> TennisDuel_StartTime{this, "s_TennisDuel_StartTime"};
  Pref<int> TennisDuel_EventLoop{this, "s_TennisDuel_EventLoop"};
  Pref<int> TennisDuel_PersonalEventLoop{this, "s_TennisDuel_PersonalEventLoop"};
  // The spelling is part of the stored key. Changing it in the string would make the player's
  // score read as new.
  Pref<int> TennisDuel_CurreltLevelScore{this, "s_TennisDuel_CurreltLevelScore"};
  Pref<int> TennisDuel_EsCurrentLevelScore{this, "s_TennisDuel_EsCurrentLevelScore"};
  Pref<std::string> TennisDuel_SelfBaseInfo{this, "s_TennisDuel_SelfBaseInfo"};
  Pref<std::string> TennisDuel_RobotBaseInfo{this, "s_TennisDuel_RobotBaseInfo"};
  Pref<int> TennisDuel_SelfScore_LastShow{this, "s_TennisDuel_SelfScore_LastShow"};
  Pref<int> TennisDuel_RobotScore_LastShow{this, "s_TennisDuel_RobotScore_LastShow"};
  Pref<int> TennisDuel_CurrentLevel{this, "s_TennisDuel_CurrentLevel"};
  Pref<int> TennisDuel_WinCount{this, "s_TennisDuel_WinCount"};
  Pref<int> TennisDuel_LoseCount{this, "s_TennisDuel_LoseCount"};
  // Has three kinds of values: -1 as long as nothing was stored, 0 after ResetData, and whatever
  // the duel writes. Code that asks for a first duel must not treat 0 and -1 alike.
  Pref<int> TennisDuel_LeadingValue{this, "s_TennisDuel_LeadingValue", -1};
  Pref<float> TennisDuel_FastRatio{this, "s_TennisDuel_FastRatio"};
  Pref<float> TennisDuel_SlowRatio{this, "s_TennisDuel_SlowRatio"};
  Pref<bool> TennisDuel_IsLastLoopWin{this, "s_TennisDuel_IsLastLoopWin"};
  Pref<int> TennisDuel_LastPlayEventLoop{this, "s_TennisDuel_LastPlayEventLoop"};
  // The key doesn't name the event as its neighbours' keys do. It has to stay so for players who
  // completed the guide, and no other field may take it.
  Pref<bool> TennisDuel_RulesGuideCompleted{this, "s_RulesGuideCompleted"};
  Pref<int> TennisDuel_GuideStep{this, "s_TennisDuel_GuideStep"};
  // Stages begin at 1 here, so a new player is in stage 1 without anything being stored.
  Pref<int> TennisDuel_ActivityStage{this, "s_TennisDuel_ActivityStage", 1};
  Pref<int> TennisDuel_DailyRetriedTimes{this, "s_TennisDuel_DailyRetriedTimes"};
  Pref<int> TennisDuel_DailyPopupTimes{this, "s_TennisDuel_DailyPopupTimes"};
  // The key has no "s_" in front, unlike those around it.
  Pref<int> TennisDuelTodayWinTimes{this, "TennisDuelTodayWinTimes"};
  // -1 until a stage is stored, which no stage counted from 1 can be mistaken for.
  Pref<int> TennisDuel_LastWinStage{this, "s_TennisDuel_LastWinStage", -1};
  Pref<int> TennisDuel_CurrentLoopPassedStage{this, "s_TennisDuel_CurrentLoopPassedStage"};
  PrefList<int> TennisDuel_StageDifficultyList{this, "s_TennisDuel_StageDifficultyList"};
  Pref<int> TennisDuel_CurRoundTotalTime{this, "s_TennisDuel_CurRoundTotalTime"};
  // -1 where no version was ever stored, but 0 after ResetData, which sets it by hand.
  Pref<int> TennisDuel_ActivityVersion{this, "s_TennisDuel_ActivityVersion", -1};
  Pref<bool> TennisDuel_CurRoundDifficultyAlreadySet{this, "s_TennisDuel_CurRoundDifficultyAlreadySet"};

  // --- race voyage ---
  Pref<int> RaceVoyage_EventConfigId{this, "s_RaceVoyage_EventConfigId", -1};

  // --- bingo ---
  Pref<int> BingoActivity_EventConfigId{this, "s_BingoActivity_EventConfigId", 1};
  Pref<int> BingoActivity_GuideStep{this, "s_BingoActivity_GuideStep"};
  // -1 tells a count that was never set from 0, where no ticket remains.
  Pref<int> BingoActivity_RemainTicketCount{this, "s_BingoActivity_RemainTicketCount", -1};
  Pref<int> BingoActivity_TotalTicketCount{this, "s_BingoActivity_TotalTicketCount"};
  Pref<int> BingoActivity_OnceBingoConsumeTicketCount{this, "s_BingoActivity_OnceBingoConsumeTicketCount"};
  Pref<int> BingoActivity_TotalConsumeTicketCount{this, "s_BingoActivity_TotalConsumeTicketCount"};
  Pref<int> BingoActivity_CurrentRoundBingoCount{this, "s_BingoActivity_CurrentRoundBingoCount"};
  Pref<int> BingoActivity_CurrentRoundResetMapCount{this, "s_BingoActivity_CurrentRoundResetMapCount"};
  Pref<int> BingoActivity_FinalRewardBingoCount{this, "s_BingoActivity_FinalRewardBingoCount"};
  Pref<int> BingoActivity_FinishBingoCountInMap{this, "s_BingoActivity_FinishBingoCountInMap"};
  Pref<int> BingoActivity_PersonalEventLoop{this, "s_BingoActivity_PersonalEventLoop"};
  Pref<bool> BingoActivity_RulesInstructionCompleted{this, "s_BingoActivity_RulesInstructionCompleted"};
  Pref<int> BingoActivity_EventLoop{this, "s_BingoActivity_EventLoop"};
  // Starts at 1, so a player without a stored level is in the first one and not in a level 0.
  Pref<int> BingoActivity_CurrentLevel{this, "s_BingoActivity_CurrentLevel", 1};
  Pref<bool> BingoActivity_OpenMainUIState{this, "s_BingoActivity_OpenMainUIState"};
  PrefNot BingoActivity_IsPopPlaceAllTips{this, "s_BingoActivity_IsPopPlaceAllTips"};
  Pref<int> BingoActivity_DailyPassLevelCount{this, "s_BingoActivity_DailyPassLevelCount"};
  PrefNot BingoActivity_ClickedIcon{this, "s_BingoActivity_ClickedIcon", 1};
  PrefList<int> BingoActivity_RewardList{this, "s_BingoActivity_RewardList"};
  PrefList<int> BingoActivity_RewardClaimList{this, "s_BingoActivity_RewardClaimList"};
  PrefList<int> BingoActivity_BingoMapData{this, "s_BingoActivity_BingoMapData"};
  PrefList<int> BingoActivity_FinalBingoIndexList{this, "s_BingoActivity_FinalBingoIndexList"};

  // --- friends ---
  Pref<bool> IsReadNewFriendAddRequest{this, "IsReadNewFriendAddRequest"};

  // --- coin bonanza ---
  Pref<int> CoinBonanzaUserJoinTimes{this, "CoinBonanzaUserJoinTimes"};
  // The keys of this event are the member names without a prefix, and so is that of the level
  // streak below.
  Pref<int> CoinBonanzaLoopNum{this, "CoinBonanzaLoopNum"};
  Pref<int> CoinBonanzaGroupID{this, "CoinBonanzaGroupID"};
  Pref<int> CoinBonanzaPriceLevel{this, "CoinBonanzaPriceLevel"};
  Pref<int> CoinBonanzaRewardRecord{this, "CoinBonanzaRewardRecord"};
  Pref<int> CoinBonanzaPassedLevel{this, "CoinBonanzaPassedLevel"};
  Pref<bool> IsPurchaseCoinBonanza{this, "IsPurchaseCoinBonanza"};
  Pref<int> CoinBonanzaPopRecord{this, "CoinBonanzaPopRecord"};
  Pref<bool> IsOpenedCoinBonanza{this, "IsOpenedCoinBonanza"};
  // Neither the name nor the key says which event it belongs to. Another feature that used the
  // same key would share the value.
  Pref<bool> IsCanShowRedPoint{this, "IsCanShowRedPoint"};

  // --- level streak ---
  Pref<int> StreakNum{this, "StreakNum"};

  // The row of an activity; one that was never stored reads as new. DateOf in Ticks.h reads its times.
  const SqlActivityTableData& Activity(ActivityFamily family, int id) const {
    // TimeSyntax with id 5 reads row 20005. The id must stay below 10000: Duration with 10005
    // would come to the same row.
    return Activities[int(family) + id];
  }
  // For changes, with the same sum as in Activity. Code that just reads should take Activity,
  // which is const.
  SqlActivityTableData& EditActivity(ActivityFamily family, int id);

  // The ids that a row keeps as text. What is no number is left out.
  static std::vector<int> SplitIds(const std::string& ids, char separator = '|');
  // The counterpart of SplitIds for its default separator: 3 and 7 become "3|7", and no ids become
  // "empty". A text that was split at another separator doesn't come back in its old form.
  static std::string JoinIds(const std::vector<int>& ids);

  // Its keys already include the family's number. Whoever goes through the rows directly must
  // subtract that number to get the activity's own id.
  Rows<SqlActivityTableData> Activities{this};  // for the cloud record, which carries them whole

  // --- read by no feature any more; players have them ---
  Pref<bool> ClickedGVEChatItemGo{this, "s_ClickedGVEChatItemGo"};
  Pref<int> UnionGVERewardCount{this, "s_UnionGVERewardCount"};
  // True where nothing was stored, so that the first leave is still ahead of a new player. The key
  // differs from the member's name by an "Is".
  Pref<bool> UnionGVEFirstLeave{this, "s_UnionGVEIsFirstLeave", true};
  Pref<bool> ClickedGVGChatItemGo{this, "s_ClickedGVGChatItemGo"};
  Pref<bool> UnionGVGRankGuidePopped{this, "s_UnionGVGRankGuidePopped"};
  Pref<int> UnionGVGServerRoundNumber{this, "UnionGVGServerRoundNumber"};
  Pref<int> UnionGVGSelfRoundNumber{this, "UnionGVGSelfRoundNumber"};
  Pref<int> ChangeUnionCountInGVGRound{this, "ChangeUnionCountInGVGRound"};
  Pref<std::string> UnionGVGCurrentGroupID{this, "UnionGVGCurrentGroupID"};
  Pref<int> UnionGVGLocalNotificationID{this, "UnionGVGLocalNotificationID"};
  Pref<bool> UnionGVGCurrentRoundPopped{this, "UnionGVGCurrentRoundPopped"};
  // Has a key of its own beside Old_Gvg_RulesGuideCompleted, and isn't spared by ResetData as that
  // one is.
  Pref<bool> Gvg_RulesGuideCompleted{this, "s_Gvg_RulesGuideCompleted"};
  Pref<bool> AbyssalGemQuest_ChangeFinalRewardState{this, "s_AbyssalGemQuest_ChangeFinalRewardState"};
  Pref<bool> AbyssalGemQuest_CanEnterNewRound{this, "s_AbyssalGemQuest_CanEnterNewRound"};
  // Uses -1 for no id, as AbyssalGemQuest_EventConfigId does.
  Pref<int> AbyssalGemQuest_NextEventConfigId{this, "s_AbyssalGemQuest_NextEventConfigId", -1};
  Pref<int> TennisDuel_PassLevelNumber{this, "s_TennisDuel_PassLevelNumber"};
  Pref<int> TennisDuel_DailyPassLevelNumber{this, "s_TennisDuel_DailyPassLevelNumber"};
  Pref<int> TennisDuel_PopPassLevelNumber{this, "s_TennisDuel_PopPassLevelNumber"};
  Pref<bool> TennisDuel_CanEnterNewRound{this, "s_TennisDuel_CanEnterNewRound"};
  Pref<bool> TennisDuel_ShowIconRedPoint{this, "s_TennisDuel_ShowIconRedPoint"};
  Pref<int> RaceVoyage_NextEventConfigId{this, "s_RaceVoyage_NextEventConfigId", -1};

 private:
  // 0 until OnLoaded has moved the old preferences into rows; any other value stops it from doing
  // so again. With another key it would read 0 for everybody, and old values would be moved over
  // newer rows.
  Pref<int> m_isMoved{this, "s_UpdateeActivityTimeDatasToSql"};
};

}  // namespace db
