#pragma once
// A post that hangs from above, with a board that gets into the balls' way: it may turn like a windmill, slide and rise.
#include "engine/physics/Space.h"
#include "events/knockball/game/KnockBallLevelData.h"
#include "events/knockball/game/KnockBallRow.h"

namespace events {

class KnockBallObstacle : public engine::Component {
 public:
  engine::Ref<engine::ModelRenderer> stick, board, boardHeadLeft, boardHeadRight;
  engine::Ref<engine::Body> boardPivot;  // at the post's lower end; its node turns
  FIELDS(stick, board, boardHeadLeft, boardHeadRight, boardPivot)

  void LoadFrom(const KnockBallObstacleData& data);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Layout();
  void ApplyStickLength(float length);
  void Advance();

  engine::Ref<engine::Space> m_space;
  KnockBallObstacleData m_data;
  KnockBallSway m_x, m_y;
  engine::Vec3 m_basePos;
};

}  // namespace events
