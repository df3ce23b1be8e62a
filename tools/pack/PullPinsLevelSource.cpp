/*
 * Turns the text of a pin level into the template that the game loads. ParsePullPinsLevel reads
 * the lines into rows and settings and throws at the first mistake; TemplateOf gives the result to
 * TemplateMaker, whose constructor does the whole work. It joins equal letters into places, makes
 * nodes of them and counts the things that can win, and then adds the goal. This order matters,
 * because the thresholds of the goal come from those counts. Nodes refer to each other by name, so
 * the names must stay in step.
 */
#include "pack/PullPinsLevelSource.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <sstream>

#include "engine/base/Format.h"

namespace minigames {

using engine::Format;
using engine::Json;
using engine::JsonError;

namespace {

constexpr std::string_view kCells = "#\\/wgskfiUx123456789ABCabc ";
constexpr float kCell = 1.4f;          // units
constexpr float kLowestEdge = -12.6f;  // where the drawing ends below

// A rectangle of equal letters, in cells from the upper left.
struct Place {
  char letter;
  int x, y, width, height;
};

// Holds for a to c as well, since small letters come after capitals in ASCII and digits before
// them. Ask it of pins only: other small letters would pass too.
bool SlidesBack(char pin) { return pin >= 'A'; }
bool IsPin(char c) { return (c >= '1' && c <= '9') || (c >= 'A' && c <= 'C') || (c >= 'a' && c <= 'c'); }

// Rows that lie above each other become one place.
std::vector<Place> PlacesOf(const std::vector<std::string>& rows) {
  std::vector<Place> places;
  // Each row is cut into runs of equal letters. Rows have to be as long as the first, which the
  // parser makes sure of; a shorter one would be read past its end.
  for (int y = 0; y < int(rows.size()); ++y) {
    for (int x = 0, end; x < int(rows[0].size()); x = end) {
      const char letter = rows[size_t(y)][size_t(x)];
      for (end = x + 1; end < int(rows[0].size()) && rows[size_t(y)][size_t(end)] == letter;) ++end;
      if (letter == ' ') continue;
      const bool isSlope = letter == '\\' || letter == '/';
      // A run joins a place only if letter, left edge and width agree and the place ends just
      // above this row. So ### over ### becomes one place of 3 by 2, while ### over ## stays two.
      const auto above = std::ranges::find_if(places, [&](const Place& place) {
        return !isSlope && place.letter == letter && place.x == x && place.width == end - x &&
               place.y + place.height == y;
      });
      if (above != places.end()) {
        ++above->height;
      } else if (isSlope) {
        for (int i = x; i < end; ++i) places.push_back({letter, i, y, 1, 1});
      } else {
        places.push_back({letter, x, y, end - x, 1});
      }
    }
  }
  return places;
}

Json List(std::initializer_list<double> numbers) {
  Json::Array list;
  for (const double number : numbers) list.push_back(number);
  return list;
}

// A kind of thing: its letter, how it is made, and how far apart its like lie at first.
struct Kind {
  char letter;
  const char *generator, *thing, *state;
  // In cells. AddThings divides the sides of a place by it to get columns and rows.
  float distance;
};
constexpr Kind kKinds[] = {
    {'w', "WaterGenerator", "PullPinsDrop", "", 0.32f},
    {'g', "CoinGenerator", "PullPinsCoin", "Gold", 0.46f},
    {'s', "CoinGenerator", "PullPinsCoin", "Silver", 0.46f},
    {'k', "CoalGenerator", "PullPinsCoal", "NotBurning", 0.64f},
    {'f', "CoalGenerator", "PullPinsCoal", "Burning", 0.64f},
    {'i', "IceGenerator", "PullPinsIce", "Freeze", 0.64f},
};

// What can be wanted, what shows how much of it there is, and which of its family arrive in vain.
struct Goal {
  // The last counts those that turn into it.
  const char *word, *letters, *thing, *trigger, *state, *collector, *changes;
  // States that count against the player when they reach the place to fill. AddThings also takes a
  // kind that starts in one of them as one that has yet to change.
  std::vector<const char*> vain;
};
// The letters cover more than the wanted state: silver counts for gold and cold coal for fire,
// since both can still turn into what is wanted.
const Goal kGoals[] = {
    {"water", "w", "Water", "BasicTrigger", "", "PullPinsJar", "", {}},
    {"gold", "gs", "Coin", "CoinTrigger", "Gold", "PullPinsChest", "CoinStateCounter", {"Silver"}},
    {"fire",
     "kf",
     "Coal",
     "CoalTrigger",
     "Burning",
     "PullPinsStove",
     "CoalStateCounter",
     {"NotBurning", "WateredDown"}},
};

// Builds the template in its constructor and keeps a reference to the level, which has to outlive
// it. The level needs at least one row, rows of equal length and a wanted word out of kGoals; the
// parser sees to that.
class TemplateMaker {
 public:
  TemplateMaker(const PullPinsLevel& level, const std::string& name) : m_level(level) {
    m_width = int(level.rows[0].size()), m_height = int(level.rows.size());
    m_goal = &*std::ranges::find(kGoals, level.wants, &Goal::word);
    m_places = PlacesOf(level.rows);
    AddGround();
    for (const Place& place : m_places) AddPlace(place);
    AddGoal();
    // The position is that of the middle, so half the height is added to the lowest edge: 10 rows
    // are 14 units high and give -12.6 + 7 = -5.6. Below the root, positions and sizes count in
    // cells, which its scale turns into units.
    m_root =
        Json::Object{{"name", name},
                     {"position", List({0, kLowestEdge + kCell * float(m_height) / 2})},
                     {"scale", List({kCell, kCell, 1})},
                     {"components", Json::Object{{"Space2D", Json::Object()},
                                                 {"SortingGroup", Json::Object{{"sortingLayer", "Bottom"}}},
                                                 {"PullPinsGame", Json::Object{{"gameStateModels", m_models},
                                                                               {"order", level.wins},
                                                                               {"wanted", m_goal->thing}}}}},
                     {"children", std::move(m_children)}};
  }
  Json Take() { return std::move(m_root); }

