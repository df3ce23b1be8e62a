/*
 * Finds a face by its web address: first among the sprites still alive in memory, then through the
 * download module, which also keeps files. The address is first turned into that of a larger
 * picture, and this larger address is the key for the sprites and for the failures. Pages own the
 * sprites they show, and a short queue holds on to the last ones seen. Work on file dates and old
 * files goes to the serial queue.
 */
#include "player/HeadPictures.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <filesystem>
#include <map>

#include "account/LinkedAccountsData.h"
#include "config/GlobalConfig.h"
#include "core/GameServices.h"
#include "core/http/RemoteDownloadModule.h"
#include "core/SerialQueue.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "player/User.h"

namespace player {

namespace {

namespace fs = std::filesystem;

constexpr char kFolder[] = "FacebookHeader";
constexpr size_t kKept = 10;  // so that no list flickers: each takes 1.5 MB

// Weak pointers let a sprite go once no page and not s_seenLast holds it. The entry itself stays,
// and Load tells by it whether an address is new.
std::map<std::string, std::weak_ptr<const engine::Sprite>> s_known;
std::deque<std::shared_ptr<const engine::Sprite>> s_seenLast;

// Moves the face to the young end. Erasing it first keeps a face from filling several of the ten
// places.
std::shared_ptr<const engine::Sprite> Seen(std::shared_ptr<const engine::Sprite> face) {
  std::erase(s_seenLast, face);
  s_seenLast.push_back(face);
  if (s_seenLast.size() > kKept) s_seenLast.pop_front();
  return face;
}

}  // namespace

void HeadPictures::DropOld() {
  core::RemoteDownloadModule::CleanTempFiles();
  core::SerialQueue::Post([folder = core::RemoteDownloadModule::CacheRootPath() + "/" + kFolder] {
    constexpr auto kLongest = std::chrono::hours(24 * 60);
    std::error_code error;
    // Gathered first and removed afterwards, so that the folder doesn't change while it is being
    // walked.
    std::vector<fs::path> old;
    for (const fs::directory_entry& file : fs::directory_iterator(folder, error)) {
      if (fs::file_time_type::clock::now() - file.last_write_time(error) > kLongest) old.push_back(file);
    }
    for (const fs::path& file : old) fs::remove(file, error);
  });
}

std::string HeadPictures::LargerPicture(const std::string& url) {
  constexpr std::string_view kSmall = "height=50&width=50", kAccount = "asid=";
  constexpr int kSize = 400;
  if (url.find(kSmall) == std::string::npos) return url;
  size_t at = url.find(kAccount);
  // The name must begin right after a separator, or the end of a longer name would pass for it.
  if (at == std::string::npos || at == 0 || std::string_view("?&;").find(url[at - 1]) == std::string::npos)
    return url;
  // With "?asid=123&height=50&width=50" this cuts out "123". Without digits the address stays as
  // it came.
  size_t start = at + kAccount.size(), end = url.find_first_not_of("0123456789", start);
  std::string account = url.substr(start, end == std::string::npos ? end : end - start);
  const std::string& service = config::GlobalConfig::Instance().HEAD_PICTURE_URL;
  return account.empty() || service.empty() ? url : engine::FormatText(service, account, kSize, kSize);
}

engine::Task<std::shared_ptr<const engine::Sprite>> HeadPictures::Load(std::string url,
                                                                       engine::CancelToken owner) {
  std::string address = LargerPicture(url);
  if (const auto at = s_known.find(address); at != s_known.end()) {
    // A sprite that has been let go gives null here, and the face is fetched again below.
    if (auto face = at->second.lock()) co_return Seen(std::move(face));
  }
  if (!address.starts_with("https://")) co_return nullptr;
  constexpr double kAgainAfter = 300;  // seconds: the service may be blocked
  static std::map<std::string, double> failed;
  const auto last = failed.find(address);
  if (last != failed.end() && engine::Time::Real() - last->second < kAgainAfter) co_return nullptr;
  core::DownloadOptions options{.Priority = core::DownloadPriority::Low};
  options.SubDirectory = kFolder;
  core::DownloadSpriteResult result =
      co_await core::RemoteDownloadModule::DownloadSpriteAsync(address, options, owner);
  if (!result.Success) {
    // Failures without a network aren't noted, so the face can be asked for again as soon as there
    // is one.
    if (core::GameServices::Current().IsNetworkState()) failed[address] = engine::Time::Real();
    co_return nullptr;
  }
  // Must be asked before the next line adds the entry. One whose sprite is gone still counts as
  // known, so the event isn't sent again for it.
  const bool isNew = !s_known.contains(address);
  s_known[address] = Seen(result.Sprite);
  // DropOld goes by the time of the last write, so a file that was only read needs a new one to
  // stay.
  core::SerialQueue::Post([path = core::RemoteDownloadModule::GetCachedFilePath(address, options)] {
    std::error_code error;
    fs::last_write_time(path, fs::file_time_type::clock::now(), error);
  });
  // Compared with the address as it was passed in, not with the larger one made from it.
  const auto isOfAccount = [&](const auto& each) { return each->head_url == url; };
  if (isNew && std::ranges::any_of(account::LinkedAccountsData::Instance().accounts.List(), isOfAccount))
    core::EventDispatcher::Notify(event::OnChangeHeadIconId);
  co_return result.Sprite;
}

}  // namespace player
