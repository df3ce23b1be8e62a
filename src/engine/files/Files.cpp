#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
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

[[noreturn]] void Fail(const std::string& what) {
  throw std::system_error(errno, std::generic_category(), what);
}

}  // namespace

const std::string& Files::PersistentFolder() {
  if (s_folder.empty()) SetPersistentFolder(DefaultFolder());
  return s_folder;
}

bool Files::TakePersistentFolder() {
  int file = ::open((PersistentFolder() + "/running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  return file < 0 ||
         ::flock(file, LOCK_EX | LOCK_NB) == 0;  // stays open until the process ends, however it does
}

void Files::SetPersistentFolder(std::string folder) {
  std::filesystem::create_directories(folder);
  s_folder = std::move(folder);
}

std::optional<std::string> Files::Read(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file || std::filesystem::is_directory(path)) return std::nullopt;
  std::string bytes{std::istreambuf_iterator<char>(file), {}};
  if (file.bad()) return std::nullopt;
  return bytes;
}

void Files::Write(const std::string& path, std::string_view bytes) {
  const std::string beside = path + ".new";
  try {
    Descriptor file(::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644));
    if (file < 0) Fail(beside);
    while (!bytes.empty()) {
      ssize_t written = ::write(file, bytes.data(), bytes.size());
      if (written < 0 && errno == EINTR) continue;
      if (written < 0) Fail(beside);
      bytes.remove_prefix(size_t(written));
    }
    if (::fsync(file) != 0) Fail(beside);
  } catch (...) {
    Delete(beside);  // a full disk has no room for half a file
    throw;
  }
  if (::rename(beside.c_str(), path.c_str()) != 0) Fail(path);
  // The rename itself is kept by the folder.
  auto folder = std::filesystem::path(path).parent_path();
  Descriptor directory(::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (directory >= 0) ::fsync(directory);
}

bool Files::Exists(const std::string& path) {
  std::error_code error;
  return std::filesystem::exists(path, error);
}

bool Files::Delete(const std::string& path) {
  std::error_code error;
  return std::filesystem::remove(path, error);
}

}  // namespace engine
