#pragma once
// The game doesn't use this yet.
// Plain objects that are made and dropped often, used again. One queue of free ones for each class; from any
// thread.
//
//   struct Step : core::IMemory { int row = 0; void Clear() override { row = 0; } };
//   Step* step = MemoryPool::Acquire<Step>();
//   MemoryPool::Release(step);
#include <cstdint>
#include <typeindex>
#include <vector>

namespace core {

class IMemory {
 public:
  virtual ~IMemory() = default;
  virtual void Clear() = 0;  // for its next use

 private:
  friend class MemoryPool;
  bool m_isFree = false;
};

// One that wants to know when it leaves the pool and when it comes back.
class MemoryObject : public IMemory {
 public:
  void Clear() override {}
  virtual void InitFromPool() = 0;
  virtual void RecycleToPool() = 0;
};

// What one class has used so far.
struct MemoryPoolInfo {
  std::type_index Type = typeid(void);
  int UnusedMemoryCount = 0;  // free
  int UsingMemoryCount = 0;   // handed out and not given back
  int AcquireMemoryCount = 0;
  int ReleaseMemoryCount = 0;
  int AddMemoryCount = 0;     // made
  int RemoveMemoryCount = 0;  // dropped
};

class MemoryPool {
 public:
  // What happens to an object that is given back twice: std::logic_error when on, otherwise a line in the
  // log. It is free once either way.
  static bool EnableStrictCheck();
  static void SetEnableStrictCheck(bool enable);

  template <class T>
  static T* Acquire() {
    return static_cast<T*>(AcquireAs(typeid(T), &Make<T>));
  }
  static void Release(IMemory* memory);
  template <class T>
  static T* Alloc() {
    T* object = Acquire<T>();
    object->InitFromPool();
    return object;
  }
  static void Dealloc(MemoryObject* memory);

  template <class T>
  static void Add(int count) {  // makes so many in advance
    AddAs(typeid(T), &Make<T>, count);
  }
  template <class T>
  static void Remove(int count) {  // drops so many free ones, or all there are
    RemoveAs(typeid(T), count);
  }
  template <class T>
  static void RemoveAll() {
    RemoveAs(typeid(T), INT32_MAX);
  }
  static void ClearAll();

  static int Count();  // of classes
  static std::vector<MemoryPoolInfo> GetAllMemoryPoolInfos();

 private:
  using MakeCall = IMemory* (*)();
  template <class T>
  static IMemory* Make() {
    return new T;
  }
  static bool IsFree(const IMemory& memory);  // and reports that it should not be
  static IMemory* AcquireAs(std::type_index type, MakeCall make);
  static void AddAs(std::type_index type, MakeCall make, int count);
  static void RemoveAs(std::type_index type, int count);
};

}  // namespace core