 private:
  // From cells counted from the upper left to cells from the middle. In a drawing 10 wide, a place
  // at x 2 with width 3 gets 2 + 1.5 - 5 = -1.5.
  double MiddleX(const Place& place) const { return place.x + place.width / 2.0 - m_width / 2.0; }
  // Here the sign turns, since rows count downwards and positions upwards: y 2 of 10 rows, one
  // high, gives 5 - 2 - 0.5 = 2.5.
  double MiddleY(const Place& place) const { return m_height / 2.0 - place.y - place.height / 2.0; }
  Json At(const Place& place) const { return List({MiddleX(place), MiddleY(place)}); }
  static Json SizeOf(const Place& place) { return List({double(place.width), double(place.height)}); }
  void Add(Json::Object node) { m_children.push_back(std::move(node)); }

  void AddGround() {
    Json::Array rows;
    for (const std::string& row : m_level.rows) rows.push_back(row);
    Add({{"use", "PullPinsScene"},
         {"name", "Scene"},
         {"at", Json::Object{
                    {"Behind", Json::Object{{"PullPinsGround",
                                             Json::Object{{"rows", rows}, {"kind", m_level.ground}}}}},
                    {"Water",
                     Json::Object{{"PullPinsWater",
                                   Json::Object{{"size", List({double(m_width), double(m_height)})}}}}}}}});
  }

  // Without a U, AddGoal makes no node "InVain", so a trigger at a hole would have nothing to
  // feed.
  bool HasPlaceToFill() const { return std::ranges::find(m_places, 'U', &Place::letter) != m_places.end(); }
  void AddPlace(const Place& place) {
    const char letter = place.letter;
    if (letter == '#' || letter == '/' || letter == '\\') return AddEarth(place);
    if (IsPin(letter)) return AddPin(place);
    if (letter == 'x') {
      if (HasPlaceToFill())  // it notices before the hole takes things away
        AddTrigger(place, "BasicTrigger", {{"type", m_goal->thing}}, "InVain");
      return Add({{"use", "PullPinsHole"},
                  {"name", "Hole"},
                  {"position", At(place)},
                  {"components", Json::Object{{"EntityDestroyer", Json::Object{{"size", SizeOf(place)}}},
                                              {"SpriteRenderer", Json::Object{{"size", SizeOf(place)}}}}}});
    }
    // A U passes through here without a node; AddGoal deals with it later.
    const auto* kind = std::ranges::find(kKinds, letter, &Kind::letter);
    if (kind != std::end(kKinds)) AddThings(place, *kind);
  }

