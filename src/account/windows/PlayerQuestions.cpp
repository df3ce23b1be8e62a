#include "account/windows/PlayerQuestions.h"

#include "engine/base/Format.h"

namespace account {

void PlayerState::Show(const AccountBasicInfo& player) const {
  level_txt->SetString(engine::Format("Level: {0}", player.MaxLevel));
  gold_txt->SetString(engine::Format("{0}", player.GoldCount));
}

}  // namespace account
