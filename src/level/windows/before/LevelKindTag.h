#pragma once
// Says in words that a level is a hard one: over the play button and on the level's card.
#include "engine/scene/Component.h"
#include "engine/ui/TextGraphic.h"
#include "level/windows/LevelKind.h"

namespace level {

class LevelKindTag : public engine::Component {
 public:
  engine::Ref<engine::TextGraphic> label;
  FIELDS(label)

  void Show(LevelKind kind);  // an ordinary level has none
};

}  // namespace level
