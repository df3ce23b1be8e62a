#pragma once
// What is left of a thing that bursts: pieces that cover it exactly, fly apart from where it was hit, fade, and go back
// to the pool together.
#include "engine/physics/Body.h"
#include "engine/solid/ModelRenderer.h"
#include "events/knockball/game/KnockBallItem.h"

namespace events {

class KnockBallDebris : public engine::Component {
 public:
  engine::Asset<engine::Model> piece;     // a cube of one metre, which is stretched
  engine::Vec3 size{0.5f, 0.5f, 0.5f};    // of the whole thing
  engine::Vec3 pieces{2, 2, 2};           // along each axis
  std::vector<engine::Color> colors{{}};  // by KnockBallFragileColor, where things of several share it
  float burstSpeed = 4;                   // metres a second where it was hit, less further away
  float burstRadius = 0;                  // 0: as large as the thing
  float upwardsModifier = 0.3f;           // metres that the burst's middle lies below that point
  float inheritVelocity = 0.25f, spinSpeed = 8;
  float lifeSeconds = 0.7f, fadeSeconds = 0.5f;
  FIELDS(piece, size, pieces, colors, burstSpeed, burstRadius, upwardsModifier, inheritVelocity, spinSpeed,
         lifeSeconds, fadeSeconds)

  void BeginFromPool(std::string poolKey);
  void ApplyColor(KnockBallFragileColor color);
  void Burst(engine::Vec3 point, engine::Vec3 velocity);
  void ResetForReuse();  // whole again

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct Piece {
    engine::Ref<engine::Body> body;
    engine::Ref<engine::ModelRenderer> renderer;
    engine::Vec3 place;
  };
  void OnStepped();
  float AutoRadius() const;
  void SetAlpha(float alpha);

  std::vector<Piece> m_pieces;
  engine::Ref<engine::Space> m_space;
  std::string m_poolKey;
  float m_age = -1;  // seconds since the burst; below 0 before it
};

}  // namespace events
