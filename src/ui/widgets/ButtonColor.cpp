/*
 * Gives the parts Face and Lip the sprites of one colour: "green" becomes ui_common_button_green
 * and ui_common_button_green_lip. A part the button lacks is skipped.
 */
#include "ui/widgets/ButtonColor.h"

#include <string>

#include "core/utils/Objects.h"
#include "engine/ui/Image.h"

namespace ui {

void SetButtonColor(GUIButton& button, std::string_view color) {
  const std::string face = "ui_common_button_" + std::string(color);
  for (const auto& [part, sprite] : {std::pair{"Face", face}, std::pair{"Lip", face + "_lip"}}) {
    if (engine::Node* node = button.GetNode().Find(part))
      core::Utils::SetSprite(node->Get<engine::Image>(), sprite);
  }
}

}  // namespace ui
