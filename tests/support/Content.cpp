/*
 * Reads a source under content/ and joins the separate files that belong to it, text pieces in
 * ReadContent and motion clips in ReadClipRules, into one text for the tests.
 */
#include "support/Content.h"

#include <filesystem>
#include <set>
#include <stdexcept>

#include "config/ContentSource.h"
#include "engine/files/Files.h"
#include "pack/Roads.h"
#include "support/Pictures.h"

namespace tests {

// For a/b.json the pieces are sought in the folder a/b; without that folder the file comes back as
// it is.
std::string ReadContent(const std::string& path) {
  const auto file = SourceFolder() / "content" / path;
  auto source = engine::Files::Read(file.string());
  if (!source) throw std::runtime_error("there is no content/" + path);
  const auto folder = file.parent_path() / file.stem();
  if (!std::filesystem::is_directory(folder)) return *source;
  // Directory iteration has no fixed order, so the set sorts the paths and the pieces join alike
  // on each run.
  std::set<std::filesystem::path> pieces;
  for (const auto& piece : std::filesystem::directory_iterator(folder)) pieces.insert(piece.path());
  config::JoinedContent joined(*source);
  for (const auto& piece : pieces) joined.Add(*engine::Files::Read(piece.string()));
  return joined.Source();
}

std::string ReadClipRules() {
  const auto content = SourceFolder() / "content";
  engine::Json rules = engine::Json::Parse(*engine::Files::Read((content / "clips.json").string()));
  for (const auto& feature : std::filesystem::directory_iterator(content / "motion")) {
    const engine::Json motion = engine::Json::Parse(*engine::Files::Read(feature.path().string()));
    rules = pack::JoinMotion(std::move(rules), motion["clips"]);
  }
  return rules.Dump();
}

}  // namespace tests
