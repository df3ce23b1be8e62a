#include "activities/merge/MergeLook.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace activities {

std::string MergeLook::SpriteOf(const std::string& first, int look) {
  constexpr std::string_view kInside = "_1_", kLast = "_1";
  const std::string number = std::to_string(look);
  if (const size_t at = first.find(kInside); at != first.npos)
    return first.substr(0, at + 1) + number + first.substr(at + kLast.size());
  const bool isLast = first.ends_with(kLast);
  return (isLast ? first.substr(0, first.size() - kLast.size()) : first) + "_" + number;
}

int MergeLook::TextOf(int first, int look) {
  const int own = first * 10 + look;
  return look > 1 && !config::GameTable::GetStr(own).empty() ? own : first;
}

// Only what merging events have for themselves: a button is green everywhere.
void MergeLook::OnCreated() {
  for (engine::Image* image : GetNode().AllInChildren<engine::Image>(true)) {
    const auto& sprite = *image->sprite;
    if (sprite && (sprite->Name().starts_with("ui_merge") || sprite->Name().starts_with("ui_icon_merge")))
      m_pictures.push_back({image, sprite});
  }
  for (ui::SimpleTextMeshPro* label : GetNode().AllInChildren<ui::SimpleTextMeshPro>(true))
    if (label->DictionaryTableID > 0) m_texts.push_back({label, label->DictionaryTableID});
}

void MergeLook::Show(engine::Node& page, int look) {
  if (look < 2 && !page.Get<MergeLook>()) return;
  const MergeLook& shown = *page.GetOrAdd<MergeLook>();
  for (const auto& [image, first] : shown.m_pictures) {
    if (!image) continue;
    const auto own = look > 1 ? assets::AssetManager::LoadSprite(SpriteOf(first->Name(), look)) : nullptr;
    image->sprite = own ? own : first;
  }
  for (const auto& [label, first] : shown.m_texts)
    if (label) label->SetString(TextOf(first, look));
}

}  // namespace activities
