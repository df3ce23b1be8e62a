#pragma once
// A member that reads and assigns like a plain value and tells its owner when it changed, so that only what
// depends on it is made anew.
//
//   image->fillAmount = 0.5f;
//   if (label->text->empty()) label->text = "none";      // members of the value by ->
#include <type_traits>
#include <utility>

#include "engine/base/JsonFields.h"

namespace engine {

// What has to be done after a change.
enum class Effect {
  Mesh,    // the graphic's mesh is built anew
  Layout,  // and the layout around it is settled anew
  Value,   // whoever wants to know is told: a toggle was switched, a slider moved
};

class PropertyOwner {
 public:
  virtual void OnPropertyChanged(Effect effect) = 0;

 protected:
  ~PropertyOwner() = default;
};

template <class T, Effect effect = Effect::Mesh>
class Property {
 public:
  explicit Property(PropertyOwner* owner, T value = {}) : m_owner(owner), m_value(std::move(value)) {}
  Property& operator=(T value) {
    if (m_value == value) return *this;
    m_value = std::move(value);
    Tell();
    return *this;
  }
  Property(const Property&) = delete;
  Property& operator=(const Property& other) { return *this = other.m_value; }
  Property& operator+=(const T& by) requires std::is_arithmetic_v<T> { return *this = m_value + by; }
  Property& operator-=(const T& by) requires std::is_arithmetic_v<T> { return *this = m_value - by; }

  operator const T&() const { return m_value; }
  const T& operator*() const { return m_value; }
  decltype(auto) operator->() const {
    if constexpr (requires { m_value.operator->(); })
      return (m_value);
    else
      return &m_value;
  }
  explicit operator bool() const requires(std::is_class_v<T>&& std::is_constructible_v<bool, const T&>) {
    return bool(m_value);  // whether there is any
  }
  bool operator==(const T& other) const { return m_value == other; }

  T& Raw() { return m_value; }  // for templates, which tell of all changes at once

 protected:
  void Tell() { m_owner->OnPropertyChanged(effect); }

 private:
  PropertyOwner* m_owner;
  T m_value;
};

template <class T, Effect effect>
void FromJson(const Json& json, Property<T, effect>& out, FieldLinks* links) {
  FromJson(json, out.Raw(), links);
}

}  // namespace engine
