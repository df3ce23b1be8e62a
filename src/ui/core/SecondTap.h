#pragma once
// A double tap on a button that goes with the first one: the second isn't meant for what then lies there.
namespace ui {

void KeepSecondTap();

}  // namespace ui
