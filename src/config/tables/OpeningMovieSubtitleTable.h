#pragma once
// What is written under the opening movie, in the order of the rows.
#include "config/Table.h"

namespace config {

struct OpeningMovieSubtitleTableData {
  int ID = 0;
  float StartTime = 0, EndTime = 0;  // seconds of the movie
  int TextId = 0;                    // below 1: nothing to show
  FIELDS(ID, StartTime, EndTime, TextId)
};
using OpeningMovieSubtitleTable = Table<OpeningMovieSubtitleTableData>;

namespace GameTable {
inline config::OpeningMovieSubtitleTable OpeningMovieSubtitleTable;
}
}  // namespace config
