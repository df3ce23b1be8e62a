#include "engine/content/Content.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/base/Guard.h"
#include "engine/content/Package.h"

namespace engine {
namespace {

// What was loaded, and the package that it may point into; null for what lies elsewhere.
struct Loaded {
  std::weak_ptr<const void> asset;
  const Package* from = nullptr;
};

// One that was taken away, and what is still held of it.
struct Unmounted {
  std::unique_ptr<Package> package;
  std::vector<std::weak_ptr<const void>> assets;
};

struct State {
  std::vector<std::unique_ptr<Package>> packages;
  std::vector<Unmounted> unmounted;
  std::map<std::string, std::string, std::less<>> builtIn;
  std::map<std::string, std::optional<std::string>, std::less<>> made;  // what the makers said
  std::map<std::pair<std::type_index, std::string>, Loaded> loaded;
};

State& All() {
  static State& state = *new State;  // assets may be dropped after every other static
  return state;
}

using MakerList = std::vector<Content::Maker>;

std::map<std::string, MakerList, std::less<>>& Makers() {
  static auto& makers = *new std::map<std::string, MakerList, std::less<>>;
  return makers;
}

std::optional<std::string_view> Make(std::string_view name) {
  auto makers = Makers().find(name.substr(0, name.find('/') + 1));
  if (makers == Makers().end()) return std::nullopt;
  auto& made = All().made;
  auto at = made.find(name);
  if (at == made.end()) {
    std::optional<std::string> bytes;
    for (Content::Maker maker : makers->second) {
      if (!bytes) Guarded(name, [&] { bytes = maker(name.substr(makers->first.size())); });
    }
    at = made.emplace(name, std::move(bytes)).first;
  }
  if (!at->second) return std::nullopt;
  return *at->second;
}

}  // namespace

void Content::Mount(const std::string& packagePath) { MountPackage(Package::Open(packagePath)); }

void MountPackage(std::unique_ptr<Package> package) {
  All().packages.push_back(std::move(package));
  All().made.clear();
}

void UnmountPackage(const std::string& path) {
  State& all = All();
  const auto at = std::ranges::find(all.packages, path, [](const auto& package) { return package->Path(); });
  if (at == all.packages.end()) return;
  Unmounted unmounted{std::move(*at), {}};
  all.packages.erase(at);
  all.made.clear();
  std::erase_if(all.loaded, [&](const auto& entry) {
    if (entry.second.from != unmounted.package.get()) return false;
    unmounted.assets.push_back(entry.second.asset);
    return true;
  });
  all.unmounted.push_back(std::move(unmounted));
}

void FreeUnmounted() {
  std::erase_if(All().unmounted, [](const Unmounted& each) {
    return std::ranges::all_of(each.assets, [](const auto& asset) { return asset.expired(); });
  });
}

void Content::AddMaker(const std::string& folder, Maker maker) {
  MakerList& makers = Makers()[folder];
  if (std::find(makers.begin(), makers.end(), maker) == makers.end()) makers.push_back(maker);
}

void Content::AddBuiltIn(std::string name, std::string bytes) {
  All().builtIn.insert_or_assign(std::move(name), std::move(bytes));
  All().made.clear();
}

void Content::Reset() { All() = State(); }

static std::optional<std::string_view> FindInPackages(std::string_view name, const Package** from = nullptr) {
  State& all = All();
  for (auto package = all.packages.rbegin(); package != all.packages.rend(); ++package) {
    const auto bytes = (*package)->Find(name);
    if (!bytes) continue;
    if (from) *from = package->get();
    return bytes;
  }
  return {};
}

std::optional<std::string_view> Content::Find(std::string_view name) {
  if (const auto bytes = FindInPackages(name)) return bytes;
  State& all = All();
  auto at = all.builtIn.find(name);
  if (at == all.builtIn.end()) return Make(name);
  return at->second;
}

std::vector<std::string> Content::Names(std::string_view folder) {
  std::set<std::string> names;
  auto add = [&](std::string_view name) {
    if (name.starts_with(folder)) names.emplace(name.substr(folder.size()));
  };
  for (const auto& package : All().packages) {
    for (std::string_view name : package->Names()) add(name);
  }
  for (const auto& file : All().builtIn) add(file.first);
  return {names.begin(), names.end()};
}

std::shared_ptr<const void> Content::LoadAs(std::type_index type, std::string_view folder,
                                            std::string_view name, DecodeCall decode) {
  if (auto asset = All().loaded[{type, std::string(name)}].asset.lock()) return asset;
  const std::string path = std::string(folder).append(name);
  const Package* from = nullptr;
  auto bytes = FindInPackages(path, &from);
  if (!bytes) bytes = Find(path);
  if (!bytes) return nullptr;
  std::shared_ptr<const void> asset;
  Guarded(path, [&] { asset = decode(name, *bytes); });
  All().loaded[{type, std::string(name)}] = {asset, from};
  return asset;
}

}  // namespace engine
