#include "events/knockball/game/KnockBallItemConfig.h"

#include <set>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/ResourcePool.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "events/knockball/game/KnockBallDebris.h"
#include "events/knockball/game/KnockBallItem.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using engine::Node;
using engine::Vec3;

namespace {

constexpr float EffectLifetime = 3;  // seconds
constexpr const char* TouchDownEffectName = "KnockBallCommonTouchDownEffect";
constexpr double AimTooLowToastInterval = 0.8;
constexpr int kAimTooLow = 24664;

std::function<float()> s_ballMomentumScaleProvider;
std::set<std::string, std::less<>> s_missingEffects, s_noDebris;  // reported once
double s_lastAimTooLowToastTime = -999;

const KnockBallItemConfigTableData* RowOf(const KnockBallItem& item) {
  return KnockBallItemConfig::Table().Lookup(item.ItemId());
}

}  // namespace

void KnockBallItemConfig::Assert(const std::string& message) {
  core::DebugView::Assert("KnockBall: " + message);
}

// ---------------------------------------------------------------- the pool

Node* KnockBallItemConfig::Spawn(std::string_view templateName, Node* parent) {
  Node* node = assets::ResourcePool::Instance().Pop(templateName, parent);
  if (node) node->SetActive(true);
  return node;
}

void KnockBallItemConfig::Despawn(std::string_view templateName, Node* object, float delay) {
  if (object) assets::ResourcePool::Instance().Push(templateName, object, delay);
}

KnockBallItem* KnockBallItemConfig::SpawnItem(int itemId, Node* parent) {
  const KnockBallItemConfigTableData* row = Table().Lookup(itemId);
  if (!row) {
    Assert(engine::Format("item id {} not registered in item config table", itemId));
    return nullptr;
  }
  Node* node = Spawn(row->PrefabName, parent);
  if (!node) return nullptr;
  auto* item = node->Get<KnockBallItem>();
  if (!item) {
    Assert("prefab '" + row->PrefabName + "' missing KnockBallItem component");
    Despawn(row->PrefabName, node);
    return nullptr;
  }
  item->SetItemId(itemId);
  item->ResetForReuse();
  return item;
}

void KnockBallItemConfig::DespawnItem(KnockBallItem& item) {
  if (const auto* row = RowOf(item)) return Despawn(row->PrefabName, &item.GetNode());
  item.GetNode().Destroy();
}

KnockBallDebris* KnockBallItemConfig::SpawnDebris(const KnockBallItem& item, Vec3 point, Vec3 velocity,
                                                  float share) {
  const auto* row = RowOf(item);
  if (!row) return nullptr;
  const std::string own = item.DebrisPrefabNameOverride(),
                    name = own.empty() ? row->PrefabName + "Debris" : own;
  engine::Space* space = item.GetNode().GetInParent<engine::Space>();
  if (!space || s_noDebris.contains(name)) return nullptr;
  Node* node = Spawn(name, &space->GetNode());
  auto* debris = node ? node->Get<KnockBallDebris>() : nullptr;
  if (!debris) {
    s_noDebris.insert(name);
    if (node) Assert("debris prefab '" + name + "' missing KnockBallDebris component");
    Despawn(name, node);
    return nullptr;
  }
  node->SetPosition(engine::Lerp(point, item.GetNode().Position(), share));
  node->SetRotation(item.GetNode().Rotation());
  node->SetLocalScale(item.GetNode().WorldScale() * share);
  debris->BeginFromPool(name);
  item.ConfigureDebris(*debris);
  debris->Burst(point, velocity);
  return debris;
}

void KnockBallItemConfig::SpawnEffect(const std::string& name, Node* parent, Vec3 position) {
  if (name.empty() || s_missingEffects.contains(name)) return;
  Node* effect = Spawn(name, parent);
  if (!effect) {
    s_missingEffects.insert(name);
    return Assert("effect prefab not found: " + name);
  }
  effect->SetPosition(position);
  effect->SetRotation({});
  Despawn(name, effect, EffectLifetime);
}

void KnockBallItemConfig::SpawnDestroyEffect(const KnockBallItem& item, Vec3 point) {
  engine::Space* space = item.GetNode().GetInParent<engine::Space>();
  Node* parent = space ? &space->GetNode() : nullptr;
  SpawnEffect(TouchDownEffectName, parent, point);
  const auto* row = RowOf(item);
  if (row && row->DestroyEffectName != TouchDownEffectName)
    SpawnEffect(row->DestroyEffectName, parent, item.GetNode().Position());
}

// ---------------------------------------------------------------- heard and felt

void KnockBallItemConfig::PlayAudio(int audioId) {
  if (audioId > 0) app::AudiosManager::Instance().PlayLimitSound(audioId);
}
void KnockBallItemConfig::TriggerVibrate(app::VibrateScene scene) {
  app::VibrateManager::Instance().TriggerVibrate(scene);
}

void KnockBallItemConfig::PlayItemHitAudio(const KnockBallItem& item) {
  TriggerVibrate(app::VibrateScene::KnockBallCannonFire);
  if (const auto* row = RowOf(item)) PlayAudio(row->HitAudioId);
}
void KnockBallItemConfig::PlayItemDestroyAudio(const KnockBallItem& item) {
  TriggerVibrate(app::VibrateScene::KnockBallBlockDrop);
  if (const auto* row = RowOf(item)) PlayAudio(row->DestroyAudioId);
}

void KnockBallItemConfig::SetBallMomentumScaleProvider(std::function<float()> provider) {
  s_ballMomentumScaleProvider = std::move(provider);
}
float KnockBallItemConfig::GetBallMomentumScale() {
  const float scale = s_ballMomentumScaleProvider ? s_ballMomentumScaleProvider() : 1;
  return scale > 0 ? scale : 1;
}

void KnockBallItemConfig::ShowAimTooLowToast() {
  const double now = engine::Time::Real();
  if (now - s_lastAimTooLowToastTime < AimTooLowToastInterval) return;
  s_lastAimTooLowToastTime = now;
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kAimTooLow));
}

}  // namespace events
