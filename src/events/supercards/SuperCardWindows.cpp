/*
 * Runs the page with all the cards and the page for one of them. As the main page is shown, it
 * asks the manager for a card that is new to the player and keeps it locked. Once the opening
 * animation ends, the page either points to the description first or unlocks that card and
 * explains it. m_guideTier carries the new card through these steps until EndGuide reports it as
 * shown and sets it back to -1.
 */
#include "events/supercards/SuperCardWindows.h"

#include "assets/ResourcePool.h"
#include "config/GameTable.h"
#include "home/HomepageManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {
namespace {

using ui::CommonGuideHelper;
using ui::EnGuideType;
using State = UIItemSuperCardLevelBase::State;

constexpr int kCollectText = 913317, kAllWonText = 913320, kNewCardText = 913322;

}  // namespace

// ---------------------------------------------------------------- all three

UICtrlSuperCardMain* UICtrlSuperCardMain::OpenBeforeLevel() {
  // The level's own window opens from the callback, so it follows this page instead of lying over
  // it.
  return OpenUI({}, [] { level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enNone); });
}

void UICtrlSuperCardMain::RegisterEvent() {
  AddUIClickEvent(uiview->Des_btn, [this] { OnClickDescription(); });
  AddUIClickEvent(uiview->Play_btn, [this] {
    // Going on to play also counts as having seen the new card, so it is marked before the page is
    // left.
    EndGuide();
    Answer([] { home::HomepageManager::Instance().ClickLevelBtn(); });
  });
  AddEvent(ui::event::OnCommonGuideClose, engine::On<&UICtrlSuperCardMain::OnGuideClosed>(this));
  for (const auto& root : uiview->ItemLevelRoots) {
    const int tier = int(m_levelCards.size());
    auto* card = UIItemSuperCardLevelBase::SpawnByTier(tier, root.Get());
    if (card) card->SetInfo([this, tier] { OnCardInfoClicked(tier); });
    // A card that could not be made is stored as null all the same. The index in the list is the
    // tier, and ShowNewCard relies on that.
    m_levelCards.push_back(card);
  }
}

void UICtrlSuperCardMain::OnShow() {
  m_isPlayingUnlockAnim = false;
  m_guideTier = Cards().GetGuideTier();
  // A new card must still look locked here, so that ShowNewCard can open it. If tier 1 is new,
  // only tier 0 is shown as won, though the manager already counts two.
  const int seen = m_guideTier >= 0 ? m_guideTier : Cards().GetUnlockedTierCount();
  for (const auto& card : m_levelCards) {
    if (card) card->Refresh(card->TierIndex < seen ? State::Unlocked : State::Locked);
  }
  uiview->Says->SetString(Cards().GetUnlockedTierCount() < Cards().TIER_COUNT ? kCollectText : kAllWonText);
  // While the cards have time left the clock shows that, otherwise the time left of the activity.
  const double cardsStay = Cards().GetRemainTime();
  InitCommonClock(uiview->Clock.Get(), cardsStay > 0 ? cardsStay : Cards().RemainTime(), "Clock_New_Red");
}

void UICtrlSuperCardMain::OnOpenAnimationEnd() {
  if (m_guideTier < 0) return;
  // The rules come before the first new card. Once they are marked as seen, a new card opens at
  // once.
  Cards().IsFirstGuideShowed() ? ShowNewCard() : GuideToDescription();
}

// The back key takes the hand away: he goes on without the rules, and sees them another time.
void UICtrlSuperCardMain::OnGuideClosed(EnGuideType type) {
  // Only a rules guide that was closed without the flag being set counts as left out.
  // OnClickDescription sets the flag first and so does not end up here.
  const bool isLeftOut = type == EnGuideType::enSuperCardInfo && !Cards().IsFirstGuideShowed();
  if (isLeftOut && IsActive() && m_guideTier >= 0) ShowNewCard();
}

// Without words: they stand there, and a bubble would hide the cards.
void UICtrlSuperCardMain::GuideToDescription() {
  CommonGuideHelper::StartGuide({.Type = EnGuideType::enSuperCardInfo,
                                 .ResponseArea = &engine::RectTransform::Ensure(uiview->Des_btn->GetNode())});
}

void UICtrlSuperCardMain::ShowNewCard() {
  constexpr float kCardOpens = 0.9f;  // seconds
  // m_guideTier must not be -1 here; both callers check that. The reference is copied because the
  // timer below needs it later.
  const auto card = m_levelCards[size_t(m_guideTier)];
  if (!card) return EndGuide();
  card->PlayUnlock();
  // TakesTaps refuses taps while this is set, so no other page can be opened over the card during
  // its 0.9 seconds.
  m_isPlayingUnlockAnim = true;
  RegisterTimer(kCardOpens, [this, card] {
    m_isPlayingUnlockAnim = false;
    CommonGuideHelper::StartGuide({.Type = EnGuideType::enSuperCardSelectGuide,
                                   .ResponseArea = &engine::RectTransform::Ensure(card->GetNode()),
                                   .ContentTxt = config::GameTable::GetStr(kNewCardText),
                                   .IsShowSkip = true,
                                   .EndAct = [self = engine::Ref<UICtrlSuperCardMain>(this)] {
                                     if (self) self->EndGuide();
                                   }});
  });
}

// The exchange lets a card be reported once: a second call passes -1, as does a call when nothing
// was new.
void UICtrlSuperCardMain::EndGuide() { Cards().MarkTierUnlockGuideShown(std::exchange(m_guideTier, -1)); }

void UICtrlSuperCardMain::OnCardInfoClicked(int tier) {
  if (!TakesTaps()) return;
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  UICtrlSuperCardBuffInfo::OpenUI({tier});
}

// This page makes room for the other one and then comes back.
void UICtrlSuperCardMain::OnClickDescription() {
  // Only a tap made while the guide points here marks the rules as seen. This must come before the
  // guide is closed, or OnGuideClosed would take it for one left out and start the new card.
  if (CommonGuideHelper::IsType(EnGuideType::enSuperCardInfo)) Cards().MarkGuideShowed();
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  HideUI();
  UICtrlSuperCardInstruction::OpenUI({}, [self = engine::Ref<UICtrlSuperCardMain>(this)] {
    if (self) self->Show();
  });
}

void UICtrlSuperCardMain::OnClickClose() {
  EndGuide();
  UICtrlBase::OnClickClose();
}

// ---------------------------------------------------------------- one of them

void UICtrlSuperCardBuffInfo::OnShow() {
  auto* card = UIItemSuperCardLevelBase::SpawnByTier(m_data.tier, uiview->ItemRoot.Get());
  if (card) card->Refresh(State::Unlocked);
  const SuperCardBuffTableData* row = ActivitySuperCardBuffMgr::GetTierCard(m_data.tier);
  // Without a row the card itself is still shown, but name, text and scene are left as they are.
  if (!row) return;
  uiview->NameText->SetString(row->NameId);
  uiview->DescText->SetString(row->InfoId);
  engine::Node* video = assets::ResourceUIPool::Instance().Pop(row->VideoName, uiview->VideoRoot.Get());
  if (video) video->SetActive(true);
}

}  // namespace events
