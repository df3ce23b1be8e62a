/*
 * Fills the album's smaller windows, from the start of a round to the prize boxes, a single card,
 * a badge and the bigger packs. The two prize windows prepare their content first and then let
 * RewardWindow::OnShow() go on with it. The card and badge windows work out their buttons from
 * what the player has at that moment. What should follow a tap there goes to Answer() as a
 * function with its own copy of the id, so it needs nothing from the window.
 */
#include "cards/ui/CardWindows.h"

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "cards/M3CardMgr.h"
#include "cards/ui/CardGifts.h"
#include "cards/ui/UICtrlCollectCardsCardBook.h"
#include "config/GameTable.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/tabs/TabNews.h"
#include "home/UICtrlTab.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/CopyFlight.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace cards {

using assets::AssetManager;

// Shared by the gift box and the badge window that follows it, so that both have the same
// background.
constexpr engine::Color kAlbum = engine::Color::Hex(0x5B4FC9);

void UICtrlCollectCardsStart::OnShow() {
  CollectCardsMgr& manager = CollectCardsMgr::Instance();
  uiview->TitleTxt->SetString(manager.GetContentDictionaryID(CollectCardsContentType::PopTitle));
  uiview->Desc_txt->SetString(manager.GetContentDictionaryID(CollectCardsContentType::PopDesc));
  uiview->Clock->InitTime(manager.RemainTime());
  manager.OnCollectCardsStartShown();
}

void BookComplete::OnShow() {
  const auto* book = config::GameTable::CollectCardBookTableAsset.Lookup(m_data.BoxLevel);
  auto& view = static_cast<UIViewCollectCardsBookComplete&>(Parts());
  // A number that isn't in the table leaves pictures and name as they are; the reward is shown all
  // the same.
  if (book) {
    const CollectCardsMgr& manager = CollectCardsMgr::Instance();
    view.BookGround->sprite = AssetManager::LoadSprite(manager.GetCardBgName(*book));
    view.BookImage->sprite = AssetManager::LoadSprite(manager.GetBookIconName(*book));
    view.NameTxt->SetString(manager.GetSkinBookNameID(*book));
  }
  RewardWindow::OnShow();
}

// The new badge is worn at once, and seen last. The box has the number of the round that it ends.
void GiftBoxReward::OnShow() {
  m_badge = 0;
  // The test does the work as well, which holds because it runs exactly once for each reward. A
  // badge leaves the list, so the base class won't show it among the other prizes; that is why it
  // is landed here by hand. Its icon id stays in m_badge for OnEnd(), and with several badges the
  // last one counts.
  std::erase_if(m_data.RewardDataList, [this](const rewards::RewardData& reward) {
    if (!reward.IsBadge()) return false;
    m_badge = reward.GetBoostData()->IconId;
    player::User::Instance().AddNewAndEquipBadge(m_badge);
    rewards::DelayRewardManager::Instance().Land({reward});
    return true;
  });
  constexpr int kTitle = CollectCardsContentType::FinishingTitle;
  // Title, look and colour have to be in m_data before RewardWindow::OnShow() runs.
  m_data.TitleStrId = CollectCardsMgr::Instance().GetContentDictionaryID(kTitle, m_data.BoxLevel);
  m_data.BoxLook = m_data.BoxLevel > 1 ? "prize_box_gold" : "prize_box_gift_red";  // as the album shows it
  m_data.BgColor = kAlbum;
  RewardWindow::OnShow();
}

void GiftBoxReward::OnEnd() {
  RewardWindow::OnEnd();
  // 0 means that the box brought no badge, and then no window follows.
  if (m_badge > 0) UICtrlCollectCardsBadgeReward::OpenUI({.badgeId = m_badge, .bgColor = kAlbum});
}

// ---------------------------------------------------------------- a card

void UICtrlCollectCardsCardTips::RegisterEvent() {
  uiview->Card->OnClickCard = [this](int) { OnClickClose(); };
  AddUIClickEvent(uiview->GiveBtn,
                  [this] { Answer([id = m_data] { UICtrlCollectCardsSendCard::OpenUI(id); }); });
  AddUIClickEvent(uiview->AskBtn, [this] {
    Answer([id = m_data] {
      // The card book is closed first, and only then is the team asked.
      UICtrlCollectCardsCardBook::CloseUI();
      M3CardMgr::Instance().AskTeam(id);
    });
  });
  AddUIClickEvent(uiview->GrayBtn, [this] {
    constexpr int kOnlyOneText = 22260, kAllGivenText = 22263, kNoTeamText = 22259, kAskedText = 22258;
    const int copies = CollectCardsData::Instance().GetCardNumber(m_data);
    const bool isInTeam = social::M3UnionInfo::Instance().HasUnion();
    // ShowBtns() shows this button only if giving or asking is barred, so the number of copies is
    // enough to find the reason. Two or more: no gift can go now. One: it is no double. None:
    // without a team there is nobody to ask, and within one only the wait since the last request
    // is left as a reason.
    const int why = copies > 1    ? kAllGivenText
                    : copies == 1 ? kOnlyOneText
                    : isInTeam    ? kAskedText
                                  : kNoTeamText;
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(why));
  });
}

