#pragma once
// A row that is read from its beginning, as a label and its value. Where the language is written leftwards, its children
// change sides.
//
//   "components": { "RectTransform": { "size": [780, 84] }, "Row": {} }
#include "engine/scene/Component.h"

namespace engine {

class Row final : public Component {
 public:
  void OnCreated() override;
};

}  // namespace engine
