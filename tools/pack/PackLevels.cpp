// What the game knows of all levels together follows from their drawings.
#include "config/ContentSource.h"
#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "pack/Lessons.h"
#include "pack/Roads.h"

namespace pack {

// Level 7 is "levels/000007.txt".
static std::string FileOf(int level) { return engine::Format("levels/{:06}.txt", level); }

// The scores are kept by the file of their level, because PackTables looks them up by the file it
// is packing.
std::map<std::string, std::vector<int>> ReadUsualScores(Packing& packing) {
  std::map<std::string, std::vector<int>> scores;
  for (const std::string& file : packing.FilesIn("levels")) {
    if (!file.starts_with("levels/LevelProgressCurveTable")) continue;
    const auto rows = packing.ReadJson(file);
    if (!rows) continue;
    packing.mistakes.Catch(packing.Shown(file), [&] {
      for (const engine::Json& row : rows->Items())
        engine::FromJson(row["scores"], scores[FileOf(int(row["level"].AsInt()))]);
    });
  }
  return scores;
}

void PackLevelTables(Packing& packing) {
  const std::string guidesFile = "levels/NewbieGuideTable.json";
  engine::Json guides = engine::Json::Array();
  if (packing.Has(guidesFile)) guides = packing.ReadJson(guidesFile).value_or(guides);
  bool hasTables = false;
  std::string colors;
  int count = 0;
  // Levels count up to the first gap: with 1, 2 and 4 there, the count is 2. One that fails to
  // parse still counts, as the number goes up before it is read.
  while (packing.Has(FileOf(count + 1))) {
    const std::string file = FileOf(++count);
    packing.mistakes.Catch(packing.Shown(file), [&] {
      const config::LevelScriptableData level = config::ParseLevel(packing.Read(file), file);
      colors += engine::Format("{}\"{}\": {}", count > 1 ? ", " : "", count, level.colorLimit);
      if (level.Lesson == 0) return;
      // The tables are loaded once, for the first level with a lesson. The flag is set before
      // loading, so a mistake in them isn't met again at every further lesson.
      if (!std::exchange(hasTables, true)) {
        for (const char* table :
             {"tables/BlockTable.json", "tables/IconTable.json", "tables/ObstacleInfoTable.json"})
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
  // Doubled braces come out as single ones, and both fields get the same count.
  add("levels/LevelConfigTable.json",
      engine::Format("{{\"MaxDesignLevel\": {0}, \"MaxOpenLevel\": {0}}}", count));
  // Holds the file's own rows followed by the steps of the lessons. PackTables passes over this
  // file, so it is added only here.
  if (!guides.Items().empty()) add(guidesFile, guides.Dump());
}

}  // namespace pack
