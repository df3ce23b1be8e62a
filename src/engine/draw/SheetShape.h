#pragma once
// What the packer has seen on a sheet of sprites, so that no more is painted than has to be. "shapes/Garden1":
//
//   { "solid": [[4, 4, 1080, 1920]],      through these rectangles nothing shines; pixels from the top left corner
//     "airy": [{ "place": [4, 1932, 450, 450], "filled": [[4, 1932, 450, 80], [4, 2012, 90, 370]] }] }
//                                         all that can be seen of the sprite at this place lies in these
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"

namespace engine {

class Sprite;

struct SheetShape {
  static constexpr std::string_view Folder = "shapes/";
  static std::shared_ptr<const SheetShape> Decode(std::string_view name, std::string_view bytes);

  struct Airy {
    Rect place;
    std::vector<Rect> filled;
    FIELDS(place, filled)
  };
  std::vector<Rect> solid;
  std::vector<Airy> airy;
  FIELDS(solid, airy)

  // No other has it, also later: an address may be used again.
  uint64_t Number() const { return m_number; }

 private:
  static inline std::atomic<uint64_t> s_count = 0;
  uint64_t m_number = ++s_count;
};

// All that can be seen of the sprite lies in these, in units around its pivot.
std::vector<Rect> FilledParts(const Sprite& sprite);

}  // namespace engine
