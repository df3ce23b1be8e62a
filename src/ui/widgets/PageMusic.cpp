/*
 * Switches the music as the page is enabled and, without an id, as it is disabled.
 */
#include "ui/widgets/PageMusic.h"

#include "app/device/AudiosManager.h"

namespace ui {

void PageMusic::OnEnabled() { app::AudiosManager::Instance().PlayMusic(id); }
void PageMusic::OnDisabled() { app::AudiosManager::Instance().PlayMusic(); }

}  // namespace ui
