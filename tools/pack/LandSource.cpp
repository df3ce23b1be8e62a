/*
 * Turns the written source of a land into the records and the plan of a LandSource, and proves by
 * playing it through that all of it can be opened. LandParser does this in its constructor: Read
 * sorts the lines into records and keeps the drawing back until Finish, which places things and
 * scenery, checks what they refer to and ends in Play. Play also settles where she stands beside a
 * thing. Things have to be written before the tasks whose paths name them, but may themselves name
 * later things and tasks. A failure leaves by an exception, so no half-read land is handed out.
 */
#include "pack/LandSource.h"

#include <algorithm>
#include <charconv>
#include <queue>
#include <set>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/JsonFields.h"
#include "exploration/land/LandOrder.h"
#include "pack/SourceLines.h"

namespace exploration {

using engine::Format;
using engine::JsonError;
using engine::Vec2;
using Kind = FogExplorationItemUnlockType;

namespace {

constexpr int kLongest = 100;  // units: the camera's glide to a far place ends after some seconds
constexpr float kFoot = 0.3f;  // of what stands in a unit, above its lower edge
constexpr int kMostTasksOfGate = 5;
constexpr float kBeside = 1.1f, kFarthest = 1.7f;  // units from her feet to those of the thing
constexpr float kNearer = 0.25f;                   // so that it doesn't hide her

// What she does with a thing, and how that sounds and looks.
struct Deed {
  const char *word, *animation, *sound, *particles;
};
// ReadThing falls back on the third entry, "reach", by its index, so the order matters.
constexpr Deed kDeeds[] = {
    {"chop", "ui_anim_fogexploration_girl_chop", "Audio_UI_Fogexploration_Chop", "FogExplorationChips"},
    {"dig", "ui_anim_fogexploration_girl_dig", "Audio_UI_Fogexploration_Dig", "FogExplorationDust"},
    {"reach", "ui_anim_fogexploration_girl_reach", "Audio_UI_Fogexploration_Reach", "FogExplorationSparks"},
    {"hammer", "ui_anim_fogexploration_girl_hammer", "Audio_UI_Fogexploration_Dig", "FogExplorationDust"},
    {"sweep", "ui_anim_fogexploration_girl_sweep", "Audio_UI_Fogexploration_Reach", "FogExplorationDust"},
    {"pull", "ui_anim_fogexploration_girl_pull", "Audio_UI_Fogexploration_Chop", "FogExplorationDust"},
    {"lift", "ui_anim_fogexploration_girl_lift", "Audio_UI_Fogexploration_Reach", "FogExplorationSparks"},
    {"pour", "ui_anim_fogexploration_girl_pour", "Audio_UI_Fogexploration_Reach", "FogExplorationSparks"},
};

class LandParser : SourceLines {
 public:
  LandParser(int mapId, std::string_view source, const std::string& file, FilmShows shows, TextIds texts)
      : SourceLines(file), m_shows(std::move(shows)) {
    m_land.mapId = mapId;
    m_land.texts = std::move(texts);
    while (NextLine(source)) Read();
    // From here on a failure concerns the whole land, not the last line read. Finish and its
    // helpers set m_line again where one line is to blame.
    m_line = 0;
    Finish();
  }
  LandSource Take() { return std::move(m_land); }

 private:
  int Text(const char* what) {
    const Word& word = Next(what);
    if (!word.isQuoted) Fail(Format("{} stands in quotes", what));
    return IdOf(word.text, m_land.texts);
  }
  std::string Film() {
    const std::string& name = Next("a film").text;
    if (!m_shows.contains(name)) Fail(Format("there is no film \"{}\"", name));
    return name;
  }

