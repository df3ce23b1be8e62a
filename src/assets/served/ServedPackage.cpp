/*
 * Keeps the fetched groups of a package on the phone and swaps newer ones in while the game runs.
 * Begin comes first: it reads the built-in manifest and kept.json, mounts what earlier runs left
 * and clears away the rest. After that AskVersion and Learn find out the newest manifest, Fetch
 * puts a group's file into the folder and Take mounts it, so knowing, having and using a version
 * are three separate states. m_kept holds the first and the last and is saved by Keep; m_here
 * tells of the second. Downloads of all packages share one queue of turns.
 */
#include "assets/served/ServedPackage.h"

#include <filesystem>

#include "assets/DiskUtils.h"
#include "core/http/HttpClient.h"
#include "core/SerialQueue.h"
#include "core/time/DateTime.h"
#include "core/utils/Digests.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/content/Package.h"
#include "engine/files/Files.h"
#include "engine/loop/Time.h"

namespace assets {
namespace {

namespace fs = std::filesystem;
using engine::Files;
using engine::Package;
using engine::Task;

constexpr int kFilesAtOnce = 3, kTries = 3;
constexpr float kLongestStall = 10, kRestAfterFailure = 10;  // seconds
constexpr float kLongestAnswer = 5, kLongestForManifest = 60;
constexpr int64_t kLongestVersion = 4096, kLongestManifest = 8 << 20;

// Files on their way, of all packages. The most urgent is fetched next, then who came first.
struct Waiting {
  int urgency;
  int64_t number;
  auto operator<=>(const Waiting&) const = default;
};
// No lock guards these four, so turns must be made, begun and ended on one thread.
std::set<Waiting> s_waiting;
int s_running = 0;
int64_t s_lastNumber = 0;
int64_t s_reserved = 0;  // bytes that they will take

// For as long as one waits or is fetched.
class Turn {
 public:
  // The priority is negated because the set sorts upwards: priority 2 with number 8 gives {-2, 8},
  // which comes before {-1, 5}. The running number keeps two entries from being equal, so none is
  // lost in the set.
  Turn(DownloadPriority priority, int64_t size) : m_own{-int(priority), ++s_lastNumber}, m_size(size) {
    s_waiting.insert(m_own);
  }
  // Runs however the fetch ends, by success, failure or an exception. An entry left in the set
  // would block those behind it; the counters are given back only if Begin had raised them.
  ~Turn() {
    s_waiting.erase(m_own);
    if (!m_isRunning) return;
    --s_running;
    s_reserved -= m_size;
  }
  Turn(const Turn&) = delete;
  // To be asked before Begin only: until then its own entry is in the set, so begin() points at
  // something.
  bool Has() const { return s_running < kFilesAtOnce && *s_waiting.begin() == m_own; }
  bool Begin() {  // false when the phone has no room for it
    // Counts the full size of the files under way, because they haven't taken all their room yet:
    // with 30 and 20 MB running, one of 10 MB needs 60.
    if (!DiskUtils::HasEnoughSpace(s_reserved + m_size)) return false;
    s_waiting.erase(m_own);
    ++s_running;
    s_reserved += m_size;
    return m_isRunning = true;
  }

