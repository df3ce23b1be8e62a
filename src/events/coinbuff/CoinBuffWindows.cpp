#include "events/coinbuff/CoinBuffWindows.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;

constexpr int kOnTheWayText = 24184, kEarnedText = 24185;

void UIItemCoinBuffIIcon::RefreshView() {
  const int percent = CoinBuffMgr::Instance().GetPercentageCoinsRate();
  const int index = percent >= 200 ? 4 : percent >= 180 ? 3 : percent >= 150 ? 2 : 1;
  MultiImage->sprite = assets::AssetManager::LoadSprite(engine::Format("ui_coinbuff_{}", index));
}

std::string UICtrlCoinBuffMain::Text(const EventProgress& progress) const {
  if (progress.IsReached()) return EventPage::Text(progress);
  return FormatText(GetStr(kOnTheWayText), progress.Left(), CoinBuffMgr::Instance().GetPercentageCoinsRate());
}

std::string UICtrlCoinBuffReward::Text() const {
  const CoinBuffMgr& buff = CoinBuffMgr::Instance();
  return FormatText(GetStr(kEarnedText), buff.GetPercentageCoinsRate(), int(buff.GetBuffTime() / 60));
}

}  // namespace events