  // --- lines ---
  void Read() {
    // A heading counts only when it stands alone in its line. The lines of music, chapter, region
    // and task close the block before them, so a plain line after them fails until a new heading
    // comes.
    static constexpr const char* kBlocks[] = {"land", "clouds", "lawns", "scenery", "things"};
    const std::string& first = m_words[0].text;
    if (m_words.size() == 1 && std::ranges::find(kBlocks, first) != std::end(kBlocks)) {
      m_block = first;
    } else if (first == "music" || first == "chapter" || first == "region" || first == "task") {
      m_block.clear();
      ++m_at;
      if (first == "music") m_land.music = Number("a sound's id");
      if (first == "chapter") ReadChapter();
      if (first == "region") ReadRegion();
      if (first == "task") ReadTask();
    } else if (m_block == "land") {
      // Rows are only stored for now: the things and scenery they name may be written further
      // down.
      m_rows.push_back(m_words);
      m_rowLines.push_back(m_line);
    } else if (m_block == "clouds") {
      m_clouds.push_back(Numbers("an area"));
    } else if (m_block == "lawns") {
      ReadLawn();
    } else if (m_block == "scenery") {
      std::vector<LandScenery>& scene = m_scenery[Next("a letter").text[0]];
      while (!IsAtEnd()) scene.push_back(ReadScenery());
    } else if (m_block == "things") {
      ReadThing();
    } else {
      Fail(Format("\"{}\" is not known", first));
    }
    if (m_block != "land" && !IsAtEnd() && m_at > 0)
      Fail(Format("\"{}\" is not known here", m_words[m_at].text));
  }

  void ReadLawn() {
    const std::string& color = Next("a colour").text;
    uint32_t rgb = 0;
    // from_chars stops at the first character that is no hex digit, so 2A8A5G leaves end one short
    // and is refused, though its length is right.
    const auto end = std::from_chars(color.data(), color.data() + color.size(), rgb, 16).ptr;
    if (color.size() != 6 || end != color.data() + color.size())
      Fail(Format("\"{}\" is no colour: 2A8A5C is one", color));
    for (const int area : Numbers("an area")) m_land.lawns[area] = engine::Color::Hex(rgb);
  }

  // The options are asked for in this order. One written out of turn is left over, and Read's loop
  // takes it for the name of the next picture.
  LandScenery ReadScenery() {
    LandScenery part{.Sprite = "fog_" + Next("what it shows").text};
    if (IsNumberNext()) part.Radius = Real("a radius");
    part.LiesOnGround = TakeIf("lies");
    part.IsMirrored = TakeIf("turned");
    part.PeeksOut = TakeIf("peeks");
    if (TakeIf("at")) {
      part.Position.x = Real("how far to the right");
      part.Position.y = Real("how far up");
    }
    return part;
  }

  void ReadChapter() {
    const int chapter = Number("a chapter's number");
    if (chapter != int(m_land.chapters.size()) + 1) Fail("chapters come one after another, from 1 on");
    if (Next("its gift").text != "gift") Fail("a chapter has a gift");
    const int gift = Number("a bundle of the reward table");
    // Chapter 2 of map 3 gets the ID 302; a chapter 101 would take the ID of map 4's first.
    m_land.chapters.push_back({.ID = m_land.mapId * 100 + chapter,
                               .MapID = m_land.mapId,
                               .ChapterID = chapter,
                               .StartTimeLineName = TakeIf("film") ? Film() : "",
                               .ChapterRewardID = gift});
  }

  void ReadRegion() {
    if (Number("a region's number") != ++m_region) Fail("regions come one after another, from 1 on");
    if (m_land.chapters.empty()) Fail("a region belongs to a chapter");
    // m_region is already the new number here: region 3 asks that the last task belongs to region
    // 2. No region follows the last one to ask this of it, so CheckWhole does.
    if (m_region > 1 && (m_land.tasks.empty() || m_land.tasks.back().RegionId != m_region - 1))
      Fail("the region before this one has no task");
  }

