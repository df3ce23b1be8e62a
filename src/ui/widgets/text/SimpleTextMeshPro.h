#pragma once
// The label of every window, "Text" in templates. It shows a text of the player's language by its id, or any
// other text.
//
//   "Text": { "DictionaryTableID": 10075 }
//
// Where a text needs other letters in some languages, by their codes:
//
//   "Text": { "DictionaryTableID": 10075,
//             "LanuageFontSizes": [ { "DictionaryID": 10075, "LanuageFontSize": { "de": 38 } } ] }
#include <map>
#include <vector>

#include "engine/base/Format.h"
#include "engine/ui/TextGraphic.h"

namespace ui {

struct LanuageFontSizeInfo {
  int DictionaryID = 0;                          // the text that it is for
  std::map<std::string, float> LanuageFontSize;  // by the language's code
  FIELDS(DictionaryID, LanuageFontSize)
};

class SimpleTextMeshPro : public engine::TextGraphic {
 public:
  int DictionaryTableID = 0;
  std::vector<LanuageFontSizeInfo> LanuageFontSizes;
  FIELDS_AND(engine::TextGraphic, DictionaryTableID, LanuageFontSizes)

  void SetString(int dictionaryTableID);  // keeps what it shows when there is no such text
  void SetString(std::string content);
  // A text with places for values: "Level {0}".
  template <class... Args>
  void SetStringFormat(int dictionaryTableID, const Args&... args) {
    SetFormatted(dictionaryTableID, fmt::make_format_args(args...));
  }
  // By the name of a look of letters; keeps its own when there is none of that name.
  void SetMaterial(std::string_view materialName);

  int LinkAt(engine::Vec2 screen);  // which of its links lies there, in pixels; -1: none

  void OnFilled() override;

 private:
  void SetFormatted(int dictionaryTableID, fmt::format_args args);
  void SetFontSizeFromDictionarySize();
};

// Views write these names too; all three are the same label.
using GUITextMeshPro = SimpleTextMeshPro;
using Dy_GUITextMeshPro = SimpleTextMeshPro;

}  // namespace ui
