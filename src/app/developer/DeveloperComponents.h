#pragma once
// The game doesn't use this yet.
// Parts for a developer's own templates.
#include "engine/scene/Node.h"
#include "ui/core/UICtrlBase.h"

namespace app {

// Fails now and then, to see that failures are reported.
class CrashlyticsTester : public engine::Component {
 public:
  void OnFrame() override;

 private:
  int m_updatesBeforeException = 0;
};

// The picture of a window's template: `--window NAME --picture FILE` takes it, this puts its only child into the middle.
class PrefabPictureTools : public engine::Component {
 public:
  void TakePicture();
};

// What a pop-up of the queue says of itself.
struct UIViewWindowPopTest : ui::UIViewBase {
  NODES(Root);
  TEXTS(WindowID, WindowType, PopType, PopSituation, Priority);
  CLOSE_BUTTONS(CloseBtn);
};

}  // namespace app
