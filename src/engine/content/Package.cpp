/*
 * Reads and writes packages. Opening maps the whole file and checks the list of entries; names and
 * bytes then stay views into that map, valid as long as the package lives. A lookup searches the
 * sorted entries, checks the bytes of the one it finds on first use, and gives out either the
 * mapped bytes or an unpacked copy that the package keeps. What lookups change is the state of the
 * checks, kept in atomics, and the unpacked copies, guarded by a mutex and a once_flag each. The
 * writer lays out the same format from a sorted map and renames it into place when it is complete.
 */
#include "engine/content/Package.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zstd.h>

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/base/Checksum.h"
#include "engine/base/InParallel.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/loop/Task.h"

namespace engine {
namespace {

// "PAK4"; the CRC-32 of the list that follows; its end; the number of files. For each, sorted by name: length of the name,
// place and length of the bytes, their length unpacked or 0, their CRC-32, name. Then the bytes, each file at a multiple
// of 16.
constexpr char kPackageMagic[] = {'P', 'A', 'K', '4'};
constexpr char kDamaged[] = "is damaged; install the game again";
constexpr size_t kAlign = 16;
constexpr uint32_t kLargestPacked = 1 << 24;  // unpacked

struct PackageHeader {
  char magic[4];
  uint32_t checksum, listEnd, count;
};
struct EntryHeader {
  uint32_t nameSize, place, size, unpackedSize, checksum;
};

// Begins at byte 8, after the magic and the checksum itself, which can't cover its own value.
// `end` must not be less than that; Open tests listEnd before it calls.
uint32_t ChecksumOfList(std::string_view package, size_t end) {
  constexpr size_t kBegin = offsetof(PackageHeader, listEnd);
  return Checksum(package.substr(kBegin, end - kBegin));
}

void (*s_onSpoilt)(const std::string&) = [](const std::string&) {};

// Nothing when it isn't worth it: what lies there as it is can be used where it lies.
std::string Packed(std::string_view bytes) {
  // Open refuses an entry whose unpacked size is above this limit, so anything larger has to lie
  // there unpacked.
  if (bytes.size() > kLargestPacked) return {};
  std::string packed(ZSTD_compressBound(bytes.size()), '\0');
  const auto pack = [&](int level) {
    return ZSTD_compress(packed.data(), packed.size(), bytes.data(), bytes.size(), level);
  };
  constexpr int kThorough = 9;
  size_t size = pack(ZSTD_CLEVEL_DEFAULT);
  // The slower level is tried only when the quick one comes below three fifths. Of 1000 bytes, a
  // first result of 599 gets the second try and 600 doesn't; in the end 500 is kept and 501 is
  // not. An empty file is never packed, which matters because an unpacked size of 0 means "not
  // packed".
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
  // mmap refuses a length of 0, so an empty file takes the same way out as a failed mapping. The
  // mapping outlasts the descriptor, which can be closed at once.
  void* map =
      package->m_size ? ::mmap(nullptr, package->m_size, PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
  ::close(file);
  // m_map is still null here, so the destructor won't unmap MAP_FAILED. After this, a throw unmaps
  // the file through the destructor.
  if (map == MAP_FAILED) throw fail("can't be read");
  package->m_map = map;

  std::string_view all(static_cast<const char*>(map), package->m_size);
  size_t at = 0;
  auto take = [&](void* to, size_t size) {
    // Subtracting can't wrap, since `at` never passes the end; `at + size` might.
    if (all.size() - at < size) throw fail("is cut short");
    std::memcpy(to, all.data() + at, size);
    at += size;
  };
  PackageHeader header{};
  take(&header, sizeof header);
  if (std::memcmp(header.magic, kPackageMagic, sizeof kPackageMagic) != 0) throw fail("is no package");
  // Must come before the checksum, which reads up to listEnd.
  if (header.listEnd < sizeof header || header.listEnd > all.size()) throw fail("is cut short");
  if (header.checksum != ChecksumOfList(all, header.listEnd)) throw fail(kDamaged);
  for (uint32_t i = 0; i < header.count; ++i) {
    EntryHeader entry{};
    take(&entry, sizeof entry);
    // Widened before adding: in 32 bits, place 0xFFFFFFF0 and size 0x20 would wrap to 0x10 and
    // pass.
    if (all.size() - at < entry.nameSize || all.size() < size_t(entry.place) + entry.size)
      throw fail("is cut short");
    // Bounds what BytesOf allocates for one entry.
    if (entry.unpackedSize > kLargestPacked) throw fail(kDamaged);
    package->m_entries.push_back({all.substr(at, entry.nameSize), all.substr(entry.place, entry.size),
                                  entry.unpackedSize, entry.checksum});
    at += entry.nameSize;
  }
  package->m_checks = std::vector<std::atomic<Check>>(package->m_entries.size());
  return package;
}

Package::~Package() {
  if (m_map) ::munmap(m_map, m_size);
}

// The binary search relies on the order in which the writer lists the names.
const Package::Entry* Package::EntryOf(std::string_view name) const {
  const auto at = std::ranges::lower_bound(m_entries, name, {}, &Entry::name);
  return at == m_entries.end() || at->name != name ? nullptr : &*at;
}

std::optional<std::string_view> Package::Find(std::string_view name) const {
  const Entry* entry = EntryOf(name);
  if (!entry || !IsWhole(*entry)) return std::nullopt;
  return BytesOf(*entry);
}

// Doesn't check anything itself: a file not yet read counts as there, and a later Find may still
// come back empty.
bool Package::Has(std::string_view name) const {
  const Entry* entry = EntryOf(name);
  return entry && m_checks[size_t(entry - m_entries.data())] != Check::Spoilt;
}

// Two threads may find it out at once.
bool Package::IsWhole(const Entry& entry) const {
  // m_checks runs parallel to m_entries, so the distance from the first entry is the index for
  // both. Neither may change its size after Open.
  std::atomic<Check>& check = m_checks[size_t(&entry - m_entries.data())];
  if (check == Check::Open) {
    // Taken over the bytes as they lie in the file, so a packed entry is checked before zstd sees
    // it.
    const bool isWhole = Checksum(entry.bytes) == entry.checksum;
    // Both threads would reach the same result, but only one gets Open back from the exchange.
    // That one reports, so a spoilt file is logged once.
    const Check before = check.exchange(isWhole ? Check::Whole : Check::Spoilt);
    if (!isWhole && before == Check::Open) {
      LogError(m_path + ": " + std::string(entry.name) + " " + kDamaged);
      // The path is copied because the package may be gone when this runs.
      RunOnMain([path = m_path] { s_onSpoilt(path); });
    }
  }
  return check == Check::Whole;
}

void Package::WhenSpoilt(void (*then)(const std::string& path)) { s_onSpoilt = then; }

std::string_view Package::BytesOf(const Entry& entry) const {
  if (!entry.unpackedSize) return entry.bytes;
  // The lock covers only finding or making the slot. A std::map doesn't move its elements when
  // others are added, so the reference holds after unlocking. Different files can then be unpacked
  // at the same time, while threads that want the same one wait at its once_flag.
  std::unique_lock lock(m_mutex);
  Unpacked& unpacked = m_unpacked[entry.name];
  lock.unlock();
  std::call_once(unpacked.once, [&] {
    std::string& bytes = unpacked.bytes;
    bytes.resize(entry.unpackedSize);
    const size_t size = ZSTD_decompress(bytes.data(), bytes.size(), entry.bytes.data(), entry.bytes.size());
    // A zstd error code is a huge size_t, so this one comparison catches errors as well as a wrong
    // length.
    if (size != bytes.size()) bytes.clear();  // can't be: they were checked
  });
  return unpacked.bytes;
}

std::vector<std::string_view> Package::Names() const {
  std::vector<std::string_view> names;
  for (const Entry& entry : m_entries) names.push_back(entry.name);
  return names;
}

void PackageWriter::Add(std::string name, std::string bytes) {
  const auto [at, isNew] = m_files.try_emplace(std::move(name), std::move(bytes));
  if (!isNew) throw std::runtime_error("packed twice: " + at->first);
}

// It isn't awaited that the disk has it: whoever loses the power builds it again.
void PackageWriter::Write(const std::string& path) const {
  // Rounds up to the next multiple: 16 stays 16, 17 becomes 32.
  auto aligned = [](size_t place) { return (place + kAlign - 1) / kAlign * kAlign; };
  struct File {
    std::string_view name, bytes;
    uint32_t unpackedSize = 0, checksum = 0;
  };
  std::vector<File> files;
  // After the loop this is the length of the whole list, which becomes listEnd. One file with a
  // name of 7 letters gives 16 + 20 + 7 = 43, and its bytes begin at 48.
  size_t place = sizeof(PackageHeader);
  for (const auto& [name, bytes] : m_files) {
    place += sizeof(EntryHeader) + name.size();
    files.push_back({name, bytes});
  }
  // Holds the packed bytes that the views in `files` point to until they are written. It has its
  // full size beforehand, so that parallel tasks touch only their own element and no string moves.
  std::vector<std::string> packed(files.size());
  InParallel(files.size(), [&](size_t i) {
    File& file = files[i];
    packed[i] = Packed(file.bytes);
    // The unpacked size must be taken before `bytes` is pointed at the packed ones.
    if (!packed[i].empty()) file.unpackedSize = uint32_t(file.bytes.size()), file.bytes = packed[i];
    file.checksum = Checksum(file.bytes);
  });
  std::string list;
  auto put = [&list](const void* from, size_t size) { list.append(static_cast<const char*>(from), size); };
  PackageHeader header{{}, 0, uint32_t(place), uint32_t(m_files.size())};
  std::memcpy(header.magic, kPackageMagic, sizeof kPackageMagic);
  put(&header, sizeof header);
  for (const File& file : files) {
    place = aligned(place);
    // Places are stored in 32 bits; this comes before the casts that would cut them off.
    if (place + file.bytes.size() > UINT32_MAX) throw std::runtime_error(path + ": too much for one package");
    EntryHeader entry{uint32_t(file.name.size()), uint32_t(place), uint32_t(file.bytes.size()),
                      file.unpackedSize, file.checksum};
    put(&entry, sizeof entry);
    list += file.name;
    place += file.bytes.size();
  }
  // Can only be taken once the list is complete. The field it goes into lies outside the range it
  // covers.
  const uint32_t checksum = ChecksumOfList(list, header.listEnd);
  std::memcpy(list.data() + offsetof(PackageHeader, checksum), &checksum, sizeof checksum);

  const std::string beside = path + ".new";  // a game that runs keeps the old one open
  std::ofstream out(beside, std::ios::binary);
  out << list;
  // Goes through the same rounding as the loop that made the list, so each file lands at the place
  // its entry names.
  place = list.size();
  for (const File& file : files) {
    constexpr char kGap[kAlign] = {};
    out.write(kGap, std::streamsize(aligned(place) - place));
    out << file.bytes;
    place = aligned(place) + file.bytes.size();
  }
  out.close();
  // Tested after closing, as the last buffered bytes may fail only then. The old package is
  // untouched up to the rename.
  if (!out) {
    Files::Delete(beside);  // a full disk has no room for half a file
    throw std::runtime_error(path + " can't be written");
  }
  std::filesystem::rename(beside, path);
}

}  // namespace engine
