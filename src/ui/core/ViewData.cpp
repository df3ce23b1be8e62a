#include "ui/core/ViewData.h"

#include "engine/content/Template.h"

namespace ui {

// It takes whatever names the view lists, so it has no FIELDS.
void ViewData::Register() {
  engine::ComponentType& type = engine::TypeOf<ViewData>();
  type.fill = [](engine::Component& component, const engine::Json& json, engine::FieldLinks&) {
    static_cast<ViewData&>(component).said = json;
  };
  type.copy = [](const engine::Component& from, engine::Component& to, engine::FieldLinks&) {
    static_cast<ViewData&>(to).said = static_cast<const ViewData&>(from).said;
  };
  engine::RegisterComponentType("View", type);
}

}  // namespace ui
