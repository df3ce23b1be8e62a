#include "events/coinbuff/CoinBuffWindows.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;

constexpr int kOnTheWayText = 24184, kEarnedText = 24185, kReadyText = 24188;

void UIItemCoinBuffIIcon::RefreshView() {
  const int percent = CoinBuffMgr::Instance().GetPercentageCoinsRate();
  const int index = percent >= 200 ? 4 : percent >= 180 ? 3 : percent >= 150 ? 2 : 1;
  MultiImage->sprite = assets::AssetManager::LoadSprite(engine::Format("ui_coinbuff_{}", index));
}

std::string UICtrlCoinBuffMain::TextOnTheWay(int levelsLeft) const {
  return FormatText(GetStr(kOnTheWayText), levelsLeft, CoinBuffMgr::Instance().GetPercentageCoinsRate());
}
std::string UICtrlCoinBuffMain::TextWhenReady() const { return GetStr(kReadyText); }

std::string UICtrlCoinBuffReward::Text() const {
  const CoinBuffMgr& buff = CoinBuffMgr::Instance();
  return FormatText(GetStr(kEarnedText), buff.GetPercentageCoinsRate(), int(buff.GetBuffTime() / 60));
}

}  // namespace events
