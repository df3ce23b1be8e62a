#pragma once
// Files from web servers, kept on the phone and fetched once.
//
//   DownloadOptions options{.SubDirectory = "portraits", .Priority = DownloadPriority::Low};
//   auto portrait = co_await RemoteDownloadModule::DownloadSpriteAsync(address, options, Alive());
//   if (portrait.Success) image->sprite = portrait.Sprite;
//
// Who asks for a file that is being fetched waits for the same transfer. A few run at once; the others wait,
// the most urgent first. Cancelling the owner ends its wait, not the transfer. Main thread only.
#include <map>
#include <memory>
#include <string>

#include "engine/loop/Task.h"

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

namespace core {

enum class DownloadPriority { Low = 0, Normal = 100, High = 200, Critical = 300 };

struct DownloadOptions {
  std::string CacheKey;       // the kept file's name; empty: made from the address
  std::string SubDirectory;   // below the folder of all kept files
  std::string FileExtension;  // empty: the address's own, or ".bin"
  bool UseDiskCache = true;   // a kept file will do
  bool Overwrite = false;     // fetches it in any case
  int TimeoutSeconds = 15;    // without any answer
  int RetryCount = 1;
  DownloadPriority Priority = DownloadPriority::Normal;
  std::map<std::string, std::string> Headers;
};

// Given where no options are: g++ 12 destroys those of "= {}" twice inside a co_await.
inline DownloadOptions DefaultOptions() { return {}; }

struct DownloadResult {
  bool Success = false;
  std::string Url;
  std::string CacheKey;
  std::string LocalPath;  // of the kept file
  int64_t Bytes = 0;
  bool FromCache = false;
  int StatusCode = 0;  // 200 for a kept file, 0 when there was no answer
  std::string Error;
};
struct DownloadBytesResult : DownloadResult {
  std::string Data;
};
struct DownloadTextResult : DownloadResult {
  std::string Text;
};
struct DownloadTextureResult : DownloadResult {
  std::shared_ptr<const engine::Texture> Texture;
};
struct DownloadSpriteResult : DownloadResult {
  std::shared_ptr<const engine::Sprite> Sprite;  // the whole picture, with its pivot in the middle
};

class RemoteDownloadModule {
 public:
  static engine::Task<DownloadResult> DownloadFileAsync(std::string url,
                                                        DownloadOptions options = DefaultOptions(),
                                                        engine::CancelToken owner = {});
  static engine::Task<DownloadBytesResult> DownloadBytesAsync(std::string url,
                                                              DownloadOptions options = DefaultOptions(),
                                                              engine::CancelToken owner = {});
  static engine::Task<DownloadTextResult> DownloadTextAsync(std::string url,
                                                            DownloadOptions options = DefaultOptions(),
                                                            engine::CancelToken owner = {});
  // One that can't be shown is fetched anew, once in each run of the game: it may have come damaged.
  static engine::Task<DownloadTextureResult> DownloadTextureAsync(std::string url,
                                                                  DownloadOptions options = DefaultOptions(),
                                                                  engine::CancelToken owner = {});
  static engine::Task<DownloadSpriteResult> DownloadSpriteAsync(std::string url,
                                                                DownloadOptions options = DefaultOptions(),
                                                                engine::CancelToken owner = {});

  static void SetMaxConcurrentDownloads(int count);  // at least 1
  static std::string CacheRootPath();
  // Or empty.
  static std::string GetCachedFilePath(const std::string& url, const DownloadOptions& options = {});
  static void CleanTempFiles();  // what a crash left behind; only while nothing is fetched

  // --- the game doesn't call these yet ---
  static int MaxConcurrentDownloads();
  static void ClearInflightTasks();  // cancels whoever waits; transfers under way still fill the cache
};

}  // namespace core
