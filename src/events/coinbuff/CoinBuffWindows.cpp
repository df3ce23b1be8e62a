/*
 * Puts the buff's rate and length into a picture and two texts, asking CoinBuffMgr anew each time.
 */
#include "events/coinbuff/CoinBuffWindows.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;

constexpr int kOnTheWayText = 24184, kEarnedText = 24185;

// The rate includes the usual coins: 150 is told as 50 more.
static int MoreCoins() { return CoinBuffMgr::Instance().GetPercentageCoinsRate() - 100; }  // in percent

void UIItemCoinBuffIIcon::RefreshView() {
  const int percent = CoinBuffMgr::Instance().GetPercentageCoinsRate();
  // The highest bound reached decides, so the order matters: 185 gives picture 3, 149 gives
  // picture 1.
  const int index = percent >= 200 ? 4 : percent >= 180 ? 3 : percent >= 150 ? 2 : 1;
  MultiImage->sprite = assets::AssetManager::LoadSprite(engine::Format("ui_coinbuff_{}", index));
}

std::string UICtrlCoinBuffMain::Text(const EventProgress& progress) const {
  if (progress.IsReached()) return EventPage::Text(progress);
  return FormatText(GetStr(kOnTheWayText), progress.Left(), MoreCoins());
}

std::string UICtrlCoinBuffReward::Text() const {
  // GetBuffTime is in seconds: 1800 is told as 30 minutes.
  return FormatText(GetStr(kEarnedText), MoreCoins(), int(CoinBuffMgr::Instance().GetBuffTime() / 60));
}

}  // namespace events
