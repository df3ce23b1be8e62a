/*
 * Turns a picture into the bytes a graphics chip loads and packs them for storage. The private
 * constructor lays out all copies in one buffer without filling it; Of, InBlocks, Unpacked and
 * Decode make such a result and then write its bytes. On the way out data runs from Of through
 * InBlocks to Encode, on the way in from Decode through Unpacked to ToPicture. A small header,
 * kept outside the packed part, carries what the constructor needs to lay out the same buffer
 * again.
 */
#include "engine/draw/ChipPicture.h"

#include <astcenc.h>
#include <zstd.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <thread>

namespace engine {
namespace {

constexpr size_t kBlockBytes = 16;
// 8192 halved 13 times is 1, so 14 copies go all the way down.
constexpr int kMostCopies = 14, kLargestSide = 8192;
constexpr int kThreads = 4;  // that unpack a large picture: somebody may be waiting to see it
// Compared with the bytes of all copies in blocks. A single copy of 512 x 512 pixels in blocks of
// 4 takes exactly this much and stays on one thread.
constexpr size_t kWorthThreads = 1 << 18;
constexpr int kPackingLevel = 15;  // above it, little is gained for much time
constexpr float kCare = 20;        // looks as good as ASTCENC_PRE_MEDIUM, in half the time

// Then the bytes of all copies, packed.
struct Header {
  char magic[4];
  uint16_t width, height, copies, blockSide;  // little-endian, as all our machines are
};
constexpr char kMagic[4] = {'C', 'H', 'P', '1'};

Header ReadHeader(std::string_view bytes) {
  Header header{};
  if (!ChipPicture::IsEncoded(bytes) || bytes.size() < sizeof header)
    throw std::runtime_error("this is no sheet");
  std::memcpy(&header, bytes.data(), sizeof header);
  const int side = header.blockSide;
  // Checked before anything is laid out, since these values decide how much memory Decode asks
  // for.
  if (!header.width || !header.height || std::max(header.width, header.height) > kLargestSide ||
      !header.copies || header.copies > kMostCopies || (side != 1 && (side < 4 || side > 6))) {
    throw std::runtime_error("the sheet is damaged");
  }
  return header;
}

// The library's state for blocks of one size.
class Coder {
 public:
  Coder(int side, unsigned flags, int threads) : m_threads(threads) {
    astcenc_config config;
    Check(astcenc_config_init(ASTCENC_PRF_LDR, unsigned(side), unsigned(side), 1, kCare, flags, &config));
    Check(astcenc_context_alloc(&config, unsigned(threads), &m_context));
  }
  ~Coder() { astcenc_context_free(m_context); }
  // A copy would free the same context twice.
  Coder(const Coder&) = delete;
  Coder& operator=(const Coder&) = delete;

  void Compress(const ChipPicture::Copy& copy, const uint8_t* pixels, uint8_t* blocks, size_t size) {
    void* slice = const_cast<uint8_t*>(pixels);
    astcenc_image image{unsigned(copy.width), unsigned(copy.height), 1, ASTCENC_TYPE_U8, &slice};
    Check(astcenc_compress_image(m_context, &image, &kPlain, blocks, size, 0));
    // Must come between two images, since InBlocks sends all copies through one context.
    Check(astcenc_compress_reset(m_context));
  }
  // Its threads share the work.
  void Decompress(const ChipPicture::Copy& copy, const uint8_t* blocks, size_t size, uint8_t* pixels) {
    void* slice = pixels;
    astcenc_image image{unsigned(copy.width), unsigned(copy.height), 1, ASTCENC_TYPE_U8, &slice};
    auto work = [&](int thread) {
      return astcenc_decompress_image(m_context, blocks, size, &image, &kPlain, unsigned(thread));
    };
    std::vector<std::jthread> others;
    for (int i = 1; i < m_threads; ++i) others.emplace_back(work, i);
    const astcenc_error error = work(0);
    // Joins the threads, which use the image and the context, before an error is thrown or the
    // context is reset.
    others.clear();
    Check(error);
    Check(astcenc_decompress_reset(m_context));
  }

