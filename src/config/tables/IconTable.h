#pragma once
// The pictures of icons and of their shadows, by the icon id that other tables carry.
#include <memory>

#include "config/Table.h"
#include "engine/base/Math.h"

namespace engine {
class Sprite;
}

namespace config {

struct IconTableData {
  int ID = 0;
  std::string IconName, IconShadow;  // sprites; empty for none
  FIELDS(ID, IconName, IconShadow)
};

enum class IconShadowColorType { None, Shadow1, Shadow2, Shadow3, Shadow4, Shadow5, Shadow6 };

struct IconShadowData {
  std::shared_ptr<const engine::Sprite> Sprite;  // null when the icon has no shadow
  engine::Color Color{0, 0, 0, 0};
};

class IconTable : public Table<IconTableData> {
 public:
  std::shared_ptr<const engine::Sprite> GetIcon(int id) const;  // null when there is none
  IconShadowData GetShadow(int id, IconShadowColorType type) const;
  static engine::Color GetShadowColor(IconShadowColorType type);  // a soft black for None
};

namespace GameTable {
inline IconTable IconTableAsset;
}
}  // namespace config
