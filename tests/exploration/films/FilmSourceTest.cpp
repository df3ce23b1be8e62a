/*
 * Checks how the written script of a land's films becomes markers, camera moves, dialogs and
 * lines, and which scripts are refused. One small land and one film that fit together serve both
 * tests. The land is parsed first, with what the films show, and the films are then parsed against
 * that land. The first test reads the result of the intact pair; the second damages one place at a
 * time and compares the reason of the error that is thrown.
 */
#include "pack/FilmSource.h"

#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "storage/TagWire.h"
#include "support/Player.h"

namespace exploration {
namespace {

using enum FogStoryMarkerType;

// Thing 11 stands in column 4 of the middle row and names the film; thing 12 in column 6 begins
// hidden and depends on that film to appear. Several refusals below break one of these two links.
const std::string kLand = R"(
land
  ~  ~  ~   ~  ~   ~   ~  ~
  ~  s  g   g  p   g   g  ~
  ~  s  s@  g  p11 p   g12  ~
  ~  s  g   g  p   g   g  ~
  ~  ~  ~   ~  ~   ~   ~  ~
clouds
  0  0  0   0  0   0   0  0
  0  0  0   0  0   0   0  0
  0  0  0   0  0   0   0  0
  0  0  0   0  0   0   0  0
  0  0  0   0  0   0   0  0
things
  11  trunk  energy 5  chop  film fall
  12  coins 2  hidden
chapter 1  gift 55001
region 1
task 101 trunk "Free the path"  path 11
)";

// Steps may share a time, as the two at 2.0 do, but may not go back. The explorer's walk and the
// parrot's flight come before the pause, which needs somebody under way to end it.
const std::string kFilms = R"(
film fall                                     // the trunk names it
  0.0  explorer walks 11  wait
  0.5  parrot flies 3.5 2.5
  0.6  pause
  1.0  parrot "Timber!"  explorer (wave) "Coins!"
  1.5  weather rain on
  1.6  weather rain off
  2.0  show 12
  2.0  camera glides explorer for 1.5
)";

const TextIds kFilmTexts{{"Free the path", 1}, {"Timber!", 2}, {"Coins!", 3}};

struct FilmSourceTest : testing::Test {
  FilmSourceTest() {
    tests::LoadTables({"FogExplorationRoleAnimTable", "FogExplorationMapWeatherEffectTable"});
  }
  // The order matters: ShowsOfFilms tells ParseLand what the films will show, and ParseFilms needs
  // the finished land for its things and places.
  static FilmSource Parse(const std::string& land, const std::string& films) {
    return ParseFilms(ParseLand(1, land, "land", ShowsOfFilms(films), kFilmTexts), films);
  }
};

TEST_F(FilmSourceTest, SaysWhatHappensWhenAndWhoSaysWhat) {
  const FilmSource source = Parse(kLand, kFilms);
  const FogFilm& film = *source.films.Find("fall");
  std::vector<FogStoryMarkerType> kinds;
  for (const FogStoryEventMarker& marker : film.Markers) kinds.push_back(marker.EventType);
  // Eight steps give seven markers: both spoken lines share one dialog, and the camera's glide is
  // kept in CameraMoves instead.
  EXPECT_EQ(kinds, (std::vector{MoveCharacterWait, MoveCharacterNoWait, PauseTimeline, ShowDialog,
                                SetWeatherEffect, SetWeatherEffect, SetItemShowHide}));
  EXPECT_LT(film.Markers[0].GetVector("TargetPos").x, 4) << "beside the trunk";
  EXPECT_EQ(film.ShownItems(), std::vector{12});
  // Weather tells how things stand after the film, so rain that goes on at 1.5 and off at 1.6
  // leaves one entry that is off.
  EXPECT_EQ(film.Weather(), (std::vector{std::pair(1, false)}));
  EXPECT_EQ(film.CameraMoves[0].TargetRole, 1);
  ASSERT_EQ(source.lines.size(), 2u);
  // A dialog names its lines by their ids, joined with a semicolon, in the order in which they are
  // spoken.
  EXPECT_EQ(source.dialogs[0].DialogContent, "1000;1001");
  EXPECT_TRUE(source.lines[0].RolePos) << "the parrot is on the right";
  EXPECT_EQ(source.lines[1].DialogContent, 3);
  EXPECT_EQ(source.lines[1].PerformAnims, "1,ui_anim_fogexploration_girl_wave");
  // The films must survive being written and read back unchanged.
  EXPECT_EQ(storage::FromTagWire<FogFilms>(storage::ToTagWire(source.films)).Films, source.films.Films);
}

TEST_F(FilmSourceTest, RefusesWhatWouldLeaveTheLandUnfinishedOrAFilmHanging) {
  const struct {
    const char *from, *to, *reason;  // in the land, or in the films
  } kMistakes[] = {
      {"  2.0  show 12\n", "", "12 begins hidden, and no film that is played shows it"},
      {"chop  film fall", "chop", "12 begins hidden, and no film that is played shows it"},
      {"film fall  ", "film rise  ", "there is no film \"fall\""},
      {"walks 11", "walks 0.5 2.5", "nobody can stand there"},
      {"walks 11  wait", "at 0.5 2.5", "the film leaves the explorer where nobody can stand"},
      {"walks 11", "walks 13", "there is no thing 13"},
      {"0.5  parrot flies 3.5 2.5\n", "", "nobody is under way: nothing would end this pause"},
      {"(wave)", "(wade)", "there is no gesture ui_anim_fogexploration_girl_wade"},
      {"rain off", "hail off", "there is no weather FogExplorationWeather_hail"},
      {"2.0  show 12", "2.0  hide 11\n  2.0  show 12", "11 is hidden and not shown again"},
      {"1.5  weather", "0.9  weather", "steps come one after another"},
      {"film fall   ", "film snow\n  0.0 end\nfilm fall ", "no chapter and no thing plays it"},
  };
  for (const auto& [from, to, reason] : kMistakes) {
    std::string land = kLand, films = kFilms;
    // A text is looked for in the land first and then in the films. This is why "film fall  "
    // carries its trailing spaces: without them it would match the trunk's line in the land.
    std::string& changed = land.find(from) != land.npos ? land : films;
    // Just the first match is replaced. A text that is in neither source makes replace throw
    // std::out_of_range, which isn't caught here, so a row that no longer fits the scripts fails
    // the test.
    changed.replace(changed.find(from), std::string_view(from).size(), to);
    try {
      Parse(land, films);
      ADD_FAILURE() << "accepted although " << reason;
    } catch (const engine::JsonError& error) {
      EXPECT_EQ(error.reason, reason);
    }
  }
}

}  // namespace
}  // namespace exploration
