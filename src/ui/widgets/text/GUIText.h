#pragma once
// A label with links and icons in its text, in a markup of its own:
//
//   "Read the <Click>rules</Click>, or win <quad index=118 size=40 width=1 x=0 y=0 />"
//
//   label->OnClickAreaAction = [](const std::string& link, int index) { ... };
//
// The number names a row of IconTable; the size is that of the icon. Links are blue.
#include <functional>

#include "engine/ui/PointerEvents.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

class GUIText : public SimpleTextMeshPro, public engine::PointerClickHandler {
 public:
  bool ClickSymbol = false, TextureMixedSymbol = false;  // understands links, and icons
  FIELDS_AND(SimpleTextMeshPro, ClickSymbol, TextureMixedSymbol)
  std::function<void(const std::string& link, int index)> OnClickAreaAction;

  void OnPointerClick(engine::PointerEvent& event) override;

 private:
  std::string ShownText() const override;
};

}  // namespace ui
