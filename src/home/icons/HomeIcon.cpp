#include "home/icons/HomeIcon.h"

#include "assets/AssetManager.h"
#include "engine/motion/Tween.h"
#include "home/HomePages.h"
#include "home/IdleMovement.h"
#include "ui/popups/AutoPopUIManager.h"

namespace home {

using core::EventDispatcher;
using engine::On;

UIViewIcon& HomeIcon::IconView() const { return static_cast<UIViewIcon&>(*View()); }

void HomeIcon::InitCtrl() {
  GatherParts();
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

// What its template has put side by side grows together; the red mark lies over all of it.
void HomeIcon::GatherParts() {
  engine::Node& icon = IconView().GetNode();
  const std::vector<engine::Node*> parts = icon.Children();
  m_body = engine::Node::Create("Body", &icon);
  engine::RectTransform::Ensure(*m_body).FillParent();
  for (engine::Node* part : parts) part->SetParent(m_body.Get(), false);
  if (const auto& mark = IconView().RedPointFather_obj) mark->SetParent(m_body.Get(), false);
}

bool HomeIcon::HasPrize() const {
  const auto& prize = IconView().RewardOpenRoot_obj;
  return IsAvailable && (m_isPrizeWaiting || (prize && prize->IsActive()));
}

bool HomeIcon::EndsToday() const {
  const UIViewIcon& view = IconView();
  const bool isTold = view.TimePill && view.TimePill->GetNode().IsActive();
  return IsAvailable && isTold && view.TimeLeft > 0 && view.TimeLeft <= UIViewIcon::kLastDay;
}

static constexpr float kLarger = 1.28f;  // the one that shines

// Behind all icons and the strip below the counters, wherever it glides.
static engine::Task<> Follow(engine::Ref<engine::Node> rays, engine::Ref<engine::Node> icon) {
  while (rays && icon) {
    rays->SetActive(icon->IsActiveInHierarchy());
    rays->SetPosition(icon->Position());
    rays->SetLocalScale(kLarger * icon->Parent()->LocalScale().x);
    co_await engine::NextFrame();
  }
  if (rays) rays->Destroy();
}

void HomeIcon::Shine(bool isShining) {
  constexpr float kGrows = 0.25f, kFromEdge = 26;  // or the screen would cut it off
  if (isShining && HasPrize()) IconView().ShowPrizeReady();
  if (std::exchange(m_isShining, isShining) == isShining) return;
  engine::RectTransform& slot = *engine::RectTransform::Of(IconView().GetNode());
  engine::RectTransform& body = *engine::RectTransform::Of(*m_body);
  const engine::Vec2 size = body.Size();
  if (isShining) {  // in a slot that is higher than what it scales
    body.SetAnchors({0.5f, 0.5f});
    body.SetSize(size);
    body.SetAnchoredPosition({m_data.IsLeft() ? kFromEdge : -kFromEdge, 0});
    slot.SetHeight(size.y * kLarger);
  } else {
    slot.SetHeight(size.y);
    body.FillParent();
  }
  engine::KillTweens(m_body.Get());
  engine::TweenScale(m_body.Get(), isShining ? kLarger : 1, kGrows).SetEase(engine::Ease::OutBack);
  engine::Node* side = slot.GetNode().Parent()->Parent();
  engine::Node* page = side->Parent()->Parent();  // it holds the strip, too
  if (!isShining) {
    if (m_rays) m_rays->Destroy();
  } else if ((m_rays = assets::AssetManager::Instantiate("IconRays", page).entity)) {
    m_rays->SetSiblingIndex(0);
    Follow(m_rays, m_body).Start();
  }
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

void HomeIcon::ShowRedPoint(int count, bool hasPrize) {
  m_isPrizeWaiting = hasPrize && count > 0;
  const UIViewIcon& view = IconView();
  view.RedPointFather_obj.SetActive(count != 0);
  if (view.RedPointFather_obj) {
    engine::Node* sign = view.RedPointFather_obj->Find("NewSign");
    const bool isInvited = view.StartBoard_obj && view.StartBoard_obj->IsActive();
    if (sign) sign->SetActive(count < 0 && !isInvited);  // "Join!" says it, too
  }
  view.RedPointCount_obj.SetActive(count > 0);
  if (view.RedPointCount_txt) view.RedPointCount_txt->SetString(std::to_string(count));
}

}  // namespace home
