/*
 * Turns the command line into a StartOptions, or ends the program with a hint. Read handles
 * switches itself and passes an option with its value to TakeValue, which finds the field through
 * tables of member pointers and treats the few special forms by hand. What can't be understood
 * goes to Fail, which doesn't return, so the code after a check may count on it. Rules that tie
 * options together come after the loop, so the order on the command line doesn't matter to them.
 */
#include "trial/StartOptions.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>
#include <string_view>

namespace app {
namespace {

// Printed as it stands, so line breaks and indents here are those on the screen. It isn't made
// from the tables below: an option added there has to be described here by hand.
constexpr const char* kHelp = R"(Usage: play [option...]

  --level N          straight into level N
  --trial NAME       straight into a level of content/levels/trials; "obstacles 2" shows them all, page by page
  --knock 100001     a level of the knock ball event alone
  --minigame 1021    a small game that is offered between levels: pins from 1001 on, journeys from 2001 on
  --seed N           with the same pieces each time
  --moves N          the machine makes the first N moves there, or in the level that --tap leads into
  --course FILE      keeps how the level goes, move by move; as content/levels/seed_000005.json it lets level 5 go the
                     same way again, as long as the player makes the same moves
  --area 2:5         home in the second area, with its first five tasks built
  --event Pinata     home while this timed event is open; Pinata:ending, :waiting, :settle and :closed are its other
                     states, and 'Pinata:open {"streakCount":2}' also sets what it keeps; ? lists the events. The
                     player of such a run is not kept. With a level, that is played while the event is open
  --story landing    this film of the land under clouds alone; "opening" is all with which it begins
  --land 26          the land under clouds as a whole, with its first 26 areas open; as large as on a phone with
                     --size 1920x2880
  --campaign NAME    the advert that brought the player, summer_IAP_2 for example
  --store ANSWERS    what the trial shop answers, payment after payment: "paid, declined, cancelled, deferred 20,
                     silent, refunded, slow 5, twice, offline"; the last one goes on. Without it, a sheet asks
  --adverts ANSWERS  what becomes of the house films, one after another: "watched, skipped, none, slow 4, silent,
                     late 7, fails, reward after closing, shown twice"; the last one goes on. Without it, the player
                     decides. With it pages come between levels, too, from level 20 on
  --link ADDRESS     the link that has opened the game, "orvixshortcut://?set_from=retain" for example
  --notifications allowed
                     the phone has notifications, and prints which are planned as the window loses the focus; or
                     "forbidden", until the game leads to its settings; ? prints the plan and ends
  --set Gems=900     sets a value of the player's by its key; as often as wanted. A new player begins in the
                     first level; --set MaxLevel=2 leads home
  --window NAME      opens a window by its class, UICtrlCommonConfirmTip for example; ? lists them all
  --tap BUTTON       taps a button by its name, once it is there, a second after the last one; as often as wanted;
                     "Cell8>Cell10" drags from one thing to another
  --random SECONDS   then taps whatever there is for so many seconds of the game, the same with the same --seed,
                     prints which frames took the main thread longest and where that was, and ends; with --headless an
                     hour takes a minute or two
  --eager            with --random: wins level after level instead and wants nothing else, and prints how many taps lie
                     between a won level and the next move, and on which pages
  --hand FOLDER      plays by what tools/hand writes there
  --picture FILE     writes a picture (PNG) and ends
  --after SECONDS    so long after the start and the taps; 2 unless said otherwise
  --film N           so many pictures instead, 0.05 seconds apart: FILE.01.png and on; after --moves they begin
                     with the last one
  --memory           prints then what the process and the graphics chip hold, sheet by sheet, how often each point of
                     the window is painted, and by what, and ends
  --check            reads all of the content unseen, prints what can't be read, and ends; with 1 where there is any
  --walk N           goes N times through all places, and prints what is held at each
  --places FILE      writes there how much room each text has in the windows, for tools/texts, and ends
  --history FILE     writes what the player of --data did, as far as forecasts are made of it (CSV), and ends
  --size WxH         of the window, 1080x1920 for example
  --cut-out N        the phone's camera takes N pixels from the upper edge, 140 of a window of 1080x2400 for example
  --offscreen        draws, but shows no window
  --headless         no window, no sound, as fast as it goes
  --silent           no sound
  --server ADDRESS   with a server, http://127.0.0.1:7070 for example; ./serve is one
  --device NAME      who this phone is to it. Kept with the player's data, which it survives: the same name in another
                     --data is the same player on a new phone, another name is somebody else
  --sign-in NAME     who signs in outside the game, to have the progress on other phones; without it, everybody is
                     refused. "one, anna, cancelled, silent, slow one, one expired" tells time after time how it ends.
                     Where a phone starts the game again, this one only ends
  --games NAME       who is signed in to the phone's games service: its achievements and its saved game lie beside the
                     player's data. Without it, nobody is
  --country DE       where the phone is; in the European Union the player is asked first what networks may know of him
  --language de      of the phone; without it, the desktop's own. The game has those of content/texts, and is English in all
                     others
  --data FOLDER      keeps the player's data there; without it, a run that shows no window keeps none
  --pack FILE        another content package; of "first,second" the second has what both have
)";

// Ends with 2, which tells a wrong command line apart from the 0 of --help. The length is passed
// along with the name because a string_view need not end in a null character. Being noreturn, it
// can stand in a branch without a return after it.
[[noreturn]] void Fail(std::string_view option, const char* reason) {
  std::fprintf(stderr, "%.*s %s. --help lists the options.\n", int(option.size()), option.data(), reason);
  std::exit(2);
}

double Number(std::string_view option, const char* text) {
  char* end = nullptr;
  const double value = std::strtod(text, &end);
  // Refuses a text without a number, one with something behind it, such as 12x, and anything below
  // zero. So "7" and "0.5" pass, while "", "7s" and "-1" end the program.
  if (end == text || *end || value < 0) Fail(option, "takes a number");
  return value;
}

using Options = StartOptions;
// The tables map the name of an option to the field that it sets, so a plain new option needs just
// a field and an entry here. These have no value behind them. The maps are built as the program
// starts, before main, so Read must not be called from the initializer of a static object in
// another file.
const std::map<std::string_view, bool Options::*> kSwitches = {
    {"--offscreen", &Options::offscreen}, {"--headless", &Options::headless}, {"--silent", &Options::silent},
    {"--check", &Options::check},         {"--memory", &Options::memory},     {"--eager", &Options::eager},
};
const std::map<std::string_view, int Options::*> kCounts = {
    {"--level", &Options::level}, {"--knock", &Options::knock}, {"--minigame", &Options::minigame},
    {"--seed", &Options::seed},   {"--moves", &Options::moves}, {"--walk", &Options::walk},
    {"--film", &Options::film},   {"--land", &Options::land},   {"--cut-out", &Options::cutOut},
};
// Here fractions count, so --after 0.5 waits half a second.
const std::map<std::string_view, float Options::*> kSeconds = {
    {"--random", &Options::random},
    {"--after", &Options::after},
};
// Taken over word for word, with no check of what they say; only --server is looked at again, at
// the end of Read.
const std::map<std::string_view, std::string Options::*> kTexts = {
    {"--trial", &Options::trial},
    {"--course", &Options::course},
    {"--history", &Options::history},
    {"--store", &Options::store},
    {"--places", &Options::places},
    {"--adverts", &Options::adverts},
    {"--link", &Options::link},
    {"--campaign", &Options::campaign},
    {"--notifications", &Options::notifications},
    {"--event", &Options::event},
    {"--story", &Options::story},
    {"--window", &Options::window},
    {"--hand", &Options::hand},
    {"--picture", &Options::picture},
    {"--server", &Options::server},
    {"--country", &Options::country},
    {"--language", &Options::language},
    {"--device", &Options::device},
    {"--sign-in", &Options::signIn},
    {"--games", &Options::games},
    {"--data", &Options::data},
    {"--pack", &Options::pack},
};

// Each option should stand in one table only, since the first that has it wins. For the options in
// the tables a repeated one overwrites the value before; --tap and --set gather theirs instead.
void TakeValue(StartOptions& options, std::string_view option, const char* value) {
  if (const auto count = kCounts.find(option); count != kCounts.end()) {
    options.*count->second = int(Number(option, value));
  } else if (const auto seconds = kSeconds.find(option); seconds != kSeconds.end()) {
    options.*seconds->second = float(Number(option, value));
  } else if (const auto text = kTexts.find(option); text != kTexts.end()) {
    options.*text->second = value;
  } else if (option == "--tap") {
    // Kept in the order given, which is the order of the taps.
    options.taps.push_back(value);
  } else if (option == "--set") {
    // Only the presence of the sign is checked: "Gems" is refused here, while "Gems=" passes and
    // is left to whoever reads the pair.
    if (!std::strchr(value, '=')) Fail(option, "takes a key and a value, Gems=900 for example");
    options.set.push_back(value);
  } else if (option == "--area") {
    // sscanf returns how many numbers it could store: 2:5 gives two, a lone 2 gives one and is
    // refused.
    if (std::sscanf(value, "%d:%d", &options.area, &options.builds) != 2)
      Fail(option, "takes an area and how much of it is built, 2:5 for example");
  } else if (option == "--size") {
    // The sizes are compared only after both have been read. 1080x1920 passes; 0x1920 is read as 0
    // and 1920 and refused for its width.
    if (std::sscanf(value, "%dx%d", &options.width, &options.height) != 2 || options.width < 1 ||
        options.height < 1)
      Fail(option, "takes a size such as 1080x1920");
  } else {
    // Comes last, so an unknown option gets here when a word follows it; as the last word of the
    // line it is already refused in Read.
    Fail(option, "is not known");
  }
}

}  // namespace

