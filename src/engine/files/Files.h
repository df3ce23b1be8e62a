#pragma once
// Whole files, and the folder in which the player's state is kept.
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Files {
 public:
  // Kept between runs. $XDG_DATA_HOME/match3 unless a start option or a test chose another.
  static const std::string& PersistentFolder();
  static void SetPersistentFolder(std::string folder);  // made when missing
  static void UseFolderOfThisRun();  // a new one, gone when the process ends: for runs that nobody plays
  // For this run of the program alone; false while another one has it. Asked at the very start: two runs
  // would write over each other's progress.
  static bool TakePersistentFolder();

  // Nothing when there is no such file. One that is there and can't be read throws std::system_error: whoever
  // took it for missing would write over it.
  static std::optional<std::string> Read(const std::string& path);
  // Written beside, synced, and renamed over the old one: after a crash there is the old file or the new one,
  // whole. The old one stays under the name `previous`, if one is given. Throws std::system_error.
  static void Write(const std::string& path, std::string_view bytes, const std::string& previous = {});
  static bool Sync(const std::string& path);  // what was written to it outlives an empty battery
  static bool Exists(const std::string& path);
  static bool Delete(const std::string& path);
};

}  // namespace engine
