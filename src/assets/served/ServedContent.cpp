/*
 * Supplies AssetManager with content from servers while the game runs. Begin creates the object
 * and gives it to AssetManager; s_current only points to it. Update and UpdateLevels look for
 * newer versions, while BeforeTables and BeforeScreen let the start wait for groups listed in
 * m_coming. Fetching a group and taking it into use are separate steps, so something new can
 * arrive without changing what is on show. UseServer has to come before Begin, which reads the
 * address once.
 */
#include "assets/served/ServedContent.h"

#include "assets/AssetManager.h"
#include "config/CdnVersion.h"
#include "config/GameSettings.h"
#include "core/http/HttpClient.h"
#include "core/While.h"
#include "engine/content/Package.h"
#include "engine/loop/Time.h"

namespace assets {
namespace {

using config::GameSettings;
using engine::Task;
using engine::Time;

constexpr double kBetweenQuestions = 60;  // seconds

std::string s_server;
ServedContent::IsConnected s_isConnected = nullptr;  // once it has begun
ServedContent* s_current = nullptr;

// What a server sends decides over the game.
std::vector<std::string> Servers() {
  const GameSettings& build = GameSettings::Get();
  std::vector<std::string> servers{build.defaultHostServer, build.fallbackHostServer};
  if (!s_server.empty()) servers = {s_server};
  std::erase_if(servers, [](const std::string& each) { return !core::IsSafeAddress(each); });
  return servers;
}

std::string LevelCode() {
  const GameSettings& build = GameSettings::Get();
  return build.buildVersion + "-" + build.buildVersionCode;
}

}  // namespace

ServedContent::ServedContent(const std::vector<std::string>& servers)
    : m_first(FirstPackageName, {servers, config::CdnVersion()}),
      m_levels(LevelPackageName, {servers, LevelCode()}) {}

ServedContent::~ServedContent() {
  // When a second Begin replaces the supply, s_current already points to the new object, and the
  // old one must not clear it.
  if (s_current == this) s_current = nullptr;
}

void ServedContent::UseServer(std::string address) { s_server = std::move(address); }

ServedContent* ServedContent::Current() { return s_current; }

void ServedContent::Begin(IsConnected isConnected) {
  s_isConnected = isConnected;
  auto content = std::make_unique<ServedContent>(Servers());
  if (!content->m_first.Begin()) return;
  content->m_levels.Begin();
  // Has to be set before the move below, which leaves content empty.
  s_current = content.get();
  // The callback can outlive this object, so it captures nothing and asks s_current. The path
  // doesn't tell its package, so both are given it.
  engine::Package::WhenSpoilt([](const std::string& path) {
    if (!s_current) return;
    s_current->m_first.DeleteFile(path);
    s_current->m_levels.DeleteFile(path);
  });
  AssetManager::SetSupply(std::move(content));
  s_current->Update().Start();
}

// ---------------------------------------------------------------- the start

Task<> ServedContent::Await(std::string group) {
  const double begin = Time::Real();
  m_awaited = std::move(group);
  // Asks by m_awaited because group has been moved from.
  const auto hasEnded = [this] { return !m_coming.contains(m_awaited); };
  co_await engine::Until(hasEnded, m_patience, m_life.Token());
  m_awaited.clear();
  // All waits draw on the same patience: with 8 seconds left, a wait of 3 leaves 5 for the next.
  m_patience -= float(Time::Real() - begin);
}

Task<> ServedContent::BeforeTables() {
  if (s_current && s_current->m_coming.contains(kFirst)) co_await s_current->Await(kFirst);
}

Task<> ServedContent::Bring(std::string group) {
  m_coming.insert(group);
  co_await DownloadGroup(group, DownloadPriority::Normal, true);
  // Erased whether or not the download succeeded, so a failure ends the wait in Await as well.
  m_coming.erase(group);
}

void ServedContent::BringFirst(const std::string& group) {
  if (s_current && s_isConnected()) s_current->m_first.Fetch(group, DownloadPriority::Normal, true).Start();
}

Task<> ServedContent::BeforeScreen(std::string group) {
  if (!s_current) co_return;
  // Comes before IsGroupHere, which would settle on the outdated version for the rest of the run.
  if (s_current->m_first.CanBeTaken(group)) co_await s_current->m_first.Take(group);
  if (s_current->IsGroupHere(group)) co_return;
  // Started apart from the wait, so the download goes on when patience runs out and the screen
  // opens without it.
  s_current->Bring(group).Start();
  co_await s_current->Await(std::move(group));
}

float ServedContent::FirstPackageProgress() { return m_awaited.empty() ? 1 : m_first.Progress(m_awaited); }

// ---------------------------------------------------------------- newer versions

Task<> ServedContent::Update() {
  // The time is noted before the question is sent, so a failed one also holds off the next for a
  // minute. An attempt without a connection doesn't count.
  if (m_isAsking || Time::Real() - m_askedAt < kBetweenQuestions || !s_isConnected()) co_return;
  const core::While isAsking(m_isAsking);
  m_askedAt = Time::Real();
  const std::string version = co_await m_first.AskVersion();
  if (version.empty()) co_return;
  const bool isKnown = co_await m_first.Learn(version);
  if (!isKnown) co_return;

  if (!m_first.IsNewest(kFirst)) {
    m_coming.insert(kFirst);
    co_await m_first.Fetch(kFirst, DownloadPriority::Normal, true);
    // Tables that have been read stay as they are: the next start takes the new ones.
    if (m_awaited == kFirst) co_await m_first.Take(kFirst);
    // Only after Take, since this is what lets BeforeTables go on: otherwise the old tables could
    // be read first.
    m_coming.erase(kFirst);
  }
  // Refreshes only groups that are here already, one after another and at low priority. They are
  // fetched but not taken into use here.
  for (const std::string& group : m_first.Groups()) {
    if (m_first.IsHere(group) && !m_first.IsNewest(group))
      co_await m_first.Fetch(group, DownloadPriority::Low, true);
  }
}

// The list alternates group and version: "1,105,2,110" gives "110" for group "2". Empty parts are
// skipped, a last part without a partner is ignored, and an unknown group gives an empty string.
std::string ServedContent::DecodeRemoteLevelVersion(std::string_view list, std::string_view playersGroup) {
  std::vector<std::string_view> parts;
  while (!list.empty()) {
    const size_t end = std::min(list.find(','), list.size());
    if (end > 0) parts.push_back(list.substr(0, end));
    // Without a comma end is the whole length, and the limit keeps the step over the comma from
    // passing the end of the view.
    list.remove_prefix(std::min(end + 1, list.size()));
  }
  for (size_t i = 0; i + 1 < parts.size(); i += 2) {
    if (parts[i] == playersGroup) return std::string(parts[i + 1]);
  }
  return {};
}

Task<> ServedContent::UpdateLevels(int playersGroup) {
  if (m_isAskingForLevels || Time::Real() - m_levelsAskedAt < kBetweenQuestions) co_return;
  if (!s_isConnected()) co_return;
  const core::While isAsking(m_isAskingForLevels);
  m_levelsAskedAt = Time::Real();
  const std::string list = co_await m_levels.AskVersion();
  std::string version = DecodeRemoteLevelVersion(list, std::to_string(playersGroup));
  // The entry for "0" serves players whose own group isn't in the list.
  if (version.empty()) version = DecodeRemoteLevelVersion(list, "0");
  if (version.empty()) co_return;
  const bool isKnown = co_await m_levels.Learn(version);
  if (!isKnown || m_levels.IsNewest(kLevels)) co_return;
  m_areLevelsComing = true;
  // Only fetched here; the levels in play change when TakeNewLevels is called.
  co_await m_levels.Fetch(kLevels, DownloadPriority::Normal, true);
  m_areLevelsComing = false;
}

Task<bool> ServedContent::TakeNewLevels() { return m_levels.Take(kLevels); }

bool ServedContent::DropLevels() {
  // False tells the caller that there were no fetched levels to give up.
  if (!m_levels.IsFetched(kLevels)) return false;
  m_levels.Refuse(kLevels);
  return true;
}

// ---------------------------------------------------------------- groups

// What is fetched in a newer version may have come with this game.
bool ServedContent::IsNeedDownload(std::string_view assetName) {
  const std::string* group = m_first.GroupOf(assetName);
  return group && !IsGroupReady(*group) && !AssetManager::IsValidAsset(assetName);
}

Task<bool> ServedContent::DownloadAsset(std::string assetName) {
  const std::string* group = m_first.GroupOf(assetName);
  if (!group) co_return true;
  const bool isHere = co_await DownloadGroup(*group, DownloadPriority::Normal, false);
  co_return isHere;
}

// What no package names came with the game.
bool ServedContent::IsGroupReady(std::string_view groupName) {
  const std::string group(groupName);
  if (!m_first.Has(group)) return true;
  // An outdated group that is here isn't ready until IsGroupHere has been asked about it; from
  // then on it counts as ready here too.
  return m_first.IsHere(group) && (!m_first.IsOutdated(group) || m_standsIn.contains(group));
}

// Once one does, it does for the whole run: nothing changes its looks while it is seen.
bool ServedContent::IsGroupHere(std::string_view groupName) {
  const std::string group(groupName);
  if (m_first.IsOutdated(group)) m_standsIn.insert(group);
  return IsGroupReady(group);
}

Task<bool> ServedContent::DownloadGroup(std::string groupName, DownloadPriority priority, bool again) {
  if (IsGroupReady(groupName)) co_return true;
  if (s_isConnected()) {
    const bool isFetched = co_await m_first.Fetch(groupName, priority, again);
    // Asked again because IsGroupHere may have let the older version stand in during the fetch.
    // Then the new one isn't taken, and the looks stay as they are.
    if (isFetched && !IsGroupReady(groupName)) co_await m_first.Take(groupName);
  }
  co_return IsGroupHere(groupName);  // nothing newer can be had: an older one does
}

}  // namespace assets
