/*
 * Passes the board's questions on to the managers of guides, boosters, events, device quality and
 * areas, so that the board needs to know only board::LevelFeatures. LevelManager installs it in
 * its constructor. Nothing is kept here: each answer is the state at the moment of the call and
 * may differ at the next one.
 */
#include "level/FeaturesInLevel.h"

#include "app/device/QualitySettingManager.h"
#include "areas/AreaScene.h"
#include "boosters/BoostUseManager.h"
#include "boosters/buffs/BuffManager.h"
#include "boosters/hints/BoostTipsManager.h"
#include "config/level/BlockerID.h"
#include "events/breakthrough/BreakThroughActivityBase.h"
#include "level/guides/NewbieGuideManager.h"
#include "ui/guides/CommonGuideHelper.h"

namespace level {

using boosters::BoostTipsManager;

bool FeaturesInLevel::IsGuiding() {
  return NewbieGuideManager::Instance().IsGuiding() || ui::CommonGuideHelper::IsGuiding();
}
bool FeaturesInLevel::IsBoosterHinted() { return BoostTipsManager::Instance().BoostTipShow(); }
bool FeaturesInLevel::IsBoosterInHand() { return boosters::BoostUseManager::Instance().IsUseBoost(); }
std::optional<board::MatchTipsData> FeaturesInLevel::LastMove() {
  return BoostTipsManager::TryGetClearAllHint();
}
int FeaturesInLevel::CountsFor(int targetId) {
  return boosters::BuffManager::Instance().GetAddCollectByBuff(targetId, 1);
}
// The cake event collects red pieces.
int FeaturesInLevel::FirstStarColor() {
  // While that event is closed the answer is 0 instead of a piece's id.
  return events::CakeAdventureActivityManager::Instance().IsOpen() ? config::BlockerID::baseredid : 0;
}
bool FeaturesInLevel::IsPhoneWeak() { return app::QualitySettingManager::Instance().IsAssetLow(); }
std::string FeaturesInLevel::LeafOfPlace() { return areas::AreaScene::Instance().LeafOfLevel(); }

}  // namespace level