  void AddEarth(const Place& place) {
    Json::Object body{{"size", List({double(place.width), double(place.height), 1})}, {"friction", 0.1}};
    Json::Object node{{"name", "Earth"}, {"position", At(place)}};
    if (place.letter != '#') {
      body = {{"shape", "Wedge"}, {"size", List({1, 1, 1})}, {"friction", 0.02}};
      if (place.letter == '\\') node.emplace_back("rotation", -90);  // its high side is the left one
    }
    node.emplace_back("components", Json::Object{{"Body", std::move(body)}});
    Add(std::move(node));
  }

  // It is pulled towards the nearer side, or upwards.
  void AddPin(const Place& place) {
    const bool isUpright = place.height > place.width;
    // The body is made lying, with its length along x, and turned afterwards. A lying pin of 3
    // cells in the left half is 3 by 0.32 and turned by 180; one exactly in the middle keeps 0.
    const double length = std::max(place.width, place.height);
    const double turn = isUpright ? 90 : MiddleX(place) < 0 ? 180 : 0;
    Json::Object pin{{"pinId", std::string(1, place.letter)}};
    if (SlidesBack(place.letter)) {
      pin.emplace_back("type", "OpenClosePin");
      pin.emplace_back("moveLength", length);
      pin.emplace_back("defaultOpen", place.letter >= 'a');
    }
    for (const auto& [holder, held] : m_level.locks) {
      // With "locks 1 2" it is pin 2 that gets the entry, and it names Pin1.
      if (held == place.letter) pin.emplace_back("dependencyPin", PinName(holder));
    }
    Add({{"use", SlidesBack(place.letter) ? "PullPinsSteelPin" : "PullPinsPin"},
         {"name", PinName(place.letter)},
         {"position", At(place)},
         {"rotation", turn},
         {"components", Json::Object{{"DefaultPin", std::move(pin)},
                                     {"Body", Json::Object{{"size", List({length, 0.32, 1})}}}}}});
    if (m_level.hand == place.letter)
      Add({{"use", "PullPinsHand"},
           {"name", "Hand"},
           {"position", List({MiddleX(place), MiddleY(place) - 0.9})}});
  }
  // Gives both the name of the node and the reference in dependencyPin, which have to agree.
  static std::string PinName(char letter) { return std::string("Pin") + letter; }

  void AddThings(const Place& place, const Kind& kind) {
    // As many whole columns and rows as fit, and at least one of each. Gold over 3 by 1 cells has
    // int(3 / 0.46) = 6 columns and int(1 / 0.46) = 2 rows, so 12 coins.
    const int columns = std::max(int(float(place.width) / kind.distance), 1);
    const int rows = std::max(int(float(place.height) / kind.distance), 1);
    Json::Object generator{{"entity", kind.thing},
                           {"generateCount", columns * rows},
                           {"columns", columns},
                           {"size", SizeOf(place)}};
    if (*kind.state) generator.emplace_back("initialState", kind.state);
    if (std::string_view(m_goal->letters).find(kind.letter) != std::string_view::npos)
      m_wanted += columns * rows;
    // AddGoalAnywhere takes its threshold from these, so things that start in the wanted state,
    // such as burning coals, are left out.
    if (std::ranges::find(m_goal->vain, std::string_view(kind.state)) != m_goal->vain.end())
      m_toChange += columns * rows;
    Add({{"name", "Things"},
         {"position", At(place)},
         {"components", Json::Object{{kind.generator, std::move(generator)}}}});
  }

