#pragma once
// A text in its rectangle, "Text" in templates. Tags, fonts and looks are those of TextBlock.
#include "engine/text/TextBlock.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

class TextGraphic : public Graphic, public LayoutSource {
 public:
  Property<std::string, Effect::Layout> text{this};
  Property<Asset<Font>, Effect::Layout> font{this};  // null: Font::Default
  Property<Asset<TextLook>> look{this};              // null: plain letters
  Property<float, Effect::Layout> fontSize{this, 50};
  Property<bool, Effect::Layout> autoSize{this};  // the largest size between these two that fits
  Property<float, Effect::Layout> minFontSize{this, 10}, maxFontSize{this, 100};
  Property<TextAlign> align{this, TextAlign::Center};
  Property<TextVerticalAlign> verticalAlign{this, TextVerticalAlign::Middle};
  Property<bool, Effect::Layout> wrap{this, true};
  Property<TextOverflow> overflow{this, TextOverflow::Show};
  Property<float, Effect::Layout> lineSpacing{this, 1}, letterSpacing{this, 0};
  Property<bool, Effect::Layout> richText{this, true};
  int visibleCharacters = 1 << 30;
  FIELDS_AND(Graphic, text, font, look, fontSize, autoSize, minFontSize, maxFontSize, align, verticalAlign,
             wrap, overflow, lineSpacing, letterSpacing, richText)

  Vec2 PreferredSize(float width = 0);  // on lines of at most this width; 0: as long as they like
  // Settled as of now: its lines, links and icons, and the corners of its letters, which code may move until
  // the text changes.
  TextBlock& Block();

  void FillMesh(GraphicMesh&) override {}
  void Draw(DrawList& list, float alpha) override;
  Rect DrawnRect() override;
  LayoutSizes SizesAlong(int axis) override;
  void OnPropertyChanged(Effect effect) override;
  void SetDirty() override;
  void SetEffectsDirty() override;

 protected:
  virtual std::string ShownText() const { return text; }  // with the tags of TextBlock

 private:
  TextSettings Settings() const;
  void ApplyEffects();
  TextBlock m_block;
  std::vector<Vertex> m_plainCorners;  // before the mesh effects
  bool m_isSettled = false, m_areEffectsDirty = true;
  float m_preferredWidth = -1;  // for which m_preferred was found
  Vec2 m_preferred;
};

}  // namespace engine
