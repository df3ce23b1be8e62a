/*
 * Makes the AdvertTag component known to the component list under that name.
 */
#include "core/Register.h"
#include "level/windows/AdvertTag.h"

namespace level {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<AdvertTag>("AdvertTag");
});

}  // namespace level
