/*
 * Builds an animated WebP in memory out of nested RIFF chunks: a header, the animation settings,
 * then one frame for each picture.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace tests {

// An animated WebP: these pictures, each seen for so many milliseconds.
inline std::string MakeFilm(const std::vector<engine::Picture>& pictures, int milliseconds) {
  const auto number = [](size_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) text += char(value >> 8 * i);
    return text;
  };
  // The size leaves out the padding: 5 bytes are announced as 5, but a zero makes them take 6.
  const auto chunk = [&](const char* name, const std::string& bytes) {
    return name + number(bytes.size(), 4) + bytes + std::string(bytes.size() % 2, '\0');
  };
  // Sizes are stored less one, 1080 as 1079. There must be a first picture, and its size serves
  // for all frames.
  const std::string size =
      number(size_t(pictures[0].Width()) - 1, 3) + number(size_t(pictures[0].Height()) - 1, 3);
  constexpr size_t kAnimated = 2, kWhole = 2, kHeader = 12;
  std::string film = "WEBP" + chunk("VP8X", number(kAnimated, 4) + size) + chunk("ANIM", number(0, 6));
  for (const engine::Picture& picture : pictures) {
    // ToWebp gives a whole file, whose RIFF header must go before its chunks can lie in a frame.
    film += chunk("ANMF", number(0, 6) + size + number(size_t(milliseconds), 3) + number(kWhole, 1) +
                              picture.ToWebp(100).substr(kHeader));
  }
  return chunk("RIFF", film);
}

}  // namespace tests
