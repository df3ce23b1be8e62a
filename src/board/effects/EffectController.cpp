/*
 * Runs a group of effects and reports once, when the last has ended, drawing effects and
 * controllers from pools that outlive each level. An owner pops a controller, creates its effects
 * and then calls Execute; every effect counts m_count down through its callback. At zero the owner
 * is told and the whole group returns to the pools. After Execute the owner must let go of the
 * controller, as it may already serve someone else.
 */
#include "board/effects/EffectController.h"

#include <algorithm>
#include <unordered_map>

#include "board/effects/EffectBase.h"

namespace board {
namespace {

struct Pools {
  std::vector<std::unique_ptr<EffectBase>> effects;
  std::vector<std::unique_ptr<EffectController>> controllers;
  std::unordered_map<EffectType, EffectControllerFactory::Make> makes;
  std::unordered_map<EffectType, std::vector<EffectBase*>> idleEffects;
  std::vector<EffectController*> idleControllers;
};
Pools& All() {
  // Never deleted, so the pools remain valid while other static objects are destroyed at exit.
  static Pools& pools = *new Pools;
  return pools;
}

}  // namespace

EffectBase* EffectController::CreateEffect(EffectType type, Tiled* orign, EffectData& data, EffectArgs args) {
  EffectBase* effect = EffectControllerFactory::PopEffect(type);
  if (!effect) return nullptr;
  m_effects.push_back(effect);
  // The count is complete before Execute runs anything: with three effects, one that ends inside
  // its own Run leaves 2 and does not report early.
  ++m_count;
  effect->Reset(
      orign, [this] { OnEffectCallback(); }, data, std::move(args));
  return effect;
}

void EffectController::Execute() {
  if (m_effects.empty()) {
    // Taken out before the push, because the callback may pop this same controller and give it a
    // new m_callback.
    auto callback = std::move(m_callback);
    EffectControllerFactory::PushContorller(this);
    if (callback) callback();
    return;
  }
  // Goes by index because the last effect may end inside Run, which clears m_effects; the size
  // test then ends the loop, where iterators would be invalid.
  for (size_t i = 0; i < m_effects.size(); ++i) m_effects[i]->Run();
}

void EffectController::OnEffectCallback() {
  if (--m_count > 0) return;
  auto callback = std::move(m_callback);
  // The effects are still held here, so a step begun by the callback gets others from the pools.
  if (callback) callback();
  for (EffectBase* effect : m_effects) EffectControllerFactory::PushEffect(effect);
  m_effects.clear();
  EffectControllerFactory::PushContorller(this);
}

EffectController& EffectControllerFactory::PopController(std::function<void()> callback) {
  Pools& all = All();
  if (all.idleControllers.empty()) {
    // Growing the vector moves the pointers and not the controllers, so references handed out
    // earlier stay valid.
    all.controllers.push_back(std::make_unique<EffectController>());
    all.idleControllers.push_back(all.controllers.back().get());
  }
  EffectController* controller = all.idleControllers.back();
  all.idleControllers.pop_back();
  controller->m_callback = std::move(callback);
  controller->m_effects.clear();
  controller->m_count = 0;
  return *controller;
}

void EffectControllerFactory::PushContorller(EffectController* controller) {
  auto& idle = All().idleControllers;
  // A controller listed twice would be handed to two owners at once.
  if (std::find(idle.begin(), idle.end(), controller) == idle.end()) idle.push_back(controller);
}

void EffectControllerFactory::Register(EffectType type, Make make) { All().makes[type] = make; }

EffectBase* EffectControllerFactory::PopEffect(EffectType type) {
  Pools& all = All();
  if (all.makes.empty()) RegisterEffects();
  auto& idle = all.idleEffects[type];
  if (!idle.empty()) {
    EffectBase* effect = idle.back();
    idle.pop_back();
    return effect;
  }
  auto make = all.makes.find(type);
  if (make == all.makes.end()) return nullptr;
  all.effects.push_back(make->second(type));
  // Remembers the key it was asked for, so that PushEffect returns it to the list where PopEffect
  // looks.
  all.effects.back()->m_registeredAs = type;
  return all.effects.back().get();
}

void EffectControllerFactory::PushEffect(EffectBase* effect) {
  effect->OnRecovery();
  All().idleEffects[effect->m_registeredAs].push_back(effect);
}

void EffectControllerFactory::OnQuit() {
  Pools& all = All();
  // Emptied first, because every effect, idle or running, is pushed again below and PushEffect
  // does not look for duplicates.
  for (auto& [type, idle] : all.idleEffects) idle.clear();
  for (auto& effect : all.effects) PushEffect(effect.get());
  all.idleControllers.clear();
  for (auto& controller : all.controllers) {
    controller->m_callback = nullptr;
    controller->m_effects.clear();
    controller->m_count = 0;
    all.idleControllers.push_back(controller.get());
  }
}

}  // namespace board
