/*
 * Finds an icon's row and loads the sprites it names, adding a tint for the shadow. An unknown id
 * gives a null sprite, not a failure, so callers have to check.
 */
#include "config/tables/IconTable.h"

#include "assets/AssetManager.h"

namespace config {
namespace {

constexpr int kShadowColors = 6;
const engine::Color kColors[kShadowColors] = {
    {0.745f, 0.453f, 0.473f, 0.518f},      {0, 0, 0, 0.3f},
    {0.5647f, 0.1843f, 0.03921f, 0.4902f}, {0.6431f, 0.1176f, 0, 0.4902f},
    {0.3019f, 0.0588f, 0.5294f, 0.4902f},  {0.6352f, 0.2156f, 0, 0.4902f},
};

// None is 0 and becomes index -1, which gives null; Shadow1 becomes 0 and Shadow6 becomes 5.
const engine::Color* FindColor(IconShadowColorType type) {
  int index = int(type) - int(IconShadowColorType::Shadow1);
  return index >= 0 && index < kShadowColors ? &kColors[index] : nullptr;
}

}  // namespace

std::shared_ptr<const engine::Sprite> IconTable::GetIcon(int id) const {
  const IconTableData* row = Lookup(id);
  return row ? assets::AssetManager::LoadSprite(row->IconName, true) : nullptr;
}

IconShadowData IconTable::GetShadow(int id, IconShadowColorType type) const {
  const IconTableData* row = Lookup(id);
  if (!row || row->IconShadow.empty()) return {};
  IconShadowData shadow{assets::AssetManager::LoadSprite(row->IconShadow, true)};
  // For None the colour stays fully transparent, unlike in GetShadowColor.
  if (const engine::Color* color = FindColor(type)) shadow.Color = *color;
  return shadow;
}

engine::Color IconTable::GetShadowColor(IconShadowColorType type) {
  const engine::Color* color = FindColor(type);
  // Shadow2 is in the array, so this inner lookup can't be null.
  return color ? *color : *FindColor(IconShadowColorType::Shadow2);
}

}  // namespace config
