#pragma once
// A glass box with what a rank of the streak brings: open once the player has that rank, shut until then. It
// is the component of the template "StreakGlassBox".
//
//   box->Init(2, streak.LastStreakRank());
//   box->PlayOpenAnim();                     // the second win in a row
#include "activities/ForEvents.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace activities {

class StreakBox final : public engine::Component {
 public:
  engine::Ref<engine::Image> Reward;          // in one picture
  engine::Ref<engine::Node> GlassThreeItems;  // in pieces, for each rank
  FIELDS(Reward, GlassThreeItems)

  void Init(int rank, int curRank);
  std::vector<engine::Node*> ShowPieces(int rank);  // all of them, in the order of the rank's rewards
  void PlayOpenAnim();
  void PlayCloseAnim();
  float Play(std::string_view animation, float speed = 1);  // how long that takes

 private:
  void SetLook(int rank);
};

}  // namespace activities
