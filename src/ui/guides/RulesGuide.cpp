/*
 * Fills in the data of a single guide step around the button; onSeen becomes its StartAct, which
 * the guide's window runs once on showing.
 */
#include "ui/guides/RulesGuide.h"

#include "config/GameTable.h"

namespace ui {

OneStepCommonGuideData RulesGuide(EnGuideType type, engine::Node& button, std::function<void()> onSeen) {
  constexpr int kText = 915002;
  return {.Type = type,
          .ResponseArea = &engine::RectTransform::Ensure(button),
          .ContentTxt = config::GameTable::GetStr(kText),
          .FullScreenSkip = true,
          .StartAct = std::move(onSeen)};
}

}  // namespace ui
