#include "core/Register.h"

#include "app/UIGameLoading.h"

namespace app {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<UIGameLoading>("UIGameLoading");
});

}  // namespace app
