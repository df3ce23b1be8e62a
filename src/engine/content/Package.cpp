#include "engine/content/Package.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zstd.h>

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <stdexcept>

#include "engine/base/Checksum.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// "PAK3", the CRC-32 of all that follows, the number of files; for each, sorted by name: length of the name,
// place and length of the bytes, their length unpacked or 0, name. Then the bytes, each file at a multiple of 16.
constexpr char kPackageMagic[] = {'P', 'A', 'K', '3'};
constexpr size_t kAlign = 16;
constexpr uint32_t kLargestPacked = 1 << 24;  // unpacked

struct PackageHeader {
  char magic[4];
  uint32_t checksum, count;
};
constexpr size_t kChecked = offsetof(PackageHeader, count);
struct EntryHeader {
  uint32_t nameSize, place, size, unpackedSize;
};

uint32_t ChecksumOf(std::string_view package) { return Checksum(package.substr(kChecked)); }

// Nothing when it isn't worth it: what lies there as it is can be used where it lies.
std::string Packed(const std::string& bytes) {
  if (bytes.size() > kLargestPacked) return {};
  std::string packed(ZSTD_compressBound(bytes.size()), '\0');
  const auto pack = [&](int level) {
    return ZSTD_compress(packed.data(), packed.size(), bytes.data(), bytes.size(), level);
  };
  constexpr int kThorough = 9;
  size_t size = pack(ZSTD_CLEVEL_DEFAULT);
  if (!ZSTD_isError(size) && size < bytes.size() * 3 / 5) size = pack(kThorough);
  if (ZSTD_isError(size) || size > bytes.size() / 2) return {};
  packed.resize(size);
  return packed;
}

}  // namespace

std::unique_ptr<Package> Package::Open(const std::string& path) {
  auto fail = [&](const char* reason) { return std::runtime_error(path + ": " + reason); };
  int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) throw fail("can't be opened");
  struct stat info {};
  ::fstat(file, &info);
  std::unique_ptr<Package> package(new Package);
  package->m_path = path;
  package->m_size = size_t(info.st_size);
  void* map =
      package->m_size ? ::mmap(nullptr, package->m_size, PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
  ::close(file);
  if (map == MAP_FAILED) throw fail("can't be read");
  package->m_map = map;

  std::string_view all(static_cast<const char*>(map), package->m_size);
  size_t at = 0;
  auto take = [&](void* to, size_t size) {
    if (all.size() - at < size) throw fail("is cut short");
    std::memcpy(to, all.data() + at, size);
    at += size;
  };
  PackageHeader header{};
  take(&header, sizeof header);
  if (std::memcmp(header.magic, kPackageMagic, sizeof kPackageMagic) != 0) throw fail("is no package");
  if (header.checksum != ChecksumOf(all)) throw fail("is damaged; install the game again");
  ::madvise(map, package->m_size, MADV_DONTNEED);  // the check has read all of it; what is used is read again
  for (uint32_t i = 0; i < header.count; ++i) {
    EntryHeader entry{};
    take(&entry, sizeof entry);
    if (all.size() - at < entry.nameSize || all.size() < size_t(entry.place) + entry.size)
      throw fail("is cut short");
    if (entry.unpackedSize > kLargestPacked) throw fail("is damaged");
    package->m_entries.push_back(
        {all.substr(at, entry.nameSize), all.substr(entry.place, entry.size), entry.unpackedSize});
    at += entry.nameSize;
  }
  return package;
}

Package::~Package() {
  if (m_map) ::munmap(m_map, m_size);
}

const Package::Entry* Package::EntryOf(std::string_view name) const {
  const auto at = std::ranges::lower_bound(m_entries, name, {}, &Entry::name);
  return at == m_entries.end() || at->name != name ? nullptr : &*at;
}

std::optional<std::string_view> Package::Find(std::string_view name) const {
  const Entry* entry = EntryOf(name);
  if (!entry) return std::nullopt;
  return BytesOf(*entry);
}

std::string_view Package::BytesOf(const Entry& entry) const {
  if (!entry.unpackedSize) return entry.bytes;
  std::unique_lock lock(m_mutex);
  Unpacked& unpacked = m_unpacked[entry.name];
  lock.unlock();
  std::call_once(unpacked.once, [&] {
    std::string& bytes = unpacked.bytes;
    bytes.resize(entry.unpackedSize);
    const size_t size = ZSTD_decompress(bytes.data(), bytes.size(), entry.bytes.data(), entry.bytes.size());
    if (size != bytes.size()) bytes.clear();  // can't be: the whole package was checked
  });
  return unpacked.bytes;
}

std::vector<std::string_view> Package::Names() const {
  std::vector<std::string_view> names;
  for (const Entry& entry : m_entries) names.push_back(entry.name);
  return names;
}

void PackageWriter::Add(std::string name, std::string bytes) {
  auto at = std::lower_bound(m_files.begin(), m_files.end(), name,
                             [](const auto& file, const std::string& n) { return file.first < n; });
  if (at != m_files.end() && at->first == name) throw std::runtime_error("packed twice: " + name);
  m_files.emplace(at, std::move(name), std::move(bytes));
}

void PackageWriter::Write(const std::string& path) const {
  auto aligned = [](size_t place) { return (place + kAlign - 1) / kAlign * kAlign; };
  struct File {
    const std::string &name, &bytes;
    uint32_t unpackedSize;
  };
  std::vector<std::string> packed;
  packed.reserve(m_files.size());
  std::vector<File> files;
  size_t place = sizeof(PackageHeader);
  for (const auto& [name, bytes] : m_files) {
    place += sizeof(EntryHeader) + name.size();
    packed.push_back(Packed(bytes));
    if (packed.back().empty()) {
      files.push_back({name, bytes, 0});
    } else {
      files.push_back({name, packed.back(), uint32_t(bytes.size())});
    }
  }
  std::string out;
  auto put = [&out](const void* from, size_t size) { out.append(static_cast<const char*>(from), size); };
  PackageHeader header{{}, 0, uint32_t(m_files.size())};
  std::memcpy(header.magic, kPackageMagic, sizeof kPackageMagic);
  put(&header, sizeof header);
  for (const auto& [name, bytes, unpackedSize] : files) {
    place = aligned(place);
    if (place + bytes.size() > UINT32_MAX) throw std::runtime_error(path + ": too much for one package");
    EntryHeader entry{uint32_t(name.size()), uint32_t(place), uint32_t(bytes.size()), unpackedSize};
    put(&entry, sizeof entry);
    out += name;
    place += bytes.size();
  }
  for (const File& file : files) {
    out.resize(aligned(out.size()));
    out += file.bytes;
  }
  const uint32_t checksum = ChecksumOf(out);
  std::memcpy(out.data() + offsetof(PackageHeader, checksum), &checksum, sizeof checksum);
  Files::Write(path, out);
}

}  // namespace engine
