/*
 * Counts the time from the start and shows the picture after three seconds, unless a pin under the
 * same parent was touched; then it switches itself off.
 */
#include "minigames/pins/ArrowGuide.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace minigames {

void ArrowGuide::OnFixed() {
  constexpr float arrowGuideDelay = 3;
  m_waited += engine::Time::StepLength();
  const auto pins = GetNode().Parent()->AllInChildren<DefaultPin>(true);
  if (std::ranges::any_of(pins, &DefaultPin::HasOperated)) return GetNode().SetActive(false);
  if (m_waited >= arrowGuideDelay) picture->SetActive(true);
}

}  // namespace minigames
