#include "engine/draw/DrawList.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/draw/Material.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/Veils.h"

namespace engine {
namespace {

// How far back a batch is looked for that more triangles could join.
constexpr int kLookBack = 12;

bool Touch(Vec2 lowA, Vec2 highA, Vec2 lowB, Vec2 highB) {
  return lowA.x < highB.x && lowB.x < highA.x && lowA.y < highB.y && lowB.y < highA.y;
}

template <class List>
bool SameBytes(const List& a, const List& b) {
  return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof a[0]) == 0);
}

}  // namespace

Rect BoundsOf(std::span<const Vertex> vertices) {
  if (vertices.empty()) return {};
  Vec2 low = vertices[0].position.XY(), high = low;
  for (const Vertex& vertex : vertices) {
    low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
    high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

DrawList::DrawList() : m_clips(1), m_masks(1), m_fades(1), m_clipStack(1) {}
DrawList::~DrawList() = default;
DrawList::DrawList(DrawList&&) noexcept = default;
DrawList& DrawList::operator=(DrawList&&) noexcept = default;

void DrawList::Start(const Rect& view, float pixelsPerUnit, Veils* veils) {
  m_veils = veils;
  m_view = view;
  m_pixelsPerUnit = pixelsPerUnit;
  m_vertices.clear();
  m_triangles.clear();
  m_runs.clear();
  m_batches.clear();
  m_clips.assign(1, view);
  m_masks.resize(1);
  m_fades.resize(1);
  m_authors.clear();
  m_clipStack.assign(1, 0);
  m_edges.clear();
  m_forgotten.clear();
  m_cover.Start(view, pixelsPerUnit);
  m_added = 0;
  m_mask = m_fade = 0;
  m_hidesAll = false;
}

void DrawList::AddQuads(std::span<const Vertex> corners, const Texture& texture, const Material* material) {
  if (corners.size() % 4) throw std::invalid_argument("a quad has four corners");
  if (!corners.empty()) Add(corners, {}, texture, material);  // a text may still be writing itself
}

void DrawList::AddTriangles(std::span<const Vertex> corners, std::span<const uint16_t> triangles,
                            const Texture& texture, const Material* material) {
  for (uint16_t corner : triangles) {
    if (corner >= corners.size()) throw std::invalid_argument("a triangle names a corner that isn't there");
  }
  if (triangles.size() >= 3) Add(corners, triangles, texture, material);
}

void DrawList::Add(std::span<const Vertex> corners, std::span<const uint16_t> triangles,
                   const Texture& texture, const Material* material) {
  if (corners.empty()) return;
  const auto isClear = [](const Vertex& corner) { return corner.color >> 24 == 0; };
  if ((!material || material->IsPlain()) && std::ranges::all_of(corners, isClear)) return;
  Vec2 low = corners[0].position.XY(), high = low;
  for (const Vertex& corner : corners.subspan(1)) {
    low.x = std::min(low.x, corner.position.x), low.y = std::min(low.y, corner.position.y);
    high.x = std::max(high.x, corner.position.x), high.y = std::max(high.y, corner.position.y);
  }
  const Rect& seen = m_clips[size_t(m_clipStack.back())];
  if (!Touch(low, high, seen.Min(), seen.Max())) return;
  if (const CutShape* left = Soften(corners, triangles, low.y, high.y)) {
    if (left->triangles.empty()) return;
    corners = left->corners;
    triangles = left->triangles;
  }

  const bool mayHide = m_cover.IsWorthIt(low, high) && MayHide(texture, material);
  const bool fillsView = mayHide && m_cover.Add(corners, triangles, texture, seen, m_added);
  if (fillsView) {
    Forget();
    m_hidesAll = true;
  }
  Append(corners, triangles, BatchFor(&texture, material, low, high, fillsView && corners.size() == 4));
  if (m_veils && mayHide && m_cover.IsVeil(corners, triangles, texture, seen)) m_veils->Lay(*this);
}

// Null where nothing fades.
const CutShape* DrawList::Soften(std::span<const Vertex> corners, std::span<const uint16_t> triangles,
                                 float low, float high) const {
  static CutShape shapes[2];  // kept for their memory
  CutShape* left = nullptr;
  for (const EdgeOfClip& edge : m_edges) {
    if (!edge.Touches(low, high)) continue;
    CutShape& next = shapes[left == shapes];
    FadeOut(edge, corners, triangles, next);
    left = &next;
    corners = next.corners;
    triangles = next.triangles;
    if (triangles.empty()) break;
  }
  return left;
}

void DrawList::Append(std::span<const Vertex> corners, std::span<const uint16_t> triangles, int batchNumber) {
  OpenBatch& batch = m_batches[size_t(batchNumber)];
  const auto first = uint32_t(m_vertices.size()), count = uint32_t(corners.size());
  m_vertices.insert(m_vertices.end(), corners.begin(), corners.end());
  m_added = first + count;
  Run* last = batch.lastRun >= 0 ? &m_runs[size_t(batch.lastRun)] : nullptr;
  if (last && triangles.empty() && last->triangleCount == 0 &&
      last->firstVertex + last->vertexCount == first) {
    last->vertexCount += count;
    return;
  }
  const int run = int(m_runs.size());
  (last ? last->next : batch.firstRun) = run;
  batch.lastRun = run;
  m_runs.push_back({first, count, uint32_t(m_triangles.size()), uint32_t(triangles.size() / 3 * 3), -1});
  m_triangles.insert(m_triangles.end(), triangles.begin(), triangles.end());
}

bool DrawList::MayHide(const Texture& texture, const Material* material) const {
  return !m_mask && !m_fade && (!material || material->IsPlain()) &&
         (!DoSheetsComeLater() || texture.IsOnChip());
}

void DrawList::Forget() {
  for (const OpenBatch& batch : m_batches) m_forgotten.push_back(batch.texture);
  if (m_veils) {
    for (Veils::Behind& behind : m_veils->All()) {
      behind.list.Forget();
      m_forgotten.insert(m_forgotten.end(), behind.list.m_forgotten.begin(), behind.list.m_forgotten.end());
    }
    m_veils->Start();
  }
  m_vertices.clear();
  m_triangles.clear();
  m_runs.clear();
  m_batches.clear();
  m_masks.resize(1);
  m_fades.resize(1);
  m_cover.Forget();
  m_added = 0;
  if (!m_authors.empty()) m_authors = {{0, m_authors.back().node}};
}

void DrawList::MoveBehind(DrawList& behind, const Texture& picture) {
  std::swap(*this, behind);
  Start(behind.m_view, behind.m_pixelsPerUnit, std::exchange(behind.m_veils, nullptr));
  m_clips = behind.m_clips;
  m_clipStack = behind.m_clipStack;
  m_edges = behind.m_edges;
  m_hidesAll = behind.m_hidesAll;
  if (!behind.m_authors.empty()) m_authors = {{0, behind.m_authors.back().node}};
  Vertex corners[4];
  PlaceQuad(corners, {}, m_view, {0, 0, 1, 1}, 0xFFFFFFFF);
  Append(corners, {}, BatchFor(&picture, nullptr, m_view.Min(), m_view.Max(), true));
}

void DrawList::KeepOnChip() const {
  for (const OpenBatch& batch : m_batches) batch.texture->KeepOnChip();
  for (const Texture* texture : m_forgotten) texture->KeepOnChip();
}

uint64_t DrawList::Things() const {
  uint64_t things = 0;
  for (const Author& author : m_authors) things = things * 31 + reinterpret_cast<uintptr_t>(author.node);
  return things;
}

int DrawList::BatchFor(const Texture* texture, const Material* material, Vec2 low, Vec2 high, bool isSolid) {
  const int clip = m_clipStack.back();
  const int oldest = std::max(0, int(m_batches.size()) - kLookBack);
  for (int i = int(m_batches.size()) - 1; i >= oldest; --i) {
    OpenBatch& batch = m_batches[size_t(i)];
    if (batch.fade != m_fade) break;
    if (batch.texture == texture && batch.material == material && batch.clip == clip &&
        batch.mask == m_mask && batch.isSolid == isSolid) {
      batch.low = {std::min(batch.low.x, low.x), std::min(batch.low.y, low.y)};
      batch.high = {std::max(batch.high.x, high.x), std::max(batch.high.y, high.y)};
      return i;
    }
    if (Touch(low, high, batch.low, batch.high)) break;  // it must be drawn over this one
  }
  const int blend = material ? int(material->blend) : 0;
  m_batches.push_back({texture, material, clip, m_mask, m_fade, low, high, -1, -1, blend, isSolid});
  return int(m_batches.size()) - 1;
}

std::vector<DrawList::Batch> DrawList::Finish() {
  std::vector<Batch> result;
  result.reserve(m_batches.size());
  m_vertices.resize(m_added);
  std::erase_if(m_authors, [this](const Author& author) { return author.firstVertex >= m_added; });
  m_cover.Settle();
  m_indices.clear();
  m_indices.reserve(m_vertices.size() * 3 / 2 + m_triangles.size());
  for (const OpenBatch& batch : m_batches) {
    const auto first = uint32_t(m_indices.size());
    const Texture* plain = !batch.material || batch.material->IsPlain() ? batch.texture : nullptr;
    for (int at = batch.firstRun; at >= 0; at = m_runs[size_t(at)].next) {
      const Run& run = m_runs[size_t(at)];
      if (m_cover.Hides(run.firstVertex + run.vertexCount - 1)) continue;
      const auto triangles = std::span(m_triangles).subspan(run.firstTriangle, run.triangleCount);
      for (uint32_t v = 0; triangles.empty() && v < run.vertexCount; v += 4)
        DrawQuad(run.firstVertex + v, plain);
      for (uint32_t i = 0; i < triangles.size();) {
        if (i % 6 == 0 && IsQuad(triangles, i / 6 * 4)) {
          DrawQuad(run.firstVertex + i / 6 * 4, plain);
          i += 6;
        } else {
          for (const uint32_t end = i + 3; i < end; ++i) m_indices.push_back(run.firstVertex + triangles[i]);
        }
      }
    }
    if (m_indices.size() == first) {
      m_forgotten.push_back(batch.texture);
      continue;
    }
    result.push_back({batch.texture, batch.material, batch.clip, batch.mask, batch.fade, first,
                      uint32_t(m_indices.size()) - first, batch.isSolid});
  }
  return result;
}

// Or what can be seen of it.
void DrawList::DrawQuad(uint32_t firstVertex, const Texture* plain) {
  const auto draw = [this](uint32_t v) {
    m_indices.insert(m_indices.end(), {v, v + 1, v + 2, v + 2, v + 3, v});
  };
  static std::vector<Vertex> seen;  // kept for its memory
  if (!m_cover.Cut(std::span<const Vertex, 4>(&m_vertices[firstVertex], 4), firstVertex, plain, seen))
    return draw(firstVertex);
  if (seen.empty()) return;
  const auto author = std::ranges::upper_bound(m_authors, firstVertex, {}, &Author::firstVertex);
  if (author != m_authors.begin())
    m_authors.push_back({uint32_t(m_vertices.size()), std::prev(author)->node});
  for (size_t i = 0; i < seen.size(); i += 4) draw(uint32_t(m_vertices.size() + i));
  m_vertices.insert(m_vertices.end(), seen.begin(), seen.end());
}

void DrawList::PushClip(const Rect& world, float fadesAbove, float fadesBelow) {
  const size_t clips = m_clipStack.size() + 1;
  if (fadesAbove > 0) m_edges.push_back({{world.Top() - fadesAbove, world.Top()}, clips});
  if (fadesBelow > 0) m_edges.push_back({{world.y + fadesBelow, world.y}, clips});
  Rect inner = Common(m_clips[size_t(m_clipStack.back())], world);
  inner.width = std::max(inner.width, 0.0f), inner.height = std::max(inner.height, 0.0f);
  // The same clip again, as neighbouring lists have it, shall not keep batches apart.
  for (int i = int(m_clips.size()) - 1; i >= std::max(0, int(m_clips.size()) - kLookBack); --i) {
    if (m_clips[size_t(i)] == inner) {
      m_clipStack.push_back(i);
      return;
    }
  }
  m_clipStack.push_back(int(m_clips.size()));
  m_clips.push_back(inner);
}

void DrawList::PopClip() {
  if (m_clipStack.size() < 2) throw std::logic_error("PopClip without PushClip");
  m_clipStack.pop_back();
  ForgetEdges();
}

void DrawList::PushMask(std::vector<MaskShape> shapes, bool inside) {
  m_masks.push_back({m_mask, inside, std::move(shapes)});
  m_mask = int(m_masks.size()) - 1;
}

void DrawList::PopMask() {
  if (m_mask == 0) throw std::logic_error("PopMask without PushMask");
  m_mask = m_masks[size_t(m_mask)].outer;
}

bool DrawList::BeginFade(float alpha, const Rect& world) {
  if (m_fade || m_fades.size() > size_t(MostFades)) return false;
  m_fade = int(m_fades.size());
  m_fades.push_back({alpha, world});
  return true;
}

int DrawList::TriangleCount() const {
  uint32_t count = 0;
  for (const Run& run : m_runs) count += run.triangleCount ? run.triangleCount / 3 : run.vertexCount / 2;
  return int(count);
}

bool DrawList::ShowsSameAs(const DrawList& other) const {
  auto sameBatch = [](const OpenBatch& a, const OpenBatch& b) {
    return a.texture == b.texture && a.material == b.material && a.clip == b.clip && a.mask == b.mask &&
           a.fade == b.fade && a.firstRun == b.firstRun && a.blend == b.blend && a.isSolid == b.isSolid;
  };
  auto sameShape = [](const MaskShape& a, const MaskShape& b) {
    return a.texture == b.texture && a.cutoff == b.cutoff && SameBytes(a.corners, b.corners) &&
           SameBytes(a.triangles, b.triangles);
  };
  auto sameMask = [&](const Mask& a, const Mask& b) {
    return a.outer == b.outer && a.inside == b.inside && std::ranges::equal(a.shapes, b.shapes, sameShape);
  };
  return m_added == other.m_added &&
         SameBytes(std::span(m_vertices).first(m_added), std::span(other.m_vertices).first(m_added)) &&
         SameBytes(m_triangles, other.m_triangles) && SameBytes(m_runs, other.m_runs) &&
         SameBytes(m_clips, other.m_clips) && SameBytes(m_fades, other.m_fades) &&
         std::ranges::equal(m_batches, other.m_batches, sameBatch) &&
         std::ranges::equal(m_masks, other.m_masks, sameMask);
}

}  // namespace engine
