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
  // For this run of the program alone; false while another one has it. Asked at the very start: two runs
  // would write over each other's progress.
  static bool TakePersistentFolder();

  static std::optional<std::string> Read(const std::string& path);  // nothing when it can't be read
  // Written beside, synced, and renamed over the old one: after a crash there is the old file or the new one,
  // whole. Throws std::system_error.
  static void Write(const std::string& path, std::string_view bytes);
  static bool Exists(const std::string& path);
  static bool Delete(const std::string& path);
};

}  // namespace engine
