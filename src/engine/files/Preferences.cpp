/*
 * Holds small typed values by key in memory and turns them into one checksummed text for the disk,
 * and back. The first access loads them: from the saved file, else from the one before it, else as
 * an empty set. Changes raise a version, and that number decides which of two texts is younger,
 * both when one is offered at start and when one is to be saved. A save writes a text encoded
 * beforehand, without holding the lock on the values, so nobody who reads or sets one waits for
 * the disk.
 */
#include "engine/files/Preferences.h"

#include <cstdio>
#include <cstring>
#include <exception>
#include <map>
#include <mutex>
#include <optional>
#include <system_error>
#include <variant>

#include "engine/base/Checksum.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// The file: "PRF1", the version, then for each entry its kind, the lengths of key and value, key, value; last
// a CRC-32 of all before it. Numbers are little-endian.
constexpr char kPreferencesMagic[] = {'P', 'R', 'F', '1'};

using Value = std::variant<int, float, std::string>;
struct Contents {
  uint64_t version = 0;  // counts the changes ever made
  std::map<std::string, Value, std::less<>> values;
};

// Guards all the variables below. It isn't recursive, so code that holds it must not call a public
// method of Preferences.
std::mutex s_mutex;
std::optional<Contents> s_now;
uint64_t s_saved = 0;       // the version that the file has
uint64_t s_atStart = 0;     // the version that it had
bool s_isInTheWay = false;  // a file that can't be read can't be moved away either
bool s_areLost = false;     // there was a file, and nothing of it could be read

std::string Path() { return Files::PersistentFolder() + "/preferences"; }
std::string PreviousPath() { return Path() + ".previous"; }

void Put(std::string& out, uint32_t number) { out.append(reinterpret_cast<const char*>(&number), 4); }

bool TakeNumber(std::string_view& in, uint32_t& number) {
  if (in.size() < 4) return false;
  std::memcpy(&number, in.data(), 4);
  in.remove_prefix(4);
  return true;
}

std::string Encode(const Contents& contents) {
  std::string out(kPreferencesMagic, sizeof kPreferencesMagic);
  out.append(reinterpret_cast<const char*>(&contents.version), 8);
  for (const auto& [key, value] : contents.values) {
    std::string bytes;
    if (auto* text = std::get_if<std::string>(&value)) {
      bytes = *text;
    } else if (auto* number = std::get_if<int>(&value)) {
      bytes.assign(reinterpret_cast<const char*>(number), 4);
    } else {
      bytes.assign(reinterpret_cast<const char*>(&std::get<float>(value)), 4);
    }
    // The index is the place in Value: 0 int, 1 float, 2 string. Decode goes by these numbers, so
    // reordering the variant would misread files already saved. An int under a key of five letters
    // takes 1 + 4 + 4 + 5 + 4 = 18 bytes.
    out += char(value.index());
    Put(out, uint32_t(key.size()));
    Put(out, uint32_t(bytes.size()));
    out += key;
    out += bytes;
  }
  Put(out, Checksum(out));
  return out;
}

// Copies 8 bytes from behind the magic without looking at the length, so the text must have at
// least 12.
uint64_t VersionOf(std::string_view in) {
  uint64_t version = 0;
  std::memcpy(&version, in.data() + sizeof kPreferencesMagic, 8);
  return version;
}

std::optional<Contents> Decode(std::string_view in) {
  constexpr size_t kHead = sizeof kPreferencesMagic + 8;
  if (in.size() < kHead + 4 || std::memcmp(in.data(), kPreferencesMagic, sizeof kPreferencesMagic) != 0)
    return std::nullopt;
  std::string_view tail = in.substr(in.size() - 4);
  Contents contents{.version = VersionOf(in)};
  in.remove_suffix(4);
  uint32_t checksum = 0;
  TakeNumber(tail, checksum);
  if (checksum != Checksum(in)) return std::nullopt;
  in.remove_prefix(kHead);
  while (!in.empty()) {
    char kind = in.front();
    in.remove_prefix(1);
    uint32_t keySize = 0, valueSize = 0;
    // The lengths are added as size_t: where that has 64 bits, two huge ones can't wrap to a small
    // sum and pass.
    if (!TakeNumber(in, keySize) || !TakeNumber(in, valueSize) || in.size() < size_t(keySize) + valueSize) {
      return std::nullopt;
    }
    std::string key(in.substr(0, keySize));
    std::string_view bytes = in.substr(keySize, valueSize);
    in.remove_prefix(size_t(keySize) + valueSize);
    Value value = std::string(bytes);
    if (kind != 2) {
      if (kind > 2 || valueSize != 4) return std::nullopt;
      int number;
      std::memcpy(&number, bytes.data(), 4);
      value = number;
      if (kind == 1) {
        float real;
        std::memcpy(&real, bytes.data(), 4);
        value = real;
      }
    }
    contents.values.insert_or_assign(std::move(key), std::move(value));
  }
  return contents;
}

