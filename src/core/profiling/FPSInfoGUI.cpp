/*
 * Counts frames against real time and writes the rate into a text graphic, which OnCreated puts on
 * the node for OnFrame to fetch.
 */
#include "core/profiling/FPSInfoGUI.h"

#include "core/utils/Numbers.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/TextGraphic.h"

namespace core {

void FPSInfoGUI::OnCreated() {
  auto* label = GetNode().GetOrAdd<engine::TextGraphic>();
  label->fontSize = 30;
  label->color = engine::Color{0, 1, 0, 1};
  label->text = "FPS: --";
}

void FPSInfoGUI::OnFrame() {
  constexpr float fpsMeasuringDelta = 0.5f;
  ++m_frameCount;
  m_timePassed += engine::Time::RealDelta();
  if (m_timePassed <= fpsMeasuringDelta) return;
  // Divides by the time really passed, not by 0.5: 31 frames in 0.51 s give 61.
  int fps = Utils::RoundToInt(float(m_frameCount) / m_timePassed);
  m_timePassed = 0;
  m_frameCount = 0;
  if (fps == m_lastShownFps) return;
  m_lastShownFps = fps;
  GetNode().Get<engine::TextGraphic>()->text = engine::Format("FPS: {}", fps);
}

}  // namespace core
