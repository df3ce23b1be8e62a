/*
 * Turns an address into a file in the cache folder, and that file into bytes, text, a texture or a
 * sprite, each step built on the one before. DownloadFileAsync answers from the kept file, joins a
 * transfer for the same file or queues a new task. TryStartNextTasks moves tasks from the queue
 * into free places, and each task calls it again when it ends. Callers wait for the task's Result
 * or IsDropped. The maps, lists and counters have no lock, so all this belongs to the main thread;
 * just reading and decoding go to the pool.
 */
#include "core/http/RemoteDownloadModule.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "core/http/HttpClient.h"
#include "core/utils/Digests.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Files.h"

namespace core {
namespace {

namespace fs = std::filesystem;
using engine::Task;

struct DownloadRequest {
  std::string Url, CacheKey, InflightKey, FinalPath;
  std::string Error;  // why it can't be made
};

// Shared by its waiters, the two lists and the running coroutine. Priority stands apart from
// Options because later callers may raise it. Sequence gives the order of arrival and also names
// the temporary file.
struct DownloadTask {
  DownloadRequest Request;
  DownloadOptions Options;
  DownloadPriority Priority;
  int64_t Sequence = 0;
  std::optional<DownloadResult> Result;
  bool IsDropped = false;
};
using TaskRef = std::shared_ptr<DownloadTask>;

std::map<std::string, TaskRef> s_inflightTasks;  // waiting and running ones
std::vector<TaskRef> s_waitingTasks;             // in the order of their arrival
// The running count includes transfers that ClearInflightTasks has dropped, until they end: they
// still take up a place.
int s_maxConcurrentDownloads = 4, s_runningCount = 0;
int64_t s_sequence = 0;

// Keeps a name within one folder: "a/b" becomes "a_b", and so shares a file with a key that is
// "a_b" already.
std::string SanitizeFileName(std::string name) {
  std::replace_if(
      name.begin(), name.end(), [](char c) { return c == '/' || c == '\0'; }, '_');
  return name;
}

// Rebuilds the path from its plain parts: "..\a/./b" becomes "a/b". The root is taken off first,
// as appending an absolute path would replace what was kept so far.
std::string SanitizeSubDirectory(std::string folder) {
  std::replace(folder.begin(), folder.end(), '\\', '/');
  fs::path kept;
  for (const fs::path& part : fs::path(folder).relative_path()) {
    if (!part.empty() && part != "." && part != "..") kept /= part;
  }
  return kept.string();
}

// " png " becomes ".png". With no extension given, that of the address counts; where it has none
// either, or just blanks were given, the result is ".bin".
std::string NormalizeExtension(std::string extension, const std::string& urlPath) {
  if (extension.empty()) extension = fs::path(urlPath).extension().string();
  size_t first = extension.find_first_not_of(" \t\n"), last = extension.find_last_not_of(" \t\n");
  extension = first == std::string::npos ? "bin" : extension.substr(first, last - first + 1);
  return SanitizeFileName(extension.starts_with('.') ? extension : "." + extension);
}

DownloadRequest BuildRequest(const std::string& url, const DownloadOptions& options) {
  if (url.empty()) return {.Url = url, .Error = "Url is empty."};
  std::optional<Url> parts = ParseUrl(url);
  if (!parts || (parts->scheme != "http" && parts->scheme != "https")) {
    return {.Url = url, .Error = "Url is invalid: " + url};
  }
  // A caller's own key replaces the address: two addresses with the same key, folder and extension
  // share one kept file and one transfer.
  std::string key = options.CacheKey.empty() ? Utility::GenerateMD5(url) : SanitizeFileName(options.CacheKey);
  std::string folder = SanitizeSubDirectory(options.SubDirectory);
  std::string file = key + NormalizeExtension(options.FileExtension, parts->path);
  // For folder "portraits", key "7" and an address ending in "face.png", InflightKey is
  // "portraits/7.png" and FinalPath is the same below the cache root.
  return {.Url = url,
          .CacheKey = key,
          .InflightKey = folder + "/" + file,
          .FinalPath = (fs::path(RemoteDownloadModule::CacheRootPath()) / folder / file).string()};
}

DownloadResult Failed(const DownloadRequest& request, std::string error, int status = 0) {
  return {.Url = request.Url,
          .CacheKey = request.CacheKey,
          .LocalPath = request.FinalPath,
          .StatusCode = status,
          .Error = std::move(error)};
}

DownloadResult Succeed(const DownloadRequest& request, bool fromCache, int status) {
  std::error_code error;
  auto bytes = fs::file_size(request.FinalPath, error);
  // On an error file_size gives the largest number there is, hence the 0. The result remains a
  // success.
  return {.Success = true,
          .Url = request.Url,
          .CacheKey = request.CacheKey,
          .LocalPath = request.FinalPath,
          .Bytes = error ? 0 : int64_t(bytes),
          .FromCache = fromCache,
          .StatusCode = status};
}

// One attempt. The kept file is replaced by a whole new one or stays as it is.
Task<DownloadResult> DownloadInternal(TaskRef task) {
  const DownloadRequest& request = task->Request;
  // A transfer that was dropped may still write its own.
  std::string tempPath = request.FinalPath + "." + std::to_string(task->Sequence) + ".tmp";
  std::error_code error;
  fs::create_directories(fs::path(request.FinalPath).parent_path(), error);
  if (error) co_return Failed(request, error.message());

  // The limit is on silence, not on the whole transfer: with 15 seconds a slow file may take
  // minutes as long as something keeps arriving. Zero and negative values become one second.
  HttpRequest http{.url = request.Url,
                   .stallTimeout = float(std::max(1, task->Options.TimeoutSeconds)),
                   .saveTo = tempPath};
  for (const auto& header : task->Options.Headers) {
    if (!header.first.empty()) http.headers.push_back(header);
  }
  // Sent without an owner, since several callers may wait for this transfer and none of them may
  // end it for the others.
  HttpResponse response = co_await HttpClient::Send(std::move(http));
  if (response.IsOk()) {
    // The temporary file lies in the same folder, so the rename swaps the whole file in at once.
    fs::rename(tempPath, request.FinalPath, error);
    if (!error) co_return Succeed(request, false, response.status);
    // The message is saved here because the removal below overwrites error.
    response.error = error.message();
  }
  fs::remove(tempPath, error);
  // An answer such as 404 arrives whole, with an empty error, so the text is made from its status.
  if (response.error.empty()) response.error = engine::Format("Http status code: {0}", response.status);
  co_return Failed(request, response.error, response.status);
}

void TryStartNextTasks();

Task<> DownloadTaskAsync(TaskRef task) {
  DownloadResult result;
  // RetryCount counts the attempts after the first: 1 makes two at most, 0 or less makes one. Any
  // failure is tried again, whatever its status.
  for (int left = std::max(0, task->Options.RetryCount); left >= 0 && !result.Success; --left) {
    result = co_await DownloadInternal(task);
  }
  // After ClearInflightTasks the same key may belong to a newer task, whose entry has to stay.
  auto own = s_inflightTasks.find(task->Request.InflightKey);
  if (own != s_inflightTasks.end() && own->second == task) s_inflightTasks.erase(own);
  --s_runningCount;
  task->Result = std::move(result);
  TryStartNextTasks();
}

// First come, first served; but of what is in no hurry, as faces in a long list, the player looks at the last.
bool ComesAfter(const TaskRef& a, const TaskRef& b) {
  // For max_element, true means that a is less urgent than b. Of sequences 3 and 7 at equal
  // priority, Low picks 7 and the others pick 3.
  if (a->Priority != b->Priority) return a->Priority < b->Priority;
  return a->Priority == DownloadPriority::Low ? a->Sequence < b->Sequence : a->Sequence > b->Sequence;
}

// What is in no hurry leaves a place free: where its service is blocked, each waits for half a minute.
int PlacesFor(DownloadPriority priority) {
  // Of four places Low may fill three. With a single place it gets that one, or it would never
  // start.
  return priority == DownloadPriority::Low ? std::max(1, s_maxConcurrentDownloads - 1)
                                           : s_maxConcurrentDownloads;
}

void TryStartNextTasks() {
  while (!s_waitingTasks.empty()) {
    auto next = std::max_element(s_waitingTasks.begin(), s_waitingTasks.end(), &ComesAfter);
    TaskRef task = *next;
    // The best candidate decides for all: whatever else waits has the same priority or a lower
    // one, and so no more places.
    if (s_runningCount >= PlacesFor(task->Priority)) return;
    // List and count are settled before the start, because a task that ends calls this function
    // again.
    s_waitingTasks.erase(next);
    ++s_runningCount;
    DownloadTaskAsync(std::move(task)).Start();
  }
}

// Copies the common fields alone; the payload of the new type starts empty and is filled by the
// caller.
template <class Result>
Result CopyResult(const DownloadResult& source) {
  Result result;
  static_cast<DownloadResult&>(result) = source;
  return result;
}

void Fail(DownloadResult& result, std::string error) {
  result.Success = false;
  result.Error = std::move(error);
}

}  // namespace

Task<DownloadResult> RemoteDownloadModule::DownloadFileAsync(std::string url, DownloadOptions options,
                                                             engine::CancelToken) {
  DownloadRequest request = BuildRequest(url, options);
  if (!request.Error.empty()) co_return Failed(request, request.Error);
  // UseDiskCache and Overwrite decide just whether a kept file will do. The download is written to
  // FinalPath either way.
  if (options.UseDiskCache && !options.Overwrite && engine::Files::Exists(request.FinalPath)) {
    co_return Succeed(request, true, 200);
  }
  // Creates an empty entry for a new key; it is filled below before anything can suspend.
  TaskRef& inflight = s_inflightTasks[request.InflightKey];
  if (inflight) {
    // A joining caller can make the task more urgent, but its headers, timeout and retries are
    // those of whoever asked first.
    inflight->Priority = std::max(inflight->Priority, options.Priority);
  } else {
    inflight = std::make_shared<DownloadTask>(
        DownloadTask{std::move(request), options, options.Priority, ++s_sequence, {}, false});
    s_waitingTasks.push_back(inflight);
  }
  // A reference of its own, as the map's entry is erased when the task ends, before this wait is
  // over.
  TaskRef task = inflight;
  TryStartNextTasks();
  co_await engine::Until([&task] { return task->Result || task->IsDropped; });
  if (task->IsDropped) throw engine::Cancelled();
  // Copied, not moved: others may be waiting for the same result.
  co_return *task->Result;
}

Task<DownloadBytesResult> RemoteDownloadModule::DownloadBytesAsync(std::string url, DownloadOptions options,
                                                                   engine::CancelToken owner) {
  auto result = CopyResult<DownloadBytesResult>(co_await DownloadFileAsync(url, options, owner));
  if (!result.Success) co_return result;
  auto read = [path = result.LocalPath] {
    std::optional<std::string> bytes;
    engine::Guarded("reading a download", [&] { bytes = engine::Files::Read(path); });
    return bytes;
  };
  auto bytes = co_await engine::OnPool(read);
  if (bytes) {
    result.Data = std::move(*bytes);
    // The size actually read replaces the one asked from the file system.
    result.Bytes = int64_t(result.Data.size());
  } else {
    Fail(result, result.LocalPath + " can't be read");
  }
  co_return result;
}

Task<DownloadTextResult> RemoteDownloadModule::DownloadTextAsync(std::string url, DownloadOptions options,
                                                                 engine::CancelToken owner) {
  DownloadBytesResult bytes = co_await DownloadBytesAsync(url, options, owner);
  auto result = CopyResult<DownloadTextResult>(bytes);
  result.Text = std::move(bytes.Data);
  co_return result;
}

// The size is checked before decoding. 3000 x 2000 is 6,000,000 and passes the limit of 6,291,456;
// 4000 x 3000 throws. The product is taken in 64 bits so that huge sides can't overflow it.
static std::shared_ptr<const engine::Picture> DecodeSmall(const std::string& url, const std::string& data) {
  constexpr int64_t kMostPixels = 6 << 20;  // more than the screen of a phone
  const engine::PictureSize size = engine::ReadPictureSize(data);
  if (int64_t(size.width) * size.height > kMostPixels) throw std::runtime_error("the picture is too large");
  return engine::Picture::Decode(url, data);
}

Task<DownloadTextureResult> RemoteDownloadModule::DownloadTextureAsync(std::string url,
                                                                       DownloadOptions options,
                                                                       engine::CancelToken owner) {
  constexpr const char* kUnreadable = "Failed to decode texture.";
  static auto& unreadable = *new std::set<std::string>;
  // An address whose picture failed to decode is refused for the rest of the run, without a
  // request.
  if (unreadable.contains(url))
    co_return CopyResult<DownloadTextureResult>(Failed({.Url = url}, kUnreadable));
  DownloadBytesResult bytes = co_await DownloadBytesAsync(url, options, owner);
  auto result = CopyResult<DownloadTextureResult>(bytes);
  // A failed download leaves before the address can be marked, so it may be tried again later.
  if (!result.Success) co_return result;
  try {
    auto decode = [url, data = std::move(bytes.Data)] { return DecodeSmall(url, data); };
    auto picture = co_await engine::OnPool(decode);
    result.Texture = engine::Texture::Create(*picture);
  } catch (const std::exception&) {
    Fail(result, kUnreadable);
    unreadable.insert(url);
    std::error_code error;
    // Without this the next run would find the damaged file in the cache and fail on it again.
    fs::remove(result.LocalPath, error);
  }
  co_return result;
}

Task<DownloadSpriteResult> RemoteDownloadModule::DownloadSpriteAsync(std::string url, DownloadOptions options,
                                                                     engine::CancelToken owner) {
  DownloadTextureResult texture = co_await DownloadTextureAsync(url, options, owner);
  auto result = CopyResult<DownloadSpriteResult>(texture);
  if (result.Success) result.Sprite = engine::Sprite::Create(texture.Texture);
  co_return result;
}

int RemoteDownloadModule::MaxConcurrentDownloads() { return s_maxConcurrentDownloads; }

// A higher limit starts waiting tasks at once. A lower one stops nothing: new tasks wait until
// enough running ones have ended.
void RemoteDownloadModule::SetMaxConcurrentDownloads(int count) {
  s_maxConcurrentDownloads = std::max(1, count);
  TryStartNextTasks();
}

std::string RemoteDownloadModule::CacheRootPath() {
  return engine::Files::PersistentFolder() + "/VantorDownloadCache";
}

// Works out the path without looking whether the file exists; an invalid address gives an empty
// one.
std::string RemoteDownloadModule::GetCachedFilePath(const std::string& url, const DownloadOptions& options) {
  return BuildRequest(url, options).FinalPath;
}

// Waiters see IsDropped and throw Cancelled. Queued tasks never start, while running ones finish
// and give back their places themselves.
void RemoteDownloadModule::ClearInflightTasks() {
  for (auto& [key, task] : s_inflightTasks) task->IsDropped = true;
  s_inflightTasks.clear();
  s_waitingTasks.clear();
}

void RemoteDownloadModule::CleanTempFiles() {
  std::error_code error;
  std::vector<fs::path> found;
  for (fs::recursive_directory_iterator at(CacheRootPath(), error), end; !error && at != end;
       at.increment(error)) {
    // Collected first and removed afterwards, so that the folders don't change under the iterator.
    if (at->path().extension() == ".tmp") found.push_back(at->path());
  }
  for (const fs::path& path : found) fs::remove(path, error);
}

}  // namespace core
