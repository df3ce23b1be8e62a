#include "engine/draw/Texture.h"

#include <webp/decode.h>

#include <atomic>
#include <deque>
#include <mutex>

#include "engine/base/Guard.h"
#include "engine/draw/Gpu.h"
#include "engine/loop/Task.h"

namespace engine {
namespace {

// Sprites have 4 pixels of room on their page: halved more often, neighbours would show.
constexpr int kMostHalvings = 2;

std::deque<std::weak_ptr<const Texture>> s_loaded;  // and perhaps not yet on the chip

// Ready for the graphics chip: rows from the bottom, colours multiplied by their alpha.
struct Pixels {
  Pixels() = default;
  Pixels(int width, int height)
      : width(width), height(height), rows(new uint32_t[size_t(width) * size_t(height)]) {}
  int width = 0, height = 0;
  std::unique_ptr<uint32_t[]> rows;  // not a vector, which would write every pixel twice
};

uint32_t Multiplied(Picture::Pixel p) {
  auto times = [&](uint32_t c) { return (c * p.a + 127) / 255; };
  return times(p.r) | times(p.g) << 8 | times(p.b) << 16 | uint32_t(p.a) << 24;
}

Pixels Prepared(const Picture& picture) {
  Pixels pixels(picture.Width(), picture.Height());
  uint32_t* to = pixels.rows.get();
  for (int y = picture.Height() - 1; y >= 0; --y) {
    for (int x = 0; x < picture.Width(); ++x) *to++ = Multiplied(picture.At(x, y));
  }
  return pixels;
}

// Atlas pages are WebP, and its decoder can do the rest by itself.
Pixels Decoded(const std::string& file) {
  const auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
  const PictureSize size = ReadPictureSize(file);
  WebPDecoderConfig config;
  WebPInitDecoderConfig(&config);
  if (WebPGetFeatures(bytes, file.size(), &config.input) != VP8_STATUS_OK)
    return Prepared(*Picture::Decode({}, file));
  Pixels pixels(size.width, size.height);
  config.options.flip = 1;
  config.output.colorspace = MODE_rgbA;
  config.output.is_external_memory = 1;
  config.output.u.RGBA = {reinterpret_cast<uint8_t*>(pixels.rows.get()), size.width * 4,
                          size_t(size.width) * size_t(size.height) * 4};
  if (WebPDecode(bytes, file.size(), &config) != VP8_STATUS_OK)
    throw std::runtime_error("the picture is damaged");
  return pixels;
}

Pixels Halved(const Pixels& from) {
  Pixels to(std::max(from.width / 2, 1), std::max(from.height / 2, 1));
  constexpr uint32_t even = 0x00FF00FF;  // two of the four channels at a time
  for (int y = 0; y < to.height; ++y) {
    const uint32_t* low = &from.rows[size_t(std::min(2 * y, from.height - 1)) * size_t(from.width)];
    const uint32_t* high = &from.rows[size_t(std::min(2 * y + 1, from.height - 1)) * size_t(from.width)];
    uint32_t* out = &to.rows[size_t(y) * size_t(to.width)];
    for (int x = 0; x < to.width; ++x) {
      const int left = std::min(2 * x, from.width - 1), right = std::min(2 * x + 1, from.width - 1);
      auto mean = [&](int shift) {
        return (((low[left] >> shift & even) + (low[right] >> shift & even) + (high[left] >> shift & even) +
                 (high[right] >> shift & even) + 0x00020002) >>
                2) &
               even;
      };
      out[x] = mean(0) | mean(8) << 8;
    }
  }
  return to;
}

}  // namespace

// Where the pixels come from. A file is decoded on the pool as soon as it is loaded, or by whoever draws it
// before that, and what was decoded is dropped once the chip has it.
class Texture::Source {
 public:
  Source(std::string file, Filter filter) : m_file(std::move(file)), m_filter(filter) {}
  Source(Picture made, Filter filter) : m_made(std::move(made)), m_filter(filter) {}

