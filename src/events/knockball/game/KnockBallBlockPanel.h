#pragma once
// A table of the knock ball game: a plate on a pillar, as large as the level wants it. It may turn, slide and rise.
// Things stand on its surface, and what comes to rest there is carried along.
#include "engine/motion/Animation.h"
#include "engine/physics/Space.h"
#include "events/knockball/game/KnockBallLevelData.h"
#include "events/knockball/game/KnockBallRow.h"

namespace events {

class KnockBallBlockPanel : public engine::Component {
 public:
  float length = 4, width = 4;  // metres
  float height = 2;             // of the plate's lower side
  engine::Ref<engine::Animation> RootAnim;
  engine::Ref<engine::Body> surface;  // its node is where things stand
  engine::Ref<engine::Node> panelRoot, wheelRoot;
  engine::Ref<engine::ModelRenderer> panelLeft, panelMiddle, panelRight, pillarScaler, pillarBottom;
  engine::Ref<engine::Body> pillar;
  FIELDS(RootAnim, surface, panelRoot, wheelRoot, panelLeft, panelMiddle, panelRight, pillarScaler,
         pillarBottom, pillar)

  engine::Node& Surface() const { return surface->GetNode(); }
  float PanelThickness() const { return Plate().Thickness(); }
  float MinLength() const;
  float MinHeight() const;
  float MaxDownLift() const;

  void Rebuild();  // after a change of its sizes, which become whole steps
  void ApplyLiftOffset(float delta);
  void KeepPillarUpright();
  void SetWheelVisible(bool isVisible);

  // Seconds; 0 without such a clip.
  float PlayScaleIn();
  float PlayScaleOut();
  void ResetViewScale();

 private:
  KnockBallRow Plate() const { return {panelLeft, panelMiddle, panelRight}; }
  float Play(const char* clip);
};

// Moves a table, in the steps of its space.
class KnockBallPanelMotion : public engine::Component {
 public:
  // None for one that stands.
  static void LoadFrom(KnockBallBlockPanel& panel, const KnockBallPanelData& data);
  static void SaveTo(const KnockBallBlockPanel& panel, KnockBallPanelData& data);

  void OnEnabled() override;
  void OnDisabled() override;

  // --- the game doesn't call these yet ---
  float CurrentXPhase() const { return m_x.at; }
  float CurrentYPhase() const { return m_y.at; }

 private:
  void ResetMotionState(const KnockBallPanelData& data);
  void Advance();
  float Lowest() const;
  KnockBallBlockPanel& Panel() const { return *m_panel; }

  engine::Ref<KnockBallBlockPanel> m_panel;
  engine::Ref<engine::Space> m_space;
  float m_rotateSpeed = 0;
  KnockBallSway m_x, m_y;
  engine::Vec3 m_basePos;
};

}  // namespace events
