/*
 * Encode writes a count and then pairs of level and colours; Load reads them back in that order,
 * so the two must change together.
 */
#include "config/tables/LevelTables.h"

#include "engine/base/JsonFields.h"

namespace config {

void LevelColorTable::Load(std::string_view bytes) {
  Replace(*this, [bytes](LevelColorTable& next) {
    BinaryHelper in(bytes);
    for (size_t i = 0, count = in.ReadCount(); i < count; ++i) {
      int level = in.ReadInt();
      // When a level comes twice, the later pair wins.
      next.m_counts[level] = in.ReadInt();
    }
  });
}

std::string LevelColorTable::Encode(const engine::Json& source) {
  // Being sorted, the map gives pairs in rising order of level.
  std::map<int, int> counts;
  FromJson(source, counts);
  BinaryHelper out;
  out.WriteCount(counts.size());
  for (auto [level, count] : counts) {
    out.Write(level);
    out.Write(count);
  }
  return out.GetBytes();
}

int LevelColorTable::GetColorCount(int levelId) const {
  auto at = m_counts.find(levelId);
  return at == m_counts.end() ? 0 : at->second;
}

}  // namespace config
