#pragma once
// Shows the knock ball field on a page, and shoots where it is touched. On a RawImage.
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "events/knockball/game/KnockBallMapRoot.h"

namespace events {

class KnockBallViewportInput : public engine::Component, public engine::PointerDownHandler {
 public:
  engine::Ref<engine::TextGraphic> BallCount;
  engine::Ref<engine::Node> BallCrate;  // on which that stands; follows the cannon
  engine::Ref<engine::Node> Balls;      // lie in it while there are any
  FIELDS(BallCount, BallCrate, Balls)

  void Attach(KnockBallMapRoot& mapRoot);
  void Detach();

  std::optional<engine::Vec2> TryGetViewportUv(engine::Vec2 screen) const;  // nothing beside it
  std::optional<engine::Vec3> TryUvToUIWorldPoint(engine::Vec2 uv) const;

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnLate() override;
  void OnDestroyed() override { Detach(); }

 private:
  engine::RectTransform& Rectangle() const { return *engine::RectTransform::Of(GetNode()); }
  void FitPicture();

  engine::Ref<KnockBallMapRoot> m_mapRoot;
  std::shared_ptr<engine::RenderTexture> m_picture;
};

}  // namespace events
