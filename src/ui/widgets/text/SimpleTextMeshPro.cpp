/*
 * Fills a label from the dictionary or from given text, and finds the link under a point on the
 * screen. Each way of setting text also looks up the font size for the current language, using
 * DictionaryTableID; so the id must be stored before the size is looked up. A text that isn't
 * found changes neither id, size nor text.
 */
#include "ui/widgets/text/SimpleTextMeshPro.h"

#include "app/MultipleLanguageManager.h"
#include "config/GameTable.h"
#include "engine/ui/Canvas.h"

namespace ui {

using app::MultipleLanguageManager;

// Not when it is created: code may have written on a label that was never active.
void SimpleTextMeshPro::OnFilled() {
  TextGraphic::OnFilled();
  if (DictionaryTableID > 0) SetString(DictionaryTableID);
}

void SimpleTextMeshPro::SetString(int dictionaryTableID) {
  std::string found = config::GameTable::GetStr(dictionaryTableID);
  if (found.empty()) return;
  DictionaryTableID = dictionaryTableID;
  SetFontSizeFromDictionarySize();
  text = std::move(found);
}

void SimpleTextMeshPro::SetFormatted(int dictionaryTableID, fmt::format_args args) {
  const std::string found = config::GameTable::GetStr(dictionaryTableID);
  if (found.empty()) return;
  DictionaryTableID = dictionaryTableID;
  SetString(engine::FormatTextArgs(found, args));
}

// The first entry for the text counts.
void SimpleTextMeshPro::SetFontSizeFromDictionarySize() {
  for (const auto& info : LanuageFontSizes) {
    if (info.DictionaryID != DictionaryTableID) continue;
    const auto size =
        info.LanuageFontSize.find(core::NameOf(MultipleLanguageManager::Instance().CurLanguage));
    // Without a size for the current language the font size stays as it is.
    if (size != info.LanuageFontSize.end()) fontSize = size->second;
    return;
  }
}

void SimpleTextMeshPro::SetString(std::string content) {
  // Other text keeps to the last id, so its font size still follows that entry.
  SetFontSizeFromDictionarySize();
  text = std::move(content);
}

void SimpleTextMeshPro::SetMaterial(std::string_view materialName) {
  if (materialName.empty()) return;
  if (auto found = engine::Load<engine::TextLook>(materialName)) look = found;
}

int SimpleTextMeshPro::LinkAt(engine::Vec2 screen) {
  const auto* canvas = GetNode().GetInParent<engine::Canvas>();
  // Without a canvas above it the label can't place the point, and the answer is -1.
  const auto local = canvas ? Rectangle().ToLocal(canvas->ScreenToWorld(screen)) : std::nullopt;
  return local ? Block().LinkAt(*local) : -1;
}

}  // namespace ui
