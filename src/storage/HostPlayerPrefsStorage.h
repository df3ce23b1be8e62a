#pragma once
// Module values in the preferences, each under "<module>_<key>". The keys of a module are listed under
// "<module>___ModuleKeys___", so that all of them can be cleared.
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

namespace storage {

class HostPlayerPrefsStorage {
 public:
  // --- the game doesn't call these yet ---
  void Set(std::string_view moduleKey, std::string_view key, int value);
  void Set(std::string_view moduleKey, std::string_view key, float value);
  void Set(std::string_view moduleKey, std::string_view key, bool value);
  void Set(std::string_view moduleKey, std::string_view key, const std::string& value);
  void Set(std::string_view moduleKey, std::string_view key, const engine::Json& value);  // anything else
  int Get(std::string_view moduleKey, std::string_view key, int fallback);
  float Get(std::string_view moduleKey, std::string_view key, float fallback);
  bool Get(std::string_view moduleKey, std::string_view key, bool fallback);
  std::string Get(std::string_view moduleKey, std::string_view key, const std::string& fallback);
  engine::Json Get(std::string_view moduleKey, std::string_view key);  // null when there is none
  void Delete(std::string_view moduleKey, std::string_view key);
  void ClearAll(std::string_view moduleKey);

 private:
  std::string Listed(std::string_view moduleKey, std::string_view key);
};

}  // namespace storage
