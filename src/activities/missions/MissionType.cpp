/*
 * Decides which kinds of mission can be given now and passes on what the player does towards them.
 * RuleOf() ties each kind to an event, to the player's level or to nothing, and both validity
 * checks build on it. Progress goes out at once through AddValue(), or gathers in a map while a
 * level is played. OnGameStart() empties that map, and OnGameCompleted() sends its sums, so the
 * start must come before the level counts anything.
 */
#include "activities/missions/MissionType.h"

#include "activities/families/ActivityManagerController.h"
#include "activities/missions/MissionConfigTable.h"
#include "activities/missions/MissionCounts.h"
#include "activities/missions/MissionSystem.h"
#include "activities/TimeActivityControllerManager.h"
#include "areas/MiniBuildManager.h"
#include "engine/base/Format.h"
#include "level/LevelManager.h"
#include "player/User.h"

namespace activities {
namespace {

using player::User;

// These share the field with event ids, so no event can have -1 or 0 as its id.
constexpr int kNever = -1, kAlways = 0;

struct Rule {
  int activity = kAlways;  // which event must run
  bool isCounted = false;  // and have enough left
};

// Worked out anew at each call, since two kinds hang on the player's level: CostCoin is open from
// 401 on, FinishBuildArea up to 3999. An empty rule means always and uncounted. Kinds without a
// case, such as Block and MineTreasureOld, can't be given, so a new kind needs one here.
Rule RuleOf(int type) {
  switch (type) {
    case MissionType::Merge:
      return {36};
    case MissionType::MergeRush:
      return {40, true};
    case MissionType::OneShot:
      return {31};
    case MissionType::GVE:
      return {19};
    case MissionType::Bingo:
      return {27, true};
    case MissionType::PropellerChase:
      return {41, true};
    case MissionType::WaterRace:
      return {11};
    case MissionType::BreakThroughPlane:
      return {8, true};
    case MissionType::GVG:
      return {35};
    case MissionType::FlyDog:
      return {18, true};
    case MissionType::MineTreasureNew:
      return {45, true};
    case MissionType::RaceVoyage:
      return {24};
    case MissionType::BreakThroughBook:
      return {7, true};
    case MissionType::GetCard:
      return {39, true};
    case MissionType::MergeFarm:
      return {50, true};
    case MissionType::TennisDuel:
      return {29, true};
    case MissionType::Merge4:
      return {61, true};
    case MissionType::Merge5:
      return {63, true};
    case MissionType::CostCoin:
      return {User::Instance().MaxLevel > 400 ? kAlways : kNever};
    case MissionType::FinishBuildArea:
      return {User::Instance().MaxLevel < 4000 ? kAlways : kNever, true};
    case MissionType::FirstPassLevel:
    case MissionType::PassSuperDifficultLevel:
    case MissionType::GetCoin:
    case MissionType::UseBooster:
    case MissionType::LeftMoveSteps:
    case MissionType::ColorBombs:
      return {};
    default:
      return {kNever};
  }
}

bool IsActivityValid(int activity) {
  // If the first controller knows the event, its answer is final; the older one is asked only for
  // events it doesn't have.
  if (auto* manager = TimeActivityControllerManager::Instance().GetActivityManager(activity))
    return manager->IsRunning();
  auto* older = ActivityManagerController::GetActivityManager(activity);
  return older && older->IsRunning();
}

// How much of it the player can still do.
int CountLeft(int type, int activity) {
  // Build areas belong to no event, so they must be counted before the lookup by activity.
  if (type == MissionType::FinishBuildArea)
    return areas::MiniBuildManager::Instance().GetTotalLeftAreaCount();
  const auto* event = TimeActivityControllerManager::Instance().GetActivityManager(activity);
  // Without a manager nothing is left, which rules out every mission with a target above 0.
  return event ? event->LeftToDo() : 0;
}

}  // namespace

std::map<int, int>& MissionCounts::OfThisLevel() {
  // One map for the whole program; its values stay after a level ends, until OnGameStart() clears
  // them.
  static std::map<int, int> values;
  return values;
}

void MissionType::AddValue(int type, int addValue) {
  if (addValue > 0) core::EventDispatcher::Notify(event::OnMissionValueAdd, type, addValue);
}

void MissionType::AddValueIfGameCompleted(int type, int addValue) {
  // A type not yet in the map starts at 0. Values are summed here unfiltered, and AddValue() drops
  // a sum of 0 or less when the level is won: three calls with 1 go out as a single 3.
  MissionCounts::OfThisLevel()[type] += addValue;
}
void MissionType::OnGameStart() { MissionCounts::OfThisLevel().clear(); }

// The level in which the missions were opened doesn't count yet.
void MissionType::OnGameCompleted() {
  const IMissionSystem* missions = MissionSystem::GetActiveMissionSystem();
  // Returning here sends nothing at all, not even the sums gathered in the level.
  if (!missions || missions->IsJustCurLevelOpen()) return;
  const level::LevelManager& level = level::LevelManager::Instance();
  if (User::Instance().LevelAttemptTime == 1) AddValue(FirstPassLevel, 1);
  if (level.CurrentLevelScriptable().data.difficulty == config::LevelDifficulty::SuperHard)
    AddValue(PassSuperDifficultLevel, 1);
  // Can be passed on as it is, since AddValue() ignores 0.
  AddValue(LeftMoveSteps, level.CurrentLevelLimit());
  for (const auto& [type, value] : MissionCounts::OfThisLevel()) AddValue(type, value);
}

bool MissionType::IsValid(int type) {
  // Tells only whether the kind is open, not whether enough of it is left; that is for
  // IsMissionTargetValid().
  const int activity = RuleOf(type).activity;
  return activity == kAlways || (activity != kNever && IsActivityValid(activity));
}

bool MissionType::IsMissionTargetValid(const MissionConfigTableData& row, int maxStage) {
  const Rule rule = RuleOf(row.Type);
  if (rule.activity == kNever) return false;
  // Measured against the highest stage to be reached: with "10|20|40" and a maxStage of 3, 40 must
  // be left, and 39 is too few. Whether the event runs isn't asked here, so callers need IsValid()
  // too, as DrawMissions() does.
  return !rule.isCounted || CountLeft(row.Type, rule.activity) >= row.GetTarget(maxStage);
}

std::string MissionType::GetIconPath(int type) {
  // The number in the name is the enum's value: Merge gives ui_mission_icon_100, MergeRush
  // ui_mission_icon_101_4. A kind put in the middle of the enum would shift the icons of those
  // after it.
  return engine::Format("ui_mission_icon_{}{}", type, type == MergeRush ? "_4" : "");
}

}  // namespace activities
