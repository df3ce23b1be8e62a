#include "engine/ui/RectMask.h"

#include "engine/ui/RectTransform.h"

namespace engine {

void RectMask::OnAttached() { RectTransform::Ensure(GetNode()); }
void RectMask::OnEnabled() { RectTransform::Of(GetNode())->Parts().mask = this; }
void RectMask::OnDisabled() { RectTransform::Of(GetNode())->Parts().mask = nullptr; }

}  // namespace engine
