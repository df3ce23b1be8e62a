#pragma once
// For tools/pack: makes the files that the game reads out of the texts in content/.
//
//   for each file below content/tables, content/levels, content/texts and content/settings:
//     config::PackedFile packed = config::EncodeContent("levels/000012.txt", text);
//     writer.Add(packed.name, packed.bytes);
//
//   tables/<Name>.json    rows of a table                    "tables/<Name>"
//   levels/<Name>.json    a table that travels with levels   "levels/<Name>"
//   levels/<number>.txt   the drawing of a level             "levels/<number>"
//   texts/<language>.json {"10083": "Keep playing"}          "tables/DictionaryTable_<language>"
//   settings/<Name>.json  build settings, as they are        "settings/<Name>"
//
// Tables and texts that many features add to may lie in pieces: texts/en.json and every file in texts/en/ are
// one: JoinedContent.
//
// A mistake throws engine::JsonError with the file and the line.
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "engine/base/Json.h"

namespace config {

struct PackedFile {
  std::string name, bytes;
};
// The path is the one below content/.
PackedFile EncodeContent(std::string_view path, std::string_view source);
// The rows or members of a file and its pieces. One that is there already is a mistake of the piece.
class JoinedContent {
 public:
  explicit JoinedContent(std::string_view source);
  void Add(std::string_view piece);
  std::string Source() const;

 private:
  bool m_isList;
  engine::Json::Array m_rows;
  engine::Json::Object m_members;
  std::unordered_set<std::string> m_names;
};

std::string EncodeTable(std::string_view tableName, const engine::Json& source);
// `usualScores`: of a win, for squares and for same colours; they are measured, not drawn.
std::string EncodeLevel(std::string_view source, std::string_view file,
                        const std::vector<int>& usualScores = {});

}  // namespace config
