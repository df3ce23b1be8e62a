/*
 * Plays the vibrations of the game's moments, on the controller if it can rumble and otherwise on
 * the phone. TriggerVibrate makes a point from the scene's table row; FixedUpdate counts its time
 * down, and Tick fires a pulse and tells whether more are to come. Init decides from the phone
 * whether vibration is offered, and the player's switch is checked again at each pulse.
 */
#include "app/device/VibrateManager.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "app/device/Platform.h"
#include "app/device/QualitySettingManager.h"
#include "config/tables/VibrateTable.h"
#include "engine/input/GamepadPointer.h"
#include "engine/loop/Time.h"
#include "player/User.h"

namespace app {

using config::VibrateData;
using config::VibrateType;
using player::User;

namespace {

constexpr float kAtOnce = 0.0001f;  // seconds of delay that count as none
constexpr int kUsual = 300;         // milliseconds of a controller's pulse that nothing else is said of
constexpr int kOldestVersion = 8;   // of the phone's system, whose vibrator knows amplitudes

engine::IGamepadInputSource& Controller() { return engine::GamepadPointerService::Source(); }

// "13.1.2" gives 13; a text that doesn't begin with a number gives 0 and so counts as too old.
int MajorVersion(const std::string& version) {
  int major = 0;
  std::from_chars(version.data(), version.data() + version.size(), major);
  return major;
}

bool IsFitForVibration() {
  return !QualitySettingManager::Instance().IsAssetLow() &&
         MajorVersion(Platform::Instance().DeviceOsVersion) >= kOldestVersion &&
         Phone::Current().HasVibrator();
}

// One more than the gaps that cover the duration.
int TimesOf(const VibrateData& row, float interval) {
  switch (row.VibrateType) {
    case VibrateType::Continuous:
      return std::max(row.ContinuousTimes, 1);
    case VibrateType::Loop:
      // A duration of 1 with gaps of 0.3 needs 4 gaps, so 5 pulses. The small deduction keeps a
      // quotient like 3.00001 from being rounded up to 4.
      return int(std::ceil(row.VibrateDuration / interval - kAtOnce)) + 1;
    default:
      return 1;
  }
}

}  // namespace

// A new player begins without vibration, and finds the switch only where there is a vibrator.
void VibrateManager::Init() {
  User& user = User::Instance();
  // Happens once for each player: clearing the check makes the block below run again, even for one
  // who was checked before.
  if (!user.VibrateIsUpgrade) {
    user.CheckVibrateSupport = false;
    user.VibrateIsUpgrade = true;
  }
  if (!user.CheckVibrateSupport) {
    user.CheckVibrateSupport = true;
    user.IsVibrateSupport = IsFitForVibration();
    user.Vibrate = false;
  } else if (user.IsVibrateSupport && !Phone::Current().HasVibrator()) {
    // Later starts can only take the support away, for example when the player's data has come to
    // a phone without a vibrator.
    user.IsVibrateSupport = false;
    user.Vibrate = false;
  }
}

bool VibrateManager::IsSupported() { return User::Instance().IsVibrateSupport || Controller().CanRumble(); }
bool VibrateManager::IsOn() { return User::Instance().Vibrate && IsSupported(); }

// ---------------------------------------------------------------- moments

void VibrateManager::TriggerVibrate(VibrateScene scene) {
  if (!IsOn()) return;
  const VibrateData* row = config::GameTable::VibrateTableAsset.Lookup(int(scene));
  if (!row) return;
  // At least one step long, since a point fires no more than once a step and TimesOf divides by
  // it.
  const float interval = std::max(row->VibrateInterval, engine::Time::StepLength());
  VibratePoint point{.vibrateScene = scene,
                     .intensity = row->VibrateIntensity,
                     .times = TimesOf(*row, interval),
                     .interval = interval,
                     .vibrateTime = row->VibrateDelayTime};
  // A delayed point is stored without firing. Otherwise Tick fires at once, and the point is
  // stored only if pulses are left.
  if (point.vibrateTime >= kAtOnce || Tick(point)) m_vibratePointsList.push_back(point);
}

void VibrateManager::StopVibrate(VibrateScene scene) {
  auto& points = m_vibratePointsList;
  // Takes out the first point of the scene; if it was triggered twice, the second one goes on.
  auto at = std::find_if(points.begin(), points.end(), [&](auto& p) { return p.vibrateScene == scene; });
  if (at != points.end()) points.erase(at);
}

void VibrateManager::FixedUpdate() {
  std::erase_if(m_vibratePointsList, [this](VibratePoint& point) {
    point.vibrateTime -= engine::Time::StepLength();
    return point.vibrateTime < kAtOnce && !Tick(point);
  });
}

bool VibrateManager::Tick(VibratePoint& point) {
  Vibrate(GetFallbackStrength(point.intensity));
  // Added, not set, so a late pulse doesn't delay the following ones. With steps of 0.02 and an
  // interval of 0.05, pulses come after 0.06 and 0.10 seconds.
  point.vibrateTime += point.interval;
  return --point.times > 0;
}

// ---------------------------------------------------------------- the vibrator

VibrateStrength VibrateManager::GetFallbackStrength(float intensity) {
  if (intensity < 0.4f) return VibrateStrength::Weak;
  if (intensity < 0.6f) return VibrateStrength::MiddleLow;
  if (intensity < 0.8f) return VibrateStrength::Middle;
  if (intensity < 0.9f) return VibrateStrength::HeavyLow;
  return VibrateStrength::Heavy;
}

void VibrateManager::Vibrate(VibrateStrength strength) {
  switch (strength) {
    case VibrateStrength::Normal:
      if (Controller().CanRumble()) return Vibrate(kUsual, 150);
      // This way bypasses the other Vibrate, so it has to check the switch itself.
      if (IsOn()) Phone::Current().VibrateAsUsual();
      return;
    case VibrateStrength::Weak:
      return Vibrate(10, 50);
    case VibrateStrength::MiddleLow:
      return Vibrate(20, 100);
    case VibrateStrength::Middle:
      return Vibrate(30, 150);
    case VibrateStrength::HeavyLow:
      return Vibrate(50, 200);
    case VibrateStrength::Heavy:
      return Vibrate(80, 255);
    case VibrateStrength::HeavyHigh:
      return Vibrate(100, 255);
  }
}

void VibrateManager::Vibrate(int milliseconds, int amplitude) {
  // Points already waiting end up here too: once the player switches vibration off, they run out
  // silently.
  if (!IsOn()) return;
  engine::IGamepadInputSource& controller = Controller();
  // The controller takes a share of 1 where the phone takes up to 255: 150 becomes about 0.59.
  controller.CanRumble() ? controller.Rumble(milliseconds, float(amplitude) / 255)
                         : Phone::Current().Vibrate(milliseconds, amplitude);
}

}  // namespace app
