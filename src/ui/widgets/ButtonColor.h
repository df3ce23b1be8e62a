#pragma once
// What a tap would do now, told by the button's colour: "green", "blue", "orange", "red", or "gray" while it does nothing.
//
//   ui::SetButtonColor(*uiview->AskBtn, isWaiting ? "gray" : "green");
#include <string_view>

#include "ui/widgets/GUIButton.h"

namespace ui {

void SetButtonColor(GUIButton& button,
                    std::string_view color);  // one of the templates "ButtonGreen" and the like

}  // namespace ui
