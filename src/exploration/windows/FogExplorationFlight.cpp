/*
 * Lets a gift fly to its counter as a few pictures and keeps the counter back by what hasn't
 * landed yet. BeginInFlight takes the whole count out, and the landings must give back exactly
 * that sum through LandInFlight. A caller that holds a gift back first calls LeaveOutOfCounter
 * itself and then passes isLeftOut, so that it isn't taken out twice.
 */
#include "exploration/windows/FogExplorationFlight.h"

#include <memory>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "rewards/flight/CoinPictures.h"
#include "rewards/flight/RewardMoveManager.h"

namespace exploration {

// The player has them already: what still flies is only left out of the counter. The last one brings the rest.
void LeaveOutOfCounter(LandGift gift) {
  FogExplorationActivityManager::Instance().BeginInFlight(gift.isCoin, gift.count);
}

void FlyToCounter(LandGift gift, engine::Vec3 from, bool isLeftOut) {
  constexpr int kPictures = 5;
  constexpr float kAmountShown = 1.5f;
  if (gift.count < 1) return;
  rewards::ShowCoinAdd(gift.count, from, kAmountShown);
  if (!isLeftOut) LeaveOutOfCounter(gift);
  // Shared by both callbacks below, which run after this function has returned.
  const auto left = std::make_shared<int>(gift.count);
  const auto land = [=](int count) {
    *left -= count;
    FogExplorationActivityManager::Instance().LandInFlight(gift.isCoin, count);
  };
  rewards::RewardMoveManager::Instance().StartMove(
      {.ItemId = gift.isCoin ? FogExplorationActivityManager::CoinItemId
                             : FogExplorationActivityManager::EnergyItemId,
       .ItemNum = gift.count,
       .OriPos = from,
       .MoveType = rewards::RewardMoveType::Rotate,
       .FlyItemCount = kPictures,
       .SingleItemEndAction =
           [=](int) {
             if (!gift.isCoin)
               app::AudiosManager::Instance().PlayAudioByName("Audio_UI_FogExploration_EnergyCollect", 1);
             // Whole-number division: of 12, each of 5 pictures brings 2, and the end brings the
             // other 2. Of 3, each brings 0, and the end brings all 3.
             land(std::min(*left, gift.count / kPictures));
           },
       .EndAction =
           [=] {
             land(*left);
             app::VibrateManager::Instance().TriggerVibrate(
                 gift.isCoin ? app::VibrateScene::FogExplorationCoinCollectFinished
                             : app::VibrateScene::FogExplorationEnergyCollectFinished);
           }});
}

}  // namespace exploration
