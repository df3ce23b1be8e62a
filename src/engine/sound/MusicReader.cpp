#include "engine/sound/MusicReader.h"

#include <stdexcept>

#define STB_VORBIS_NO_STDIO
#define STB_VORBIS_NO_PUSHDATA_API
#include <stb/stb_vorbis.h>
#undef L
#undef C
#undef R

namespace engine {
namespace {

constexpr int kAtOnce = 4096;  // samples

stb_vorbis* Ogg(void* ogg) { return static_cast<stb_vorbis*>(ogg); }

}  // namespace

void MusicReader::Closer::operator()(void* ogg) const { stb_vorbis_close(Ogg(ogg)); }

MusicReader::MusicReader(std::string_view ogg) {
  int error = 0;
  m_ogg.reset(
      stb_vorbis_open_memory(reinterpret_cast<const uint8_t*>(ogg.data()), int(ogg.size()), &error, nullptr));
  if (!m_ogg || Count() == 0) throw std::runtime_error("the music is damaged");
  ReadOn();
  m_first = m_samples.front();
}

int MusicReader::Rate() const { return int(stb_vorbis_get_info(Ogg(m_ogg.get())).sample_rate); }
size_t MusicReader::Count() const { return stb_vorbis_stream_length_in_samples(Ogg(m_ogg.get())); }

int16_t MusicReader::At(size_t place) {
  if (place == 0) return m_first;
  if (place < m_from) Rewind();
  while (place >= m_from + m_samples.size()) ReadOn();
  return m_samples[place - m_from];
}

void MusicReader::ReadOn() {
  const size_t kept = m_samples.empty() ? 0 : 1;
  m_from += m_samples.size() - kept;
  if (kept) m_samples.front() = m_samples.back();
  m_samples.resize(kept + kAtOnce);
  const int read =
      stb_vorbis_get_samples_short_interleaved(Ogg(m_ogg.get()), 1, m_samples.data() + kept, kAtOnce);
  // Silence in place of what is damaged, so that nobody waits for it.
  if (read > 0) m_samples.resize(kept + size_t(read));
}

void MusicReader::Rewind() {
  stb_vorbis_seek_start(Ogg(m_ogg.get()));
  m_samples.clear();
  m_from = 0;
}

}  // namespace engine
