/*
 * Turns the written play of a land's films into markers, camera moves and the table rows they
 * refer to. FilmParser goes line by line: "film" closes one film and opens the next, and every
 * other line is a step that starts with its time and adds to the last film. Steps are checked
 * against the land as they are read, and mistakes end in Fail, which the code after it counts on
 * not to return. ShowsParser is a lighter pass that needs no land and picks out which things each
 * film shows.
 */
#include "pack/FilmSource.h"

#include <algorithm>
#include <set>

#include "app/device/VibrateScene.h"
#include "engine/base/Format.h"
#include "pack/SourceLines.h"

namespace exploration {

using engine::Format;
using engine::Vec2;
using engine::Vec3;
using enum FogStoryMarkerType;
using Param = FogStoryMarkerParam;

namespace {

// An ID is the map times 1000 plus the row's place in its list, so the third line spoken on map 3
// is 3002. From the 1001st row on, the numbers would run into those of the next map.
constexpr int kRowsOfLand = 1000;         // in each table
constexpr int kNamesText = 919230;        // of the explorer; the parrot's follows
constexpr char kParrotsVoice[] = "5501";  // in AudiosTable
// Degrees around the upright axis. 450 is a full turn more than 90 and faces the same way.
constexpr float kLooksLeft = 270, kLooksRight = 450;
// Goes along with a TargetRole, where TargetPos is the distance from that role and not a place on
// the map.
constexpr Vec2 kBesideSomebody{-1.1f, 0.15f};

struct Shock {
  const char* word;
  app::VibrateScene scene;
};
// The words a play may use after "vibrate", compared letter by letter. A new scene can't be used
// in a film until it has a row here.
constexpr Shock kShocks[] = {
    {"ChestUnlock", app::VibrateScene::FogExplorationChestUnlock},
    {"StoneGateRise", app::VibrateScene::FogExplorationStoneGateRise},
    {"DynamiteExplode", app::VibrateScene::FogExplorationDynamiteExplode},
    {"WoodBridgeRepair", app::VibrateScene::FogExplorationWoodBridgeRepair},
    {"StatueDescend", app::VibrateScene::FogExplorationStatueDescend},
    {"CannonRepair", app::VibrateScene::FogExplorationCannonRepair},
    {"StoneGateBlast", app::VibrateScene::FogExplorationStoneGateBlast},
    {"PearlGateOpen", app::VibrateScene::FogExplorationPearlGateOpen},
    {"ShipRise", app::VibrateScene::FogExplorationShipRise},
};

// Lines it doesn't care about are skipped without a complaint; FilmParser is the one that checks
// them.
class ShowsParser : SourceLines {
 public:
  ShowsParser(std::string_view source, const std::string& file) : SourceLines(file) {
    std::vector<int>* shown = nullptr;
    while (NextLine(source)) {
      if (TakeIf("film")) {
        // Also makes an entry for a film that shows nothing. The pointer is taken anew with each
        // film, so no later insertion can leave it stale.
        shown = &shows[Next("its name").text];
      } else if (shown && IsNumberNext() && m_words.size() > 2 && m_words[1].text == "show") {
        // In "3.5 show 12" the words 0 and 1 are the time and the deed, so reading goes on at the
        // thing, 12.
        m_at = 2;
        shown->push_back(Number("a thing"));
      }
    }
  }
  FilmShows shows;
};

// Some rules reach over several lines: what is hidden must be shown again, a pause needs somebody
// under way, glides may not overlap. The members at the end carry that from step to step, and
// Begin resets them for each film.
class FilmParser : SourceLines {
 public:
  FilmParser(const LandSource& land, std::string_view source, const std::string& file)
      : SourceLines(file), m_land(land), m_ground(WalkableLand(land.plan, land.things).Always()) {
    while (NextLine(source)) {
      if (TakeIf("film")) {
        EndFilm();
        Begin(Next("its name").text);
      } else {
        ReadStep();
      }
      // Every reader has to use up its line. A word left over is a slip in the play, and it is
      // reported instead of ignored.
      if (!IsAtEnd()) Fail(Format("\"{}\" is not known here", m_words[m_at].text));
    }
    // No further "film" line follows the last one, so it is closed here.
    EndFilm();
  }
  FilmSource films;

