#pragma once
// Runs the effects of one step and tells its owner once all of them, and all they set off, have ended.
//
//   EffectController& controller = EffectControllerFactory::PopController([this] { OnCrushed(); });
//   controller.CreateEffect(EffectType::BaseCrush, tiled, m_step);
//   controller.Execute();                      // with nothing created the owner is told at once
//
// Every effect has a controller of its own for its chain reactions, so a parent ends after its children.
#include <functional>
#include <memory>
#include <vector>

#include "board/blockers/core/BlockerRef.h"
#include "board/effects/EffectType.h"
#include "board/falling/Delay.h"

namespace board {

class EffectBase;
class Tiled;
enum class Direction;

// What a step tells its effects and hears from them. Owned by whoever runs the step; chain reactions share
// it.
struct EffectData {
  bool SwitchMatch = false;                                              // it began with a swap
  std::function<void(EffectType, bool isBaseCrush)> CheckDeductLimited;  // a plain match uses the move up
  bool isSucced = false;                                                 // something was crushed
};

// What an effect is given besides its cell; which of these it reads is up to its class.
struct EffectArgs {
  Tiled* other = nullptr;  // the second cell of a pair
  BlockerRef piece;
  int id = 0;
  Direction direction{};
  std::vector<Tiled*> tileds;
};

class EffectController {
 public:
  // Null: none.
  EffectBase* CreateEffect(EffectType type, Tiled* orign, EffectData& data, EffectArgs args = {});
  void Execute();

 private:
  friend class EffectControllerFactory;
  void OnEffectCallback();

  std::function<void()> m_callback;
  std::vector<EffectBase*> m_effects;
  size_t m_count = 0;  // still running
};

// Owns all effects and controllers; they are used again and again.
class EffectControllerFactory {
 public:
  using Make = std::unique_ptr<EffectBase> (*)(EffectType type);
  static EffectController& PopController(std::function<void()> callback);
  static void Register(EffectType type, Make make);
  static void OnQuit();  // a level is left: what ran is forgotten

 private:
  friend class EffectController;
  static EffectBase* PopEffect(EffectType type);
  static void PushEffect(EffectBase* effect);
  static void PushContorller(EffectController* controller);
};

template <class Effect>
std::unique_ptr<EffectBase> MakeEffect(EffectType type) {
  return std::make_unique<Effect>(type);
}
void RegisterEffects();  // board/effects/Register.cpp

}  // namespace board
