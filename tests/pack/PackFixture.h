#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/content/Content.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Files.h"
#include "pack/Roads.h"
#include "support/TemporaryFolder.h"

namespace tests {

// A content folder of its own, with two icons: 🍓 is all red, ⭐ a yellow disc in the middle of clear ground.
struct PackFixture : testing::Test {
  PackFixture() {
    engine::Content::Reset();
    std::filesystem::create_directories(Path("content"));
    std::filesystem::create_directories(Path("node_modules/@lobehub/fluent-emoji-3d/assets"));
    engine::Picture red(32, 32, {255, 0, 0, 255}), star(64, 64);
    for (int y = 0; y < 64; ++y) {
      for (int x = 0; x < 64; ++x) {
        if ((x - 32) * (x - 32) + (y - 32) * (y - 32) < 256) star.At(x, y) = {255, 200, 0, 255};
      }
    }
    WriteIcon("1f353", red);
    WriteIcon("2b50", star);
  }
  ~PackFixture() override { engine::Content::Reset(); }

  std::string Path(const std::string& name) const { return folder.Path() + "/" + name; }
  void WriteIcon(const std::string& name, const engine::Picture& picture) {
    engine::Files::Write(Path("node_modules/@lobehub/fluent-emoji-3d/assets/" + name + ".webp"),
                         picture.ToWebp(100));
  }
  void Write(const std::string& file, const std::string& text) {
    std::filesystem::create_directories(std::filesystem::path(Path("content/" + file)).parent_path());
    engine::Files::Write(Path("content/" + file), text);
  }

  // Runs one road and gives what it found wrong. The package is mounted when nothing was.
  std::vector<std::string> Pack(void (*road)(pack::Packing&), const std::string& name = "one") {
    pack::Packing packing(Path("content"), Path("node_modules"), Path(name + ".cache"));
    road(packing);
    if (packing.mistakes.IsEmpty()) {
      packing.Write(Path(name + ".pack"));
      engine::Content::Mount(Path(name + ".pack"));
    }
    return packing.mistakes.Lines();
  }

  TemporaryFolder folder;
};

}  // namespace tests
