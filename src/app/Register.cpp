#include "app/Register.h"

#include "app/UIGameLoading.h"
#include "board/Register.h"
#include "core/Register.h"
#include "engine/content/Template.h"
#include "ui/Register.h"

namespace app {

void RegisterComponents() {
  core::RegisterComponents();
  board::RegisterComponents();
  ui::RegisterComponents();
  engine::RegisterComponent<UIGameLoading>("UIGameLoading");
}

}  // namespace app
