#include "social/teams/TeamIcons.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "engine/base/LooseFields.h"

namespace social {

std::shared_ptr<const engine::Sprite> LoadTeamBadgeIcon(const std::string& icon) {
  const auto& rows = GameTable::TeamIconTableAsset.Rows();
  if (rows.empty()) return nullptr;
  const int64_t id = std::max<int64_t>(engine::ReadLoosely<int>(engine::Json(icon)), 1);
  const auto badge = assets::AssetManager::LoadSprite(rows[size_t(id - 1) % rows.size()].ImageName);
  return badge ? badge : assets::AssetManager::LoadSprite("ui_tab_team");  // until it has come to the phone
}

}  // namespace social