 private:
  // --- a film ---
  void Begin(const std::string& name) {
    if (films.films.Find(name)) Fail(Format("there are two films \"{}\"", name));
    const auto names = [&](const auto& each) { return each.StartTimeLineName == name; };
    const auto plays = [&](const auto& each) { return each.GenerateTimeLinePrefabName == name; };
    // A film is started by a chapter or by a thing, under its name; one that neither of them knows
    // would never be seen.
    if (std::ranges::none_of(m_land.chapters, names) && std::ranges::none_of(m_land.things, plays))
      Fail("no chapter and no thing plays it");
    films.films.Films.push_back({.Name = name});
    m_hidden.clear();
    m_isUnderWay = m_isInWater = false;
    m_time = m_glidesUntil = 0;
  }
  void EndFilm() {
    // The set is sorted, so the lowest number is the one that is named.
    if (!m_hidden.empty()) Fail(Format("{} is hidden and not shown again", *m_hidden.begin()));
    if (m_isInWater) Fail("the film leaves the explorer where nobody can stand");
  }
  FogFilm& Film() {
    if (films.films.Films.empty()) Fail("a step belongs to a film");
    return films.films.Films.back();
  }
  // The marker gets the time of the step being read, so m_time has to be set before.
  void Add(FogStoryMarkerType type, std::vector<Param> params = {}) {
    Film().Markers.push_back({{std::move(params)}, m_time, type});
  }

  // --- a step ---
  void ReadStep() {
    const float time = Real("when it begins, in seconds,");
    // The same time twice is fine, for things that happen together. Since each film starts at 0, a
    // negative time fails as well.
    if (time < m_time) Fail("steps come one after another");
    m_time = time;
    const std::string what = Next("what happens").text;
    // 0 stands for nobody, so any other word goes on to the steps below.
    if (const int role = RoleOf(what)) return ReadDeed(role);
    if (what == "camera") return ReadCamera();
    if (what == "show" || what == "hide") return ReadShow(what == "show");
    if (what == "weather") return ReadWeather();
    if (what == "letter") return ReadLetter();
    if (what == "screen") return ReadScreen();
    if (what == "end") return Add(DelayPlaceholder);
    if (what == "pause") {
      // A pause uses up the flag: after one "walks" without "wait" the first pause is fine, and a
      // second needs another walk or flight before it.
      if (!std::exchange(m_isUnderWay, false)) Fail("nobody is under way: nothing would end this pause");
      return Add(PauseTimeline);
    }
    if (what == "picture") {
      const int picture = Number("a picture's number");
      films.templates.push_back(Format("FogExplorationMapPointAnimation{}", picture));
      return Add(ShowMapPointAnimation, {{.Key = "AnimId", .IntVal = picture}});
    }
    if (what == "spawn") {
      // The words are taken in the order they are written, the template before its place.
      const std::string name = films.templates.emplace_back(Next("a template").text);
      std::vector<Param> params = Place(false);
      params.push_back({.Key = "AssetName", .StringVal = name});
      return Add(SpawnAsset, std::move(params));
    }
    if (what == "path") {
      const int task = Number("a task");
      if (std::ranges::find(m_land.tasks, task, &TaskRow::TaskId) == m_land.tasks.end())
        Fail(Format("there is no task {}", task));
      return Add(ShowTaskPath, {{.Key = "TaskId", .IntVal = task}});
    }
    if (what == "sound") {
      const std::string name = Next("a sound").text;
      const int id =
          Look(config::GameTable::FogExplorationAudioTable, &FogExplorationAudioTableData::AudioName,
               "Audio_UI_Fogexploration_" + name, "sound");
      return Add(PlayAudio, {{.Key = "AudioID", .IntVal = id}});
    }
    if (what == "vibrate") {
      const std::string name = Next("how it feels").text;
      const auto shock =
          std::ranges::find(kShocks, name, [](const Shock& each) { return std::string(each.word); });
      if (shock == std::end(kShocks)) Fail(Format("nothing feels like \"{}\"", name));
      return Add(DeviceVibrate, {{.Key = "VibrateScene", .IntVal = int(shock->scene)}});
    }
    Fail(Format("\"{}\" is not known", what));
  }

