// paint CONTENT_FOLDER: makes the pictures and sounds that take long, while the game is still being compiled. The packer,
// which is linked with the whole game, finds them made; it also reports what is wrong with the content.
#include <cstdio>
#include <filesystem>

#include "paint/KeepFreedMemory.h"
#include "paint/Roads.h"

int main(int argc, char** argv) {
  if (argc != 2) {
    std::fprintf(stderr, "usage: paint CONTENT_FOLDER\n");
    return 2;
  }
  pack::KeepFreedMemory();
  const std::filesystem::path content = std::filesystem::absolute(argv[1]).lexically_normal(),
                              project = content / "..";
  pack::Packing packing(content, project / "node_modules", project / "build" / "pictures");
  pack::PackMotion(packing);
  pack::PackSprites(packing);
}
