/*
 * Shows a request for a card in the team's chat, lets the player answer it with a double, and lets
 * him ask for a card himself. Shows() decides which messages get such a bubble, and OnMessage()
 * relies on that. Help passes through the gift confirmation before M3CardMgr::Help() is called.
 * His own request goes from AskTeamForCard() through the choice window to M3CardMgr::AskTeam(),
 * and the card is checked once more on the way.
 */
#include "cards/ui/TeamCards.h"

#include "analytics/Report.h"
#include "cards/CollectCardsMgr.h"
#include "cards/M3CardMgr.h"
#include "cards/ui/CardGifts.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/time/TimeUtils.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamMembers.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace cards {

using social::M3ChatInfo;

// ---------------------------------------------------------------- a request

bool UICtrlTeamDialogRequireCard::Shows(const M3ChatInfo& message) {
  // A card id that the table lacks gets no bubble, and neither does any request while the album is
  // switched off.
  const int id = message.request_info.card_info.id;
  return message.Asks(social::HelpRequest::Card) && config::GameTable::CollectCardTableAsset.Lookup(id) &&
         CollectCardsMgr::Instance().GetActivitySwitch();
}

void UICtrlTeamDialogRequireCard::RegisterEvent() {
  AddUIClickEvent(uiview->HelpBtn_btn, [this] {
    const M3ChatInfo* message = Message();
    if (!message) return;
    social::SocialPlayer mate;
    // Whoever asked may have left the team since. Then the other fields keep their defaults, and
    // the name comes from the message in either case.
    if (const auto* member = social::TeamMembers::Instance().Find(message->user_id)) mate = *member;
    mate.user_name = message->user_name;
    analytics::Report("Team_CardDonate_Click",
                      {{"page_name", "card_" + std::to_string(message->request_info.card_info.id)}});
    // The whole message is copied, since this bubble may show another one by the time the player
    // confirms.
    const auto help = [request = *message] { M3CardMgr::Instance().Help(request); };
    UICtrlCollectCardsSendCardConfirm::OpenUI({message->request_info.card_info.id, mate, false, help});
  });
  AddUIClickEvent(uiview->GraySendBtn, [this] {
    if (const M3ChatInfo* message = Message()) TellWhyNot(message->request_info.card_info.id);
  });
}

void UICtrlTeamDialogRequireCard::TellWhyNot(int cardId) {
  constexpr int kNoDoubleText = 22282, kNoGiftsLeftText = 22263, kGoneText = 22738;
  CollectCardsData& data = CollectCardsData::Instance();
  // The order matters: with fewer than 2 copies he has no double, however many gifts are left.
  // With 2 copies and no gift left, the day's limit is the reason. If neither applies, the request
  // itself is gone.
  social::TellTeamPlayer(data.GetCardNumber(cardId) < 2 ? kNoDoubleText
                         : data.GetCanSendCardNum() < 1 ? kNoGiftsLeftText
                                                        : kGoneText);
}

void UICtrlTeamDialogRequireCard::OnMessage(const M3ChatInfo& message) {
  constexpr int kNeedsText = 930360, kGivenText = 930361;
  uiview->Card->InitSimpleCardData(message.request_info.card_info.id);
  const bool canHelp = M3CardMgr::Instance().CanHelp(message);
  uiview->HelpBtn_btn.SetActive(canHelp);
  // Open means that nobody has helped yet. While it is open, the player's own request shows the
  // clock and a mate's shows the gifts left; afterwards neither is seen.
  const bool isOpen = message.user_id_helped.empty();
  uiview->GraySendBtn.SetActive(!canHelp && !message.IsOwn() && isOpen);
  uiview->GiftsLeft_txt.SetActive(!message.IsOwn() && isOpen);
  uiview->GiftsLeft_txt->SetString(GiftsLeftToday());
  uiview->Clock.SetActive(message.IsOwn() && isOpen);
  m_until = message.time + core::TimeUtils::Day2Second;
  // Called at once, so that the clock doesn't show an earlier message's time until the next
  // second. It reads m_until, which must be set before.
  OnSecond();
  if (!message.user_id_helped.empty()) return uiview->Says_txt->SetString(kGivenText);
  const auto* card = config::GameTable::CollectCardTableAsset.Lookup(message.request_info.card_info.id);
  const int name = CollectCardsMgr::Instance().GetSkinCardNameID(*card);  // there, as Shows() says
  uiview->Says_txt->SetStringFormat(kNeedsText, config::GameTable::GetStr(name));
}

void UICtrlTeamDialogRequireCard::OnSecond() {
  ChatBubble::OnSecond();
  // A request lasts a day: one made 23 hours ago has 86400 - 82800 = 3600 seconds left.
  uiview->Clock_txt->SetString(core::TimeUtils::GetFormatCountDownStr(double(m_until - social::TeamNow())));
}

// ---------------------------------------------------------------- what the player asks for

void UICtrlCollectCardsRequestCard::OnShow() {
  CardChoice::OnShow();
  analytics::Report("Team_CardRequest_Show");
}

std::vector<int> UICtrlCollectCardsRequestCard::CardsOf(const CollectCardBookTableData& book) const {
  return CollectCardsMgr::Instance().GetRequestableCardIds(book);
}

bool UICtrlCollectCardsRequestCard::Use(int cardId) {
  // Checked again, because the card may have arrived while the window was open. With false the
  // window stays, and CardChoice shows its toast.
  if (!CollectCardsMgr::Instance().IsRequestableCard(cardId)) return false;
  Answer([cardId] { M3CardMgr::Instance().AskTeam(cardId); });
  return true;
}

bool CanAskTeamForCard() {
  CollectCardsMgr& album = CollectCardsMgr::Instance();
  return album.GetActivitySwitch() && album.HasAnyRequestableCard() &&
         CollectCardsData::Instance().GetRequestCardCoolDown() == 0;
}

void AskTeamForCard() {
  constexpr int kWaitText = 22258, kNoneText = 23969, kAllThereText = 24169;
  const bool isFull = CollectCardsData::Instance().IsComplete();
  analytics::Report("Team_CardRequest_Button_Click");
  const bool mustWait = CollectCardsData::Instance().GetRequestCardCoolDown() > 0;
  if (CanAskTeamForCard()) {
    UICtrlCollectCardsRequestCard::OpenUI();
  } else {
    // A full album is named before the wait, since waiting would bring nothing there. kNoneText is
    // left for when neither holds: no missing card can be asked for, or the album is switched off.
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(isFull     ? kAllThereText
                                                            : mustWait ? kWaitText
                                                                       : kNoneText));
  }
}

}  // namespace cards
