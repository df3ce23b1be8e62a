#pragma once
// The kept events as a CSV file, to learn from: `match3 --headless --data FOLDER --history FILE`.
#include "level/difficulty/predictor/CV_DatabaseService.h"

namespace level {

class CogvaneDbExporter {
 public:
  // Returns what became of it. Throws when the file can't be written.
  static std::string Export(CV_DatabaseService& database, const std::string& path);
};

}  // namespace level
