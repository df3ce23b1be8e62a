#include "engine/sound/SoundRecipe.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace engine {
namespace {

constexpr int kRate = 32000;
constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr float kSilent = 6.9f;  // e to the minus this is a thousandth: no longer heard

// Samples of one sound while it is made.
using Samples = std::vector<float>;

class Noise {
 public:
  float operator()() {
    m_state = m_state * 1664525 + 1013904223;
    return float(int32_t(m_state)) / 2147483648.0f;
  }

 private:
  uint32_t m_state = 20240229;
};

float Frequency(const std::string& note) {
  static constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // A to G, from C
  const bool named = !note.empty() && note[0] >= 'A' && note[0] <= 'G';
  int step = named ? kSteps[note[0] - 'A'] : 0;
  size_t at = 1;
  if (at < note.size() && note[at] == '#') ++step, ++at;
  if (at < note.size() && note[at] == 'b') --step, ++at;
  if (!named || at + 1 != note.size() || note[at] < '0' || note[at] > '9') {
    throw std::runtime_error("\"" + note + "\" is no note; notes are such as C5, F#4 or Bb3");
  }
  const int octave = note[at] - '0';
  return 440 * std::pow(2.0f, float(step - 9 + 12 * (octave - 4)) / 12);
}

// A phone plays next to nothing below 300 Hz, but the ear makes a deep tone out of its overtones. So the deeper it is,
// the more of it they carry: from 0, for none, to 1.
float Depth(float frequency) {
  constexpr float kHeard = 300, kOctaves = 1.5f;
  return frequency < kHeard ? std::min(std::log2(kHeard / frequency) / kOctaves, 1.0f) : 0;
}

float Swing(float phase, float depth) {
  const float sine = std::sin(phase);
  if (depth <= 0) return sine;
  return sine * (1 - 0.75f * depth) + depth * (0.5f * std::sin(2 * phase) + 0.45f * std::sin(3 * phase) +
                                               0.35f * std::sin(4 * phase) + 0.2f * std::sin(5 * phase));
}

// A tone of some partials, each with its own pitch, strength and time to fade.
struct Partial {
  float pitch, strength, length;
};

void AddPartials(Samples& out, size_t start, const SoundLayer& layer, float frequency,
                 std::initializer_list<Partial> partials) {
  const auto count = size_t(layer.length * kRate);
  for (const Partial& partial : partials) {
    if (frequency * partial.pitch > kRate * 0.45f) continue;
    float phase = 0;
    for (size_t i = 0; i < count && start + i < out.size(); ++i) {
      float t = float(i) / kRate, way = t / layer.length;
      float glide = layer.slide != 0 ? std::pow(2.0f, layer.slide * std::min(way * 3, 1.0f) / 12) : 1;
      phase += frequency * partial.pitch * glide / kRate;
      phase -= std::floor(phase);
      float fade = std::exp(-kSilent * way / partial.length);
      float rise = layer.attack > 0 ? std::min(t / layer.attack, 1.0f) : 1;
      out[start + i] += Swing(phase * kTurn, Depth(frequency * partial.pitch * glide)) * partial.strength *
                        fade * rise * layer.volume;
    }
  }
}

// Noise through a narrow window around a pitch, which may glide.
void AddAir(Samples& out, size_t start, const SoundLayer& layer, float frequency, float narrow,
            float strength) {
  Noise noise;
  const auto count = size_t(layer.length * kRate);
  float low = 0, band = 0;
  for (size_t i = 0; i < count && start + i < out.size(); ++i) {
    float t = float(i) / kRate, way = t / layer.length;
    float glide = std::pow(2.0f, layer.slide * way / 12);
    float pitch = frequency * glide, depth = Depth(pitch);
    pitch *= 1 + 1.5f * depth;  // a rumble is heard by its hiss
    float f = 2 * std::sin(std::numbers::pi_v<float> * std::min(pitch, kRate / 6.5f) / kRate);
    low += f * band;
    band += f * (noise() - low - band / (narrow * (1 - 0.75f * depth)));
    float rise = layer.attack > 0 ? std::min(t / layer.attack, 1.0f) : 1;
    float fade = std::exp(-kSilent * std::max(0.0f, t - layer.attack) / layer.length);
    out[start + i] += band * strength * rise * rise * fade * layer.volume;
  }
}

void AddPad(Samples& out, size_t start, const SoundLayer& layer, float frequency) {
  const auto count = size_t(layer.length * kRate);
  const float depth = Depth(frequency);
  // Where the next chord swells, this one fades, and both together stay as loud.
  const float rise = std::max(layer.attack, 0.05f), fall = std::max(rise, 0.3f * layer.length);
  for (float detune : {0.9975f, 1.0f, 1.003f}) {
    for (size_t i = 0; i < count && start + i < out.size(); ++i) {
      float t = float(i) / kRate;
      float swell = std::sin(std::min({t / rise, (layer.length - t) / fall, 1.0f}) * kTurn / 4);
      float x = std::fmod(t * frequency * detune, 1.0f) * kTurn;
      out[start + i] +=
          (Swing(x, depth) + 0.28f * std::sin(2 * x) + 0.1f * std::sin(3 * x)) * 0.3f * swell * layer.volume;
    }
  }
}

// A short burst of noise that runs round in a loop as long as one swing, and is softened in each.
void AddPluck(Samples& out, size_t start, const SoundLayer& layer, float frequency) {
  Noise noise;
  Samples string(size_t(std::max(2.0f, kRate / frequency)));
  for (float& value : string) value = noise();
  for (int round = 0; round < 2; ++round) {
    for (size_t i = 1; i < string.size(); ++i) string[i] = (string[i] + string[i - 1]) / 2;
  }
  const auto count = size_t(layer.length * kRate);
  for (size_t i = 0; i < count && start + i < out.size(); ++i) {
    float& now = string[i % string.size()];
    float fade = std::exp(-kSilent * float(i) / float(count));
    float rise = std::min(float(i) / (layer.attack * kRate + 1), 1.0f);  // else it clicks
    out[start + i] += now * fade * rise * layer.volume;
    now = (now + string[(i + 1) % string.size()]) * 0.498f;
  }
}

void AddNote(Samples& out, float at, const SoundLayer& layer, float f) {
  const auto start = size_t(at * kRate);
  switch (layer.timbre) {
    case Timbre::Marimba: {
      AddPartials(out, start, layer, f, {{1, 1, 1}, {3.93f, 0.22f, 0.3f}, {9.2f, 0.07f, 0.12f}});
      SoundLayer mallet = layer;
      mallet.length = 0.02f, mallet.slide = 0;
      return AddAir(out, start, mallet, f * 2, 1.2f, 0.12f);
    }
    case Timbre::Bell:
      return AddPartials(out, start, layer, f,
                         {{1, 0.8f, 1}, {2.01f, 0.3f, 0.7f}, {3.02f, 0.22f, 0.5f}, {5.4f, 0.1f, 0.25f}});
    case Timbre::Soft:
      return AddPartials(out, start, layer, f, {{1, 1, 1}, {2, 0.16f, 0.7f}, {3, 0.06f, 0.5f}});
    case Timbre::Pad:
      return AddPad(out, start, layer, f);
    case Timbre::Pluck:
      return AddPluck(out, start, layer, f);
    case Timbre::Wood:
      AddPartials(out, start, layer, f, {{1, 1, 1}, {2.42f, 0.5f, 0.5f}, {4.1f, 0.2f, 0.25f}});
      return AddAir(out, start, layer, f * 3, 2, 0.35f);
    case Timbre::Drop: {
      SoundLayer drop = layer;
      if (drop.slide == 0) drop.slide = 9;
      return AddPartials(out, start, drop, f, {{1, 1, 1}, {2, 0.12f, 0.4f}});
    }
    case Timbre::Air:
      return AddAir(out, start, layer, f, 3, 0.8f);
  }
}

std::vector<std::string> Split(const std::string& text, char by) {
  std::vector<std::string> parts;
  for (size_t at = 0; at <= text.size();) {
    size_t end = std::min(text.find(by, at), text.size());
    if (end > at) parts.push_back(text.substr(at, end - at));
    at = end + 1;
  }
  return parts;
}

// Echoes that grow denser: four loops side by side, then two that only blur.
void AddRoom(Samples& sound, float amount) {
  if (amount <= 0) return;
  Samples wet(sound.size());
  for (float seconds : {0.0297f, 0.0371f, 0.0411f, 0.0437f}) {
    Samples loop(size_t(seconds * kRate));
    float soft = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
      float& held = loop[i % loop.size()];
      wet[i] += held / 4;
      soft += (held - soft) * 0.45f;  // walls swallow the highs
      held = sound[i] + soft * 0.78f;
    }
  }
  for (float seconds : {0.005f, 0.0017f}) {
    Samples loop(size_t(seconds * kRate));
    for (size_t i = 0; i < wet.size(); ++i) {
      float& held = loop[i % loop.size()];
      float in = wet[i], out = held - 0.7f * in;
      held = in + 0.7f * out;
      wet[i] = out;
    }
  }
  for (size_t i = 0; i < sound.size(); ++i) sound[i] += wet[i] * amount;
}