// Tells where a missing card can be found, or whether the doubles of an owned one must be kept. A
// card that the table lacks gets the plain text for missing or held.
static int DescriptionOf(int cardId) {
  constexpr int kHeldText = 22265, kMissingText = 22264, kKeptText = 930381;
  constexpr int kInLargePacksText = 930380, kInRoyalPacksText = 930382;
  const auto* card = config::GameTable::CollectCardTableAsset.Lookup(cardId);
  const CollectCardsData& data = CollectCardsData::Instance();
  if (!data.HaveCard(cardId)) {
    // Asked before the test for diamond cards, which could match this card as well and would give
    // it the other text.
    if (cardId == data.GetCurrentDiamondRareCardId()) return kInRoyalPacksText;
    return card && CollectCardConfigExtend::IsDiamondCard(*card) ? kInLargePacksText : kMissingText;
  }
  // Only from the second copy on: a single one gets the plain text even if its kind can't be
  // given.
  const bool isKept =
      card && data.GetCardNumber(cardId) > 1 && !CollectCardConfigExtend::CanGiftOrRequest(*card);
  return isKept ? kKeptText : kHeldText;
}

void UICtrlCollectCardsCardTips::OnShow() {
  uiview->Card->InitData(m_data);
  uiview->DescTxt->SetString(DescriptionOf(m_data));
  ShowBtns();
}

// Runs at opening and again from the clock, so everything is read anew and a gray button can turn
// into one that works.
void UICtrlCollectCardsCardTips::ShowBtns() {
  constexpr int kGiveText = 22262, kAskText = 20999;
  CollectCardsData& data = CollectCardsData::Instance();
  const bool isMissing = CollectCardsMgr::Instance().IsRequestableCard(m_data);
  const bool canAsk =
      isMissing && data.GetRequestCardCoolDown() == 0 && social::M3UnionInfo::Instance().HasUnion();
  const auto* card = config::GameTable::CollectCardTableAsset.Lookup(m_data);
  const bool isGift = card && CollectCardConfigExtend::CanGiftOrRequest(*card) && data.HaveCard(m_data);
  const bool isDouble = isGift && data.GetCardNumber(m_data) > 1;
  const bool canGive = M3CardMgr::Instance().CanGive(m_data);
  // A missing card waits for the next request, a double for the next gift. A single copy has no
  // wait, for time alone doesn't make it a double.
  const int64_t wait = isMissing ? data.GetRequestCardCoolDown() : isDouble ? data.GetSendCardCoolDown() : 0;
  // A double with a wait of 90 that can't be given now gets the gray button with kGiveText and a
  // clock that starts at 90.
  const bool isLater = (isMissing && !canAsk) || (isGift && !canGive);
  uiview->GiveBtn.SetActive(canGive);
  uiview->AskBtn.SetActive(canAsk);
  uiview->GrayBtn.SetActive(isLater);
  uiview->GrayTxt->SetString(isMissing ? kAskText : kGiveText);
  uiview->CountDownClock.SetActive(isLater && wait > 0);
  if (isLater && wait > 0) uiview->CountDownClock->InitTime(double(wait), [this] { ShowBtns(); });
}

// ---------------------------------------------------------------- a badge

void UICtrlCollectCardsBadgePop::RegisterEvent() {
  AddUIClickEvent(uiview->GreenBtn, [this] {
    Answer([id = m_data.badgeId] {
      social::TeamManager& looks = social::TeamManager::Instance();
      // Works as a switch: the badge being worn is taken off by setting 0, while another one
      // replaces it.
      looks.SetAvatarBadge(looks.GetAvatarBadge() == id ? 0 : id);
    });
  });
  AddUIClickEvent(uiview->GrayBtn, [] {
    constexpr int kNotYetText = 22307;
    ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kNotYetText));
  });
}

void UICtrlCollectCardsBadgePop::OnShow() {
  constexpr int kPutOn = 22304, kTakeOff = 22306;
  const int id = m_data.badgeId;
  const auto* row = home::GameTable::HeadIconChooseTableAsset.Lookup(id);
  // Without a row for the badge, name and tip keep the text they had.
  if (row) uiview->BadgePopName->SetString(row->NameId);
  if (row) uiview->BadgeTips->SetString(row->TipsId);
  uiview->BadgeIcon->sprite = home::GameTable::HeadIconTableAsset.GetIcon(id);
  const bool isOwned = player::UserAvatarData::Instance().badgeList.Contains(id);
  uiview->GreenBtn.SetActive(m_data.isFromBackpack && isOwned);
  uiview->GrayBtn.SetActive(m_data.isFromBackpack && !isOwned);
  uiview->GreenBtnText->SetString(social::TeamManager::Instance().GetAvatarBadge() == id ? kTakeOff : kPutOn);
  uiview->UnActivite.SetActive(!m_data.isFromBackpack);
  // From the backpack the window ends with its buttons. Elsewhere both are hidden, and the head
  // with the badge is shown instead; it is opened once and then reused.
  if (m_data.isFromBackpack) return;
  if (!m_head) m_head = home::UIItemCommonHead::OpenUI(uiview->HeadRoot.Get());
  if (!m_head) return;
  m_head->SetUseSelf();
  m_head->SetAvatarBadgeIcon(id);
}

void UICtrlXLCardPop::OnShow() { uiview->Clock->InitTime(CollectCardsMgr::Instance().GetXLRemainTime()); }

// Its clock goes to the album's tab, and runs on there.
void UICtrlXLCardPop::OnClickClose() {
  Answer([this] {
    constexpr float kScaleThere = 0.66f;
    const home::UICtrlTab* shell = home::UICtrlTab::UICtrl();
    // The place is null if there is no shell to ask for the tab's clock. The news for the tabs is
    // handed over as the flight's next step and isn't sent here directly.
    rewards::FlyCopy(uiview->Clock->GetNode(),
                     {.place = shell ? shell->TabClock(home::EnTabTag::enCollection) : nullptr,
                      .hold = 0.5f,
                      .landingScale = kScaleThere,
                      .then = [] { core::EventDispatcher::Notify(home::event::OnTabNews); }});
  });
}

}  // namespace cards
