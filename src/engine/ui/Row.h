#pragma once
// A row that is read from its beginning, as a label and its value. Where the language is written leftwards, its children
// change sides, and one that is called Arrow points the other way. Code that lays something along a way by itself asks
// Onwards.
//
//   "components": { "RectTransform": { "size": [780, 84] }, "Row": {} }
#include "engine/scene/Component.h"

namespace engine {

class Row final : public Component {
 public:
  static bool IsLeftwards(const Node& node);  // it lies in a row that has changed sides
  static float Onwards(float distance);       // as one reads: the same, or leftwards
  void OnCreated() override;
};

}  // namespace engine
