#pragma once
// On a button that is paid with an advert: whether one is ready. Until then a ring turns in its place.
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace level {

class AdvertTag final : public engine::Component {
 public:
  std::string readySprite = "ui_addfive_adicon", waitingSprite = "ui_common_spinner";
  FIELDS(readySprite, waitingSprite)
  void OnEnabled() override;
  void OnFixed() override;
  void OnDisabled() override;

 private:
  void Show(bool isReady);
  bool m_isReady = false;
  engine::Tween m_motion;
};

}  // namespace level
