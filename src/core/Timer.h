#pragma once
// One delayed, repeated or conditional action, issued by the TimerManager.
#include <functional>
#include <type_traits>
#include <typeinfo>

#include "engine/scene/Object.h"

namespace core {

enum class TimerType {
  enOnce,           // runs the body once, after the interval
  enLoop,           // after every interval, until `keep` says no
  enConditionLoop,  // in every step in which the condition holds, until `keep` says no
  enConditionOnce,  // in the first step in which the condition holds
};

// Whom a timer belongs to: only its owner may stop it, and it ends when a scene object that owns it is
// destroyed. Made from the owner's pointer.
class TimerOwner {
 public:
  TimerOwner() = default;
  TimerOwner(std::nullptr_t) {}
  template <class T>
  TimerOwner(T* owner) {
    if (!owner) return;
    m_type = &typeid(*owner);
    if constexpr (std::is_polymorphic_v<T>) {
      m_address = dynamic_cast<const void*>(owner);  // the same from every base
    } else {
      m_address = owner;
    }
    if constexpr (std::is_base_of_v<engine::Object, T>) {
      m_object = const_cast<std::remove_const_t<T>*>(owner);
      m_isObject = true;
    }
  }
  explicit operator bool() const { return m_address != nullptr; }
  bool operator==(const TimerOwner& other) const { return m_address == other.m_address; }
  bool IsDestroyed() const { return m_isObject && !m_object; }
  std::string Describe() const;  // for logs; empty when there is none

 private:
  const void* m_address = nullptr;
  const std::type_info* m_type = nullptr;
  engine::Ref<engine::Object> m_object;
  bool m_isObject = false;
};

struct TimerData {
  TimerType type = TimerType::enOnce;
  float interval = 0;               // seconds
  std::function<bool()> keep;       // for the two loops
  std::function<bool()> condition;  // for the two conditional ones
  std::function<void()> body;
  std::function<void()> end;  // optional; when it ends by itself, not when it is stopped
  TimerOwner objthis;
};

// Keep the pointer only to stop the timer: it stays valid, but once the timer has ended it may be issued
// again to somebody else.
class Timer {
 public:
  TimerType Type() const { return m_data.type; }
  bool IsFinished() const { return !m_isStart; }
  int Guid() const { return m_guid; }

 private:
  friend class TimerManager;
  explicit Timer(int guid) : m_guid(guid) {}
  void Start(TimerData data);
  void Stop();
  void Tick(float dt);  // and stops itself when it has ended
  bool IsDue(float dt);

  TimerData m_data;
  float m_elapsed = 0;  // seconds since the last firing
  const int m_guid;
  bool m_isStart = false;
};

}  // namespace core
