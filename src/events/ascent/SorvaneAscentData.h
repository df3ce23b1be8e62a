#pragma once
// What is kept of the ascent: the player's tier and points, and the league of fifty that he is in.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"
#include "social/KeptLooks.h"
#include "storage/GoingAlong.h"
#include "storage/StorageModule.h"

namespace events {

using storage::Record;
using storage::StorageField;
using storage::StorageList;

enum class SorvaneAscentSettlePhase { None, Start, RankUpdated, WaitSettle, WaitClaim, Finished };
enum class SorvaneAscentTipMask { None = 0, Red = 1, HighLight = 2 };
// What has brought the player to the list by itself in this run, and whether the result is still to do so.
enum class SorvaneAscentPopMask { None = 0, DemotionZone = 1, Top3Drop = 2, AutoSwitchSettle = 4 };

struct SorvaneAscentLocalData : Record {
  StorageField<int> round{this, "round", 1};
  storage::Lesson<bool> isGuideFinished{this, "isGuideFinished", 2};
  StorageField<int> popMask{this, "popMask", 3};
  StorageField<int> tipMask{this, "tipMask", 4};
  StorageField<int> tier{this, "tier", 5};  // from 1 on; 0 before the first run
  StorageField<int> score{this, "score", 6};
  StorageField<int> syncedScore{this, "syncedScore", 7};    // that the server has confirmed
  StorageField<int> lastShowRank{this, "lastShowRank", 8};  // 0: never shown in this run
  StorageField<int> settlePhase{this, "settlePhase", 9};
  StorageField<int> vxConfigId{this, "vxConfigId", 10};
  StorageField<bool> vxShowRankAnim{this, "vxShowRankAnim", 11};  // the podium is shown at the end

  bool HasPopMask(SorvaneAscentPopMask bit) const { return (popMask & int(bit)) != 0; }
  void SetPopMaskBit(SorvaneAscentPopMask bit, bool on) { popMask = With(popMask, int(bit), on); }
  bool HasTipMask(SorvaneAscentTipMask bit) const { return (tipMask & int(bit)) != 0; }
  void SetTipMaskBit(SorvaneAscentTipMask bit, bool on) { tipMask = With(tipMask, int(bit), on); }

 private:
  static int With(int mask, int bit, bool on) { return on ? mask | bit : mask & ~bit; }
};

struct SorvaneAscentTierRule : Record {
  StorageField<int> upNumber{this, "upNumber", 2}, downNumber{this, "downNumber", 3};
};
struct SorvaneAscentServerConfig : Record {
  // When a league on the phone began, in minutes; 0: a server's.
  StorageField<int> groupId{this, "groupId", 1};
  StorageField<int> round{this, "round", 2};  // 0: the player is in none
  StorageField<int> poolSize{this, "poolSize", 3};
  StorageField<int> maxTier{this, "maxTier", 4};
  StorageField<SorvaneAscentTierRule> tierRule{this, "tierRule", 5};
  StorageField<std::string> rankGroupId{this, "rankGroupId", 6};
};

struct SorvaneAscentPlayerRankInfo : Record {
  StorageField<std::string> playerId{this, "playerId", 1};  // empty: the player, in a league on the phone
  StorageField<std::string> name{this, "name", 2};
  StorageField<int> score{this, "score", 3};
  StorageField<int> rank{this, "rank", 4};
  StorageField<int64_t> scoreUpdateTime{this, "scoreUpdateTime", 5};
  StorageField<int> tier{this, "tier", 6};
  StorageField<bool> vip{this, "vip", 7};
  StorageField<int> headIconId{this, "headIconId", 8};
  StorageField<int> headFrameId{this, "headFrameId", 9};
  StorageField<int> nameStyleId{this, "nameStyleId", 10};
  StorageField<int> badgeId{this, "badgeId", 11};
  social::KeptAccounts socialProfile{this, "socialProfile", 12};
  auto Looks() { return std::tie(playerId, name, vip, headIconId, headFrameId, badgeId, nameStyleId); }
  bool IsSelf() const;
};
struct SorvaneAscentRankData : Record {
  StorageField<SorvaneAscentServerConfig> config{this, "config", 1};
  StorageList<SorvaneAscentPlayerRankInfo> players{this, "players", 2};
};

struct SorvaneAscentAnalysisData : Record {
  StorageField<int> totalJoinNum{this, "totalJoinNum", 1};
  StorageField<int> durationLevelNum{this, "durationLevelNum", 2};
  StorageField<int> totalLevelNum{this, "totalLevelNum", 3};
  StorageField<int> dailyRankChangeNum{this, "dailyRankChangeNum", 4};
};

// What he has won in the next run while the result of the last one waits to be seen.
struct SorvaneAscentNextRunData : Record {
  StorageField<int> round{this, "round", 1};  // by the calendar
  StorageField<int> score{this, "score", 2}, levels{this, "levels", 3};
};

struct SorvaneAscentData : storage::StorageModule<SorvaneAscentData> {
  static constexpr auto ModuleKey = "SorvaneAscentData";
  static constexpr auto Cloud = storage::GoingAlong(storage::UserDataType::sorvane_ascent);
  StorageField<SorvaneAscentLocalData> localData{this, "localData", 1};
  StorageField<SorvaneAscentRankData> curRankData{this, "curRankData", 2};
  StorageField<SorvaneAscentAnalysisData> analysisData{this, "analysisData", 3};
  StorageField<SorvaneAscentNextRunData> nextRunData{this, "nextRunData", 200};
  storage::Lesson<bool> isHintSeen{this, "isHintSeen", 201};  // at home, that leads to the list

  SorvaneAscentPlayerRankInfo* GetSelfRankInfo() const;  // null: he isn't on the board
  void Reset();                                          // a new run: only the tier and the counts stay
};

struct SorvaneAscentTableData {  // a tier
  int id = 0, NameId = 0;
  int top1Reward = 0, top2Reward = 0, top3Reward = 0, otherReward = 0;  // of those who go up
  FIELDS(id, NameId, top1Reward, top2Reward, top3Reward, otherReward)
  int GetRewardId(int rank) const;
};
using SorvaneAscentTable = config::Table<SorvaneAscentTableData, &SorvaneAscentTableData::id>;

class Poster_SorvaneAscent
    : public config::PosterOf<Poster_SorvaneAscent, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_SorvaneAscent() : PosterOf(69, "poster-a1eogkjia", "mistrel_sorvaneascent") {}
  std::string GetEventTimeIds() const { return GetStringValue("sorvaneascent_time_id", "69"); }
  int GetConfigId() const { return GetIntValue("sorvaneascent_config_id", 1); }
  bool IsShowRankAnim() const { return true; }
};

}  // namespace events

namespace config::GameTable {
inline events::SorvaneAscentTable SorvaneAscentTableAsset;
}
