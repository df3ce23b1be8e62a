/*
 * Turns the text of a level into a chain of LevelScriptableData, one for each board. ParseLevel
 * keeps a single BoardParser for the whole text and calls Parse once a board; each call goes on
 * where the last one stopped. Most rules write to the level as soon as their line is read, but
 * targets and drops wait until the board is complete, because they count its blocks and look for
 * its entry cells. The parser keeps views into the source, so that text must outlive it, and
 * m_line has to name the right line whenever Fail is called.
 */
#include "config/level/LevelSource.h"

#include <algorithm>
#include <charconv>

#include "config/level/Belts.h"
#include "config/level/BlockerID.h"
#include "config/level/BoardLetters.h"
#include "config/level/CellPaths.h"
#include "config/level/FallingWays.h"
#include "config/level/LevelDataLines.h"
#include "config/level/TiledGuids.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"

namespace config {
namespace {

using Words = std::vector<std::string_view>;

bool IsColor(int id) { return id >= BlockerID::baseredid && id <= BlockerID::basepurpleid; }
bool IsBorder(int id) { return id >= BlockerID::left_rope && id <= BlockerID::top_candy; }

bool ParseInt(std::string_view word, int& number) {
  // The number must fill the whole word: "12x", an empty word and a value too large for an int are
  // all refused.
  auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  return error == std::errc() && end == word.data() + word.size();
}

Words SplitWords(std::string_view line) {
  // Without a comment find gives npos, and substr then keeps the whole line.
  line = line.substr(0, line.find("//"));
  constexpr std::string_view kSpaces = " \t\r";
  Words words;
  for (size_t at = 0; (at = line.find_first_not_of(kSpaces, at)) != std::string_view::npos;) {
    // The last word has no space after it; min turns that npos into the end of the line.
    size_t end = std::min(line.find_first_of(kSpaces, at), line.size());
    words.push_back(line.substr(at, end - at));
    at = end;
  }
  return words;
}

// What holds for the whole level stands above its first board.
bool IsOfLevel(std::string_view rule) {
  constexpr std::string_view kRules[] = {"moves", "colors", "difficulty", "wins", "lesson", "seed", "stars"};
  return std::find(std::begin(kRules), std::end(kRules), rule) != std::end(kRules);
}

// Reads one board, up to the end or to the word "next".
class BoardParser {
 public:
  BoardParser(std::string_view source) : m_rest(source) {}
  int Line() const { return m_line; }

  // True when another board follows. `before`: the one that was read last.
  bool Parse(LevelScriptableData& level, const LevelScriptableData* before) {
    m_level = &level;
    m_before = before;
    // Only what belongs to a single board is cleared. m_targets and m_drops keep the lines of the
    // board before, for a board that names none.
    m_rows = m_waysLine = 0;
    m_ownTargets.clear();
    m_ownDrops.clear();
    // Comes before the lines are read, so the check for moves below also passes for later boards,
    // which may not name any.
    if (before) level.TakeOverRules(*before);
    bool hasNext = false;
    while (!hasNext && !m_rest.empty()) {
      Words words = TakeLine();
      // Blank lines and lines with only a comment mean nothing between rules; within a drawing
      // they end it.
      if (words.empty()) continue;
      hasNext = words[0] == "next";
      if (!hasNext) ParseRule(words);
    }
    if (m_rows == 0) Fail("the level has no board");
    if (level.limit < 1) Fail("the level has no moves");
    // If the first board says "target red 20" and the second has no target line, the second is
    // given red 20 again. A target without a number is counted anew on each board.
    if (!m_ownTargets.empty()) m_targets = m_ownTargets;
    if (!m_ownDrops.empty()) m_drops = m_ownDrops;
    // What needs the whole board comes last; a mistake in it is named with the line it came from.
    int lastLine = m_line;
    // The order matters from here on. MarkEntries asks which cells are fed by others, AddDrop
    // needs the entry cells, and MarkExits looks at the finished targets and drops.
    LinkWays();
    MarkEntries();
    for (const Pending& target : m_targets) AddTarget(target);
    // Happens when each target was taken over from the board before and this board has none of
    // them.
    if (!m_targets.empty() && level.targetList.empty()) Fail("there is nothing to collect on this board");
    for (const Pending& drop : m_drops) AddDrop(drop);
    MarkExits();
    // The steps above moved m_line back to earlier lines; the next board has to count on from
    // where reading stopped.
    m_line = lastLine;
    if (level.MagicBatWeight.empty() && Holds(BlockerID::magichat_a_id, BlockerID::magichat_g_id))
      Fail("nothing comes out of the hats: say what may, as data MagicBatWeight");
    for (const auto& target : level.targetList) level.TotalTargetCount += float(target.count);
    return hasNext;
  }