// Goes through the words once, from left to right, and ends the program at the first that is
// wrong, so a caller that gets the options back need not check for errors in their form.
StartOptions StartOptions::Read(int argc, char** argv) {
  StartOptions options;
  // Set before the loop, so that --pack can replace it. The link leads to the program's own file,
  // so the package is found beside it whatever folder the game is started from. If the link can't
  // be read, this throws.
  options.pack =
      (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/game.pack").string();
  // Starts at 1, as the first word is the program itself.
  for (int i = 1; i < argc; ++i) {
    const std::string_view option = argv[i];
    // Ends at once with 0, without looking at the words after it. A wrong option before it is met
    // first, though, and ends with 2.
    if (option == "--help") {
      std::fputs(kHelp, stdout);
      std::exit(0);
    }
    // Looked up before the check for a value, since a switch may well be the last word.
    if (const auto found = kSwitches.find(option); found != kSwitches.end()) {
      options.*found->second = true;
      continue;
    }
    // At the last word there is nothing to take as a value. The tables aren't searched for it,
    // hence a reason that covers both cases.
    if (i + 1 == argc) Fail(option, "is not known, or lacks its value");
    // Moves on by one here and once more in the loop, so the value isn't read as an option.
    // Whatever follows is the value, even with dashes: "--data --silent" names a folder and leaves
    // the sound on.
    TakeValue(options, option, argv[++i]);
  }
  // Tests the beginning only, so https addresses pass as well; an empty one means that no server
  // was asked for.
  if (!options.server.empty() && !options.server.starts_with("http"))
    Fail("--server", "takes an address, http://127.0.0.1:7070 for example");
  // A --random of 0 seconds counts as none at all, and is refused in the same way.
  if (options.eager && options.random == 0) Fail("--eager", "goes with --random SECONDS");
  // A film or the land needs its event to be open, so that one is filled in; an event named by the
  // player stays as it is.
  if (options.event.empty() && (!options.story.empty() || options.land)) options.event = "FogExploration";
  // A picture must be drawn but needs no window, hence offscreen and not headless.
  if (!options.picture.empty()) options.offscreen = true;
  // Reading the content shows nothing, so it goes without window and sound even when --headless
  // wasn't given.
  if (options.check) options.headless = true;
  return options;
}

}  // namespace app
