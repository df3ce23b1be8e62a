/*
 * Makes room for a second line by shifting the name, and fits the names' area between badge and
 * cup. The name's item is looked up at each call, and steps that need it are skipped when there is
 * none.
 */
#include "ui/widgets/text/GUINamesAdapter.h"

namespace ui {

void GUINamesAdapter::SetData(std::string subTitle) {
  const bool isShown = !subTitle.empty();
  LayoutChildren(isShown);
  if (!m_DySubTitleText) return;
  if (isShown) m_DySubTitleText->SetString(std::move(subTitle));
  m_DySubTitleText->GetNode().SetActive(isShown);
}

void GUINamesAdapter::LayoutChildren(bool showSubTitle) {
  INickName* name = NameItem();
  engine::RectTransform* root = name ? name->NickNameRoot() : nullptr;
  if (!root) return;
  // Kept from the first layout, so repeated calls don't add up the offset.
  if (!m_nameStart) m_nameStart = root->GetAnchoredPosition();
  root->SetAnchoredPosition(*m_nameStart + engine::Vec2{0, showSubTitle ? m_TitleOnlyYOffset : 0});
}

void GUINamesAdapter::ResizeChildren(bool isShowPrefix, bool isShowSuffix) {
  const float prefix = isShowPrefix ? m_PrefixWidth : 0, suffix = isShowSuffix ? m_SuffixWidth : 0;
  // With a start of 10, a width of 300, a badge of 40 and a cup of 50, the area starts at 50 and
  // is 210 wide.
  ResizeChildren(m_StartX + prefix, m_NamesMaxWidth - prefix - suffix);
}

void GUINamesAdapter::ResizeChildren(float x, float width) {
  if (!m_SelfRectTransform) return;
  m_SelfRectTransform->SetAnchoredPosition({x, m_SelfRectTransform->GetAnchoredPosition().y});
  m_SelfRectTransform->SetWidth(width);
  for (const auto& child : m_targetChildren) {
    const float scale = child ? child->GetNode().LocalScale().x : 0;
    // A child scaled by 0.5 needs a width of 420 to cover 210.
    if (scale != 0) child->SetWidth(width / scale);
  }
  if (INickName* name = NameItem()) name->RefreshAfterResize();
}

void GUINamesAdapter::TryRecycleNickNameStyle() {
  if (INickName* name = NameItem()) name->TryRecycleNickNameStyle();
}

}  // namespace ui
