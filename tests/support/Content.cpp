#include "support/Content.h"

#include <filesystem>
#include <set>
#include <stdexcept>

#include "config/ContentSource.h"
#include "engine/files/Files.h"
#include "support/Pictures.h"

namespace tests {

std::string ReadContent(const std::string& path) {
  const auto file = SourceFolder() / "content" / path;
  auto source = engine::Files::Read(file.string());
  if (!source) throw std::runtime_error("there is no content/" + path);
  const auto folder = file.parent_path() / file.stem();
  if (!std::filesystem::is_directory(folder)) return *source;
  std::set<std::filesystem::path> pieces;
  for (const auto& piece : std::filesystem::directory_iterator(folder)) pieces.insert(piece.path());
  for (const auto& piece : pieces) *source = config::JoinContent(*source, *engine::Files::Read(piece.string()));
  return *source;
}

}  // namespace tests
