#include "events/knockball/game/KnockBallLevelSource.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Format.h"
#include "engine/base/Json.h"

namespace events {
namespace {

constexpr float kCell = 0.5f, kRim = 1, kDepth = 1.5f;  // metres; the plate reaches beyond what stands on it
constexpr float kPost = 8;                              // of what hangs from above: out of sight
constexpr float kThickness = 0.24f;                     // of templates/KnockBallBlockPanel

struct Kind {
  char letter;
  int itemId;       // of a single one; of a run of two, the next one is that of three
  int least, most;  // places that one takes
  bool isUpright = false;
};
constexpr Kind kKinds[] = {
    {'b', 1, 1, 1}, {'r', 2, 1, 1}, {'s', 3, 1, 1}, {'o', 4, 1, 1},  {'q', 5, 1, 1},  {'j', 6, 1, 1},
    {'k', 7, 1, 1}, {'l', 8, 1, 1}, {'m', 9, 1, 1}, {'=', 12, 2, 7}, {'-', 22, 2, 3}, {'I', 32, 2, 3, true},
};

class Parser {
 public:
  Parser(std::string_view source, std::string_view file) : m_file(file) {
    std::istringstream lines{std::string(source)};
    for (std::string line; std::getline(lines, line);) {
      ++m_line;
      if (const size_t comment = line.find("//"); comment != std::string::npos) line.erase(comment);
      line.erase(line.find_last_not_of(" \r") + 1);
      if (line.empty()) continue;
      if (line[0] == ' ') {
        if (m_result.level.panels.empty()) Fail("a drawing belongs below its panel");
        m_rows.push_back(line);
        continue;
      }
      PlaceDrawing();
      std::istringstream words(line);
      std::string word;
      words >> word;
      Read(word, words);
    }
    PlaceDrawing();
    if (m_result.level.CountItems() == 0) Fail("nothing stands in this level");
  }
  KnockBallLevelSource Take() { return std::move(m_result); }

 private:
  [[noreturn]] void Fail(const std::string& reason) const { throw engine::JsonError(m_file, m_line, reason); }

  float Number(std::istringstream& words) const {
    float number = 0;
    if (!(words >> number)) Fail("a number was expected");
    return number;
  }

  void Read(const std::string& word, std::istringstream& words) {
    if (word == "balls") {
      m_result.level.expectedBalls = int(Number(words));
    } else if (word == "wins") {
      m_result.wins = int(Number(words));
    } else if (word == "panel") {
      KnockBallPanelData& panel = m_result.level.panels.emplace_back();
      panel.height = 2.2f - kThickness;
      panel.panelThickness = kThickness;
      ReadRest(panel, words, [&](const std::string& name) {
        if (name == "height")
          panel.height = Number(words) - kThickness;
        else if (name == "yaw")
          panel.yaw = Number(words);
        else
          return false;
        return true;
      });
    } else if (word == "obstacle") {
      KnockBallObstacleData& obstacle = m_result.level.obstacles.emplace_back();
      obstacle.position.y = 4;
      obstacle.stickLength = kPost, obstacle.boardLength = 2;
      ReadRest(obstacle, words, [&](const std::string& name) {
        if (name == "height")
          obstacle.position.y = Number(words);
        else if (name == "board")
          obstacle.boardLength = Number(words);
        else if (name == "angle")
          obstacle.boardAngle = Number(words);
        else if (name == "pivot")
          obstacle.pivotShift = Number(words);
        else
          return false;
        return true;
      });
    } else {
      Fail("\"" + word + "\" is not known");
    }
  }

