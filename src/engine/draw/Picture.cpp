/*
 * Turns encoded pictures into RGBA pixels and pixels into PNG or WebP. The format is told from the
 * bytes, not from the name: ChipPicture is asked first, then WebP, and the rest goes to stb. For
 * WebP, PNG and JPEG the size is read and checked before memory for the pixels is taken, and
 * decoding must then fill exactly that size.
 */
#include "engine/draw/Picture.h"

#include <webp/decode.h>
#include <webp/encode.h>
#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/draw/ChipPicture.h"

namespace {

// stb_image_write compresses slowly and poorly by itself.
unsigned char* CompressForPng(unsigned char* data, int size, int* outSize, int /*quality*/) {
  // compressBound gives the worst case, so the output fits. compress2 then lowers room to the
  // length really used. The memory comes from malloc because stb releases it with free.
  uLongf room = compressBound(uLong(size));
  auto* out = static_cast<unsigned char*>(std::malloc(room));
  if (out && compress2(out, &room, data, uLong(size), 5) != Z_OK) {
    std::free(out);
    return nullptr;
  }
  *outSize = int(room);
  return out;
}

}  // namespace

#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
// Has to stand before the include below, where stb's implementation is compiled with it.
#define STBIW_ZLIB_COMPRESS CompressForPng
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace engine {
namespace {

// A picture from outside that claims to be larger than any phone can draw is refused before memory is taken.
constexpr int kLargestDrawable = 8192;

bool IsWebp(std::string_view bytes) {
  // A WebP file begins with "RIFF", four bytes of length, then "WEBP" at offset 8.
  return bytes.size() > 12 && bytes.starts_with("RIFF") && bytes.substr(8, 4) == "WEBP";
}

const uint8_t* Bytes(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }

}  // namespace

PictureSize ReadPictureSize(std::string_view bytes) {
  if (ChipPicture::IsEncoded(bytes)) return ChipPicture::ReadSize(bytes);
  int width = 0, height = 0, channels = 0;
  bool known = IsWebp(bytes)
                   ? WebPGetInfo(Bytes(bytes), bytes.size(), &width, &height) != 0
                   : stbi_info_from_memory(Bytes(bytes), int(bytes.size()), &width, &height, &channels) != 0;
  if (!known) throw std::runtime_error("this is no PNG, JPEG or WebP picture");
  if (width < 1 || height < 1 || width > kLargestDrawable || height > kLargestDrawable) {
    throw std::runtime_error("the picture's size is " + std::to_string(width) + " x " +
                             std::to_string(height));
  }
  return {width, height};
}

std::shared_ptr<const Picture> Picture::Decode(std::string_view, std::string_view bytes) {
  if (ChipPicture::IsEncoded(bytes)) return std::make_shared<Picture>(ChipPicture::Decode(bytes).ToPicture());
  PictureSize size = ReadPictureSize(bytes);
  auto picture = std::make_shared<Picture>(size.width, size.height);
  auto* pixels = reinterpret_cast<uint8_t*>(picture->m_pixels.data());
  const size_t room = picture->m_pixels.size() * sizeof(Pixel);
  if (IsWebp(bytes)) {
    // Decodes straight into the picture's own pixels. Rows follow each other without gaps, hence a
    // stride of four bytes times the width.
    if (!WebPDecodeRGBAInto(Bytes(bytes), bytes.size(), pixels, room, size.width * 4)) {
      throw std::runtime_error("the WebP picture is damaged");
    }
    return picture;
  }
  int width = 0, height = 0, channels = 0;
  // The 4 asks for RGBA whatever the file holds; channels only reports what was there. The owner
  // frees stb's memory on a throw as well.
  std::unique_ptr<stbi_uc, void (*)(void*)> decoded(
      stbi_load_from_memory(Bytes(bytes), int(bytes.size()), &width, &height, &channels, 4), stbi_image_free);
  // The copy below takes room bytes, reckoned from the size read earlier: 100 x 50 pixels are
  // 20000 bytes. A different decoded size would make it read past the end or shift the rows.
  if (!decoded || width != size.width || height != size.height) {
    throw std::runtime_error("the picture is damaged");
  }
  std::memcpy(pixels, decoded.get(), room);
  return picture;
}

Picture::Picture(int width, int height, Pixel fill)
    : m_width(width), m_height(height), m_pixels(size_t(width) * size_t(height), fill) {}

Picture Picture::Part(int x, int y, int width, int height) const {
  Picture part(width, height);
  // Rows lie a whole picture's width apart in the source but close together in the part, so each
  // is copied by itself.
  for (int row = 0; row < height; ++row) std::copy_n(&At(x, y + row), width, &part.At(0, row));
  return part;
}

std::string Picture::ToPng() const {
  std::string png;
  // Captures nothing, so that it can be passed as a plain function pointer; the string comes in
  // through out.
  auto append = [](void* out, void* data, int size) {
    static_cast<std::string*>(out)->append(static_cast<const char*>(data), size_t(size));
  };
  stbi_write_png_to_func(append, &png, m_width, m_height, 4, m_pixels.data(), m_width * 4);
  return png;
}

std::string Picture::ToWebp(float quality) const {
  uint8_t* out = nullptr;
  const auto* pixels = reinterpret_cast<const uint8_t*>(m_pixels.data());
  size_t size = quality >= 100 ? WebPEncodeLosslessRGBA(pixels, m_width, m_height, m_width * 4, &out)
                               : WebPEncodeRGBA(pixels, m_width, m_height, m_width * 4, quality, &out);
  // The encoder's memory must go back through WebPFree, after the string has copied it. A failed
  // encoding has size 0 and gives an empty string.
  std::unique_ptr<uint8_t, void (*)(void*)> owner(out, WebPFree);
  return {reinterpret_cast<const char*>(out), size};
}

}  // namespace engine
