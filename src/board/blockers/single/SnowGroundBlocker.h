#pragma once
// Snow under the pieces, up to two layers deep. Snow penguins bring it.
#include "board/blockers/single/BearTopIceBlocker.h"

namespace board {

class SnowGroundBlocker final : public BearTopIceBlocker {
 public:
  explicit SnowGroundBlocker(int id) : BearTopIceBlocker(id) {}
  bool UpgradeToTwoLayers();  // whether there was only one

 protected:
  std::string_view SheetSprite() const override { return "sheet_snow"; }
};

}  // namespace board
