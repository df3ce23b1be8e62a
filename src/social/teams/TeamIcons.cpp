/*
 * Turns a team's icon text into a row of the badge table and puts its sprite on an image; images
 * shown before the badge group is ready wait in s_waiting and are drawn again once it has come.
 */
#include "social/teams/TeamIcons.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "core/utils/Objects.h"
#include "engine/base/LooseFields.h"
#include "engine/ui/Image.h"

namespace social {

std::shared_ptr<const engine::Sprite> LoadTeamBadgeIcon(const std::string& icon) {
  const auto& rows = GameTable::TeamIconTableAsset.Rows();
  if (rows.empty()) return nullptr;
  // Ids below 1 count as 1, and high ones wrap around: with 20 rows, 7 gives index 6 and 21 gives
  // index 0.
  const int64_t id = std::max<int64_t>(engine::ReadLoosely<int>(engine::Json(icon)), 1);
  const auto badge = assets::AssetManager::LoadSprite(rows[size_t(id - 1) % rows.size()].ImageName);
  return badge ? badge : assets::AssetManager::LoadSprite("ui_tab_team");  // until it has come to the phone
}

static std::vector<std::pair<engine::Ref<engine::Image>, std::string>> s_waiting;

static void ShowWaiting() {
  for (const auto& [image, icon] : std::exchange(s_waiting, {}))
    core::Utils::SetSprite(image, LoadTeamBadgeIcon(icon));
}

void ShowTeamBadge(engine::Ref<engine::Image> image, const std::string& icon) {
  constexpr char kBadges[] = "teams";
  // An image that is reused for another team must lose its older entry, or ShowWaiting could draw
  // the wrong badge.
  std::erase_if(s_waiting, [&](const auto& other) { return !other.first || other.first == image; });
  core::Utils::SetSprite(image, LoadTeamBadgeIcon(icon));
  if (!image || assets::AssetManager::IsGroupReady(kBadges)) return;
  s_waiting.emplace_back(image, icon);
  assets::AssetManager::StartDownloadGroup(kBadges, &ShowWaiting);
}

}  // namespace social
