#include "ui/core/UIServices.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "core/DebugView.h"

namespace ui {
void UIServices::OnlineLog(std::string_view content) {
  if (IsOnlineLogOn()) core::DebugView::online(content);
}

void UIServices::PlaySound(int audioId) { app::AudiosManager::Instance().PlayOneShot(audioId); }

void UIServices::VibrateForClick() {
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
}

}  // namespace ui
