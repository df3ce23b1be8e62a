#pragma once
// Engine objects live and die with the scene. A Ref reads as empty once its object is destroyed, so
// code that waited, was cached or was called back late asks `if (m_view)`; using a dead one throws.
#include <cstdint>
#include <stdexcept>
#include <type_traits>

namespace engine {

class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // False from the moment it is destroyed, though its memory stays until the end of the frame.
  bool IsAlive() const { return m_slot != 0; }

 protected:
  void MarkDestroyed();

 private:
  template <class T>
  friend class Ref;
  static Object* Find(uint32_t slot, uint32_t generation);  // null once destroyed
  uint32_t m_slot, m_generation;
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) {
    if (object) m_slot = object->m_slot, m_generation = object->m_generation;
  }
  template <class U>
  requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other)
      : Ref(other.Get()) {}

  T* Get() const { return static_cast<T*>(Object::Find(m_slot, m_generation)); }
  T* operator->() const {
    if (auto* object = Get()) return object;
    throw std::logic_error("used after it was destroyed");
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref&) const = default;

 private:
  uint32_t m_slot = 0, m_generation = 0;  // slot 0 is never given out
};

}  // namespace engine
