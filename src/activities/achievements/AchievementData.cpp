#include "activities/achievements/AchievementData.h"

#include <algorithm>

namespace activities {
namespace {

constexpr std::string_view kUsual = "default";

struct UpgradeLevels {
  std::string activity_type;  // a kind by its name, or "default"
  std::vector<int> upgrade_levels;
  FIELDS(activity_type, upgrade_levels)
};
struct DifficultConfig {
  std::vector<UpgradeLevels> trophy_upgrade_config;
  FIELDS(trophy_upgrade_config)
};

struct AchievementNumberItem {
  std::string activity_type;
  std::vector<int> achievement_number;  // points for each cup
  FIELDS(activity_type, achievement_number)
};
struct AchievementNumberConfig {
  std::vector<AchievementNumberItem> achievement_number_config;
  FIELDS(achievement_number_config)
};

template <class List>
List& Of(storage::StorageDictionary<std::string, List>& lists, const std::string& kind) {
  List* list = lists.Find(kind);
  return list ? *list : lists.Add(kind);
}

}  // namespace

void AchievementDiffcultyData::ClearAll() {
  CurRewardID = CurHeadIcon = 0;
  IsUnlockPop = IsInitDiffcultyConfig = false;
  PointData->Point = 0;
  PointData->Claimed.Clear();
  PointData->IsFramePopShown = false;
  GrantedIndexDic.Clear();
  progressList.Clear();
  ActivityProgressDic.Clear();
  ActivityPointDic.Clear();
}

void M3AchievementData::ClearAll() {
  achievements.Clear();
  WaitingAddDataList.Clear();
  WarningList.Clear();
  PopEndList.Clear();
  RecordDic.Clear();
}

// A cup that took no win at all would never end.
void Poster_AchievementSystem::ReadInto(AchievementDiffcultyData& data) const {
  const auto steps = GetJsonValue("difficult_config", DifficultConfig());
  if (steps.trophy_upgrade_config.empty()) return;
  data.progressList.Clear();
  data.ActivityProgressDic.Clear();
  data.ActivityPointDic.Clear();
  for (const auto& [kind, wins] : steps.trophy_upgrade_config) {
    auto& list = kind == kUsual ? data.progressList : Of(data.ActivityProgressDic, kind).progressList;
    for (int count : wins) list.Add(std::max(count, 1));
  }
  if (data.progressList.IsEmpty()) {
    for (int count : {1, 1, 2, 2}) data.progressList.Add(count);
  }
  const auto points = GetJsonValue("achievement_number", AchievementNumberConfig());
  for (const auto& [kind, numbers] : points.achievement_number_config) {
    for (int number : numbers) Of(data.ActivityPointDic, kind).pointList.Add(std::max(number, 0));
  }
  data.IsInitDiffcultyConfig = true;
}

}  // namespace activities
