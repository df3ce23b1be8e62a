#include "engine/draw/Film.h"
#include "engine/draw/Material.h"
#include "engine/motion/AnimationClip.h"
#include "engine/solid/Model.h"
#include "engine/text/TextLook.h"
#include "pack/Roads.h"

namespace pack {
namespace {

// Reads the file as the game will.
template <class T>
void Check(const std::string& path, const std::string& bytes) {
  T::Decode(path, bytes);
}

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

}  // namespace

void PackAssets(Packing& packing) {
  for (const Kind& kind : kKinds) {
    for (const std::string& file : packing.FilesIn(kind.folder)) {
      packing.mistakes.Catch(packing.Shown(file), [&] {
        std::string bytes = packing.Read(file);
        if (kind.check) kind.check(file, bytes);
        packing.Add(std::filesystem::path(file).replace_extension().generic_string(), bytes, file);
      });
    }
  }
}

}  // namespace pack
