#pragma once
// Introduces a booster on the level at which it opens: the player takes it up and uses it where the guide
// points. On that level it costs nothing.
//
//   BoosterGuideManager::OnLevelShown();                // which is free here
//   BoosterGuideManager::Unlock(button, done);          // before the first move
#include <functional>

#include "boosters/BoostProductTable.h"
#include "engine/input/PointerFrame.h"
#include "engine/loop/Task.h"
#include "engine/ui/RectTransform.h"

namespace board {
class Tiled;
}

namespace boosters {

class UICtrlBoostItem;

class BoosterGuideManager {
 public:
  static void OnLevelShown();
  static const BoostProductTableData* Introduced();  // still locked; null on most levels
  static void Unlock(UICtrlBoostItem* button, const std::function<void()>& done);
  static bool IfIntheGuideMode();
  static bool Takes(const engine::PointerFrame& press);  // it isn't meant for the board

  // --- told by the panel of the booster in use ---
  static board::Tiled* GuidedCell(const BoostProductTableData& product);  // null when there is none
  // The card that says what it does stays light, too.
  static void PointAt(engine::RectTransform& aim, engine::RectTransform& card);
  static void OnUsed();

 private:
  static void Show(engine::RectTransform& target, int text, engine::RectTransform* card = nullptr);
  static engine::Task<> ShowOnceFree(engine::Ref<engine::RectTransform> target, int text);
  static void Report(const char* event);
  static inline int s_step = 0;  // 1: take it up, 2: aim; 0: there is no guide
};

}  // namespace boosters