  // Finds a row by the full name in the given column. The plays write only the short end of a
  // name, and the callers put the table's prefix in front.
  template <class Table, class Row>
  int Look(const Table& table, std::string Row::*name, const std::string& value, const char* what) const {
    const auto row = std::ranges::find(table.Rows(), value, name);
    if (row == table.Rows().end()) Fail(Format("there is no {} {}", what, value));
    return row->ID;
  }

  // --- who is there ---
  int RoleOf(const std::string& word) const {
    // On map 3 the explorer is 3 and the parrot 103.
    return word == "explorer" ? m_land.mapId : word == "parrot" ? ParrotOf(m_land) : 0;
  }
  bool IsParrot(int role) const { return role != m_land.mapId; }

  void ReadDeed(int role) {
    const Param who{.Key = "CharacterID", .IntVal = role};
    if (IsQuotedNext() || (!IsAtEnd() && m_words[m_at].text.starts_with('('))) return ReadTalk(role);
    const std::string deed = Next("what is done").text;
    if (deed == "walks" || deed == "flies") {
      // Each has a word of its own, so a mix-up of the two roles is noticed.
      if ((deed == "flies") != IsParrot(role)) Fail("the explorer walks, the parrot flies");
      std::vector<Param> params = Place(!IsParrot(role));
      params.push_back(who);
      const bool isWaitedFor = TakeIf("wait");
      if (!IsParrot(role)) m_isInWater = false;
      // Adds to the flag and never clears it: somebody who set out earlier is still under way when
      // another is waited for.
      m_isUnderWay |= !isWaitedFor;
      Add(isWaitedFor ? MoveCharacterWait : MoveCharacterNoWait, std::move(params));
    } else if (deed == "at") {  // also in the water, from where she walks on
      std::vector<Param> params = Place(false);
      if (!IsParrot(role)) m_isInWater = !IsWalkable(params[0].VecVal.XY());
      params.push_back(who);
      const std::string side = TakeIf("facing") ? Next("left or right").text : "right";
      if (side != "left" && side != "right") Fail("one faces left or right");
      params.push_back({.Key = "Rotation", .VecVal = {0, side == "left" ? kLooksLeft : kLooksRight, 0}});
      Add(TeleportCharacter, std::move(params));
    } else if (deed == "aside") {
      // Taken before the row is added, so the number matches the row's place in the list.
      const int id = m_land.mapId * kRowsOfLand + int(films.bubbles.size());
      films.bubbles.push_back({.id = id, .ContentID = Text(), .RoleID = role});
      Add(ShowBubble, {{.Key = "ConfigID", .IntVal = id}});
    } else {
      Add(PlayCharacterAnimation, {who, {.Key = "AnimationClipName", .StringVal = Gesture(role, deed)}});
    }
  }

  // "nod" for the parrot becomes ui_anim_fogexploration_parrot_nod. ReadDeed sends every deed it
  // doesn't know here, so a misspelt one is reported as a missing gesture.
  std::string Gesture(int role, const std::string& word) const {
    const std::string clip = Format("ui_anim_fogexploration_{}_{}", IsParrot(role) ? "parrot" : "girl", word);
    if (!config::GameTable::FogExplorationRoleAnimTableAsset.Lookup(clip))
      Fail(Format("there is no gesture {}", clip));
    return clip;
  }

