#pragma once
// The texture that holds the shapes of all letters drawn so far, of every font. Each is made when it is first
// drawn.
#include <memory>

#include "engine/draw/Texture.h"
#include "engine/text/Font.h"

namespace engine {

class GlyphAtlas {
 public:
  // Every shape has this much room around it, as a share of the font size: outlines and shadows reach no
  // further.
  static constexpr float Margin = 0.25f;

  // Where a shape's picture lies around its origin, margins included, as shares of the font size.
  static Rect Place(const Font& font, uint32_t glyph);
  // Where it lies in the texture; empty when there is no room for it in this frame.
  static Rect Uv(const Font& font, uint32_t glyph);
  static const Texture& Picture();

  // While one lives, shapes that are still to be made are made beside the game, and Uv is empty until they are: a window of
  // Chinese signs would hold up a frame for long.
  //
  //   const GlyphAtlas::Order order;
  //   ... draw the window, to see what it needs ...
  //   return order.IsHere();
  class Order {
   public:
    Order();
    ~Order();
    Order(const Order&) = delete;
    bool IsHere() const;  // all that was asked for since
  };
};

}  // namespace engine