 private:
  struct Pending {
    int line;
    Words words;
  };

  // The file name stays empty here, and ParseLevel fills it in.
  [[noreturn]] void Fail(const std::string& reason) const { throw engine::JsonError("", m_line, reason); }

  Words TakeLine() {
    // A last line without a line break ends with the text; the second min below then keeps
    // remove_prefix within it.
    size_t end = std::min(m_rest.find('\n'), m_rest.size());
    m_text = m_rest.substr(0, end);
    Words words = SplitWords(m_text);
    m_rest.remove_prefix(std::min(end + 1, m_rest.size()));
    // Raised after the line is taken, so the first line is 1 and m_line names the line being
    // worked on.
    ++m_line;
    return words;
  }

  int Number(const Words& words, size_t at) const {
    int number = 0;
    if (at >= words.size()) Fail(engine::Format("a number is missing after \"{}\"", words.back()));
    // Negative numbers are refused as well, so a rule can't set -1 by way of this method.
    if (!ParseInt(words[at], number) || number < 0) Fail(engine::Format("\"{}\" is no number", words[at]));
    return number;
  }

  // A block by its name or its id.
  BoardLetter Block(std::string_view word) const {
    // Names go first. A word that is no name may be an id, which then also serves as the target it
    // counts for.
    if (const BoardLetter* block = FindBlockByName(word)) return *block;
    int id = 0;
    if (!ParseInt(word, id)) Fail(engine::Format("there is no block \"{}\"", word));
    return {0, id, {}, id};
  }
  int Color(std::string_view word) const {
    int id = Block(word).id;
    if (!IsColor(id)) Fail(engine::Format("\"{}\" is no colour", word));
    return id;
  }

  void ParseRule(const Words& words) {
    std::string_view rule = words[0];
    if (m_before && IsOfLevel(rule)) {
      Fail(engine::Format("\"{}\" holds for the whole level: it stands above the first board", rule));
    } else if (rule == "moves") {
      m_level->limit = Number(words, 1);
    } else if (rule == "colors") {
      for (size_t i = 1; i < words.size(); ++i) m_level->ColorLimitList.push_back(Color(words[i]));
      // Keeps colorLimit in step with the list: four colours named give 4.
      m_level->colorLimit = int(m_level->ColorLimitList.size());
    } else if (rule == "target" && words.size() > 1) {
      // Kept with its line number, so that a mistake found after the whole board is read still
      // names this line.
      m_ownTargets.push_back({m_line, words});
    } else if (rule == "drop" && words.size() > 1) {
      m_ownDrops.push_back({m_line, words});
    } else if (rule == "difficulty" && words.size() == 2) {
      constexpr std::string_view kNames[] = {"normal", "hard", "superhard"};
      auto name = std::find(std::begin(kNames), std::end(kNames), words[1]);
      if (name == std::end(kNames)) Fail("a level is normal, hard or superhard");
      // The position in kNames becomes the enum's value, hard being 1, so the two orders must
      // agree.
      m_level->difficulty = LevelDifficulty(name - kNames);
    } else if (rule == "wins") {
      m_level->WantedWins = Number(words, 1);
    } else if (rule == "lesson" && words.size() == 2) {
      m_level->Lesson = Block(words[1]).id;
    } else if (rule == "seed") {
      m_level->randomSeed = Number(words, 1);
    } else if (rule == "stars") {
      for (size_t i = 1; i < words.size(); ++i) m_level->stars.push_back(Number(words, i));
    } else if (rule == "data") {
      // Passes on the raw line, since the split words have lost their spaces and whatever followed
      // "//". For "data 12 CreamIdx 1" that is " 12 CreamIdx 1".
      ReadLevelData(*m_level, m_text.substr(m_text.find(rule) + rule.size()), m_line);
    } else if (rule == "keep" && m_before && m_rows == 0) {
      // Must stand above "board", since ParseBoard copies the kept rows before it reads the drawn
      // ones; further down, or on the first board, the word counts as unknown.
      m_level->TopRetainedRows = Number(words, 1);
    } else if (rule == "board") {
      ParseBoard();
    } else if (rule == "belts") {
      ParseBelts();
    } else if (rule == "path" && words.size() == 2) {
      ParseCellData(words[1], SetPaths);
    } else if (rule == "groups" && words.size() == 2) {
      ParseCellData(words[1], SetGroups);
    } else if (rule == "portals") {
      ParseWays(SetPortals);
    } else if (rule == "falls") {
      ParseWays(SetFalls);
    } else {
      Fail(engine::Format("\"{}\" is not known here", rule));
    }
  }