  void ReadTask() {
    TaskRow task{.TaskId = Number("a task's number"), .MapId = m_land.mapId, .RegionId = m_region};
    if (m_region == 0) Fail("a task belongs to a region");
    if (!m_land.tasks.empty() && task.TaskId <= m_land.tasks.back().TaskId)
      Fail("tasks are numbered upwards");
    task.Chapter = int(m_land.chapters.size());
    task.TaskIcon = "fog_" + Next("an icon").text;
    task.TaskDescId = Text("what it asks for");
    if (Next("its path").text != "path") Fail("a task has a path");
    task.PathItemIds = Numbers("a thing");
    // A thing counts for the first task whose path names it; later tasks may lead past it without
    // counting it. If 101 has the path 3 5 and 102 the path 5 8, thing 5 belongs to 101, and the
    // CollectCount of 102 is 1.
    for (const int id : task.PathItemIds) {
      FogExplorationItemData& thing = Thing(id);
      if (thing.TaskId != 0) continue;
      thing.TaskId = task.TaskId;
      ++task.CollectCount;
    }
    // With nothing to count, the task would pass for done from the start.
    if (task.CollectCount == 0) Fail("earlier tasks count all of its things");
    m_land.tasks.push_back(std::move(task));
  }

  // The reference points into the vector, so it may be used only until another thing is added.
  FogExplorationItemData& Thing(int id) {
    const auto found = std::ranges::find(m_land.things, id, &FogExplorationItemData::ItemId);
    if (found == m_land.things.end()) Fail(Format("there is no thing {}", id));
    return *found;
  }

  // --- things ---
  void ReadThing() {
    FogExplorationItemData thing{.ItemId = Number("a thing's number"), .RoleId = m_land.mapId};
    if (thing.ItemId < 1) Fail("things are numbered from 1 on");
    m_thingLines[thing.ItemId] = m_line;
    const std::string look = Next("what it shows").text;
    thing.SpriteName = "fog_" + look;
    if (look == "coins" || look == "bottle") {
      const int level = Number("1, 2 or 3");
      if (level < 1 || level > 3) Fail("there are three sizes");
      thing.ItemUnlockType = Kind::SendRewardItem;
      // The first number is 1 for coins and 2 for a bottle, the second the size: "coins 3" gives
      // {1, 3} and the sprite fog_coins_3.
      thing.IntParams = {look == "coins" ? 1 : 2, level};
      thing.SpriteName += Format("_{}", level);
      while (!IsAtEnd()) ReadMore(thing, Next("more").text);
    } else {
      while (!IsAtEnd()) ReadAbout(thing, Next("more").text);
      if (thing.ItemUnlockType == Kind{}) Fail("how is it opened: energy, tap, tasks or follows?");
      if (thing.RolePlayAniName.empty() && thing.ItemUnlockType != Kind::ChangeRendererItem)
        SetDeed(thing, kDeeds[2]);
    }
    m_land.things.push_back(std::move(thing));
  }

