#pragma once
// The vibrations, by the scene that asks for them.
#include "config/Table.h"

namespace config {

enum class VibrateType { Once = 1, Continuous = 2, Loop = 3 };

struct VibrateData {
  int ID = 0;
  float VibrateIntensity = 0;  // 0 to 1
  config::VibrateType VibrateType = config::VibrateType::Once;
  float VibrateDelayTime = 0;  // seconds before the first pulse
  int ContinuousTimes = 0;     // pulses of a Continuous one
  float VibrateInterval = 0;   // seconds between pulses
  float VibrateDuration = 0;   // seconds of a Loop
  int VibrateSharpness = 0;    // nobody reads it
  static constexpr bool CountedLists = true;
  FIELDS(ID, VibrateIntensity, VibrateType, VibrateDelayTime, ContinuousTimes, VibrateInterval,
         VibrateDuration, VibrateSharpness)
};

class VibrateTable : public Table<VibrateData> {
 public:
  const VibrateData* Lookup(int id) const;  // a missing one is reported
};

namespace GameTable {
inline VibrateTable VibrateTableAsset;
}
}  // namespace config
