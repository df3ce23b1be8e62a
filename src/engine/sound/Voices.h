#pragma once
// All sounds that play at this moment, and their sum. AudioSource starts them; the device, or the game's
// clock when there is none, moves them on. May be used from both threads.
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/MusicReader.h"
#include "engine/sound/Sound.h"

namespace engine {

struct VoiceSettings {
  float volume = 1, pitch = 1;
  bool loop = false;
  std::string group;
};

class Voices {
 public:
  static Voices& Instance();

  uint32_t Start(Asset<Sound> sound, VoiceSettings settings);  // its number, never 0
  void Change(uint32_t voice, float volume, float pitch, bool loop);
  void Stop(uint32_t voice);  // fades within a few milliseconds, so that nothing clicks
  bool IsPlaying(uint32_t voice);
  float Time(uint32_t voice);  // seconds into its sound; 0 when it has ended

  void SetDecibels(std::string_view parameter, float decibels);  // "SoundVolume" for the group "Sound"
  float GetDecibels(std::string_view parameter);

  // Adds up the next samples, from -1 to 1, and moves on by as much.
  void Mix(float* out, int count, int rate);
  void SetDevice(bool isThere);  // whether somebody calls Mix in real time
  void Reset();

 private:
  struct Voice {
    uint32_t number;
    Asset<Sound> sound;
    VoiceSettings settings;
    double place = 0;  // in samples
    float gain = -1;   // as it was last; follows the volume without a jump. -1: not heard yet
    bool stopping = false, ended = false;
    std::unique_ptr<MusicReader> music;  // made when it is first heard
  };
  Voice* Find(uint32_t number);
  void Settle();  // moves on without a device, and frees what has ended
  void Advance(Voice& voice, double samples);
  void Add(Voice& voice, float* out, int count, int rate);
  float GroupGain(const std::string& group) const;

  std::mutex m_mutex;
  std::vector<Voice> m_voices;
  std::map<std::string, float, std::less<>> m_decibels;
  uint32_t m_last = 0;
  bool m_hasDevice = false;
  double m_clock = 0;  // of the game, up to which voices have moved without a device
};

}  // namespace engine
