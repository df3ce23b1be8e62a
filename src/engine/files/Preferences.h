#pragma once
// Small values kept between runs, by key. In memory at once; on disk when Save is called. A file that is
// damaged, can't be read or is missing gives way to the one saved before it, and is never written over.
#include <cstdint>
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

  // All values as one text, which is what the file holds. The game database keeps such a text with all else
  // of the player, as of the same moment: see storage/StorageManager.h.
  static std::string ToBytes();
  static void TakeUnlessOlder(std::string_view bytes);  // at start, in place of what the file held
  static uint64_t Version();                            // grows with every change
  static bool AreLost();  // there were some, but neither the file nor an older one could be read

  // The game doesn't call this for the player's values, which would get ahead of all else: StorageManager
  // does. Writes the file, unless it has this or a younger text already. False, with a line in the log, when
  // the disk refuses; the next call tries again. May be called away from the main thread, which it doesn't
  // hold up.
  static bool Save(std::string_view bytes = ToBytes());
  static void Reload();  // from disk, forgetting what was not saved: as a new start of the program would
};

}  // namespace engine
