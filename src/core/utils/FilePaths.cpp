/*
 * Creates, finds, hashes and measures files, writes sizes as text, and rewrites paths. CreateFile
 * builds on EnsureFileExist, and GetRemotePath on GetRegularPath. Failures are told in different
 * ways: some functions throw, while a forbidden missing folder and an unreadable file are logged
 * and returned as false or "Error".
 */
#include "core/utils/FilePaths.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "core/FrameworkException.h"
#include "core/FrameworkLog.h"
#include "core/utils/Digests.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/files/Files.h"

namespace core::Utility {

namespace fs = std::filesystem;

void EnsureFileExist(const std::string& path) {
  if (fs::exists(path)) return;
  fs::path folder = fs::path(path).parent_path();
  // A bare file name has no folder part, and there is nothing to create for it.
  if (!folder.empty()) fs::create_directories(folder);
  std::ofstream file(path);
  if (!file) throw fs::filesystem_error("can't be made", path, std::make_error_code(std::errc::io_error));
}

std::string RecurveFindAsset(const std::string& path, std::string_view assetname) {
  if (!fs::is_directory(path)) return {};
  for (const auto& entry : fs::recursive_directory_iterator(path)) {
    const fs::path& file = entry.path();
    // The stem is compared, so "icon" matches icon.png as well as icon.txt. Which of them comes
    // first is up to the file system, as the order of iteration isn't specified.
    if (entry.is_regular_file() && file.extension() != ".meta" && file.stem() == assetname)
      return file.string();
  }
  return {};
}

namespace File {

bool CreateFile(const std::string& filePath, std::string_view info, bool isCreateDir) {
  fs::path folder = fs::path(filePath).parent_path();
  // Has to come before EnsureFileExist, which would make the folder without asking.
  if (!isCreateDir && !folder.empty() && !fs::exists(folder)) {
    FrameworkLog::Error("文件夹不存在 Path=" + folder.string());
    return false;
  }
  EnsureFileExist(filePath);
  if (info.empty()) return true;
  std::ofstream file(filePath, std::ios::app);
  // std::endl also flushes, so that a failed write already shows in the test of the stream below.
  file << info << std::endl;
  if (!file)
    throw fs::filesystem_error("can't be written", filePath, std::make_error_code(std::errc::io_error));
  return true;
}

std::string Md5ByPathName(const std::string& pathName) {
  std::optional<std::string> bytes;
  engine::Guarded("reading a file", [&] { bytes = engine::Files::Read(pathName); });
  if (bytes) return GenerateMD5(*bytes);
  FrameworkLog::Error("to md5 fail,error:" + pathName + " can't be read");
  // Can't be mistaken for a digest, which has 32 digits.
  return "Error";
}

int64_t GetFileSize(const std::string& path) { return int64_t(fs::file_size(path)); }

std::string BinToUtf8(std::string_view total) {
  if (total.starts_with("\xEF\xBB\xBF")) total.remove_prefix(3);
  return std::string(total);
}

namespace {

std::string WithUnit(int64_t length, int largest) {
  constexpr const char* units[] = {"KB", "MB", "GB", "TB", "PB", "EB"};
  if (length < 1024) return engine::Format("{} Bytes", length);
  double amount = double(length) / 1024;
  int unit = 0;
  // The integer decides on the unit, not the rounded amount: 1048575 stays "1024.00 KB", and one
  // byte more is "1.00 MB". At largest the climb stops, so with 2 a terabyte reads "1024.00 GB".
  // The biggest shift is 60 bits, which an int64_t still allows.
  for (; unit < largest && length >> (10 * (unit + 2)) > 0; ++unit) amount /= 1024;
  return engine::Format("{:.2f} {}", amount, units[unit]);
}

}  // namespace

std::string GetLengthString(int64_t length) { return WithUnit(length, 2); }
std::string GetByteLengthString(int64_t byteLength) { return WithUnit(byteLength, 5); }

std::string FormatData(int64_t data) {
  constexpr int64_t kilobyte = 1024, megabyte = 1024 * kilobyte;
  // Strictly greater: 1024 is "1024B" and 1025 is "1KB". Negative numbers fall through to "0B".
  if (data > megabyte) return engine::Format("{}MB", data / megabyte);
  if (data > kilobyte) return engine::Format("{}KB", data / kilobyte);
  return engine::Format("{}B", std::max<int64_t>(data, 0));
}

}  // namespace File

namespace Path {

std::string GetRegularPath(std::string path) {
  std::replace(path.begin(), path.end(), '\\', '/');
  return path;
}

std::string GetRemotePath(std::string path) {
  path = GetRegularPath(std::move(path));
  if (path.find("://") != std::string::npos) return path;
  return "file:///" + path.substr(std::min(path.find_first_not_of('/'), path.size()));
}

bool RemoveEmptyDirectory(const std::string& directoryName) {
  if (directoryName.empty()) throw FrameworkException("Directory name is invalid.");
  std::error_code error;
  if (!fs::is_directory(directoryName, error)) return false;
  bool isEmpty = true;
  for (fs::directory_iterator at(directoryName, error), end; !error && at != end; at.increment(error)) {
    // A file or a symbolic link counts as content; links are not followed, so folders elsewhere
    // stay untouched.
    bool removed =
        at->is_directory(error) && !at->is_symlink(error) && RemoveEmptyDirectory(at->path().string());
    // The recursion has already run by now, so the remaining subfolders are still cleared after
    // something was found that stays.
    isEmpty = isEmpty && removed;
  }
  return !error && isEmpty && fs::remove(directoryName, error);
}

}  // namespace Path
}  // namespace core::Utility
