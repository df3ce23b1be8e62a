/*
 * Reads, replaces and deletes whole files, and settles which folder holds the data that lasts. For
 * Read a missing file is an ordinary answer; its other failures, and those of Write, throw with
 * the path. Write fills a second file first, so a half-written one doesn't take the real name.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>

namespace engine {
namespace {

std::string s_folder;

std::string DefaultFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/match3";
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : "/tmp") + "/.local/share/match3";
}

class Descriptor {
 public:
  explicit Descriptor(int fd) : m_fd(fd) {}
  ~Descriptor() {
    if (m_fd >= 0) ::close(m_fd);
  }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;
  operator int() const { return m_fd; }

 private:
  int m_fd;
};

// Takes errno as it stands: call it before anything else can change it.
[[noreturn]] void FailOn(const std::string& what) {
  throw std::system_error(errno, std::generic_category(), what);
}

}  // namespace

const std::string& Files::PersistentFolder() {
  if (s_folder.empty()) SetPersistentFolder(DefaultFolder());
  return s_folder;
}

// True also when the file can't be opened. Once the lock is held, a second call in the same
// process gives false too, as flock ties it to the one open file.
bool Files::TakePersistentFolder() {
  int file = ::open((PersistentFolder() + "/running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  // Stays open until the process ends, however it does.
  return file < 0 || ::flock(file, LOCK_EX | LOCK_NB) == 0;
}

void Files::SetPersistentFolder(std::string folder) {
  std::filesystem::create_directories(folder);
  s_folder = std::move(folder);
}

// The static makes one folder at the first call, shared by later ones, and removes it at normal
// exit.
void Files::UseFolderOfThisRun() {
  static struct Folder {
    std::string path = (std::filesystem::temp_directory_path() / "match3-XXXXXX").string();
    Folder() {
      if (!::mkdtemp(path.data())) FailOn(path);
    }
    ~Folder() {
      std::error_code error;
      std::filesystem::remove_all(path, error);
    }
  } folder;
  s_folder = folder.path;
}

std::optional<std::string> Files::Read(const std::string& path) {
  Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (file < 0 && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
  if (file < 0) FailOn(path);
  struct stat about {};
  if (::fstat(file, &about) != 0) FailOn(path);
  // Opening a directory for reading succeeds, but reading from it would fail.
  if (S_ISDIR(about.st_mode)) return std::nullopt;
  std::string bytes;
  char part[1 << 16];
  // An interrupted read is tried again. Zero bytes mean the end, so an empty file gives an empty
  // string, not nothing.
  for (ssize_t count; (count = ::read(file, part, sizeof part)) != 0;) {
    if (count > 0) bytes.append(part, size_t(count));
    if (count < 0 && errno != EINTR) FailOn(path);
  }
  return bytes;
}

void Files::Write(const std::string& path, std::string_view bytes, const std::string& previous) {
  const std::string beside = path + ".new";
  try {
    Descriptor file(::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644));
    if (file < 0) FailOn(beside);
    // One write may take only a part: 60 of 100 bytes written leave 40 for the next turn.
    while (!bytes.empty()) {
      ssize_t written = ::write(file, bytes.data(), bytes.size());
      if (written < 0 && errno == EINTR) continue;
      if (written < 0) FailOn(beside);
      bytes.remove_prefix(size_t(written));
    }
    // Before the rename, or a power cut could leave the real name on a file without its bytes.
    if (::fsync(file) != 0) FailOn(beside);
  } catch (...) {
    Delete(beside);  // a full disk has no room for half a file
    throw;
  }
  // The first write finds no file to set aside. Between the two renames nothing lies under path;
  // the old bytes are under previous.
  if (!previous.empty() && ::rename(path.c_str(), previous.c_str()) != 0 && errno != ENOENT) FailOn(previous);
  if (::rename(beside.c_str(), path.c_str()) != 0) FailOn(path);
  // The rename itself is kept by the folder.
  auto folder = std::filesystem::path(path).parent_path();
  Descriptor directory(::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (directory >= 0) ::fsync(directory);
}

bool Files::Sync(const std::string& path) {
  Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  return file >= 0 && ::fsync(file) == 0;
}

bool Files::Exists(const std::string& path) {
  std::error_code error;
  return std::filesystem::exists(path, error);
}

// False both when nothing was there and when removing failed.
bool Files::Delete(const std::string& path) {
  std::error_code error;
  return std::filesystem::remove(path, error);
}

}  // namespace engine
