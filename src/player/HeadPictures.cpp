#include "player/HeadPictures.h"

#include <map>

#include "core/http/RemoteDownloadModule.h"

namespace player {

engine::Task<std::shared_ptr<const engine::Sprite>> HeadPictures::Load(std::string url,
                                                                       engine::CancelToken owner) {
  static std::map<std::string, std::shared_ptr<const engine::Sprite>> known;
  if (auto at = known.find(url); at != known.end()) co_return at->second;
  if (!url.starts_with("https://")) co_return nullptr;
  core::DownloadOptions options;
  options.SubDirectory = "FacebookHeader";
  core::DownloadSpriteResult result =
      co_await core::RemoteDownloadModule::DownloadSpriteAsync(url, options, owner);
  if (result.Success) known.emplace(url, result.Sprite);
  co_return result.Sprite;
}

}  // namespace player
