#include "engine/draw/Texture.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <mutex>
#include <optional>

#include "engine/base/Guard.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Sheets.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"

namespace engine {
namespace {

// Sprites have 4 pixels of room on their page: halved more often, neighbours would show.
constexpr int kMostHalvings = 2;
constexpr double kStaysUnseen = 10;  // seconds; what was seen a moment ago is often seen again

std::deque<std::weak_ptr<const Texture>> s_loaded;  // and perhaps not yet on the chip
uint64_t s_lastPicture = 0;                         // the frame that was drawn last
bool s_dropsUnseen = false;

// A file's picture on the chip.
struct OnChip {
  const Texture* texture;
  Sheet sheet;
  uint64_t seenInFrame;
  double seenAt;
};
std::vector<OnChip>& AllOnChip() {
  static auto& all = *new std::vector<OnChip>;  // textures may outlive every other static
  return all;
}
std::vector<OnChip>::iterator FindOnChip(const Texture* texture) {
  return std::find_if(AllOnChip().begin(), AllOnChip().end(),
                      [texture](const OnChip& each) { return each.texture == texture; });
}

Gpu::Format FormatOf(const ChipPicture& picture) {
  switch (picture.BlockSide()) {
    case 4:
      return Gpu::Format::Blocks4;
    case 5:
      return Gpu::Format::Blocks5;
    case 6:
      return Gpu::Format::Blocks6;
    default:
      return Gpu::Format::Color;
  }
}

}  // namespace

// Where the pixels come from. Those of a file are read on the pool as soon as it is loaded, or by whoever draws it
// before that, and are dropped once the chip has them; when they are needed again, the file is read again.
class Texture::Source {
 public:
  explicit Source(std::string file) : m_file(std::move(file)) {}
  explicit Source(Picture made) : m_made(std::move(made)) {}

  const std::string& File() const { return m_file; }  // empty: made by code
  void PrepareAhead(std::string_view bytes) {
    std::lock_guard lock(m_mutex);
    if (!m_wasPrepared) Read(bytes);
  }
  bool WasPrepared() const { return m_wasPrepared; }
  ChipPicture Take(Filter filter) {
    if (m_file.empty()) return ChipPicture::Of(m_made, filter == Filter::Smooth ? kMostHalvings : 0);
    std::lock_guard lock(m_mutex);
    if (!m_ready) Read(Content::Find(std::string(Folder) + m_file).value_or(""));
    ChipPicture taken = std::move(*m_ready);
    m_ready.reset();
    return taken;
  }
  size_t BlockBytes() const { return m_blockBytes; }  // before it was unpacked

  static void FreeUnseen() {
    const bool all = std::exchange(s_dropsUnseen, false);
    const double now = Time::Real();
    std::vector<const Texture*> unseen;
    for (const OnChip& each : AllOnChip()) {
      if (each.seenInFrame < s_lastPicture && (all || now - each.seenAt > kStaysUnseen))
        unseen.push_back(each.texture);
    }
    for (const Texture* texture : unseen) texture->FreeHandle();
  }

 private:
  void Read(std::string_view bytes) {
    const bool isRead = Guarded("picture", [&] {
      if (!ChipPicture::IsEncoded(bytes)) {
        m_ready = ChipPicture::Of(*Picture::Decode({}, bytes), kMostHalvings);
        m_blockBytes = m_ready->Size();
        return;
      }
      m_ready = ChipPicture::Decode(bytes);
      m_blockBytes = m_ready->Size();
      if (!Gpu::Get().Reads(FormatOf(*m_ready))) m_ready = m_ready->Unpacked();
    });
    if (!isRead) m_ready = ChipPicture::Of(Picture(1, 1), 0);
    m_wasPrepared = true;
  }

  const std::string m_file;
  const Picture m_made;
  std::mutex m_mutex;
  std::optional<ChipPicture> m_ready;
  size_t m_blockBytes = 0;
  std::atomic<bool> m_wasPrepared = false;
};

std::shared_ptr<const Texture> Texture::Decode(std::string_view name, std::string_view bytes) {
  const PictureSize size = ReadPictureSize(bytes);
  std::shared_ptr<Texture> texture(new Texture(size.width, size.height, Filter::Smooth));
  texture->m_source = std::make_shared<Source>(std::string(name));
  if (Gpu::Session()) {
    RunOnPool([source = texture->m_source, file = std::string(bytes)] { source->PrepareAhead(file); });
    s_loaded.push_back(texture);
  }
  return texture;
}

void Texture::SendOneAhead() {
  if (Drawing::HasChanged()) s_lastPicture = Time::Frame();
  Source::FreeUnseen();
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
  if (auto at = FindOnChip(this); at != AllOnChip().end()) AllOnChip().erase(at);
}

void Texture::Update(Picture picture) {
  FreeHandle();
  m_width = picture.Width();
  m_height = picture.Height();
  m_source = std::make_shared<Source>(std::move(picture));
}

uint32_t Texture::GpuHandle() const {
  if (m_handle && m_session == Gpu::Session()) {
    if (auto at = FindOnChip(this); at != AllOnChip().end())
      at->seenInFrame = Time::Frame(), at->seenAt = Time::Real();
    return m_handle;
  }
  FreeHandle();
  m_session = Gpu::Session();
  const ChipPicture picture = m_source->Take(m_filter);
  const Gpu::Format format = FormatOf(picture);
  const ChipPicture::Copy& whole = picture.Copies()[0];
  Gpu& gpu = Gpu::Get();
  m_handle = gpu.CreateTexture(whole.width, whole.height, int(picture.Copies().size()), format, m_filter);
  for (int i = 0; const ChipPicture::Copy& copy : picture.Copies())
    gpu.UpdateTexture(m_handle, i++, {0, 0, copy.width, copy.height}, format, picture.Bytes(copy));
  if (!m_source->File().empty() && m_session) {
    const Sheet sheet{m_source->File(), m_width, m_height, m_source->BlockBytes(), picture.Size()};
    AllOnChip().push_back({this, sheet, Time::Frame(), Time::Real()});
  }
  return m_handle;
}

// ---------------------------------------------------------------- sheets

std::vector<Sheet> SheetsOnChip() {
  std::vector<Sheet> sheets;
  for (const OnChip& each : AllOnChip()) {
    sheets.push_back(each.sheet);
    sheets.back().isSeen = each.seenInFrame >= s_lastPicture;
  }
  std::sort(sheets.begin(), sheets.end(), [](const Sheet& a, const Sheet& b) { return a.bytes > b.bytes; });
  return sheets;
}

void DropUnseenSheets() { s_dropsUnseen = true; }

}  // namespace engine
