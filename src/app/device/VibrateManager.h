#pragma once
// Moments of the game that the player feels in the hand. What a moment feels like stands in VibrateTable.
//
//   VibrateManager::Instance().TriggerVibrate(VibrateScene::CoinGetDown);
//
// Nothing happens when the player has switched it off, or where there is no vibrator. Who holds a game controller
// feels it there.
#include <vector>

#include "app/device/VibrateScene.h"
#include "core/SingletonBase.h"

namespace app {

enum class VibrateStrength { Normal, Weak, MiddleLow, Middle, HeavyLow, Heavy, HeavyHigh };

class VibrateManager : public core::SingletonBase<VibrateManager> {
 public:
  void Init();         // at login: finds out what the phone can do
  void FixedUpdate();  // at home and in levels: what takes longer than a moment

  void TriggerVibrate(VibrateScene scene);
  void Vibrate(VibrateStrength strength);
  void Vibrate(int milliseconds, int amplitude);  // the amplitude from 1 to 255
  static bool IsSupported();                      // by the phone, or by the controller that is connected now
  static VibrateStrength GetFallbackStrength(float intensity);  // from 0 to 1

  // --- the game doesn't call these yet ---
  void StopVibrate(VibrateScene scene);  // the one that began first
  void TriggerVibrateLevel1() { Vibrate(15, 100); }
  void TriggerVibrateLevel2() { Vibrate(80, 150); }

 private:
  friend class core::SingletonBase<VibrateManager>;
  VibrateManager() = default;

  // What waits, or comes back.
  struct VibratePoint {
    VibrateScene vibrateScene;
    float intensity = 0;
    int times = 1;          // still to come
    float interval = 0;     // seconds between two
    float vibrateTime = 0;  // until the next
  };
  bool Tick(VibratePoint& point);  // false after the last
  static bool IsOn();
  std::vector<VibratePoint> m_vibratePointsList;
};

}  // namespace app
