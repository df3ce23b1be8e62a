#pragma once
// Keeps what lies at the lower edge off the edge of very long screens.
//
//   "BottomSafeAreaAdapter": { "CustomBottomPosYOffset": 40 }
#include <optional>

#include "engine/base/Fields.h"
#include "engine/ui/RectTransform.h"

namespace ui {

class BottomSafeAreaAdapter : public engine::Component {
 public:
  float CustomBottomPosYOffset = 0;  // up on very long screens
  FIELDS(CustomBottomPosYOffset)

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct Layout {
    engine::Vec2 position, size;
  };
  void Apply();
  std::optional<Layout> m_origin;  // on other screens
};

}  // namespace ui
