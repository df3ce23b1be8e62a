#pragma once
// A text in the world, at its node.
#include "engine/draw/Renderer.h"
#include "engine/scene/Animatable.h"
#include "engine/text/TextBlock.h"

namespace engine {

class TextRenderer : public Renderer, public TextSettings, public Tintable {
 public:
  TextRenderer() { fontSize = 0.5f; }
  Vec2 size;  // of the box around the node, in units; (0, 0) lets the text take what it needs
  int visibleCharacters = 1 << 30;

  template <class Self, class Visit>
  static void Fields(Self& self, Visit&& visit) {
    Renderer::Fields(self, visit);
    TextSettings::Fields(self, visit);
    visit(std::string_view("size"), self.size);
  }

  Color GetColor() const override { return color; }
  void SetColor(Color value) override { color = value; }

  TextBlock& Block() const;  // settled as of now
  Rect Bounds() const override;
  void Draw(DrawList& list) override;

 private:
  mutable TextBlock m_block;
};

}  // namespace engine
