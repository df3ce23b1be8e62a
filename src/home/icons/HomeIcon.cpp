#include "home/icons/HomeIcon.h"

#include "core/time/Countdown.h"
#include "home/HomePages.h"

namespace home {

using app::EventDispatcher;
using engine::On;

UIViewIcon& HomeIcon::IconView() const { return static_cast<UIViewIcon&>(*View()); }

void HomeIcon::InitCtrl() {
  AddUIClickEvent(IconView().ClickResponse_obj, [this] {
    if (IsAvailable) OnClickBtn();
  });
  AddEvent(event::OnCollectIconEffectPassed, On<&HomeIcon::OnCollectIconEffectPassed>(this));
  AddEvent(event::OnHomePageIconStartAnim, On<&HomeIcon::StartAnim>(this));
  AddEvent(event::TabPageToHomeShow, On<&HomeIcon::StartAnim>(this));
  AddEvent(event::TabPageToHomeHide, On<&HomeIcon::PauseAndResetAni>(this));
  OnInit();
}

void HomeIcon::OnEnd() { m_idle.Cancel(); }

void HomeIcon::DynamicDestroy() const {
  EventDispatcher::Notify(event::OnHomePageIconDynamicChange, false, m_data.Type);
}

void HomeIcon::SetSiblingIndex(int index) { IconView().GetNode().SetSiblingIndex(index); }

void HomeIcon::OnCollectIconEffectPassed(bool isToCome) {
  if (!isToCome) StartAnim();
}

void HomeIcon::StartAnim() {
  PauseAndResetAni();
  if (IconView().Root_animation && !IdleAnimBox().empty()) MoveNowAndThen(m_idle.Token()).Start();
}

void HomeIcon::PauseAndResetAni() {
  m_idle.Cancel();
  if (!IconView().Root_animation) return;
  IconView().Root_animation->Rewind();
  IconView().Root_animation->Sample();
  IconView().Root_animation->Stop();
}

engine::Task<> HomeIcon::MoveNowAndThen(engine::CancelToken) {
  constexpr float kShortestWait = 1;  // whatever the table says, home comes to rest in between
  const std::vector<std::string_view> clips = IdleAnimBox();
  co_await engine::Seconds(m_data.WaitingTime);
  for (size_t i = 0;; ++i) {
    co_await engine::Seconds(IconView().Root_animation->Play(clips[i % clips.size()]));
    co_await engine::Seconds(std::max(m_data.CD, kShortestWait));
  }
}

void HomeIcon::ShowCountDown(double seconds) {
  const std::string text = core::TimeUtils::GetFormatCountDownStr(seconds);
  if (IconView().CountDownTime_txt) IconView().CountDownTime_txt->SetString(text);
}

void HomeIcon::ShowRedPoint(int count) {
  IconView().RedPointFather_obj.SetActive(count > 0);
  if (IconView().RedPointCount_txt) IconView().RedPointCount_txt->SetString(std::to_string(count));
}

}  // namespace home
