#pragma once
// The classes that the frameworks of the game know by name, and the order in which they are made and asked.
//
// Each folder adds its own in its Register.cpp, in any order; the lists here give them their place:
//
//   managers.Add<LifeManager>();
#include <map>
#include <span>
#include <stdexcept>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace app {

// Where a class stands in an order of class names; throws std::logic_error when it has no place there.
size_t FindPlace(std::span<const std::string_view> order, const std::type_info& type);

// The one instances of several classes, as pointers to what they have in common.
template <class Base>
class InstanceList {
 public:
  explicit InstanceList(std::span<const std::string_view> order) : m_order(order) {}

  template <class T>
  void Add() {
    m_instances[FindPlace(m_order, typeid(T))] = []() -> Base* { return &T::Instance(); };
  }
  template <class Visit>
  void ForEach(Visit visit) const {
    for (const auto& [place, instance] : m_instances) visit(m_order[place], instance);
  }
  void Get(std::vector<Base*>& result) const {  // behind what is there; makes those that are not made yet
    ForEach([&](std::string_view, Base* (*instance)()) { result.push_back(instance()); });
  }

 private:
  std::span<const std::string_view> m_order;
  std::map<size_t, Base* (*)()> m_instances;  // by place
};

class ReflectionHelper {
 public:
  using Order = std::span<const std::string_view>;
  static Order Managers();              // those that live as long as the game
  static Order Posters();               // topics of the remote configuration
  static Order ActivityManagers();      // of the older kind of activities
  static Order TimeActivityManagers();  // timed events

  // Makes them all, in order; one that fails is logged and the rest are made.
  static void InitializeSingletonManagers(const InstanceList<void>& managers);
};

}  // namespace app
