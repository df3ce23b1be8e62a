/*
 * Listens for links that open the game, reports those of its own scheme by where they came from,
 * and opens the feedback window for a bug report. Listening begins in the constructor, so the
 * instance has to be created for that.
 */
#include "app/DesktopShortcutManager.h"

#include "analytics/campaign/AppsFlyerBridge.h"
#include "analytics/Report.h"
#include "home/help/UICtrlUserFeedback.h"
#include "ui/popups/AutoPopUIManager.h"

namespace app {

DesktopShortcutManager::DesktopShortcutManager() {
  core::EventDispatcher::AddListener(analytics::event::ResponseAbsoluteURL,
                                     engine::On<&DesktopShortcutManager::OnResponseAbsoluteURL>(this));
}

void DesktopShortcutManager::OnResponseAbsoluteURL(const std::string& url) {
  if (!url.starts_with(SCHEME_PREFIX)) return;
  // The first source found wins and ends the search; a link with neither is not reported.
  for (const std::string from : {"retain", "bug_report"}) {
    if (url.find("set_from=" + from) == std::string::npos) continue;
    analytics::Report("ShortCut_Click", {{"set_from", from}});
    if (from == "bug_report") OpenContactUs();
    return;
  }
}

void DesktopShortcutManager::OpenContactUs() {
  auto letter = ui::AutoPopUIManager::CreateConfig<home::UICtrlUserFeedback>(
      ui::UIPopDefinitionEnum::USER_FEEDBACK, {.isNewLetter = true});
  letter.IsClickPoped = true;  // on the phone's own screen
  ui::AutoPopUIManager::Instance().OpenUI(std::move(letter));
}

}  // namespace app
