#include "core/Register.h"

#include "app/device/GamepadCursorView.h"
#include "app/UIGameLoading.h"
#include "app/UILoading.h"
#include "ui/core/WindowList.h"

namespace app {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<GamepadCursorView>("GamepadCursorView");
  components.Add<UIGameLoading>("UIGameLoading");
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.AddItem<UILoading>();
});

}  // namespace app
