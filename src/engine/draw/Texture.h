#pragma once
// A picture that can be drawn. The pixels of a file go to the graphics chip and are kept nowhere else; in a
// headless run they are never even decoded.
#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

namespace engine {

struct SheetShape;

class Texture {
 public:
  // The same files as Picture: Load<Texture>("Board") draws pictures/Board.
  static constexpr std::string_view Folder = Picture::Folder;
  static std::shared_ptr<const Texture> Decode(std::string_view name, std::string_view bytes);

  enum class Filter {
    Smooth,  // and reduced well: for art
    Linear,  // smooth, never reduced: for what is drawn at its size
    Point,   // hard pixels: for masks made by code
  };
  static std::shared_ptr<Texture> Create(Picture picture, Filter filter = Filter::Smooth);
  static const std::shared_ptr<const Texture>& White();  // one pixel; draws plain colour
  static const std::shared_ptr<const Texture>& Black();

  virtual ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  const SheetShape* Shape() const { return m_shape.get(); }  // null: nothing is known of it
  void Update(Picture picture);  // new pixels, of any size; only for one that was made by Create

  // For the graphics back end: the texture on the chip, put there when it isn't yet.
  virtual uint32_t GpuHandle() const;
  bool IsOnChip() const;
  void KeepOnChip() const;  // as if it were seen: it lies below something, which may leave at any time
  // Puts one that has been loaded there before it is first drawn, so that no window opens with a hitch.
  // Called after each frame.
  static void SendOneAhead();

 protected:
  Texture(int width, int height, Filter filter) : m_width(width), m_height(height), m_filter(filter) {}
  void FreeHandle() const;

  int m_width, m_height;
  Filter m_filter;
  std::shared_ptr<const SheetShape> m_shape;
  mutable uint32_t m_handle = 0, m_session = 0;  // handles are worth nothing in the next window

 private:
  class Source;
  std::shared_ptr<Source> m_source;
};

}  // namespace engine
