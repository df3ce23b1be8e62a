/*
 * Takes a row of boosters through its stages: Show opens the slots while there are none and
 * refills them at later showings, PlayOpenAni and OnOpened start timed steps, and OnUnlock follows
 * the guide. The unlock state read in Show decides whether the row is seen, whether a guide opens
 * and when the reminders begin. Delays run on the clock handed to the constructor. Show has to
 * come first, since the other steps work on the group and slots that it stores.
 */
#include "level/windows/before/PreBoosters.h"

#include <algorithm>

#include "boosters/cards/UICtrlBoostItemPre.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/RemoteSettings.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"

namespace level {
namespace {

using boosters::PlayersPreBoosters;
using boosters::UICtrlBoostItemPre;

constexpr float kBetweenReminders = 0.12f, kBeforeGuide = 0.2f;  // seconds
constexpr float kLeastOpening = 1;                               // until the reminders begin

float Play(const ui::Part<engine::Animation>& animation, const char* clip) {
  return animation ? animation->Play(clip) : 0;
}

}  // namespace

void PreBoosterRow::Show(const ui::Part<PreBoostGroup>& group) {
  m_group = group ? &*group : nullptr;
  if (!m_group) return;
  const auto& places = m_group->BoostGoData_List;
  if (m_boostCtrlList.empty()) {
    for (const auto& place : places) {
      auto* slot = place->Pos ? UICtrlBoostItemPre::OpenChildUI(place->Pos.Get()) : nullptr;
      if (slot) m_boostCtrlList.push_back(slot);
    }
  }
  for (size_t i = 0; i < m_boostCtrlList.size(); ++i) m_boostCtrlList[i]->OnInitBoost(int(places[i]->Type));
  m_unlock = PlayersPreBoosters::UnlockDue();
  // Also true for an empty list, so a row without slots is hidden unless an unlock is due.
  const bool isForLater = std::ranges::all_of(m_boostCtrlList, [](auto* slot) { return slot->IsLocked(); });
  // A row of locks tells nothing.
  group.SetActive(!isForLater || m_unlock != PlayersPreBoosters::Unlock::None);
  m_isWaitGuide = m_unlock != PlayersPreBoosters::Unlock::None;
  m_isAddSelectedItem = true;
  // Taps are kept away only for an unlock by level; OnOpened's timer lets them through again.
  m_group->LimitClickPanel_obj.SetActive(m_unlock == PlayersPreBoosters::Unlock::ByLevel);
}

void PreBoosterRow::PlayOpenAni() {
  if (m_boostCtrlList.empty()) return;
  // A missing or shorter clip still leaves a second: 0.4 gives 1, while 1.5 stays 1.5.
  const float length = std::max(kLeastOpening, Play(m_group->BoostGroupAni, "ui_anim_booster_Icon_open"));
  m_after(length, [this] {
    // After a purchase the reminders wait for OnUnlock, which starts them when its own clip has
    // ended.
    if (m_unlock != PlayersPreBoosters::Unlock::ByPurchase) RemindPlayerSelectBoost();
  });
}

void PreBoosterRow::OnOpened() {
  if (!IsWaitingForGuide()) return;
  m_after(kBeforeGuide, [this] {
    m_group->LimitClickPanel_obj.SetActive(false);
    // Asked again, because OnGuideShown can clear the flag during the delay.
    if (!IsWaitingForGuide()) return;
    engine::Node& row = *m_group->Root();
    engine::Node& first = m_boostCtrlList.empty() ? row : m_boostCtrlList.front()->View()->GetNode();
    PlayersPreBoosters::OpenGuide(row, first, m_unlock);
  });
}

void PreBoosterRow::OnUnlock() {
  const bool isPurchase = m_unlock == PlayersPreBoosters::Unlock::ByPurchase;
  const std::vector<int> counts = PlayersPreBoosters::UnlockAll();
  for (size_t i = 0; i < std::min(counts.size(), m_boostCtrlList.size()); ++i) {
    m_boostCtrlList[i]->UpdateCountInUI(counts[i]);
  }
  const char* clip = isPurchase ? "ui_anim_boostlimted_unlock" : "ui_anim_booster_unlock";
  m_after(m_group ? Play(m_group->BoostGroupAni, clip) : 0, [this, isPurchase] {
    core::EventDispatcher::Notify(event::OnUnlockAniDone);
    m_unlock = PlayersPreBoosters::Unlock::None;
    if (isPurchase) RemindPlayerSelectBoost();
  });
}

// ---------------------------------------------------------------- reminders

// For a player who fails the newest level again and again.
bool PreBoosterRow::IsRemindDue() const {
  const BoostPreGameRemind remind = BoostPreGameRemind::Get();
  player::User& user = player::User::Instance();
  return remind.isOn && user.OpenLevel() >= remind.minLevel &&
         !rewards::LifeManager::Instance().CheckIsNoLife() && user.OpenLevel() == user.MaxLevel &&
         user.MaxLevelFailCount() >= remind.continuousFail;
}

// The boosters that the player has pulse one after the other, until one is chosen.
void PreBoosterRow::RemindPlayerSelectBoost() {
  for (UICtrlBoostItemPre* slot : m_boostCtrlList) slot->PlayLimitedBoostSelectAnim();
  if (m_hasReminded || !IsRemindDue()) return;
  m_hasReminded = true;
  int index = 0;
  for (UICtrlBoostItemPre* slot : m_boostCtrlList) {
    // A slot passed over takes no turn: counts of 2, 0 and 1 make the first pulse at 0 and the
    // third at 0.12 seconds.
    if (slot->IsUnlimited() || slot->Count() < 1) continue;
    m_after(kBetweenReminders * float(index++), [this, slot] {
      // Looked up when the timer fires and not when it is set, so that a choice made meanwhile
      // stops the pulses still to come.
      const bool isOneChosen =
          std::any_of(m_boostCtrlList.begin(), m_boostCtrlList.end(),
                      [](const auto& each) { return !each->IsUnlimited() && each->IsCurrentSelected(); });
      if (!isOneChosen) slot->PlayRemindAni();
    });
  }
}

void PreBoosterRow::AddUnlimtedBoosts() {
  // The first call after Show clears the flag, so a second one in the same showing adds nothing.
  if (!std::exchange(m_isAddSelectedItem, false)) return;
  for (UICtrlBoostItemPre* slot : m_boostCtrlList) slot->AddUnlimtedBoostToList();
}

void PreBoosterRow::Close() {
  for (UICtrlBoostItemPre* slot : m_boostCtrlList) slot->CloseRemindEffect();
  m_hasReminded = false;
}

}  // namespace level
