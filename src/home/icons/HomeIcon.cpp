#include "home/icons/HomeIcon.h"

#include "home/HomePages.h"
#include "home/IdleMovement.h"
#include "ui/popups/AutoPopUIManager.h"

namespace home {

using core::EventDispatcher;
using engine::On;

UIViewIcon& HomeIcon::IconView() const { return static_cast<UIViewIcon&>(*View()); }

void HomeIcon::InitCtrl() {
  AddUIClickEvent(IconView().ClickResponse_obj, [this] {
    if (!IsAvailable) return;
    if (m_data.IconHelper) ui::AutoPopUIManager::Instance().CancelInvitations(*m_data.IconHelper);
    OnClickBtn();
  });
  AddEvent(event::OnCollectIconEffectPassed, On<&HomeIcon::OnCollectIconEffectPassed>(this));
  AddEvent(event::OnHomePageIconStartAnim, On<&HomeIcon::StartAnim>(this));
  AddEvent(event::TabPageToHomeShow, On<&HomeIcon::StartAnim>(this));
  AddEvent(event::TabPageToHomeHide, On<&HomeIcon::PauseAndResetAni>(this));
  OnInit();
  StartAnim();
}

void HomeIcon::OnEnd() { m_idle.Cancel(); }

void HomeIcon::DynamicDestroy() const {
  EventDispatcher::Notify(event::OnHomePageIconDynamicChange, false, m_data.Type);
}

void HomeIcon::SetSiblingIndex(int index) { IconView().GetNode().SetSiblingIndex(index); }

// Icons stand still while they gather.
void HomeIcon::OnCollectIconEffectPassed(bool isToCome) {
  if (isToCome) {
    PauseAndResetAni();
  } else {
    StartAnim();
  }
}

void HomeIcon::StartAnim() {
  PauseAndResetAni();
  const IdleMovement movement{.clips = IdleAnimBox(), .firstWait = m_data.WaitingTime, .pause = m_data.CD};
  MoveNowAndThen(IconView().Root_animation, movement, m_idle.Token()).Start();
}

void HomeIcon::PauseAndResetAni() {
  m_idle.Cancel();
  if (!IconView().Root_animation) return;
  IconView().Root_animation->Rewind();
  IconView().Root_animation->Sample();
  IconView().Root_animation->Stop();
}

void HomeIcon::ShowRedPoint(int count) {
  IconView().RedPointFather_obj.SetActive(count != 0);
  if (IconView().RedPointCount_txt)
    IconView().RedPointCount_txt->SetString(count > 0 ? std::to_string(count) : "!");
}

}  // namespace home
