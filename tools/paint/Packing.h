#pragma once
// One run over the content folder: what was read, what was found wrong, and the files of the package.
#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Json.h"
#include "engine/content/Package.h"
#include "paint/Mistakes.h"

namespace pack {

// As the game asks for it: "pictures/Board1", and its bytes.
using NamedFile = std::pair<std::string, std::string>;

class Packing {
 public:
  // `modules` is npm's folder, from which icons and letters come.
  Packing(std::filesystem::path content, std::filesystem::path modules, std::filesystem::path cache);

  Mistakes mistakes;
  void (*progress)(const std::string& line) = [](const std::string&) {};  // told what takes long
  const std::filesystem::path& Modules() const { return m_modules; }

  // --- reading; paths are below the content folder, and so are the names in messages ---
  bool Has(const std::string& path) const { return std::filesystem::exists(m_content / path); }
  std::vector<std::string> FilesIn(const std::string& folder) const;  // of all depths, sorted
  std::string Read(const std::string& path);                          // throws std::runtime_error
  std::optional<engine::Json> ReadJson(const std::string& path);      // nothing when it is no JSON: a mistake
  void CheckAllRead();                                                // a file that no road took is a mistake
  std::string Shown(const std::string& path) const;                   // "content/sprites.json"

  // --- writing ---
  void Add(const std::string& name, std::string bytes, const std::string& path);  // twice the same: a mistake
  void AddAll(std::vector<NamedFile> files, const std::string& path);
  void Announce(const std::string& name);     // will be added, unless mistakes prevent it
  bool Knows(const std::string& name) const;  // added or announced, itself or a pattern that fits it

  // Files that took long to make are kept beside the package, under a description of all that went into them.
  std::optional<std::vector<NamedFile>> FindMade(const std::string& description);
  void KeepMade(const std::string& description, const std::vector<NamedFile>& files);

  void Write(const std::string& output);  // and forgets what was kept and nobody has asked for since yesterday
  size_t Count() const { return m_names.size(); }

 private:
  std::filesystem::path MadePath(const std::string& description) const;

  std::filesystem::path m_content, m_modules, m_cache;
  engine::PackageWriter m_writer;
  std::set<std::string> m_read;     // files of the content
  std::set<std::string> m_names;
  std::vector<std::string> m_patterns;
};

}  // namespace pack
