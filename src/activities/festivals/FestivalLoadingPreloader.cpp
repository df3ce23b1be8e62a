/*
 * Keeps a manifest of the active and the next festival for the loading page, and has a picture cut
 * and cached for each. Refresh drives it: it rebuilds the list, notes the clocks, saves, and then
 * fetches entries without a hash and verifies those with one. Downloads and pool work end later,
 * when the list may have been rebuilt, so their results are written through Kept and saved again.
 * m_downloading and m_verified keep repeated refreshes from starting the same work twice.
 */
#include "activities/festivals/FestivalLoadingPreloader.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "activities/festivals/FestivalSkinTable.h"
#include "app/device/PlatformPropertyManager.h"
#include "assets/AssetManager.h"
#include "config/GameSettings.h"
#include "config/GlobalConfig.h"
#include "core/SerialQueue.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "player/User.h"

namespace activities {

using assets::AssetManager;
using assets::FestivalLoadingCache;
using core::DateTime;
using player::User;

static std::string PictureOf(const std::string& skin) { return "ui_loading_bg_" + skin; }
static std::string GroupOf(const std::string& skin) { return "hotfix_loading_" + skin; }

// The order matters: ListFestivals gives m_manifest a value even when nothing could be read, and
// TakeTime and Save use it without asking.
void FestivalLoadingPreloader::Refresh() {
  if (!AssetManager::IsInited() || config::GameTable::FestivalSkinTableAsset.IsEmpty()) return;
  if (!m_manifest) m_manifest = FestivalLoadingCache::Read();
  ListFestivals();
  TakeTime();
  Save();
  for (const Entry& entry : m_manifest->entries) {
    if (entry.hash.empty()) {
      Fetch(entry);
    } else if (m_verified.insert(entry.hash).second) {
      Verify(entry).Start();
    }
  }
  // A picture is written before its hash reaches the manifest, and until then it would look
  // unused. So the cleanup waits for a refresh with no group in m_downloading.
  if (m_downloading.empty()) FestivalLoadingCache::RemoveUnusedImages(*m_manifest);
}

// What is known of a festival that stays on the list is kept.
void FestivalLoadingPreloader::ListFestivals() {
  const FestivalQuery now{.time = User::Instance().AppTime,
                          .country = app::PlatformPropertyManager::Instance().GetLocaleCountry(),
                          .feature = FestivalSkinFeatureId::Loading};
  // The new manifest begins as a copy, so the pair of clock readings survives; the entries alone
  // are built anew.
  const Manifest before = m_manifest.value_or(Manifest());
  Manifest next = before;
  next.product = config::GlobalConfig::Instance().BUNDLE_NAME;
  next.appVersion = next.resourceVersion = config::GameSettings::Get().buildVersion;
  next.groupId = now.group;
  next.country = now.country;
  next.entries.clear();
  // A hash is taken over only for the same country, group and resource version. After an update of
  // the game each entry starts with an empty hash and its picture is made again.
  const bool isSamePlace = before.country == next.country && before.groupId == next.groupId &&
                           before.resourceVersion == next.resourceVersion;
  const auto& table = config::GameTable::FestivalSkinTableAsset;
  for (const FestivalSkinTableData* row : {table.GetActiveFestival(now), table.GetNextFestival(now)}) {
    if (!row) continue;
    Entry entry{row->id, row->skin_name, row->ParsedStartTime().Ticks(), row->ParsedEndTime().Ticks(), ""};
    const auto isSame = [&](const Entry& old) {
      return old.id == entry.id && old.skin == entry.skin && old.startTicks == entry.startTicks &&
             old.endTicks == entry.endTicks;
    };
    const auto old = std::ranges::find_if(before.entries, isSame);
    if (isSamePlace && old != before.entries.end()) entry.hash = old->hash;
    next.entries.push_back(std::move(entry));
  }
  m_manifest = std::move(next);
}

// The phone's clock and the game's, at one moment: by them the next start knows what time it is.
void FestivalLoadingPreloader::TakeTime() {
  constexpr double kDrift = 5;  // seconds
  const User& user = User::Instance();
  if (!user.AppTimeIsValid) return;
  const DateTime utc = DateTime::UtcNow(), now = user.AppTime;
  const core::TimeSpan drift{m_manifest->appTimeTicks + (utc.Ticks() - m_manifest->utcTicks) - now.Ticks()};
  if (m_manifest->clockValid && std::abs(drift.TotalSeconds()) <= kDrift) return;
  m_manifest->clockValid = true;
  m_manifest->appTimeTicks = now.Ticks();
  m_manifest->utcTicks = utc.Ticks();
}

// Compares the text with what was last posted, so a refresh without news costs no write. The job
// gets its own copy, since m_manifest may change before the queue comes to it.
void FestivalLoadingPreloader::Save() {
  const std::string json = engine::ToJson(*m_manifest).Dump();
  if (json == m_savedJson) return;
  core::SerialQueue::Post([manifest = *m_manifest] { FestivalLoadingCache::Save(manifest); });
  m_savedJson = json;
}

// ---------------------------------------------------------------- the pictures

FestivalLoadingPreloader::Entry* FestivalLoadingPreloader::Kept(const Entry& entry) {
  const auto at = std::ranges::find_if(m_manifest->entries, [&](const Entry& other) {
    return other.id == entry.id && other.startTicks == entry.startTicks && other.skin == entry.skin;
  });
  return at == m_manifest->entries.end() ? nullptr : &*at;
}

// Takes the entry by value, because the list it came from can be replaced while the pool reads the
// file. If the picture can't be read, its hash is forgotten in both places and the group is
// fetched again.
engine::Task<> FestivalLoadingPreloader::Verify(Entry entry) {
  const auto read = [entry] { return FestivalLoadingCache::ReadImage(entry).has_value(); };
  if (co_await engine::OnPool(read)) co_return;
  m_verified.erase(entry.hash);
  Entry* kept = Kept(entry);
  if (!kept) co_return;
  kept->hash.clear();
  Save();
  Fetch(entry);
}

void FestivalLoadingPreloader::Fetch(const Entry& entry) {
  const std::string group = GroupOf(entry.skin);
  // The group is marked before its download starts. A failure takes the mark away, so the next
  // Refresh tries again; a success leaves it.
  if (!AssetManager::IsGroupValid(group) || !m_downloading.insert(group).second) return;
  AssetManager::StartDownloadGroup(
      group, [=, this] { PrepareImage(entry).Start(); }, [=, this] { m_downloading.erase(group); });
}

engine::Task<> FestivalLoadingPreloader::PrepareImage(Entry entry) {
  const std::string name = PictureOf(entry.skin);
  const auto sprite = AssetManager::LoadSprite(name);
  std::string sheetName = "Loading" + entry.skin + "1";
  // Index 7 is the first letter after "Loading": skin "candy" gives "LoadingCandy1".
  sheetName[7] = char(std::toupper(sheetName[7]));
  const auto sheet = co_await AssetManager::LoadAssetAsync<engine::Picture>(sheetName);
  if (!sprite || !sheet) throw std::runtime_error("Missing " + name);
  const engine::Rect uv = sprite->DrawnUv();
  const float width = float(sheet->Width()), height = float(sheet->Height());
  // Runs on the pool with the sheet and plain numbers; the sprite was asked for its place before.
  const auto write = [sheet, uv, width, height] {
    const int x = int(std::lround(uv.x * width)), w = int(std::lround(uv.width * width));
    const int h = int(std::lround(uv.height * height));
    // The sprite's y counts from the bottom and the cut from the top: y 0.1 and height 0.5 on a
    // sheet of 1000 start at row 400.
    const int y = int(std::lround((1 - uv.y - uv.height) * height));
    return FestivalLoadingCache::WriteImage(sheet->Part(x, y, w, h).ToPng());
  };
  const std::string hash = co_await engine::OnPool(write);
  Entry* kept = Kept(entry);
  if (!kept) co_return;
  kept->hash = hash;
  // Marked as verified at once, so the next Refresh doesn't read back what was just written.
  m_verified.insert(hash);
  Save();
  engine::LogInfo("[FestivalLoading] Cached for next launch: " + entry.skin);
}

}  // namespace activities
