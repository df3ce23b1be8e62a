#include "player/HeadPictures.h"

#include <algorithm>
#include <map>

#include "account/LinkedAccountsData.h"
#include "config/GlobalConfig.h"
#include "core/http/RemoteDownloadModule.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "player/User.h"

namespace player {

std::string HeadPictures::LargerPicture(const std::string& url) {
  constexpr std::string_view kSmall = "height=50&width=50", kAccount = "asid=";
  constexpr int kSize = 400;
  if (url.find(kSmall) == std::string::npos) return url;
  size_t at = url.find(kAccount);
  if (at == std::string::npos || at == 0 || std::string_view("?&;").find(url[at - 1]) == std::string::npos)
    return url;
  size_t start = at + kAccount.size(), end = url.find_first_not_of("0123456789", start);
  std::string account = url.substr(start, end == std::string::npos ? end : end - start);
  const std::string& service = config::GlobalConfig::Instance().HEAD_PICTURE_URL;
  return account.empty() || service.empty() ? url : engine::FormatText(service, account, kSize, kSize);
}

engine::Task<std::shared_ptr<const engine::Sprite>> HeadPictures::Load(std::string url,
                                                                       engine::CancelToken owner) {
  static std::map<std::string, std::shared_ptr<const engine::Sprite>> known;
  std::string address = LargerPicture(url);
  if (auto at = known.find(address); at != known.end()) co_return at->second;
  if (!address.starts_with("https://")) co_return nullptr;
  constexpr double kAgainAfter = 300;  // seconds: the service may be blocked
  static std::map<std::string, double> failed;
  const auto last = failed.find(address);
  if (last != failed.end() && engine::Time::Real() - last->second < kAgainAfter) co_return nullptr;
  core::DownloadOptions options{.Priority = core::DownloadPriority::Low};
  options.SubDirectory = "FacebookHeader";
  core::DownloadSpriteResult result =
      co_await core::RemoteDownloadModule::DownloadSpriteAsync(address, options, owner);
  if (!result.Success) failed[address] = engine::Time::Real();
  const bool isNew = result.Success && known.emplace(address, result.Sprite).second;
  const auto isOfAccount = [&](const auto& each) { return each->head_url == url; };
  if (isNew && std::ranges::any_of(account::LinkedAccountsData::Instance().accounts.List(), isOfAccount))
    core::EventDispatcher::Notify(event::OnChangeHeadIconId);
  co_return result.Sprite;
}

}  // namespace player
