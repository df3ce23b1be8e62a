/*
 * Puts components, a window and a check of the vibration table into the lists of other modules, by
 * way of static registration objects whose lambdas receive the list to fill.
 */
#include "core/Register.h"

#include <algorithm>

#include "app/device/GamepadCursorView.h"
#include "app/device/VibrateScene.h"
#include "app/UIGameLoading.h"
#include "app/UILoading.h"
#include "config/TableChecks.h"
#include "config/tables/VibrateTable.h"
#include "ui/core/WindowList.h"

namespace app {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<GamepadCursorView>("GamepadCursorView");
  components.Add<UIGameLoading>("UIGameLoading");
});

static std::vector<std::string> FindUnfeltMoments() {
  constexpr int kNone[] = {105, 106, 128};  // numbers that were never given
  const auto& rows = config::GameTable::VibrateTableAsset.Rows();
  std::vector<std::string> mistakes;
  // Both ends are named, so a scene added after KnockBallBlockDrop is checked only once the end is
  // moved.
  for (int scene = int(VibrateScene::Click); scene <= int(VibrateScene::KnockBallBlockDrop); ++scene) {
    if (std::ranges::count(kNone, scene) || std::ranges::count(rows, scene, &config::VibrateData::ID))
      continue;
    mistakes.push_back("moment " + std::to_string(scene) + " of VibrateScene.h has no row");
  }
  // Empty when each number in the range either has a row or stands in kNone.
  return mistakes;
}

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"VibrateTable"}, &FindUnfeltMoments);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.AddItem<UILoading>();
});

}  // namespace app
