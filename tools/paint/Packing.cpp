#include "paint/Packing.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stdexcept>

#include "engine/content/Presets.h"
#include "engine/files/Files.h"
#include "paint/Fingerprint.h"

// Changes with the sources of this tool, so that nothing made by an older one is taken. Set by CMake.
#ifndef PACK_VERSION
#define PACK_VERSION ""
#endif

namespace pack {
namespace {

namespace fs = std::filesystem;
constexpr const char* kDescription = "description";  // a kept package says in this file what it was made from

}  // namespace

Packing::Packing(fs::path content, fs::path modules, fs::path cache)
    : m_content(std::move(content)), m_modules(std::move(modules)), m_cache(std::move(cache)) {
  if (!m_content.has_filename()) m_content = m_content.parent_path();  // given as "content/"
}

std::vector<std::string> Packing::FilesIn(const std::string& folder) const {
  std::vector<std::string> files;
  if (!Has(folder)) return files;
  for (const auto& entry : fs::recursive_directory_iterator(m_content / folder)) {
    if (entry.is_regular_file() && !entry.path().filename().string().starts_with('.')) {
      files.push_back(entry.path().lexically_relative(m_content).generic_string());
    }
  }
  std::sort(files.begin(), files.end());
  return files;
}

std::string Packing::Read(const std::string& path) {
  m_read.insert(path);
  auto bytes = engine::Files::Read((m_content / path).string());
  if (!bytes) throw std::runtime_error("can't be read");
  return std::move(*bytes);
}

std::optional<engine::Json> Packing::ReadJson(const std::string& path) {
  std::optional<engine::Json> json;
  mistakes.Catch(Shown(path), [&] { json = engine::Json::Parse(Read(path), path); });
  return json;
}

void Packing::CheckAllRead() {
  for (const std::string& file : FilesIn("")) {
    if (!m_read.contains(file)) mistakes.Add(Shown(file), 0, "content has no place for this file");
  }
}

std::string Packing::Shown(const std::string& path) const {
  return (m_content.filename() / path).generic_string();
}

void Packing::Add(const std::string& name, std::string bytes, const std::string& path) {
  Announce(name);
  mistakes.Catch(Shown(path), [&] { m_writer.Add(name, std::move(bytes)); });
}

void Packing::AddAll(std::vector<NamedFile> files, const std::string& path) {
  for (auto& [name, bytes] : files) Add(name, std::move(bytes), path);
}

void Packing::Announce(const std::string& name) {
  if (m_names.insert(name).second && name.find('*') != std::string::npos) m_patterns.push_back(name);
}

bool Packing::Knows(const std::string& name) const {
  return m_names.contains(name) ||
         std::any_of(m_patterns.begin(), m_patterns.end(),
                     [&](const std::string& pattern) { return engine::FitsPattern(name, pattern); });
}

fs::path Packing::MadePath(const std::string& description) const {
  char name[32];  // the description itself is compared as well
  std::snprintf(name, sizeof name, "%016llx", static_cast<unsigned long long>(Fingerprint(description)));
  return m_cache / name;
}

std::optional<std::vector<NamedFile>> Packing::FindMade(const std::string& description) {
  std::string wanted = PACK_VERSION "\n" + description;
  fs::path path = MadePath(wanted);
  if (!fs::exists(path)) return std::nullopt;
  try {
    auto package = engine::Package::Open(path.string());
    if (package->Find(kDescription) != wanted) return std::nullopt;
    std::vector<NamedFile> files;
    for (std::string_view name : package->Names()) {
      if (name != kDescription) files.emplace_back(name, *package->Find(name));
    }
    fs::last_write_time(path, fs::file_time_type::clock::now());  // asked for today
    return files;
  } catch (const std::runtime_error&) {
    return std::nullopt;  // damaged, so it is made anew
  }
}

void Packing::KeepMade(const std::string& description, const std::vector<NamedFile>& files) {
  std::string wanted = PACK_VERSION "\n" + description;
  engine::PackageWriter writer;
  writer.Add(kDescription, wanted);
  for (const auto& [name, bytes] : files) writer.Add(name, bytes);
  fs::path path = MadePath(wanted);
  fs::create_directories(m_cache);
  const fs::path own = path.string() + "." + std::to_string(::getpid());  // another build may keep the same just now
  writer.Write(own.string());
  fs::rename(own, path);
}

void Packing::Write(const std::string& output) {
  if (fs::path folder = fs::path(output).parent_path(); !folder.empty()) fs::create_directories(folder);
  m_writer.Write(output);
  if (!fs::exists(m_cache)) return;
  const auto yesterday = fs::file_time_type::clock::now() - std::chrono::hours(24);
  std::error_code isGone;  // other work trees may share the folder
  for (const auto& entry : fs::directory_iterator(m_cache)) {
    if (const auto asked = entry.last_write_time(isGone); !isGone && asked < yesterday) fs::remove(entry.path(), isGone);
  }
}

}  // namespace pack
