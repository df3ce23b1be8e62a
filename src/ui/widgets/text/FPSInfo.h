#pragma once
// The game doesn't use this yet.
// Shows how many pictures a second are drawn, counted over two seconds each.
#include "engine/base/Fields.h"
#include "engine/loop/Time.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

class FPSInfo : public engine::Component {
 public:
  engine::Ref<SimpleTextMeshPro> m_fpsLabel;
  FIELDS(m_fpsLabel)

  void OnFrame() override {
    constexpr float kMeasuringTime = 2;
    ++m_FrameCount;
    timePassed += engine::Time::Delta();
    if (timePassed <= kMeasuringTime) return;
    if (m_fpsLabel) m_fpsLabel->SetString(engine::Format("{:.0f}", float(m_FrameCount) / timePassed));
    m_FrameCount = 0;
    timePassed = 0;
  }

 private:
  int m_FrameCount = 0;
  float timePassed = 0;
};

}  // namespace ui
