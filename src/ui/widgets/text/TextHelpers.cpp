/*
 * Helpers that work on labels from outside: they set looks and text, pass on taps and adjust
 * sizes. They share no state. Two of them gather the labels below their node once, in OnCreated,
 * so labels added later are not reached.
 */
#include "ui/widgets/text/TextHelpers.h"

#include <algorithm>

namespace ui {

// ---------------------------------------------------------------- colours

const UITextColor::Style* UITextColor::GetStyle(int style) const {
  // The test for an empty list must come first, as NormalizeColor answers 1 even then.
  return m_ColorStyles.empty() ? nullptr : &m_ColorStyles[size_t(NormalizeColor(style) - 1)];
}

void UITextColor::Apply(engine::Ref<SimpleTextMeshPro> text, int style) const {
  const Style* chosen = GetStyle(style);
  if (!text || !chosen) return;
  text->SetMaterial(chosen->Material);
  engine::Color color = chosen->FontColor;
  if (color.a <= 0) {  // never filled in
    const bool isBlack = color.r <= 0 && color.g <= 0 && color.b <= 0;
    // A color with an alpha of 0 can't be meant as invisible here: black becomes the default
    // color, and any other, such as red, becomes opaque.
    color = isBlack ? engine::Color() : color.WithAlpha(1);
  }
  text->color = color;
}

void UITextColor::SetContent(std::string text, int style) const {
  ApplyStyle(style);
  if (m_Target) m_Target->SetString(std::move(text));
}

void UITextColor::SetContent(int textId, int style) const {
  ApplyStyle(style);
  // An id of 0 or less changes the style and leaves the text.
  if (m_Target && textId > 0) m_Target->SetString(textId);
}

// ---------------------------------------------------------------- many labels

template <class T, class Apply>
void GUITextMeshProGroup::Change(std::optional<T>& last, T value, const Apply& apply) {
  // A repeated value is not written again, even if a label was changed by other code in between.
  if (last == value) return;
  last = value;
  for (const auto& text : m_texts) {
    if (text) apply(*text, value);
  }
}

void GUITextMeshProGroup::SetText(std::string text) {
  Change(m_lastText, std::move(text),
         [](SimpleTextMeshPro& label, const std::string& t) { label.SetString(t); });
}
void GUITextMeshProGroup::SetDictionaryId(int id) {
  Change(m_lastDictionaryId, id, [](SimpleTextMeshPro& label, int i) { label.SetString(i); });
}
void GUITextMeshProGroup::SetTextFontSize(int size) {
  Change(m_lastFontSize, size, [](SimpleTextMeshPro& label, int s) { label.fontSize = float(s); });
}

void GUITextMeshProGroup::OnCreated() {
  for (SimpleTextMeshPro* label : GetNode().AllInChildren<SimpleTextMeshPro>(true)) m_texts.push_back(label);
  // Until now there were no labels, so Change could just remember the values. Each is taken out
  // before it is set again, or Change would skip it as a repeat. An id is applied after a text and
  // so wins over it; the size comes last, after any size from the dictionary.
  if (auto text = std::exchange(m_lastText, {})) SetText(*text);
  if (auto id = std::exchange(m_lastDictionaryId, {})) SetDictionaryId(*id);
  if (auto size = std::exchange(m_lastFontSize, {})) SetTextFontSize(*size);
}

// ---------------------------------------------------------------- letters of one size

void EqualLetters::OnCreated() {
  for (SimpleTextMeshPro* label : GetNode().AllInChildren<SimpleTextMeshPro>(true))
    if (label->autoSize) m_labels.push_back({label, label->maxFontSize});
}

// Settles the letters again when a shown text or a label's size has changed. A hidden label counts
// as having no text, so showing or hiding one also triggers this.
void EqualLetters::OnLate() {
  bool hasChanged = false;
  for (Label& each : m_labels) {
    if (!each.label) continue;
    const bool isShown = each.label->GetNode().IsActiveInHierarchy();
    std::string text = isShown ? *each.label->text : "";
    const engine::Vec2 size = each.label->Rectangle().Size();
    hasChanged = hasChanged || text != each.text || size != each.size;
    each.text = std::move(text), each.size = size;
  }
  if (!hasChanged) return;
  float share = 1;  // of what their templates allow
  for (const Label& each : m_labels) {
    if (!each.label || each.text.empty()) continue;
    // The template's limit must be back before measuring, or letters that once shrank could not
    // grow again.
    each.label->maxFontSize = each.largest;
    share = std::min(share, each.label->Block().FontSize() / each.largest);
  }
  for (const Label& each : m_labels)
    if (each.label) each.label->maxFontSize = each.largest * share;
}

// ---------------------------------------------------------------- links and widths

void GDPRHyperlinks::OnPointerClick(engine::PointerEvent& event) {
  if (!Text || !ClickEvent) return;
  const int link = Text->LinkAt(event.position);
  if (link >= 0) ClickEvent(link);
}

void TMPWidthConstraint::OnFrame() {
  auto* text = GetNode().Get<SimpleTextMeshPro>();
  auto* element = GetNode().Get<engine::LayoutElement>();
  const float low = std::max(0.0f, minWidth);
  if (text && element) {
    // If maxWidth is below minWidth, minWidth wins, as std::clamp needs its bounds in order. With
    // 100 and 500, a text of 640 gets 500 and one of 60 gets 100.
    element->preferredWidth = std::clamp(text->PreferredSize().x, low, std::max(low, maxWidth));
  }
}

}  // namespace ui
