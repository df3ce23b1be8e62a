#include "activities/IconGuide.h"

#include "activities/ActivityManagerBase.h"
#include "config/GameTable.h"
#include "engine/ui/RectTransform.h"
#include "ui/guides/CommonGuideHelper.h"

namespace activities {

void PointAtIcon(engine::Node& icon, IconGuide guide) {
  const auto isDue = [event = guide.event, isDue = std::move(guide.isDue)] {
    return event->RemainTime() > 0 && isDue();
  };
  if (!isDue()) return;
  constexpr int kSomethingNew = 912801;
  ui::CommonGuideHelper::StartGuide({.Type = guide.type,
                                     .ResponseArea = engine::RectTransform::Of(icon),
                                     .ContentTxt = config::GameTable::GetStr(kSomethingNew),
                                     .IsShowSkip = true,
                                     .FullScreenSkip = true,
                                     .IsDue = isDue,
                                     .EndAct = std::move(guide.onEnd)},
                                    guide.popId);
}

}  // namespace activities