  void ParseBoard() {
    if (m_rows > 0) Fail("the level has two boards; write \"next\" between them");
    // Cells outside the drawing, and those drawn as "-", stay None; ParseCell changes the type of
    // the others.
    for (LevelTiledData& cell : m_level->tiledData) cell.type = TiledType::None;
    // Sets m_rows and m_columns too, so the drawn rows go below the kept ones and must be as wide.
    if (m_level->TopRetainedRows > 0) KeepRows();
    while (!m_rest.empty()) {
      Words cells = TakeLine();
      if (cells.empty()) break;
      if (m_rows == 0) m_columns = int(cells.size());
      if (int(cells.size()) != m_columns) {
        Fail(engine::Format("this row has {} cells, the first one {}", cells.size(), m_columns));
      }
      // Checked before the row is stored: m_rows is the index of the new row, so with 11 rows in
      // place a twelfth is refused.
      if (m_columns > LevelScriptableData::MAX_COL || m_rows == LevelScriptableData::MAX_ROW) {
        Fail(engine::Format("a board has at most {} columns and {} rows", LevelScriptableData::MAX_COL,
                            LevelScriptableData::MAX_ROW));
      }
      for (int column = 0; column < m_columns; ++column) {
        ParseCell(cells[size_t(column)], m_level->GetTiled(m_rows, column));
      }
      ++m_rows;
    }
    // The kept rows are already in m_rows. Equal numbers mean that nothing was drawn, which covers
    // an empty drawing without "keep" as well.
    if (m_rows == m_level->TopRetainedRows) Fail("this board has no rows of its own");
    m_level->realCols = m_columns;
    m_level->realRows = m_rows;
  }

  // What they hold then is known only when the game gets there; this is what they begin with.
  void KeepRows() {
    // With 9 rows before and "keep 3" this is 6: rows 6, 7 and 8 become 0, 1 and 2, and cell 0 is
    // copied from guid 54.
    const int first = m_before->realRows - m_level->TopRetainedRows;
    if (first < 0) Fail("the board before hasn't so many rows");
    m_rows = m_level->TopRetainedRows;
    m_columns = m_before->realCols;
    const GuidMap moved = MoveRows(first, m_rows, 0, m_level->maxCols);
    for (int guid = 0; guid < m_rows * m_level->maxCols; ++guid) {
      LevelTiledData& cell = m_level->GetTiled(guid);
      cell = m_before->GetTiled(guid + first * m_level->maxCols);
      // Entries and exits depend on where a cell lies in the new board, so MarkEntries and
      // MarkExits work them out afresh.
      cell.IsEnterPoint = false;
      cell.recylceList.clear();
      // Guids that a cell holds were counted on the board before and have to follow the cells to
      // their new places.
      RemapTiledGuids(cell, moved);
    }
  }

  // What is drawn below the board, a word for each of its cells.
  CellWords TakeCells() {
    // One word for each guid, so cells that the drawing leaves out read as ".".
    CellWords cells(m_level->tiledData.size(), ".");
    for (int row = 0; !m_rest.empty(); ++row) {
      // The check below needs m_rows, which is 0 until the board is read; cell drawings therefore
      // have to stand after it.
      const Words words = TakeLine();
      if (words.empty()) break;
      if (row >= m_rows || int(words.size()) > m_columns)
        Fail("what belongs to the cells is drawn below the board, as large as that");
      for (int column = 0; column < int(words.size()); ++column) {
        // Guids count by maxCols, not by the width drawn: on a board of 6 columns, row 1, column 2
        // is 1 * 9 + 2 = 11.
        std::string_view& cell = cells[size_t(row * m_level->maxCols + column)];
        cell = words[size_t(column)];
        if (cell != "." && !m_level->GetTiled(row, column).IsValidTiled()) Fail("there is no cell for this");
      }
    }
    return cells;
  }

