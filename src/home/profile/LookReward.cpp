/*
 * Shows a newly won look on the player's own head or name, then lets it fly to where he wears it.
 * OnShow fills the page and may put a frame on at once; a tap on the button leads to Wear, which
 * puts the frame on in any case and starts the flight. For that the head at home is raised, and
 * OnEnd lowers it again when the page goes.
 */
#include "home/profile/LookReward.h"

#include "app/device/AudiosManager.h"
#include "engine/motion/Tween.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "home/UICtrlUserProperty.h"
#include "social/TeamManager.h"

namespace home {
namespace {

constexpr int kShownAudio = 612;
constexpr float kToHeadTime = 0.6f, kHeadSize = 0.35f;

// Frames that are hard to get stay on.
void WearFrame(int frameId) {
  social::TeamManager& looks = social::TeamManager::Instance();
  const auto* worn = GameTable::HeadIconChooseTableAsset.LookupByIcon(looks.GetFrameId());
  // A worn id without a row in the table counts as replaceable. SetHead takes head and frame
  // together, so the present head is handed back with the new frame.
  if (!worn || worn->Type != HeadIconType::restrictedFrame) looks.SetHead(looks.GetHeadId(), frameId);
}

// Null unless the home page, its bar and the bar's view are all there, so callers may use View()
// unchecked.
UICtrlUserProperty* HeadAtHome() {
  const UICtrlHomepage* home = UICtrlTab::HomePageCtrl();
  UICtrlUserProperty* bar = home ? home->UserProperty() : nullptr;
  return bar && bar->View() ? bar : nullptr;
}

}  // namespace

void LookReward::RegisterEvent() {
  AddUIClickEvent(Parts().EquipBtn, [this] { Wear(); });
}

void LookReward::OnShow() {
  m_isFlying = false;
  Parts().BgImg->color = m_data.bgColor;
  // A name style goes first: when one is given, OnShow passes over a frame or badge in the same
  // data.
  Parts().ItemName.SetActive(m_data.nameStyleId > 0);
  if (m_data.nameStyleId > 0) {
    Parts().ItemName->SetStyleId(m_data.nameStyleId).SetAlignment(engine::TextAlign::Center).SetSelfName();
  } else {
    if (m_data.frameId > 0) WearFrame(m_data.frameId);
    if (auto* head = UIItemCommonHead::OpenUI(Parts().HeadRoot.Get())) {
      head->SetUseSelf();
      if (m_data.frameId > 0) head->SetFrameIcon(m_data.frameId, false);
      if (m_data.badgeId > 0) head->SetAvatarBadgeIcon(m_data.badgeId);
    }
  }
  app::AudiosManager::Instance().PlayOneShot(kShownAudio);
}

void LookReward::Wear() {
  // The exchange sets the flag and yields its old value, so a second tap during the flight does
  // nothing.
  if (std::exchange(m_isFlying, true)) return;
  social::TeamManager& looks = social::TeamManager::Instance();
  if (m_data.frameId > 0) looks.SetHead(looks.GetHeadId(), m_data.frameId);  // he has asked for it
  UICtrlUserProperty* bar = HeadAtHome();
  if (!bar) return Destroy();                                   // there is nothing to fly to
  const bool isInView = UICtrlTab::HomePageCtrl()->IsActive();  // else it flies to home's tab
  if (isInView) bar->RaiseHead(true);
  const engine::Vec3 to =
      isInView ? bar->View()->HeadRoot->Position() : UICtrlTab::UICtrl()->TabPosition(EnTabTag::enHome);
  engine::Node* look = Parts().Look.Get();
  engine::TweenScale(look, kHeadSize, kToHeadTime).SetEase(engine::Ease::InOutQuad);
  // Both tweens last equally long, so the look has shrunk just as it arrives. The Ref tells the
  // callback whether the page still exists.
  engine::TweenMoveWorld(look, to, kToHeadTime)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([page = engine::Ref(this)] {
        if (page) page->Destroy();
      });
}

void LookReward::OnEnd() {
  if (UICtrlUserProperty* bar = HeadAtHome()) bar->RaiseHead(false);
}

}  // namespace home
