#pragma once
// Looks at models with an eye's perspective, along its node's z axis, and draws them into a texture: in the light of
// one sun, with hard shadows, and with ink around everything. What it doesn't see stays transparent. While nothing
// moves it doesn't draw.
//
// A sheet of paint is laid over the models' colours: grain, boards, stripes. Models say which part of it they wear
// (Model.h).
//
//   camera->target = RenderTexture::Create(756, 980);
//   image->texture = camera->target;
//   for (const Hit& hit : space->Ray(camera->Ray(uv).from, camera->Ray(uv).way * 500)) ...   // what was touched
//
// Viewport points go from (0, 0) at the lower left to (1, 1). What flies out at the top is still seen where the texture
// goes on above them.
#include <memory>

#include "engine/base/Fields.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Solids.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {

class SolidCamera : public Component {
 public:
  float fieldOfView = 40;       // degrees, from below to above
  float narrowest = 9 / 16.0f;  // width to height; on longer screens one sees more above and below instead
  float zoom = 1;               // how much larger all of it is, seen from the middle of the lower edge
  float nearest = 1, farthest = 60;  // metres
  Vec3 sun{-0.45f, 0.8f, -0.55f};    // where it stands
  float focus = 16, reach = 9;       // shadows fall around the point so far ahead, so far to each side
  // Of the line around what is white; coloured things have it in a dark tone of their own.
  Color ink = Color::Hex(0x57465F);
  float inkWidth = 0.035f;
  Asset<Sprite> paint;
  FIELDS(fieldOfView, narrowest, zoom, nearest, farthest, sun, focus, reach, ink, inkWidth, paint)
  std::shared_ptr<RenderTexture> target;  // null: it draws nothing
  float above = 0;                        // how far that goes on over the viewport, to whose height

  bool SeesAnythingAbove() const { return m_seesAnythingAbove; }

  struct Line {
    Vec3 from, way;  // the latter one metre long
  };
  Line Ray(Vec2 viewport) const;
  Vec3 ToViewport(Vec3 world) const;  // z: how far ahead; behind the eye when below 0

  void OnLate() override;

 private:
  float Aspect() const;
  float High() const;  // half of what is seen a metre ahead
  SolidPicture Look();

  SolidPicture m_shown;
  std::weak_ptr<RenderTexture> m_shownOn;
  bool m_seesAnythingAbove = false;
  uint32_t m_session = 0;
  int m_width = 0, m_height = 0;
};

}  // namespace engine
