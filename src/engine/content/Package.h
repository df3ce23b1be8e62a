#pragma once
// A package: many named files in one, mapped into memory and found by name. Written by tools/pack. Those that shrink
// much, levels above all, lie there packed and are unpacked when they are first asked for. That is also when each is
// checked: a start reads nothing that it doesn't need. Any thread may ask.
#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Package {
 public:
  // Throws std::runtime_error when the file is missing or is no whole package.
  static std::unique_ptr<Package> Open(const std::string& path);
  // A file in a package has suffered, and isn't found: `then` hears of the package, on the main thread.
  static void WhenSpoilt(void (*then)(const std::string& path));
  ~Package();
  Package(const Package&) = delete;
  Package& operator=(const Package&) = delete;

  std::optional<std::string_view> Find(std::string_view name) const;  // valid while the package is
  bool Has(std::string_view name) const;        // false, too, when it is known to have suffered
  std::vector<std::string_view> Names() const;  // sorted
  const std::string& Path() const { return m_path; }

 private:
  struct Entry {
    std::string_view name, bytes;
    uint32_t unpackedSize;  // 0: they lie there as they are
    uint32_t checksum;
  };
  enum class Check : char { Open, Whole, Spoilt };
  struct Unpacked {
    std::once_flag once;
    std::string bytes;
  };
  const Entry* EntryOf(std::string_view name) const;
  bool IsWhole(const Entry& entry) const;
  std::string_view BytesOf(const Entry& entry) const;
  Package() = default;
  std::string m_path;
  void* m_map = nullptr;
  size_t m_size = 0;
  std::vector<Entry> m_entries;  // sorted by name
  mutable std::vector<std::atomic<Check>> m_checks;
  mutable std::mutex m_mutex;
  mutable std::map<std::string_view, Unpacked> m_unpacked;
};

// Packages that come and go while the game runs; Content finds their files. A later one hides the files of the
// earlier ones that have the same names.
void MountPackage(std::unique_ptr<Package> package);
// Its files are no longer found. What was loaded of it stays whole: the memory goes with FreeUnmounted, once nobody
// holds any of that.
void UnmountPackage(const std::string& path);
void FreeUnmounted();  // between two places, when no bytes are being read
// The one that a file is found in; null when it lies in none. Whoever holds it may read there on the pool.
std::shared_ptr<const Package> PackageOf(std::string_view file);

// Collects files and writes them as a package; the same files give the same bytes.
class PackageWriter {
 public:
  void Add(std::string name, std::string bytes);  // throws std::runtime_error on a name that is there already
  void Write(const std::string& path) const;

 private:
  std::map<std::string, std::string> m_files;
};

}  // namespace engine