  // What tables and obstacles have in common.
  template <class Record, class Own>
  void ReadRest(Record& record, std::istringstream& words, Own own) const {
    record.position.x = Number(words);
    record.position.z = Number(words);
    const auto readMove = [&](float& offset, float& speed, int& direction) {
      offset = Number(words);
      const float way = Number(words);
      speed = std::abs(way);
      direction = way < 0 ? -1 : 1;
    };
    for (std::string name; words >> name;) {
      if (name == "turn") {
        record.rotateSpeed = Number(words);
      } else if (name == "slide") {
        readMove(record.moveXOffset, record.moveXSpeed, record.moveXDirection);
      } else if (name == "lift") {
        readMove(record.moveYOffset, record.moveYSpeed, record.moveYDirection);
      } else if (!own(name)) {
        Fail("\"" + name + "\" is not known");
      }
    }
  }

  // --- the drawing ---
  char At(size_t row, size_t column) const {  // rows count from below
    if (row >= m_rows.size()) return ' ';
    const std::string& line = m_rows[m_rows.size() - 1 - row];
    return column < line.size() ? line[column] : ' ';
  }

  void PlaceDrawing() {
    if (m_rows.empty()) return;
    size_t left = std::string::npos, right = 0;
    for (const std::string& row : m_rows) {
      left = std::min(left, row.find_first_not_of(' '));
      right = std::max(right, row.find_last_not_of(' '));
    }
    KnockBallPanelData& panel = m_result.level.panels.back();
    const float middle = float(left + right) / 2;
    panel.length = float(right - left) / 2 * kCell + kCell + kRim;
    panel.width = kDepth;
    for (size_t row = 0; row < m_rows.size(); ++row) {
      for (size_t column = left; column <= right; ++column) PlaceAt(panel, row, column, middle);
    }
    m_rows.clear();
  }

  // By something below its middle, or on both sides of it.
  bool IsCarried(size_t row, size_t column, int places) const {
    if (row == 0) return true;
    const size_t last = column + 2 * size_t(places - 1), middle = (column + last) / 2;
    bool isLeft = false, isRight = false;
    for (size_t below = column - 1; below <= last + 1; ++below) {
      if (At(row - 1, below) == ' ') continue;
      isLeft |= below <= middle;
      isRight |= below >= middle;
    }
    return isLeft && isRight;
  }

  void PlaceAt(KnockBallPanelData& panel, size_t row, size_t column, float middle) {
    const char letter = At(row, column);
    if (letter == ' ') return;
    const auto kind = std::ranges::find(kKinds, letter, &Kind::letter);
    if (kind == std::end(kKinds)) Fail(engine::Format("there is no thing \"{}\"", letter));
    const bool isRun = kind->most > 1;
    const auto isSame = [&](size_t by) {
      return isRun && (kind->isUpright ? At(row + by, column) : At(row, column + 2 * by)) == letter;
    };
    const bool isInside = isRun && (kind->isUpright ? row > 0 && At(row - 1, column) == letter
                                                    : column > 1 && At(row, column - 2) == letter);
    if (isInside) return;
    int places = 1;
    while (isSame(size_t(places))) ++places;
    if (places < kind->least || places > kind->most)
      Fail(engine::Format("\"{}\" is so long nowhere: {}", letter, places));
    if (!IsCarried(row, column, kind->isUpright ? 1 : places))
      Fail(engine::Format("nothing carries the \"{}\" in column {}", letter, column + 1));
    const float along = float(places - 1) / 2;  // from its first place to its middle
    const float x = (float(column) - middle) / 2 + (kind->isUpright ? 0 : along);
    const float y = float(row) + 0.5f + (kind->isUpright ? along : 0);
    KnockBallPanelItemData item{.itemId = kind->itemId + places - kind->least};
    item.position = {x * kCell, panel.height + kThickness + y * kCell, 0};
    panel.items.push_back(item);
  }

  std::string m_file;
  int m_line = 0;
  std::vector<std::string> m_rows;
  KnockBallLevelSource m_result;
};

}  // namespace

KnockBallLevelSource ParseKnockBallLevel(std::string_view source, std::string_view file) {
  return Parser(source, file).Take();
}

}  // namespace events
