/*
 * Encodes the files of tables, levels, texts and settings, each joined with its pieces, and then
 * checks what only shows when several tables are seen together. ReadWhole does the joining for
 * packing, loading and checking alike, so all of them see the same content. LoadTable puts a table
 * into the game's own GameTable, where checks here and in other packing steps look rows up.
 */
#include <algorithm>

#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "engine/base/JsonFields.h"
#include "pack/Roads.h"
#include "pack/RowLinks.h"
#include "pack/ThaiWords.h"
#include "paint/AssetNames.h"

namespace pack {

// Each piece is checked alone, too, so that a mistake names its file.
std::string ReadWhole(const std::string& file, Packing& packing) {
  const std::string source = packing.Read(file);
  // The pieces lie in a folder named like the file without its ending: "tables/A.json" is joined
  // with what is in "tables/A".
  const std::vector<std::string> pieces = packing.FilesIn(file.substr(0, file.rfind('.')));
  if (pieces.empty()) return source;
  config::JoinedContent joined(source);
  for (const std::string& piece : pieces) {
    packing.mistakes.Catch(packing.Shown(piece), [&] {
      const std::string added = packing.Read(piece);
      // The result is dropped; the call is there to throw on a faulty piece, which then isn't
      // joined.
      config::EncodeContent(file, added);
      joined.Add(added);
    });
  }
  return joined.Source();
}

namespace {

// The price of an area goes by its place in the player's order, and each has one.
void CheckAreaPrices(Packing& packing) {
  const std::string areasFile = "tables/MiniBuildAreasTable.json",
                    pricesFile = "tables/MiniBuildAreasConsumeTable.json";
  if (!packing.Has(areasFile) || !packing.Has(pricesFile)) return;
  packing.mistakes.Catch(packing.Shown(pricesFile), [&] {
    const engine::Json areas = engine::Json::Parse(ReadWhole(areasFile, packing));
    const engine::Json prices = engine::Json::Parse(ReadWhole(pricesFile, packing));
    // Places count from 1: three areas need rows with the Index 1, 2 and 3, each with something in
    // its list.
    for (size_t place = 1; place <= areas.Items().size(); ++place) {
      const bool isThere =
          std::any_of(prices.Items().begin(), prices.Items().end(), [place](const engine::Json& row) {
            return row["Index"].AsInt() == int64_t(place) && !row["TotalConsumeList"].Items().empty();
          });
      if (!isThere) engine::FailField(prices, "area " + std::to_string(place) + " would be free");
    }
  });
}

void CheckTogether(const config::TableChecks::Check& check, Packing& packing) {
  std::vector<std::string> files;
  for (const std::string& table : check.tables) files.push_back("tables/" + table + ".json");
  // If one of the tables is missing, the whole check is left out. A check must name at least one
  // table, as mistakes are shown under the first.
  if (!std::ranges::all_of(files, [&](const std::string& file) { return packing.Has(file); })) return;
  packing.mistakes.Catch(packing.Shown(files.front()), [&] {
    // All of them are loaded before the check runs, since it gets no tables handed in.
    for (const std::string& file : files) LoadTable(file, packing);
    for (const std::string& mistake : check.find())
      packing.mistakes.Add(packing.Shown(files.front()), 0, mistake);
  });
}

// The languages of the game are those that have texts.
void PackLanguages(Packing& packing) {
  constexpr const char* kFolder = "texts";
  engine::Json::Object files;
  for (const std::string& file : packing.FilesIn(kFolder)) {
    const std::filesystem::path path(file);
    const std::string language = path.stem().string();
    // Only files right in the folder name a language: "texts/th.json" adds "th" with
    // "DictionaryTable_th", while "texts/en/land_story.json" is a piece of English.
    if (path.parent_path() == kFolder) files.emplace_back(language, "DictionaryTable_" + language);
  }
  if (files.empty()) return;
  config::PackedFile map =
      config::EncodeContent("tables/DictionaryMapTable.json", engine::Json(files).Dump());
  packing.Add(map.name, std::move(map.bytes), kFolder);
}

}  // namespace

void LoadTable(const std::string& file, Packing& packing) {
  const config::PackedFile packed = config::EncodeContent(file, ReadWhole(file, packing));
  // The packed name without its folder is the key. The file has to belong to a table that the game
  // knows, since the answer is used as it comes.
  const auto* table = config::GameTable::FindTable(packed.name.substr(packed.name.find('/') + 1));
  table->load(table->table, packed.bytes);
}

void PackTables(Packing& packing) {
  const std::map<std::string, std::vector<int>> usualScores = ReadUsualScores(packing);
  for (const char* folder : {"tables", "levels", "texts", "settings"}) {
    for (const std::string& file : packing.FilesIn(folder)) {
      // A second slash marks a piece, as in "tables/A/b.json", which ReadWhole has joined to its
      // file. Levels are exempt, so those in deeper folders are packed by themselves.
      const bool isPiece = std::count(file.begin(), file.end(), '/') > 1 && !file.starts_with("levels/");
      if (isPiece || file == "levels/NewbieGuideTable.json") continue;  // levels add to that one
      packing.mistakes.Catch(packing.Shown(file), [&] {
        std::string source = ReadWhole(file, packing);
        // Has to happen before encoding, which takes the text as it is.
        if (file == "texts/th.json") source = SeparateThaiWords(source);
        config::PackedFile packed = config::EncodeContent(file, source);
        // A level with usual scores is encoded once more together with them, and these bytes
        // replace the first ones under the same name.
        if (const auto scores = usualScores.find(file); scores != usualScores.end())
          packed.bytes = config::EncodeLevel(source, file, scores->second);
        packing.Add(packed.name, std::move(packed.bytes), file);
        if (file == "tables/IconTable.json") {
          CheckAssetNames(engine::Json::Parse(source), file, packing);
        }
      });
    }
  }
  PackLanguages(packing);
  CheckAreaPrices(packing);
  // This and the checks around it come after the loop, so mistakes within single files are noted
  // first.
  CheckRowLinks(packing);
  config::TableChecks checks;
  // Fills in the checks that were registered elsewhere; before this call the list is as the
  // constructor left it.
  core::Registration<config::TableChecks>::FillAll(checks);
  for (const auto& check : checks.all) CheckTogether(check, packing);
}

}  // namespace pack
