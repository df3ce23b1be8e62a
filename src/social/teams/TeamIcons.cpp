#include "social/teams/TeamIcons.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "engine/base/LooseFields.h"

namespace social {

std::shared_ptr<const engine::Sprite> LoadTeamBadgeIcon(const std::string& icon) {
  const auto& rows = GameTable::TeamIconTableAsset.Rows();
  if (rows.empty()) return nullptr;
  const int64_t id = std::max<int64_t>(engine::ReadLoosely<int>(engine::Json(icon)), 1);
  return assets::AssetManager::LoadSprite(rows[size_t(id - 1) % rows.size()].ImageName);
}

}  // namespace social
