#pragma once
// A line of a fixed order: who is made at the start, who hears of a won level. Each is guarded, so that one
// that fails is logged and the next ones still run.
//
//   core::Make<LifeManager>();
//   core::Call<&LifeManager::Init>();
//   core::Call<&GemDashManager::GameFinish>(isWon);
//   core::Call<&GemDashManager::Tick, GemDashManager>();   // a method that it inherits
#include <functional>
#include <type_traits>

#include "core/TypeName.h"
#include "engine/base/Guard.h"

namespace core {

template <class Method>
struct MethodOwner {
  using Type = void;  // a function, or a static method
};
template <class Class, class Method>
struct MethodOwner<Method Class::*> {
  using Type = Class;
};

template <auto Method, class Owner = typename MethodOwner<decltype(Method)>::Type, class... Arguments>
void Call(Arguments&&... arguments) {
  static constexpr std::string_view kName = MethodName<Method>();  // a step of the game has some sixty of them
  engine::Guarded(kName, [&] {
    if constexpr (std::is_void_v<Owner>) {
      Method(std::forward<Arguments>(arguments)...);
    } else {
      std::invoke(Method, Owner::Instance(), std::forward<Arguments>(arguments)...);
    }
  });
}

template <class Manager>
void Make() {
  engine::Guarded("making " + TypeName(typeid(Manager)), [] { Manager::Instance(); });
}

}  // namespace core