  // Enough of it wins; so much in vain that it can't be enough any more loses.
  void AddGoal() {
    const auto place = std::ranges::find(m_places, 'U', &Place::letter);
    if (place == m_places.end()) return AddGoalAnywhere();
    // At least 1, so that rounding down can't make a level that is won with nothing. 24 coins and
    // a share of 60 give 24 * 60 / 100 = 14.
    const int enough = std::max(m_wanted * m_level.share / 100, 1);
    Add({{"use", m_goal->collector},
         {"name", "Collector"},
         {"position", At(*place)},
         {"components", Json::Object{{"PullPinsCollector", Json::Object{{"size", SizeOf(*place)}}}}}});
    AddCounter("Enough", enough, "Succeed", *place, {m_goal->state}, true);
    // One more than can be spared: of 24 with 14 needed, 10 may be lost, and the 11th leaves 13.
    // For water the list of states is empty, so what feeds this counter are the triggers at holes.
    AddCounter("InVain", m_wanted - enough + 1, "Failed", *place, m_goal->vain, false);
  }
  // There is no place to fill: so many have to change, wherever they are.
  void AddGoalAnywhere() {
    Add({{"use", "PullPinsPercent"}, {"name", "Percent"}, {"position", List({0, 0.45 - m_height / 2.0})}});
    Add({{"name", "Enough"},
         {"components", Json::Object{{m_goal->changes,
                                      Json::Object{{"thresholdCount", m_toChange * m_level.share / 100},
                                                   {"targetState", m_goal->state},
                                                   {"progressChangeReceivers", Json::Array{"Percent"}}}}}}});
    m_models.push_back(Json::Object{{"boolResultProvider", "Enough"}, {"gameState", "Succeed"}});
  }
  // Makes a counter, a trigger over the place for each state, and the outcome that follows from
  // it. The triggers and the model find the counter by its name, so the two counters need
  // different ones.
  void AddCounter(const char* name, int threshold, const char* outcome, const Place& place,
                  const std::vector<const char*>& states, bool isShown) {
    Json::Object counter{{"thresholdCount", threshold}};
    if (isShown)
      counter.emplace_back("progressChangeReceivers", Json::Array{"Collector", "Collector/Percent"});
    Add({{"name", name}, {"components", Json::Object{{"TriggerCounter", std::move(counter)}}}});
    for (const char* state : states) {
      Json::Object what;
      if (*state) what.emplace_back("compareStateType", state);
      AddTrigger(place, m_goal->trigger, std::move(what), name);
    }
    m_models.push_back(Json::Object{{"boolResultProvider", name}, {"gameState", outcome}});
  }
  void AddTrigger(const Place& place, const char* kind, Json::Object what, const char* counter) {
    what.emplace_back("size", SizeOf(place));
    what.emplace_back("consumers", Json::Array{counter});
    Add({{"name", "Trigger"},
         {"position", At(place)},
         {"components", Json::Object{{kind, std::move(what)}}}});
  }

  const PullPinsLevel& m_level;
  const Goal* m_goal;
  int m_width, m_height, m_wanted = 0, m_toChange = 0;
  std::vector<Place> m_places;
  Json::Array m_children, m_models;
  Json m_root;
};

}  // namespace

PullPinsLevel ParsePullPinsLevel(std::string_view source, std::string_view file) {
  PullPinsLevel level;
  int number = 0;
  const auto fail = [&](const std::string& reason) { throw JsonError(std::string(file), number, reason); };
  std::istringstream in{std::string(source)};
  for (std::string line; std::getline(in, line);) {
    // Blank lines and remarks count too, so that a message names the line as an editor shows it.
    ++number;
    if (line.starts_with("//") || line.empty()) continue;
    std::istringstream words(line);
    std::string word;
    // The first word decides; a line that starts with no known word is taken for a row of the
    // drawing. Words beyond those that are read are ignored, which leaves room for remarks behind
    // them.
    words >> word;
    if (word == "wants") {
      // If the line ends after the word, share keeps its 60.
      words >> level.wants >> level.share;
      if (std::ranges::find(kGoals, level.wants, &Goal::word) == std::end(kGoals))
        fail("water, gold or fire can be wanted");
    } else if (word == "wins") {
      words >> level.wins;
    } else if (word == "loses") {
      words >> level.loses;
    } else if (word == "locks") {
      char holder = 0, held = 0;
      words >> holder >> held;
      level.locks.emplace_back(holder, held);
    } else if (word == "ground") {
      words >> level.ground;
    } else if (word == "hand") {
      words >> level.hand;
    } else {
      if (!level.rows.empty() && line.size() != level.rows[0].size())
        fail("a row is shorter or longer than the first");
      if (const size_t odd = line.find_first_not_of(kCells); odd != line.npos)
        fail(Format("the letter {} means nothing", line[odd]));
      level.rows.push_back(line);
    }
  }
  if (level.rows.empty()) fail("there is no drawing");
  if (level.wants.empty()) fail("nothing is wanted");
  return level;
}

Json TemplateOf(const PullPinsLevel& level, const std::string& name) {
  return TemplateMaker(level, name).Take();
}

}  // namespace minigames
