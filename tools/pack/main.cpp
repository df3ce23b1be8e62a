// pack CONTENT_FOLDER OUTPUT.pack [--served FOLDER]: turns the content into the package that the game loads, and into
// what a content server offers (Served.h).
// pack --texts ...: see tools/texts.
#include <chrono>
#include <cstdio>
#include <string>
#include <vector>

#include "config/ContentSource.h"
#include "engine/content/Content.h"
#include "pack/MixedSheets.h"
#include "pack/Roads.h"
#include "pack/Served.h"
#include "pack/Texts.h"
#include "paint/KeepFreedMemory.h"

// Flushed line by line, so that progress shows at once even when the output goes into a pipe or a
// file.
static void Print(const std::string& line) {
  std::printf("  %s\n", line.c_str());
  std::fflush(stdout);
}

// PACKAGE [--seal | --pseudo FILE] [LANGUAGE...], in the project's folder.
static int LookAtTexts(std::vector<std::string> words) {
  // Comes before any check, because the fonts that measure the texts are taken from the mounted
  // package.
  engine::Content::Mount(words.at(0));
  words.erase(words.begin());
  const pack::Translations texts(".");
  // An option counts only as the first word after the package. Once it is removed, what remains is
  // the file for --pseudo, or the languages.
  const std::string what = words.empty() || !words[0].starts_with("--") ? "" : words[0];
  if (!what.empty()) words.erase(words.begin());
  if (what == "--pseudo") {
    // The package holds a single table. The pseudo texts go into it under the name of the English
    // dictionary, so that whoever loads it finds them in place of the English.
    engine::PackageWriter package;
    package.Add("tables/DictionaryTable_en",
                config::EncodeContent("texts/en.json", texts.AsJson(pack::Translations::kPseudo)).bytes);
    package.Write(words.at(0));
    return 0;
  }
  // No language named means all of them but English.
  if (words.empty()) words = texts.Languages();
  for (const std::string& language : words) {
    // Sealing declares the translations up to date with the English, so these languages aren't
    // checked in the same run.
    if (what == "--seal") {
      texts.Seal(language);
      continue;
    }
    const pack::TextReport report = texts.Check(language);
    std::printf("%s: %zu faults\n", language.c_str(), report.faults.size());
    for (const auto* lines : {&report.faults, &report.notes})
      for (const std::string& line : *lines) Print(line);
  }
  return 0;
}

int main(int argc, char** argv) {
  // Taken before the arguments are counted, as --texts accepts any number of them. The two
  // pointers bound a range that becomes one string for each argument.
  if (argc > 2 && std::string_view(argv[1]) == "--texts") return LookAtTexts({argv + 2, argv + argc});
  const bool isServed = argc == 5 && std::string_view(argv[3]) == "--served";
  if (argc != 3 && !isServed) {
    std::fprintf(stderr, "usage: pack CONTENT_FOLDER OUTPUT.pack [--served FOLDER]\n");
    // 2 says that the arguments are wrong; 1 is for content with mistakes and for packing that
    // failed.
    return 2;
  }
  pack::KeepFreedMemory();
  namespace fs = std::filesystem;
  auto start = std::chrono::steady_clock::now();
  fs::path content = fs::absolute(argv[1]).lexically_normal();
  std::string output = argv[2];
  if (!fs::is_directory(content)) {
    std::fprintf(stderr, "%s is no folder\n", argv[1]);
    return 2;
  }
  try {
    const fs::path project = content / "..";  // its builds share what took long to make
    pack::Packing packing(content, project / "node_modules", project / "build" / "pictures");
    packing.progress = Print;
    // The entries run from top to bottom, so where one stands in the list decides what it finds
    // already packed.
    struct Road {
      const char* name;
      void (*run)(pack::Packing&);
    };
    // What names others' assets comes after them.
    constexpr Road kRoads[] = {
        {"letters", pack::PackFonts},
        {"motion and sounds", pack::PackMotion},
        {"clips, text looks and materials", pack::PackAssets},
        {"drawings", pack::CheckDrawings},
        {"sprites", pack::PackSprites},
        {"tables and levels", pack::PackTables},
        {"what levels say together", pack::PackLevelTables},
        {"knock ball levels", pack::PackKnockBall},
        {"levels of pins", pack::PackPins},
        {"journeys", pack::PackJourneys},
        {"lands", pack::PackLands},
        {"experiments", pack::PackExperiments},
        {"certificates", pack::PackCertificates},
        {"templates", pack::PackTemplates},
    };
    for (const Road& road : kRoads) {
      // The name is printed before the work, so a failure shows up below the step it belongs to.
      Print(road.name);
      road.run(packing);
    }
    const pack::AssetGroups groups = pack::ReadGroups(packing);
    // Has to follow everything that reads content, the groups included; a file read later would
    // count as unread.
    packing.CheckAllRead();
    // Mistakes are gathered over all steps, so one run shows them together. With any of them
    // nothing is written, and an earlier output stays as it was.
    if (!packing.mistakes.IsEmpty()) {
      for (const std::string& line : packing.mistakes.Lines()) std::fprintf(stderr, "%s\n", line.c_str());
      return 1;
    }
    packing.Write(output);
    // The package is opened again from the file just written, so the steps below work on what the
    // game will load.
    const auto package = engine::Package::Open(output);
    for (const std::string& line : pack::FindMixedSheets(*package)) Print("comes for little: " + line);
    // Comes last, since the served files are cut out of the finished package.
    if (isServed) pack::WriteServed(*package, groups, argv[4]);
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("%zu files, %.1f MB, %.1f s\n", packing.Count(), double(fs::file_size(output)) / 1e6,
                seconds.count());
    return 0;
  } catch (const std::exception& e) {
    std::fprintf(stderr, "packing failed: %s\n", e.what());
    return 1;
  }
}