 private:
  static constexpr astcenc_swizzle kPlain{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
  static void Check(astcenc_error error) {
    if (error != ASTCENC_SUCCESS) throw std::runtime_error(astcenc_get_error_string(error));
  }
  const int m_threads;
  astcenc_context* m_context = nullptr;
};

void Halve(const uint32_t* from, int fromWidth, int fromHeight, uint32_t* out, int width, int height) {
  // Each channel has 16 bits of room: four times 255 plus 2 is 1022, so no sum runs into its
  // neighbour. The added 2 rounds: 0, 0, 1 and 1 give (2 + 2) >> 2 = 1.
  constexpr uint32_t even = 0x00FF00FF;  // two of the four channels at a time
  for (int y = 0; y < height; ++y) {
    const uint32_t* low = from + size_t(std::min(2 * y, fromHeight - 1)) * size_t(fromWidth);
    const uint32_t* high = from + size_t(std::min(2 * y + 1, fromHeight - 1)) * size_t(fromWidth);
    for (int x = 0; x < width; ++x) {
      // Clamped for a side of 1, which stays 1: both columns are then the same.
      const int left = std::min(2 * x, fromWidth - 1), right = std::min(2 * x + 1, fromWidth - 1);
      auto mean = [&](int shift) {
        return (((low[left] >> shift & even) + (low[right] >> shift & even) + (high[left] >> shift & even) +
                 (high[right] >> shift & even) + 0x00020002) >>
                2) &
               even;
      };
      *out++ = mean(0) | mean(8) << 8;
    }
  }
}

uint32_t Multiplied(Picture::Pixel p) {
  // Rounds to the nearest: 200 at alpha 128 gives (25600 + 127) / 255 = 100.
  auto times = [&](uint32_t c) { return (c * p.a + 127) / 255; };
  return times(p.r) | times(p.g) << 8 | times(p.b) << 16 | uint32_t(p.a) << 24;
}

}  // namespace

ChipPicture::ChipPicture(int width, int height, int copies, int blockSide) : m_blockSide(blockSide) {
  size_t place = 0;
  for (int i = 0; i < copies; ++i) {
    // Rounded up, as a block at the edge may be partly used: 10 x 6 pixels in blocks of 4 take 3 x
    // 2 x 16 = 96 bytes, and the next copy, 5 x 3, starts at 96 and takes 32.
    auto blocks = [&](int length) { return size_t((length + blockSide - 1) / blockSide); };
    const size_t size = blocks(width) * blocks(height) * (blockSide == 1 ? sizeof(uint32_t) : kBlockBytes);
    m_copies.push_back({width, height, place, size});
    place += size;
    width = std::max(width / 2, 1), height = std::max(height / 2, 1);
  }
  m_bytes.reset(new uint8_t[place]);
}

ChipPicture ChipPicture::Of(const Picture& picture, int halvings) {
  // Stops before the shorter side would reach 0: 20 x 6 pixels get 3 copies at most, the last of
  // them 5 x 1.
  int copies = 1;
  while (copies <= halvings && std::min(picture.Width(), picture.Height()) >> copies) ++copies;
  ChipPicture result(picture.Width(), picture.Height(), copies, 1);
  auto pixels = [&](const Copy& copy) {
    return reinterpret_cast<uint32_t*>(result.m_bytes.get() + copy.place);
  };
  uint32_t* to = pixels(result.m_copies[0]);
  for (int y = picture.Height() - 1; y >= 0; --y) {
    for (int x = 0; x < picture.Width(); ++x) *to++ = Multiplied(picture.At(x, y));
  }
  // Each copy is made from the one before, so they must be filled from the largest down.
  for (size_t i = 1; i < result.m_copies.size(); ++i) {
    const Copy &from = result.m_copies[i - 1], &copy = result.m_copies[i];
    Halve(pixels(from), from.width, from.height, pixels(copy), copy.width, copy.height);
  }
  return result;
}

ChipPicture ChipPicture::InBlocks(int side) const {
  ChipPicture result(m_copies[0].width, m_copies[0].height, int(m_copies.size()), side);
  Coder coder(side, 0, 1);
  for (size_t i = 0; i < m_copies.size(); ++i) {
    const Copy& to = result.m_copies[i];
    // Reads the source as pixels of 4 bytes, so this picture must not be in blocks already.
    coder.Compress(to, Bytes(m_copies[i]), result.m_bytes.get() + to.place, to.size);
  }
  return result;
}

ChipPicture ChipPicture::Unpacked() const {
  ChipPicture result(m_copies[0].width, m_copies[0].height, int(m_copies.size()), 1);
  if (m_blockSide == 1) {
    // Both have the same layout, so the whole buffer can be copied at once.
    std::memcpy(result.m_bytes.get(), m_bytes.get(), Size());
    return result;
  }
  Coder coder(m_blockSide, ASTCENC_FLG_DECOMPRESS_ONLY, Size() > kWorthThreads ? kThreads : 1);
  for (size_t i = 0; i < m_copies.size(); ++i) {
    coder.Decompress(m_copies[i], Bytes(m_copies[i]), m_copies[i].size,
                     result.m_bytes.get() + result.m_copies[i].place);
  }
  return result;
}

Picture ChipPicture::ToPicture() const {
  if (m_blockSide != 1) return Unpacked().ToPicture();
  const Copy& copy = m_copies[0];
  Picture picture(copy.width, copy.height);
  const uint8_t* from = Bytes(copy);
  for (int y = copy.height - 1; y >= 0; --y) {
    for (int x = 0; x < copy.width; ++x, from += 4) {
      const int a = from[3];
      // Undoes Multiplied as far as rounding lets it: 100 at alpha 128 comes back as 199, not 200.
      // Blocks lose precision and may leave a colour above its alpha, hence the limit of 255; at
      // alpha 0 the colour is gone.
      auto divided = [&](int c) { return uint8_t(a ? std::min(255, (c * 255 + a / 2) / a) : 0); };
      picture.At(x, y) = {divided(from[0]), divided(from[1]), divided(from[2]), uint8_t(a)};
    }
  }
  return picture;
}

bool ChipPicture::IsEncoded(std::string_view bytes) {
  // With its length given, since kMagic has no closing zero.
  return bytes.starts_with(std::string_view(kMagic, sizeof kMagic));
}

PictureSize ChipPicture::ReadSize(std::string_view encoded) {
  const Header header = ReadHeader(encoded);
  return {header.width, header.height};
}

std::string ChipPicture::Encode() const {
  Header header{{},
                uint16_t(m_copies[0].width),
                uint16_t(m_copies[0].height),
                uint16_t(m_copies.size()),
                uint16_t(m_blockSide)};
  std::memcpy(header.magic, kMagic, sizeof kMagic);
  std::string bytes(sizeof header + ZSTD_compressBound(Size()), '\0');
  std::memcpy(bytes.data(), &header, sizeof header);
  const size_t packed = ZSTD_compress(bytes.data() + sizeof header, bytes.size() - sizeof header,
                                      m_bytes.get(), Size(), kPackingLevel);
  if (ZSTD_isError(packed)) throw std::runtime_error(ZSTD_getErrorName(packed));
  bytes.resize(sizeof header + packed);
  return bytes;
}

ChipPicture ChipPicture::Decode(std::string_view bytes) {
  const Header header = ReadHeader(bytes);
  bytes.remove_prefix(sizeof header);
  ChipPicture result(header.width, header.height, header.copies, header.blockSide);
  // An error code never equals the expected size, so one comparison catches both broken and short
  // data. The library writes no more than the size it is given.
  if (ZSTD_decompress(result.m_bytes.get(), result.Size(), bytes.data(), bytes.size()) != result.Size())
    throw std::runtime_error("the sheet is damaged");
  return result;
}

}  // namespace engine
