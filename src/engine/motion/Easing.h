#pragma once
// How a movement spends its time. In starts slowly, Out ends slowly; Back goes a little too far, Elastic
// swings, Bounce falls and bounces.
#include <array>

namespace engine {

enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce
};
constexpr auto EnumNames(Ease) {
  return std::array{"Linear",     "InSine",    "OutSine",    "InOutSine",    "InQuad",   "OutQuad",
                    "InOutQuad",  "InCubic",   "OutCubic",   "InOutCubic",   "InQuart",  "OutQuart",
                    "InOutQuart", "InQuint",   "OutQuint",   "InOutQuint",   "InExpo",   "OutExpo",
                    "InOutExpo",  "InCirc",    "OutCirc",    "InOutCirc",    "InBack",   "OutBack",
                    "InOutBack",  "InElastic", "OutElastic", "InOutElastic", "InBounce", "OutBounce",
                    "InOutBounce"};
}

// `t` from 0 to 1 gives 0 to 1, a little beyond for Back and Elastic. `overshoot` is how far Back goes too
// far: 1.70158 is a tenth of the way.
float Eased(Ease ease, float t, float overshoot = 1.70158f);

}  // namespace engine
