/*
 * Hands out tables, levels, sprites and instances of templates by name, and asks the ContentSupply
 * about whatever may have to be downloaded first. A load of something that isn't here yet starts
 * its download and returns nothing, so the caller has to ask again later. Templates are kept by a
 * count of their instances, which Instantiate raises and Release or DestroyAsset lowers. Sprites
 * have no such count: they stay in a map until UnloadUnusedAssets finds that nobody else holds
 * them, or ForgetSprites empties it.
 */
#include "assets/AssetManager.h"

#include <malloc.h>

#include <map>

#include "assets/ContentSupply.h"
#include "assets/PreloadManager.h"
#include "assets/ResourcePool.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/content/Package.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"

namespace assets {
namespace {

using core::DebugView;
using engine::Node;

// A template that has instances, and how many. Kept while there are any, so that the next one is made without
// reading the template again.
struct UsedTemplate {
  engine::Asset<engine::Template> asset;
  int count = 0;
};
// Made with new and never deleted, so it can still be used while other statics are destroyed at
// exit. std::less<> lets find take a string_view without building a string.
std::map<std::string, UsedTemplate, std::less<>>& UsedTemplates() {
  static auto& all = *new std::map<std::string, UsedTemplate, std::less<>>;
  return all;
}

// Sprites that were asked for since the last change of state. One that is no longer shown stays at hand.
std::map<std::string, engine::Asset<engine::Sprite>, std::less<>>& UsedSprites() {
  static auto& all = *new std::map<std::string, engine::Asset<engine::Sprite>, std::less<>>;
  return all;
}

// The slot starts with a plain supply and SetSupply never leaves it empty, so Supply can
// dereference it unasked.
std::unique_ptr<ContentSupply>& SupplySlot() {
  static auto& supply = *new std::unique_ptr<ContentSupply>(std::make_unique<ContentSupply>());
  return supply;
}

void ReportMissing(std::string_view name) {
  DebugView::Assert(engine::Format("[Quor] Resource load failed: {}, AssetBundle error", name));
}

// What the last place has left is freed with its frame; then the system gets it back, which takes some ms.
engine::Task<> GiveMemoryBack() {
  co_await engine::NextFrame();
  co_await engine::NextFrame();
#ifdef __GLIBC__
  // Done on the pool, so that the frame doesn't wait for it.
  engine::RunOnPool([] { malloc_trim(0); });
#endif
}

}  // namespace

// The count goes down even if the node has already been destroyed by others, since the instance
// was counted when it was made. Objects without an asset name were never counted.
void EntityObject::Release() {
  if (Node* node = entity.Get()) node->Destroy();
  if (!assetname.empty()) AssetManager::UnloadPrefab(assetname);
  Reset();
}

void AssetManager::Init() {
  if (s_isInited) return;
  PreloadManager::Init();
  s_isInited = true;
}

ContentSupply& AssetManager::Supply() { return *SupplySlot(); }

// Null brings back the plain supply.
void AssetManager::SetSupply(std::unique_ptr<ContentSupply> supply) {
  SupplySlot() = supply ? std::move(supply) : std::make_unique<ContentSupply>();
}

// More than a question: for an asset that must be downloaded it starts the download and says false
// without waiting.
bool AssetManager::IsHere(std::string_view assetName) {
  if (!Supply().IsNeedDownload(assetName)) return true;
  Supply().DownloadAsset(std::string(assetName)).Start();
  return false;
}

// ---------------------------------------------------------------- bytes

std::optional<std::string_view> AssetManager::LoadBytes(std::string_view folder, std::string_view assetName) {
  if (!IsHere(assetName)) return std::nullopt;
  auto bytes = engine::Content::Find(std::string(folder).append(assetName));
  // Curves are made for some levels only.
  bool mayBeMissing = assetName.find("LevelProgressCurveTable") != std::string_view::npos;
  // A file still to be downloaded has returned above and isn't reported; this is for one that
  // should be here and isn't found.
  if (!bytes && !mayBeMissing) ReportMissing(assetName);
  return bytes;
}

std::optional<std::string_view> AssetManager::LoadTable(std::string_view assetName) {
  return LoadBytes("tables/", assetName);
}

std::optional<std::string_view> AssetManager::LoadLevel(std::string_view assetName) {
  return LoadBytes("levels/", assetName);
}

// ---------------------------------------------------------------- sprites

std::shared_ptr<const engine::Sprite> AssetManager::LoadSprite(std::string_view spriteName,
                                                               bool applyAbTest) {
  // The map is keyed by the variant's name, so a variant and its original are kept apart.
  std::string_view name = applyAbTest ? VariantOf(spriteName) : spriteName;
  if (name.empty()) return nullptr;
  auto& used = UsedSprites();
  if (auto at = used.find(name); at != used.end()) return at->second;
  if (!IsHere(name)) return nullptr;
  auto sprite = engine::Load<engine::Sprite>(name);
  // A failed load isn't remembered, and the next call tries again.
  if (sprite) used.emplace(name, sprite);
  return sprite;
}

// Whoever shows a sprite keeps it through its own pointer; the map merely loses it, and the next
// request loads it anew.
void ForgetSprites() { UsedSprites().clear(); }

// The name is taken by value, as the caller's string may be gone when the next frame comes.
engine::Task<std::shared_ptr<const engine::Sprite>> AssetManager::LoadSpriteAsync(std::string spriteName,
                                                                                  bool applyAbTest) {
  co_await engine::NextFrame();
  co_return LoadSprite(spriteName, applyAbTest);
}

// ---------------------------------------------------------------- instances

Node* AssetManager::InstAsset(std::string_view name, Node* parent, bool worldPositionStays) {
  auto& used = UsedTemplates();
  auto at = used.find(name);
  // A copy of its own keeps the template alive while it is instantiated, even if its entry is
  // erased meanwhile.
  engine::Asset<engine::Template> asset;
  if (at != used.end()) {
    asset = at->second.asset;
  } else if (IsHere(name)) {
    asset = engine::Load<engine::Template>(name);
  }
  if (!asset) return nullptr;
  Node* node = nullptr;
  bool isMade = engine::Guarded(engine::Format("[Quor] Resource instantiation of {}", name), [&] {
    // To keep its world position the node is made without a parent and attached afterwards.
    node = asset->Instantiate(worldPositionStays ? nullptr : parent);
    if (worldPositionStays && parent) node->SetParent(parent, true);
  });
  // Left before counting, so a failed attempt needs no UnloadPrefab.
  if (!isMade) return nullptr;
  node->SetName(std::string(name));
  UsedTemplate& entry = used[std::string(name)];  // looked up again: an instance may make others
  entry.asset = asset;
  // Each instance made here needs one UnloadPrefab. With two of them the count goes 1, 2, then 1,
  // 0 as they are released, and at 0 the template is dropped.
  ++entry.count;
  return node;
}

EntityObject AssetManager::Instantiate(std::string_view assetName, Node* parent, bool worldPositionStays) {
  Node* node = InstAsset(assetName, parent, worldPositionStays);
  return node ? EntityObject{node, std::string(assetName)} : EntityObject{};
}

engine::Task<EntityObject> AssetManager::InstantiateAsync(std::string assetName, Node* parent,
                                                          bool needStayPosition) {
  engine::Ref<Node> target = parent;
  co_await engine::NextFrame();
  // A parent that was given but died during the frame ends the matter; otherwise the instance
  // would turn up with no parent at all. The raw pointer is compared with null here and not
  // followed.
  if (parent && !target) co_return EntityObject{};
  co_return Instantiate(assetName, target.Get(), needStayPosition);
}

// The empty name tells Release that there is no template to count down.
EntityObject AssetManager::InstFromStaticAsset(const Node& original, Node* parent) {
  return {engine::CopyNode(original, parent), {}};
}

EntityObject AssetManager::CreateGameObject(std::string name) { return {Node::Create(std::move(name)), {}}; }

// The name must be the one the object was made with, or another template's count goes down.
void AssetManager::DestroyAsset(std::string_view assetname, Node* obj) {
  if (!obj || !obj->IsAlive()) return;
  obj->Destroy();
  UnloadPrefab(assetname);
}

void AssetManager::UnloadPrefab(std::string_view assetName) {
  auto& used = UsedTemplates();
  auto at = used.find(assetName);
  // Names without an entry are passed over.
  if (at != used.end() && --at->second.count < 1) used.erase(at);
}

// ---------------------------------------------------------------- what is there

bool AssetManager::IsValidAsset(std::string_view assetName) {
  // Looks at what can be found now and starts no download. Levels aren't searched; they have their
  // own question below.
  for (std::string_view folder :
       {std::string_view("tables/"), engine::Template::Folder, engine::Sprite::Folder}) {
    if (engine::Content::Find(std::string(folder).append(assetName))) return true;
  }
  return false;
}

bool AssetManager::IsValidAsset_Level(std::string_view assetName) {
  return engine::Content::Find(std::string("levels/").append(assetName)).has_value();
}

bool AssetManager::IsNeedDownload(std::string_view assetName) { return Supply().IsNeedDownload(assetName); }

engine::Task<> AssetManager::EnsureAssetReady(std::string assetName) {
  if (IsNeedDownload(assetName)) co_await Supply().DownloadAsset(assetName);
}

bool AssetManager::IsGroupValid(std::string_view groupName) { return Supply().IsGroupValid(groupName); }

bool AssetManager::IsGroupReady(std::string_view groupName, bool tryDownload) {
  if (Supply().IsGroupReady(groupName)) return true;
  // The answer is still false: the download runs on in the background, at low priority.
  if (tryDownload) Supply().DownloadGroup(std::string(groupName), DownloadPriority::Low, false).Start();
  return false;
}

void AssetManager::StartDownloadGroup(std::string groupName, std::function<void()> callbackSuccess,
                                      std::function<void()> callbackFailed) {
  // With an empty name neither callback is called.
  if (groupName.empty()) return;
  // The lambda captures nothing and takes all it needs as parameters. These live in the
  // coroutine's frame, while captures would go with the lambda when this function returns, before
  // the download ends.
  auto download = [](std::string group, std::function<void()> success,
                     std::function<void()> failed) -> engine::Task<> {
    bool isReady = IsGroupReady(group);
    if (!isReady) isReady = co_await Supply().DownloadGroup(group, DownloadPriority::Normal, true);
    // One of the two is called, never both, and it may be empty.
    const auto& callback = isReady ? success : failed;
    if (callback) engine::Guarded("[Quor] Download Exception: " + group, callback);
  };
  download(std::move(groupName), std::move(callbackSuccess), std::move(callbackFailed)).Start();
}

engine::Task<bool> AssetManager::DownloadGroupAsync(std::string groupName) {
  co_await Supply().DownloadGroup(groupName, DownloadPriority::Normal, true);
  // The supply is asked again, and the download's own result isn't used.
  co_return IsGroupReady(groupName);
}

void AssetManager::TryCleanGroupAssets(std::string_view groupName) { Supply().DeleteGroup(groupName); }

void AssetManager::UnloadUnusedAssets() {
  // The pools let go first, as what they held may be the last other holder of a sprite.
  ResourcePool::Instance().Release();
  ResourceUIPool::Instance().Release();
  // A count of 1 means that the map alone holds the sprite.
  std::erase_if(UsedSprites(), [](const auto& entry) { return entry.second.use_count() == 1; });
  engine::FreeUnmounted();
  GiveMemoryBack().Start();
}

}  // namespace assets
