/*
 * Registers two components under their names; one throws at intervals, the other centres a lone
 * child.
 */
#include "app/developer/DeveloperComponents.h"

#include <stdexcept>

#include "core/Register.h"
#include "engine/ui/RectTransform.h"

namespace app {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<CrashlyticsTester>("CrashlyticsTester");
  components.Add<PrefabPictureTools>("PrefabPictureTools");
});

void CrashlyticsTester::OnFrame() {
  constexpr int kBetween = 60;  // frames
  // Starting from 0, the first frame throws; then 60 frames pass quietly and the next throws
  // again.
  if (--m_updatesBeforeException >= 0) return;
  // Set before the throw, which leaves the method.
  m_updatesBeforeException = kBetween;
  throw std::runtime_error("test exception please igore!");
}

void PrefabPictureTools::TakePicture() {
  const auto& children = GetNode().Children();
  if (children.size() != 1) return;
  if (auto* rect = children[0]->Get<engine::RectTransform>()) rect->SetAnchoredPosition({0, 0});
}

}  // namespace app
