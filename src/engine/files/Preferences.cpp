#include "engine/files/Preferences.h"

#include <zlib.h>

#include <cstring>
#include <exception>
#include <map>
#include <mutex>
#include <optional>
#include <variant>

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// The file: "PRF1", then for each entry its kind, the lengths of key and value, key, value; last a CRC-32 of
// all before it. Numbers are little-endian.
constexpr char kMagic[] = {'P', 'R', 'F', '1'};

using Value = std::variant<int, float, std::string>;

std::mutex s_mutex;
std::optional<std::map<std::string, Value, std::less<>>> s_values;
bool s_changed = false;
std::string s_atStart;  // the file as it was read, until the first save has put it aside

std::string Path() { return Files::PersistentFolder() + "/preferences"; }
std::string PreviousPath() { return Path() + ".previous"; }

uint32_t Checksum(std::string_view bytes) {
  return uint32_t(::crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), uInt(bytes.size())));
}

void Put(std::string& out, uint32_t number) { out.append(reinterpret_cast<const char*>(&number), 4); }

bool Take(std::string_view& in, uint32_t& number) {
  if (in.size() < 4) return false;
  std::memcpy(&number, in.data(), 4);
  in.remove_prefix(4);
  return true;
}

std::string Encode() {
  std::string out(kMagic, sizeof kMagic);
  for (const auto& [key, value] : *s_values) {
    std::string bytes;
    if (auto* text = std::get_if<std::string>(&value)) {
      bytes = *text;
    } else if (auto* number = std::get_if<int>(&value)) {
      bytes.assign(reinterpret_cast<const char*>(number), 4);
    } else {
      bytes.assign(reinterpret_cast<const char*>(&std::get<float>(value)), 4);
    }
    out += char(value.index());
    Put(out, uint32_t(key.size()));
    Put(out, uint32_t(bytes.size()));
    out += key;
    out += bytes;
  }
  Put(out, Checksum(out));
  return out;
}

bool Decode(std::string_view in) {
  if (in.size() < sizeof kMagic + 4 || std::memcmp(in.data(), kMagic, sizeof kMagic) != 0) return false;
  std::string_view tail = in.substr(in.size() - 4);
  in.remove_suffix(4);
  uint32_t checksum = 0;
  Take(tail, checksum);
  if (checksum != Checksum(in)) return false;
  in.remove_prefix(sizeof kMagic);
  while (!in.empty()) {
    char kind = in.front();
    in.remove_prefix(1);
    uint32_t keySize = 0, valueSize = 0;
    if (!Take(in, keySize) || !Take(in, valueSize) || in.size() < size_t(keySize) + valueSize) return false;
    std::string key(in.substr(0, keySize));
    std::string_view bytes = in.substr(keySize, valueSize);
    in.remove_prefix(size_t(keySize) + valueSize);
    Value value = std::string(bytes);
    if (kind != 2) {
      if (kind > 2 || valueSize != 4) return false;
      int number;
      std::memcpy(&number, bytes.data(), 4);
      value = number;
      if (kind == 1) {
        float real;
        std::memcpy(&real, bytes.data(), 4);
        value = real;
      }
    }
    s_values->insert_or_assign(std::move(key), std::move(value));
  }
  return true;
}

// Called with the lock held.
auto& Values() {
  if (!s_values) {
    s_values.emplace();
    s_changed = false;
    std::string path = Path();
    auto bytes = Files::Read(path);
    if (bytes && !Decode(*bytes)) {
      LogError("the preferences are damaged; they are set aside as " + path + ".damaged");
      Guarded("setting them aside", [&] { Files::Write(path + ".damaged", *bytes); });
      if (auto previous = Files::Read(PreviousPath())) s_changed = Decode(*previous);
      bytes.reset();
    }
    s_atStart = bytes.value_or("");
  }
  return *s_values;
}

template <class T>
T Get(std::string_view key, T fallback) {
  std::lock_guard lock(s_mutex);
  auto& values = Values();
  auto at = values.find(key);
  const T* value = at == values.end() ? nullptr : std::get_if<T>(&at->second);
  return value ? *value : fallback;
}

void Set(std::string_view key, Value value) {
  std::lock_guard lock(s_mutex);
  auto& values = Values();
  auto at = values.find(key);
  if (at == values.end()) {
    values.emplace(std::string(key), std::move(value));
  } else if (at->second == value) {
    return;
  } else {
    at->second = std::move(value);
  }
  s_changed = true;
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
  return Values().contains(key);
}

void Preferences::DeleteKey(std::string_view key) {
  std::lock_guard lock(s_mutex);
  auto& values = Values();
  if (auto at = values.find(key); at != values.end()) {
    values.erase(at);
    s_changed = true;
  }
}

void Preferences::DeleteAll() {
  std::lock_guard lock(s_mutex);
  Values().clear();
  s_changed = true;
}

bool Preferences::Save() {
  // One save at a time; meanwhile the values can be read and changed.
  static std::mutex saving;
  std::lock_guard oneSave(saving);
  std::string bytes, previous;
  {
    std::lock_guard lock(s_mutex);
    if (!s_values || !s_changed) return true;
    bytes = Encode();
    previous.swap(s_atStart);
    s_changed = false;
  }
  try {
    if (!previous.empty()) Files::Write(PreviousPath(), previous);
    Files::Write(Path(), bytes);
  } catch (const std::exception& e) {
    LogError(std::string("the preferences can't be saved: ") + e.what());
    std::lock_guard lock(s_mutex);
    s_changed = true;
    return false;
  }
  return true;
}

void Preferences::Reload() {
  std::lock_guard lock(s_mutex);
  s_values.reset();
}

}  // namespace engine
