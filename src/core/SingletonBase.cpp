/*
 * Makes the object behind a slot while other threads that want it wait. The first caller leaves a
 * Creation in the list, runs make without the lock, then stores the pointer and removes the entry,
 * which wakes the others.
 */
#include "core/SingletonBase.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <vector>

#include "core/TypeName.h"

namespace core {
namespace {

struct Creation {
  std::atomic<void*>* slot;
  std::thread::id thread;
};

// Never destroyed: managers may still be made while the process ends.
struct Creations {
  std::mutex mutex;
  std::condition_variable ended;
  std::vector<Creation> running;

  Creation* Find(std::atomic<void*>& slot) {
    auto at = std::find_if(running.begin(), running.end(), [&](auto& c) { return c.slot == &slot; });
    return at == running.end() ? nullptr : &*at;
  }
};
Creations& AllCreations() {
  static Creations& all = *new Creations;
  return all;
}

}  // namespace

void* CreateSingleton(std::atomic<void*>& slot, void* (*make)(), const std::type_info& type) {
  Creations& all = AllCreations();
  std::unique_lock lock(all.mutex);
  while (Creation* other = all.Find(slot)) {
    // When A's constructor asks for B and B's asks for A, this thread finds its own entry for A.
    // Waiting would never end, so it throws.
    if (other->thread == std::this_thread::get_id()) {
      throw std::logic_error(TypeName(type) + " asks for its own instance while it is being made");
    }
    all.ended.wait(lock);
  }
  // Another thread may have made it since the caller looked. After a failed attempt the slot is
  // still null, and this thread tries next.
  if (void* one = slot.load()) return one;
  all.running.push_back({&slot, std::this_thread::get_id()});
  // A constructor may ask for other singletons, which locks the same mutex again.
  lock.unlock();

  auto finish = [&](void* one) {
    std::lock_guard again(all.mutex);
    // Pairs with the acquire load in Instance: whoever sees the pointer also sees the finished
    // object.
    slot.store(one, std::memory_order_release);
    std::erase_if(all.running, [&](auto& c) { return c.slot == &slot; });
    all.ended.notify_all();
  };
  try {
    void* one = make();
    finish(one);
    return one;
  } catch (...) {
    finish(nullptr);
    throw;
  }
}

}  // namespace core
