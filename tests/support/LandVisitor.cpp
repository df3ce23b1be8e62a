/*
 * Puts a land in place for the tests and opens its things as a player would. UseSmallLand and
 * UseFirstLand both fill global tables and replace land 1, so whichever was called last is the one
 * being played. LandVisitor keeps nothing of the game itself: Choices asks the activity manager
 * afresh at each step, Step tries one of them, and Visit repeats that until a step fails.
 */
#include "support/LandVisitor.h"

#include "pack/FilmSource.h"
#include "support/Content.h"
#include "support/Player.h"

namespace tests {

using exploration::FogExplorationActivityManager;
using exploration::FogExplorationItemData;
using Kind = exploration::FogExplorationItemUnlockType;

// Things 1, 2 and 3 form a chain through PreUnlockItemIds. Thing 3 names cloud area 1, to which 5
// to 9 belong, so these stay out of reach until that area is open. The ids must agree with the
// task rows in UseSmallLand: thing 7 has task 201, and that row lists 7.
std::vector<FogExplorationItemData> ThingsOfSmallLand() {
  return {
      {.ItemId = 1, .ItemUnlockType = Kind::CollectEnergyItem, .IntParams = {5}, .TaskId = 101},
      {.ItemId = 2,
       .ItemUnlockType = Kind::MultiProgressItem,
       .IntParams = {3, 5, 8},
       .PreUnlockItemIds = {1},
       .TaskId = 101},
      {.ItemId = 3,
       .ItemUnlockType = Kind::ClickHandToUnlockItem,
       .PreUnlockItemIds = {2},
       .TaskId = 102,
       .UnlockCloudId = 1},
      {.ItemId = 4, .ItemUnlockType = Kind::SendRewardItem, .IntParams = {1, 2}},
      {.ItemId = 5, .ItemUnlockType = Kind::SendRewardItem, .IntParams = {1, 3}, .BelongCloudAreaId = 1},
      {.ItemId = 6, .ItemUnlockType = Kind::SendRewardItem, .IntParams = {2, 1}, .BelongCloudAreaId = 1},
      {.ItemId = 7,
       .ItemUnlockType = Kind::EnergyUnlockSendRewardItem,
       .IntParams = {4, 1, 50},
       .TaskId = 201,
       .UnlockItemIds = {8},
       .BelongCloudAreaId = 1},
      {.ItemId = 8,
       .ItemUnlockType = Kind::ChangeRendererItem,
       .TaskId = 301,
       .UnlockItemIds = {7},
       .AfterUnlockAssetName = "stump",
       .BelongCloudAreaId = 1},
      {.ItemId = 9,
       .ItemUnlockType = Kind::CollectItemToUnlock,
       .IntParams = {102, 0},
       .TaskId = 302,
       .BelongCloudAreaId = 1},
  };
}

void UseSmallLand() {
  using namespace config::GameTable;
  // Emptied first, as Add would otherwise put the rows beside those of a land used before.
  FogExplorationTaskConfigTableAsset = {}, FogExplorationChapterConfigTableAsset = {};
  for (const exploration::TaskRow& task : {exploration::TaskRow{101, 1, 1, 1, "", 0, 2, {1, 2}},
                                           {102, 1, 1, 1, "", 0, 1, {1, 2, 3}},
                                           {201, 1, 2, 2, "", 0, 1, {7}},
                                           {301, 1, 3, 2, "", 0, 1, {8}},
                                           {302, 1, 3, 2, "", 0, 1, {9}}}) {
    FogExplorationTaskConfigTableAsset.Add(task);
  }
  FogExplorationChapterConfigTableAsset.Add({1, 1, 1, "", 55001});
  FogExplorationChapterConfigTableAsset.Add({2, 1, 2, "", 55002});
  // The small land has no films, so those that UseFirstLand may have left under the same number
  // must go.
  exploration::FogFilms::Replace(1, {});
  exploration::FogExplorationLand::Replace(1, exploration::FogExplorationLand(ThingsOfSmallLand()));
}

void UseFirstLand() {
  using namespace exploration;
  using namespace config::GameTable;
  LoadTables(
      {"FogExplorationRoleAnimTable", "FogExplorationAudioTable", "FogExplorationMapWeatherEffectTable"});
  // Land and films depend on each other, which sets the order: ParseLand needs the shows found in
  // the text of the films, and ParseFilms needs the finished land.
  const std::string films = ReadContent("lands/1.films.txt");
  LandSource land = ParseLand(1, ReadContent("lands/1.txt"), "lands/1.txt", ShowsOfFilms(films),
                              ReadTextIds(ReadContent("texts/en/land_story.json")));
  FilmSource played = ParseFilms(land, films, "lands/1.films.txt");
  // Assigning an empty table first drops the old rows, so calling this twice doesn't double them.
  const auto fill = [](auto& table, const auto& rows) {
    table = {};
    for (const auto& row : rows) table.Add(row);
  };
  fill(FogExplorationTaskConfigTableAsset, land.tasks);
  fill(FogExplorationChapterConfigTableAsset, land.chapters);
  fill(FogExplorationPropGuideTable, land.guides);
  fill(FogExplorationDialogTableAsset, played.dialogs);
  fill(FogExplorationDialogContentTableAsset, played.lines);
  fill(FogExplorationBubbleContentTable, played.bubbles);
  fill(FogExplorationLetterContentTable, played.letters);
  MapRoleConfigTableAsset = {}, FogExplorationMapInitTableAsset = {};
  // Two roles, number 1 and the parrot, both begin at the start of the land. The same two ids have
  // to appear in RoleInitIds below.
  MapRoleConfigTableAsset.Add({1, "FogExplorationMainRole", land.start});
  MapRoleConfigTableAsset.Add({ParrotOf(land), "FogExplorationParrotRole", land.start});
  FogExplorationMapInitTableAsset.Add({.ID = 1,
                                       .CameraInitPosition = land.start,
                                       .RoleInitIds = {1, ParrotOf(land)},
                                       .RightTopX = land.plan.Width,
                                       .RightTopY = land.plan.Height});
  LandPlan::Replace(1, land.plan);
  FogFilms::Replace(1, std::move(played.films));
  // The things are moved out of the land, so this comes after everything else that reads it.
  FogExplorationLand::Replace(1, FogExplorationLand(std::move(land.things)));
}

// A thing qualifies when its cloud area is open, its conditions are met and the energy covers its
// price; a price of 5 is met by exactly 5. The pointers lead to the land's items, so don't keep
// them after another land has been put in place.
std::vector<const FogExplorationItemData*> LandVisitor::Choices() const {
  const auto& event = FogExplorationActivityManager::Instance();
  std::vector<const FogExplorationItemData*> choices;
  for (const FogExplorationItemData& item : event.Land().Items()) {
    if (event.IsCloudAreaUnlocked(item.BelongCloudAreaId) && MayUnlock(item, event) &&
        event.PriceOf(item) <= event.GetCurEnergyCount()) {
      choices.push_back(&item);
    }
  }
  return choices;
}

// The chooser isn't asked when there is nothing to choose, so it can count on at least one choice,
// and must return an index below the number it is given. False also comes back when the manager
// refuses the chosen thing.
bool LandVisitor::Step() {
  const auto choices = Choices();
  return !choices.empty() &&
         FogExplorationActivityManager::Instance().TryUnlockItem(choices[m_choose(choices.size())]->ItemId);
}

// Counts successful steps, not things: one that is paid for in several parts counts once for each
// part. The loop ends because steps use up things or energy, so a test that adds energy meanwhile
// may keep it going.
int LandVisitor::Visit() {
  int steps = 0;
  while (Step()) ++steps;
  return steps;
}

}  // namespace tests
