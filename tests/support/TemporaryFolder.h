#pragma once
#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

namespace tests {

// An empty persistent folder for as long as it lives.
class TemporaryFolder {
 public:
  TemporaryFolder() : m_before(engine::Files::PersistentFolder()) {
    char path[] = "/tmp/match3-test-XXXXXX";
    m_path = ::mkdtemp(path);
    engine::Files::SetPersistentFolder(m_path);
    engine::Preferences::Reload();
  }
  ~TemporaryFolder() {
    engine::Files::SetPersistentFolder(m_before);
    engine::Preferences::Reload();
    std::error_code error;  // a thread may just have written something there
    for (int i = 0; i < 10 && (std::filesystem::remove_all(m_path, error), error); ++i) {}
  }
  const std::string& Path() const { return m_path; }

 private:
  std::string m_before, m_path;
};

}  // namespace tests
