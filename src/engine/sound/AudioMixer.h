#pragma once
// Where all sounds meet, and the way out. Sources belong to named groups; each group has a volume in decibels
// under the group's name and "Volume": 0 leaves its sounds as they are, -80 silences them.
//
//   AudioMixer::SetFloat("MusicVolume", -80);
//
// Without a device nothing sounds, but sounds take their time all the same, on the game's own clock.
#include <string_view>

namespace engine {

class AudioMixer {
 public:
  static void SetFloat(std::string_view parameter, float decibels);
  static float GetFloat(std::string_view parameter);  // 0 until somebody set it

  static bool OpenDevice();  // false, with a line in the log, when there is none
  static void CloseDevice();
};

}  // namespace engine
