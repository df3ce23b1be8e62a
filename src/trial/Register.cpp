/*
 * Registers a function that adds this folder's two windows to the list of windows.
 */
#include "core/Registration.h"
#include "trial/UICtrlAdConsent.h"
#include "trial/UICtrlHouseFilm.h"
#include "ui/core/WindowList.h"

namespace adverts {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAdConsent>();
  windows.Add<UICtrlHouseFilm>();
});

}  // namespace adverts
