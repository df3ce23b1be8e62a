#pragma once
// Small values kept between runs, by key. In memory at once; on disk when Save is called. Should the file be
// damaged, the one of the run before takes its place.
#include <string>
#include <string_view>

namespace engine {

class Preferences {
 public:
  static int GetInt(std::string_view key, int fallback = 0);
  static float GetFloat(std::string_view key, float fallback = 0);
  static std::string GetString(std::string_view key, std::string_view fallback = {});
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string_view value);
  static bool HasKey(std::string_view key);
  static void DeleteKey(std::string_view key);
  static void DeleteAll();

  // Writes what changed since the last time. False, with a line in the log, when the disk refuses; the
  // changes stay in memory and the next call tries again. May be called away from the main thread, which it
  // doesn't hold up.
  static bool Save();
  static void Reload();  // from disk, forgetting what was not saved: as a new start of the program would
};

}  // namespace engine
