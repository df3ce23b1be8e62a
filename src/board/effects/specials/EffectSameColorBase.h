#pragma once
// A lollipop that goes off alone or with a plain piece: all pieces of one colour shake in its light and
// break together.
#include "board/effects/specials/EffectSameColorInterface.h"

namespace board {

class EffectSameColorBase final : public EffectSameColorInterface {
 public:
  explicit EffectSameColorBase(EffectType type) : EffectSameColorInterface(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override;
  void Play() override;
  void Finish() override;
  void MatchCheck(int color) override;
  void LineArrivedAction(Tiled& /*tiled*/) override {}  // its piece shakes, until all break
};

}  // namespace board
