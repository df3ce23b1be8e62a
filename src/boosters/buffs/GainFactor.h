#pragma once
// What a level's gain was multiplied by last, as the player is told beside it: "+6", then a picture of what it was, and
// "+12".
//
//   const GainFactor factor = LastFactor(event);
//   TellFactor(*uiview->Count_txt, 12, factor);   // nothing without one
#include <string>

namespace ui {
class SimpleTextMeshPro;
}

namespace boosters {

class IBuffSystemActivity;

struct GainFactor {
  int times = 1;
  std::string sprite;
};
GainFactor LastFactor(const IBuffSystemActivity& event);  // of the last level
void TellFactor(ui::SimpleTextMeshPro& number, int count, const GainFactor& factor);

}  // namespace boosters
