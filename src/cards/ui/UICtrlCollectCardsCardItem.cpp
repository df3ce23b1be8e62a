/*
 * Draws one card and plays its small animations. InitData shows it as the album has it,
 * InitSimpleCardData as if it were held, and both go through ShowCard, which picks the pictures
 * and puts the card back to its plain front. Face-down state, star, giver and chosen mark are
 * therefore set after one of these two calls, or they are lost. TurnDown and TurnOver belong
 * together, as the first remembers what the second brings back.
 */
#include "cards/ui/UICtrlCollectCardsCardItem.h"

#include "assets/AssetManager.h"
#include "cards/CollectCardsMgr.h"
#include "cards/ui/CardWindows.h"
#include "config/GameTable.h"
#include "engine/motion/Tween.h"
#include "home/profile/UIItemCommonHead.h"
#include "social/PlayerRow.h"

namespace cards {

using engine::Color;
using engine::Node;

// What a card is made of: the rarer, the more of it shines.
static std::string MetalOf(const CollectCardTableData& card) {
  constexpr int kRoyalStars = 5, kSilverStars = 4;
  const int type = CollectCardConfigExtend::GetEffectiveCardType(card);
  // The type goes before the stars, so a gold card with 2 stars is still gold. The word returned
  // becomes the end of sprite names, so each one needs its pictures.
  if (type == CollectCardConfigExtend::CardTypeGold) return "gold";
  if (type == CollectCardConfigExtend::CardTypeDiamond) return "diamond";
  return card.StarLv >= kRoyalStars ? "royal" : card.StarLv >= kSilverStars ? "silver" : "paper";
}

void UICtrlCollectCardsCardItem::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(CardBtn, [this] {
    // Looked at when tapped, so the handler may be set after creation. With one set, the card
    // neither opens large nor loses its sign of being new.
    if (OnClickCard) return OnClickCard(m_cardId);
    UICtrlCollectCardsCardTips::OpenUI(m_cardId);
    CollectCardsData::Instance().TryDeleteNewCard({m_cardId});
    NewCardGo.SetActive(false);
  });
}

void UICtrlCollectCardsCardItem::InitData(int cardId) {
  m_cardId = cardId;
  const CollectCardsData& data = CollectCardsData::Instance();
  const int copies = data.GetCardNumber(cardId);
  ShowCard(copies > 0);
  // From the second copy on, the number of doubles takes the place of this sign.
  NewCardGo.SetActive(copies == 1 && data.newCardList.Contains(cardId));
  RefreshCardNumber();
}

void UICtrlCollectCardsCardItem::InitSimpleCardData(int cardId) {
  m_cardId = cardId;
  ShowCard(true);
  NewCardGo.SetActive(false);
  NumberRootGo.SetActive(false);
}

void UICtrlCollectCardsCardItem::RefreshCardNumber() {
  const int copies = CollectCardsData::Instance().GetCardNumber(m_cardId);
  m_isRepeatCard = copies > 1;
  NumberRootGo.SetActive(m_isRepeatCard);
  // The first copy isn't a double: 3 copies read "+2".
  if (m_isRepeatCard) RepeatCardNumberTxt->SetString("+" + std::to_string(copies - 1));
}

// Overrides what InitData found, so it must come after it. RefreshCardNumber would set the flag
// from the album again.
void UICtrlCollectCardsCardItem::ShowAsNew() {
  m_isRepeatCard = false;
  NewCardGo.SetActive(true);
}

