/*
 * Turns one hand-drawn level into a variation of it, by chance that can be repeated. Vary copies
 * the drawing, strips what belongs to the original alone, mirrors or turns it over, lets Reshape
 * alter size, outline and obstacles, then changes layers and colours and measures the result
 * again, giving it up when a symmetry was lost. One LevelRandom runs through all these steps, so a
 * draw added, removed or moved changes each later decision for the same seed. Varier's constructor
 * gathers outlines and partners from the drawn levels beforehand, and Lessons separately tells how
 * early a result may be placed.
 */
#include "support/vary/Varier.h"

#include <algorithm>
#include <set>

#include "engine/base/Format.h"
#include "support/vary/Joining.h"

namespace tests {
namespace {

using core::LevelRandom;
using engine::Format;

// Resize adds no row at 10 rows and no column at 9, and takes neither away at 6.
constexpr int kMostRows = 10, kMostCols = 9, kLeastSide = 6;

// Searches for a substring, not a word: the lists have spaces between their entries so that
// one-character blocks match only themselves. An empty word is found in any list.
bool IsAnyOf(const std::string& word, std::string_view words) { return words.find(word) != words.npos; }

// Draws once whatever the percentage, so a call that a condition skips shifts all later luck.
bool Happens(LevelRandom& luck, int percent) { return luck.Next(100) < percent; }

// The name is only a prefix, and words[0] is the rule's own first word. There is no early end, so
// callers gather their answer in a captured flag.
template <class Visit>
void EachRule(const LevelDrawing& level, std::string_view name, Visit visit) {
  for (const BoardDrawing& board : level.boards) {
    for (const std::string& rule : board.rules) {
      if (rule.starts_with(name)) visit(WordsOf(rule));
    }
  }
}

bool HasTarget(const LevelDrawing& level, std::string_view target) {
  bool isFound = false;
  EachRule(level, "target", [&](const auto& words) { isFound |= words[1] == target; });
  return isFound;
}

// Nothing comes in from above, leaves at the bottom or flows down.
bool CanTurnOver(const LevelDrawing& level) {
  static const std::set<std::string> kFall{"i",     "d",     "~",     "=",     "%",       "+",      "{301}",
                                           "{382}", "{383}", "{386}", "{399}", "{10003}", "{10004}"};
  bool can = true;
  EachRule(level, "drop", [&](const auto&) { can = false; });
  for (const BoardDrawing& board : level.boards) {
    // Kept rows mark a board that scrolls, which Reshape also refuses to resize or cut out.
    can = can && board.keptRows == 0;
    for (const auto& [kind, cells] : board.ways) can = can && kind != "portals" && kind != "falls";
    EachBlock(board, [&](const std::string& block) { can = can && !kFall.contains(block); });
  }
  return can;
}

// Plain pieces plan a first move in drawn levels; here they are drawn by lot.
void ForgetPieces(LevelDrawing& level) {
  for (BoardDrawing& board : level.boards) {
    // Only blocks that are a single one of these letters are emptied: "r" goes, "{301}" stays.
    ChangeBlocks(board, [](std::string& block) {
      if (IsAnyOf(block, "r g b y p")) block.clear();
    });
  }
}

// --- another size ---

// Of the rest nobody knows whether there may be more of it.
bool HoldsOnlyKinds(const BoardDrawing& board, Line line, int at) {
  // Walks along the row or column that Resize wants to double or drop. A single block that is
  // neither in the short list nor known to FindKind forbids it.
  for (int i = 0; i < (line == Line::Row ? board.Cols() : board.Rows()); ++i) {
    const std::string& cell =
        board.cells[size_t(line == Line::Row ? at : i)][size_t(line == Line::Row ? i : at)];
    for (const std::string& block : BlocksOf(cell)) {
      if (!IsAnyOf(block, ". - _") && !FindKind(block)) return false;
    }
  }
  return true;
}

// In the middle, where a half would otherwise lose its twin.
void Resize(BoardDrawing& board, const Look& look, LevelRandom& luck, Notes& notes) {
  const Line line = Happens(luck, 50) ? Line::Row : Line::Column;
  const bool isRow = line == Line::Row, isMore = Happens(luck, 50);
  const int length = isRow ? board.Rows() : board.Cols();
  const bool isInMiddle = isRow ? look.IsTurnedOver() : look.IsMirrored();
  // Of eight rows the middle is row 4, the twin of row 3: doubled, it gives nine rows with a 4 in
  // the centre and the other 4 facing 3. Elsewhere the outermost rows and columns are left alone.
  const int at = isInMiddle ? length / 2 : luck.Next(1, length - 1);
  // The limit depends on the direction: 10 or 9 when something is added, 6 when it is taken away.
  // Giving up here is silent, and no second line is tried.
  if (length == (isMore ? isRow ? kMostRows : kMostCols : kLeastSide) || !HoldsOnlyKinds(board, line, at))
    return;
  // Double and Drop may refuse, and a note is written only when the board has really changed.
  if (isMore ? Double(board, line, at) : Drop(board, line, at))
    notes.push_back(Format("a {} {}", isRow ? "row" : "column", isMore ? "more" : "less"));
}

// --- other obstacles ---

struct Exchange {
  // Both point into the table behind Roles() and are compared by address, so FindKind must hand
  // out kinds of that same table.
  const Kind *from, *to;
};

// Something brings more of it: it lies there, or a target asks for more than does.
bool IsBrought(const LevelDrawing& level, const Kind& kind) {
  // Such a kind keeps its place in ChooseExchanges, since its maker or its target would go on
  // speaking of the old one.
  bool isBrought = false;
  for (const BoardDrawing& board : level.boards) {
    EachBlock(board, [&](const std::string& block) {
      // The makers are one string that is searched for the block. Without the test for the brace,
      // a one-character block could match a digit inside another block's name.
      isBrought |= block[0] == '{' && kind.makers.find(block) != kind.makers.npos;
    });
    for (const std::string& rule : board.rules) {
      const std::vector<std::string> words = WordsOf(rule);
      // If five lie there and each gives 2, they yield 10: a target of 12 needs more from
      // somewhere, one of 10 doesn't. A target without a number asks for no more than lies there.
      if (words[0] == "target" && words[1] == kind.target && words.size() > 2)
        isBrought |= std::stoi(words[2]) > CountKind(board, kind) * kind.each;
    }
  }
  return isBrought;
}

bool Holds(const LevelDrawing& level, const Kind& kind) {
  return std::any_of(level.boards.begin(), level.boards.end(),
                     [&](const BoardDrawing& board) { return CountKind(board, kind) > 0; });
}

// Goes through what lies on the level and draws a replacement from the same role. A kind whose
// draw is no good keeps its place; there is no second draw.
std::vector<Exchange> ChooseExchanges(const LevelDrawing& level, LevelRandom& luck) {
  std::vector<Exchange> exchanges;
  std::set<const Kind*> taken;
  for (const Role& role : Roles()) {
    for (const Kind& kind : role) {
      // The 25 percent come last, so that kinds that aren't there or can't be exchanged use up no
      // luck.
      if (!Holds(level, kind) || IsBrought(level, kind) || Happens(luck, 25)) continue;
      const Kind& other = role[size_t(luck.Next(int(role.size())))];
      // Two kinds must not become one, nor two targets ask for the same thing, or CountAgain could
      // no longer tell their shares apart. The insert both tests and claims the replacement.
      if (&other == &kind || Holds(level, other) ||
          (!other.target.empty() && HasTarget(level, other.target)) || !taken.insert(&other).second)
        continue;
      exchanges.push_back({&kind, &other});
    }
  }
  return exchanges;
}

void ExchangeAll(BoardDrawing& board, const std::vector<Exchange>& exchanges) {
  ChangeBlocks(board, [&](std::string& block) {
    // Looked up once, before the loop, so that a block just exchanged isn't taken for the start of
    // another exchange.
    const auto found = FindKind(block);
    for (const auto& [from, to] : exchanges) {
      // The layers are kept as far as the new kind has them: stage index 3 becomes 1 in a kind
      // with two stages. A kind needs at least one stage, or the subtraction would wrap around.
      if (found && found->kind == from) block = to->stages[std::min(found->stage, to->stages.size() - 1)];
    }
  });
}

// Targets ask for as large a part of what lies there as before. False when nothing of it is left.
bool CountAgain(BoardDrawing& board, const BoardDrawing& before, const std::vector<Exchange>& exchanges) {
  // Compares this board with its state before Reshape touched it, and rewrites each target in the
  // new kind's words.
  for (std::string& rule : board.rules) {
    const std::vector<std::string> words = WordsOf(rule);
    if (words[0] != "target") continue;
    for (const Role& role : Roles()) {
      for (const Kind& kind : role) {
        if (kind.target != words[1]) continue;
        const auto exchange = std::find_if(exchanges.begin(), exchanges.end(),
                                           [&](const Exchange& each) { return each.from == &kind; });
        const Kind& now = exchange == exchanges.end() ? kind : *exchange->to;
        // The old amount is counted in the old kind, the new one in its replacement, both in
        // pieces, because one obstacle may give several.
        const int had = CountKind(before, kind) * kind.each, has = CountKind(board, now) * now.each;
        // Several kinds may share a target's name. One that never lay here says nothing about this
        // rule.
        if (had == 0) continue;
        // The cut or the smaller size took the last of it. Vary then drops the whole level, since
        // its target could not be met.
        if (has == 0) return false;
        // Without a number the target meant all of them.
        const int wanted = words.size() > 2 ? std::stoi(words[2]) : had;
        rule = Format("target {}", now.target);
        // Rounds to the nearest: 6 of 8 become 8 of 10, as (60 + 4) / 8 is 8. A small share could
        // round to 0, hence the 1. The number is left out only for kinds that aren't counted, when
        // all were wanted.
        if (now.isCounted || wanted != had)
          rule += Format(" {}", std::max(1, (has * wanted + had / 2) / had));
      }
    }
  }
  return true;
}

// --- how long it takes ---

// Boxes, jelly and the like take a hit more or less.
void ChangeStages(LevelDrawing& level, int by, Notes& notes) {
  bool isChanged = false;
  for (BoardDrawing& board : level.boards) {
    ChangeBlocks(board, [&](std::string& block) {
      const auto found = FindKind(block);
      if (!found) return;
      const int last = int(found->kind->stages.size()) - 1;
      // What has no further stage in that direction stays as it is, so one call may change some
      // kinds and not others. If nothing moved, no note is made.
      const int stage = std::clamp(int(found->stage) + by, 0, last);
      isChanged |= stage != int(found->stage);
      block = found->kind->stages[size_t(stage)];
    });
  }
  if (isChanged) notes.push_back(by > 0 ? "more layers" : "fewer layers");
}

// --- colours ---

bool KnowsColors(const LevelDrawing& level) {
  // Asks whether anything depends on which colours there are. ChangeColors may only be used when
  // this is false, because it replaces the set without touching targets or drops.
  bool knows = false;
  EachRule(level, "target",
           [&](const auto& words) { knows |= IsAnyOf(words[1], "red green blue yellow purple"); });
  // Drop and data rules count without a look at what they say, as do large obstacles with data
  // further down.
  EachRule(level, "drop", [&](const auto&) { knows = true; });
  EachRule(level, "data", [&](const auto&) { knows = true; });
  for (const BoardDrawing& board : level.boards) {
    // A longer block that FindKind doesn't know might carry a colour, so it counts as if it did.
    EachBlock(board, [&](const std::string& block) { knows |= block.size() > 1 && !FindKind(block); });
    for (const LargeObstacle& large : board.obstacles) knows |= !large.data.empty();
  }
  return knows;
}

bool HasFiveColors(const LevelDrawing& level) {
  bool has = false;
  // Six words are "colors" and five names. A level without the rule counts as not having five, so
  // ChangeColors gives it five.
  EachRule(level, "colors", [&](const auto& words) { has = words.size() == 6; });
  return has;
}

void ChangeColors(LevelDrawing& level, Notes& notes) {
  const bool hadFive = HasFiveColors(level);
  SetRule(level, "colors", hadFive ? "red green blue yellow" : "red green blue yellow purple");
  notes.push_back(hadFive ? "four colours" : "five colours");
}

}  // namespace

// Works on the first board's rules only, so there must be one. An empty value removes the rule,
// another replaces it in place or appends it.
void SetRule(LevelDrawing& level, const std::string& name, const std::string& value) {
  std::vector<std::string>& rules = level.boards[0].rules;
  // The space keeps a name from matching a longer one that begins with it.
  const auto rule = std::find_if(rules.begin(), rules.end(),
                                 [&](const std::string& each) { return each.starts_with(name + " "); });
  if (value.empty()) {
    if (rule != rules.end()) rules.erase(rule);
  } else if (rule != rules.end()) {
    *rule = name + " " + value;
  } else {
    rules.push_back(name + " " + value);
  }
}

// Without notches, holes and stairs: these belong to what lies beside them.
static bool IsPlain(const std::vector<std::vector<bool>>& outline) {
  return std::all_of(outline.begin(), outline.end(), [](const std::vector<bool>& row) {
    // Each row must be one unbroken run of cells with equal gaps beside it: in nine columns a run
    // from 2 up to 7 leaves 2 on both sides. A row without cells fails, with gaps of 9 and 0.
    const auto first = std::find(row.begin(), row.end(), true);
    const auto end = std::find(first, row.end(), false);
    return std::find(end, row.end(), true) == row.end() && first - row.begin() == row.end() - end;
  });
}

static size_t IndentOf(const std::vector<bool>& row) {
  return size_t(std::find(row.begin(), row.end(), true) - row.begin());
}

// Single cells that stick out at the sides: there the last obstacle of a level hides.
static bool HasEars(const std::vector<std::vector<bool>>& outline) {
  // Looks for a row that starts further out than both its neighbours, as with indents 1, 0, 1. The
  // left side is enough, because IsPlain has already shown that both sides are alike. The first
  // and last rows have only one neighbour to lean on.
  for (size_t row = 0; row < outline.size(); ++row) {
    const size_t indent = IndentOf(outline[row]);
    const bool reachesUp = row > 0 && IndentOf(outline[row - 1]) <= indent;
    const bool reachesDown = row + 1 < outline.size() && IndentOf(outline[row + 1]) <= indent;
    if (!reachesUp && !reachesDown) return true;
  }
  return false;
}

bool IsLesson(const DrawnLevel& level) {
  const std::vector<std::string>& rules = level.drawing.boards[0].rules;
  return std::any_of(rules.begin(), rules.end(),
                     [](const std::string& rule) { return rule.starts_with("lesson"); });
}

// "From " is how TellIdea begins, so the two must change together, or variations would be taken
// for drawn levels.
bool IsSource(const DrawnLevel& level) {
  return !IsLesson(level) && !level.drawing.idea.starts_with("From ");
}

// The partners are pointers into this vector, which must therefore outlive the Varier and not be
// moved or grown meanwhile.
Varier::Varier(const std::vector<DrawnLevel>& drawn) {
  for (const DrawnLevel& level : drawn) {
    if (level.drawing.boards.size() > 1) continue;
    if (level.look.IsMirrored() && IsSource(level)) m_partners.push_back(&level);
    Outline outline;
    for (const auto& row : level.drawing.boards[0].cells) {
      std::vector<bool>& cells = outline.emplace_back();
      for (const std::string& cell : row) cells.push_back(cell != "-");
    }
    if (!IsPlain(outline) || HasEars(outline)) continue;
    // Each shape is kept once, so that a common one isn't drawn more often in CutOut.
    if (std::find(m_outlines.begin(), m_outlines.end(), outline) == m_outlines.end())
      m_outlines.push_back(std::move(outline));
  }
}

// The outline of another level, when that takes nothing away but plain pieces. A board that has one of its own keeps it.
bool Varier::CutOut(BoardDrawing& board, LevelRandom& luck) const {
  // A cell may go only if it holds exactly ".", no way leads through it and no large obstacle
  // covers it. The grids of ways may be smaller than the board, hence the size checks.
  const auto isFree = [&](size_t row, size_t col) {
    if (board.cells[row][col] != ".") return false;
    for (const auto& [kind, cells] : board.ways) {
      if (row < cells.size() && col < cells[row].size() && cells[row][col] != "." && cells[row][col] != "-")
        return false;
    }
    return std::none_of(board.obstacles.begin(), board.obstacles.end(), [&](const LargeObstacle& large) {
      return int(row) >= large.row && int(row) < large.row + large.rows && int(col) >= large.col &&
             int(col) < large.col + large.cols;
    });
  };
  const auto hasHole = [](const auto& row) { return std::find(row.begin(), row.end(), "-") != row.end(); };
  if (std::any_of(board.cells.begin(), board.cells.end(), hasHole)) return false;
  std::vector<const Outline*> fitting;
  for (const Outline& outline : m_outlines) {
    if (outline.size() != board.cells.size() || outline[0].size() != board.cells[0].size()) continue;
    size_t cut = 0;
    bool fits = true;
    for (size_t row = 0; row < outline.size(); ++row) {
      for (size_t col = 0; col < outline[row].size(); ++col) {
        if (outline[row][col]) continue;
        fits = fits && isFree(row, col);
        ++cut;
      }
    }
    // A full rectangle would cut nothing, and three tenths of the board are too much: of 81 cells
    // at most 24 may go.
    if (fits && cut > 0 && cut * 10 < outline.size() * outline[0].size() * 3) fitting.push_back(&outline);
  }
  if (fitting.empty()) return false;
  const Outline& outline = *fitting[size_t(luck.Next(int(fitting.size())))];
  for (size_t row = 0; row < outline.size(); ++row) {
    for (size_t col = 0; col < outline[row].size(); ++col) {
      if (!outline[row][col]) board.cells[row][col] = "-";
    }
  }
  return true;
}

std::optional<DrawnLevel> Varier::JoinWithAnother(const DrawnLevel& level, int seed) const {
  constexpr int kTries = 200, kFarthest = 4;
  LevelRandom luck(level.number * 1000 + seed);
  // A level without equal halves ends the loop before its first turn. For the others partners and
  // shifts from -4 to 4 are drawn until a joint board is mirrored, or 200 tries are over.
  for (int i = 0; i < kTries && level.look.IsMirrored(); ++i) {
    const DrawnLevel& partner = *m_partners[size_t(luck.Next(int(m_partners.size())))];
    std::optional<LevelDrawing> joined =
        Join(level.drawing, partner.drawing, luck.Next(-kFarthest, kFarthest + 1));
    if (!joined || partner.number == level.number) continue;
    const Look look(*joined);
    // It keeps the first level's number. The partner's goes along for Vary, which seeds its luck
    // with it, names it in the idea and treats the level as a longer one.
    if (look.IsMirrored()) return DrawnLevel{level.number, std::move(*joined), look, partner.number};
  }
  return {};
}

// Another size and outline for each board, other obstacles on it. False when a target has nothing left to ask for.
bool Varier::Reshape(LevelDrawing& level, const Look& look, LevelRandom& luck, Notes& notes) const {
  // Chosen once for all boards, so that a kind is replaced by the same one everywhere.
  const std::vector<Exchange> exchanges = ChooseExchanges(level, luck);
  const bool isScrolled = std::any_of(level.boards.begin(), level.boards.end(),
                                      [](const BoardDrawing& board) { return board.keptRows > 0; });
  const bool isPicture = !look.IsMirrored() && !look.IsTurnedOver();  // stretched, it would tear
  for (BoardDrawing& board : level.boards) {
    // Copied before the size changes, because CountAgain needs the amounts from which the targets
    // were drawn.
    const BoardDrawing before = board;
    if (!isScrolled && !isPicture && Happens(luck, 70)) Resize(board, look, luck, notes);
    if (!isScrolled && !isPicture && Happens(luck, 80) && CutOut(board, luck))
      notes.push_back("another outline");
    // After the cut, so that the count that follows sees only what remains.
    ExchangeAll(board, exchanges);
    if (!CountAgain(board, before, exchanges)) return false;
  }
  for (const auto& [from, to] : exchanges) notes.push_back(Format("{} for {}", to->name, from->name));
  return true;
}

static std::string TellIdea(const DrawnLevel& drawn, const Notes& notes) {
  std::string idea = Format("From {}", drawn.number);
  if (drawn.partner > 0) idea += Format(" and {}", drawn.partner);
  const char* before = ": ";
  for (auto note = notes.begin(); note != notes.end(); ++note) {
    // Looks only at the notes before this one, so the first of equal ones is kept: "From 12 and
    // 30: mirrored, a row more."
    if (std::find(notes.begin(), note, *note) != note) continue;  // the same on several boards
    idea += before + *note;
    before = ", ";
  }
  return idea + '.';
}

std::optional<LevelDrawing> Varier::Vary(const DrawnLevel& drawn, int seed) const {
  // Level 12 with partner 30 and seed 5 gives 30012005. Seeds below 1000 keep neighbouring levels
  // apart.
  LevelRandom luck((drawn.number + drawn.partner * 1000) * 1000 + seed);
  LevelDrawing level = drawn.drawing;
  Notes notes;
  // These rules hold for the original only; an empty value removes them.
  for (const char* own : {"lesson", "difficulty", "seed", "stars"}) SetRule(level, own, "");
  ForgetPieces(level);
  if (Happens(luck, 50) && !drawn.look.IsMirrored()) Mirror(level), notes.push_back("mirrored");
  // What has no two equal halves is mostly a picture of something, which nobody would know again upside down.
  if (CanTurnOver(level) && drawn.look.IsMirrored() && !drawn.look.IsTurnedOver() && Happens(luck, 15))
    TurnOver(level), notes.push_back("upside down");
  if (!Reshape(level, drawn.look, luck, notes)) return {};
  const bool isJoint = drawn.partner > 0;  // which takes longer
  // A joint level only ever loses layers, and then the second draw is skipped.
  if (Happens(luck, isJoint ? 70 : 35)) ChangeStages(level, isJoint || Happens(luck, 50) ? -1 : 1, notes);
  if (!KnowsColors(level) && Happens(luck, isJoint && HasFiveColors(level) ? 70 : 40))
    ChangeColors(level, notes);
  // Measured anew, since drawn.look describes the board before all these changes.
  const Look look(level);
  // Equal left and right halves must survive. Equal upper and lower ones may go if the result is
  // mirrored instead.
  const bool isLopsided = (drawn.look.IsMirrored() && !look.IsMirrored()) ||
                          (drawn.look.IsTurnedOver() && !look.IsTurnedOver() && !look.IsMirrored());
  if ((notes.empty() && !isJoint) || isLopsided) return {};
  level.idea = TellIdea(drawn, notes);
  return level;
}

Lessons::Lessons(const std::vector<DrawnLevel>& drawn) {
  for (const DrawnLevel& level : drawn) {
    // The first level that shows a kind wins, as try_emplace leaves an entry alone. The levels
    // must therefore come in the order in which they are played.
    for (const BoardDrawing& board : level.drawing.boards)
      EachBlock(board, [&](const std::string& block) { m_firstOf.try_emplace(NameOf(block), level.number); });
  }
}

// The latest of the first places counts: kinds first seen in levels 3, 12 and 7 give 12. An empty
// level could stand at 1, and one unknown block makes it nothing.
std::optional<int> Lessons::FirstPlaceFor(const LevelDrawing& level) const {
  int first = 1;
  bool isTaught = true;
  for (const BoardDrawing& board : level.boards) {
    EachBlock(board, [&](const std::string& block) {
      const auto found = m_firstOf.find(NameOf(block));
      isTaught = isTaught && found != m_firstOf.end();
      if (found != m_firstOf.end()) first = std::max(first, found->second);
    });
  }
  return isTaught ? std::optional(first) : std::nullopt;
}

}  // namespace tests
