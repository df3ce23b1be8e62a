/*
 * Keeps a small badge with the multiplier on the home icon of the boost's host. RefreshBoostBadge
 * decides whether and where it shows; it is called on show, by two events and from Tick. Tick also
 * moves the badge along with the icon and plays the arrival when the news has been seen.
 */
#include "activities/merge/boost/UICtrlMergeBoostBadge.h"

#include "activities/merge/boost/MergeBoostManager.h"
#include "activities/merge/boost/UICtrlMergeBoostActivate.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "home/icons/UICtrlHomePageIconGroup.h"
#include "ui/popups/CommonAnimationManager.h"

namespace activities {

using engine::On;

void UICtrlMergeBoostBadge::RegisterEvent() {
  AddEvent(event::MergeBoostStateChanged, On<&UICtrlMergeBoostBadge::OnMergeBoostStateChanged>(this));
  AddEvent(home::event::OnRebuildHomepageLayout, On<&UICtrlMergeBoostBadge::RefreshBoostBadge>(this));
}

engine::Node* UICtrlMergeBoostBadge::Host() const {
  IMergePassActivity* host = MergeBoostManager::GetBoostableHost();
  // Null if there is no host, and also if the host has no icon at home just now.
  return host ? home::UICtrlHomePageIconGroup::IconAtHome(host->Event().IconType()) : nullptr;
}

void UICtrlMergeBoostBadge::RefreshBoostBadge() {
  const auto& badge = uiview->MergeBoostBadge_img;
  // Pending until the popup has been shown in this run, and also while it is still open, so the
  // badge doesn't appear before the popup is gone.
  m_isPending = !MergeBoostData::Instance().hasPoppedThisCycle || UICtrlMergeBoostActivate::UICtrl();
  const bool isActive = !m_isPending && MergeBoostManager::Instance().IsBoostActive();
  m_icon = isActive ? Host() : nullptr;
  badge.SetActive(bool(m_icon));
  if (!m_icon) return;
  badge->GetNode().SetParent(m_icon->Parent());  // above all icons there
  badge->GetNode().SetAsLastSibling();
  badge->sprite = assets::AssetManager::LoadSprite(
      engine::Format("ui_homepage_mergeboost_times_{}", MergeBoostManager::BoostMultiplier()));
}

// It stays on the icon wherever that moves.
void UICtrlMergeBoostBadge::Tick() {
  constexpr float kLeft = -64, kUp = 60;  // what waits is told at the right
  constexpr float kBetweenLooks = 1;
  if (m_isPending) {
    // While pending this is asked on each tick. The effect plays in the one tick where waiting
    // ends and the badge has really come up.
    RefreshBoostBadge();
    if (!m_isPending && uiview->MergeBoostBadge_img->GetNode().IsActive()) PlayBoostArriveEffect();
  }
  engine::Node& badge = uiview->MergeBoostBadge_img->GetNode();
  m_untilLook -= engine::Time::StepLength();
  // The badge is on but its icon is gone, as when the home page was built anew. That is handled at
  // once and doesn't wait for the next look.
  const bool hasLostIcon = badge.IsActive() && !m_icon;
  if (hasLostIcon || m_untilLook <= 0) {
    m_untilLook = kBetweenLooks;
    // Host() goes through the activities, so a change of host is looked for just once a second,
    // while the position below is set on each tick.
    if (hasLostIcon || m_icon.Get() != Host()) RefreshBoostBadge();
  }
  if (m_icon) badge.SetPosition(m_icon->ToWorld({kLeft, kUp, 0}));
}

void UICtrlMergeBoostBadge::PlayBoostArriveEffect() {
  constexpr int kLandAudio = 221;
  constexpr float kHop = 0.4f, kSeconds = 0.4f;
  engine::TweenPunchScale(&uiview->MergeBoostBadge_img->GetNode(), {kHop, kHop, 0}, kSeconds, 3);
  app::AudiosManager::Instance().PlayOneShot(kLandAudio);
  // Tick calls this right after a refresh has put the badge on an icon, so Host() has one to give.
  ui::CommonAnimationManager::Instance().AnimationCollect(Host());
}

}  // namespace activities
