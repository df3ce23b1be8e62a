#pragma once
// The way to the digging from home: won levels let pickaxes fly into it.
#include "activities/UICtrlActivityIcon.h"
#include "events/digging/TempleDiggingManager.h"

namespace events {

class UICtrlIconTempleDigging : public UICtrlCollectingIcon<UICtrlIconTempleDigging, TempleDiggingManager> {
  void OnInit() override {
    AddEvent(event::TempleDiggingRefreshIcon, ui::On<&UICtrlIconTempleDigging::SpanTick>(this));
  }
};

}  // namespace events
