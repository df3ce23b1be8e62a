#include "activities/IconGuide.h"

#include "engine/ui/RectTransform.h"
#include "ui/guides/CommonGuideHelper.h"

namespace activities {

void PointAtIcon(engine::Node& icon, IconGuide guide) {
  if (!guide.isDue()) return;
  ui::CommonGuideHelper::StartGuide({.Type = guide.type,
                                     .ResponseArea = engine::RectTransform::Of(icon),
                                     .IsShowSkip = true,
                                     .FullScreenSkip = true,
                                     .IsDue = std::move(guide.isDue),
                                     .EndAct = std::move(guide.onEnd)},
                                    guide.popId);
}

}  // namespace activities
