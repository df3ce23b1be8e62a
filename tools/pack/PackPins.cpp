// Levels of pins: each drawing becomes a template.
#include "engine/content/Template.h"
#include "pack/PullPinsLevelSource.h"
#include "pack/Roads.h"

namespace pack {

void PackPins(Packing& packing) {
  for (const std::string& file : packing.FilesIn("pins")) {
    packing.mistakes.Catch(packing.Shown(file), [&] {
      // "pins/12.txt" becomes "PullPins12", which is both the name given to the template and the
      // name it is packed under, so the two stay alike.
      const std::string name = "PullPins" + std::filesystem::path(file).stem().string();
      const engine::Json made =
          minigames::TemplateOf(minigames::ParsePullPinsLevel(packing.Read(file), file), name);
      packing.Add(std::string(engine::Template::Folder) + name, made.Dump(), file);
    });
  }
}

}  // namespace pack