void UICtrlCollectCardsCardItem::ShowCard(bool isHeld) {
  if (!Root()) FillParts(GetNode());  // in a list that isn't shown yet
  const auto* card = config::GameTable::CollectCardTableAsset.Lookup(m_cardId);
  const auto* book = card ? config::GameTable::CollectCardBookTableAsset.Lookup(card->BookID) : nullptr;
  // An unknown card or book leaves the pictures and parts as they were.
  if (!book) return;
  const CollectCardsMgr& manager = CollectCardsMgr::Instance();
  const std::string metal = MetalOf(*card);
  const auto sprite = [](const std::string& name) { return assets::AssetManager::LoadSprite(name); };
  // A held gold card gets "ui_collectcards_frame_gold", a missing one "ui_collectcards_frame_gap"
  // whatever its metal.
  Frame->sprite = sprite("ui_collectcards_frame_" + (isHeld ? metal : "gap"));
  const bool isRare = isHeld && metal != "paper";
  Rare.SetActive(isRare);
  if (isRare) Rare->sprite = sprite("ui_collectcards_rare_" + metal);
  Ground->sprite = sprite(manager.GetCardSceneName(*book));
  Ground.SetActive(isHeld);
  CardIcon->sprite = sprite(manager.GetCardIconName(*card));
  // For a gap, a dark tint at 16% opacity leaves just a faint trace of the picture.
  CardIcon->color = isHeld ? Color(1, 1, 1, 1) : Color::Hex(0x1A0F04, 0.16f);
  CardNameTxt->SetString(config::GameTable::GetStr(manager.GetSkinCardNameID(*card)));
  CardNameTxt->color = Color::Hex(isHeld ? 0x27406B : 0x8A5A2B);
  Shine.SetActive(isHeld && (metal == "gold" || metal == "diamond"));
  for (size_t i = 0; i < Stars.size(); ++i) {
    Stars[i]->GetNode().SetActive(int(i) < card->StarLv);
    Stars[i]->color = isHeld ? Color(1, 1, 1, 1) : Color(1, 1, 1, 0.55f);
  }
  // Undoes what TurnDown, BecomeStar, ShowGiver or a choice left on a card that is used again.
  Front.SetActive(true);
  Back.SetActive(false);
  Chosen.SetActive(false);
  Star.SetActive(false);
  Giver.SetActive(false);
}

void UICtrlCollectCardsCardItem::ShowGiver(const social::SocialPlayer& giver) {
  Giver.SetActive(true);
  constexpr int kPlayerText = 21224;
  // A copy, so that the name can be filled in when it is empty; the head is still drawn from the
  // giver as passed.
  social::SocialPlayer named = giver;
  if (named.user_name.empty()) named.user_name = config::GameTable::GetStr(kPlayerText);
  social::ShowPlayerName(*GiverName, named, CollectCardsMgr::Instance().GetDefaultNickNameStyleID());
  social::ShowPlayerHead(m_giverHead, GiverHeadRoot.Get(), giver);
}

void UICtrlCollectCardsCardItem::Recycle(float delay) {
  if (m_giverHead) m_giverHead->Recycle();
  m_giverHead = nullptr;
  // The handler may hold a pointer to its window, so it must not stay on a card that goes to
  // another user.
  OnClickCard = {};
  GetNode().SetLocalAngle(0);
  UIItemBase::Recycle(delay);
}

// The front lies below already, so that its picture is there when it is turned up. What sticks out waits.
void UICtrlCollectCardsCardItem::TurnDown() {
  m_sticksOut.clear();
  for (Node* part : {Shine.Get(), NewCardGo.Get()}) {
    // Remembers just the parts that were visible. Otherwise TurnOver would light the shine on a
    // paper card.
    if (!part->IsActive()) continue;
    m_sticksOut.push_back(part);
    part->SetActive(false);
  }
  Back.SetActive(true);
}

engine::Task<> UICtrlCollectCardsCardItem::TurnOver(engine::CancelToken) {
  constexpr float kHalf = 0.14f;
  // Ends at the size it began with, whatever that was. The back is taken away at width 0, when the
  // card is seen edge-on and the change can't be noticed.
  const engine::Vec3 size = GetNode().LocalScale();
  co_await engine::TweenScale(&GetNode(), {0, size.y * 1.08f, 1}, kHalf).SetEase(engine::Ease::InQuad);
  for (Node* part : m_sticksOut) part->SetActive(true);
  Back.SetActive(false);
  co_await engine::TweenScale(&GetNode(), size, kHalf).SetEase(engine::Ease::OutBack);
}

// The front stays hidden until ShowCard runs again.
void UICtrlCollectCardsCardItem::BecomeStar() {
  Front.SetActive(false);
  Star.SetActive(true);
  Star->SetLocalScale(0.2f);
  engine::TweenScale(Star.Get(), 1, 0.3f).SetEase(engine::Ease::OutBack);
}

}  // namespace cards