  void PrepareAhead() {
    std::lock_guard lock(m_mutex);
    if (!m_wasPrepared) Prepare();
  }
  bool WasPrepared() const { return m_wasPrepared; }
  // The picture and its smaller copies, each half as large as the one before.
  std::vector<Pixels> Take() {
    std::lock_guard lock(m_mutex);
    if (m_copies.empty()) Prepare();
    return std::exchange(m_copies, {});
  }

 private:
  void Prepare() {
    if (m_file.empty()) {
      m_copies.push_back(Prepared(m_made));
    } else if (!Guarded("picture", [this] { m_copies.push_back(Decoded(m_file)); })) {
      m_copies.push_back(Prepared(Picture(1, 1)));
    }
    const int halvings = m_filter == Filter::Smooth ? kMostHalvings : 0;
    for (int i = 0; i < halvings && std::min(m_copies.back().width, m_copies.back().height) > 1; ++i) {
      m_copies.push_back(Halved(m_copies.back()));
    }
    m_wasPrepared = true;
  }

  const std::string m_file;
  const Picture m_made;
  const Filter m_filter;
  std::mutex m_mutex;
  std::vector<Pixels> m_copies;
  std::atomic<bool> m_wasPrepared = false;
};

std::shared_ptr<const Texture> Texture::Decode(std::string_view, std::string_view bytes) {
  PictureSize size = ReadPictureSize(bytes);
  std::shared_ptr<Texture> texture(new Texture(size.width, size.height, Filter::Smooth));
  texture->m_source = std::make_shared<Source>(std::string(bytes), Filter::Smooth);
  if (Gpu::Session()) {
    RunOnPool([source = texture->m_source] { source->PrepareAhead(); });
    s_loaded.push_back(texture);
  }
  return texture;
}

void Texture::SendOneAhead() {
  while (!s_loaded.empty()) {
    const auto texture = s_loaded.front().lock();
    const bool isWaiting = texture && !(texture->m_handle && texture->m_session == Gpu::Session());
    if (isWaiting && !texture->m_source->WasPrepared()) return;
    s_loaded.pop_front();
    if (isWaiting) return void(texture->GpuHandle());
  }
}

std::shared_ptr<Texture> Texture::Create(Picture picture, Filter filter) {
  std::shared_ptr<Texture> texture(new Texture(0, 0, filter));
  texture->Update(std::move(picture));
  return texture;
}

const std::shared_ptr<const Texture>& Texture::White() {
  static const auto& white =
      *new std::shared_ptr<const Texture>(Create(Picture(1, 1, {255, 255, 255, 255}), Filter::Point));
  return white;
}

const std::shared_ptr<const Texture>& Texture::Black() {
  static const auto& black =
      *new std::shared_ptr<const Texture>(Create(Picture(1, 1, {0, 0, 0, 255}), Filter::Point));
  return black;
}

Texture::~Texture() { FreeHandle(); }

void Texture::FreeHandle() const {
  if (m_handle && m_session == Gpu::Session()) Gpu::Get().FreeTexture(m_handle);
  m_handle = 0;
}

void Texture::Update(Picture picture) {
  FreeHandle();
  m_width = picture.Width();
  m_height = picture.Height();
  m_source = std::make_shared<Source>(std::move(picture), m_filter);
}

uint32_t Texture::GpuHandle() const {
  if (m_handle && m_session == Gpu::Session()) return m_handle;
  m_session = Gpu::Session();
  const std::vector<Pixels> copies = m_source->Take();
  Gpu& gpu = Gpu::Get();
  m_handle =
      gpu.CreateTexture(copies[0].width, copies[0].height, int(copies.size()), Gpu::Format::Color, m_filter);
  for (size_t i = 0; i < copies.size(); ++i) {
    const Pixels& pixels = copies[i];
    gpu.UpdateTexture(m_handle, int(i), {0, 0, pixels.width, pixels.height}, Gpu::Format::Color,
                      pixels.rows.get());
  }
  return m_handle;
}

}  // namespace engine
