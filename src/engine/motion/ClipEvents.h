#pragma once
// Lets clips call a component's methods by name:
//
//   class BeeView : public Component, public ClipListener {
//    public:
//     void ShowParticle();
//     void PlaySound(std::string name);      // or nothing, an int, or a float
//     METHODS(ShowParticle, PlaySound)
//   };
#include <cstdlib>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Fields.h"

namespace engine {

class ClipListener {
 public:
  // False when it has no such method.
  virtual bool CallMethod(std::string_view method, const std::string& argument) = 0;

 protected:
  ~ClipListener() = default;
};

namespace detail {
template <class C>
void CallWith(C* target, void (C::*method)(), const std::string&) {
  (target->*method)();
}
template <class C, class Argument>
void CallWith(C* target, void (C::*method)(Argument), const std::string& text) {
  using Value = std::remove_cvref_t<Argument>;
  if constexpr (std::is_integral_v<Value>)
    (target->*method)(Value(std::strtol(text.c_str(), nullptr, 10)));
  else if constexpr (std::is_floating_point_v<Value>)
    (target->*method)(std::strtof(text.c_str(), nullptr));
  else
    (target->*method)(text);
}
}  // namespace detail

}  // namespace engine

#define METHODS(...)                                                               \
  bool CallMethod(std::string_view method, const std::string& argument) override { \
    using Self = std::remove_cvref_t<decltype(*this)>;                             \
    return FIELDS_EACH(METHODS_ONE, __VA_ARGS__) false;                            \
  }
#define METHODS_ONE(name) \
  (method == #name && (engine::detail::CallWith(this, &Self::name, argument), true)) ||
