#include "ui/core/UIItemBase.h"

#include <utility>

#include "engine/motion/Animation.h"
#include "ui/core/GUIManager.h"
#include "ui/core/OwnedTap.h"

namespace ui {

UIItemBase::~UIItemBase() {
  GUIManager::RecycleTimer(this);
}

// Its parts have gone already, though it stays until the end of the frame.
void UIItemBase::OnEnding() { EndListening(); }

void UIItemBase::EndListening() {
  for (const auto& [key, remove] : std::exchange(m_listening, {})) remove();
}

void UIItemBase::OnCreated() { FillOnce(); }

// A widget in a window that isn't shown yet is used before it is created.
void UIItemBase::FillOnce() {
  if (!Root()) FillParts(GetNode());
}

void UIItemBase::SetParent(engine::Node* parent, bool needStayPosition) {
  FillOnce();
  GetNode().SetLocalScale(1);
  GetNode().SetLocalPosition({});
  GetNode().SetParent(parent, needStayPosition);
  Show();
}

void UIItemBase::Show() {
  GetNode().SetActive(true);
  m_isHide = false;
}

void UIItemBase::Hide() {
  m_isHide = true;
  RecycleTimer();
  GetNode().SetActive(false);
}

void UIItemBase::Recycle(float delay) {
  Hide();
  AssetBehaviour::Recycle(delay);
}

void UIItemBase::OnFixed() {
  if (!m_isHide) Tick();
}

void UIItemBase::RegisterTimer(float delayTime, std::function<void()> endAction) {
  GUIManager::RegisterTimer(this, delayTime, std::move(endAction));
}
void UIItemBase::RecycleTimer() { GUIManager::RecycleTimer(this); }

float UIItemBase::PlayRootAnimation(engine::Ref<engine::Animation> rootAnim, std::string_view clipName,
                                    std::function<void()> callback) {
  if (!rootAnim || !rootAnim->Has(clipName)) {
    if (callback) callback();
    return 0;
  }
  const float length = rootAnim->Play(clipName);
  RegisterTimer(length, std::move(callback));
  return length;
}

void UIItemBase::AddUIClickEvent(engine::Ref<GUIButton> btn, UIEventListener::VoidDelegate del) {
  if (btn) btn->Add(OwnedTap{this, del});
}
void UIItemBase::AddUIClickEvent(engine::Ref<GUIButton> btn, std::function<void()> del) {
  if (btn) btn->Add(OwnedTap{this, [del = std::move(del)](engine::Node*) { del(); }});
}
void UIItemBase::RemoveUIClickEvent(engine::Ref<GUIButton> btn) {
  if (btn) btn->Remove();
}

}  // namespace ui
