#pragma once
// The door to the game's content: tables, levels, sprites, templates and other assets, asked for by name.
// What is missing, or still has to be fetched, gives null; fetching then starts, and who asked asks again.
//
//   assets::EntityObject card = AssetManager::Instantiate("UICtrlShop", canvas);
//   if (card.entity) ...
//   card.Release();
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Content.h"
#include "engine/scene/Node.h"

namespace engine {
class Sprite;
}

namespace assets {

class ContentSupply;

// An instance of a template. The template is kept in memory until the instance is released.
struct EntityObject {
  engine::Ref<engine::Node> entity;
  std::string assetname;  // empty when it was made of no template
  void Release();
  void Reset() { *this = {}; }  // forgets it; whoever keeps the instance gives it to DestroyAsset in the end
};

class AssetManager {
 public:
  static void Init();  // starts the preloads; once
  static bool IsInited() { return s_isInited; }
  static ContentSupply& Supply();
  static void SetSupply(std::unique_ptr<ContentSupply> supply);  // null: all is on the phone

  // --- bytes: valid while the content is mounted ---
  static std::optional<std::string_view> LoadTable(std::string_view assetName);
  static std::optional<std::string_view> LoadLevel(std::string_view assetName);

  // --- sprites and other assets ---
  // `applyAbTest`: with the look of the running experiment, if there is one.
  static std::shared_ptr<const engine::Sprite> LoadSprite(std::string_view spriteName,
                                                          bool applyAbTest = false);
  template <class T>
  static engine::Asset<T> LoadAssetSync(std::string_view assetName) {
    std::string_view name = VariantOf(assetName);
    return IsHere(name) ? engine::Load<T>(name) : nullptr;
  }
  template <class T>
  static engine::Task<engine::Asset<T>> LoadAssetAsync(std::string assetName) {
    std::string name(VariantOf(assetName));
    if (!IsHere(name)) co_return nullptr;
    co_return co_await engine::LoadAsync<T>(name);
  }

  // --- instances ---
  static EntityObject Instantiate(std::string_view assetName, engine::Node* parent = nullptr,
                                  bool worldPositionStays = false);
  // The bare instance, null when there is no such template; DestroyAsset takes it back.
  static engine::Node* InstAsset(std::string_view name, engine::Node* parent = nullptr,
                                 bool worldPositionStays = false);
  static void DestroyAsset(std::string_view assetname, engine::Node* obj);
  static void UnloadPrefab(std::string_view assetName);  // one instance less

  // --- what is there ---
  static bool IsValidAsset(std::string_view assetName);  // a table, template or sprite of this name
  static bool IsValidAsset_Level(std::string_view assetName);
  static bool IsNeedDownload(std::string_view assetName);
  static bool IsGroupValid(std::string_view groupName);
  static bool IsGroupReady(std::string_view groupName, bool tryDownload = false);
  // Calls one of the two, at once when the group is there already.
  static void StartDownloadGroup(std::string groupName, std::function<void()> callbackSuccess = {},
                                 std::function<void()> callbackFailed = {});
  static void TryCleanGroupAssets(std::string_view groupName);

  // Between two states of the application: drops pooled objects, and sprites that nobody shows.
  static void UnloadUnusedAssets();

  // Other names for the looks of an experiment; the name itself where it has none. Null: no experiment runs.
  static inline std::string_view (*VariantRule)(std::string_view name) = nullptr;
  static std::string_view VariantOf(std::string_view name) { return VariantRule ? VariantRule(name) : name; }

  // --- the game doesn't call these yet ---
  static engine::Task<std::shared_ptr<const engine::Sprite>> LoadSpriteAsync(std::string spriteName,
                                                                             bool applyAbTest = false);
  static engine::Task<EntityObject> InstantiateAsync(std::string assetName, engine::Node* parent = nullptr,
                                                     bool needStayPosition = false);
  static EntityObject InstFromStaticAsset(const engine::Node& original, engine::Node* parent = nullptr);
  static EntityObject CreateGameObject(std::string name);
  static engine::Task<> EnsureAssetReady(std::string assetName);
  static engine::Task<bool> DownloadGroupAsync(std::string groupName);

 private:
  static bool IsHere(std::string_view assetName);  // else its download starts
  static std::optional<std::string_view> LoadBytes(std::string_view folder, std::string_view assetName);
  static inline bool s_isInited = false;
};

}  // namespace assets
