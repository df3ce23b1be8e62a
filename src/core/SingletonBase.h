#pragma once
// The one instance of a manager, made when somebody first asks for it and kept until the process ends.
//
//   class LifeManager : public core::SingletonBase<LifeManager> { ... };
//   LifeManager::Instance().AddLife();
//
// May be asked for from any thread. A constructor that throws leaves the manager absent and the next request
// tries again; one that asks for its own type, also by way of another manager, throws std::logic_error.
#include <atomic>
#include <typeinfo>

namespace core {

// Makes the object behind a slot once, whoever asks at the same time. Each slot waits for itself alone.
void* CreateSingleton(std::atomic<void*>& slot, void* (*make)(), const std::type_info& type);

template <class T>
class SingletonBase {
 public:
  SingletonBase(const SingletonBase&) = delete;
  SingletonBase& operator=(const SingletonBase&) = delete;

  static T& Instance() {
    void* one = s_instance.load(std::memory_order_acquire);
    if (!one)
      one = CreateSingleton(
          s_instance, []() -> void* { return new T; }, typeid(T));
    return *static_cast<T*>(one);
  }

 protected:
  SingletonBase() = default;
  ~SingletonBase() = default;

 private:
  static inline constinit std::atomic<void*> s_instance = nullptr;
};

}  // namespace core
