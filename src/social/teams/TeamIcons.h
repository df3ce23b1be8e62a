#pragma once
// The badges that teams choose from.
#include <memory>

#include "config/Table.h"

namespace engine {
class Sprite;
}

namespace social {

struct TeamIconTableData {
  int ID = 0;             // from 1 on, without gaps
  std::string ImageName;  // a sprite
  FIELDS(ID, ImageName)
};

// A team's icon is the text of an id. Any other shows one of these, too.
std::shared_ptr<const engine::Sprite> LoadTeamBadgeIcon(const std::string& icon);

namespace GameTable {
inline config::Table<TeamIconTableData> TeamIconTableAsset;
}

}  // namespace social
