#pragma once
// What home asks of the place that the player builds up, which lies behind the play button. The application
// hands in the answers; without them home has a plain ground and no build button.
#include "core/ServiceBase.h"

namespace engine {
class Node;
}

namespace home {

class AreaServices : public core::ServiceBase<AreaServices> {
 public:
  // --- the scene: it fills the screen and moves with the page ---
  virtual bool HasScene() { return false; }
  virtual void SetSpineRootActive(bool) {}  // whether the page home is in view
  // How far the pages have moved, in widths of the screen: 0 at home, -1 when all of the areas' page is seen.
  virtual void MoveScene(float) {}

  // --- the build button ---
  virtual bool IsOpenMiniBuildActivity() { return false; }
  virtual int CanBuildCount() { return 0; }  // tasks that the player can pay for
  virtual bool CheckIsCanUnlockAreas() { return false; }
  virtual bool IsFinishAllBuild() { return false; }
  virtual bool IsShowNetWorkTag() { return false; }  // the next place has to be fetched first
  virtual void OnHomepageClickBuild() {}
  virtual void OpenMiniBuildForBuild() {}  // after a won level, when there is something to build
  virtual void OpenCurrencyTips() {}       // what the diamonds at the top are for
};

}  // namespace home
