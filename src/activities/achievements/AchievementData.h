#pragma once
// What is kept of the cups of a run: how often the player has won in each kind of event, what that was worth, and
// the gifts that he has had for it.
#include "activities/achievements/AchievementTables.h"
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "storage/StorageModule.h"

namespace activities {

struct AchievementDiffcultyProgressList : storage::Record {
  storage::StorageList<int> progressList{this, "progressList", 1};
};
struct AchievementPointList : storage::Record {
  storage::StorageList<int> pointList{this, "pointList", 1};
};
struct AchievementPointData : storage::Record {
  storage::StorageField<int> Point{this, "Point", 1};
  storage::StorageList<int> Claimed{this, "Claimed", 2};                   // StageIds of the gifts
  storage::StorageField<int> ActivityVersion{this, "ActivityVersion", 3};  // 0: from before there were points
  storage::StorageField<bool> IsFramePopShown{this, "IsFramePopShown", 4};  // the frame was handed over
};
struct AchievementAnalysisData : storage::Record {
  storage::StorageField<int> personalLoopNum{this, "personalLoopNum", 1};
};

// Settings hold for the whole run. A list is by the name of a kind; without one the usual list holds.
struct AchievementDiffcultyData : storage::StorageModule<AchievementDiffcultyData> {
  static constexpr auto ModuleKey = "AchievementDiffcultyData";
  static constexpr auto Cloud = storage::UserDataType::achievement_difficulty;

  storage::StorageList<int> progressList{this, "progressList", 1};  // wins for each next cup; the usual list
  storage::StorageField<int> CurRewardID{this, "CurRewardID", 4};   // the bundle with the frame of this run
  storage::StorageField<int> CurHeadIcon{this, "CurHeadIcon", 5};   // that frame
  storage::StorageField<bool> IsUnlockPop{this, "IsUnlockPop", 6};
  storage::StorageDictionary<std::string, AchievementDiffcultyProgressList> ActivityProgressDic{
      this, "ActivityProgressDic", 7};
  // Read by no feature any more; players have it.
  storage::StorageField<bool> IsInitDiffcultyConfig{this, "IsInitDiffcultyConfig", 8};
  storage::Lesson<bool> IsOpenGuide{this, "IsOpenGuide", 9};
  storage::Lesson<bool> IsGuideTipsInfo{this, "IsGuideTipsInfo", 10};
  storage::StorageField<AchievementPointData> PointData{this, "PointData", 11};
  storage::StorageDictionary<std::string, AchievementPointList> ActivityPointDic{this, "ActivityPointDic",
                                                                                 12};
  storage::StorageField<AchievementAnalysisData> analysisData{this, "analysisData", 13};
  storage::StorageDictionary<int, int> GrantedIndexDic{this, "GrantedIndexDic", 14};  // cups already paid for

  void ClearAll();  // a new run: guides and its count stay
};

// In the same record: wins are of the run that it tells of. The server has them, too, and whoever has counted more is
// right.
struct M3AchievementData : storage::StorageModule<M3AchievementData> {
  static constexpr auto ModuleKey = "M3AchievementData";
  static constexpr auto Cloud = storage::UserDataType::achievement_difficulty;
  storage::StorageDictionary<int, int> achievements{this, "achievements", 200};  // wins, by AchievementType
  storage::StorageList<int> WaitingAddDataList{this, "WaitingAddDataList",
                                               201};                        // before the server answered
  storage::StorageList<int> WarningList{this, "WarningList", 202};          // new cups, not yet looked at
  storage::StorageList<int> PopEndList{this, "PopEndList", 203};            // those that were celebrated
  storage::StorageDictionary<int, int> RecordDic{this, "RecordDic", 204};   // wins when he last looked
  storage::StorageField<bool> IsFirstWarning{this, "IsFirstWarning", 205};  // he has looked once

  void ClearAll();
};

class Poster_AchievementSystem
    : public config::PosterOf<Poster_AchievementSystem, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_AchievementSystem() : PosterOf(42, "poster-9g0hcgbnq", "mistrel_achievement_system") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "4201"); }
  void ReadInto(AchievementDiffcultyData& data) const;  // without settings nothing can be won
};

}  // namespace activities
