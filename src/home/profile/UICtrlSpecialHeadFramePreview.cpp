/*
 * Presents one special frame or name style on the player's own head or name, and on closing may
 * let it fly to a target given by the caller. OnClickClose chooses between the flight and a plain
 * close; the flight ends in EndFlight, which also closes the common reward window. While the page
 * is open, the boards are told to give no merge tips, and OnEnd allows them again.
 */
#include "home/profile/UICtrlSpecialHeadFramePreview.h"

#include "engine/motion/Tween.h"
#include "home/profile/UIItemCommonHead.h"

namespace home {
namespace {

using core::EventDispatcher;

void LetBoardsPointThingsOut(bool isAllowed) {
  EventDispatcher::Notify(event::SetCanMerge3Tips, isAllowed);
  EventDispatcher::Notify(event::SetCanMerge4Tips, isAllowed, 1);
  EventDispatcher::Notify(event::SetCanMergeRushTips, isAllowed);
}

}  // namespace

// Can be asked at any time: without an open window the answer is false.
bool UICtrlSpecialHeadFramePreview::IsTweening() {
  const auto* window = UICtrl();
  return window && window->m_isTweening;
}

void UICtrlSpecialHeadFramePreview::RegisterEvent() {
  AddUIClickEvent(uiview->ContinueButton, [this] { OnClickClose(); });
}

void UICtrlSpecialHeadFramePreview::OnShow() {
  LetBoardsPointThingsOut(false);
  ShowDecoration();
  const std::pair<const ui::Part<ui::SimpleTextMeshPro>&, int> texts[] = {
      {uiview->TitleText, m_data.previewTitleId},
      {uiview->SubTitleText, m_data.previewSubTitleId},
      {uiview->DescriptionText, m_data.previewDescriptionId}};
  // The parts are optional in a layout; those that are absent are passed over.
  for (const auto& [text, id] : texts) {
    if (text) text->SetString(id);
  }
}

void UICtrlSpecialHeadFramePreview::ShowDecoration() {
  const bool isFrame = m_data.previewType == PreviewType::HeadFrame;
  uiview->HeadFrameRoot.SetActive(isFrame);
  uiview->ItemName.SetActive(!isFrame);
  if (!isFrame) {
    uiview->ItemName->SetStyleId(m_data.previewResId).SetAlignment(engine::TextAlign::Center).SetSelfName();
  } else if ((m_head = UIItemCommonHead::OpenUI(uiview->HeadFrameRoot.Get()))) {
    m_head->SetUseSelf();
    m_head->SetFrameIcon(m_data.previewResId, false);
  }
}

// Must choose by the same test as ShowDecoration, or a hidden node would fly.
engine::Node* UICtrlSpecialHeadFramePreview::Decoration() const {
  if (m_data.previewType == PreviewType::HeadFrame) return uiview->HeadFrameRoot.Get();
  return &uiview->ItemName->GetNode();
}

void UICtrlSpecialHeadFramePreview::OnClickClose() {
  // A flight that has begun can't be started again or cut short by a tap.
  if (m_isTweening) return;
  if (m_data.needFlyOnClose) {
    Fly();
  } else {
    Destroy();
  }
}

// Returns true in either case, so the key is used up here even when the page takes no taps.
bool UICtrlSpecialHeadFramePreview::AndroidBackPressed() {
  if (TakesTaps()) OnClickClose();
  return true;
}

void UICtrlSpecialHeadFramePreview::Fly() {
  // Without a target the flight is left out, but the reward window is still told to close.
  if (!m_data.previewTarget) return EndFlight();
  m_isTweening = true;
  uiview->RootCanvasGroup->alpha = 0;
  uiview->EffectRoot.SetActive(false);
  engine::Node* flying = Decoration();
  // The rest has just been made invisible, so DynamicRoot has to lie outside the faded group for
  // the decoration to be seen.
  flying->SetParent(uiview->DynamicRoot.Get(), true);
  // The end scale is a factor on the scale read after the move to the new parent: 0.8 with a
  // previewEndScale of 0.5 ends at 0.4.
  engine::TweenScale(flying, flying->LocalScale() * m_data.previewEndScale, uiview->HeadFrameFlyTime)
      .SetEase(engine::Ease::InOutQuad);
  engine::TweenMoveWorld(flying, m_data.previewTarget->Position(), uiview->HeadFrameFlyTime)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([this] { EndFlight(); });
}

void UICtrlSpecialHeadFramePreview::EndFlight() {
  EventDispatcher::Notify(event::OnForceCloseCommonRewardPop);
  Destroy();
}

void UICtrlSpecialHeadFramePreview::OnEnd() { LetBoardsPointThingsOut(true); }

}  // namespace home
