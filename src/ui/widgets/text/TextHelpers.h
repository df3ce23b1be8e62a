#pragma once
// What stands beside a label and changes it: colours to choose from, one text for many labels, links that can
// be tapped, a width that stays in bounds.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/PointerEvents.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

// Styles for one label, numbered from 1; a number that there isn't means the first.
class UITextColor : public engine::Component {
 public:
  struct Style {
    std::string Material;  // a look of letters; empty keeps the one there is
    engine::Color FontColor;
    FIELDS(Material, FontColor)
  };
  std::vector<Style> m_ColorStyles;
  engine::Ref<SimpleTextMeshPro> m_Target;
  FIELDS(m_ColorStyles, m_Target)

  int StyleCount() const { return int(m_ColorStyles.size()); }
  int NormalizeColor(int style) const { return style < 1 || style > StyleCount() ? 1 : style; }
  const Style* GetStyle(int style) const;  // null when there are none
  void Apply(engine::Ref<SimpleTextMeshPro> text, int style) const;
  void ApplyStyle(int style) const { Apply(m_Target, style); }
  void SetContent(std::string text, int style) const;
  void SetContent(int textId, int style) const;
};

// The game doesn't use this yet.
// Writes the same on every label below its node. What is asked for before it is there is done then.
class GUITextMeshProGroup : public engine::Component {
 public:
  void SetText(std::string text);
  void SetDictionaryId(int id);
  void SetTextFontSize(int size);
  void OnCreated() override;

 private:
  template <class T, class Apply>
  void Change(std::optional<T>& last, T value, const Apply& apply);
  std::vector<engine::Ref<SimpleTextMeshPro>> m_texts;
  std::optional<std::string> m_lastText;
  std::optional<int> m_lastDictionaryId, m_lastFontSize;
};

// Buttons side by side: the labels below its node have letters of one size, as the longest text needs them.
class EqualLetters : public engine::Component {
 public:
  void OnCreated() override;
  void OnLate() override;

 private:
  struct Label {
    engine::Ref<SimpleTextMeshPro> label;
    float largest = 0;  // letters that its template allows
    std::string text;   // for which it was settled
    engine::Vec2 size;
  };
  std::vector<Label> m_labels;
};

// The game doesn't use this yet.
// Tells which link of a text was tapped.
class GDPRHyperlinks : public engine::Component, public engine::PointerClickHandler {
 public:
  engine::Ref<SimpleTextMeshPro> Text;
  FIELDS(Text)
  std::function<void(int)> ClickEvent;
  void OnPointerClick(engine::PointerEvent& event) override;
};

// Lets a label be as wide as its text, within these two; on a node with a LayoutElement.
class TMPWidthConstraint : public engine::Component {
 public:
  float minWidth = 100, maxWidth = 500;
  FIELDS(minWidth, maxWidth)
  void OnFrame() override;
};

}  // namespace ui
