#pragma once
// The pieces of one of a journey's boards. They are drawn in content/journeys/: a file for each journey, three boards with
// an empty line between them, digits for the kinds of pieces and dots for empty cells.
#include <string>
#include <string_view>

#include "config/Table.h"

namespace minigames {

struct ConquerLevelDataTableData {
  int RowID = 0;  // from 0 at the top
  // Nobody reads the columns.
  int Cols_0 = 0, Cols_1 = 0, Cols_2 = 0, Cols_3 = 0, Cols_4 = 0, Cols_5 = 0, Cols_6 = 0, Cols_7 = 0,
      Cols_8 = 0;
  FIELDS(RowID, Cols_0, Cols_1, Cols_2, Cols_3, Cols_4, Cols_5, Cols_6, Cols_7, Cols_8)
};

class ConquerLevelDataTable
    : public config::Table<ConquerLevelDataTableData, &ConquerLevelDataTableData::RowID> {
 public:
  static std::string NameOf(int journey, int board);  // both from 1

  int GetMapRows() const { return int(Rows().size()); }
  int LookUpBlockerID(int row, int col) const;  // 0: none
  std::vector<int> Pieces() const;              // all of them, row by row
  std::string ToBytes() const;
};

// The boards of a journey, drawn as above. Throws engine::JsonError with the file and the line.
std::vector<ConquerLevelDataTable> ParseJourneyBoards(std::string_view source,
                                                      std::string_view file = "journey");

}  // namespace minigames
