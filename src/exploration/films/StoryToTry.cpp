/*
 * Checks the name against the films of the current map, opens the land as far as that film needs
 * it, enters the exploration and starts the film. The task ends once a film plays or the opening's
 * window is there. An unknown name ends it at once, before any state is changed.
 */
#include "exploration/films/StoryToTry.h"

#include <algorithm>
#include <cstdio>

#include "exploration/films/FilmWindows.h"
#include "exploration/films/FogFilm.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/windows/UICtrlFogExploration.h"

namespace exploration {
namespace {

constexpr char kAll[] = "opening";

FogExplorationActivityData& Kept() { return FogExplorationActivityData::Instance(); }

// Areas are numbered in the order in which they open.
int LastOpenArea(const std::string& film) {
  const auto& things = Event().Land().Items();
  const auto thing = std::ranges::find(things, film, &FogExplorationItemData::GenerateTimeLinePrefabName);
  // A thing can lie in one area and unlock another: with 3 and 4 the result is 4, so areas 1 to 4
  // get opened.
  if (thing != things.end()) return std::max(thing->BelongCloudAreaId, thing->UnlockCloudId);
  // Otherwise it may be the film that starts a chapter, and the area of that chapter's first item
  // counts. The search stops at the first number without a row.
  for (int chapter = 2; const auto* row = ChapterOf(Kept().CurMapId, chapter); ++chapter) {
    if (row->StartTimeLineName != film) continue;
    const auto* first =
        Event().Land().Find(TasksOf(Kept().CurMapId, {.chapter = chapter})[0]->PathItemIds[0]);
    return first ? first->BelongCloudAreaId : 0;
  }
  return 0;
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
  Kept().IsAlreadyInMap = film != kAll;
  for (int area = 1; area <= LastOpenArea(film); ++area) {
    if (!Event().IsCloudAreaUnlocked(area)) Kept().CurUnlockCloud.Add(area);
  }
  Event().GoOnFogExploration();
  auto isThere = [] { return UICtrlFogExploration::UICtrl() && FogStorySessionManager::Instance(); };
  // Both have to exist first, since the next line uses the manager without asking for it again.
  co_await engine::Until(isThere);
  if (film != kAll) FogStorySessionManager::Instance()->TryPlayTimeline(film);
  auto hasBegun = [] {
    const auto* films = FogStorySessionManager::Instance();
    return (films && films->IsPlaying()) || UICtrlFogExplorationOpeningStory::UICtrl();
  };
  co_await engine::Until(hasBegun);
}

}  // namespace exploration
