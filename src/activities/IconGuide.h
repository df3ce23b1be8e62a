#pragma once
// Once, a hand points at an event's icon at home. A tap elsewhere ends it as well.
//
//   PointAtIcon(IconView().GetNode(), {.event = &Nest(), .type = enMerge3ActivityIcon, .popId = GUIDE_MERGE3_ICON,
//                                         .isDue = ..., .onEnd = ...});
#include <functional>

#include "ui/guides/EnGuideType.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace engine {
class Node;
}

namespace activities {

class ActivityManagerBase;

struct IconGuide {
  const ActivityManagerBase* event = nullptr;  // nobody is led there once its time is over
  ui::EnGuideType type{};
  ui::UIPopDefinitionEnum popId{};
  std::function<bool()> isDue;  // asked now, and when its turn comes
  std::function<void()> onEnd;
};
void PointAtIcon(engine::Node& icon, IconGuide guide);

}  // namespace activities
