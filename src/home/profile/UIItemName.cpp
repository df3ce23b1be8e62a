/*
 * Puts a name into a style object that is created under NickNameRoot and replaced whenever the
 * style changes. Size, alignment and text are kept here and handed to each new style, so the
 * setters can be called in any order, before or after there is one. SetName ends the following of
 * the player's own name, which is why SetSelf raises m_isSelf last. While enabled, the component
 * listens for changes of the player's name or style and for styles that finish downloading.
 */
#include "home/profile/UIItemName.h"

#include "engine/ui/Row.h"
#include "home/profile/UIItemCommonHead.h"
#include "player/User.h"
#include "social/TeamManager.h"

namespace home {

using core::EventDispatcher;
using engine::On;
using player::User;
using social::TeamManager;

engine::RectTransform* UIItemName::NickNameRoot() {
  return customNickNameRoot ? customNickNameRoot.Get() : &engine::RectTransform::Ensure(GetNode());
}

UIItemName& UIItemName::SetStyleId(int styleId) {
  m_requestedStyleId = styleId;
  // Ids up to the default one are not checked for readiness and end as the default.
  const bool isThere =
      styleId > User::DEFAULT_NAME_STYLE_ID && UINickNameStyle::IsNickNameStyleAssetReady(styleId);
  // The old style goes first, so that two never stand under the same root.
  TryRecycleNickNameStyle();
  m_styleId = isThere ? styleId : User::DEFAULT_NAME_STYLE_ID;
  constexpr int kPlain = 30015;
  // Only the template changes on a light ground: m_styleId still says default, which the test for
  // a missing style relies on.
  const int shown = isOnLight && m_styleId == User::DEFAULT_NAME_STYLE_ID ? kPlain : m_styleId;
  m_style = UINickNameStyle::Create(shown, &NickNameRoot()->GetNode());
  if (!m_style) return *this;
  // A new style knows nothing of the size and alignment set before. Both come before SetName,
  // because FitContent measures the text there.
  ApplyFontSize();
  m_style->UpdateTextAlignment(ShownAlignment());
  return SetName(m_name);
}

void UIItemName::TryRecycleNickNameStyle() {
  if (m_style) m_style->Recycle();
  m_style = {};
}

UIItemName& UIItemName::SetAlignment(engine::TextAlign to) {
  alignment = to;
  if (m_style) m_style->UpdateTextAlignment(ShownAlignment());
  return *this;
}

engine::TextAlign UIItemName::ShownAlignment() const {
  // The wish in alignment stays untouched and is turned at the time of use: Left becomes Right in
  // a leftwards row, while Center and Right stay.
  const bool changesSides = alignment == engine::TextAlign::Left && engine::Row::IsLeftwards(GetNode());
  return changesSides ? engine::TextAlign::Right : alignment;
}

UIItemName& UIItemName::SetFontSize(float size) {
  enableAutoSize = true;
  // Equal bounds mean one fixed size: with 36 both are 36, and ApplyFontSize takes the branch
  // without auto size.
  autoSizeMinSize = autoSizeMaxSize = size;
  ApplyFontSize();
  return *this;
}
UIItemName& UIItemName::SetFontAutoSize(float minSize, float maxSize) {
  enableAutoSize = true;
  autoSizeMinSize = minSize;
  autoSizeMaxSize = maxSize;
  ApplyFontSize();
  return *this;
}
void UIItemName::ApplyFontSize() {
  // With enableAutoSize off the template keeps its own font size.
  if (!m_style || !enableAutoSize) return;
  if (autoSizeMinSize == autoSizeMaxSize) {
    m_style->SetFontSize(autoSizeMaxSize);
  } else {
    m_style->EnableAutoSize(autoSizeMinSize, autoSizeMaxSize);
  }
}

UIItemName& UIItemName::SetName(std::string name) {
  // Any name given from outside may be somebody else's, so following stops here.
  m_isSelf = false;
  m_name = std::move(name);
  if (!m_style) return *this;
  m_style->SetName(m_name);
  FitContent();
  return *this;
}

void UIItemName::FitContent() {
  constexpr float kWidest = 1000, kHighest = 150;
  engine::RectTransform& root = *NickNameRoot();
  // The root is opened wide before measuring, because GetTextPreferredSize gives no more than the
  // style's place. If that place follows the root, a root left at 120 by a short name would hold a
  // longer one to 120.
  if (enableFitContentWidth) root.SetWidth(kWidest);
  if (enableFitContentHeight) root.SetHeight(kHighest);
  if (!enableFitContentWidth && !enableFitContentHeight) return;
  const engine::Vec2 size = m_style->GetTextPreferredSize(true);
  // Text 420 wide with a maxContentSize of 300 gives 300; with 0 it gives 420.
  if (enableFitContentWidth) root.SetWidth(maxContentSize > 0 ? std::min(size.x, maxContentSize) : size.x);
  if (enableFitContentHeight) root.SetHeight(size.y);
}

// ---------------------------------------------------------------- the player's own

UIItemName& UIItemName::SetSelfName() { return SetName(TeamManager::Instance().GetName()); }
void UIItemName::SetSelf() {
  SetStyleId(User::Instance().GetNameStyleId(User::DEFAULT_NAME_STYLE_ID)).SetSelfName();
  // Last, as both calls above go through SetName, which clears it.
  m_isSelf = true;
}
void UIItemName::SetSelf(int styleId) {
  SetStyleId(styleId).SetAlignment(engine::TextAlign::Left).SetSelfName();
  m_isSelf = true;
}
void UIItemName::OnOwnChanged() {
  if (m_isSelf) SetSelf();
}

// ---------------------------------------------------------------- styles that come later

void UIItemName::OnEnabled() {
  EventDispatcher::AddListener(event::OnAvatarDecorationResourceReady,
                               On<&UIItemName::OnAvatarDecorationResourceReady>(this));
  for (const auto& changed : {social::event::OnTeamNameSetSuccess, social::event::OnChangeHeadNameStyleId})
    EventDispatcher::AddListener(changed, On<&UIItemName::OnOwnChanged>(this));
}
void UIItemName::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnAvatarDecorationResourceReady,
                                  On<&UIItemName::OnAvatarDecorationResourceReady>(this));
  for (const auto& changed : {social::event::OnTeamNameSetSuccess, social::event::OnChangeHeadNameStyleId})
    EventDispatcher::RemoveListener(changed, On<&UIItemName::OnOwnChanged>(this));
}
void UIItemName::OnAvatarDecorationResourceReady(const std::string& groupName) {
  // True when the default is shown in place of a higher id that was asked for.
  const bool isMissing = m_requestedStyleId > m_styleId && m_styleId == User::DEFAULT_NAME_STYLE_ID;
  if (groupName == "namestyle" && isMissing &&
      UINickNameStyle::IsNickNameStyleAssetReady(m_requestedStyleId)) {
    // SetStyleId clears the flag by way of SetName, so it is saved and put back.
    const bool isSelf = m_isSelf;
    SetStyleId(m_requestedStyleId);
    m_isSelf = isSelf;
  }
}

}  // namespace home
