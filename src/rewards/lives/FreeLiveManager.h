#pragma once
// Once a day, a player without lives who wants to play is given something in place of being sent away.
//
//   if (FreeLiveManager::Instance().IsShowFreeLife()) FreeLiveManager::Instance().ShowFreeLive(play);
#include <functional>

#include "config/Table.h"
#include "core/SingletonBase.h"

namespace rewards {

struct FreeLiveTableData {
  int ID = 0;
  int RewardID = 0;  // a bundle
  int TitleStringID = 0, ContentStringID = 0;
  FIELDS(ID, RewardID, TitleStringID, ContentStringID)
};
using FreeLiveTable = config::Table<FreeLiveTableData>;

class FreeLiveManager : public core::SingletonBase<FreeLiveManager> {
 public:
  bool IsShowFreeLife();                          // gives it at once: it is only to be shown
  void ShowFreeLive(std::function<void()> then);  // goes on with what the player wanted
};

}  // namespace rewards

namespace config::GameTable {
inline rewards::FreeLiveTable FreeLiveTableAsset;
}
