/*
 * Makes and draws a single card for the pages that show it. SpawnByTier picks the template and
 * gives the card its tier, which Refresh needs to ask for the wins still missing. The owner then
 * sets a tap handler if it wants one, and calls Refresh to choose the look.
 */
#include "events/supercards/UIItemSuperCardLevelBase.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "ui/core/GUIManager.h"

namespace events {

UIItemSuperCardLevelBase* UIItemSuperCardLevelBase::SpawnByTier(int tier, engine::Node* parent) {
  if (tier < 0 || tier >= ActivitySuperCardBuffMgr::TIER_COUNT) return nullptr;
  // Tiers count from 0 and templates from 1: tier 0 takes "UIItemSuperCardLevel1".
  const std::string name = engine::Format("UIItemSuperCardLevel{}", tier + 1);
  auto* card = ui::GUIManager::Instance().AddUIItem<UIItemSuperCardLevelBase>(name, parent);
  if (!card) return nullptr;
  card->TierIndex = tier;
  card->SetInfo({});
  const SuperCardBuffTableData* row = ActivitySuperCardBuffMgr::GetTierCard(tier);
  if (row) card->NormalNameText->SetString(row->NameId);
  return card;
}

void UIItemSuperCardLevelBase::Refresh(State state) {
  m_state = state;
  LockBlack.SetActive(state == State::Locked);
  Lock.SetActive(state == State::Locked);
  constexpr int kWinsText = 913321;
  const int wins = ActivitySuperCardBuffMgr::Instance().GetWinsTo(TierIndex);  // 0: it is about to open
  WinsText.SetActive(state == State::Locked && wins > 0);
  WinsText->SetString(engine::FormatText(config::GameTable::GetStr(kWinsText), wins));
  MenuPlayLock.SetActive(state == State::MenuPlayLocked);
  // The button needs both a handler and a won card. SetInfo doesn't touch it, so a Refresh has to
  // follow.
  InfoBtn.SetActive(m_onInfoClicked && state == State::Unlocked);
}

void UIItemSuperCardLevelBase::SetInfo(std::function<void()> onInfoClicked) {
  m_onInfoClicked = std::move(onInfoClicked);
  NormalBgBtn->interactable = m_onInfoClicked != nullptr;
  // SetInfo runs at spawning and again from an owner. Without the removal, click handlers would
  // pile up.
  RemoveUIClickEvent(NormalBgBtn.Get());
  AddUIClickEvent(NormalBgBtn.Get(), [this] {
    if (m_onInfoClicked && m_state == State::Unlocked) m_onInfoClicked();
  });
}

void UIItemSuperCardLevelBase::PlayUnlock() {
  constexpr float kLockBreaks = 0.35f;  // seconds
  // The card starts out locked whatever it showed before, and turns to won 0.35 seconds into the
  // effect.
  Refresh(State::Locked);
  UnlockEffect->Play();
  engine::TweenPunchScale(&GetNode(), {0.16f, 0.16f, 0}, 0.7f, 5, 0.6f);
  RegisterTimer(kLockBreaks, [this] { Refresh(State::Unlocked); });
}

void UIItemSuperCardLevelBase::Recycle(float delay) {
  engine::KillTweens(&GetNode(), true);
  // The handler may point to the page that set it, so it must not outlive the card's use there.
  m_onInfoClicked = nullptr;
  UIItemBase::Recycle(delay);
}

}  // namespace events
