#pragma once
// For tests that look at what is drawn:
//
//   tests::OffscreenPage page(360, 640);
//   ... make a camera and something to see ...
//   page.Expect("WindowCard");      // as in tests/pictures/WindowCard.png
//
// A picture that differs or isn't there yet is written to the folder "pictures" beside the test program. Look
// at it; when it is right, copy it to tests/pictures/.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/content/Content.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/window/Window.h"

namespace tests {

// The checkout in which this program was built.
inline std::filesystem::path SourceFolder() {
  for (auto folder = std::filesystem::read_symlink("/proc/self/exe"); folder.has_relative_path();) {
    folder = folder.parent_path();
    if (std::filesystem::exists(folder / "tests" / "pictures")) return folder;
  }
  throw std::runtime_error("the tests must be built below the checkout");
}

inline void ExpectPicture(const engine::Picture& actual, const std::string& name) {
  using namespace engine;
  const auto file = SourceFolder() / "tests" / "pictures" / (name + ".png");
  const auto seen =
      std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures" / (name + ".png");
  std::string difference = "there is none yet";
  if (auto bytes = Files::Read(file.string())) {
    const auto expected = Picture::Decode(name, *bytes);
    difference.clear();
    if (expected->Width() != actual.Width() || expected->Height() != actual.Height()) {
      difference = "its size differs";
    } else {
      // Drivers round differently, above all at edges. What a person would see is more than a pixel here and
      // there.
      size_t different = 0;
      for (size_t i = 0; i < actual.Pixels().size(); ++i) {
        const Picture::Pixel a = actual.Pixels()[i], b = expected->Pixels()[i];
        const int gap =
            std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
        different += gap > 40 ? 10 : gap > 8 ? 1 : 0;
      }
      if (different * 500 > actual.Pixels().size()) difference = std::to_string(different) + " pixels differ";
    }
  }
  if (difference.empty()) return;
  std::filesystem::create_directories(seen.parent_path());
  Files::Write(seen.string(), actual.ToPng());
  ADD_FAILURE() << "picture " << name << ": " << difference << "; what was drawn is in " << seen.string();
}

// A window that is drawn but never shown, for as long as this lives.
class OffscreenPage {
 public:
  OffscreenPage(int width, int height) {
    engine::Window::Open({.width = width, .height = height, .offscreen = true});
    engine::Loop::Parts().draw = &engine::Drawing::DrawFrame;
  }
  ~OffscreenPage() { engine::Window::Close(); }
  OffscreenPage(const OffscreenPage&) = delete;
  OffscreenPage& operator=(const OffscreenPage&) = delete;

  void Expect(const std::string& name) { ExpectPicture(engine::Drawing::Capture(), name); }
};

// A blue sheet that goes to the chip in several frames, and the sprite of that name that shows it, 4 units wide.
inline void AddLake(const std::string& name = "Lake") {
  using namespace engine;
  constexpr int kSide = 1500;
  static const std::string picture =
      ChipPicture::Of(Picture(kSide, kSide, {0, 0, 200, 255}), 2).InBlocks(6).Encode();
  Content::AddBuiltIn("pictures/" + name, picture);
  Content::AddBuiltIn(
      "sprites/" + name,
      SpriteData{.picture = name, .width = kSide, .height = kSide, .pixelsPerUnit = kSide / 4}.Encode());
}

// The game's letters, from where the repository's set-up puts them.
inline void AddFonts() {
  for (const std::string weight : {"800ExtraBold", "600SemiBold"}) {
    const auto file =
        SourceFolder() / "node_modules/@expo-google-fonts/baloo-2" / weight / ("Baloo2_" + weight + ".ttf");
    auto bytes = engine::Files::Read(file.string());
    if (!bytes) throw std::runtime_error(file.string() + " is missing; tools/setup fetches it");
    engine::Content::AddBuiltIn("fonts/Baloo2-" + weight.substr(3), std::move(*bytes));
  }
}

}  // namespace tests
