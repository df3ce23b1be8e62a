#include "engine/sound/Sound.h"

#include <zlib.h>

#include <array>
#include <cstring>
#include <stdexcept>

#include "engine/sound/MusicReader.h"

namespace engine {
namespace {

// A sound that is another one under a second name: '=' and that name.
constexpr char kAlias = '=';
constexpr char kMagic[4] = {'S', 'N', 'D', '2'};

// Then the samples, compressed. Each is written as how far it strays from the line through the two before it;
// all low bytes come first, then all high ones, which are mostly 0.
struct Header {
  char magic[4];
  uint32_t rate, count;  // little-endian, as all our machines are
};

// Each part goes straight to its place: all strays at once would take as much memory again, and half of the time.
std::vector<int16_t> ReadStrays(std::string_view packed, size_t count) {
  std::vector<int16_t> strays(count);
  std::array<uint8_t, 1 << 14> part;
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = uInt(packed.size());
  if (inflateInit(&stream) != Z_OK) throw std::runtime_error("a sound can't be unpacked");
  size_t place = 0;
  for (int state = Z_OK; state == Z_OK;) {
    stream.next_out = part.data(), stream.avail_out = uInt(part.size());
    state = inflate(&stream, Z_NO_FLUSH);
    const size_t size = part.size() - stream.avail_out;
    if (place + size > 2 * count) break;
    for (size_t i = 0; i < size; ++i, ++place) {
      if (place < count) {
        strays[place] = part[i];
      } else {
        strays[place - count] = int16_t(strays[place - count] | part[i] << 8);
      }
    }
    if (state == Z_STREAM_END && place == 2 * count) {
      inflateEnd(&stream);
      return strays;
    }
  }
  inflateEnd(&stream);
  throw std::runtime_error("this is no whole sound");
}

}  // namespace

std::shared_ptr<const Sound> Sound::Decode(std::string_view name, std::string_view bytes) {
  if (bytes.starts_with(kAlias)) return Load<Sound>(bytes.substr(1));
  if (MusicReader::IsMusic(bytes)) {
    auto music = std::make_shared<Sound>(bytes);
    music->m_name = name;
    return music;
  }
  Header header;
  if (bytes.size() < sizeof header) throw std::runtime_error("this is no sound");
  std::memcpy(&header, bytes.data(), sizeof header);
  bytes.remove_prefix(sizeof header);
  if (std::memcmp(header.magic, kMagic, sizeof kMagic) != 0 || header.rate == 0 ||
      header.count / 1000 > bytes.size()) {  // more than can be compressed into so little
    throw std::runtime_error("this is no sound");
  }
  std::vector<int16_t> samples = ReadStrays(bytes, header.count);
  uint16_t last = 0, before = 0;
  for (int16_t& each : samples) {
    const auto sample = uint16_t(2 * last - before + uint16_t(each));
    each = int16_t(sample);
    before = last, last = sample;
  }
  auto sound = std::make_shared<Sound>(std::move(samples), int(header.rate));
  sound->m_name = name;
  return sound;
}

Sound::Sound(std::string_view music) : m_music(music) {
  const MusicReader::Facts facts = MusicReader::ReadFacts(music);
  m_count = facts.count, m_rate = facts.rate;
}

std::string Sound::Encode() const {
  if (!m_music.empty()) return std::string(m_music);
  const size_t count = m_samples.size();
  std::vector<uint8_t> strays(2 * count);
  uint16_t last = 0, before = 0;
  for (size_t i = 0; i < count; ++i) {
    const auto sample = uint16_t(m_samples[i]);
    const auto stray = uint16_t(sample - 2 * last + before);
    strays[i] = uint8_t(stray), strays[count + i] = uint8_t(stray >> 8);
    before = last, last = sample;
  }
  Header header{{}, uint32_t(m_rate), uint32_t(count)};
  std::memcpy(header.magic, kMagic, sizeof kMagic);
  uLongf size = compressBound(uLong(strays.size()));
  std::string bytes(sizeof header + size, '\0');
  std::memcpy(bytes.data(), &header, sizeof header);
  if (compress2(reinterpret_cast<Bytef*>(bytes.data() + sizeof header), &size, strays.data(),
                uLong(strays.size()), Z_DEFAULT_COMPRESSION) != Z_OK) {
    throw std::runtime_error("a sound can't be compressed");
  }
  bytes.resize(sizeof header + size);
  return bytes;
}

}  // namespace engine
