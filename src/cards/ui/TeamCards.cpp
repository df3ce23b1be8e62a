#include "cards/ui/TeamCards.h"

#include "cards/CollectCardsMgr.h"
#include "cards/M3CardMgr.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "social/teams/TeamMembers.h"

namespace cards {

using social::M3ChatInfo;
using social::M3UnionMember;

// ---------------------------------------------------------------- a request

bool UICtrlTeamDialogRequireCard::Shows(const M3ChatInfo& message) {
  const int id = message.request_info.card_info.id;
  return message.Asks(social::HelpRequest::Card) && config::GameTable::CollectCardTableAsset.Lookup(id) &&
         CollectCardsMgr::Instance().GetActivitySwitch();
}

void UICtrlTeamDialogRequireCard::RegisterEvent() {
  AddUIClickEvent(uiview->HelpBtn_btn, [this] {
    if (const M3ChatInfo* message = Message()) M3CardMgr::Instance().Help(M3ChatInfo(*message));
  });
}

void UICtrlTeamDialogRequireCard::OnMessage(const M3ChatInfo& message) {
  constexpr int kNeedsText = 930360, kGivenText = 930361;
  uiview->Card->InitSimpleCardData(message.request_info.card_info.id);
  uiview->HelpBtn_btn.SetActive(M3CardMgr::Instance().CanHelp(message));
  uiview->Says_txt->SetString(message.user_id_helped.empty() ? kNeedsText : kGivenText);
}

// ---------------------------------------------------------------- a member who gets a card

std::vector<const M3UnionMember*> UICtrlCollectCardsSendCard::Mates() {
  std::vector<const M3UnionMember*> mates;
  for (const M3UnionMember& member : social::TeamMembers::Instance().List()) {
    if (member.user_id != social::OwnUserId() && !member.IsApplicant()) mates.push_back(&member);
  }
  return mates;
}

void UICollectCardsSendCardItem::RegisterEvent() {
  AddUIClickEvent(uiview->GiveBtn, [this] {
    const auto* window = UICtrlCollectCardsSendCard::UICtrl();
    const auto mates = UICtrlCollectCardsSendCard::Mates();
    if (window && Index >= 0 && size_t(Index) < mates.size()) {
      M3CardMgr::Instance().Give(mates[size_t(Index)]->user_id, window->CardId());
    }
  });
}

void UICollectCardsSendCardItem::OnRefresh() {
  const auto mates = UICtrlCollectCardsSendCard::Mates();
  if (Index < 0 || size_t(Index) >= mates.size()) return;
  constexpr int kLevelText = 10131;
  uiview->Row->Show(*mates[size_t(Index)], 0);
  uiview->Row->Says_txt->SetStringFormat(kLevelText, mates[size_t(Index)]->main_level);
}

void UICtrlCollectCardsSendCard::RegisterEvent() {
  AddEvent(event::SendCardSuccess, ui::On<&UICtrlCollectCardsSendCard::OnSent>(this));
}
void UICtrlCollectCardsSendCard::InitCtrl() {
  uiview->FriendList->InitWithIndex(int(Mates().size()), 0, [](engine::Node* root) {
    return UICollectCardsSendCardItem::OpenChildUI(root);
  });
}
void UICtrlCollectCardsSendCard::OnShow() {
  constexpr int kLimitText = 22261;
  uiview->Card->InitSimpleCardData(m_data);
  const int left = CollectCardsData::Instance().GetCanSendCardNum();
  uiview->LimitTxt->SetString(engine::FormatText(config::GameTable::GetStr(kLimitText), std::to_string(left),
                                                 std::to_string(CollectCardsData::kMostGifts)));
  uiview->FriendList->RefreshCount(int(Mates().size()));
}

}  // namespace cards