 private:
  Waiting m_own;
  int64_t m_size;
  bool m_isRunning = false;
};

// Compares the size first, which spares the hashing of a file that was cut short. One that can't
// be read isn't whole.
bool IsWhole(const std::string& path, const ServedGroup& group) {
  const auto bytes = Files::Read(path);
  return bytes && int64_t(bytes->size()) == group.size &&
         core::Utility::GenerateSHA256(*bytes) == group.sha256;
}

}  // namespace

ServedPackage::ServedPackage(std::string_view name, ContentServers servers)
    : m_name(name),
      m_folder(engine::Format("{}/assetpack/{}/", Files::PersistentFolder(), name)),
      m_servers(std::move(servers)) {}

ServedPackage::~ServedPackage() = default;

// ---------------------------------------------------------------- what is here

bool ServedPackage::Begin() {
  const auto builtIn = engine::Content::Find(std::string(ContentManifest::Folder) + m_name);
  if (!builtIn) return false;
  m_builtIn = ContentManifest::Read(*builtIn);
  Kept kept;
  // A kept.json that is missing or can't be read must not stop the start; the versions then differ
  // as a rule, and the built-in manifest is used.
  engine::Guarded("what was fetched of " + m_name, [&] {
    const auto json = Files::Read(m_folder + "kept.json");
    if (json) engine::FromJson(engine::Json::Parse(*json, "kept.json"), kept);
  });
  if (kept.builtIn == m_builtIn.version) {
    m_kept = std::move(kept);
  } else {
    // The game itself was updated, so the newest manifest heard of earlier no longer counts. The
    // groups in use are carried over, and those whose digest differs from the new game's are
    // marked as outdated.
    m_kept = {m_builtIn.version, m_builtIn, std::move(kept.used)};
    for (const auto& [group, digest] : m_kept.used) {
      if (Has(group) && m_builtIn.groups[group].sha256 != digest) m_kept.outdated.push_back(digest);
    }
  }
  // Another versionCode means a build that may cope with what the former one refused.
  if (std::exchange(m_kept.versionCode, m_servers.versionCode) != m_servers.versionCode)
    m_kept.refused.clear();
  Adopt(m_kept.newest);
  // Must follow Adopt, which settles what Has answers, and precede MountKept and Clean, which rely
  // on these entries.
  std::erase_if(m_kept.used, [this](const auto& each) { return !Has(each.first); });
  for (const std::string& group : Groups()) MountKept(group);
  Clean();
  return true;
}

// An asset whose group the server no longer names may still be asked for.
void ServedPackage::Adopt(ContentManifest newest) {
  // insert leaves groups that are already there alone, so the server's entries win and the game's
  // own only fill gaps. This also makes sure that a built-in group can be looked up in newest with
  // at().
  newest.groups.insert(m_builtIn.groups.begin(), m_builtIn.groups.end());
  m_kept.newest = std::move(newest);
  m_groupOf.clear();
  m_here.clear();
  for (const auto& [name, group] : m_kept.newest.groups) {
    if (Files::Exists(PathOf(group.sha256))) m_here.insert(group.sha256);
    for (const std::string& asset : group.assets) m_groupOf[asset] = name;
  }
}

// Prefers the newest file, even if it was fetched in the last run but never taken, and falls back
// on the one used before. A file that doesn't open is deleted and the next is tried. The old entry
// is erased first, so a group for which nothing opens isn't listed as used, and Use finds no
// predecessor to unmount.
void ServedPackage::MountKept(const std::string& group) {
  const std::string newest = m_kept.newest.groups[group].sha256, before = m_kept.used[group];
  m_kept.used.erase(group);
  if (IsBuiltIn(group)) return;
  for (const std::string& digest : {newest, before}) {
    if (digest.empty() || !Files::Exists(PathOf(digest))) continue;
    std::unique_ptr<Package> package;
    if (engine::Guarded("a package of " + group, [&] { package = Package::Open(PathOf(digest)); }))
      return Use(group, digest, std::move(package));
    Forget(digest);
  }
}

void ServedPackage::Use(const std::string& group, const std::string& digest,
                        std::unique_ptr<Package> package) {
  // The new package is mounted before the old one goes, so the group's assets can be found
  // throughout. The old file stays in the folder until Clean runs at the next start.
  engine::MountPackage(std::move(package));
  const std::string before = std::exchange(m_kept.used[group], digest);
  if (!before.empty() && before != digest) {
    engine::UnmountPackage(PathOf(before));
    ForgetSprites();
  }
  m_mounted.insert(group);
}

void ServedPackage::Forget(const std::string& digest) {
  m_here.erase(digest);
  Files::Delete(PathOf(digest));
}

void ServedPackage::Keep() {
  // The text is made right here, so later changes to m_kept don't reach a write that is still
  // queued, and the job needs nothing of this object.
  core::SerialQueue::Post([folder = m_folder, json = engine::ToJson(m_kept).Dump()] {
    fs::create_directories(folder);
    Files::Write(folder + "kept.json", json);
  });
}

// Leaves what is in use, and what will be.
void ServedPackage::Clean() {
  std::set<std::string> needed{"kept.json"};
  for (const auto& [group, digest] : m_kept.used) needed.insert(digest + ".ab");
  for (const auto& [name, group] : m_kept.newest.groups) needed.insert(group.FileName());
  std::error_code error;
  // With the error code a folder that doesn't exist yet gives an empty loop instead of an
  // exception. Remains of broken downloads, which end in .part, are removed here too.
  for (const fs::directory_entry& file : fs::directory_iterator(m_folder, error)) {
    if (!needed.contains(file.path().filename().string())) fs::remove(file.path(), error);
  }
}

// True only if the game carries the group's file and the newest manifest names the same digest. As
// soon as the server names another one, the group counts as one to be fetched.
bool ServedPackage::IsBuiltIn(const std::string& group) const {
  const auto own = m_builtIn.groups.find(group);
  return own != m_builtIn.groups.end() && own->second.isBuiltIn &&
         own->second.sha256 == m_kept.newest.groups.at(group).sha256;
}

bool ServedPackage::IsHere(const std::string& group) const {
  const auto own = m_builtIn.groups.find(group);
  return m_mounted.contains(group) || (own != m_builtIn.groups.end() && own->second.isBuiltIn);
}

bool ServedPackage::IsOutdated(const std::string& group) const {
  const auto used = m_kept.used.find(group);
  return used != m_kept.used.end() && !IsNewest(group) && std::ranges::count(m_kept.outdated, used->second);
}

bool ServedPackage::IsNewest(const std::string& group) const {
  if (!Has(group)) return true;  // the server names it no longer
  // The game's own version is in use only while no fetched package lies over it.
  if (IsBuiltIn(group)) return !m_mounted.contains(group);
  const auto used = m_kept.used.find(group);
  return used != m_kept.used.end() && used->second == m_kept.newest.groups.at(group).sha256;
}

// The group must be in the newest manifest, or at() throws; callers check Has first.
bool ServedPackage::IsRefused(const std::string& group) const {
  return std::ranges::count(m_kept.refused, m_kept.newest.groups.at(group).sha256) > 0;
}

// Where a newer one had a fault, the server names again what came with the game.
bool ServedPackage::CanBeTaken(const std::string& group) const {
  // This also rules out groups that the manifest doesn't name, so the at() below finds its entry.
  if (IsNewest(group)) return false;
  return IsBuiltIn(group) || (m_here.contains(m_kept.newest.groups.at(group).sha256) && !IsRefused(group));
}

std::vector<std::string> ServedPackage::Groups() const {
  std::vector<std::string> names;
  for (const auto& [name, group] : m_kept.newest.groups) names.push_back(name);
  return names;
}

// The pointer leads into m_groupOf and holds only until Adopt fills that map anew.
const std::string* ServedPackage::GroupOf(std::string_view asset) const {
  const auto at = m_groupOf.find(std::string(asset));
  return at == m_groupOf.end() ? nullptr : &at->second;
}

// Measured by the .part file: 300 of 1200 bytes give 0.25. It is 0 before the download starts and
// again once the file has been renamed, so it doesn't tell that a group is complete.
float ServedPackage::Progress(const std::string& group) const {
  const auto file = m_kept.newest.groups.find(group);
  if (file == m_kept.newest.groups.end()) return 0;
  std::error_code error;
  const auto size = fs::file_size(PathOf(file->second.sha256) + ".part", error);
  return error ? 0 : float(double(size) / double(file->second.size));
}

// ---------------------------------------------------------------- the server

// The time keeps old answers away that somebody on the way may have kept.
Task<std::string> ServedPackage::Read(std::string file, float seconds, int64_t longest) {
  // The time limit holds for each server by itself: two that stay silent for 5 seconds each delay
  // the answer by 10.
  for (const std::string& server : m_servers.addresses) {
    core::HttpRequest request{
        .url = engine::Format("{}/{}?{}", server, ServedName(m_servers.versionCode, file),
                              core::DateTime::UtcNow().Ticks()),
        .timeout = seconds,
        .longestBody = longest,
        .followsRedirections = false};
    const core::HttpResponse answer = co_await core::HttpClient::Send(std::move(request), m_life.Token());
    if (answer.IsOk() && !answer.body.empty()) co_return answer.body;
  }
  co_return std::string();
}

Task<std::string> ServedPackage::AskVersion() {
  return Read(m_name + ".version.ab", kLongestAnswer, kLongestVersion);
}

// Checks the version before it becomes part of a file name, then fetches the digest and the
// manifest that must match it. Adopt is the last step, so a failure before it leaves the known
// manifest as it was. Packages in use aren't touched; that is up to Take.
Task<bool> ServedPackage::Learn(std::string version) {
  if (version == m_kept.newest.version) co_return true;
  if (!IsSafeVersion(version)) co_return false;
  const std::string file = m_name + "_" + version;
  const std::string digest = co_await Read(file + ".hash.ab", kLongestAnswer, kLongestVersion);
  if (digest.empty()) co_return false;
  const std::string json = co_await Read(file + ".bytes.ab", kLongestForManifest, kLongestManifest);
  if (json.empty() || core::Utility::GenerateSHA256(json) != digest) co_return false;
  const bool makesSense = engine::Guarded(file, [&] {
    ContentManifest manifest = ContentManifest::Read(json);
    if (manifest.version != version) throw std::runtime_error("is of version " + manifest.version);
    Adopt(std::move(manifest));
  });
  if (makesSense) Keep();
  co_return makesSense;
}

Task<bool> ServedPackage::FetchFile(ServedGroup group, DownloadPriority priority) {
  const std::string path = PathOf(group.sha256), part = path + ".part";
  // A file gets this name only after its check, so its being there is enough.
  if (Files::Exists(path)) co_return true;
  if (m_servers.addresses.empty()) co_return false;
  Turn turn(priority, group.size);
  const auto hasTurn = [&turn] { return turn.Has(); };
  // Turn has entered the queue already, and its place is given up when this coroutine ends.
  co_await engine::Until(hasTurn, m_life.Token());
  if (!turn.Begin()) {
    engine::LogWarning(engine::Format("there is no room for {} bytes of content", group.size));
    co_return false;
  }
  std::error_code error;
  fs::create_directories(m_folder, error);
  for (int i = 0; i < kTries; ++i) {
    // Tries go round the servers: with two of them the order is first, second, first.
    const std::string& server = m_servers.addresses[size_t(i) % m_servers.addresses.size()];
    core::HttpRequest request{.url = server + "/" + ServedName(m_servers.versionCode, group.FileName()),
                              .stallTimeout = kLongestStall,
                              .saveTo = part,
                              .longestBody = group.size,
                              .followsRedirections = false};
    const core::HttpResponse answer = co_await core::HttpClient::Send(std::move(request), m_life.Token());
    bool isWhole = false;
    if (answer.IsOk()) {
      // Reading and hashing a large file takes a while, hence the pool. Sync comes before the
      // rename, so that the final name doesn't stand for contents that haven't reached the disk.
      const auto check = [part, group] { return IsWhole(part, group) && Files::Sync(part); };
      isWhole = co_await engine::OnPool(check, m_life.Token());
    }
    if (isWhole) fs::rename(part, path, error);
    if (isWhole && !error) co_return true;
    // The next try starts from nothing; a partial file isn't continued.
    fs::remove(part, error);
  }
  co_return false;
}

// True means that the newest version is in use or can be taken, not that it is mounted. After a
// failure only a call with again set tries once more, and not before 10 seconds have passed since
// then: if it failed 4 seconds ago, the call waits 6.
Task<bool> ServedPackage::Fetch(std::string group, DownloadPriority priority, bool again) {
  if (!Has(group)) co_return true;  // it came with the game
  if (!IsBuiltIn(group) && IsRefused(group)) co_return false;
  if (m_onTheirWay.contains(group)) {
    const auto hasEnded = [this, &group] { return !m_onTheirWay.contains(group); };
    co_await engine::Until(hasEnded, m_life.Token());
    co_return IsNewest(group) || CanBeTaken(group);
  }
  if (IsNewest(group) || CanBeTaken(group)) co_return true;
  if (const auto failed = m_failed.find(group); failed != m_failed.end()) {
    if (!again) co_return false;
    const float rest = kRestAfterFailure - float(engine::Time::Real() - failed->second);
    m_failed.erase(failed);
    // Entered before the rest, so that others who ask meanwhile wait for this attempt instead of
    // starting their own.
    m_onTheirWay.insert(group);
    if (rest > 0) co_await engine::RealSeconds(rest, m_life.Token());
  }
  m_onTheirWay.insert(group);
  bool isHere = false;
  try {
    ServedGroup wanted;
    do {  // again if the server has named a newer one meanwhile
      // A copy, because Learn may replace the manifest during the download; the loop compares it
      // with what is named afterwards.
      wanted = m_kept.newest.groups[group];
      isHere = co_await FetchFile(wanted, priority);
      if (isHere) m_here.insert(wanted.sha256);
    } while (isHere && Has(group) && m_kept.newest.groups[group].sha256 != wanted.sha256 &&
             !IsBuiltIn(group));
  } catch (const std::exception&) {  // a disk that can't be read: as if nothing had come
    engine::LogCaught("fetching " + group);
  }
  m_onTheirWay.erase(group);
  if (!isHere) m_failed[group] = engine::Time::Real();
  co_return isHere;
}

Task<bool> ServedPackage::Take(std::string group) {
  // With nothing to take, the answer only says whether some version is here, which may be an older
  // one.
  if (!CanBeTaken(group)) co_return IsHere(group);
  if (IsBuiltIn(group)) {
    // The game's own file is the newest again, so it is enough to remove what lies over it.
    Delete(group);
    co_return true;
  }
  const std::string digest = m_kept.newest.groups[group].sha256, path = PathOf(digest);
  const auto open = [path]() -> std::shared_ptr<std::unique_ptr<Package>> {
    auto package = std::make_shared<std::unique_ptr<Package>>();
    engine::Guarded(path, [&] { *package = Package::Open(path); });
    return package;
  };
  const auto package = co_await engine::OnPool(open, m_life.Token());
  if (!*package) {
    // The older package stays in use, and since the file is gone, Fetch will bring it anew.
    Forget(digest);
    co_return false;
  }
  // State is looked up again because another Take may have finished during the wait; the package
  // opened here is then dropped.
  if (const auto used = m_kept.used.find(group); used == m_kept.used.end() || used->second != digest) {
    Use(group, digest, std::move(*package));  // unless somebody else has been quicker
    Keep();
  }
  co_return true;
}

// One that has suffered on the phone says nothing of what the server offers: it comes again.
void ServedPackage::Refuse(const std::string& group) {
  engine::Guarded("refusing " + group, [&] {
    const std::string& digest = m_kept.used.at(group);
    // Only a file that still matches its digest is refused for good; a damaged one is just
    // deleted. This comes before Delete, which erases the entry in used and saves the list of
    // refused ones.
    if (core::Utility::GenerateSHA256(Files::Read(PathOf(digest)).value_or("")) == digest)
      m_kept.refused.push_back(digest);
  });
  Delete(group);
}

void ServedPackage::Delete(const std::string& group) {
  const auto used = m_kept.used.find(group);
  if (used == m_kept.used.end()) return;
  // Unmounts before the file is deleted, and both need the digest, so the entry in used goes after
  // them. What the game brought, if anything, is then found again.
  engine::UnmountPackage(PathOf(used->second));
  Forget(used->second);
  m_kept.used.erase(used);
  m_mounted.erase(group);
  Keep();
}

void ServedPackage::DeleteFile(const std::string& path) {
  const auto used =
      std::ranges::find_if(m_kept.used, [&](const auto& each) { return PathOf(each.second) == path; });
  // Passes a copy of the key: Delete erases the entry and still needs the name afterwards.
  if (used != m_kept.used.end()) Delete(std::string(used->first));
}

}  // namespace assets