  void ReadAbout(FogExplorationItemData& thing, const std::string& word) {
    const auto deed =
        std::ranges::find(kDeeds, word, [](const Deed& each) { return std::string(each.word); });
    if (deed != std::end(kDeeds)) {
      SetDeed(thing, *deed);
    } else if (word == "energy") {
      thing.IntParams = Numbers("its price");
      // One price makes a CollectEnergyItem, several a MultiProgressItem: "energy 5 10 20" gives
      // three IntParams and, to match them, the sprite's name three times.
      thing.ItemUnlockType = thing.IntParams.size() > 1 ? Kind::MultiProgressItem : Kind::CollectEnergyItem;
      if (thing.IntParams.size() > 1) thing.StringParams.assign(thing.IntParams.size(), thing.SpriteName);
    } else if (word == "holds") {
      // The price must be there already, because the gift goes behind it: "energy 30 holds coins
      // 50" gives {30, 1, 50}. As the type changes below, a second "holds" is refused.
      if (thing.ItemUnlockType != Kind::CollectEnergyItem)
        Fail("what holds something has one price before that");
      const std::string what = Next("coins or energy").text;
      if (what != "coins" && what != "energy") Fail("it holds coins or energy");
      thing.ItemUnlockType = Kind::EnergyUnlockSendRewardItem;
      thing.IntParams.insert(thing.IntParams.end(), {what == "coins" ? 1 : 2, Number("how much")});
    } else if (word == "tap") {
      thing.ItemUnlockType = Kind::ClickHandToUnlockItem;
    } else if (word == "follows") {
      thing.ItemUnlockType = Kind::ChangeRendererItem;
    } else if (word == "tasks") {
      thing.ItemUnlockType = Kind::CollectItemToUnlock;
      thing.IntParams = Numbers("a task");
      if (thing.IntParams.size() > kMostTasksOfGate) Fail("a gate asks for 5 tasks at most");
      // The text's id goes last, behind the tasks' numbers, and only after the limit was checked,
      // so it doesn't count as a task. CheckWhole leaves this last entry out when it looks the
      // tasks up.
      thing.IntParams.push_back(Text("what it says"));
    } else if (word == "after") {
      thing.PreUnlockItemIds = Numbers("a thing");
    } else if (word == "with") {
      thing.UnlockItemIds = Numbers("a thing");
    } else if (word == "opens") {
      thing.UnlockCloudId = Number("an area");
    } else if (word == "becomes") {
      thing.AfterUnlockAssetName = "fog_" + Next("what is left").text;
    } else {
      ReadMore(thing, word);
    }
  }
  // What coins may say of themselves, too.
  void ReadMore(FogExplorationItemData& thing, const std::string& word) {
    if (word == "hidden") {
      thing.IsBornHide = true;
    } else if (word == "peeks") {
      thing.SpriteOrder = kOrderAboveClouds + 1;
    } else if (word == "film") {
      thing.GenerateTimeLinePrefabName = Film();
    } else if (word == "teaches") {
      thing.AddIdleAniName = "ui_anim_fogexploration_girl_" + Next("a gesture").text;
    } else if (word == "guide") {
      // Counted from the guides so far, so it has to be set before the new one is added: the first
      // guide of map 3 is 301.
      thing.TriggerGuideId = m_land.mapId * 100 + int(m_land.guides.size()) + 1;
      const int text = Text("what the guide says");
      m_land.guides.push_back(
          {.ID = thing.TriggerGuideId, .ContentID = text, .NeedForceCameraReset = TakeIf("stays")});
    } else {
      Fail(Format("\"{}\" is not known", word));
    }
  }

  static void SetDeed(FogExplorationItemData& thing, const Deed& deed) {
    thing.RolePlayAniName = deed.animation, thing.AudiosName = deed.sound,
    thing.ParticleName = deed.particles;
  }

  // --- the drawing ---
  void Finish() {
    // The order matters: units give things their place and area, CheckWhole then makes sure that
    // what they name exists, WaitForItsClouds adds conditions, and Play proves the land with those
    // conditions in it.
    LandPlan& plan = m_land.plan;
    plan.Height = int(m_rows.size());
    plan.Width = m_rows.empty() ? 0 : int(m_rows[0].size());
    if (plan.Width == 0) Fail("nothing is drawn");
    if (std::max(plan.Width, plan.Height) > kLongest) Fail("a land is at most 100 units long");
    if (m_clouds.size() != m_rows.size()) Fail("the clouds have another number of rows than the land");
    std::set<int> placed;
    for (int y = 0; y < plan.Height; ++y) {
      // The first row drawn is the top of the land, but y counts from below: with 3 rows, y = 0
      // reads row 2. m_line follows, so that ReadUnit's failures name the row.
      const size_t row = size_t(plan.Height - 1 - y);
      m_line = m_rowLines[row];
      if (int(m_rows[row].size()) != plan.Width) Fail("this row has another length than the first");
      if (int(m_clouds[row].size()) != plan.Width) Fail("the clouds over this row have another length");
      // Comes before the units, since ReadUnit asks AreaAt for this very row.
      plan.Areas.insert(plan.Areas.end(), m_clouds[row].begin(), m_clouds[row].end());
      for (int x = 0; x < plan.Width; ++x) ReadUnit(m_rows[row][size_t(x)].text, x, y, placed);
    }
    m_line = 0;
    // A marked start has an x of at least 0.5, so (0, 0) can only mean that no unit was marked.
    if (m_land.start == Vec2()) Fail("where does she begin? Mark it with @");
    CheckWhole(placed);
    for (FogExplorationItemData& thing : m_land.things) WaitForItsClouds(thing);
    Play();
  }

