#include "home/icons/RegisteredIcons.h"

namespace home {

// In the order of enIconType. An event that arrives adds its line:
//
//   IconOf<events::PinataManager, events::UICtrlIconPinata>(),
std::vector<RegisteredIcon> RegisteredIcons() { return {}; }

}  // namespace home
