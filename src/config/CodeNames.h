#pragma once
// Columns that hold the codes of an enumeration. Our content may write its names in their place, which the
// packer turns into codes: "LayerType": "Middle", "Attributes": "flyTarget|noPlayTiledLight".
//
//   struct UICtrlConfigTableData {
//     int LayerType = 0;
//     static constexpr config::CodeNames Codes[] = {{"LayerType", EnumItems(ENGUILayer())}};
#include <span>
#include <string_view>

#include "core/NamedEnum.h"

namespace engine {
class Json;
}

namespace config {

struct CodeNames {
  std::string_view column, names;
  bool isList = false;  // a text with several, and | between them
};

// Throws engine::JsonError for a name that the enumeration doesn't have.
engine::Json WithCodes(const engine::Json& rows, std::span<const CodeNames> columns);

}  // namespace config
