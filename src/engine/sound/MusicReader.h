#pragma once
// Reads a piece of music (Ogg Vorbis, one channel) from its start to its end, again and again: little of it is ever
// in memory.
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

class MusicReader {
 public:
  // The bytes must outlive it. Throws std::runtime_error when they are no music.
  explicit MusicReader(std::string_view ogg);
  static bool IsMusic(std::string_view bytes) { return bytes.starts_with(kPage); }

  struct Facts {
    size_t count;  // samples
    int rate;
  };
  // From its first and last page alone. Throws likewise.
  static Facts ReadFacts(std::string_view ogg);
  int16_t At(size_t place);  // quick where places grow, and for the very first one

 private:
  static constexpr std::string_view kPage = "OggS";  // begins each
  void ReadOn();
  void Rewind();

  struct Closer {
    void operator()(void* ogg) const;
  };
  std::unique_ptr<void, Closer> m_ogg;
  std::vector<int16_t> m_samples;  // those from m_from on; the last one before them stays at hand
  size_t m_from = 0;
  int16_t m_first = 0;
};

}  // namespace engine
