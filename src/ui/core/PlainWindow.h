#pragma once
// The template of a window or widget that nobody has drawn yet, in the house style and made from the list of
// its parts: a card with a ribbon, the close button at its corner, what there is to read and to scroll, and
// the buttons below. It is found like any other template, under the name of the class.
//
// To draw one, begin with what `PlainWindow::Describe(name)->Dump(2)` says, in content/templates/<name>.json.
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Json.h"

namespace ui {

class PlainWindow {
 public:
  static std::optional<engine::Json> Describe(std::string_view name);  // of a registered class
  static void Register();                                              // lets content find these templates
};

}  // namespace ui
