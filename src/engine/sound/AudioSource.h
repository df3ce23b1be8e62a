#pragma once
// Plays sounds: one of its own, which can loop and be stopped, and any number of single shots on top of each
// other. All of them end when the component stops running; one that doesn't run plays nothing.
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"

namespace engine {

class AudioSource final : public Component {
 public:
  // Plain values, to be changed at any time; what plays follows.
  Asset<Sound> clip;
  float volume = 1, pitch = 1;  // pitch 2: an octave higher and twice as fast
  bool loop = false, mute = false;
  bool playAutomatically = false;  // its clip, each time the component starts to run
  std::string group = "Sound";     // of the mixer; those of a sound that plays stay
  FIELDS(clip, volume, pitch, loop, mute, playAutomatically, group)

  void Play();  // its clip from the start
  void Stop();  // its clip and all single shots
  void PlayOneShot(const Asset<Sound>& sound, float volumeScale = 1);
  bool IsPlaying() const;  // its clip or any single shot
  float Time() const;      // seconds into its clip

  void OnFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct Shot {
    uint32_t voice;
    float volumeScale;
  };
  uint32_t Start(const Asset<Sound>& sound, float volumeScale, bool loops);
  uint32_t m_voice = 0;  // of its own clip
  std::vector<Shot> m_shots;
};

}  // namespace engine