  // All that is said in a line of the play is one conversation.
  void ReadTalk(int role) {
    // The IDs of the lines, in the order they are spoken. On map 3, the first talk with two lines
    // gives "3000;3001" and a single ShowDialog marker.
    std::string content;
    while (true) {
      std::string gesture;
      if (!IsAtEnd() && m_words[m_at].text.starts_with('(')) {
        const std::string word = Next("a gesture").text;
        if (!word.ends_with(')')) Fail("a gesture is one word in brackets");
        // The brackets are cut off, and the role goes before the clip, as in "103,ui_anim_...".
        gesture = Format("{},{}", role, Gesture(role, word.substr(1, word.size() - 2)));
      }
      const int id = m_land.mapId * kRowsOfLand + int(films.lines.size());
      films.lines.push_back(
          {.ID = id,
           .DialogContent = Text(),
           .RoleImageName = IsParrot(role) ? "fog_portrait_parrot" : "fog_portrait_explorer",
           .RoleName = kNamesText + IsParrot(role),
           .RolePos = IsParrot(role),
           .PerformSounds = IsParrot(role) ? kParrotsVoice : "",
           .PerformAnims = gesture});
      content += Format("{}{}", content.empty() ? "" : ";", id);
      if (IsAtEnd()) break;
      // A second quote right away is said by the same speaker. Anything else must be a name, so a
      // gesture in the middle of the talk needs its speaker named again before it.
      if (!IsQuotedNext()) role = RoleOf(Next("who speaks").text);
      if (!role) Fail("the explorer or the parrot speaks");
    }
    const int id = m_land.mapId * kRowsOfLand + int(films.dialogs.size());
    films.dialogs.push_back({id, content});
    Add(ShowDialog, {{.Key = "DialogId", .IntVal = id}});
  }

  int Text() {
    const Word& word = Next("what is said");
    if (!word.isQuoted) Fail("what is said stands in quotes");
    return IdOf(word.text, m_land.texts);
  }

  // --- places ---
  std::vector<Param> Place(bool isToStandOn) {
    if (TakeIf("start")) return At(m_land.start);
    if (!IsNumberNext()) {
      const std::string& name = Next("a place").text;
      const int role = RoleOf(name);
      if (!role) Fail(Format("there is no place \"{}\"", name));
      return {{.Key = "TargetRole", .IntVal = role}, {.Key = "TargetPos", .VecVal = kBesideSomebody}};
    }
    const float x = Real("a place");
    // One number is a thing, two are a place: "12" is thing 12, "12 3.5" is a point on the map.
    // That is why the first is read as a real number before it is known which it is.
    if (IsNumberNext()) {
      const Vec2 place{x, Real("its height")};
      if (isToStandOn && !IsWalkable(place)) Fail("nobody can stand there");
      return At(place);
    }
    const FogExplorationItemData& thing = Thing(int(x));
    // Whoever walks to a thing stops at the spot set beside it, while everything else aims at the
    // thing itself.
    return At((isToStandOn ? thing.Position + thing.RolePos : thing.Position).XY());
  }
  static std::vector<Param> At(Vec2 place) { return {{.Key = "TargetPos", .VecVal = place}}; }

  bool IsWalkable(Vec2 place) const {
    // From the map's units to cells: with an origin of -10 and cells of 0.5, x = -8.7 is 2.6 cells
    // in and belongs to cell 2.
    const Vec2 cell = (place - m_ground.origin) / m_ground.cell;
    return m_ground.IsOpen(int(cell.x), int(cell.y));
  }
  const FogExplorationItemData& Thing(int id) const {
    const auto thing = std::ranges::find(m_land.things, id, &FogExplorationItemData::ItemId);
    if (thing == m_land.things.end()) Fail(Format("there is no thing {}", id));
    return *thing;
  }

