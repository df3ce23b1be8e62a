#include "core/utils/Particles.h"

#include "core/DebugView.h"
#include "core/GameServices.h"
#include "core/TimerManager.h"
#include "core/utils/Numbers.h"
#include "core/utils/Objects.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Node.h"

namespace core::Utils {
namespace {

template <class Place>
engine::Node* Show(std::string_view name, Place place) {
  engine::Node* node = GameServices::Current().PopObject(name);
  if (!node) {
    DebugView::Assert("PlayParticle: particle is null:" + std::string(name));
    return nullptr;
  }
  place(*node);
  SetObjActive(node, true);
  return node;
}

engine::Node* ShowFor(float seconds, std::string_view name, engine::Node* node) {
  if (node) PushParticle(name, *node, seconds);
  return node;
}

}  // namespace

engine::Node* PlayParticle(std::string_view name, engine::Vec3 position) {
  return Show(name, [&](engine::Node& node) { node.SetPosition(position); });
}

engine::Node* PlayParticle(std::string_view name, engine::Vec3 position, float timeInMill) {
  return ShowFor(timeInMill, name, PlayParticle(name, position));
}

engine::Node* PlayParticle(std::string_view name, engine::Vec3 position, engine::Vec3 rotation,
                           float timeInMill) {
  return ShowFor(timeInMill, name, Show(name, [&](engine::Node& node) {
                   node.SetPosition(position);
                   node.SetRotation(engine::Quat::Euler(rotation));
                 }));
}

engine::Node* PlayParticle(std::string_view name, engine::Node* parent) {
  return Show(name, [&](engine::Node& node) { node.SetParent(parent, false); });
}

engine::Node* PlayParticle(std::string_view name, engine::Node* parent, float timeInMill) {
  return ShowFor(timeInMill, name, Show(name, [&](engine::Node& node) {
                   node.SetParent(parent, false);
                   node.SetLocalScale(1);
                   node.SetLocalPosition({});
                   node.SetLocalRotation({});
                 }));
}

void PushParticle(std::string_view name, engine::Node& node, float timeInMill) {
  if (IsZero(timeInMill)) return GameServices::Current().PushObject(name, node);
  TimerManager::Instance().CreateTimer(
      {.interval = timeInMill,
       .body = [name = std::string(name), node = &node] { GameServices::Current().PushObject(name, *node); },
       .objthis = &node});
}

void ChangeParticleColor(const engine::ParticleColor& color, engine::Ref<engine::ParticleSystem> particle) {
  if (particle) particle->color = color;
}

}  // namespace core::Utils
