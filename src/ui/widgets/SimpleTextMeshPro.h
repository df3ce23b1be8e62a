#pragma once
// The label of every window, "Text" in templates. It shows a text of the player's language by its id, or any
// other text.
//
//   "Text": { "DictionaryTableID": 10075 }
#include "engine/ui/TextGraphic.h"

namespace ui {

class SimpleTextMeshPro : public engine::TextGraphic {
 public:
  int DictionaryTableID = 0;
  FIELDS_AND(engine::TextGraphic, DictionaryTableID)

  void SetString(int dictionaryTableID);  // keeps what it shows when there is no such text
  void SetString(std::string content);
  // By the name of a look of letters; keeps its own when there is none of that name.
  void SetMaterial(std::string_view materialName);

  void OnFilled() override;
};

// Views write these names too; all three are the same label.
using GUITextMeshPro = SimpleTextMeshPro;
using Dy_GUITextMeshPro = SimpleTextMeshPro;

}  // namespace ui
