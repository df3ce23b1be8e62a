#pragma once
// How each window lies, comes in and ends, by the name of its template.
#include "config/CodeNames.h"
#include "config/Table.h"
#include "ui/core/UIEnums.h"

namespace ui {

struct UICtrlConfigTableData {
  std::string PrefabName;
  int LayerType = 0;    // ENGUILayer
  int PopType = 0;      // CommonPopAnimation
  int DestroyType = 0;  // UIType
  int PreloadType = 0;  // 1: loaded before it is asked for
  FIELDS(PrefabName, LayerType, PopType, DestroyType, PreloadType)
  static constexpr config::CodeNames Codes[] = {{"LayerType", EnumItems(ENGUILayer())},
                                                {"PopType", EnumItems(CommonPopAnimation())},
                                                {"DestroyType", EnumItems(UIType())}};
};

class UICtrlConfigTable : public config::Table<UICtrlConfigTableData, &UICtrlConfigTableData::PrefabName> {
 public:
  std::vector<const UICtrlConfigTableData*> GetAllPreloadData() const {
    std::vector<const UICtrlConfigTableData*> found;
    for (const auto& row : Rows()) {
      if (row.PreloadType == 1) found.push_back(&row);
    }
    return found;
  }
};

}  // namespace ui

namespace config::GameTable {
inline ui::UICtrlConfigTable UICtrlConfigTableAsset;
}
