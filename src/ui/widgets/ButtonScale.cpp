/*
 * Takes transitionDuration seconds to bring the node to the wanted scale.
 */
#include "ui/widgets/ButtonScale.h"

#include "engine/motion/Tween.h"

namespace ui {

void ButtonScale::ScaleTo(engine::Vec3 scale) { engine::TweenScale(&GetNode(), scale, transitionDuration); }

}  // namespace ui
