// What the game knows of all levels together follows from their drawings.
#include "config/ContentSource.h"
#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "pack/Lessons.h"
#include "pack/Roads.h"

namespace pack {

void PackLevelTables(Packing& packing) {
  const auto fileOf = [](int level) { return engine::Format("levels/{:06}.txt", level); };
  const std::string guidesFile = "levels/NewbieGuideTable.json";
  engine::Json guides = engine::Json::Array();
  if (packing.Has(guidesFile)) guides = packing.ReadJson(guidesFile).value_or(guides);
  bool hasTables = false;
  std::string colors;
  int count = 0;
  while (packing.Has(fileOf(count + 1))) {
    const std::string file = fileOf(++count);
    packing.mistakes.Catch(packing.Shown(file), [&] {
      const config::LevelScriptableData level = config::ParseLevel(packing.Read(file), file);
      colors += engine::Format("{}\"{}\": {}", count > 1 ? ", " : "", count, level.colorLimit);
      if (level.Lesson == 0) return;
      if (!std::exchange(hasTables, true)) {
        for (const char* table : {"tables/BlockTable.json", "tables/ObstacleInfoTable.json"})
          LoadTable(table, packing);
      }
      for (engine::Json& step : StepsOfLesson(count, level)) guides.Append(std::move(step));
    });
  }
  const auto add = [&](const std::string& file, const std::string& source) {
    packing.mistakes.Catch(packing.Shown(file), [&] {
      config::PackedFile packed = config::EncodeContent(file, source);
      packing.Add(packed.name, std::move(packed.bytes), file);
    });
  };
  add("levels/LevelColorTable_enDefaultLevel.json", "{" + colors + "}");
  add("levels/LevelConfigTable.json",
      engine::Format("{{\"MaxDesignLevel\": {0}, \"MaxOpenLevel\": {0}}}", count));
  if (!guides.Items().empty()) add(guidesFile, guides.Dump());
}

}  // namespace pack
