/*
 * Decides whether the targets shine as a level begins, and keeps the answer in the saved data. A
 * guide is known by its start level: NeedShowTargetTips sets it to Showing, CompleteCurrentGuide
 * to Completed, and another start level begins afresh.
 */
#include "boosters/obstacles/ObstacleInfoGuideManager.h"

#include "level/guides/NewbieGuideManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"

namespace boosters {

using State = ObstacleInfoGuideShowState;

int ObstacleInfoGuideManager::GetCurrentGuideStartLevel() {
  constexpr int GUIDE_LEVEL_RANGE = 5;
  const int highest = player::User::Instance().MaxLevel;
  // From 12 this looks at 12 down to 8, from 3 at 3 down to 1; level 0 is not asked for.
  for (int level = highest; level > std::max(0, highest - GUIDE_LEVEL_RANGE); --level) {
    if (level::NewbieGuideManager::GetIsGuideLevel(level)) return level;
  }
  return -1;
}

bool ObstacleInfoGuideManager::NeedShowTargetTips() {
  constexpr int MAX_TRIGGER_TIMES_LIMIT = 5;
  auto& data = ObstacleInfoGuideData::Instance();
  if (!data.lastLevelFailed || data.totalTriggeredCount >= MAX_TRIGGER_TIMES_LIMIT) return false;
  const int start = GetCurrentGuideStartLevel();
  if (start < 1) {
    CompleteCurrentGuide();
    return false;
  }
  const bool isKnown = start == data.lastTriggeredGuideStartLevel;
  // A guide that is still showing says yes again without being counted anew; a completed one stays
  // silent.
  if (isKnown && data.showState != State::NotTriggered) return data.showState == State::Showing;
  data.lastTriggeredGuideStartLevel = start;
  data.showState = State::Showing;
  data.totalTriggeredCount = data.totalTriggeredCount + 1;
  return true;
}

void ObstacleInfoGuideManager::CompleteCurrentGuide() {
  auto& data = ObstacleInfoGuideData::Instance();
  // Callers need not know whether a guide is showing; the event goes out once for each showing.
  if (data.showState != State::Showing) return;
  data.showState = State::Completed;
  core::EventDispatcher::Notify(level::event::ObstacleGuideEffectHide);
}

}  // namespace boosters
