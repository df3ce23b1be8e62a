#pragma once
// The player has tapped what leads on, and that has ended something: what home still gives him for it comes first.
//
//   AfterGifts([] { home::HomepageManager::Instance().ClickLevelBtn(); });
#include "ui/popups/AutoPopUIManager.h"

namespace ui {

inline void AfterGifts(std::function<void()> next) {
  constexpr int kGroup = 79;  // those of gifts have 80 in AutoPopTable, all others less
  AutoPopConfig config;
  config.Group = kGroup;
  config.GroupOrder = AutoPopConfig::FREE_POP_GROUP - kGroup;
  config.CreateUI = [next = std::move(next)]() -> IUICtrlBase* {
    next();
    return nullptr;
  };
  AutoPopUIManager::Instance().OpenUI(std::move(config));
}

}  // namespace ui
