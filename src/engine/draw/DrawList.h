#pragma once
// What one camera draws, in order: textured, coloured triangles. Neighbours that share a texture and a
// material become one call to the graphics chip, also when others that they don't touch lie between them.
//
//   void Canvas::Draw(DrawList& list) {
//     list.PushClip(viewRect);                       // world units
//     list.AddQuads(corners, *sprite->Picture());    // four corners each, in the order below
//     list.PopClip();
//   }
//
// Textures and materials must live until the camera has drawn.
//
// What is covered isn't painted, and nobody has to think of it: a solid picture makes the list forget all that was added
// before when it fills the view, and else cuts out of that what it hides.
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/Cover.h"
#include "engine/draw/SoftEdge.h"
#include "engine/draw/Texture.h"
#include "engine/draw/Vertex.h"

namespace engine {

class Material;
class Node;
class Veils;

class DrawList {
 public:
  DrawList();
  ~DrawList();
  DrawList(DrawList&&) noexcept;
  DrawList& operator=(DrawList&&) noexcept;
  // Ready for another picture of this part of the world. What lies behind dark sheets goes there, if anywhere.
  void Start(const Rect& view, float pixelsPerUnit, Veils* veils = nullptr);

  void AddQuads(std::span<const Vertex> corners, const Texture& texture, const Material* material = nullptr);
  void AddTriangles(std::span<const Vertex> corners, std::span<const uint16_t> triangles,
                    const Texture& texture, const Material* material = nullptr);

  // Until the matching Pop, only what lies inside this rectangle of the world is drawn. Clips narrow each
  // other. Over so many units things fade out before its upper and lower edge.
  void PushClip(const Rect& world, float fadesAbove = 0, float fadesBelow = 0);
  void PopClip();

  // Until the matching Pop, only what lies where these quads have pixels is drawn (alpha above the cut-off).
  // Masks narrow each other. With `inside` false: only what lies elsewhere.
  struct MaskShape {
    std::vector<Vertex> corners;
    std::vector<uint16_t> triangles;  // empty: the corners are quads
    const Texture* texture;
    float cutoff = 0.5f;
  };
  void PushMask(std::vector<MaskShape> shapes, bool inside = true);  // what lies in any of them is inside
  void PopMask();

  // Until the matching End, things are put together on a sheet of their own, which is then laid over the
  // rest: a fading window is seen through as a whole, not its card through its buttons. False when there is
  // no sheet left, as inside another fade; then each thing has to fade by itself.
  bool BeginFade(float alpha, const Rect& world);  // nothing outside this rectangle
  void EndFade() { m_fade = 0; }

  // Whose the next triangles are, for those who count what is painted (Painted.h).
  void NextIsBy(const Node& node) { m_authors.push_back({uint32_t(m_vertices.size()), &node}); }

  // The part of the world that can be seen. Drawing what lies outside is harmless but wasted.
  const Rect& View() const { return m_view; }
  float PixelsPerUnit() const { return m_pixelsPerUnit; }  // on the screen

  // Undoes what was pushed since, after a failure.
  struct Open {
    size_t clips;
    int mask, fade;
  };
  Open WhatIsOpen() const { return {m_clipStack.size(), m_mask, m_fade}; }
  void CloseTo(Open before) {
    m_clipStack.resize(before.clips), m_mask = before.mask, m_fade = before.fade;
    ForgetEdges();
  }

  // --- the result, for the graphics back end ---
  struct Batch {
    const Texture* texture;
    const Material* material;  // null: plain
    int clip, mask, fade;      // in Clips, Masks and Fades; 0 for none
    uint32_t firstIndex, indexCount;
    bool isSolid;  // nothing shines through, so there is nothing to blend
  };
  struct Mask {
    int outer;  // in Masks
    bool inside;
    std::vector<MaskShape> shapes;
  };
  struct Fade {
    float alpha;
    Rect world;
  };
  struct Author {
    uint32_t firstVertex;
    const Node* node;
  };
  static constexpr int MostFades = 3;
  std::vector<Batch> Finish();                  // in the order of drawing
  bool HidesAll() const { return m_hidesAll; }  // what was drawn in the same place before
  void Forget();                                // all that was added: something lies over it
  // All that was added; the picture takes its place.
  void MoveBehind(DrawList& behind, const Texture& picture);
  void KeepOnChip() const;  // also the sheets of what isn't painted: it is seen again at any time
  uint64_t Things() const;  // another number when others are drawn; the same while they only move
  int BatchCount() const { return int(m_batches.size()); }
  int TriangleCount() const;
  const std::vector<Vertex>& Vertices() const { return m_vertices; }
  const std::vector<uint32_t>& Indices() const { return m_indices; }  // three for each triangle
  const std::vector<Rect>& Clips() const { return m_clips; }
  const std::vector<Mask>& Masks() const { return m_masks; }
  const std::vector<Fade>& Fades() const { return m_fades; }
  const std::vector<Author>& Authors() const { return m_authors; }  // by their first vertices
  bool ShowsSameAs(const DrawList& other) const;                    // the same things in the same places

 private:
  // Vertices added in one go; the batches that they belong to are put together by Finish.
  struct Run {
    uint32_t firstVertex, vertexCount;
    uint32_t firstTriangle, triangleCount;  // indices in m_triangles; none for quads
    int next;
  };
  struct OpenBatch {
    const Texture* texture;
    const Material* material;
    int clip, mask, fade;
    Vec2 low, high;  // of all its vertices
    int firstRun, lastRun;
    int blend;  // the material's, which code may change in place
    bool isSolid;
  };
  struct EdgeOfClip : SoftEdge {
    size_t clips;  // that were open with it
  };
  void Add(std::span<const Vertex> corners, std::span<const uint16_t> triangles, const Texture& texture,
           const Material* material);
  bool MayHide(const Texture& texture, const Material* material) const;
  const CutShape* Soften(std::span<const Vertex> corners, std::span<const uint16_t> triangles, float low,
                         float high) const;
  void ForgetEdges() {  // of clips that are closed
    std::erase_if(m_edges, [this](const EdgeOfClip& edge) { return edge.clips > m_clipStack.size(); });
  }
  void Append(std::span<const Vertex> corners, std::span<const uint16_t> triangles, int batchNumber);
  void DrawQuad(uint32_t firstVertex, const Texture* plain);
  int BatchFor(const Texture* texture, const Material* material, Vec2 low, Vec2 high, bool isSolid);

  Veils* m_veils = nullptr;
  Rect m_view;
  float m_pixelsPerUnit = 100;
  std::vector<Vertex> m_vertices;
  std::vector<uint32_t> m_indices;
  std::vector<uint16_t> m_triangles;
  std::vector<Run> m_runs;
  std::vector<OpenBatch> m_batches;
  std::vector<Rect> m_clips;
  std::vector<Mask> m_masks;
  std::vector<Fade> m_fades;
  std::vector<Author> m_authors;
  std::vector<int> m_clipStack;
  std::vector<EdgeOfClip> m_edges;
  std::vector<const Texture*> m_forgotten;
  Cover m_cover;
  uint32_t m_added = 0;  // vertices; behind them come those of pictures that were cut
  int m_mask = 0, m_fade = 0;
  bool m_hidesAll = false;
};

}  // namespace engine
