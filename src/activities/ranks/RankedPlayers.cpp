/*
 * Writes a contest's players into three kinds of places: rows of the social list, the banner's
 * rows and the podium. The last two share UIRankedPlayer::Show.
 */
#include "activities/ranks/RankedPlayers.h"

#include <algorithm>

#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "home/profile/UIItemCommonHead.h"
#include "player/User.h"
#include "social/PlayerRow.h"

namespace activities {

void ShowRanked(social::PlayerRow& row, const RankedPlayer& player) {
  row.Show(player, player.rank);
  row.OtherGround.SetActive(!player.isSelf);
  row.SelfGround.SetActive(player.isSelf);
  row.Says_txt->SetString("");
  row.Number_txt->SetString(core::Utils::GetNumberString(player.score));
}

void UIRankedPlayer::Show(const RankedPlayer& player) {
  social::ShowPlayerHead(m_head, HeadRoot.Get(), player);
  NameItem->SetStyleId(player.GetNameStyleId(player::User::DEFAULT_NAME_STYLE_ID)).SetName(player.user_name);
  SelfGround.SetActive(player.isSelf);
  Rank_txt->SetString(std::to_string(player.rank));
  Score_txt->SetString(core::Utils::GetNumberString(player.score));
}

void UIViewRankPodium::ShowPlayers(const RankedPlayers& list, const std::string& scoreText) {
  // Stops at the shorter of the two: with two players and three places, the third place is left
  // untouched.
  for (size_t i = 0; i < std::min(Players.size(), list.size()); ++i) {
    Players[i]->Show(list[i]);
    // Must follow Show, which has just written the bare number here; a scoreText of "{0} levels"
    // puts words around it.
    Players[i]->Score_txt->SetString(
        engine::FormatText(scoreText, core::Utils::GetNumberString(list[i].score)));
  }
}

}  // namespace activities