  // The first character is the ground, the rest what stands on it: "g12" puts thing 12 on ground
  // g, "s@" her start on ground s. Numbers are tried before scenery, so a digit can't serve as a
  // scenery letter.
  void ReadUnit(const std::string& unit, int x, int y, std::set<int>& placed) {
    LandPlan& plan = m_land.plan;
    if (std::string_view("~sgp").find(unit[0]) == std::string_view::npos)
      Fail(Format("there is no ground \"{}\"", unit[0]));
    plan.Ground += unit[0];
    // The unit at x 14, y 45 has its foot at (14.5, 45.3).
    const engine::Vec3 foot(float(x) + 0.5f, float(y) + kFoot);
    const std::string what = unit.substr(1);
    float number = 0;
    if (what.empty()) return;
    if (what == "@") {
      m_land.start = foot.XY();
    } else if (IsNumber(what, number)) {
      FogExplorationItemData& thing = Thing(int(number));
      if (!placed.insert(thing.ItemId).second) Fail(Format("{} stands here a second time", thing.ItemId));
      thing.Position = foot;
      if (thing.SpriteOrder == 0) thing.SpriteOrder = OrderOfFeet(foot.y);
      thing.BelongCloudAreaId = plan.AreaAt(x, y);
    } else if (const auto scenery = m_scenery.find(what[0]); what.size() == 1 && scenery != m_scenery.end()) {
      // A copy, since the letter's own entry must keep its offset for the next unit that uses it.
      for (LandScenery each : scenery->second) {
        each.Position = each.Position + foot;
        plan.Scenery.push_back(std::move(each));
      }
    } else {
      Fail(Format("there is no scenery \"{}\"", what));
    }
  }

  void CheckWhole(const std::set<int>& placed) {
    const std::set<int> areas(m_land.plan.Areas.begin(), m_land.plan.Areas.end());
    // When n different numbers begin with 0, the largest is n - 1 only if none is missing: areas
    // 0, 1 and 3 fail, as 3 isn't 2. There is at least one area, because Finish refuses an empty
    // land.
    if (*areas.begin() != 0 || *areas.rbegin() != int(areas.size()) - 1) Fail("areas are numbered from 0 on");
    for (const FogExplorationItemData& thing : m_land.things) {
      m_line = m_thingLines[thing.ItemId];
      if (!placed.contains(thing.ItemId)) Fail(Format("{} stands nowhere", thing.ItemId));
      for (const auto* list : {&thing.PreUnlockItemIds, &thing.UnlockItemIds}) {
        for (const int id : *list) Thing(id);
      }
      if (thing.UnlockCloudId != 0 && !areas.contains(thing.UnlockCloudId))
        Fail("it opens an area that isn't there");
      if (thing.ItemUnlockType != Kind::CollectItemToUnlock) continue;
      // Play relies on this: IsTaskDone throws for a task that isn't in left.
      for (size_t i = 0; i + 1 < thing.IntParams.size(); ++i) {
        if (std::ranges::find(m_land.tasks, thing.IntParams[i], &TaskRow::TaskId) == m_land.tasks.end())
          Fail(Format("there is no task {}", thing.IntParams[i]));
      }
    }
    m_line = 0;
    if (m_land.tasks.empty()) Fail("there is nothing to do");
    if (m_land.tasks.back().RegionId != m_region) Fail("the last region has no task");
    if (m_land.tasks.back().Chapter != int(m_land.chapters.size())) Fail("the last chapter has no task");
  }

  // Its price may be seen above them before; it can't be paid there.
  void WaitForItsClouds(FogExplorationItemData& thing) {
    if (!WalkableLand::StandsInTheWay(thing)) return;
    // What opens the area becomes one more condition of the thing. Where several things open the
    // same area, the first in the source is taken; area 0 needs none.
    const auto opener =
        std::ranges::find(m_land.things, thing.BelongCloudAreaId, &FogExplorationItemData::UnlockCloudId);
    if (thing.BelongCloudAreaId > 0 && opener != m_land.things.end())
      thing.PreUnlockItemIds.push_back(opener->ItemId);
  }

