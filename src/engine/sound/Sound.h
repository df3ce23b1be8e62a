#pragma once
// A sound as it is played: samples of 16 bits, one channel. Rendered by tools/pack from content/sounds.json. Music is
// kept packed and read while it plays.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Content.h"

namespace engine {

class Sound {
 public:
  static constexpr std::string_view Folder = "sounds/";
  static std::shared_ptr<const Sound> Decode(std::string_view name, std::string_view bytes);
  std::string Encode() const;  // the bytes for "sounds/<name>"

  Sound(std::vector<int16_t> samples, int rate)
      : m_samples(std::move(samples)), m_count(m_samples.size()), m_rate(rate) {}
  explicit Sound(std::string_view music);  // as MusicReader takes it; it stays where it lies, in a package
  const std::string& Name() const { return m_name; }
  float Length() const { return float(m_count) / float(m_rate); }  // seconds
  int Rate() const { return m_rate; }                              // samples a second
  size_t Count() const { return m_count; }
  const std::vector<int16_t>& Samples() const { return m_samples; }  // none of music
  std::string_view Music() const { return m_music; }                 // empty for all other sounds

 private:
  std::string m_name;
  std::vector<int16_t> m_samples;
  std::string_view m_music;
  size_t m_count;
  int m_rate;
};

}  // namespace engine
