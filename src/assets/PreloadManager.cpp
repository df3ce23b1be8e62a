/*
 * Loads templates in coroutines that nobody waits for, and keeps the results by name until
 * ReleaseAll empties the map.
 */
#include "assets/PreloadManager.h"

#include <map>

#include "assets/AssetManager.h"
#include "engine/content/Template.h"

namespace assets {
namespace {

std::map<std::string, engine::Asset<engine::Template>>& LoadedAssets() {
  // Made on first use and never destroyed, so no static destructor releases assets at exit.
  static auto& all = *new std::map<std::string, engine::Asset<engine::Template>>;
  return all;
}

engine::Task<> PreLoadInternal(std::string name) {
  if (LoadedAssets().contains(name)) co_return;
  auto asset = co_await AssetManager::LoadAssetAsync<engine::Template>(name);
  // Two loads of one name may overlap; emplace keeps the first result.
  LoadedAssets().emplace(name, asset);
}

}  // namespace

void PreloadManager::Init() {
  PreLoad("UICtrlTab");
  PreLoad("UICtrlHomepage");
}

void PreloadManager::PreLoad(std::string templateName) { PreLoadInternal(std::move(templateName)).Start(); }

void PreloadManager::ReleaseAll() { LoadedAssets().clear(); }

}  // namespace assets
