#pragma once
// The game doesn't use this yet: a manager has its Instance().
// Services without a place in the scene, made when first asked for. Those with the greater priority are
// updated first and shut down last.
#include <memory>
#include <typeindex>

namespace core {

class ModuleImp {
 public:
  virtual ~ModuleImp() = default;
  virtual int Priority() const { return 0; }
  virtual void Update(float /*elapseSeconds*/, float /*realElapseSeconds*/) {}
  virtual void Shutdown() = 0;
};

class ModuleImpSystem {
 public:
  template <class T>
  static T& GetModule() {
    return static_cast<T&>(
        GetModule(typeid(T), []() -> std::unique_ptr<ModuleImp> { return std::make_unique<T>(); }));
  }
  // Modules made meanwhile wait for the next.
  static void Update(float elapseSeconds, float realElapseSeconds);
  static void Shutdown();  // and empties the memory pool

 private:
  static ModuleImp& GetModule(std::type_index type, std::unique_ptr<ModuleImp> (*make)());
};

}  // namespace core
