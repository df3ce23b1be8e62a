#pragma once
// What the player has done towards the achievements of the phone's games service: a count for each family of them that
// has the same name. Only those whose count follows from nothing else are here: see OrvixGameCenter.
#include "storage/StorageModule.h"

namespace account {

struct GameCenterData : storage::StorageModule<GameCenterData> {
  static constexpr auto ModuleKey = "GameCenterData";

  storage::StorageField<int> coin_collect{this, "coin_collect", 1};
  storage::StorageField<int> bomb_used{this, "bomb_used", 2};
  storage::StorageField<int> plane_used{this, "plane_used", 3};    // those that fly to a target
  storage::StorageField<int> rocket_used{this, "rocket_used", 4};  // those that clear a line
  storage::StorageField<int> same_color_used{this, "same_color_used", 5};
  storage::StorageField<int> win_streak{this, "win_streak", 6};    // levels since the last one that was lost
  storage::StorageField<int> volcano_win{this, "volcano_win", 7};  // gem quests that came to their end
  storage::StorageField<int> guild_help{this, "guild_help", 9};    // hearts for team mates
  storage::StorageField<int> first_payment{this, "first_payment", 10};
  storage::StorageField<int> pumpkin_party{this, "pumpkin_party", 11};      // cat cookies
  storage::StorageField<int> egg_hunt_master{this, "egg_hunt_master", 12};  // easter eggs
  storage::StorageField<int> crate_crusher{this, "crate_crusher", 13};      // cookies
  storage::StorageField<int> grass_cutter{this, "grass_cutter", 14};        // what lies under the pieces
  storage::StorageField<int> combo_hero{this, "combo_hero", 15};            // two special pieces at once
  storage::StorageField<int> first_win_vanguard{this, "first_win_vanguard", 16};

  void ResetAllData() {
    storage::StorageModuleExtension::ClearAll(*this);
    Clear();
  }
};

}  // namespace account
