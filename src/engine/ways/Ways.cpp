/*
 * Turns a grid of open cells into a mesh with Recast and searches it with Detour. Build has
 * Outline shrink the open ground by the radius and cut it into convex polygons, then packs these
 * for the search. Find moves both ends onto polygons, looks for a chain of polygons between them
 * and draws it tight into corners. Failures while building throw; a search without a result comes
 * back empty.
 */
#include "engine/ways/Ways.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <array>
#include <cmath>
#include <stdexcept>

namespace engine {
namespace {

constexpr float kLayer = 0.2f;  // the ground is flat: any height will do
constexpr int kMostPieces = 512, kMostCorners = 128;
constexpr float kBeside = 0.6f;  // how far an end of a way may lie off the ground

// The freeing function is part of the type, so each library object goes back through its own one,
// also when Need throws.
template <class T, void (*Free)(T*)>
struct Freed {
  void operator()(T* made) const { Free(made); }
};
template <class T, void (*Free)(T*)>
using Own = std::unique_ptr<T, Freed<T, Free>>;

void Need(bool worked) {
  if (!worked) throw std::runtime_error("no ways could be built over this ground");
}

using Point = std::array<float, 3>;
Point ToMesh(Vec2 point) { return {point.x, kLayer, point.y}; }  // whose second axis leads up
Vec2 FromMesh(const float* point) { return {point[0], point[2]}; }

Own<rcPolyMesh, rcFreePolyMesh> Outline(const WayGround& ground, float radius) {
  rcContext context(false);
  const Point low = {ground.origin.x, 0, ground.origin.y};
  const Point high = {low[0] + float(ground.width) * ground.cell, 10,
                      low[2] + float(ground.height) * ground.cell};
  Own<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
  Need(field && rcCreateHeightfield(&context, *field, ground.width, ground.height, low.data(), high.data(),
                                    ground.cell, kLayer));
  for (int y = 0; y < ground.height; ++y) {
    for (int x = 0; x < ground.width; ++x) {
      // Closed cells get no span and so become holes. A span from 0 to 1 has its top one layer up,
      // at kLayer, the height that ToMesh gives its points.
      if (ground.IsOpen(x, y)) Need(rcAddSpan(&context, *field, x, y, 0, 1, RC_WALKABLE_AREA, 1));
    }
  }
  Own<rcCompactHeightfield, rcFreeCompactHeightfield> flat(rcAllocCompactHeightfield());
  Need(flat && rcBuildCompactHeightfield(&context, 1, 1, *field, *flat));
  // Counted in whole cells, to the nearest: a radius of 0.25 over cells of 0.2 gives 1.25 and so a
  // margin of 1.
  const int margin = int(std::lround(radius / ground.cell));
  // Takes the margin off every edge of the open ground, so that a way can be searched as a line
  // without width.
  Need(margin == 0 || rcErodeWalkableArea(&context, margin, *flat));
  // Regions grow from the distance field, which must come first. The 0 for the smallest region
  // keeps small islands; regions under 20 cells are merged into neighbours where possible.
  Need(rcBuildDistanceField(&context, *flat) && rcBuildRegions(&context, *flat, 0, 0, 20));
  Own<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
  // Outlines may leave the cells' edges only slightly; the 0 means that long edges aren't split.
  Need(outlines && rcBuildContours(&context, *flat, 0.4f, 0, *outlines));
  Own<rcPolyMesh, rcFreePolyMesh> mesh(rcAllocPolyMesh());
  Need(mesh && rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *mesh));
  return mesh;
}

}  // namespace

struct Ways::Mesh {
  Own<dtNavMesh, dtFreeNavMesh> pieces;  // null: there is nowhere to walk
  // Keeps a plain pointer to the mesh in pieces, so it is declared after it and destroyed before
  // it.
  Own<dtNavMeshQuery, dtFreeNavMeshQuery> query;
  dtQueryFilter filter;

