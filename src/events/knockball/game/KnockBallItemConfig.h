#pragma once
// What the knock ball game needs of the rest: objects from the pool, effects, sounds, and what is felt in the hand.
#include <functional>
#include <string>
#include <string_view>

#include "app/device/VibrateScene.h"
#include "engine/scene/Node.h"
#include "events/knockball/KnockBallTables.h"

namespace events {

class KnockBallItem;
class KnockBallDebris;

// Bodies of these layers meet each other, but for debris: that falls through everything but tables and ground.
enum KnockBallLayer { KnockBallThings, KnockGround, KnockBallPanelLayer, KnockBallBalls, KnockBallSplinters };

class KnockBallItemConfig {
 public:
  static const KnockBallItemConfigTable& Table() { return config::GameTable::KnockBallItemConfigTableAsset; }
  static void Assert(const std::string& message);

  // --- the pool; null when there is no such template ---
  static engine::Node* Spawn(std::string_view templateName, engine::Node* parent);
  static void Despawn(std::string_view templateName, engine::Node* object, float delay = 0);
  static KnockBallItem* SpawnItem(int itemId, engine::Node* parent);
  static void DespawnItem(KnockBallItem& item);
  // `share` below 1: splinters where it was hit, of its own stuff, while it stays whole.
  static KnockBallDebris* SpawnDebris(const KnockBallItem& item, engine::Vec3 point, engine::Vec3 velocity,
                                      float share = 1);
  static void SpawnEffect(const std::string& name, engine::Node* parent, engine::Vec3 position);
  static void SpawnDestroyEffect(const KnockBallItem& item, engine::Vec3 point);

  // --- heard and felt ---
  static void PlayAudio(int audioId);
  static void TriggerVibrate(app::VibrateScene scene);
  static void PlayItemHitAudio(const KnockBallItem& item);
  static void PlayItemDestroyAudio(const KnockBallItem& item);

  // How hard the cannon shoots, against normal.
  static void SetBallMomentumScaleProvider(std::function<float()> provider);
  static float GetBallMomentumScale();

  static void ShowAimTooLowToast();
};

}  // namespace events
