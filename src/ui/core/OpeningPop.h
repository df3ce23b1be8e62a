#pragma once
// As which of home's pop-ups the next window opens. The queue says it; a window without one was opened by a tap.
#include <utility>

#include "ui/popups/UIPopDefinitionEnum.h"

namespace ui {

class OpeningPop {
 public:
  explicit OpeningPop(UIPopDefinitionEnum id) { s_id = id; }
  ~OpeningPop() { s_id = {}; }
  OpeningPop(const OpeningPop&) = delete;
  OpeningPop& operator=(const OpeningPop&) = delete;
  static UIPopDefinitionEnum Take() { return std::exchange(s_id, {}); }

 private:
  static inline UIPopDefinitionEnum s_id{};
};

}  // namespace ui
