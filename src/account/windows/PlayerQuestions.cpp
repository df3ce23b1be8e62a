#include "account/windows/PlayerQuestions.h"

namespace account {

void PlayerState::Show(const AccountBasicInfo& player) const {
  constexpr int kLevelText = 10131;
  level_txt->SetStringFormat(kLevelText, player.MaxLevel);
  gold_txt->SetString(std::to_string(player.GoldCount));
}

}  // namespace account
