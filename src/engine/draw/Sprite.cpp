/*
 * Turns packed sprite data or a part of a texture into a Sprite, with its place around the pivot
 * in units and its place in the picture as uv. Packed data counts rows from the top, while a
 * Sprite counts from the bottom, so Decode turns them over; Create takes them from the bottom
 * already. SetGeometry can afterwards replace the rectangle by triangles.
 */
#include "engine/draw/Sprite.h"

#include "engine/base/JsonFields.h"

namespace engine {

std::string SpriteData::Encode() const {
  // What is as usual is left out: there are thousands of these.
  Json usual = ToJson(SpriteData()), own = ToJson(*this);
  // Decode starts from the same defaults, so changing one in SpriteData changes the meaning of
  // packages already written.
  for (const auto& [name, value] : usual.Members()) {
    if (own[name] == value) own.Remove(name);
  }
  return own.Dump();
}

std::shared_ptr<const Sprite> Sprite::Decode(std::string_view name, std::string_view bytes) {
  SpriteData data;
  FromJson(Json::Parse(bytes, name), data);
  auto sprite = std::make_shared<Sprite>();
  sprite->m_name = name;
  sprite->m_texture = Load<Texture>(data.picture);
  if (!sprite->m_texture) throw std::runtime_error("there is no picture \"" + data.picture + "\"");
  const Vec2 page{float(sprite->m_texture->Width()), float(sprite->m_texture->Height())};
  const float fullWidth = float(data.fullWidth ? data.fullWidth : data.width);
  const float fullHeight = float(data.fullHeight ? data.fullHeight : data.height);
  // A full height of 100 with 10 cut off above and 70 left gives 20 cut off below.
  const float cutBottom = fullHeight - float(data.cutTop + data.height);
  const float unit = 1 / data.pixelsPerUnit;
  sprite->m_pixelSize = {fullWidth, fullHeight};
  sprite->m_pivot = data.pivot;
  sprite->m_pixelsPerUnit = data.pixelsPerUnit;
  sprite->m_border = {float(data.left), float(data.bottom), float(data.right), float(data.top)};
  // With a full width of 100, 20 cut off at the left, the pivot at 0.5 and 100 pixels per unit, it
  // starts at (20 - 50) / 100 = -0.3.
  sprite->m_drawn = {(float(data.cutLeft) - data.pivot.x * fullWidth) * unit,
                     (cutBottom - data.pivot.y * fullHeight) * unit, float(data.width) * unit,
                     float(data.height) * unit};
  sprite->m_uv = {float(data.x) / page.x, 1 - float(data.y + data.height) / page.y,
                  float(data.width) / page.x, float(data.height) / page.y};
  return sprite;
}

std::shared_ptr<Sprite> Sprite::Create(Asset<Texture> texture, Rect part, Vec2 pivot, float pixelsPerUnit,
                                       Border border) {
  auto sprite = std::make_shared<Sprite>();
  const Vec2 page{float(texture->Width()), float(texture->Height())};
  // The texture must be there, as its size is needed even when a part is given.
  if (part == Rect()) part = {0, 0, page.x, page.y};
  sprite->m_texture = std::move(texture);
  sprite->m_pixelSize = part.Size();
  sprite->m_pivot = pivot;
  sprite->m_pixelsPerUnit = pixelsPerUnit;
  sprite->m_border = border;
  // Bounds reads the size, pivot and scale, so these are set before.
  sprite->m_drawn = sprite->Bounds();
  sprite->m_uv = {part.x / page.x, part.y / page.y, part.width / page.x, part.height / page.y};
  return sprite;
}

Rect Sprite::Bounds() const {
  const Vec2 size = m_pixelSize / m_pixelsPerUnit;
  return {-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
}

Rect Sprite::FullUv() const {
  const Rect full = Bounds();
  // Uv per unit, carried on over the cut edges: 0.3 over 0.6 units makes 0.5, so a full width of 1
  // spans 0.5. An empty sprite gets 0 instead of a division by zero.
  const float u = m_drawn.width > 0 ? m_uv.width / m_drawn.width : 0;
  const float v = m_drawn.height > 0 ? m_uv.height / m_drawn.height : 0;
  return {m_uv.x + (full.x - m_drawn.x) * u, m_uv.y + (full.y - m_drawn.y) * v, full.width * u,
          full.height * v};
}

void Sprite::SetGeometry(std::vector<Corner> corners, std::vector<uint16_t> triangles) {
  // Checked before anything is changed, so a throw leaves the sprite as it was.
  for (uint16_t corner : triangles) {
    if (corner >= corners.size()) throw std::invalid_argument("a triangle names a corner that isn't there");
  }
  m_corners = std::move(corners);
  m_triangles = std::move(triangles);
  if (m_corners.empty()) return;
  Vec2 low = m_corners[0].position, high = low;
  for (const Corner& corner : m_corners) {
    low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
    high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
  }
  m_drawn = {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace engine
