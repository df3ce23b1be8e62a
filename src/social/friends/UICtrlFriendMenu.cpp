/*
 * Opens a bubble beside a friend's row, from which his achievement wall is opened or he is
 * removed. Each button hands Answer a function with its own copy of the player, so it doesn't lean
 * on m_data when it runs. Removal first puts a question, and only its YesAction reaches FriendMgr.
 */
#include "social/friends/UICtrlFriendMenu.h"

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "social/friends/FriendMgr.h"
#include "social/WordFilter.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace social {

void UICtrlFriendMenu::OpenFor(const PlayerLeaderboardCellData& player, const engine::Node& row) {
  FriendMenuData data;
  data.AttachRect = engine::RectTransform::Of(row);
  data.who = player;
  OpenUI(std::move(data));
}

void UICtrlFriendMenu::RegisterEvent() {
  AddUIClickEvent(uiview->ViewBtn, [this] {
    Answer([who = m_data.who] { activities::OpenWallOf(who, "view_leaderboard"); });
  });
  AddUIClickEvent(uiview->RemoveBtn, [this] { AskToRemove(); });
}

void UICtrlFriendMenu::AskToRemove() {
  constexpr int kTitle = 21824, kQuestion = 21825;
  Answer([who = m_data.who] {
    const std::string question =
        engine::FormatText(config::GameTable::GetStr(kQuestion), WordFilter::WithoutMarkup(who.user_name));
    // YesAction takes a second copy of who, since it may run after this function has returned.
    ui::UICtrlCommonConfirmTip::OpenUI({.Title = kTitle, .ContentStr = question, .YesAction = [who] {
                                          Friends().SendRequestRemoveFriend(who.user_id);
                                        }});
  });
}

}  // namespace social
