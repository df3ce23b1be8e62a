/*
 * Brings up the exploration land in a prepared state, to play one film or to show all of it. Both
 * ways first write to the kept data, then go through Enter, which opens the areas and waits until
 * the window and the story session are there, as the steps after it use them without asking.
 */
#include "trial/TryLand.h"

#include <algorithm>
#include <cstdio>

#include "exploration/films/FilmWindows.h"
#include "exploration/films/FogExplorationGuideManager.h"
#include "exploration/films/FogFilm.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/LandPlan.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/things/FogExplorationMap.h"
#include "exploration/windows/UICtrlFogExploration.h"

namespace exploration {
namespace {

// Stands for the land's own beginning: TryStory accepts it without looking among the films and
// plays nothing itself.
constexpr char kAll[] = "opening";

FogExplorationActivityData& Kept() { return FogExplorationActivityData::Instance(); }

// Areas are numbered in the order in which they open.
int LastOpenArea(const std::string& film) {
  const auto& things = Event().Land().Items();
  const auto thing = std::ranges::find(things, film, &FogExplorationItemData::GenerateTimeLinePrefabName);
  // A thing names two areas, and the higher one counts: with 3 and 5, areas 1 to 5 are opened.
  if (thing != things.end()) return std::max(thing->BelongCloudAreaId, thing->UnlockCloudId);
  // Films that belong to no thing may start a chapter. The search begins at the second and stops
  // at the first number without a row.
  for (int chapter = 2; const auto* row = ChapterOf(Kept().CurMapId, chapter); ++chapter) {
    if (row->StartTimeLineName != film) continue;
    // Such a film needs the area where the chapter's first task has the first thing on its path.
    const auto* first =
        Event().Land().Find(TasksOf(Kept().CurMapId, {.chapter = chapter})[0]->PathItemIds[0]);
    return first ? first->BelongCloudAreaId : 0;
  }
  // With 0 the loop in Enter doesn't run, and no area is opened beyond those that are.
  return 0;
}

engine::Task<> Enter(int lastOpenArea) {
  for (int area = 1; area <= lastOpenArea; ++area) {
    // Areas that are open already are left out, so none is added to the list twice.
    if (!Event().IsCloudAreaUnlocked(area)) Kept().CurUnlockCloud.Add(area);
  }
  Event().GoOnFogExploration();
  auto isThere = [] { return UICtrlFogExploration::UICtrl() && FogStorySessionManager::Instance(); };
  co_await engine::Until(isThere);
}

}  // namespace

engine::Task<> TryStory(std::string film) {
  const FogFilms& films = FogFilms::Of(Kept().CurMapId);
  if (film != kAll && !films.Find(film)) {
    std::fprintf(stderr, "There is no film %s. There are: %s", film.c_str(), kAll);
    for (const FogFilm& each : films.Films) std::fprintf(stderr, ", %s", each.Name.c_str());
    std::fputs("\n", stderr);
    co_return;
  }
  // Has to be set before Enter goes to the land; only the opening is to find the player as not yet
  // there.
  Kept().IsAlreadyInMap = film != kAll;
  co_await Enter(LastOpenArea(film));
  if (film != kAll) FogStorySessionManager::Instance()->TryPlayTimeline(film);
  auto hasBegun = [] {
    const auto* films = FogStorySessionManager::Instance();
    // A film plays in the session, but the opening may show in a window of its own, so either
    // counts as begun.
    return (films && films->IsPlaying()) || UICtrlFogExplorationOpeningStory::UICtrl();
  };
  co_await engine::Until(hasBegun);
}

engine::Task<> ShowWholeLand(int lastOpenArea) {
  Kept().IsAlreadyInMap = true;
  co_await Enter(lastOpenArea);
  MapCameraController& camera = *MapCameraController::Instance();
  const LandPlan& plan = LandPlan::Of(Kept().CurMapId);
  const engine::Vec2 size{float(plan.Width), float(plan.Height)};
  // The size is half of the height seen: a land 40 high needs 20. The limit is set first, as the
  // size below is taken from it.
  camera.maxOrthoSize = size.y / 2;
  camera.SetCameraBounds(size / 2, size / 2);
  camera.SetCameraOrthographicSize(camera.maxOrthoSize);
  camera.SetCameraPos(size / 2);
  UICtrlFogExploration::UICtrl()->SetViewActive(false);
  FogExplorationMap::Instance()->PutPricesAway(true);
  FogExplorationGuideManager::Instance()->CompleteGuide();
}

}  // namespace exploration
