/*
 * Starts voices in Voices and keeps their numbers, where 0 stands for none. OnFrame forgets those
 * that have ended and passes the present volume, pitch and loop on to the others, which is how
 * changed fields reach a sound that plays.
 */
#include "engine/sound/AudioSource.h"

#include <algorithm>

#include "engine/sound/Voices.h"

namespace engine {

uint32_t AudioSource::Start(const Asset<Sound>& sound, float volumeScale, bool loops) {
  if (!sound || !IsRunning()) return 0;
  return Voices::Instance().Start(sound, {mute ? 0 : volume * volumeScale, pitch, loops, group});
}

// Cuts off only its own clip; single shots ring on. When the component doesn't run, Start gives 0
// and the old clip still ends.
void AudioSource::Play() {
  Voices::Instance().Stop(m_voice);
  m_voice = Start(clip, 1, loop);
}

void AudioSource::PlayOneShot(const Asset<Sound>& sound, float volumeScale) {
  // The scale is kept because OnFrame works the volume out anew: volume 0.5 with scale 0.5 stays
  // 0.25.
  if (uint32_t voice = Start(sound, volumeScale, false)) m_shots.push_back({voice, volumeScale});
}

void AudioSource::Stop() {
  Voices::Instance().Stop(std::exchange(m_voice, 0));
  for (const Shot& shot : std::exchange(m_shots, {})) Voices::Instance().Stop(shot.voice);
}

bool AudioSource::IsPlaying() const {
  Voices& voices = Voices::Instance();
  return voices.IsPlaying(m_voice) || std::any_of(m_shots.begin(), m_shots.end(),
                                                  [&](const Shot& s) { return voices.IsPlaying(s.voice); });
}

float AudioSource::Time() const { return Voices::Instance().Time(m_voice); }

void AudioSource::OnFrame() {
  if (m_voice == 0 && m_shots.empty()) return;
  Voices& voices = Voices::Instance();
  // Mute only turns voices down to 0; they aren't stopped.
  const float loud = mute ? 0 : volume;
  if (!voices.IsPlaying(m_voice)) m_voice = 0;
  voices.Change(m_voice, loud, pitch, loop);
  std::erase_if(m_shots, [&](const Shot& shot) { return !voices.IsPlaying(shot.voice); });
  for (const Shot& shot : m_shots) voices.Change(shot.voice, loud * shot.volumeScale, pitch, false);
}

void AudioSource::OnEnabled() {
  if (playAutomatically) Play();
}

void AudioSource::OnDisabled() { Stop(); }

}  // namespace engine
