/*
 * Keeps a group in the draw order while it is enabled.
 */
#include "engine/draw/SortingGroup.h"

#include "engine/draw/DrawOrder.h"

namespace engine {

void SortingGroup::OnEnabled() { DrawOrder::Add(*this); }
void SortingGroup::OnDisabled() { DrawOrder::Remove(*this); }

}  // namespace engine
