/*
 * Unpacks music block by block with stb_vorbis and holds just one block, plus the sample before
 * it. At reads on until the wanted place is there; for an earlier one it rewinds and unpacks from
 * the start again. ReadFacts does without the decoder.
 */
#include "engine/sound/MusicReader.h"

#include <algorithm>
#include <cstring>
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
  if (!m_ogg) throw std::runtime_error("the music is damaged");
  ReadOn();
  // Kept for good, so that asking for place 0 from far into the music doesn't rewind.
  m_first = m_samples.front();
}

MusicReader::Facts MusicReader::ReadFacts(std::string_view ogg) {
  // In the first page, and in each: how many samples end there.
  constexpr size_t kRatePlace = 40, kCountPlace = 6;
  const size_t last = ogg.rfind(kPage);
  uint32_t rate = 0;
  uint64_t count = 0;
  // Both numbers must lie wholly within the bytes: a last page at 1000 needs 1000 + 6 + 8 = 1014
  // of them.
  if (last != ogg.npos &&
      ogg.size() >= std::max(kRatePlace + sizeof rate, last + kCountPlace + sizeof count)) {
    std::memcpy(&rate, ogg.data() + kRatePlace, sizeof rate);
    std::memcpy(&count, ogg.data() + last + kCountPlace, sizeof count);
  }
  if (!rate || !count) throw std::runtime_error("the music is damaged");
  return {size_t(count), int(rate)};
}

int16_t MusicReader::At(size_t place) {
  if (place == 0) return m_first;
  if (place < m_from) Rewind();
  while (place >= m_from + m_samples.size()) ReadOn();
  return m_samples[place - m_from];
}

void MusicReader::ReadOn() {
  const size_t kept = m_samples.empty() ? 0 : 1;
  // The first block starts at 0. The second starts at 4095, with the sample kept from the first,
  // and holds 4097.
  m_from += m_samples.size() - kept;
  if (kept) m_samples.front() = m_samples.back();
  // Cutting down first makes the next line fill the block with zeros; old samples would otherwise
  // stay where nothing is read. Past the end this gives silence, and the loop in At still gets on.
  m_samples.resize(kept);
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
