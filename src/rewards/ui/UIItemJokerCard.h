#pragma once
// What a wild card among prizes says of itself: a tap on it what it is, the button on it which cards it can become. It
// lies over the card's picture (GUIItemNum).
#include "ui/core/UIItemBase.h"

namespace rewards {

class UIItemJokerCard : public ui::UIItemBase {
 public:
  BUTTONS(JokerClickBtn, InstructionBtn);

 private:
  void OnCreated() override;
};

}  // namespace rewards
