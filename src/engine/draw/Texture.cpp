#include "engine/draw/Texture.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <optional>

#include "engine/base/Guard.h"
#include "engine/content/Package.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/SheetShape.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"

namespace engine {
namespace {

// Sprites have 4 pixels of room on their page: halved more often, neighbours would show.
constexpr int kMostHalvings = 2;

constexpr size_t kBytesAFrame = 4 << 20;  // that go to the chip: a large sheet would hold up a frame
constexpr size_t kPixelsAhead = 8 << 20;  // read and not yet on the chip: two large sheets

// A file's picture that the chip hasn't yet. What is seen goes first.
struct OnItsWay {
  const Texture* texture;
  uint64_t missedInFrame = 0;
  bool isRead = false;  // or the pool is about to
};
std::vector<OnItsWay>& AllOnTheirWay() {
  static auto& all = *new std::vector<OnItsWay>;  // textures may outlive every other static
  return all;
}
template <class Condition>
std::vector<OnItsWay>::iterator FindMostWanted(Condition fits) {
  std::vector<OnItsWay>& all = AllOnTheirWay();
  auto most = all.end();
  for (auto each = all.begin(); each != all.end(); ++each) {
    if (fits(*each) && (most == all.end() || each->missedInFrame > most->missedInFrame)) most = each;
  }
  return most;
}
bool s_sheetsComeLater = false;

uint64_t s_lastPicture = 0;  // the frame that was drawn last
size_t s_keptBytes = kSheetsKept;

// A file's picture on the chip.
struct TextureOnChip {
  const Texture* texture;
  Sheet sheet;
  uint64_t seenInFrame;
};
std::vector<TextureOnChip>& AllOnChip() {
  static auto& all = *new std::vector<TextureOnChip>;  // textures may outlive every other static
  return all;
}
std::vector<TextureOnChip>::iterator FindOnChip(const Texture* texture) {
  return std::find_if(AllOnChip().begin(), AllOnChip().end(),
                      [texture](const TextureOnChip& each) { return each.texture == texture; });
}

}  // namespace

// Where the pixels come from. Those of a file are read on the pool as soon as it is loaded, or by whoever draws it
// before that, and are dropped once the chip has them; when they are needed again, the file is read again: that of the
// package it was loaded from, as a newer one may have its sprites elsewhere.
class Texture::Source {
 public:
  explicit Source(std::string file) : m_file(std::move(file)), m_package(PackageOf(Path())) {}
  explicit Source(Picture made) : m_made(std::move(made)) {}

  const std::string& File() const { return m_file; }  // empty: made by code
  // Only a few at a time: unpacked, all sheets of a place would take more memory than the game itself.
  static void ReadSomeOnPool() {
    const auto pixels = [](const OnItsWay& each) {
      return size_t(each.texture->Width()) * size_t(each.texture->Height());
    };
    size_t ahead = 0;
    for (const OnItsWay& each : AllOnTheirWay()) ahead += each.isRead ? pixels(each) : 0;
    while (ahead < kPixelsAhead) {
      const auto next = FindMostWanted([](const OnItsWay& each) { return !each.isRead; });
      if (next == AllOnTheirWay().end()) return;
      next->isRead = true;
      ahead += pixels(*next);
      const std::shared_ptr<Source> source = next->texture->m_source;
      source->m_wasPrepared = false;
      RunOnPool([source, other = source->m_package ? "" : std::string(source->Find())] {
        std::lock_guard lock(source->m_mutex);
        if (!source->m_wasPrepared) source->Read(source->m_package ? source->Find() : other);
      });
    }
  }
  std::string Path() const { return std::string(Folder) + m_file; }
  std::string_view Find() const {
    return (m_package ? m_package->Find(Path()) : Content::Find(Path())).value_or("");
  }
  bool WasPrepared() const { return m_wasPrepared; }

  // Sends some rows, or all of them, and returns how many bytes that were. The texture has its handle with the last.
  size_t Send(const Texture& texture, size_t most) {
    Gpu& gpu = Gpu::Get();
    if (!m_sending) m_sending = Take(texture.m_filter);
    const std::vector<ChipPicture::Copy>& copies = m_sending->Copies();
    const Gpu::Format format = FormatOf(*m_sending);
    if (!m_handle || m_session != Gpu::Session()) {
      m_session = Gpu::Session();
      m_handle =
          gpu.CreateTexture(copies[0].width, copies[0].height, int(copies.size()), format, texture.m_filter);
      m_next = {};
    }
    const size_t sent = SendRows(m_handle, *m_sending, m_next, most);
    if (m_next.copy < int(copies.size())) return sent;
    texture.m_handle = std::exchange(m_handle, 0);
    texture.m_session = m_session;
    if (!m_file.empty() && m_session) {
      const Sheet sheet{m_file, texture.m_width, texture.m_height, m_blockBytes, m_sending->Size()};
      if (auto at = FindOnChip(&texture); at != AllOnChip().end()) AllOnChip().erase(at);  // of a chip before
      AllOnChip().push_back({&texture, sheet, Time::Frame()});
    }
    m_sending.reset();
    return sent;
  }
  void StopSending() {
    if (m_handle && m_session == Gpu::Session()) Gpu::Get().FreeTexture(m_handle);
    m_handle = 0;
    m_sending.reset();
  }

