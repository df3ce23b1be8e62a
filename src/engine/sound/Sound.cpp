#include "engine/sound/Sound.h"

#include <cstring>
#include <stdexcept>

namespace engine {
namespace {

// A sound that is another one under a second name: '=' and that name.
constexpr char kAlias = '=';
constexpr char kMagic[4] = {'S', 'N', 'D', '1'};

struct Header {
  char magic[4];
  uint32_t rate, count;  // little-endian, as all our machines are; the samples follow
};

}  // namespace

std::shared_ptr<const Sound> Sound::Decode(std::string_view name, std::string_view bytes) {
  if (bytes.starts_with(kAlias)) return Load<Sound>(bytes.substr(1));
  Header header;
  if (bytes.size() < sizeof header) throw std::runtime_error("this is no sound");
  std::memcpy(&header, bytes.data(), sizeof header);
  bytes.remove_prefix(sizeof header);
  if (std::memcmp(header.magic, kMagic, sizeof kMagic) != 0 || header.rate == 0 ||
      bytes.size() != size_t(header.count) * sizeof(int16_t)) {
    throw std::runtime_error("this is no whole sound");
  }
  std::vector<int16_t> samples(header.count);
  if (!samples.empty()) std::memcpy(samples.data(), bytes.data(), bytes.size());
  auto sound = std::make_shared<Sound>(std::move(samples), int(header.rate));
  sound->m_name = name;
  return sound;
}

std::string Sound::Encode() const {
  Header header{{}, uint32_t(m_rate), uint32_t(m_samples.size())};
  std::memcpy(header.magic, kMagic, sizeof kMagic);
  std::string bytes(reinterpret_cast<const char*>(&header), sizeof header);
  return bytes.append(reinterpret_cast<const char*>(m_samples.data()), m_samples.size() * sizeof(int16_t));
}

}  // namespace engine
