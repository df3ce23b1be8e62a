#pragma once
// What needn't be painted: what solid pictures hide of those drawn before them, and where large pictures have nothing. A
// part of DrawList; nobody else has to think of it.
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/draw/Vertex.h"

namespace engine {

class Cover {
 public:
  void Start(const Rect& view, float pixelsPerUnit);
  void Forget() { m_parts.clear(); }
  // What lies between these corners is large enough to hide something.
  bool IsWorthIt(Vec2 low, Vec2 high) const;

  // Something without masks, fades or effects, of which the clip is seen; its corners get numbers from `first` on. True
  // when it fills the view.
  bool Add(std::span<const Vertex> corners, std::span<const uint16_t> triangles, const Texture& texture,
           const Rect& clip, uint32_t first);

  // Whether this is a dark sheet over the whole view.
  bool IsVeil(std::span<const Vertex> corners, std::span<const uint16_t> triangles, const Texture& texture,
              const Rect& clip) const;

  void Settle();  // when all has been added, before the first Cut
  bool Hides(uint32_t corner) const { return corner < m_hidden; }  // whatever it belongs to
  using Quad = std::span<const Vertex, 4>;
  // What can be seen of a quad whose first corner has this number, as quads. False when it can't be told, or isn't worth
  // it: then it is drawn whole. `plain` is its picture, or null when a shader might make more of it.
  bool Cut(Quad quad, uint32_t first, const Texture* plain, std::vector<Vertex>& seen) const;

 private:
  struct Part {
    Vec2 low, high;
    bool operator==(const Part&) const = default;
    bool IsEmpty() const { return high.x <= low.x || high.y <= low.y; }
    float Area() const { return (high.x - low.x) * (high.y - low.y); }
  };
  struct Solid {
    Part part;
    uint32_t first;  // it hides corners with smaller numbers
  };
  struct Known;  // what the packer has seen of the part of a sheet that a quad shows
  static Known& Find(Quad quad, const Texture& texture);
  static Part Place(Quad quad, const Part& shares);
  bool CutTurned(Quad quad, std::span<const Vec2> mesh, std::vector<Vertex>& seen) const;
  static Part Around(std::span<const Vertex> corners);
  static Part Common(const Part& a, const Part& b);
  static void CutOut(const Part& hidden, std::vector<Part>& parts);
  bool FillsView(const Part& part) const;
  bool ContainsView(Quad quad) const;  // also turned
  void JoinNeighbors(float Vec2::*along, float Vec2::*across);
  bool IsUpright(Quad quad) const;

  Part m_view;
  float m_viewArea = 0;
  float m_unseen = 0;  // of a unit: less than a pixel shows
  std::vector<Solid> m_parts, m_largest;
  uint32_t m_hidden = 0;  // all corners with smaller numbers
};

// Whether these triangles draw four corners as one quad.
bool IsQuad(std::span<const uint16_t> triangles, size_t first);

}  // namespace engine