  // Where the chip reads no blocks, a sheet takes some six times as much. Home below a level's card shows 120 MB there:
  // with less, whatever leaves for a moment, as the banners below the card do, would be read again each time.
  static void FreeUnseen() {
    constexpr size_t kMoreUnpacked = 4;
    size_t held = 0, packed = 0;
    for (const TextureOnChip& each : AllOnChip()) held += each.sheet.unpacked, packed += each.sheet.bytes;
    const size_t most = held > packed ? kMoreUnpacked * s_keptBytes : s_keptBytes;
    while (held > most) {
      const auto oldest = std::ranges::min_element(AllOnChip(), {}, &TextureOnChip::seenInFrame);
      if (oldest->seenInFrame >= s_lastPicture) return;
      held -= oldest->sheet.unpacked;
      oldest->texture->FreeHandle();
    }
  }

 private:
  ChipPicture Take(Filter filter) {
    if (m_file.empty()) return ChipPicture::Of(m_made, filter == Filter::Smooth ? kMostHalvings : 0);
    std::lock_guard lock(m_mutex);
    if (!m_ready) Read(Find());
    ChipPicture taken = std::move(*m_ready);
    m_ready.reset();
    return taken;
  }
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
  const std::shared_ptr<const Package> m_package;  // null: it lies in none
  const Picture m_made;
  std::mutex m_mutex;
  std::optional<ChipPicture> m_ready;
  size_t m_blockBytes = 0;
  std::atomic<bool> m_wasPrepared = false;

  // While it goes to the chip.
  std::optional<ChipPicture> m_sending;
  uint32_t m_handle = 0, m_session = 0;
  NextRows m_next;
};

std::shared_ptr<const Texture> Texture::Decode(std::string_view name, std::string_view bytes) {
  const PictureSize size = ReadPictureSize(bytes);
  std::shared_ptr<Texture> texture(new Texture(size.width, size.height, Filter::Smooth));
  texture->m_source = std::make_shared<Source>(std::string(name));
  texture->m_shape = Load<SheetShape>(name);
  if (Gpu::Session()) {
    AllOnTheirWay().push_back({texture.get()});
    Source::ReadSomeOnPool();
  }
  return texture;
}

void Texture::SendOneAhead() {
  if (Drawing::HasChanged()) s_lastPicture = Time::Frame();
  Source::FreeUnseen();
  std::vector<OnItsWay>& all = AllOnTheirWay();
  for (size_t sent = 0; sent < kBytesAFrame;) {
    const auto next = FindMostWanted(
        [](const OnItsWay& each) { return each.isRead && each.texture->m_source->WasPrepared(); });
    if (next == all.end()) break;
    const Texture* texture = next->texture;
    sent += texture->m_source->Send(*texture, kBytesAFrame - sent);
    if (texture->m_handle) all.erase(next);
  }
  Source::ReadSomeOnPool();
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
  if (std::erase_if(AllOnTheirWay(), [this](const OnItsWay& each) { return each.texture == this; }))
    m_source->StopSending();
}

void Texture::Update(Picture picture) {
  FreeHandle();
  m_width = picture.Width();
  m_height = picture.Height();
  const bool isSolid =
      std::ranges::all_of(picture.Pixels(), [](const Picture::Pixel& pixel) { return pixel.a == 255; });
  m_shape = nullptr;
  if (isSolid) {
    auto shape = std::make_shared<SheetShape>();
    shape->solid = {{0, 0, float(m_width), float(m_height)}};
    m_shape = std::move(shape);
  }
  m_source = std::make_shared<Source>(std::move(picture));
}

bool Texture::IsOnChip() const { return m_handle && m_session == Gpu::Session(); }

void Texture::KeepOnChip() const {
  if (auto at = FindOnChip(this); at != AllOnChip().end()) at->seenInFrame = Time::Frame();
}

uint32_t Texture::GpuHandle() const {
  if (IsOnChip()) {
    KeepOnChip();
    return m_handle;
  }
  std::vector<OnItsWay>& all = AllOnTheirWay();
  auto at =
      std::find_if(all.begin(), all.end(), [this](const OnItsWay& each) { return each.texture == this; });
  if (s_sheetsComeLater && !m_source->File().empty()) {
    if (at == all.end()) {
      FreeHandle();
      at = all.insert(all.end(), {this});
    }
    at->missedInFrame = Time::Frame();
    Source::ReadSomeOnPool();
    return 0;
  }
  if (at == all.end()) {
    FreeHandle();
  } else {
    all.erase(at);
    Source::ReadSomeOnPool();  // what is drawn next, in the meantime
  }
  m_source->Send(*this, SIZE_MAX);
  return m_handle;
}

// ---------------------------------------------------------------- sheets

std::vector<Sheet> SheetsOnChip() {
  std::vector<Sheet> sheets;
  for (const TextureOnChip& each : AllOnChip()) {
    sheets.push_back(each.sheet);
    sheets.back().isSeen = each.seenInFrame >= s_lastPicture;
  }
  std::sort(sheets.begin(), sheets.end(), [](const Sheet& a, const Sheet& b) { return a.bytes > b.bytes; });
  return sheets;
}

void KeepSheets(size_t bytes) { s_keptBytes = bytes; }

bool LetSheetsComeLater(bool later) { return std::exchange(s_sheetsComeLater, later); }
bool DoSheetsComeLater() { return s_sheetsComeLater; }

}  // namespace engine