  void ParseBelts() {
    const CellWords ways = TakeCells();
    for (size_t guid = 0; guid < ways.size(); ++guid) {
      const int way = FindBeltWay(ways[guid]);
      // Below 0 is an unknown sign, 0 a cell without a belt, and above 0 a direction.
      if (way < 0) Fail(engine::Format("a belt has arrows: > v < ^, not \"{}\"", ways[guid]));
      if (way > 0) m_level->GetTiled(int(guid)).conveyerData.emplace().flowDirection = way;
    }
    // Linked only when each arrow is set, as a belt's neighbour may come later in the drawing.
    LinkBelts(*m_level);
  }

  void ParseCellData(std::string_view kind,
                     void (*set)(LevelScriptableData&, std::string_view, const CellWords&)) {
    const CellWords cells = TakeCells();
    NameMistakes([&] { set(*m_level, kind, cells); });
  }

  void ParseWays(void (*set)(LevelScriptableData&, const CellWords&)) {
    // Taken before TakeCells moves m_line on; LinkWays uses it to name this drawing when the links
    // turn out wrong.
    m_waysLine = m_line;
    const CellWords cells = TakeCells();
    NameMistakes([&] { set(*m_level, cells); });
  }

  void LinkWays() {
    const bool isKept = m_level->TopRetainedRows > 0;
    // Both boards are looked at, because the kept cells come from the one before.
    if (isKept && (HasFallingWays(*m_level) || HasFallingWays(*m_before)))
      Fail("boards of which rows are kept have no portals, and pieces fall down there");
    if (m_waysLine > 0) m_line = m_waysLine;
    NameMistakes([&] { LinkFallingWays(*m_level); });
  }

  void NameMistakes(const auto& read) const {
    try {
      // The helpers know nothing of lines; whatever runtime_error they throw is thrown again with
      // the current one.
      read();
    } catch (const std::runtime_error& e) {
      Fail(e.what());
    }
  }

  void ParseCell(std::string_view text, LevelTiledData& cell) {
    // The cell keeps the None that ParseBoard gave it.
    if (text == "-") return;
    cell.type = TiledType::Normal;
    for (size_t at = 0; at < text.size(); ++at) {
      char letter = text[at];
      if (letter == '.') continue;
      if (letter == '_') {
        cell.type = TiledType::Empty;
      } else if (letter == '+') {
        cell.IsEnterPoint = true;
      } else if (letter == '{') {
        const size_t end = text.find('}', at);
        if (end == std::string_view::npos) Fail("a block's id is written like {275}");
        AddBlock(cell, NumberedBlock(text.substr(at + 1, end - at - 1)));
        // Jumps to the closing brace, and the loop steps past it. In ".{275}#" the brace opens at
        // 1 and closes at 5, the id is the 3 characters between, and reading goes on with "#" at
        // 6.
        at = end;
      } else if (const BoardLetter* block = FindBlockByLetter(letter)) {
        AddBlock(cell, {block->id});
      } else {
        Fail(engine::Format("the letter \"{}\" is not known", letter));
      }
    }
  }

  LevelBlockData NumberedBlock(std::string_view text) const {
    LevelBlockData block;
    const size_t colon = text.find(':');
    // In "132:green" the colon is at 3, so 132 is the id and the rest the colour; without a colon
    // the whole text is the id.
    if (!ParseInt(text.substr(0, colon), block.id)) Fail("a block's id is written like {275}");
    if (colon == std::string_view::npos) return block;
    if (!LevelBlockData::HasColorInFile(block.id)) Fail("only wizards have a colour here");
    block.color = Color(text.substr(colon + 1));
    return block;
  }

  static void AddBlock(LevelTiledData& cell, const LevelBlockData& block) {
    (IsBorder(block.id) ? cell.borderDataList : cell.blockDataList).push_back(block);
  }

  // Where nothing else brings them.
  void MarkEntries() {
    // Goes down each column to its first real cell and stops there. That cell becomes an entry
    // unless a portal or another cell feeds it; cells marked with "+" stay entries in any case.
    for (int column = 0; column < m_columns; ++column) {
      for (int row = 0; row < m_rows; ++row) {
        LevelTiledData& cell = m_level->GetTiled(row, column);
        if (!cell.IsValidTiled()) continue;
        const bool isFed =
            cell.IsTeleportOut || (cell.moveDirectionData && cell.moveDirectionData->preTiledGUID >= 0);
        cell.IsEnterPoint = cell.IsEnterPoint || !isFed;
        break;
      }
    }
  }