  // --- the rest ---
  void ReadCamera() {
    if (TakeIf("jumps")) return Add(CameraSetPosition, Place(false));
    if (!TakeIf("glides")) return Add(CameraMove, Place(false));
    const std::vector<Param> place = Place(false);
    // Made only to read the values back by their keys; it isn't added to the film.
    const FogStoryEventMarker read{{place}};
    // A glide at 2 for 3 seconds lasts until 5: another at 4.9 fails, one at 5 is fine.
    if (m_time < m_glidesUntil) Fail("it still glides to another place");
    const float duration = For();
    m_glidesUntil = m_time + duration;
    // A glide to somebody carries the role and no offset, so the camera aims at the role and not
    // beside it.
    Film().CameraMoves.push_back({m_time, duration,
                                  read.GetInt("TargetRole") ? Vec3() : read.GetVector("TargetPos"),
                                  read.GetInt("TargetRole")});
  }
  float For() {
    if (!TakeIf("for")) Fail("for how many seconds?");
    const float seconds = Real("how many seconds");
    if (seconds <= 0) Fail("it takes some time");
    return seconds;
  }

  void ReadShow(bool isShown) {
    const int id = Number("a thing");
    // Called for its check alone: it fails if the land has no such thing.
    Thing(id);
    if (isShown) {
      m_hidden.erase(id);
    } else {
      m_hidden.insert(id);
    }
    Add(SetItemShowHide, {{.Key = "ItemID", .IntVal = id}, {.Key = "Show", .IntVal = isShown}});
  }

  void ReadWeather() {
    const int kind = Look(config::GameTable::FogExplorationMapWeatherEffectTableAsset,
                          &FogExplorationMapWeatherEffectTableData::PrefabName,
                          "FogExplorationWeather_" + Next("which weather").text, "weather");
    const std::string& is = Next("on or off").text;
    if (is != "on" && is != "off") Fail("weather goes on or off");
    Add(SetWeatherEffect, {{.Key = "WeatherType", .IntVal = kind}, {.Key = "Show", .IntVal = is == "on"}});
  }

  void ReadLetter() {
    // Quotes in a row are the lines of one letter and become one text: "Dear" "Fox" is stored as
    // "Dear\nFox".
    std::string text;
    while (IsQuotedNext()) text += (text.empty() ? "" : "\n") + Next("a line").text;
    if (text.empty()) Fail("a letter says something");
    const int id = m_land.mapId * kRowsOfLand + int(films.letters.size());
    films.letters.push_back(
        {.id = id, .ContentID = IdOf(text, m_land.texts), .LetterBgName = "fog_letter_paper"});
    Add(ShowLetter, {{.Key = "ConfigID", .IntVal = id}});
  }

  void ReadScreen() {
    const std::string& color = Next("a colour").text;
    if (color.size() != 7 || color[0] != '#') Fail("a colour is written as #0B1A2A");
    // The members of a braced list are worked out in order, so the first alpha is read before "to"
    // is looked for.
    ScreenEffectClip clip{.Start = m_time,
                          .Color = int(std::strtol(color.c_str() + 1, nullptr, 16)),
                          .StartAlpha = Real("how much of it")};
    if (!TakeIf("to")) Fail("how much of it in the end? 1 to 0");
    clip.EndAlpha = Real("how much of it in the end");
    clip.Duration = For();
    Film().ScreenEffects.push_back(clip);
  }

  // Only referred to, so the land has to outlive the parser.
  const LandSource& m_land;
  const engine::WayGround m_ground;
  std::set<int> m_hidden;
  bool m_isUnderWay = false;  // somebody who isn't waited for
  bool m_isInWater = false;   // the explorer
  float m_time = 0, m_glidesUntil = 0;
};

}  // namespace

// The explorer's role is the map's number itself; the 100 keeps the parrot's apart from it.
int ParrotOf(const LandSource& land) { return 100 + land.mapId; }

FilmShows ShowsOfFilms(std::string_view source, const std::string& file) {
  return ShowsParser(source, file).shows;
}
FilmSource ParseFilms(const LandSource& land, std::string_view source, const std::string& file) {
  // The parser lasts only for this statement, so its result is moved out and not copied.
  return std::move(FilmParser(land, source, file).films);
}

}  // namespace exploration
