/*
 * Reads boards drawn as text into tables, and gives their cells back as numbers.
 * ParseJourneyBoards makes a table from each block of lines, and ToBytes writes one in binary
 * form, the count of rows first. Pieces flattens a table row by row through LookUpBlockerID, so
 * the cell at row and col stands at row * 9 + col.
 */
#include "minigames/journey/ConquerLevelDataTable.h"

#include "config/TableFormat.h"
#include "engine/base/Json.h"
#include "minigames/journey/ConquerLevelTiled.h"

namespace minigames {

std::string ConquerLevelDataTable::NameOf(int journey, int board) {
  return "ConquerLevelDataTable_" + std::to_string(journey) + "_" + std::to_string(board);
}

// A row that does not exist gives 0, as an empty cell does, and so does a column past the last.
int ConquerLevelDataTable::LookUpBlockerID(int row, int col) const {
  const ConquerLevelDataTableData* data = Lookup(row);
  if (!data) return 0;
  int at = 0, id = 0;
  ConquerLevelDataTableData::Fields(*data, [&](std::string_view, int value) {
    if (at++ == col + 1) id = value;  // the row's own number comes first
  });
  return id;
}

std::vector<int> ConquerLevelDataTable::Pieces() const {
  std::vector<int> pieces;
  for (int row = 0; row < GetMapRows(); ++row) {
    for (int col = 0; col < ConquerLevelTileds::COLS; ++col) pieces.push_back(LookUpBlockerID(row, col));
  }
  return pieces;
}

std::string ConquerLevelDataTable::ToBytes() const {
  config::BinaryHelper out;
  out.WriteCount(Rows().size());
  for (const ConquerLevelDataTableData& row : Rows()) config::WriteRow(out, row);
  return out.GetBytes();
}

std::vector<ConquerLevelDataTable> ParseJourneyBoards(std::string_view source, std::string_view file) {
  std::vector<ConquerLevelDataTable> boards;
  bool isNewBoard = true;
  int line = 0;
  while (!source.empty()) {
    const std::string_view text = source.substr(0, source.find('\n'));
    source.remove_prefix(std::min(source.size(), text.size() + 1));
    ++line;
    if (text.starts_with("//")) continue;
    if (text.empty()) {
      // A board is only added when its first row comes, so several empty lines together, or some
      // at the start, make no empty board.
      isNewBoard = true;
      continue;
    }
    // The whole line must fit, so a space or a carriage return at its end is refused too.
    if (text.size() != ConquerLevelTileds::COLS || text.find_first_not_of(".1234") != text.npos)
      throw engine::JsonError(std::string(file), line, "a row has nine cells: 1 to 4, or a dot");
    if (isNewBoard) boards.emplace_back();
    isNewBoard = false;
    ConquerLevelDataTableData row;
    size_t at = 0;
    ConquerLevelDataTableData::Fields(row, [&](std::string_view, int& value) {
      // Field 0 is RowID, so the character at 0 belongs to field 1. A dot leaves the 0 that the
      // field began with.
      if (at > 0 && text[at - 1] != '.') value = text[at - 1] - '0';
      ++at;
    });
    // Counted before the row is added: the first gets 0, as LookUpBlockerID expects.
    row.RowID = boards.back().GetMapRows();
    boards.back().Add(row);
  }
  return boards;
}

}  // namespace minigames
