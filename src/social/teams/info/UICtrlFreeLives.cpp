/*
 * Draws the lives that the team has sent and gives them to the player one by one, or shows the way
 * to the team when there are none. Render reads TeamHelp, M3UnionInfo and LifeManager afresh each
 * time and keeps nothing, so the refresh event and the end of unlimited lives simply call it
 * again. A tap on a row goes to Claim, which checks everything anew, because the rows may be older
 * than the player's state. Closing and going to the team both end the window through Answer, but
 * pass on different callbacks of the window's data.
 */
#include "social/teams/info/UICtrlFreeLives.h"

#include <algorithm>

#include "analytics/Report.h"
#include "home/HomePages.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/lives/UIItemLives.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "ui/widgets/ButtonColor.h"

namespace social {

using player::User;
using rewards::LifeManager;

void UICtrlFreeLives::RegisterEvent() {
  AddUIClickEvent(uiview->RequestBtn, [this] {
    analytics::Report("Addlife_Save_Request_Click");
    GoToTeam();
  });
  AddUIClickEvent(uiview->JoinBtn, [this] {
    analytics::Report("Addlife_Save_Join_Click");
    GoToTeam();
  });
  AddEvent(event::OnRefreshTabLife, ui::On<&UICtrlFreeLives::Render>(this));
}

void UICtrlFreeLives::OnShow() {
  const size_t count = TeamHelp::Instance().FreeLives().size();
  const bool hasTeam = M3UnionInfo::Instance().HasUnion();
  analytics::Report("Addlife_Save_Show", {{"savelife_num", std::to_string(count)},
                                          {"life_num", std::to_string(User::Instance().Lives.Get())},
                                          {"life_max", std::to_string(User::CapOfLife())},
                                          {"page_from", "Add2life"},
                                          {"page_name", count > 0 ? "morelife"
                                                        : hasTeam ? "nolife_team"
                                                                  : "nolife_noteam"}});
  Render();
}

void UICtrlFreeLives::Render() {
  constexpr int kAskText = 21214, kJoinText = 21215, kFor = 10008, kUnlimitedFor = 961382;
  const std::vector<FreeTeamLive> lives = TeamHelp::Instance().FreeLives();
  const bool hasTeam = M3UnionInfo::Instance().HasUnion();
  const bool isUnlimited = LifeManager::Instance().IsUnlimitLife();
  // Decides only the colour of the buttons: with a cap of 5, 4 lives give green and 5 gray. A gray
  // button still takes taps, and Claim then tells the player why he gets nothing.
  const bool canTake = !isUnlimited && User::Instance().Lives < User::CapOfLife();
  // A heart with 0 would say that he has none at all.
  uiview->Lives_txt_simple.SetActive(!lives.empty() || isUnlimited);
  uiview->Lives_txt_simple->SetString(lives.empty() ? "∞" : std::to_string(lives.size()));
  uiview->Time.SetActive(isUnlimited);
  uiview->Desc_txt1->SetString(lives.empty() ? kFor : kUnlimitedFor);
  uiview->Well.SetActive(!lives.empty());
  uiview->LiveReceive_obj.SetActive(lives.empty());
  uiview->NoFreeLives_txt_simple->SetString(hasTeam ? kAskText : kJoinText);
  uiview->RequestBtn.SetActive(hasTeam);
  uiview->JoinBtn.SetActive(!hasTeam);
  uiview->List->CreateCells(int(lives.size()), [&](int i, engine::Node& cell) {
    FreeLivesRow row;
    row.FillParts(cell);
    row.Name_txt->SetString(lives[size_t(i)].liveFrom);
    ui::SetButtonColor(*row.Claim_btn, canTake ? "green" : "gray");
    // The row remembers the reply's id, not its index, since the list may have changed by the time
    // of the tap. The id is copied because the local list is gone once Render returns.
    row.Claim_btn->Add(
        [this, reply = lives[size_t(i)].replyId](engine::Node* button) { Claim(reply, button->Position()); });
  });
}

void UICtrlFreeLives::Tick() {
  if (IsClosing || !uiview->Time->IsActive()) return;
  // When the unlimited time has run out, one full Render hides Time and colours the buttons again;
  // after that the check above ends each Tick early.
  if (!LifeManager::Instance().IsUnlimitLife()) return Render();
  uiview->RemainTime_txt1_simple->SetString(rewards::LivesTimeText());
}

// The life is the player's, and gone from the list, before its heart flies.
void UICtrlFreeLives::Claim(const std::string& replyId, const engine::Vec3& from) {
  constexpr int kUnlimitedText = 21082, kFullText = 21061, kLivesItem = 17;
  if (LifeManager::Instance().IsUnlimitLife()) return TellTeamPlayer(kUnlimitedText);
  if (User::Instance().Lives >= User::CapOfLife()) return TellTeamPlayer(kFullText);
  const std::vector<FreeTeamLive> lives = TeamHelp::Instance().FreeLives();
  const auto life = std::ranges::find(lives, replyId, &FreeTeamLive::replyId);
  // A second tap on a row whose life has already been taken finds no such id and adds nothing.
  if (life == lives.end()) return;
  analytics::Report("Addlife_Save_Claim_Click", {{"life_num", std::to_string(User::Instance().Lives.Get())},
                                                 {"life_max", std::to_string(User::CapOfLife())}});
  LifeManager::Instance().AddLives(1, "teamhelp");
  // The index comes from the list fetched above, so nothing may reorder TeamHelp's list between
  // that call and this one.
  TeamHelp::Instance().RemoveFreeLiveByIndex(int(life - lives.begin()));
  rewards::RewardMoveManager::Instance().StartMove(
      {.ItemId = kLivesItem, .OriPos = from, .IconSprite = "ui_common_heart"});
}

void UICtrlFreeLives::OnClickClose() {
  Answer([data = m_data] { data.GoOn(); });
}

// Where he asks for some: he doesn't play now.
void UICtrlFreeLives::GoToTeam() {
  // The callback for leaving without a life runs first, if there is one, and only then does the
  // page change.
  Answer([without = m_data.without] {
    if (without) without();
    core::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
  });
}

}  // namespace social
