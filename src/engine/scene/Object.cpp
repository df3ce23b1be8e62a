#include "engine/scene/Object.h"

#include <vector>

namespace engine {
namespace {

struct Slot {
  Object* object = nullptr;
  uint32_t generation = 0;
};

struct Slots {
  std::vector<Slot> all = std::vector<Slot>(1);
  std::vector<uint32_t> free;
};

Slots& AllSlots() {
  static Slots& slots = *new Slots;  // objects may outlive every other static
  return slots;
}

}  // namespace

Object::Object() {
  Slots& slots = AllSlots();
  if (slots.free.empty()) {
    m_slot = uint32_t(slots.all.size());
    slots.all.emplace_back();
  } else {
    m_slot = slots.free.back();
    slots.free.pop_back();
  }
  Slot& slot = slots.all[m_slot];
  slot.object = this;
  m_generation = ++slot.generation;
}

Object::~Object() { MarkDestroyed(); }

void Object::MarkDestroyed() {
  if (m_slot == 0) return;
  Slots& slots = AllSlots();
  slots.all[m_slot].object = nullptr;
  slots.free.push_back(m_slot);
  m_slot = 0;
}

Object* Object::Find(uint32_t slot, uint32_t generation) {
  const Slot& found = AllSlots().all[slot];
  return found.generation == generation ? found.object : nullptr;
}

}  // namespace engine
