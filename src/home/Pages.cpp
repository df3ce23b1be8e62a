#include "home/Pages.h"

#include "home/UICtrlHomepage.h"

namespace home {

// A page that arrives adds its line.
TabPage* OpenPage(EnTabTag tag, engine::Node* attachPoint) {
  switch (tag) {
    case EnTabTag::enHome:
      return UICtrlHomepage::OpenChildUI(attachPoint);
    default:
      return nullptr;
  }
}

}  // namespace home
