/*
 * Finds bytes by name and decodes them into shared assets. Find asks the packages from the last
 * mounted to the first, then the built-in files, then the makers. The cache holds weak references,
 * so an asset lives only as long as somebody holds it. An unmounted package is set aside until its
 * assets are gone, because they may point into it. The state has no lock: the job that LoadOnPool
 * sends to the pool works on the package and on copies, and the cache is touched only before and
 * after it.
 */
#include "engine/content/Content.h"

#include <algorithm>
#include <chrono>
#include <future>
#include <map>
#include <ranges>
#include <set>

#include "engine/base/Guard.h"
#include "engine/content/Package.h"
#include "engine/loop/Loop.h"

namespace engine {
namespace {

// What was loaded, and the package that it may point into; null for what lies elsewhere.
struct Loaded {
  std::weak_ptr<const void> asset;
  const Package* from = nullptr;
};

// One that was taken away, and what is still held of it.
struct Unmounted {
  std::shared_ptr<const Package> package;
  std::vector<std::weak_ptr<const void>> assets;
};

struct State {
  std::vector<std::shared_ptr<const Package>> packages;  // the pool may hold one a little longer
  std::vector<Unmounted> unmounted;
  std::map<std::string, std::string, std::less<>> builtIn;
  // An empty answer is remembered too, so the makers aren't asked again until a package or
  // built-in file comes or a package goes.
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
  // "icons/star" looks under "icons/" and the maker gets "star". Without a slash, npos + 1 is 0,
  // so the folder is empty and the maker gets the whole name.
  auto makers = Makers().find(name.substr(0, name.find('/') + 1));
  if (makers == Makers().end()) return std::nullopt;
  auto& made = All().made;
  auto at = made.find(name);
  if (at == made.end()) {
    std::optional<std::string> bytes;
    for (Content::Maker maker : makers->second) {
      // The makers are asked in the order they were added, until one gives bytes.
      if (!bytes) Guarded(name, [&] { bytes = maker(name.substr(makers->first.size())); });
    }
    at = made.emplace(name, std::move(bytes)).first;
  }
  if (!at->second) return std::nullopt;
  // The view points into `made` and ends when that is cleared.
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
  // Takes over the package before its place in the list is erased, so it stays alive while the
  // cache is searched for its address.
  Unmounted unmounted{std::move(*at), {}};
  all.packages.erase(at);
  all.made.clear();
  // Its assets leave the cache, so a later load of the same name can't return one from the package
  // that has gone. Their weak references move along to tell when the last is dropped.
  std::erase_if(all.loaded, [&](const auto& entry) {
    if (entry.second.from != unmounted.package.get()) return false;
    unmounted.assets.push_back(entry.second.asset);
    return true;
  });
  all.unmounted.push_back(std::move(unmounted));
}

void FreeUnmounted() {
  std::erase_if(All().unmounted, [](const Unmounted& each) {
    // With no assets in the list this is true at once, so a package that nothing was loaded from
    // goes at the next call.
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

// The makers are kept outside of State and so survive a reset.
void Content::Reset() { All() = State(); }

std::shared_ptr<const Package> PackageOf(std::string_view file) {
  for (const auto& package : All().packages | std::views::reverse) {
    if (package->Has(file)) return package;
  }
  return nullptr;
}

// In place of one that has suffered, the older one holds.
std::optional<std::string_view> Content::Find(std::string_view name) {
  for (const auto& package : All().packages | std::views::reverse) {
    if (const auto bytes = package->Find(name)) return bytes;
  }
  State& all = All();
  auto at = all.builtIn.find(name);
  if (at == all.builtIn.end()) return Make(name);
  return at->second;
}

std::vector<std::string> Content::Names(std::string_view folder) {
  // The set sorts the names and merges those that several packages have. What only a maker could
  // supply isn't listed.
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
  // A missing entry is created empty here and locks to null, like one whose asset was dropped;
  // both go on to decoding. The type is part of the key, so one name can stand for assets of
  // several types.
  if (auto asset = All().loaded[{type, std::string(name)}].asset.lock()) return asset;
  const std::string path = std::string(folder).append(name);
  const auto bytes = Find(path);
  if (!bytes) return nullptr;
  std::shared_ptr<const void> asset;
  Guarded(path, [&] { asset = decode(name, *bytes); });
  // When the decoder gave null, the entry counts as expired and the next load tries again.
  All().loaded[{type, std::string(name)}] = {asset, PackageOf(path).get()};
  return asset;
}

// `name` is a copy, but `folder` is a view that is still read after the waits, so its text must
// outlive the task.
Task<std::shared_ptr<const void>> Content::LoadOnPool(std::type_index type, std::string_view folder,
                                                      std::string name, DecodeCall decode) {
  constexpr int kStepsInLevel = 6;
  co_await NextFrame();
  const std::string path = std::string(folder).append(name);
  // Holding the package here and in the job keeps its bytes alive even if it is unmounted
  // meanwhile.
  const std::shared_ptr<const Package> package = PackageOf(path);
  const bool isHere = !All().loaded[{type, name}].asset.expired();
  if (isHere || !package) co_return LoadAs(type, folder, name, decode);  // what lies in none is small

  using Decoded = std::shared_ptr<const void>;
  // Shared, so that the job can still deliver its result when the waiting task is gone.
  const auto decoding = std::make_shared<std::promise<Decoded>>();
  std::future<Decoded> decoded = decoding->get_future();
  RunOnPool([=] {
    Decoded asset;
    Guarded(path, [&] {
      if (const auto bytes = package->Find(path)) asset = decode(name, *bytes);
    });
    decoding->set_value(std::move(asset));
  });
  const auto isDone = [&] { return decoded.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
  if (Loop::LevelRuns()) {
    // In a level the wait is a fixed number of frames, so the frame in which the asset arrives
    // doesn't depend on the speed of the pool. If decoding takes longer, get() below blocks until
    // it is done.
    for (int i = 0; i < kStepsInLevel; ++i) co_await NextFrame();
  } else {
    co_await Until(isDone);
  }
  const Decoded asset = decoded.get();
  // Meanwhile somebody may have loaded it, or the package has gone.
  Loaded& loaded = All().loaded[{type, name}];
  // In either case the fresh asset is dropped: a second copy would replace the one in use, and one
  // from a package that is gone or covered by a newer one would be entered as current.
  if (!loaded.asset.expired() || PackageOf(path) != package) co_return LoadAs(type, folder, name, decode);
  loaded = {asset, package.get()};
  co_return asset;
}

}  // namespace engine
