/*
 * Turns a tab into its window, opened as a child of the given node, so that callers need to know
 * nothing but TabPage.
 */
#include "home/Pages.h"

#include "areas/UICtrlTabAreas.h"
#include "cards/ui/UICtrlCollectCardsMain.h"
#include "home/UICtrlHomepage.h"
#include "social/boards/UICtrlTabLeaderBoard.h"
#include "social/teams/page/UICtrlTeam.h"

namespace home {

// A page that arrives adds its line.
TabPage* OpenPage(EnTabTag tag, engine::Node* attachPoint) {
  switch (tag) {
    case EnTabTag::enAreas:
      return areas::UICtrlTabAreas::OpenChildUI(attachPoint);
    case EnTabTag::enLeaderBoard:
      return social::UICtrlTabLeaderBoard::OpenChildUI(attachPoint);
    case EnTabTag::enHome:
      return UICtrlHomepage::OpenChildUI(attachPoint);
    case EnTabTag::enTeam:
      return social::UICtrlTeam::OpenChildUI(attachPoint);
    case EnTabTag::enCollection:
      return cards::UICtrlCollectCardsMain::OpenChildUI(attachPoint);
    // MaxCount ends here too, as would a tab without a line, so the result must be checked before
    // use.
    default:
      return nullptr;
  }
}

}  // namespace home
