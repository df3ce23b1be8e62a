#pragma once
// Light at all edges of the screen while something great is being charged.
//
//   EmotionFullScreenEffect* light = EmotionFullScreenEffect::Show();   // null where there is no screen
//   light->Close();                                                     // it dies away, and goes back
#include "assets/ResourcePool.h"

namespace level {

class EmotionFullScreenEffect final : public assets::AssetBehaviour {
 public:
  static EmotionFullScreenEffect* Show();
  void Close();

 private:
  bool m_isRecycling = false;
};

}  // namespace level
