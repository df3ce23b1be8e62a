#pragma once
// Shows the knock ball field on a page, and shoots where it is touched. What flies out of it at the top
// is seen up to the page's edge.
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "events/knockball/game/KnockBallMapRoot.h"

namespace events {

class KnockBallViewportInput : public engine::Component, public engine::PointerDownHandler {
 public:
  engine::Ref<engine::RawImage> Field;
  engine::Ref<engine::TextGraphic> BallCount;
  engine::Ref<engine::Node> BallCrate;  // on which that stands; follows the cannon
  engine::Ref<engine::Node> Balls;      // lie in it while there are any
  engine::Ref<engine::Node> Smoke;      // here particles are drawn over the field
  FIELDS(Field, BallCount, BallCrate, Balls, Smoke)

  static KnockBallViewportInput* Shown();  // the one that shows a field; null without one

  void Attach(KnockBallMapRoot& mapRoot);
  void Detach();

  std::optional<engine::Vec2> TryGetViewportUv(engine::Vec2 screen) const;  // nothing beside it
  std::optional<engine::Vec3> TryUvToUIWorldPoint(engine::Vec2 uv) const;

  void ShowParticles(std::string_view name, engine::Vec3 inField);
  void Jolt(float metres);  // shakes the eye

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnLate() override;
  void OnDestroyed() override { Detach(); }

 private:
  engine::RectTransform& Rectangle() const { return *engine::RectTransform::Of(GetNode()); }
  void FitPicture();
  void ShowPicture();

  engine::Ref<KnockBallMapRoot> m_mapRoot;
  std::shared_ptr<engine::RenderTexture> m_picture;
  engine::Vec3 m_eye;  // where it stands while nothing shakes it
};

}  // namespace events
