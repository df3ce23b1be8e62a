/*
 * Decides which numbered set of levels the player gets and stores the number with the user when it
 * changes. The choice is made again when the remote settings arrive, when the purchase flag
 * changes, and after wins once the last level of the category is reached. A change also raises a
 * flag, which the report takes down when the new set has been loaded.
 */
#include "level/difficulty/LevelSegmentManager.h"

#include "analytics/Report.h"
#include "level/difficulty/DifficultyPosters.h"
#include "player/User.h"
#include "player/UserEvents.h"

namespace level {
namespace {

using player::User;

// What was found out about the player after that many levels; null: nothing so far.
const std::string* TagAt(int level) {
  const User& user = User::Instance();
  switch (level) {
    case 200:
      return user.PredictIsUpdate200 ? &user.PredictTag200.Get() : nullptr;
    case 100:
      return user.PredictIsUpdate100 ? &user.PredictTag100.Get() : nullptr;
    default:
      return user.PredictIsUpdate50 ? &user.PredictTag50.Get() : nullptr;
  }
}

// A buyer is reported as such whatever his tag says, and a level not yet passed hides its tag.
std::string GetLevelGroup(int level) {
  const User& user = User::Instance();
  if (user.IsPurchaseGood) return "purchased";
  if (level >= user.MaxLevel) return "less_than_level";
  const std::string* tag = TagAt(level);
  return tag ? *tag : "ungrouped";
}

}  // namespace

LevelSegmentManager::LevelSegmentManager() {
  core::EventDispatcher::AddListener(player::event::OnIsPurchaseGoodsChange,
                                     engine::On<&LevelSegmentManager::PurchaseGoodsChange>(this));
}

void LevelSegmentManager::OnMistrelHotfixGetRemote() {
  // The data must be stored before the choice, which reads it from the member.
  m_beatLevelCategoryData = Poster_LevelConfig::Instance().GetBeatLevelCategory();
  TryGetNewLevelConfigData();
}

void LevelSegmentManager::OnGameComplete() {
  // From this level on OpenBeatLevelCategory is false, so the choice falls back to the general
  // setting. Later wins come here again but change nothing while the number stays the same.
  if (!User::Instance().IsPurchaseGood && User::Instance().MaxLevel >= m_beatLevelCategoryData.end_level)
    TryGetNewLevelConfigData();
}

bool LevelSegmentManager::OpenBeatLevelCategory() const {
  const User& user = User::Instance();
  return Poster_LevelConfig::Instance().GetRemoteGroupNumber && m_beatLevelCategoryData.Switch &&
         user.MaxLevel < m_beatLevelCategoryData.end_level && !user.IsPurchaseGood;
}

int LevelSegmentManager::GetLevelConfigGroup() const {
  // A number set by hand goes before tags and settings; 0 or less means none is set.
  if (const int forced = User::Instance().PredictLevelBlank_GM; forced > 0) return forced;
  const BeatLevelCategoryData& data = m_beatLevelCategoryData;
  // The latest finding comes first, since the search ends at the first level that has a tag.
  const std::pair<int, const std::map<std::string, int>*> bases[] = {
      {200, &data.level_200_base}, {100, &data.level_100_base}, {50, &data.level_50_base}};
  if (OpenBeatLevelCategory()) {
    for (const auto& [level, groups] : bases) {
      const std::string* tag = TagAt(level);
      if (!tag) continue;
      if (const auto group = groups->find(*tag); group != groups->end()) return group->second;
      break;  // the latest finding counts, even if it names no set
    }
  }
  return Poster_LevelDifficulty::Instance().GetLevelConfig();
}

void LevelSegmentManager::TryGetNewLevelConfigData() {
  const int group = GetLevelConfigGroup();
  if (group == User::Instance().PredictLevelBlank) return;
  User::Instance().PredictLevelBlank = group;
  m_waitingAddESEvent = true;
}

void LevelSegmentManager::TryAddGameGroupingUpdateEvent() {
  // The flag is cleared even when the level range below stops the report, so one change is
  // reported once at most.
  if (!std::exchange(m_waitingAddESEvent, false)) return;
  const int reached = User::Instance().MaxLevel;
  if (reached < 50 || reached >= m_beatLevelCategoryData.end_level) return;
  // The bounds are strict: a player at 100 is still reported for 50, one at 101 for 100.
  const int level = reached > 200 ? 200 : reached > 100 ? 100 : 50;
  analytics::Report("Game_Grouping_Update",
                    {{"group_level", std::to_string(level)}, {"group_num", GetLevelGroup(level)}});
}

}  // namespace level
