#pragma once
// What somebody on the land says, over his head. Near the screen's edge it slides inwards while its arrow still points at
// him; when he is too far outside for that, it is hidden.
#include "engine/base/Fields.h"
#include "engine/loop/Task.h"
#include "engine/scene/Node.h"
#include "engine/ui/TextGraphic.h"

namespace exploration {

class BubblePanel : public engine::Component {
 public:
  engine::Ref<engine::TextGraphic> bubbleText;
  engine::Ref<engine::Node> bubbleBody, arrowRect;
  float safeMarginX = 0.18f;  // of the screen's width, that stays free at each side
  float arrowPaddingX = 48;   // from the arrow to the body's side
  FIELDS(bubbleText, bubbleBody, arrowRect, safeMarginX, arrowPaddingX)

  void Show(const std::string& text, float duration);  // 0: until it is hidden
  void Hide();
  bool IsShowing() const { return GetNode().IsActive(); }
  void OnLate() override;
  void OnDestroyed() override { m_shown.Cancel(); }

 private:
  engine::Task<> ComeWhole(engine::CancelToken shown);
  engine::Task<> HideLater(float seconds, engine::CancelToken shown);
  engine::CancelSource m_shown;
};

}  // namespace exploration