  struct Place {
    dtPolyRef piece = 0;
    Point point{};
  };
  Place Nearest(Vec2 near, float within) const {
    Place place;
    // Without ground there is no query. The empty place returned here also keeps Find from using
    // it.
    if (!query) return place;
    const Point middle = ToMesh(near), reach = {within, 1, within};
    query->findNearestPoly(middle.data(), reach.data(), &filter, &place.piece, place.point.data());
    const Vec2 found = FromMesh(place.point.data());
    // The library searches a box, whose corners lie farther off than within. With 0.6, a place 0.5
    // away along both axes is 0.71 away and refused.
    return place.piece && (found - near).Length() <= within ? place : Place();
  }
};

Ways::Ways(std::unique_ptr<Mesh> mesh) : m_mesh(std::move(mesh)) {}
// Stands here because Mesh is complete only in this file, and unique_ptr needs that to destroy it.
Ways::~Ways() = default;

std::shared_ptr<const Ways> Ways::Build(const WayGround& ground, float radius) {
  auto mesh = std::make_unique<Mesh>();
  const auto outline = Outline(ground, radius);
  if (outline->npolys > 0) {
    // Recast leaves the flags at 0, and the default filter passes only polygons with a flag set:
    // without this line no search would find any.
    std::fill_n(outline->flags, outline->npolys, uint16_t(1));
    dtNavMeshCreateParams params{};
    params.verts = outline->verts, params.vertCount = outline->nverts;
    params.polys = outline->polys, params.polyCount = outline->npolys;
    params.polyAreas = outline->areas, params.polyFlags = outline->flags;
    params.nvp = outline->nvp;
    params.walkableHeight = 1, params.walkableRadius = radius, params.walkableClimb = 1;
    std::copy_n(outline->bmin, 3, params.bmin);
    std::copy_n(outline->bmax, 3, params.bmax);
    params.cs = outline->cs, params.ch = outline->ch;
    params.buildBvTree = true;
    unsigned char* bytes = nullptr;
    int size = 0;
    Need(dtCreateNavMeshData(&params, &bytes, &size));
    mesh->pieces.reset(dtAllocNavMesh());
    // DT_TILE_FREE_DATA hands the bytes over to the mesh, which frees them along with itself.
    Need(mesh->pieces && dtStatusSucceed(mesh->pieces->init(bytes, size, DT_TILE_FREE_DATA)));
    mesh->query.reset(dtAllocNavMeshQuery());
    Need(mesh->query && dtStatusSucceed(mesh->query->init(mesh->pieces.get(), 2048)));
  }
  return std::shared_ptr<const Ways>(new Ways(std::move(mesh)));
}

std::optional<Vec2> Ways::Nearest(Vec2 point, float within) const {
  const Mesh::Place place = m_mesh->Nearest(point, within);
  return place.piece ? std::optional(FromMesh(place.point.data())) : std::nullopt;
}

// Though const, a search writes to the nodes inside the query, so two threads can't ask the same
// Ways at once.
std::vector<Vec2> Ways::Find(Vec2 from, Vec2 to) const {
  const Mesh::Place start = m_mesh->Nearest(from, kBeside), end = m_mesh->Nearest(to, kBeside);
  if (!start.piece || !end.piece) return {};
  std::array<dtPolyRef, kMostPieces> pieces;
  int count = 0;
  m_mesh->query->findPath(start.piece, end.piece, start.point.data(), end.point.data(), &m_mesh->filter,
                          pieces.data(), &count, kMostPieces);
  // Where the goal can't be reached, Detour still gives a path to the piece nearest to it. Only a
  // chain that ends in the goal's own piece counts.
  if (count == 0 || pieces[size_t(count) - 1] != end.piece) return {};
  std::array<float, 3 * kMostCorners> corners;
  int cornerCount = 0;
  m_mesh->query->findStraightPath(start.point.data(), end.point.data(), pieces.data(), count, corners.data(),
                                  nullptr, nullptr, &cornerCount, kMostCorners);
  std::vector<Vec2> way;
  // Corner 0 is the start and is left out. Each takes three floats, so corner 2 begins at index 6.
  for (int i = 1; i < cornerCount; ++i) way.push_back(FromMesh(&corners[size_t(i) * 3]));
  if (way.empty()) way.push_back(FromMesh(end.point.data()));  // it is there already
  return way;
}

}  // namespace engine
