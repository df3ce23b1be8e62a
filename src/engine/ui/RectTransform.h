#pragma once
// A node's rectangle, placed by its anchors in the rectangle of the parent. Every part of the interface has
// one; adding a graphic adds it. The node's own position is that of the pivot and may be set as well: both
// ways say the same place.
//
//   "RectTransform": { "anchor": "top", "position": [0, -120], "size": [760, 150] }
//   "RectTransform": { "anchor": "fill", "margin": [40, 40, 40, 140] }
#include <array>
#include <optional>
#include <vector>

#include "engine/base/Handler.h"
#include "engine/base/JsonFields.h"
#include "engine/scene/Animatable.h"
#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class RectMask;

// Two points of the parent's rectangle, from (0, 0) at its lower left to (1, 1). At one point, the size is
// fixed; apart, it grows with the parent's. In templates a word ("center", "top", "topLeft", ..., "fill", or
// "fillTop", ... for the whole length of one edge), a point [x, y] or both points [x, y, x, y].
struct Anchors {
  Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
  bool operator==(const Anchors&) const = default;
};
void FromJson(const Json& json, Anchors& out, FieldLinks* = nullptr);

// Distances from the four edges; in templates [left, bottom, right, top], or one number for all. A template's
// margin counts where the anchors are apart; elsewhere position and size do.
struct Margin {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Margin&) const = default;
};
void FromJson(const Json& json, Margin& out, FieldLinks* = nullptr);

class RectTransform final : public Component, public Anchored, private NodeWatcher {
 public:
  static RectTransform* Of(const Node& node);        // null where the node has none
  static RectTransform& Ensure(Node& node);          // adds one where it has none
  static RectTransform* ParentOf(const Node& node);  // that of the node's parent

  Vec2 AnchorMin() const { return m_anchor.min; }
  Vec2 AnchorMax() const { return m_anchor.max; }
  void SetAnchors(Vec2 min, Vec2 max);  // anchored position and size delta stay
  void SetAnchors(Vec2 point) { SetAnchors(point, point); }
  Vec2 Pivot() const { return m_pivot; }  // the point of the rectangle that is the node's place
  void SetPivot(Vec2 pivot);

  // From the pivot's place between the anchors to the pivot.
  Vec2 GetAnchoredPosition() const override { return m_position; }
  void SetAnchoredPosition(Vec2 position) override;
  Vec2 SizeDelta() const { return m_size; }  // what the size has beyond the distance of the anchors
  void SetSizeDelta(Vec2 delta);
  Vec2 OffsetMin() const { return m_position - m_size * m_pivot; }  // from the lower anchor to the corner
  Vec2 OffsetMax() const { return m_position + m_size * (Vec2{1, 1} - m_pivot); }  // the same at the upper
  void SetOffsets(Vec2 min, Vec2 max);
  void SetOffsetMin(Vec2 offset) { SetOffsets(offset, OffsetMax()); }
  void SetOffsetMax(Vec2 offset) { SetOffsets(OffsetMin(), offset); }
  void FillParent(const Margin& margin = {});  // anchors at its corners, with these distances

  Vec2 Size() const { return m_rect.Size(); }  // as it comes out
  void SetSize(Vec2 size);                     // whatever the anchors
  void SetWidth(float width) { SetSize({width, m_rect.height}); }
  void SetHeight(float height) { SetSize({m_rect.width, height}); }
  const Rect& LocalRect() const { return m_rect; }  // in its own space, where the pivot is (0, 0)
  std::array<Vec3, 4> WorldCorners() const;         // from the lower left, clockwise
  // Seen from the front; nothing while the node is scaled to nothing.
  std::optional<Vec2> ToLocal(Vec2 world) const;

  HandlerList<> Resized;  // after its size or pivot changed

  MEMBER_FIELDS(anchor, pivot, position, size, margin)
  void OnAttached() override;
  void OnFilled() override;
  ~RectTransform() override;

  // --- for the interface's other parts: what stands on this node and runs ---
  struct Roles {
    Graphic* graphic = nullptr;
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    RectMask* mask = nullptr;
    std::vector<LayoutSource*> sources;
    std::vector<LayoutDriver*> drivers;  // the one that arranges children is the last
    bool ignoresLayout = false;          // the group around it leaves it alone
  };
  Roles& Parts() { return m_roles; }
  const Roles& Parts() const { return m_roles; }
  // What is drawn or can be hit at and below this node lies inside, in the parent's space; empty when there
  // is nothing. Whole rows of a list that are out of view are passed over by it.
  Rect ContentBounds();
  void MarkBoundsStale();
  void Place(int axis, float position, float size);  // by a layout group: from the parent's upper left corner

 private:
  friend class Layout;
  struct LayoutState {
    bool waits = false;  // to be settled in this frame
    bool isArranged[2] = {}, isMeasured[2] = {};
    LayoutSizes sizes[2];
  };
  void OnMoved() override;
  void OnParentChanged() override;
  void OnChildrenChanged() override;
  void Follow();  // the parent's rectangle, with all that lies below
  Vec2 AnchorPoint(const Rect& parent) const;
  Rect ParentRect() const;

  struct GivenMargin : Margin {
    bool given = false;
  };
  friend void FromJson(const Json& json, GivenMargin& out, FieldLinks*) {
    FromJson(json, static_cast<Margin&>(out));
    out.given = true;
  }

  Anchors m_anchor;
  Vec2 m_pivot{0.5f, 0.5f}, m_position, m_size{100, 100};
  GivenMargin m_margin;  // only while a template fills it
  Rect m_rect;
  Rect m_bounds;
  Ref<Node> m_watched;
  bool m_placing = false, m_boundsStale = true;
  LayoutState m_layout;
  Roles m_roles;
};

}  // namespace engine
