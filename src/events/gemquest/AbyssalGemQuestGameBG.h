#pragma once
// The water and the pillars that still stand, behind the levels of the gem quest.
#include "ui/core/UIItemBase.h"

namespace events {

class AbyssalGemQuestGameBG : public ui::UIItemBase {
 public:
  static AbyssalGemQuestGameBG* OpenBehindBoard();  // in place of the sky; null when there is none
  void Init(int levels, int won);
  LIST_OF(engine::Node, PillarPointList);
};

}  // namespace events