  // Penguins and dragons leave the board in the lowest cell of each column; those that bring snow do so where
  // that counts.
  void MarkExits() {
    // An exit is of use only where the piece counts, so the targets must be complete by now.
    auto isTarget = [this](int id) {
      return std::any_of(m_level->targetList.begin(), m_level->targetList.end(),
                         [id](const LevelTargetData& target) { return target.type == id; });
    };
    for (auto [target, leaves] : {std::pair<int, int>(BlockerID::penguin, BlockerID::penguin),
                                  {BlockerID::dragon_id, BlockerID::dragon_id}}) {
      if (isTarget(target)) MarkExits(leaves);
    }
    // They may come along from the board before.
    m_hasSnowPenguins = (m_hasSnowPenguins && m_level->TopRetainedRows > 0) ||
                        Holds(BlockerID::penguin_snow_id, BlockerID::penguin_snow_id);
    if (m_hasSnowPenguins && isTarget(BlockerID::snow_ground_a_id)) MarkExits(BlockerID::penguin_snow_id);
  }

  // Of these ids: one lies there, or drops in.
  bool Holds(int first, int last) const {
    // Drops and blocks both have an id, so one test serves the two lists; both ends of the range
    // belong to it.
    const auto isIt = [&](const auto& each) { return each.id >= first && each.id <= last; };
    return std::ranges::any_of(m_level->dropDataList, isIt) ||
           std::ranges::any_of(m_level->tiledData, [&](const LevelTiledData& cell) {
             return std::ranges::any_of(cell.blockDataList, isIt);
           });
  }

  // The mirror of MarkEntries, from the bottom up. If the lowest real cell hands its pieces on,
  // the column gets no exit at all, since the search ends there either way.
  void MarkExits(int leaves) {
    for (int column = 0; column < m_columns; ++column) {
      for (int row = m_rows - 1; row >= 0; --row) {
        LevelTiledData& cell = m_level->GetTiled(row, column);
        if (!cell.IsValidTiled()) continue;
        const bool handsOn =
            cell.IsTeleportIn || (cell.moveDirectionData && cell.moveDirectionData->nextTiledGUID >= 0);
        // Added to the list, as one cell may let several kinds leave.
        if (!handsOn) cell.recylceList.push_back(leaves);
        break;
      }
    }
  }

  int CountOnBoard(int target) const {
    int count = 0;
    // Kept rows don't count, since what they will hold is open until play gets there. With "keep
    // 3" counting begins at guid 27.
    const int firstNew = m_level->TopRetainedRows * m_level->maxCols;
    for (int guid = firstNew; guid < int(m_level->tiledData.size()); ++guid) {
      for (const LevelBlockData& block : m_level->GetTiled(guid).blockDataList) {
        // Blocks with different ids can share one target, and each of them adds 1 to it; a block
        // without a letter counts as its own id.
        const BoardLetter* letter = FindBlockById(block.id);
        count += (letter ? letter->target : block.id) == target;
      }
    }
    return count;
  }

  void AddTarget(const Pending& source) {
    m_line = source.line;
    int type = Block(source.words[1]).target;
    // "target red 20" takes the 20; "target grass" counts what is drawn.
    int count = source.words.size() > 2 ? Number(source.words, 2) : CountOnBoard(type);
    // Ducks count over all boards of the level; what the board before asked for may be missing here.
    const bool mayBeNone = m_before && (type == BlockerID::duck_id || m_ownTargets.empty());
    if (count < 1 && !mayBeNone)
      Fail(engine::Format("there is no \"{}\" on the board; say how many", source.words[1]));
    // A target taken over that this board has none of is left out, while ducks stay listed with a
    // count of 0.
    if (count < 1 && type != BlockerID::duck_id) return;
    m_level->targetList.push_back({type, count});
  }

  // The entry cells of these columns, counted from 1; of all when none is named.
  std::vector<int> Entries(const std::vector<int>& columns) const {
    std::vector<int> guids;
    for (int guid = 0; guid < int(m_level->tiledData.size()); ++guid) {
      // Guid 11 lies in column 11 % 9 + 1 = 3.
      bool isNamed = std::find(columns.begin(), columns.end(), guid % m_level->maxCols + 1) != columns.end();
      if (m_level->GetTiled(guid).IsEnterPoint && (columns.empty() || isNamed)) guids.push_back(guid);
    }
    if (guids.empty()) Fail("no new pieces come in there");
    return guids;
  }

