#pragma once
// Everything that the player hears: one piece of music, chosen by where he is, and sounds by their id in
// AudiosTable. What is switched off, unknown or missing stays silent.
//
//   PlaySound(kOpenAudio);
//   AudiosManager::Instance().PlayLimitSound(kLandAudio);  // many at once are heard as one
#include <map>
#include <string_view>
#include <vector>

#include "core/SingletonBase.h"
#include "engine/sound/AudioSource.h"

namespace app {

class AudiosManager : public core::SingletonBase<AudiosManager> {
 public:
  static constexpr int m_HomeAudio = 148, m_GamePlayAudio = 149;
  static constexpr float MIXER_MUTE_VOLUME = -80;  // decibels

  // The sources of the two. Sets the volumes that the player has chosen.
  void OnStart(engine::AudioSource* musicSource, engine::AudioSource* soundSource);
  void OnFixedUpdate();
  void Release();  // forgets the sounds that were loaded

  // --- the player's switches: above 0 is on, -80 is off ---
  bool IsSoundSwitch() const;
  bool IsMusicSwitch() const;
  void SetMusicVolume(float value);
  void SetSoundVolume(float value);
  void SetSoundTempMute(bool mute);  // while something else is to be heard; the switch stays

  // --- music ---
  void PlayMusic();  // of where the player is: at home, in a level; elsewhere it goes on
  void PlayMusic(int id);
  void OnHomeState() { PlayMusic(); }
  void OnGameState() { PlayMusic(); }
  void StopMusic();

  // --- sounds ---
  void PlayOneShot(int id);
  void PlayLimitSound(int id);  // not again before the LimitTime of its row is over
  void PlayAudioByName(std::string_view name, float volume);
  void PlayBGMutexSound(int id, bool replayMusic);  // in place of the music, which may come back after it
  void StopSound();                                 // all single ones
  // On a source of its own, which the caller may stop; null when nothing plays.
  engine::AudioSource* PlayInterruptibleOneShot(int id, float pitch = 1);

  // --- sounds that go on; each call to play one needs its own call to stop it ---
  void PlayLoopSoundLimit(int id);
  void StopLoopSound(int id);
  void StopAllLoopSound();

  // --- the game doesn't call these yet ---
  void PreLoadAudio(int id) { GetAudio(id); }
  void PlayTimeScaledOneShot(int id) { PlayInterruptibleOneShot(id, TimeScalePitch()); }
  static float TimeScalePitch();  // faster where the game runs faster

 private:
  friend class core::SingletonBase<AudiosManager>;
  AudiosManager();
  ~AudiosManager();

  struct AudioInfo {
    engine::Asset<engine::Sound> Clip;  // null when there is none
    float Volume = 1, LimitTime = 0;
  };
  struct AudioLoopData {
    engine::Ref<engine::AudioSource> Source;
    int LoopCount = 0;  // how many want to hear it
  };
  const AudioInfo& GetAudio(int id);
  engine::AudioSource* CopySoundSource(const AudioInfo& audio);
  void StartMusic(int id);
  void FadeMusic();

  engine::Ref<engine::AudioSource> m_music, m_sound;
  std::vector<engine::Ref<engine::AudioSource>> m_ownSources;  // of sounds that can be stopped alone
  engine::Ref<engine::AudioSource> m_musicWaitsFor;
  bool m_isMusicWaiting = false;
  int m_nextMusic = 0;  // once the one that plays has faded; 0: it stays
  std::map<int, AudioInfo> m_AudioClipPool;
  std::map<int, float> m_limitPool;  // seconds until the id may be heard again
  std::map<int, AudioLoopData> m_audioLoopPool;
  bool m_isSoundTempMuted = false;
};

inline void PlaySound(int id) { AudiosManager::Instance().PlayOneShot(id); }

}  // namespace app
