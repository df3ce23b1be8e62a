/*
 * Fills the tag that shows what a level of a special kind pays in coins, with a running buff
 * already counted in.
 */
#include "level/windows/UICtrlLevelRepayBase.h"

#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelServices.h"

namespace level {

bool HasLevelRepay() {
  const LevelKind kind = KindOfLevel();
  return kind != LevelKind::Normal;
}

void UICtrlLevelRepayBase::OnShow() {
  const LevelManager& level = LevelManager::Instance();
  // The base for the level's difficulty comes first and the buff is put on top, so the tag shows
  // the raised number.
  const int coins = level.Coins().BaseOf(level.CurrentLevelScriptable().data.difficulty);
  uiview->CoinTxt_simple->SetString("+" + std::to_string(LevelServices::Current().CoinsWithBuff(coins)));
  m_coinBuff = LevelEvents::Current().Attach(EventPanelKind::CoinBuffIcon, PopPositionType::Main,
                                             *uiview->CoinBuffRoot);
  // The buff's panel takes the place of the plain coin icon, so just one of them is seen.
  uiview->CoinIcon.SetActive(!m_coinBuff);
  PlayRootAnimation("ui_anim_levelrepaytag");
}

}  // namespace level
