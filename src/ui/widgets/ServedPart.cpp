#include "ui/widgets/ServedPart.h"

#include <utility>

#include "app/AppEvents.h"
#include "assets/AssetManager.h"
#include "core/EventDispatcher.h"
#include "engine/content/Template.h"

namespace ui {

void ServedPart::OnEnabled() {
  Ask();
  core::EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                                     engine::On<&ServedPart::OnConnectivityChanged>(this));
}
void ServedPart::OnDisabled() {
  core::EventDispatcher::RemoveListener(app::event::OnConnectivityChanged,
                                        engine::On<&ServedPart::OnConnectivityChanged>(this));
}

void ServedPart::Ask() {
  // Set before the request, so that a failure reported at once can still clear it.
  if (std::exchange(m_isAsked, true)) return;
  assets::AssetManager::StartDownloadGroup(
      group,
      [self = engine::Ref(this)] {
        // The download may outlast this component.
        if (self) self->Show();
      },
      [self = engine::Ref(this)] {
        if (self) self->m_isAsked = false;
      });
}

void ServedPart::Show() {
  const std::vector<engine::Node*> standIns = GetNode().Children();
  for (engine::Node* each : standIns) each->Destroy();
  engine::Instantiate(part, &GetNode());
}

}  // namespace ui
