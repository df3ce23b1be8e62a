// Lands under clouds: drawings of the ground and of what stands there.
#include <algorithm>

#include "config/ContentSource.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/MapCloudPoints.h"
#include "pack/FilmSource.h"
#include "pack/LandNoise.h"
#include "pack/PackGround.h"
#include "pack/Roads.h"
#include "storage/TagWire.h"

namespace pack {
namespace {

using namespace exploration;
using engine::Format;
using engine::Vec2;

constexpr const char* kFilms = ".films.txt";

struct Land : LandSource {
  FilmSource films;
};

// Films lie beside their land.
std::vector<Land> ReadLands(Packing& packing) {
  // Without lands the tables below aren't loaded, so they needn't be there.
  if (packing.FilesIn("lands").empty()) return {};
  for (const char* table :
       {"FogExplorationRoleAnimTable", "FogExplorationAudioTable", "FogExplorationMapWeatherEffectTable"}) {
    LoadTable(Format("tables/{}.json", table), packing);
  }
  const std::string textsFile = "texts/en/land_story.json";
  const TextIds texts = packing.Has(textsFile) ? ReadTextIds(packing.Read(textsFile)) : TextIds();
  std::vector<Land> lands;
  for (const std::string& file : packing.FilesIn("lands")) {
    // These are read together with their land below, not as lands of their own.
    if (file.ends_with(kFilms)) continue;
    packing.mistakes.Catch(packing.Shown(file), [&] {
      // "lands/12.txt" gives 12. A name that doesn't start with a number gives 0, which the next
      // line turns away.
      const int mapId = std::atoi(file.c_str() + file.find('/') + 1);
      if (mapId < 1) throw engine::JsonError(file, 0, "a land is named by its number");
      // Made from the number, not from the name of the file: land 7 looks for "lands/7.films.txt".
      // Films may be missing, and then an empty text is parsed.
      const std::string filmFile = Format("lands/{}{}", mapId, kFilms);
      const std::string films = packing.Has(filmFile) ? packing.Read(filmFile) : "";
      // Land and films need each other, so the films are gone through twice: first for the shows
      // that ParseLand wants, then in full, when there is a land to parse them against.
      Land land{ParseLand(mapId, packing.Read(file), file, ShowsOfFilms(films, filmFile), texts)};
      // A catch of its own, so that a mistake in the films is noted under their file and the land
      // is still kept and checked.
      packing.mistakes.Catch(packing.Shown(filmFile),
                             [&] { land.films = ParseFilms(land, films, filmFile); });
      lands.push_back(std::move(land));
    });
  }
  return lands;
}

// One for each unit. They go from where the clouds are opened to the far end.
std::vector<PBMapCloudPointData> CloudPoints(const LandSource& land) {
  // Units; seconds, and for a unit further away.
  constexpr float kWidth = 2.3f, kFirst = 0.7f, kEach = 0.11f, kLast = 2.4f;
  std::vector<PBMapCloudPointData> points;
  for (int y = 0; y < land.plan.Height; ++y) {
    for (int x = 0; x < land.plan.Width; ++x) {
      const int area = land.plan.AreaAt(x, y);
      const Vec2 middle{float(x) + 0.5f, float(y) + 0.5f};
      // The first thing that unlocks this area counts, should there be several.
      const auto opener = std::ranges::find(land.things, area, &FogExplorationItemData::UnlockCloudId);
      // Area 0 and areas that nothing opens have no way to go, so their points wait just kFirst.
      // Five units from the opener it is 0.7 + 5 * 0.11 = 1.25 seconds, and from about 15.5 units
      // on kLast holds.
      const float way =
          area == 0 || opener == land.things.end() ? 0 : (opener->Position.XY() - middle).Length();
      points.push_back({area, middle, kWidth, 1, std::min(kFirst + way * kEach, kLast)});
    }
  }
  return points;
}

// The right and top bounds never fall below the left and bottom ones: a land 8 units wide would
// give 8 - 5 = 3, so 5 is taken and the camera can't move sideways.
FogExplorationMapInitTableData Beginning(const LandSource& land) {
  constexpr int kSide = 5, kEnd = 9;  // the camera's middle keeps so far from the land's edges
  return {.ID = land.mapId,
          .CameraInitPosition = land.start,
          .CameraInitSize = 12,
          .RoleInitIds = {land.mapId, ParrotOf(land)},
          .MapLoopBGAudioID = land.music,
          .LeftBottomX = kSide,
          .LeftBottomY = kEnd,
          .RightTopX = std::max(land.plan.Width - kSide, kSide),
          .RightTopY = std::max(land.plan.Height - kEnd, kEnd)};
}

// The name is asked for in the form in which PackSprites announces it, so that must have run
// before. A missing sprite is noted without a throw, and the rest of the land is still checked.
void CheckSprite(const std::string& name, const std::string& file, Packing& packing) {
  if (!packing.Knows("sprites/" + name))
    packing.mistakes.Add(packing.Shown(file), 0, "there is no sprite " + name);
}

// Nothing that stands on the land is hidden by them.
void AddBankEnds(Land& land, const engine::Picture& noise) {
  constexpr float kRoom = 0.9f;  // units
  const auto isNear = [](const Vec2& at) {
    // Holds the place by value, since the one handed in may be gone by the time this is called.
    return [at](const auto& other) { return (other.Position.XY() - at).Length() < kRoom; };
  };
  for (LandScenery& end : BankEnds(land.plan, noise)) {
    const auto near = isNear(end.Position.XY());
    // Ends that were kept earlier are part of the scenery by now, so two ends closer than kRoom
    // don't both stay.
    if (std::ranges::any_of(land.things, near) || std::ranges::any_of(land.plan.Scenery, near)) continue;
    land.plan.Scenery.push_back(std::move(end));
  }
}

constexpr float kFacingRight = 450;
constexpr int kWelcomeBubble = 48, kWelcomeText = 934000;

template <class Row>
void AddTable(const char* name, const std::vector<Row>& rows, Packing& packing) {
  packing.Add(Format("tables/{}", name), config::EncodeTable(name, engine::ToJson(rows)), "lands");
}

}  // namespace

// What belongs to one land is added within the loop under the name of its map, while rows of
// tables that all lands share are gathered first and added once at the end. Without any land none
// of these tables is written.
void PackLands(Packing& packing) {
  std::vector<TaskRow> tasks;
  std::vector<FogExplorationChapterConfigTableData> chapters;
  std::vector<FogExplorationMapInitTableData> beginnings;
  std::vector<MapRoleConfigTableData> roles;
  std::vector<FogExplorationPropGuideTableData> guides;
  FilmSource films;
  std::vector<Land> lands = ReadLands(packing);
  if (lands.empty()) return;
  // The same noise shapes the ground pictures and the banks whose ends get scenery, so both must
  // use this one.
  const engine::Picture noise = LandNoise();
  // Has to come before the loop below, which packs the plans with their scenery and checks the
  // sprites of it.
  for (Land& land : lands) AddBankEnds(land, noise);
  packing.Add("pictures/LandNoise", noise.ToPng(), "lands");
  // Belongs to no film, so it is put in by hand; the first land that could be read has its main
  // role say it.
  films.bubbles.push_back({.id = kWelcomeBubble, .ContentID = kWelcomeText, .RoleID = lands[0].mapId});
  const auto join = [](auto& all, const auto& some) { all.insert(all.end(), some.begin(), some.end()); };
  for (const Land& land : lands) {
    const std::string file = Format("lands/{}.txt", land.mapId),
                      map = Format("FogExplorationMap_{}_", land.mapId);
    packing.Add("tables/" + map + "MapItemDatas", ItemsToBytes(land.things), file);
    packing.Add("tables/" + map + "MapCloudPointDatas",
                storage::ToTagWire(PBMapCloudPointConfig{CloudPoints(land)}), file);
    packing.Add("tables/" + LandPlan::NameOf(land.mapId), storage::ToTagWire(land.plan), file);
    packing.Add("pictures/" + map + "Ground", GroundPicture(land.plan, noise).ToPng(), file);
    packing.Add("pictures/" + map + "Lawn", LawnPicture(land).ToPng(), file);
    for (const FogExplorationItemData& thing : land.things) CheckSprite(thing.SpriteName, file, packing);
    for (const LandScenery& each : land.plan.Scenery) CheckSprite(each.Sprite, file, packing);
    for (const TaskRow& task : land.tasks) CheckSprite(task.TaskIcon, file, packing);
    packing.Add("tables/" + FogFilms::NameOf(land.mapId), storage::ToTagWire(land.films.films), file);
    // Templates are only named in the films, so a wrong name is noted here, once for each place in
    // the list.
    for (const std::string& name : land.films.templates) {
      if (!packing.Has(Format("templates/{}.json", name)))
        packing.mistakes.Add(packing.Shown(file), 0, "films show what isn't there: the template " + name);
    }
    join(films.dialogs, land.films.dialogs);
    join(films.lines, land.films.lines);
    join(films.bubbles, land.films.bubbles);
    join(films.letters, land.films.letters);
    join(guides, land.guides);
    join(tasks, land.tasks);
    join(chapters, land.chapters);
    beginnings.push_back(Beginning(land));
    // The IDs of this role and the next are the ones Beginning lists in RoleInitIds; change them
    // together.
    roles.push_back({.ID = land.mapId,
                     .PrefabName = "FogExplorationMainRole",
                     .InitPosition = land.start,
                     .InitRotation = kFacingRight});
    // Starts 1.1 units to the left of the main role and a little higher.
    roles.push_back({.ID = ParrotOf(land),
                     .PrefabName = "FogExplorationParrotRole",
                     .InitPosition = land.start + Vec2{-1.1f, 0.15f},
                     .InitRotation = kFacingRight});
  }
  AddTable("FogExplorationTaskConfigTable", tasks, packing);
  AddTable("FogExplorationChapterConfigTable", chapters, packing);
  AddTable("FogExplorationMapInitTable", beginnings, packing);
  AddTable("MapRoleConfigTable", roles, packing);
  AddTable("FogExplorationPropGuideTable", guides, packing);
  AddTable("FogExplorationDialogTable", films.dialogs, packing);
  AddTable("FogExplorationDialogContentTable", films.lines, packing);
  AddTable("FogExplorationBubbleContentTable", films.bubbles, packing);
  AddTable("FogExplorationLetterContentTable", films.letters, packing);
}

}  // namespace pack