  // --- the proof ---
  struct Opened : LandRecords {
    std::set<int> things, areas{0};
    std::set<int> shown;      // that began hidden
    std::map<int, int> left;  // of each task
    bool IsItemUnlock(int itemId) const override { return things.contains(itemId); }
    bool IsCloudAreaUnlocked(int areaId) const override { return areas.contains(areaId); }
    bool IsTaskDone(int taskId) const override { return left.at(taskId) == 0; }
    bool IsShown(int itemId) const override { return shown.contains(itemId); }
  };

  void Open(int id, Opened& opened) {
    FogExplorationItemData& thing = Thing(id);
    // The insert ends the recursion when two things name each other, and keeps a thing from being
    // counted twice for its task. What opens along with another is tested neither for its own
    // conditions nor for a place to stand.
    if (!opened.things.insert(id).second) return;
    if (thing.TaskId != 0) --opened.left[thing.TaskId];
    if (thing.UnlockCloudId != 0) opened.areas.insert(thing.UnlockCloudId);
    Watch(thing.GenerateTimeLinePrefabName, opened);
    for (const int with : thing.UnlockItemIds) Open(with, opened);
  }

  void Watch(const std::string& film, Opened& opened) {
    const auto shows = m_shows.find(film);
    if (shows != m_shows.end()) opened.shown.insert(shows->second.begin(), shows->second.end());
  }
  // A chapter begins once all tasks of those before it are done.
  void WatchBeginnings(Opened& opened) {
    // The first chapter has no tasks ahead of it, so its film counts from the first pass on. Films
    // are watched again in later passes, which adds nothing new to a set.
    for (const auto& chapter : m_land.chapters) {
      const auto isAhead = [&](const TaskRow& task) {
        return task.Chapter < chapter.ChapterID && !opened.IsTaskDone(task.TaskId);
      };
      if (std::ranges::none_of(m_land.tasks, isAhead)) Watch(chapter.StartTimeLineName, opened);
    }
  }

  void Play() {
    const WalkableLand walkable(m_land.plan, m_land.things);
    Opened opened;
    for (const TaskRow& task : m_land.tasks) opened.left[task.TaskId] = task.CollectCount;
    // Opens what it can, pass after pass, until a pass opens nothing. The ground she reaches is
    // worked out once a pass, so a way that has come free counts from the next pass on, while
    // opened areas and finished tasks count at once for the things after it. The loop can end only
    // if MayUnlock turns down what is already open.
    for (bool hasOpened = true; std::exchange(hasOpened, false);) {
      WatchBeginnings(opened);
      const engine::WayGround reached = Reached(walkable.Now(opened), m_land.start);
      for (FogExplorationItemData& thing : m_land.things) {
        const bool isSeen = opened.IsCloudAreaUnlocked(thing.BelongCloudAreaId);
        // PlaceBeside comes last because it writes RolePos: a thing gets its place from the ground
        // she reaches when it can first be opened, not from ground that opens later.
        if (!isSeen || !MayUnlock(thing, opened) || !PlaceBeside(thing, reached)) continue;
        Open(thing.ItemId, opened);
        hasOpened = true;
      }
    }
    for (const FogExplorationItemData& thing : m_land.things) {
      if (opened.IsItemUnlock(thing.ItemId)) continue;
      m_line = m_thingLines[thing.ItemId];
      if (!opened.IsCloudAreaUnlocked(thing.BelongCloudAreaId))
        Fail(Format("the clouds over {} never open", thing.ItemId));
      if (thing.IsBornHide && !opened.IsShown(thing.ItemId))
        Fail(Format("{} begins hidden, and no film that is played shows it", thing.ItemId));
      // The clouds are open by now, so if MayUnlock agrees too, only PlaceBeside can have refused.
      if (MayUnlock(thing, opened)) Fail(Format("she can't stand beside {}", thing.ItemId));
      Fail(Format("{} can never be opened", thing.ItemId));
    }
    const std::set<int> areas(m_land.plan.Areas.begin(), m_land.plan.Areas.end());
    for (const int area : areas) {
      if (!opened.areas.contains(area)) Fail(Format("the clouds over area {} never open", area));
    }
  }

