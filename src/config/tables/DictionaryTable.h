#pragma once
// The texts of one language, by id, and the list of languages.
#include "config/Table.h"

namespace config {

struct DictionaryData {
  int ID = 0;
  std::string Str;
};

// In content: {"10083": "Keep playing"}.
class DictionaryTable {
 public:
  void Load(std::string_view bytes);
  static std::string Encode(const engine::Json& source);
  bool IsEmpty() const { return m_list.IsEmpty(); }
  const DictionaryData* Lookup(int id) const { return m_list.Lookup(id); }
  const std::vector<DictionaryData>& Rows() const { return m_list.Rows(); }
  // Opponents' names are the texts from 50000 on; this is how many there are.
  int LanNameCount() const { return m_lanNameCount; }

 private:
  Table<DictionaryData> m_list;
  int m_lanNameCount = 0;
};

// {"en": "DictionaryTable_en"}: each language with the file of its texts. tools/pack lists those that content/texts has.
class DictionaryMapTable {
 public:
  void Load(std::string_view bytes);
  static std::string Encode(const engine::Json& source);
  bool IsEmpty() const { return m_list.empty(); }
  const std::string* LookUp(std::string_view shortName) const;  // null when the language isn't there

 private:
  std::unordered_map<std::string, std::string> m_list;
};

namespace GameTable {
inline constexpr int ROBOT_NAME_BEGIN_ID = 50000;
inline DictionaryMapTable DictionaryMapTableAsset;
inline DictionaryTable DictionaryTableAsset;          // the player's language; empty when it is English
inline DictionaryTable DictionaryTableAsset_Default;  // English
}  // namespace GameTable
}  // namespace config
