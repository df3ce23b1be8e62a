#pragma once
// A picture as the graphics chip takes it: with smaller copies of itself, each half as large as the one before,
// rows from the bottom, colours multiplied by their alpha. tools/pack writes the sheets so, in blocks:
//
//   ChipPicture::Of(picture, 2).InBlocks(4).Encode()     4 x 4 pixels share 16 bytes (ASTC), a quarter of the memory
//   ChipPicture::Decode(bytes).Unpacked()                for a chip that can't read blocks
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"

namespace engine {

class ChipPicture {
 public:
  static ChipPicture Of(const Picture& picture, int halvings);  // plain pixels
  ChipPicture InBlocks(int side) const;                         // of plain ones; a side of 4, 5 or 6
  ChipPicture Unpacked() const;
  Picture ToPicture() const;  // the largest copy

  static bool IsEncoded(std::string_view bytes);
  static PictureSize ReadSize(std::string_view encoded);
  std::string Encode() const;
  static ChipPicture Decode(std::string_view bytes);  // throws std::runtime_error when they are damaged

  struct Copy {
    int width, height;
    size_t place, size;  // of its bytes
  };
  int BlockSide() const { return m_blockSide; }  // 1: plain pixels, 4 bytes each
  const std::vector<Copy>& Copies() const { return m_copies; }
  const uint8_t* Bytes(const Copy& copy) const { return m_bytes.get() + copy.place; }
  size_t Size() const { return m_copies.back().place + m_copies.back().size; }

 private:
  ChipPicture(int width, int height, int copies, int blockSide);
  int m_blockSide;
  std::vector<Copy> m_copies;
  std::unique_ptr<uint8_t[]> m_bytes;  // not a vector, which would write every byte twice
};

}  // namespace engine
