#pragma once
// A row that is read from its beginning, as a label and its value. Where the language is written leftwards, its children
// change sides, one that is called Arrow points the other way, and bars below it fill from the right.
//
//   "components": { "RectTransform": { "size": [780, 84] }, "Row": {} }
#include "engine/scene/Component.h"

namespace engine {

class Row final : public Component {
 public:
  static bool IsLeftwards(const Node& node);  // it lies in a row that has changed sides
  void OnCreated() override;
};

}  // namespace engine
