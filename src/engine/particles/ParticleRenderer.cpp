/*
 * Turns the living particles of the ParticleSystem on its node into quads, and hands neighbours
 * that share a picture to the DrawList together. Below a Canvas, if it has no sorting place of its
 * own, it borrows layer and order from there in each OnLate and clips itself to the masks above
 * it. OnDisabled gives the borrowed values back, so that the next OnEnabled can decide anew.
 */
#include "engine/particles/ParticleRenderer.h"

#include <cmath>
#include <utility>

#include "engine/draw/DrawList.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/RectTransform.h"

namespace engine {
namespace {

constexpr float kStretch = 0.06f;  // seconds of its flight by which a particle that faces it grows longer

// Its two half axes, in the space in which it lives.
void Axes(const ParticleSystem& system, const Particle& p, Vec3& right, Vec3& up) {
  float turn = p.angle * kRadians, width = p.size / 2, height = width;
  if (system.facesFlight) {
    turn += std::atan2(p.velocity.y, p.velocity.x);
    // These are half axes, so half the stretch is added: at a speed of 5 the particle grows 0.3
    // longer, 0.15 to each side.
    width += p.velocity.Length() * kStretch / 2;
  }
  float cosine = std::cos(turn), sine = std::sin(turn);
  right = {cosine * width, sine * width};
  up = {-sine * height, cosine * height};
}

// It is drawn after its canvas, which keeps to these by itself.
int PushClipsAround(const Node& node, DrawList& list) {
  int clips = 0;
  const Node* below = &node;
  // `below` trails one step behind, so it is the child of `around` through which the walk came up.
  for (const Node* around = node.Parent(); around; below = std::exchange(around, around->Parent())) {
    const RectTransform* rectangle = RectTransform::Of(*around);
    if (!rectangle || !rectangle->Parts().mask) continue;
    const Rect shown = WorldBounds(around->World(), rectangle->LocalRect());
    const RectMask::List entries = rectangle->Parts().mask->ListIn(shown);
    // Under the mask's content node the room for entries counts, with its fades; under any other
    // child the whole rectangle of the mask does.
    if (below == entries.content) {
      list.PushClip(entries.room, entries.fadesAbove, entries.fadesBelow);
    } else {
      list.PushClip(shown);
    }
    ++clips;
  }
  // The caller has to pop exactly as many, or the clips would reach what is drawn next.
  return clips;
}

}  // namespace

void ParticleRenderer::OnEnabled() {
  Renderer::OnEnabled();
  // Must be asked before OnLate overwrites both values; afterwards a borrowed place would look
  // like its own.
  const bool hasOwnPlace = sortingOrder != 0 || sortingLayer != SortingLayer();
  m_followsCanvas = !hasOwnPlace && GetNode().GetInParent<Canvas>();
  // Kept before OnLate changes it, for OnDisabled to restore.
  m_ownLayer = GetNode().Layer();
  OnLate();
}

// A window gets its canvas, and its place, after the things on it.
void ParticleRenderer::OnLate() {
  if (!m_followsCanvas) return;
  // A nested canvas counts only if it overrides the sorting; otherwise the search climbs to one
  // that does, or to the outermost.
  Canvas* canvas = GetNode().GetInParent<Canvas>();
  while (canvas && canvas->Parent() && !canvas->overrideSorting) canvas = canvas->Parent();
  if (!canvas) return;
  sortingLayer = canvas->sortingLayer;
  sortingOrder = canvas->sortingOrder + 1;
  GetNode().SetLayer(canvas->GetNode().Layer());
}

void ParticleRenderer::OnDisabled() {
  Renderer::OnDisabled();
  // Nothing was borrowed if it didn't follow, and a place of its own must survive.
  if (!std::exchange(m_followsCanvas, false)) return;
  // A pooled effect may be shown in the world the next time.
  sortingLayer = {};
  // It follows only when layer and order were at their defaults, so the defaults are what it had
  // before.
  sortingOrder = 0;
  GetNode().SetLayer(m_ownLayer);
}

void ParticleRenderer::Draw(DrawList& list) {
  const auto* system = GetNode().Get<ParticleSystem>();
  if (!system || system->Particles().empty()) return;
  int clips = m_followsCanvas ? PushClipsAround(GetNode(), list) : 0;
  const Affine& world = GetNode().World();
  const Sprite* sprite = nullptr;
  // Draws with the picture of the current `sprite`, so it must run before that changes.
  auto flush = [&] {
    if (sprite && !m_corners.empty()) list.AddQuads(m_corners, *sprite->Picture(), material.get());
    m_corners.clear();
  };
  for (const Particle& p : system->Particles()) {
    const Sprite* next = p.frame < system->sprites.size() ? system->sprites[p.frame].get() : nullptr;
    if (!next || p.size <= 0 || p.color.a <= 0) continue;
    // The order of the particles is kept, so pictures that alternate A, B, A need three calls.
    if (!sprite || next->Picture() != sprite->Picture()) flush();
    sprite = next;
    Vec3 at = p.position, right, up;
    Axes(*system, p, right, up);
    // Particles in world space are already where they belong; the node's transform would count
    // twice.
    if (!system->worldSpace) at = world.Point(at), right = world.Direction(right), up = world.Direction(up);
    // A size is that of the picture's longer side; what it cut off at the edges stays off.
    const Rect full = sprite->Bounds(), drawn = sprite->DrawnBounds(), uv = sprite->DrawnUv();
    // The axes are half sizes, so the longer side runs from -1 to 1: an uncut picture of 200 by
    // 100 has scale 0.01, with left -1, right 1, low -0.5 and top 0.5. The lower limit keeps an
    // empty picture from dividing by zero.
    const float scale = 2 / std::max({full.width, full.height, 1e-4f});
    const Vec2 middle = full.Center();
    const float left = (drawn.x - middle.x) * scale, right1 = (drawn.Right() - middle.x) * scale;
    const float low = (drawn.y - middle.y) * scale, top = (drawn.Top() - middle.y) * scale;
    const uint32_t color = p.color.Packed();
    m_corners.push_back({at + right * left + up * low, {uv.x, uv.y}, color, {}});
    m_corners.push_back({at + right * left + up * top, {uv.x, uv.Top()}, color, {}});
    m_corners.push_back({at + right * right1 + up * top, {uv.Right(), uv.Top()}, color, {}});
    m_corners.push_back({at + right * right1 + up * low, {uv.Right(), uv.y}, color, {}});
  }
  flush();
  for (; clips > 0; --clips) list.PopClip();
}

Rect ParticleRenderer::Bounds() const {
  const auto* system = GetNode().Get<ParticleSystem>();
  if (!system || system->Particles().empty()) return {};
  // Starts inside out, so that the first particle sets all four sides.
  Vec2 min(1e9f, 1e9f), max(-1e9f, -1e9f);
  for (const Particle& p : system->Particles()) {
    const Vec2 at = (system->worldSpace ? p.position : GetNode().ToWorld(p.position)).XY();
    min = {std::min(min.x, at.x - p.size), std::min(min.y, at.y - p.size)};
    max = {std::max(max.x, at.x + p.size), std::max(max.y, at.y + p.size)};
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace engine
