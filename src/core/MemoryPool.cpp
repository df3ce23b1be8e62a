/*
 * Hands out reusable objects and takes them back through one queue per class, with all queues,
 * counters and free marks behind a single mutex. Acquiring takes the oldest free object or makes
 * one; releasing clears it and puts it at the end of its queue. The mutex isn't recursive, so
 * constructors, Clear and destructors run without it, as they may call the pool again.
 */
#include "core/MemoryPool.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>

#include "core/TypeName.h"
#include "engine/base/Log.h"

namespace core {
namespace {

struct Collection {
  std::deque<std::unique_ptr<IMemory>> free;  // the first given back is the first handed out
  MemoryPoolInfo info;
};

// Never destroyed: objects may still come back while the process ends.
struct Pool {
  std::mutex mutex;
  std::map<std::type_index, Collection> collections;

  // The caller must hold the mutex. A class gets its entry at first use, and Type is set here
  // because a new entry starts with void.
  Collection& Of(std::type_index type) {
    Collection& collection = collections[type];
    collection.info.Type = type;
    return collection;
  }
};
Pool& All() {
  static Pool& all = *new Pool;
  return all;
}

std::atomic<bool> s_enableStrictCheck = false;

}  // namespace

bool MemoryPool::EnableStrictCheck() { return s_enableStrictCheck; }
void MemoryPool::SetEnableStrictCheck(bool enable) { s_enableStrictCheck = enable; }

IMemory* MemoryPool::AcquireAs(std::type_index type, MakeCall make) {
  std::unique_lock lock(All().mutex);
  Collection& collection = All().Of(type);
  ++collection.info.UsingMemoryCount;
  ++collection.info.AcquireMemoryCount;
  if (collection.free.empty()) {
    // Counts only objects that were made: after Add of 2, three calls of Acquire leave this at 3
    // and AcquireMemoryCount at 3.
    ++collection.info.AddMemoryCount;
    // From here on `collection` must not be touched, as ClearAll may drop it.
    lock.unlock();  // its constructor may want others
    return make();
  }
  IMemory* memory = collection.free.front().release();
  collection.free.pop_front();
  memory->m_isFree = false;
  return memory;
}

void MemoryPool::Release(IMemory* memory) {
  if (!memory) throw std::invalid_argument("Memory is invalid.");
  // Comes before Clear, so that an object already waiting in the queue isn't cleared again.
  if (IsFree(*memory)) return;
  memory->Clear();
  std::lock_guard lock(All().mutex);
  if (std::exchange(memory->m_isFree, true)) return;  // another thread was faster
  // The class of the object itself, not of the pointer, so it finds the queue it was acquired from
  // even through a base pointer.
  Collection& collection = All().Of(typeid(*memory));
  collection.free.emplace_back(memory);
  ++collection.info.ReleaseMemoryCount;
  --collection.info.UsingMemoryCount;
}

bool MemoryPool::IsFree(const IMemory& memory) {
  std::lock_guard lock(All().mutex);
  if (!memory.m_isFree) return false;
  if (EnableStrictCheck()) throw std::logic_error("The memory has been released.");
  engine::LogError(TypeName(typeid(memory)) + " was given back to its pool twice");
  return true;
}

// RecycleToPool runs first, while the object still has the state that Clear may wipe. Null skips
// it and is refused by Release with std::invalid_argument.
void MemoryPool::Dealloc(MemoryObject* memory) {
  if (memory) memory->RecycleToPool();
  Release(memory);
}

void MemoryPool::AddAs(std::type_index type, MakeCall make, int count) {
  for (int i = 0; i < count; ++i) {
    std::unique_ptr<IMemory> memory(make());
    // Marks it as waiting, as Release would; AcquireAs takes the mark off.
    memory->m_isFree = true;
    std::lock_guard lock(All().mutex);
    Collection& collection = All().Of(type);
    collection.free.push_back(std::move(memory));
    ++collection.info.AddMemoryCount;
  }
}

// What is dropped goes outside of the lock: it may give others back meanwhile.

void MemoryPool::RemoveAs(std::type_index type, int count) {
  // Declared before the lock, so it is destroyed after the lock is released.
  std::vector<std::unique_ptr<IMemory>> dropped;
  std::lock_guard lock(All().mutex);
  Collection& collection = All().Of(type);
  for (; count > 0 && !collection.free.empty(); --count) {
    dropped.push_back(std::move(collection.free.front()));
    collection.free.pop_front();
    ++collection.info.RemoveMemoryCount;
  }
}

// The counters go with the queues. Objects still in use aren't touched and later come back into a
// new entry.
void MemoryPool::ClearAll() {
  std::map<std::type_index, Collection> dropped;
  std::lock_guard lock(All().mutex);
  dropped.swap(All().collections);
}

int MemoryPool::Count() {
  std::lock_guard lock(All().mutex);
  return int(All().collections.size());
}

std::vector<MemoryPoolInfo> MemoryPool::GetAllMemoryPoolInfos() {
  std::lock_guard lock(All().mutex);
  std::vector<MemoryPoolInfo> infos;
  for (const auto& [type, collection] : All().collections) {
    infos.push_back(collection.info);
    // Filled in only in the copy; the stored info doesn't keep this number up to date.
    infos.back().UnusedMemoryCount = int(collection.free.size());
  }
  return infos;
}

}  // namespace core
