/*
 * Gives a page the sprites and texts of another look, falling back to the first look's where one
 * is missing. Show attaches the component when first needed, and OnCreated notes the page's
 * originals. Every later Show starts from these, not from what is displayed, so looks may change
 * in any order.
 */
#include "activities/merge/MergeLook.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/content/Content.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace activities {

std::string MergeLook::SpriteOf(const std::string& first, int look) {
  constexpr std::string_view kInside = "_1_", kLast = "_1";
  if (look < 2) return first;
  const std::string number = "_" + std::to_string(look);
  std::string own = first;
  // Only "_1" is replaced, so the underscore behind it stays: "a_1_b" becomes "a_3_b" in look 3.
  if (const size_t at = first.find(kInside); at != first.npos)
    own.replace(at, kLast.size(), number);
  else if (first.ends_with(kLast))
    own.replace(first.size() - kLast.size(), kLast.size(), number);
  else
    own += number;
  return engine::Content::Find("sprites/" + own) ? own : first;
}

int MergeLook::TextOf(int first, int look) {
  // Leaves one digit for the look: 10 would run into the next text's numbers.
  const int own = first * 10 + look;
  return look > 1 && !config::GameTable::GetStr(own).empty() ? own : first;
}

std::vector<std::string> MergeLook::GroupsOf(std::vector<std::string> common, const std::set<int>& looks) {
  constexpr std::string_view kCommon = "common";
  // Needs a first entry that ends in "common"; only its length is cut off.
  const std::string own = common.front().substr(0, common.front().size() - kCommon.size());
  for (const int look : looks)
    if (look > 1) common.push_back(own + std::to_string(look));
  return common;
}

// Only what merging events have for themselves: a button is green everywhere.
void MergeLook::OnCreated() {
  // Pictures added to the page later aren't noted, and Show passes them by.
  for (engine::Image* image : GetNode().AllInChildren<engine::Image>(true)) {
    const auto& sprite = *image->sprite;
    if (sprite && sprite->Name().find("_merge") != std::string::npos) m_pictures.push_back({image, sprite});
  }
  for (ui::SimpleTextMeshPro* label : GetNode().AllInChildren<ui::SimpleTextMeshPro>(true))
    if (label->DictionaryTableID > 0) m_texts.push_back({label, label->DictionaryTableID});
}

void MergeLook::Show(engine::Node& page, int look) {
  // Without the component the page still has its first look; with it, look 1 must go on to restore
  // the originals.
  if (look < 2 && !page.Get<MergeLook>()) return;
  const MergeLook& shown = *page.GetOrAdd<MergeLook>();
  for (const auto& [image, first] : shown.m_pictures) {
    if (!image) continue;
    image->sprite = assets::AssetManager::LoadSprite(SpriteOf(first->Name(), look));
  }
  for (const auto& [label, first] : shown.m_texts)
    if (label) label->SetString(TextOf(first, look));
}

}  // namespace activities
