#pragma once
// Pixels in memory: read from PNG, JPEG or WebP bytes, made by code, written again. What is only to be drawn
// is a Texture, which keeps no pixels here.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Picture {
 public:
  static constexpr std::string_view Folder = "pictures/";
  // Throws std::runtime_error when the bytes are no picture.
  static std::shared_ptr<const Picture> Decode(std::string_view name, std::string_view bytes);
  static constexpr bool IsDecodedOnPool = true;

  struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;  // colour as it is, not multiplied by alpha
    bool operator==(const Pixel&) const = default;
  };
  Picture() = default;
  Picture(int width, int height, Pixel fill);
  Picture(int width, int height) : Picture(width, height, Pixel{}) {}

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  Pixel& At(int x, int y) { return m_pixels[size_t(y) * size_t(m_width) + size_t(x)]; }  // row 0 is the top
  const Pixel& At(int x, int y) const { return m_pixels[size_t(y) * size_t(m_width) + size_t(x)]; }
  std::vector<Pixel>& Pixels() { return m_pixels; }  // row by row from the top
  const std::vector<Pixel>& Pixels() const { return m_pixels; }

  Picture Part(int x, int y, int width, int height) const;  // must lie inside
  std::string ToPng() const;
  std::string ToWebp(float quality = 90) const;  // small; 100 keeps every pixel exactly

 private:
  int m_width = 0, m_height = 0;
  std::vector<Pixel> m_pixels;
};

// Width and height without decoding the rest. Throws like Decode.
struct PictureSize {
  int width, height;
};
PictureSize ReadPictureSize(std::string_view bytes);

}  // namespace engine