  // The cells to which she comes.
  static engine::WayGround Reached(const engine::WayGround& ground, Vec2 start) {
    engine::WayGround reached = ground;
    std::ranges::fill(reached.open, 0);
    const auto hasRoom = [&](int x, int y) {
      // The four cells around hers have to be open as well, so a gap one or two cells wide stops
      // her, and three let her through in the middle. At the edge this asks for cells outside the
      // grid, which IsOpen has to cope with.
      return ground.IsOpen(x, y) && ground.IsOpen(x - 1, y) && ground.IsOpen(x + 1, y) &&
             ground.IsOpen(x, y - 1) && ground.IsOpen(x, y + 1);
    };
    std::queue<std::pair<int, int>> next;
    const auto visit = [&](int x, int y) {
      // A cell is marked when it is queued, not when it is taken out, so it enters the queue only
      // once.
      if (reached.IsOpen(x, y) || !hasRoom(x, y)) return;
      reached.Open(x, y);
      next.emplace(x, y);
    };
    const Vec2 cell = (start - ground.origin) / ground.cell;
    for (visit(int(cell.x), int(cell.y)); !next.empty();) {
      const auto [x, y] = next.front();
      next.pop();
      visit(x - 1, y), visit(x + 1, y), visit(x, y - 1), visit(x, y + 1);
    }
    return reached;
  }

  // Rather to its left or right than behind it.
  bool PlaceBeside(FogExplorationItemData& thing, const engine::WayGround& reached) {
    const Vec2 foot = thing.Position.XY();
    const Vec2 middle = (foot - reached.origin) / reached.cell;
    const int reach = int(kFarthest / reached.cell) + 1;
    // Limits the score as well as the distance: a cell straight behind at 1.7 units scores 0.6 +
    // 1.17 = 1.77 and is refused. If best is still 1.7 at the end, no cell was found.
    float best = kFarthest;
    for (int y = int(middle.y) - reach; y <= int(middle.y) + reach; ++y) {
      for (int x = int(middle.x) - reach; x <= int(middle.x) + reach; ++x) {
        const Vec2 away = reached.Middle(x, y) - foot;
        // Lower is better, and 0 means 1.1 units away with her feet 0.25 below those of the thing.
        // At 1.1 units, straight in front scores 0.6 * 0.85 = 0.51 and straight behind 0.6 * 1.35
        // = 0.81, while (1.07, -0.25) at its side comes close to 0.
        const float off = std::abs(away.Length() - kBeside) + 0.6f * std::abs(away.y + kNearer);
        if (!reached.IsOpen(x, y) || away.Length() > kFarthest || off >= best) continue;
        best = off;
        // An offset from the thing's feet, not a place on the land.
        thing.RolePos = away;
      }
    }
    return best < kFarthest;
  }

  LandSource m_land;
  const FilmShows m_shows;
  int m_region = 0;
  std::string m_block;
  std::vector<std::vector<Word>> m_rows;
  std::vector<int> m_rowLines;
  std::vector<std::vector<int>> m_clouds;
  std::map<char, std::vector<LandScenery>> m_scenery;
  // For failures found after reading, when m_line has moved on.
  std::map<int, int> m_thingLines;
};

}  // namespace

TextIds ReadTextIds(std::string_view json) {
  std::map<int, std::string> texts;
  engine::FromJson(engine::Json::Parse(json), texts);
  TextIds ids;
  // The map is walked upwards, so a text that stands under several ids keeps the highest: the same
  // words under 12 and 40 give 40.
  for (const auto& [id, text] : texts) ids[text] = id;
  return ids;
}

LandSource ParseLand(int mapId, std::string_view source, const std::string& file, FilmShows shows,
                     TextIds texts) {
  return LandParser(mapId, source, file, std::move(shows), std::move(texts)).Take();
}

}  // namespace exploration
