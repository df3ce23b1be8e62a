/*
 * Music plays on one source and short sounds on another, both looked up by id through a cache of
 * clip, volume and limit time. Sounds that loop or have to be stopped alone get copied sources. A
 * change of music only notes the next id; OnFixedUpdate then fades the old piece, starts the new
 * one, counts down the limits and brings back music that waited for a sound. Until OnStart has
 * handed in the sources, nothing is heard.
 */
#include "app/device/AudiosManager.h"

#include "app/AppStateManager.h"
#include "assets/AssetManager.h"
#include "config/tables/AudiosTable.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioMixer.h"
#include "minigames/MiniGamesManager.h"
#include "player/User.h"

namespace app {

using assets::AssetManager;
using engine::AudioMixer;
using engine::AudioSource;
using engine::Sound;
using player::User;

namespace {

constexpr std::string_view MIXER_MUSIC_VOLUME_KEY = "MusicVolume", MIXER_SOUND_VOLUME_KEY = "SoundVolume";
constexpr float MIN_PITCH = 0.01f;
constexpr float kMusicFade = 0.5f;  // seconds

// 0: whatever plays goes on.
int MusicOfState() {
  switch (AppStateManager::Instance().CurrentStateType()) {
    case ENState::enMain:
      return AudiosManager::m_HomeAudio;
    case ENState::enGamePlay:
      return AudiosManager::m_GamePlayAudio;
    case ENState::enMiniGames:
      return minigames::MiniGamesManager::Instance().GetBGM();
    default:
      return 0;
  }
}

}  // namespace

AudiosManager::AudiosManager() = default;
AudiosManager::~AudiosManager() = default;

void AudiosManager::OnStart(AudioSource* musicSource, AudioSource* soundSource) {
  m_music = musicSource, m_sound = soundSource;
  AudioMixer::SetFloat(MIXER_MUSIC_VOLUME_KEY, float(User::Instance().Music));
  AudioMixer::SetFloat(MIXER_SOUND_VOLUME_KEY, float(User::Instance().Sound));
}

const AudiosManager::AudioInfo& AudiosManager::GetAudio(int id) {
  // An id without a row is kept too, with no clip, volume 1 and limit 0, so the table is asked
  // once for each id until Release. The reference stays good while other ids are added, as a
  // std::map doesn't move its entries.
  auto [at, isNew] = m_AudioClipPool.try_emplace(id);
  AudioInfo& audio = at->second;
  const config::AudiosTableData* row = isNew ? config::GameTable::AudiosTableAsset.Lookup(id) : nullptr;
  if (row) audio = {AssetManager::LoadAssetSync<Sound>(row->Name), row->Volume, row->LimitTime};
  return audio;
}

void AudiosManager::Release() {
  m_limitPool.clear();
  m_AudioClipPool.clear();
}

// ---------------------------------------------------------------- switches

bool AudiosManager::IsSoundSwitch() const { return User::Instance().Sound > 0; }
bool AudiosManager::IsMusicSwitch() const { return User::Instance().Music > 0; }

void AudiosManager::SetMusicVolume(float value) {
  AudioMixer::SetFloat(MIXER_MUSIC_VOLUME_KEY, value);
  // Stored before PlayMusic, which asks IsMusicSwitch and would refuse while the old value still
  // says off.
  User::Instance().Music = int(value);
  if (value > 0) {
    PlayMusic();
  } else {
    StopMusic();
  }
}

void AudiosManager::SetSoundVolume(float value) {
  AudioMixer::SetFloat(MIXER_SOUND_VOLUME_KEY, value);
  User::Instance().Sound = int(value);
  if (value <= 0) StopSound();
}

void AudiosManager::SetSoundTempMute(bool mute) {
  if (std::exchange(m_isSoundTempMuted, mute) == mute) return;
  AudioMixer::SetFloat(MIXER_SOUND_VOLUME_KEY, mute ? MIXER_MUTE_VOLUME : float(User::Instance().Sound));
}

// ---------------------------------------------------------------- music

void AudiosManager::PlayMusic() {
  if (const int id = MusicOfState()) PlayMusic(id);
}

void AudiosManager::PlayMusic(int id) {
  if (!IsMusicSwitch() || !m_music) return;
  if (!m_music->IsPlaying()) return StartMusic(id);
  const AudioInfo& audio = GetAudio(id);
  const bool isPlayed = m_music->clip == audio.Clip;
  // The wanted piece is already playing, perhaps half faded: going from 148 towards 149 and back
  // gives 148 its full volume again and drops 149. Any other id waits in m_nextMusic for the fade.
  if (isPlayed) m_music->volume = audio.Volume;
  m_nextMusic = isPlayed ? 0 : id;
}

void AudiosManager::StartMusic(int id) {
  const AudioInfo& audio = GetAudio(id);
  m_music->clip = audio.Clip;
  m_music->volume = audio.Volume;
  m_music->Play();
}

void AudiosManager::FadeMusic() {
  // The volume falls by 2 in a second: from 1 the fade takes half a second, from 0.5 a quarter.
  // StartMusic then sets the volume of the new row, without which the piece would begin silent.
  m_music->volume -= engine::Time::StepLength() / kMusicFade;
  if (m_music->volume <= 0) StartMusic(std::exchange(m_nextMusic, 0));
}

void AudiosManager::StopMusic() {
  // Else OnFixedUpdate would go on fading and start the next piece after all.
  m_nextMusic = 0;
  if (m_music) m_music->Stop();
}

// ---------------------------------------------------------------- sounds

void AudiosManager::PlayOneShot(int id) {
  if (!IsSoundSwitch() || !m_sound) return;
  const AudioInfo& audio = GetAudio(id);
  m_sound->PlayOneShot(audio.Clip, audio.Volume);
}

void AudiosManager::PlayLimitSound(int id) {
  // The entry in the pool is the lock: try_emplace fails while the id still waits. The switch is
  // asked first, so a call while sound is off starts no wait. Even with a limit of 0 the entry
  // stays until the next OnFixedUpdate, which makes several calls before it one sound.
  if (!IsSoundSwitch() || !m_limitPool.try_emplace(id, GetAudio(id).LimitTime).second) return;
  PlayOneShot(id);
}

void AudiosManager::OnFixedUpdate() {
  for (auto& [id, seconds] : m_limitPool) seconds -= engine::Time::StepLength();
  std::erase_if(m_limitPool, [](const auto& limit) { return limit.second <= 0; });
  // Finished sounds take their nodes with them; a source that is already gone is just dropped from
  // the list.
  std::erase_if(m_ownSources, [](auto& source) {
    if (source && source->IsPlaying()) return false;
    if (source) source->GetNode().Destroy();
    return true;
  });
  if (m_nextMusic && m_music) FadeMusic();
  // Nothing here empties m_musicWaitsFor by hand: the wait ends when its source no longer exists,
  // which the sweep above brings about once the sound is over.
  if (m_isMusicWaiting && !m_musicWaitsFor) {
    m_isMusicWaiting = false;
    PlayMusic();
  }
}

void AudiosManager::PlayAudioByName(std::string_view name, float volume) {
  if (IsSoundSwitch() && m_sound) m_sound->PlayOneShot(AssetManager::LoadAssetSync<Sound>(name), volume);
}

void AudiosManager::PlayBGMutexSound(int id, bool replayMusic) {
  // Started before the music is stopped, so that a sound which can't play leaves the music
  // running.
  AudioSource* source = PlayInterruptibleOneShot(id);
  if (!source) return;
  StopMusic();
  m_musicWaitsFor = source;
  m_isMusicWaiting = replayMusic;
}

void AudiosManager::StopSound() {
  if (m_sound) m_sound->Stop();
}

// The copy takes the mixer group of m_sound, so the player's sound volume holds for it too.
// Callers have checked that m_sound is there.
AudioSource* AudiosManager::CopySoundSource(const AudioInfo& audio) {
  auto* copy = engine::Node::Create("Sound", m_sound->GetNode().Parent())->Add<AudioSource>();
  copy->clip = audio.Clip;
  copy->volume = audio.Volume;
  copy->group = m_sound->group;
  return copy;
}

AudioSource* AudiosManager::PlayInterruptibleOneShot(int id, float pitch) {
  if (!IsSoundSwitch() || !m_sound || !GetAudio(id).Clip) return nullptr;
  AudioSource* source = CopySoundSource(GetAudio(id));
  source->pitch = pitch;
  source->Play();
  // From here OnFixedUpdate owns the node and destroys it once the sound has ended, so the
  // returned pointer is good only until then.
  m_ownSources.push_back(source);
  return source;
}

float AudiosManager::TimeScalePitch() {
  const float scale = engine::Time::Scale();
  return scale > MIN_PITCH ? scale : 1;
}

// ---------------------------------------------------------------- sounds that go on

void AudiosManager::PlayLoopSoundLimit(int id) {
  if (!m_sound || !GetAudio(id).Clip) return;  // while sound is off, the mixer mutes it
  AudioLoopData& loop = m_audioLoopPool[id];
  // Two calls for one id share one source, and only the first starts it.
  if (++loop.LoopCount > 1) return;
  if (!loop.Source) loop.Source = CopySoundSource(GetAudio(id));
  loop.Source->loop = true;
  loop.Source->Play();
}

void AudiosManager::StopLoopSound(int id) {
  auto at = m_audioLoopPool.find(id);
  // Surplus stops are ignored, so the count can't fall below 0. From 2 to 1 the sound goes on;
  // from 1 to 0 it stops, and its source is kept for the next start.
  if (at == m_audioLoopPool.end() || at->second.LoopCount == 0 || --at->second.LoopCount > 0) return;
  if (at->second.Source) at->second.Source->Stop();
}

void AudiosManager::StopAllLoopSound() {
  for (auto& [id, loop] : m_audioLoopPool) {
    loop.LoopCount = 0;
    if (loop.Source) loop.Source->Stop();
  }
}

}  // namespace app
