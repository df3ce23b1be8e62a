/*
 * Writes the coins that a first-try win pays into the rule sentence and, with a plus sign, into
 * the coin label of its window.
 */
#include "level/onehit/UICtrlOneHitWinInstruction.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/onehit/OneHitWinData.h"

namespace level {

void UICtrlOneHitWinInstruction::OnShow() {
  constexpr int kRuleText = 24397;
  const int coins = Poster_OneHitWin::Instance().GetCoins();
  uiview->Instruction_text_simple->SetString(engine::FormatText(config::GameTable::GetStr(kRuleText), coins));
  uiview->Coins->SetString("+" + std::to_string(coins));
}

}  // namespace level