// Lows that no phone plays would only take room from what it does.
void SoftenLows(Samples& sound) {
  constexpr float kBelow = 250, kSoftened = 0.7f;  // Hz
  float low = 0;
  for (float& value : sound) {
    low += (value - low) * kTurn * kBelow / kRate;
    value -= low * kSoftened;
  }
}

}  // namespace

Sound RenderSound(const SoundRecipe& recipe) {
  float end = 0;
  for (const SoundLayer& layer : recipe.layers) {
    auto notes = float(Split(layer.notes, ' ').size()) * float(layer.times);
    end = std::max(end, layer.at + std::max(0.0f, notes - 1) * layer.gap + layer.length);
  }
  const float tail = recipe.room > 0 ? 0.35f : 0;
  Samples sound(size_t((end + tail) * kRate));
  for (const SoundLayer& layer : recipe.layers) {
    const std::vector<std::string> chords = Split(layer.notes, ' ');
    for (size_t i = 0; i < chords.size() * size_t(std::max(layer.times, 0)); ++i) {
      for (const std::string& note : Split(chords[i % chords.size()], '+')) {
        if (note != "-") AddNote(sound, layer.at + float(i) * layer.gap, layer, Frequency(note));
      }
    }
  }
  AddRoom(sound, recipe.room);
  SoftenLows(sound);

  if (recipe.loop > 0) {  // what rings on beyond the round is heard at its start
    const auto round = size_t(recipe.loop * kRate);
    for (size_t i = round; i < sound.size(); ++i) sound[i % round] += sound[i];
    sound.resize(round);
  }
  float loudest = 1e-6f;
  for (float value : sound) loudest = std::max(loudest, std::abs(value));
  if (recipe.loop <= 0) {
    // Whatever can't be heard any more would still be mixed.
    while (!sound.empty() && std::abs(sound.back()) < loudest / 1000) sound.pop_back();
    const size_t fade = std::min(sound.size(), size_t(0.01f * kRate));
    for (size_t i = 0; i < fade; ++i) sound[sound.size() - 1 - i] *= float(i) / float(fade);
  }
  const float gain = Clamp01(recipe.volume) / loudest * 32767;
  std::vector<int16_t> samples(sound.size());
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = int16_t(std::lround(sound[i] * gain));
  return Sound(std::move(samples), kRate);
}

}  // namespace engine
