#pragma once
// The badges that teams choose from.
#include <memory>

#include "config/Table.h"
#include "engine/scene/Object.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

namespace social {

struct TeamIconTableData {
  int ID = 0;             // from 1 on, without gaps
  std::string ImageName;  // a sprite
  FIELDS(ID, ImageName)
};

// A team's icon is the text of an id. Any other shows one of these, too.
std::shared_ptr<const engine::Sprite> LoadTeamBadgeIcon(const std::string& icon);
// Its picture may still be on its way to the phone: it is shown as it comes.
void ShowTeamBadge(engine::Ref<engine::Image> image, const std::string& icon);

namespace GameTable {
inline config::Table<TeamIconTableData> TeamIconTableAsset;
}

}  // namespace social
