#pragma once
// What the player's own row stands on while it is held at the lower end of a ranked list. It rises from below, the others end
// above it, and it sinks behind them when the list has come to the row itself.
#include "engine/ui/RectTransform.h"

namespace engine {
class RectMask;
}

namespace ui {

class HeldRowTray final : public engine::Component {
 public:
  engine::Ref<engine::Node> row;  // where the list holds it
  FIELDS(row)

  void OnEnabled() override { m_isNew = true; }
  void OnLate() override;

 private:
  bool IsHeld() const;
  bool m_isNew = true;
  float m_risen = 0;  // 0 to 1
};

}  // namespace ui
