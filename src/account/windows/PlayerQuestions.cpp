/*
 * Writes one player's level and coins into the part that the comparing and confirming windows
 * share.
 */
#include "account/windows/PlayerQuestions.h"

#include "core/utils/Texts.h"

namespace account {

void PlayerState::Show(const AccountBasicInfo& player) const {
  constexpr int kLevelText = 10131;
  level_txt->SetStringFormat(kLevelText, player.MaxLevel);
  gold_txt->SetString(core::Utility::Number2Thousand(player.GoldCount));
}

}  // namespace account
