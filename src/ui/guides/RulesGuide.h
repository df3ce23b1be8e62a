#pragma once
// A hand at the button of a page's rules, as the page opens for the first time. Any tap beside goes on without them.
//
//   CommonGuideHelper::StartGuide(RulesGuide(EnGuideType::enSuperColor, uiview->Info_btn->GetNode(),
//                                            [] { User::Instance().SuperColorBombIsUnLock = true; }));
#include "ui/guides/CommonGuideData.h"

namespace ui {

OneStepCommonGuideData RulesGuide(EnGuideType type, engine::Node& button, std::function<void()> onSeen = {});

}  // namespace ui
