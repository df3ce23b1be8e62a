#pragma once
// What a drawn template says to its view beyond the names of its nodes; "View" in templates. See Parts.h.
#include "engine/base/Json.h"
#include "engine/scene/Component.h"

namespace ui {

class ViewData : public engine::Component {
 public:
  engine::Json said;  // numbers, and the names or paths of nodes, by the names of parts
  static void Register();
};

}  // namespace ui
