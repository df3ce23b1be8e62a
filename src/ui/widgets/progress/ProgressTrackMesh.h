#pragma once
// The game doesn't use this yet.
// Gives a round bar a round head. The image beside it is filled all around and shows the whole track, a ring
// or any other loop around its middle; this draws the part that is filled.
//
//   "Image": { "sprite": "ui_common_ring", "type": "Filled" },
//   "ProgressTrackMesh": { "inner": [[0, 0.36]], "outer": [[0, 0.5]] }
#include "engine/motion/Curve.h"
#include "engine/ui/Image.h"

namespace ui {

class ProgressTrackMesh : public engine::MeshEffect {
 public:
  // How far the track's edges lie from the middle, as a share of the picture's size; over the turn, which
  // goes counter-clockwise from 0 at the right to 1.
  engine::Curve inner, outer;
  float capLength = 13;                  // how far the head reaches beyond the straight end; units
  int capSegments = 24;                  // of its rim
  float edgeSoftness = 0.75f;            // over which the rim fades
  engine::Ref<engine::Node> headEffect;  // rides on the head, its x axis ahead; hidden at either end
  FIELDS(inner, outer, capLength, capSegments, edgeSoftness, headEffect)

  void ModifyMesh(engine::GraphicMesh& mesh) override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  struct Section {
    engine::Vec2 inner, outer;
  };
  struct Head {
    Section section;             // its straight end
    engine::Vec2 ahead, middle;  // where it is going, and from where
    float reach;
  };
  Section SectionAt(const engine::Rect& place, float turn) const;
  std::optional<Head> HeadOf(const engine::Image* image) const;  // nothing while the bar is empty or full
  void ShowHead(const std::optional<Head>& head);
};

}  // namespace ui
