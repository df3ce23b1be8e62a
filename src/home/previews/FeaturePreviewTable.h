#pragma once
// The events that are announced before the player can take part, and at which levels.
#include <algorithm>

#include "config/Table.h"
#include "home/IconTypes.h"

namespace home {

struct FeaturePreviewTableData {
  int id = 0;
  int icon_type = 0;      // enIconType of the locked icon
  int activity_type = 0;  // the event's number in the timetable
  int unlock_level = 0;   // from this highest level on the event is open to the player
  int icon_show_level = 0;
  int preview_popup_level = 0;        // 0: it isn't introduced by itself
  bool support_preview_next = false;  // its icon also shows between two rounds
  FIELDS(id, icon_type, activity_type, unlock_level, icon_show_level, preview_popup_level,
         support_preview_next)
};

class FeaturePreviewTable : public config::Table<FeaturePreviewTableData, &FeaturePreviewTableData::id> {
 public:
  const FeaturePreviewTableData* GetByIconType(enIconType type) const {
    return Last(&FeaturePreviewTableData::icon_type, int(type));
  }
  const FeaturePreviewTableData* GetByActivityType(int activity) const {
    return Last(&FeaturePreviewTableData::activity_type, activity);
  }

 private:
  const FeaturePreviewTableData* Last(int FeaturePreviewTableData::*column, int value) const {
    const auto row = std::ranges::find(Rows().rbegin(), Rows().rend(), value, column);
    return row == Rows().rend() ? nullptr : &*row;
  }
};

}  // namespace home

namespace config::GameTable {
inline home::FeaturePreviewTable FeaturePreviewTableAsset;
}
