// What the game knows of all levels together follows from their drawings.
#include "config/ContentSource.h"
#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "pack/Roads.h"

namespace pack {

void PackLevelTables(Packing& packing) {
  const auto fileOf = [](int level) { return engine::Format("levels/{:06}.txt", level); };
  std::string colors;
  int count = 0;
  while (packing.Has(fileOf(count + 1))) {
    const std::string file = fileOf(++count);
    packing.mistakes.Catch(packing.Shown(file), [&] {
      const config::LevelScriptableData level = config::ParseLevel(packing.Read(file), file);
      colors += engine::Format("{}\"{}\": {}", count > 1 ? ", " : "", count, level.colorLimit);
    });
  }
  const auto add = [&](const std::string& table, const std::string& source) {
    const std::string file = "levels/" + table + ".json";
    config::PackedFile packed = config::EncodeContent(file, source);
    packing.Add(packed.name, std::move(packed.bytes), file);
  };
  add("LevelColorTable_enDefaultLevel", "{" + colors + "}");
  add("LevelConfigTable", engine::Format("{{\"MaxDesignLevel\": {0}, \"MaxOpenLevel\": {0}}}", count));
}

}  // namespace pack
