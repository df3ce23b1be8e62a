#pragma once
// What building asks of home, whose buttons lie over the place. Home hands in the answers; without it there
// is nothing to hide, and all goes on at once.
#include <functional>

#include "core/ServiceBase.h"

namespace engine {
class RectTransform;
}

namespace areas {

class HomeShell : public core::ServiceBase<HomeShell> {
 public:
  virtual void HideIcons(std::function<void()> then) {
    then();
  }  // all of home slides out of the picture; then
  virtual void ShowIcons(std::function<void()> then) { then(); }  // and in again
  virtual bool IsHomePage() { return true; }                      // the place is in view
  virtual void GoToHomePage() {}
  virtual void GoToAreasPage() {}
  virtual engine::RectTransform* MiniBuildButton() { return nullptr; }  // null when it can't be pointed at
};

}  // namespace areas
