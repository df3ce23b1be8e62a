/*
 * Keeps a JSON manifest and PNG pictures, named by the SHA-256 of their bytes, in one folder.
 * WriteImage returns the hash that an entry must carry before Save stores the manifest; at a later
 * start Read, Select and ReadImage lead from the manifest to the entry of the moment and its
 * bytes. Reading gives nothing when something doesn't hold, while writing can throw.
 */
#include "assets/FestivalLoadingCache.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "config/GameSettings.h"
#include "config/GlobalConfig.h"
#include "core/utils/Digests.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace assets {

using engine::Files;

namespace {

constexpr size_t kMaxManifestBytes = 65536, kMaxImageBytes = 16 << 20;
constexpr uint32_t kMaxSide = 4096, kMaxPixels = 8 << 20;
constexpr int64_t kLastTick = 3155378975999999999;  // of the year 9999
constexpr std::string_view kSignature = "\x89PNG\r\n\x1A\n";

std::string ManifestPath() { return FestivalLoadingCache::DirectoryPath() + "/manifest.json"; }
std::string ImagePath(const std::string& hash) {
  return FestivalLoadingCache::DirectoryPath() + "/" + hash + ".png";
}

// A file that isn't larger than it may be.
std::optional<std::string> ReadSmall(const std::string& path, size_t maxBytes) {
  // With the error code a missing file gives nothing instead of an exception, and the size is
  // known before anything is loaded.
  std::error_code error;
  const auto size = std::filesystem::file_size(path, error);
  if (error || size > maxBytes) return {};
  return Files::Read(path);
}

// The hash becomes a file name, so what comes from the manifest can't bring slashes or dots into
// the path.
bool IsHash(std::string_view hash) {
  return hash.size() == 64 && hash.find_first_not_of("0123456789abcdef") == hash.npos;
}

uint32_t ReadBigEndian(std::string_view bytes, size_t offset) {
  uint32_t value = 0;
  // Without the cast a byte above 0x7F would be sign-extended where char is signed, and would set
  // all the higher bits.
  for (size_t i = 0; i < 4; ++i) value = value << 8 | uint8_t(bytes[offset + i]);
  return value;
}

void ValidatePng(std::string_view bytes) {
  if (bytes.size() < 24 || bytes.size() > kMaxImageBytes || !bytes.starts_with(kSignature)) {
    throw std::runtime_error("Invalid PNG");
  }
  // In a PNG 8 bytes of signature and 8 of chunk length and type come before the width, and the
  // height follows it: hence the minimum of 24 bytes.
  const uint32_t width = ReadBigEndian(bytes, 16), height = ReadBigEndian(bytes, 20);
  const bool fits = width >= 1 && height >= 1 && width <= kMaxSide && height <= kMaxSide;
  // Sides of at most 4096 can't overflow the 32-bit product. 4096 by 2048 is just allowed, 4096 by
  // 2049 is not.
  if (!fits || width * height > kMaxPixels) throw std::runtime_error("Loading image dimensions exceed limit");
}

}  // namespace

std::string FestivalLoadingCache::DirectoryPath() {
  return Files::PersistentFolder() + "/festival-loading-v1";
}

std::optional<FestivalLoadingCache::Manifest> FestivalLoadingCache::Read() {
  try {
    const auto text = ReadSmall(ManifestPath(), kMaxManifestBytes);
    if (!text) return {};
    Manifest manifest;
    engine::FromJson(engine::Json::Parse(*text, ManifestPath()), manifest);
    const std::string product = config::GlobalConfig::Instance().BUNDLE_NAME;
    const bool isOurs = manifest.schema == 1 && manifest.product == product &&
                        manifest.appVersion == config::GameSettings::Get().buildVersion;
    return isOurs ? std::optional(std::move(manifest)) : std::nullopt;
  } catch (const std::exception& e) {
    engine::LogWarning(std::string("[FestivalLoading] Invalid cache: ") + e.what());
    return {};
  }
}

const FestivalLoadingCache::Entry* FestivalLoadingCache::Select(const Manifest& manifest, int64_t utcTicks) {
  // The game's time is the saved one plus what the phone's clock has counted since: saved at 1000
  // and 400, a phone at 450 means 1050. A phone clock set back before the saved moment selects
  // nothing.
  const bool isTrusted = manifest.clockValid && manifest.utcTicks > 0 && manifest.appTimeTicks > 0 &&
                         utcTicks >= manifest.utcTicks;
  const int64_t passed = isTrusted ? utcTicks - manifest.utcTicks : 0;
  // Compared by subtraction, because the sum could overflow before it was checked.
  if (!isTrusted || kLastTick - manifest.appTimeTicks < passed) return nullptr;
  const int64_t now = manifest.appTimeTicks + passed;
  for (const Entry& entry : manifest.entries) {
    // The end is exclusive and the first match wins. An entry without a stored picture is passed
    // over, so a later one can still hold. The pointer leads into the manifest and lives no longer
    // than it.
    if (entry.startTicks <= now && now < entry.endTicks && IsHash(entry.hash)) return &entry;
  }
  return nullptr;
}

void FestivalLoadingCache::Save(const Manifest& manifest) {
  std::filesystem::create_directories(DirectoryPath());
  Files::Write(ManifestPath(), engine::ToJson(manifest).Dump());
}

std::string FestivalLoadingCache::WriteImage(std::string_view png) {
  ValidatePng(png);
  const std::string hash = core::Utility::GenerateSHA256(png);
  std::filesystem::create_directories(DirectoryPath());
  Files::Write(ImagePath(hash), png);
  return hash;
}

std::optional<std::string> FestivalLoadingCache::ReadImage(const Entry& entry) {
  if (!IsHash(entry.hash)) return {};
  auto bytes = ReadSmall(ImagePath(entry.hash), kMaxImageBytes);
  if (!bytes || core::Utility::GenerateSHA256(*bytes) != entry.hash) return {};
  return bytes;
}

void FestivalLoadingCache::RemoveUnusedImages(const Manifest& manifest) {
  std::error_code error;
  // Collected first and deleted afterwards, so that the folder doesn't change while it is being
  // walked.
  std::vector<std::string> unused;
  for (const auto& file : std::filesystem::directory_iterator(DirectoryPath(), error)) {
    // A shorter name, such as the manifest's, is taken whole and then fails IsHash, so it stays.
    const std::string name = file.path().filename().string(), hash = name.substr(0, 64);
    const bool isUsed = name == hash + ".png" && std::any_of(manifest.entries.begin(), manifest.entries.end(),
                                                             [&](const Entry& e) { return e.hash == hash; });
    if (IsHash(hash) && !isUsed) unused.push_back(file.path().string());
  }
  for (const std::string& path : unused) Files::Delete(path);
}

}  // namespace assets
