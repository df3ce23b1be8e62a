/*
 * Packs the plain asset files and checks the drawings, two separate jobs that both report to the
 * same list of mistakes. Packing decodes a file with the engine's own type before it is added. The
 * check follows the references within each SVG, and through the drawings that it borrows parts
 * from, and reports names that none of them gives.
 */
#include <map>
#include <set>

#include "engine/draw/Film.h"
#include "engine/draw/Material.h"
#include "engine/motion/AnimationClip.h"
#include "engine/solid/Model.h"
#include "engine/text/TextLook.h"
#include "pack/Roads.h"
#include "paint/SvgParts.h"

namespace pack {
namespace {

// Reads the file as the game will.
template <class T>
void Check(const std::string& path, const std::string& bytes) {
  // The decoded value is dropped; only an exception matters here, which PackAssets catches for
  // each file.
  T::Decode(path, bytes);
}

// A kind without a check is packed as it is, as the shaders are.
struct Kind {
  const char* folder;
  void (*check)(const std::string& path, const std::string& bytes);
};

constexpr Kind kKinds[] = {
    {"clips", Check<engine::AnimationClip>}, {"films", Check<engine::Film>},
    {"materials", Check<engine::Material>},  {"models", Check<engine::Model>},
    {"pictures", Check<engine::Picture>},    {"shaders", nullptr},
    {"textlooks", Check<engine::TextLook>},
};

using Names = std::set<std::string>;

struct Named {
  Names given, used;                // "gold": url(#gold), href="#gold"
  std::vector<std::string> others;  // whose parts it can use, too
};

Named FindNamed(const std::string& svg) {
  const auto between = [&svg](std::string_view start, char end) {
    const std::vector<std::string> found = Between(svg, start, end);
    return Names(found.begin(), found.end());
  };
  // The space before id keeps longer attributes that end in it, such as data-id, from counting as
  // names.
  Named named{between(" id=\"", '"'), between("url(#", ')'), Between(svg, "<defs data-from=\"", '"')};
  named.used.merge(between("href=\"#", '"'));
  return named;
}

}  // namespace

void PackAssets(Packing& packing) {
  for (const Kind& kind : kKinds) {
    for (const std::string& file : packing.FilesIn(kind.folder)) {
      packing.mistakes.Catch(packing.Shown(file), [&] {
        std::string bytes = packing.Read(file);
        if (kind.check) kind.check(file, bytes);
        // The name in the package has no extension: "pictures/sky.png" becomes "pictures/sky". Two
        // files that differ only in it would claim the same name.
        packing.Add(std::filesystem::path(file).replace_extension().generic_string(), bytes, file);
      });
    }
  }
}

void CheckDrawings(Packing& packing) {
  std::map<std::string, Named> drawings;
  for (const std::string& path : packing.FilesIn("drawings"))
    drawings.emplace(std::filesystem::path(path).stem().string(), FindNamed(packing.Read(path)));
  for (const auto& [name, drawing] : drawings) {
    // Starts with all names that are used and strikes out what each drawing on the way gives. If a
    // uses #gold and borrows from b, and b from c, a "gold" in c is enough.
    Names missing = drawing.used, seen;
    std::vector<std::string> open{name};
    while (!open.empty()) {
      const auto part = drawings.find(open.back());
      open.pop_back();
      // Drawings may borrow from each other in a circle, so each is visited once. One that doesn't
      // exist gives nothing, and the names expected from it stay missing.
      if (part == drawings.end() || !seen.insert(part->first).second) continue;
      for (const std::string& given : part->second.given) missing.erase(given);
      open.insert(open.end(), part->second.others.begin(), part->second.others.end());
    }
    for (const std::string& each : missing)
      packing.mistakes.Add(packing.Shown("drawings/" + name + ".svg"), 0, "nothing there is called #" + each);
  }
}

}  // namespace pack
