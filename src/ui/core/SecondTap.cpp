#include "ui/core/SecondTap.h"

#include "engine/loop/Task.h"
#include "ui/core/GUIManager.h"

namespace ui {

static engine::Task<> Keep() {
  constexpr float kBetweenTaps = 0.25f;
  GUIManager::Instance().OpenEventMask();
  co_await engine::Seconds(kBetweenTaps);
  GUIManager::Instance().CloseEventMask();
}

void KeepSecondTap() { Keep().Start(); }

}  // namespace ui