  void AddDrop(const Pending& source) {
    m_line = source.line;
    const Words& words = source.words;
    auto at = std::find(words.begin(), words.end(), "at");
    std::vector<int> columns;
    // "drop red blue at 4 5" gives the rule "red blue" and columns 4 and 5. Without "at" the
    // search ends past the last word, so the loop doesn't run and the columns stay empty, which
    // means all of them.
    for (size_t i = size_t(at - words.begin()) + 1; i < words.size(); ++i)
      columns.push_back(Number(words, i));
    Words rule(words.begin() + 1, at);
    if (rule.empty()) Fail("say what drops");
    // The first word decides: after a colour, each further word must be one too.
    if (IsColor(Block(rule[0]).id)) {
      LevelDropColorData drop;
      // Numbered from 1 in the order of the list.
      drop.id = int(m_level->DropColorDataList.size()) + 1;
      for (std::string_view word : rule) drop.colorlst.push_back(Color(word));
      drop.enterlst = Entries(columns);
      m_level->DropColorDataList.push_back(std::move(drop));
    } else {
      const LevelDropData drop = ParseDrop(rule, Entries(columns));
      // Only one would count what has dropped, and the other never end.
      if (m_level->GetDropData(drop.id))
        Fail(engine::Format("\"{}\" drops already: one line says all of it", rule[0]));
      m_level->dropDataList.push_back(drop);
    }
  }

  LevelDropData ParseDrop(const Words& rule, std::vector<int> entries) const {
    LevelDropData drop;
    drop.id = Block(rule[0]).id;
    // Unless the line says otherwise, one piece comes each move.
    drop.spawn = drop.onceCount = 1;
    drop.enterlst = std::move(entries);
    // Points into the local drop, so a number found below is written straight to its member.
    const std::pair<std::string_view, int*> members[] = {
        {"every", &drop.spawn},      // moves
        {"count", &drop.onceCount},  // pieces each time
        {"total", &drop.genMax},     // in the whole level
        {"least", &drop.allowMin},   // on the board at once
        {"most", &drop.allowMax},    // likewise
        {"each", &drop.limit},       // in each column
        {"from", &drop.start},       // the first move
        {"until", &drop.end},        // so many moves are left
    };
    // Names and numbers take turns: "penguin every 3 most 2 total 6" sets spawn to 3, allowMax to
    // 2 and genMax to 6. A name at the end without a number fails in Number.
    for (size_t i = 1; i < rule.size(); i += 2) {
      auto member = std::find_if(std::begin(members), std::end(members),
                                 [&](const auto& m) { return m.first == rule[i]; });
      if (member == std::end(members)) Fail(engine::Format("\"{}\" is not known here", rule[i]));
      *member->second = Number(rule, i + 1);
    }
    return drop;
  }

  std::string_view m_rest, m_text;  // of the source and of its line
  int m_line = 0;
  LevelScriptableData* m_level = nullptr;
  // Null for the first board; this is how the rules tell whether they stand above it.
  const LevelScriptableData* m_before = nullptr;
  // Kept rows are included.
  int m_rows = 0, m_columns = 0;
  bool m_hasSnowPenguins = false;                 // this board, or the one before
  int m_waysLine = 0;                             // where pieces are told to fall another way
  std::vector<Pending> m_ownTargets, m_ownDrops;  // of this board
  std::vector<Pending> m_targets, m_drops;        // those that hold there
};

}  // namespace

LevelScriptableData ParseLevel(std::string_view source, std::string_view file) {
  try {
    LevelScriptableData first;
    BoardParser parser(source);
    LevelScriptableData *board = &first, *before = nullptr;
    // Parse returns true when it met "next", and count is the number of the board just read. A
    // "next" after the fifth is therefore refused before a sixth is made.
    for (int count = 1; parser.Parse(*board, before); ++count) {
      if (count == LevelScriptableData::MAX_BOARDS)
        throw engine::JsonError("", parser.Line(), "too many boards");
      board->AllowSerializeNextLevel = true;
      // Make runs while board is still the old one, so the new board lies within it; then the old
      // one becomes before. Both stay valid, as first owns the whole chain.
      before = std::exchange(board, &board->NextLevelData.Make());
    }
    return first;
  } catch (const engine::JsonError& e) {
    throw e.In(std::string(file));
  }
}

}  // namespace config
