/*
 * Opens the audio device and has Voices fill it; volumes are passed straight on to Voices. Opening
 * twice or closing without a device does nothing.
 */
#include "engine/sound/AudioMixer.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/sound/Voices.h"

namespace engine {
namespace {

constexpr int kDeviceRate = 44100;
SDL_AudioDeviceID s_device = 0;

// SDL calls this on a thread of its own, beside the game's. It counts in bytes: 512 samples are
// 2048.
void Fill(void*, Uint8* bytes, int size) {
  Voices::Instance().Mix(reinterpret_cast<float*>(bytes), size / int(sizeof(float)), kDeviceRate);
}

struct Background {
  void OnPause(bool paused) { SDL_PauseAudioDevice(s_device, paused); }
} s_background;

}  // namespace

void AudioMixer::SetFloat(std::string_view parameter, float decibels) {
  Voices::Instance().SetDecibels(parameter, decibels);
}

float AudioMixer::GetFloat(std::string_view parameter) { return Voices::Instance().GetDecibels(parameter); }

bool AudioMixer::OpenDevice() {
  if (s_device) return true;
  SDL_AudioSpec wanted{};
  wanted.freq = kDeviceRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 1;
  wanted.samples = 512;  // 12 ms: a tap is heard at once
  wanted.callback = Fill;
  // With no changes allowed, SDL converts to whatever the hardware takes, so Fill can rely on one
  // channel of floats at kDeviceRate.
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) s_device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!s_device) {
    LogWarning(std::string("there is no sound: ") + SDL_GetError());
    return false;
  }
  Voices::Instance().SetDevice(true);
  // SDL opens devices paused.
  SDL_PauseAudioDevice(s_device, 0);
  Loop::PauseChanged().Add(On<&Background::OnPause>(&s_background));  // silent in the background
  return true;
}

void AudioMixer::CloseDevice() {
  if (!s_device) return;
  Loop::PauseChanged().Remove(On<&Background::OnPause>(&s_background));
  // Once this returns Fill is no longer called, so Voices learns only afterwards that the device
  // is gone.
  SDL_CloseAudioDevice(s_device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  s_device = 0;
  Voices::Instance().SetDevice(false);
}

}  // namespace engine
