/*
 * Chooses and starts the guide that points at a tab of home. The table kGuides holds, in order of
 * precedence, a tab, a text, a place among the pops and the functions that tell whether a guide is
 * due and what its start and end record. StartTabGuide takes the first fitting row, and Start
 * turns it into a call of the guide helper.
 */
#include "home/tabs/TabGuides.h"

#include "cards/CollectCardsMgr.h"
#include "config/GameTable.h"
#include "home/UICtrlTab.h"
#include "social/boards/EventBoard.h"
#include "social/teams/TeamMilestones.h"
#include "ui/guides/CommonGuideHelper.h"

namespace home {
namespace {

using cards::CollectCardsData;
using social::EventBoards;
using social::EventTab;
using social::TeamMilestones;
using enum ui::EnGuideType;
using enum ui::UIPopDefinitionEnum;

// Stands in for a missing start or end, so those two pointers can be handed on without a test for
// null.
void Nothing() {}

// Some rows of the table fill this by position, so the order of the fields matters. A row must
// bring its own isDue: it is null by default, and StartTabGuide calls it unchecked.
struct TabGuide {
  ui::EnGuideType type;
  EnTabTag tag;
  int text = 0;
  ui::UIPopDefinitionEnum place = {};
  bool (*isDue)() = nullptr;
  void (*onStart)() = &Nothing;
  void (*onEnd)() = &Nothing;
};

template <EventTab tab>
bool IsBoardNew() {
  // The value of the tab serves as the index of its board, so the two orders must agree.
  const social::EventBoard& board = EventBoards::All()[int(tab)];
  return board.NeedsGuide() && board.Hint()->Step() == 0;
}
template <EventTab tab>
void OnBoardHint() {
  // IsBoardNew asks for step 0, so reaching step 1 as the guide starts keeps it from being due
  // again.
  EventBoards::All()[int(tab)].Hint()->Reach(1);
}

// Of several that are due the first.
const TabGuide kGuides[] = {
    {.type = enCollectionStart,
     .tag = EnTabTag::enCollection,
     .text = 930977,
     .place = GUIDE_COLLECT_ICON,
     .isDue = [] { return cards::CollectCardsMgr::Instance().CheckGuide(); },
     .onStart = [] { CollectCardsData::Instance().CollectionStartGuideShow = true; }},
    {.type = enCollectionDiamondIcon,
     .tag = EnTabTag::enCollection,
     .text = 930978,
     .place = GUIDE_COLLECT_ICON,
     .isDue = [] { return CollectCardsData::Instance().NeedDiamondGuideIcon(); },
     .onStart = [] { CollectCardsData::Instance().MarkDiamondGuideStarted(); }},
    {enWeeklyContest, EnTabTag::enLeaderBoard, 23049, GUIDE_WEEKLY_CONTEST_ICON,
     &IsBoardNew<EventTab::WeeklyContest>, &OnBoardHint<EventTab::WeeklyContest>},
    {enSorvaneAscent, EnTabTag::enLeaderBoard, 24591, GUIDE_SORVANE_ASCENT_ICON,
     &IsBoardNew<EventTab::SorvaneAscent>, &OnBoardHint<EventTab::SorvaneAscent>},
    {.type = enTeamMilestoneGuide,
     .tag = EnTabTag::enTeam,
     .text = 23988,
     .place = GUIDE_TEAM_MILESTONE_ICON,
     .isDue = [] { return TeamMilestones::Instance().NeedsGuide(); },
     .onStart = [] { TeamMilestones::Instance().OnGuideStart(); },
     .onEnd = [] { TeamMilestones::Instance().OnGuideEnd(); }},
};

void Start(const TabGuide& guide, UICtrlTab& shell) {
  constexpr float kDialogY = -300;
  // Holds a reference to the row and may run long after Start has returned. That works because the
  // rows live in a static table; a temporary TabGuide would not do.
  const auto open = [&guide] { core::EventDispatcher::Notify(event::OnTabPageChange, guide.tag); };
  ui::CommonGuideHelper::StartGuide({.Type = guide.type,
                                     .ResponseArea = shell.TabRect(guide.tag),
                                     .ContentTxt = config::GameTable::GetStr(guide.text),
                                     .DialogYPos = kDialogY,
                                     .HasCorner = true,
                                     .UseGuideBtn = true,
                                     .AlternativeBtnClickAct = open,
                                     .FullScreenSkip = true,
                                     .IsDue = guide.isDue,
                                     .StartAct = guide.onStart,
                                     .EndAct = guide.onEnd},
                                    guide.place);
}

}  // namespace

void StartTabGuide(UICtrlTab& shell) {
  for (const TabGuide& guide : kGuides) {
    // The page is asked for before isDue, so a guide can't point at a tab that isn't there. If a
    // collection guide and the team's are both due, the collection's starts and the team's is left
    // for a later call.
    if (shell.HasPage(guide.tag) && guide.isDue()) return Start(guide, shell);
  }
}

}  // namespace home
