#pragma once
// Draws the interface at and below its node. The topmost canvas of a tree fits the screen: its rectangle is
// the screen's, in units that keep at least 1080 × 1920 of them in sight. A canvas inside another is drawn as
// a part of it, unless it overrides the sorting; then it has its own place in the drawing order.
#include "engine/draw/Renderer.h"

namespace engine {

class Camera;
class RectTransform;

class Canvas final : public Renderer {
 public:
  // Of what is drawn over everything. Sprites, masks and particles that belong to such a canvas need it as
  // their node's layer; graphics don't.
  static constexpr int OverlayLayer = 31;

  // Plain values, to be changed at any time.
  Ref<Camera> camera;            // topmost canvas: which draws it; null: over everything
  bool overrideSorting = false;  // of a canvas inside another
  Vec2 referenceSize{1080, 1920};
  FIELDS_AND(Renderer, camera, overrideSorting, referenceSize)

  Canvas* Parent() const;  // the canvas around it; null for the topmost
  const Canvas& Root() const;
  bool IsDrawnAlone() const;  // at its own place in the order
  RectTransform& Rectangle() const { return *m_rectangle; }
  float ScaleFactor() const;  // pixels on the screen for one unit
  Camera* GetCamera() const;  // that draws it

  // Between the screen, in pixels from the lower left corner, and the world in which this canvas lies.
  Vec2 ScreenToWorld(Vec2 screen) const;
  Vec2 WorldToScreen(Vec3 world) const;
  static Vec2 MiddleOnScreen(const Node& node);  // where a finger taps it

  void Draw(DrawList& list) override;
  Rect Bounds() const override;
  int CameraLayer() const override;
  void OnAttached() override;
  void OnEnabled() override;
  void OnDisabled() override;

  static void FitAll();               // the topmost ones to the screen; by Layout, before all else
  static std::vector<Canvas*> All();  // those drawn alone, from the back to the front

 private:
  void Fit();
  RectTransform* m_rectangle = nullptr;
};

// Lets the pointer reach the graphics of the canvas on its node. A canvas without one is only looked at.
class GraphicRaycaster final : public Component {};

}  // namespace engine
