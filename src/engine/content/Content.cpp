#include "engine/content/Content.h"

#include <map>
#include <set>

#include "engine/base/Guard.h"
#include "engine/content/Package.h"

namespace engine {
namespace {

struct State {
  std::vector<std::unique_ptr<Package>> packages;
  std::map<std::string, std::string, std::less<>> builtIn;
  std::map<std::string, std::optional<std::string>, std::less<>> made;  // what the makers said
  std::map<std::pair<std::type_index, std::string>, std::weak_ptr<const void>> loaded;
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

void Content::Mount(const std::string& packagePath) {
  All().packages.push_back(Package::Open(packagePath));
  All().made.clear();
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

std::optional<std::string_view> Content::Find(std::string_view name) {
  State& all = All();
  for (auto package = all.packages.rbegin(); package != all.packages.rend(); ++package) {
    if (auto bytes = (*package)->Find(name)) return bytes;
  }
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
  if (auto asset = All().loaded[{type, std::string(name)}].lock()) return asset;
  auto bytes = Find(std::string(folder).append(name));
  if (!bytes) return nullptr;
  std::shared_ptr<const void> asset;
  Guarded(std::string(folder).append(name), [&] { asset = decode(name, *bytes); });
  All().loaded[{type, std::string(name)}] = asset;
  return asset;
}

}  // namespace engine
