#pragma once
// What the first levels explain, step by step. A step's key is 10 * (level + 900000) + its number, from 1
// to 9.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {
class Json;
}

namespace level {

// How a step is done.
enum class ResponseType {
  None = 0,
  ResponseArea = 1,   // by the move that is shown
  ClickAnyWhere = 2,  // by any tap, as all that follow but the next
  DoubleClick = 3,    // by a tap on the special piece that is shown
  RemainSteps = 4,    // shows the moves that are left
  TargetCollect = 5,  // shows the targets
  MoveDirection = 6,  // shows the whole board
};

struct NewbieGuideData {
  int ID = 0;
  std::vector<engine::Vec2> HandleBoxPosLst;  // cells that stay light, as row and column
  engine::Vec2 HandOriPos, HandTarPos;        // the move
  ResponseType responseType = ResponseType::ClickAnyWhere;
  float BackgroundY = 0;  // of the text; 0: beside what is shown
  int TextContentId = 0;
  int GuideType = 0;
  int FullScreenGuideTitle = 0, FullScreenGuideDesc = 0, FullScreenGuideIcon = 0;
  bool IsFullGuide() const { return GuideType == 1; }  // a card of its own, with a picture
};

class NewbieGuideTable {
 public:
  static constexpr int Key(int level, int step) { return 10 * (level + 900000) + step; }
  const NewbieGuideData* Lookup(int key) const;  // null when there is none
  bool IsEmpty() const { return m_list.empty(); }

  void Load(std::string_view bytes);  // throws config::DataError, and keeps what it had
  static std::string Encode(const engine::Json& source);

 private:
  std::map<int, NewbieGuideData> m_list;
};

}  // namespace level

namespace config::GameTable {
inline level::NewbieGuideTable NewbieGuideTableAsset;
}
