#pragma once
// The light of a shot, grass where something lands: things that swell, drift apart and shrink, each time the node is
// switched on. Smoke and dust are a KnockBallSmoke.
#include "engine/solid/ModelRenderer.h"

namespace events {

class KnockBallPuff : public engine::Component {
 public:
  engine::Asset<engine::Model> model;  // a ball with a radius of one metre
  engine::Color color;
  int count = 7;
  float size = 0.2f, spread = 0.6f, rise = 0.3f;  // metres: of a ball, and how far they go
  float seconds = 0.45f;
  FIELDS(model, color, count, size, spread, rise, seconds)

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  std::vector<engine::Ref<engine::ModelRenderer>> m_balls;
  float m_age = 0;
};

}  // namespace events
