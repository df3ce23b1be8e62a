/*
 * Parses a manifest and lets it pass only if its version, digests and sizes keep to their limits.
 * Version and digest end up in names of files, so they are checked before a caller gets them.
 */
#include "assets/served/ContentManifest.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"

namespace assets {
namespace {

constexpr int64_t kLargestFile = 1 << 30;

bool IsDigest(std::string_view text) {
  return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

}  // namespace

bool IsSafeVersion(std::string_view version) {
  constexpr size_t kLongest = 64;
  // Slashes, spaces and percent signs fail; "1.2.0_b-7" passes.
  return !version.empty() && version.size() <= kLongest && std::ranges::all_of(version, [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '.' ||
           c == '-' || c == '_';
  });
}

// Code "1.2-7" and file "list" give "levelconfig-plumvex-1.2-7-list".
std::string ServedName(std::string_view versionCode, std::string_view file) {
  return engine::Format("levelconfig-plumvex-{}-{}", versionCode, file);
}

ContentManifest ContentManifest::Read(std::string_view json) {
  ContentManifest manifest;
  engine::FromJson(engine::Json::Parse(json, "manifest"), manifest);
  if (!IsSafeVersion(manifest.version)) throw std::runtime_error("no version: " + manifest.version);
  for (const auto& [name, group] : manifest.groups) {
    if (!IsDigest(group.sha256)) throw std::runtime_error(name + " has no digest");
    // A size left at its default of 0 is refused, while exactly 1 GB still passes.
    if (group.size <= 0 || group.size > kLargestFile)
      throw std::runtime_error(engine::Format("{} can't have {} bytes", name, group.size));
  }
  return manifest;
}

}  // namespace assets
