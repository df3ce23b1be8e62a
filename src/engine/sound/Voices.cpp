/*
 * Mixes the playing voices into one stream of samples and keeps track of how far each has come.
 * Callers hold only a number; Find turns it back into a voice after Settle has tidied up. With a
 * device, Mix moves voices on through Add and Advance; without one, Settle does so by the game's
 * clock. An ended voice is only marked at first, and Settle erases it. The private methods count
 * on m_mutex being held and must not lock it again.
 */
#include "engine/sound/Voices.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"

namespace engine {
namespace {

constexpr float kFade = 0.005f;  // seconds in which a gain follows its volume
constexpr float kSilence = -80;  // decibels from which on nothing is heard
constexpr double kGrace = 1e-5;  // seconds, so that sums of steps are not a step late

// Leaves quiet sounds as they are and bends loud ones, so that many at once don't crackle.
float Bent(float x) {
  // The slope of tanh is 1 at its start, so both parts meet without a kink, and the result stays
  // within 1: 1.0 becomes about 0.93.
  float loud = std::abs(x);
  if (loud <= 0.7f) return x;
  return std::copysign(0.7f + 0.3f * std::tanh((loud - 0.7f) / 0.3f), x);
}

}  // namespace

Voices& Voices::Instance() {
  static Voices& voices = *new Voices;  // the device's thread may outlive every static
  return voices;
}

uint32_t Voices::Start(Asset<Sound> sound, VoiceSettings settings) {
  std::lock_guard lock(m_mutex);
  // Before the new voice is added, so that time which passed earlier doesn't move it on.
  Settle();
  m_voices.push_back({++m_last, std::move(sound), std::move(settings)});
  return m_last;
}

// A stopping voice counts as gone, though it may still be fading. The pointer holds only until
// m_voices changes, so it is used under the same lock.
Voices::Voice* Voices::Find(uint32_t number) {
  Settle();
  auto at =
      std::find_if(m_voices.begin(), m_voices.end(), [&](const Voice& v) { return v.number == number; });
  return at == m_voices.end() || at->stopping ? nullptr : &*at;
}

void Voices::Change(uint32_t number, float volume, float pitch, bool loop) {
  std::lock_guard lock(m_mutex);
  if (Voice* voice = Find(number)) {
    voice->settings.volume = volume, voice->settings.pitch = pitch, voice->settings.loop = loop;
  }
}

void Voices::Stop(uint32_t number) {
  std::lock_guard lock(m_mutex);
  if (Voice* voice = Find(number)) {
    voice->stopping = true;
    // Without a device no Mix would finish the fade, so the voice ends at once.
    voice->ended = !m_hasDevice;
  }
}

bool Voices::IsPlaying(uint32_t number) {
  std::lock_guard lock(m_mutex);
  return Find(number) != nullptr;
}

float Voices::Time(uint32_t number) {
  std::lock_guard lock(m_mutex);
  Voice* voice = Find(number);
  return voice ? float(voice->place / voice->sound->Rate()) : 0;
}

void Voices::SetDecibels(std::string_view parameter, float decibels) {
  std::lock_guard lock(m_mutex);
  m_decibels.insert_or_assign(std::string(parameter), decibels);
}

float Voices::GetDecibels(std::string_view parameter) {
  std::lock_guard lock(m_mutex);
  auto at = m_decibels.find(parameter);
  return at == m_decibels.end() ? 0 : at->second;
}

float Voices::GroupGain(const std::string& group) const {
  auto at = m_decibels.find(group + "Volume");
  if (at == m_decibels.end()) return 1;
  // -20 decibels give 0.1 and 0 gives 1; from kSilence down it is a true 0.
  return at->second <= kSilence ? 0 : std::pow(10.0f, at->second / 20);
}

void Voices::SetDevice(bool isThere) {
  std::lock_guard lock(m_mutex);
  m_hasDevice = isThere;
  // Time during which the device played must not be counted again when Settle takes over.
  m_clock = engine::Time::Scaled();
}

void Voices::Reset() {
  std::lock_guard lock(m_mutex);
  m_voices.clear();
  m_decibels.clear();
  m_clock = 0;
}

void Voices::Settle() {
  const double now = engine::Time::Scaled(), passed = now - m_clock;
  if (!m_hasDevice && passed > 0) {  // a step can lie a little behind the last drawn frame
    m_clock = now;
    for (Voice& voice : m_voices) Advance(voice, passed * voice.sound->Rate() * voice.settings.pitch);
  }
  // Here, not on the device's thread.
  std::erase_if(m_voices, [](const Voice& voice) { return voice.ended; });
}

void Voices::Advance(Voice& voice, double samples) {
  const auto length = double(voice.sound->Count());
  voice.place += samples;
  if (voice.place < length - kGrace * voice.sound->Rate()) return;
  if (voice.settings.loop && !voice.stopping && length > 0) {
    // Keeps what lies past the end, so that rounds don't drift: 1003.5 of 1000 samples goes on at
    // 3.5.
    voice.place = std::fmod(voice.place, length);
  } else {
    voice.ended = true;
  }
}

void Voices::Mix(float* out, int count, int rate) {
  std::fill_n(out, count, 0.0f);
  std::lock_guard lock(m_mutex);
  for (Voice& voice : m_voices) {
    if (!voice.ended) Add(voice, out, count, rate);
  }
  for (int i = 0; i < count; ++i) out[i] = Bent(out[i]);
}

void Voices::Add(Voice& voice, float* out, int count, int rate) {
  const std::vector<int16_t>& samples = voice.sound->Samples();
  const size_t length = voice.sound->Count();
  if (samples.empty() && length && !voice.music)
    voice.music = std::make_unique<MusicReader>(voice.sound->Music());
  const auto sample = [&](size_t place) { return voice.music ? voice.music->At(place) : samples[place]; };
  // How far to move in the sound per sample put out: 22050 into 44100 at pitch 1 gives 0.5.
  const double step = double(voice.sound->Rate()) / rate * std::max(voice.settings.pitch, 0.01f);
  const float wanted = voice.stopping ? 0 : voice.settings.volume * GroupGain(voice.settings.group);
  // The most a gain may change per sample: at a rate of 48000, going from 0 to 1 takes 240
  // samples.
  const float follow = 1 / (kFade * float(rate));
  if (voice.gain < 0) voice.gain = wanted;
  for (int i = 0; i < count && !voice.ended; ++i) {
    auto at = size_t(voice.place);
    if (at >= length) {
      voice.ended = true;
      return;
    }
    // After its last sample a loop blends into its first; any other sound holds the last one.
    size_t next = at + 1 < length ? at + 1 : voice.settings.loop ? 0 : at;
    float part = float(voice.place - double(at));
    const float here = sample(at);
    const float value = here + (float(sample(next)) - here) * part;
    voice.gain += std::clamp(wanted - voice.gain, -follow, follow);
    out[i] += value / 32768 * voice.gain;
    Advance(voice, step);
  }
  // The clamped step lands on 0 exactly, so the fade is sure to be noticed here.
  if (voice.stopping && voice.gain <= 0) voice.ended = true;
}

}  // namespace engine