// Frees the name for the next save. Left there, the bad file would become the previous one at that
// save and push out the good copy.
void SetAside(const std::string& path, const char* reason) {
  LogError("the preferences " + path + " " + reason + "; they are set aside as " + path + ".damaged");
  if (std::rename(path.c_str(), (path + ".damaged").c_str()) == 0) return;
  LogError("they can't be moved: nothing is saved over them");
  s_isInTheWay = true;
}

std::optional<Contents> ReadFile(const std::string& path) {
  try {
    auto bytes = Files::Read(path);
    if (!bytes) return std::nullopt;
    if (auto contents = Decode(*bytes)) return contents;
    SetAside(path, "are damaged");
  } catch (const std::system_error& e) {
    SetAside(path, e.what());
  }
  return std::nullopt;
}

// Called with the lock held.
Contents& Now() {
  if (!s_now) {
    s_isInTheWay = false;
    s_now = ReadFile(Path());
    // Stays 0 when only the previous file could be read, so that Save writes even an unchanged
    // text: version 7 from there is above 0.
    s_saved = s_now ? s_now->version : 0;
    const bool wasThere = Files::Exists(Path() + ".damaged") || s_isInTheWay;
    if (!s_now) s_now = ReadFile(PreviousPath());
    s_areLost = !s_now && wasThere;
    if (!s_now) s_now.emplace();
    s_atStart = s_now->version;
  }
  return *s_now;
}

template <class T>
T Get(std::string_view key, T fallback) {
  std::lock_guard lock(s_mutex);
  const auto& values = Now().values;
  auto at = values.find(key);
  // A value of another type counts as absent: GetFloat on a key set by SetInt gives the fallback.
  const T* value = at == values.end() ? nullptr : std::get_if<T>(&at->second);
  return value ? *value : fallback;
}

void Set(std::string_view key, Value value) {
  std::lock_guard lock(s_mutex);
  auto& [version, values] = Now();
  auto at = values.find(key);
  if (at == values.end()) {
    values.emplace(std::string(key), std::move(value));
  } else if (at->second == value) {
    // An equal value of the same type raises no version and so causes no write.
    return;
  } else {
    at->second = std::move(value);
  }
  ++version;
}

}  // namespace

int Preferences::GetInt(std::string_view key, int fallback) { return Get(key, fallback); }
float Preferences::GetFloat(std::string_view key, float fallback) { return Get(key, fallback); }
std::string Preferences::GetString(std::string_view key, std::string_view fallback) {
  return Get(key, std::string(fallback));
}
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

bool Preferences::HasKey(std::string_view key) {
  std::lock_guard lock(s_mutex);
  return Now().values.contains(key);
}

void Preferences::DeleteKey(std::string_view key) {
  std::lock_guard lock(s_mutex);
  auto& [version, values] = Now();
  if (auto at = values.find(key); at != values.end()) {
    values.erase(at);
    ++version;
  }
}

void Preferences::DeleteAll() {
  std::lock_guard lock(s_mutex);
  Now().values.clear();
  // The count goes on from where it was; from 0 again, the emptied set would pass for older than
  // the saved one.
  ++s_now->version;
}

std::string Preferences::ToBytes() {
  std::lock_guard lock(s_mutex);
  return Encode(Now());
}

void Preferences::TakeUnlessOlder(std::string_view bytes) {
  std::lock_guard lock(s_mutex);
  auto contents = Decode(bytes);
  Now();
  // Measured against the version at start, not the present one, so changes made since then are
  // dropped. With 7 at start, a text of 7 or 9 is taken and one of 6 ignored. s_saved stays as it
  // is, so that Save still writes the younger text.
  if (!contents || contents->version < s_atStart) return;
  s_now = std::move(contents);
  s_areLost = false;
}

bool Preferences::AreLost() {
  std::lock_guard lock(s_mutex);
  Now();
  return s_areLost;
}

uint64_t Preferences::Version() {
  std::lock_guard lock(s_mutex);
  return Now().version;
}

bool Preferences::Save(std::string_view bytes) {
  // One save at a time; meanwhile the values can be read and changed.
  static std::mutex saving;
  std::lock_guard oneSave(saving);
  const uint64_t version = VersionOf(bytes);
  {
    std::lock_guard lock(s_mutex);
    // Texts may arrive out of order; an older one finds its version covered and leaves the file
    // alone.
    if (version <= s_saved) return true;
    if (s_isInTheWay) return false;
  }
  try {
    Files::Write(Path(), bytes, PreviousPath());
  } catch (const std::exception& e) {
    LogError(std::string("the preferences can't be saved: ") + e.what());
    return false;
  }
  std::lock_guard lock(s_mutex);
  // Set only after the write: a failed one leaves the old number, and the same text can be tried
  // again.
  s_saved = version;
  return true;
}

void Preferences::Reload() {
  std::lock_guard lock(s_mutex);
  // The next access loads everything anew, the saved version and the flags included.
  s_now.reset();
}

}  // namespace engine
