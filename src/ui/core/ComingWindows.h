#pragma once
// Windows and pages aren't seen until they can be seen whole, or for a second at most.
#include <functional>

#include "engine/loop/Task.h"
#include "engine/scene/Object.h"

namespace ui {

class IUICtrlBase;

// It keeps taps from what lies below it meanwhile. Then it comes in.
engine::Task<> ShowWhole(engine::Ref<IUICtrlBase> window, std::function<void()> comeIn, engine::CancelToken);
bool IsAnyWindowComing();

}  // namespace ui
