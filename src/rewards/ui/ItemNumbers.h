#pragma once
// The numbers of items: they stay readable however small the items are, and may stand beside them in rows that are low.
//
//   "at": { "Rewards": { "ItemNumbers": { "ItemName": "GUIItemNumBeside" } } }      of a GUIRewardsDisplay
#include <string>

#include "rewards/ui/GUIItemNum.h"

namespace rewards {

class ItemNumbers : public engine::Component {
 public:
  std::string ItemName = "GUIItemNum";  // the template of each item
  float ItemWidth = 200;
  FIELDS(ItemName, ItemWidth)
};

GUIItemNum* CreateItem(std::string_view name, engine::Node* parent, const RewardData& reward);
void KeepReadable(const GUIItemNum& item, float scale);  // at which it is seen

}  // namespace rewards
