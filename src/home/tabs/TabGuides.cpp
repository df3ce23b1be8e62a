#include "home/tabs/TabGuides.h"

#include "config/GameTable.h"
#include "home/tabs/TabNews.h"
#include "home/UICtrlTab.h"
#include "ui/guides/CommonGuideHelper.h"

namespace home {
namespace {

using enum ui::EnGuideType;
using enum ui::UIPopDefinitionEnum;

struct TabGuide {
  ui::EnGuideType type;
  EnTabTag tag;
  int text;  // 0: the hand says enough
  ui::UIPopDefinitionEnum place;
};

constexpr TabGuide kGuides[] = {
    {enCollectionStart, EnTabTag::enCollection, 0, GUIDE_COLLECT_ICON},
    {enCollectionDiamondIcon, EnTabTag::enCollection, 0, GUIDE_COLLECT_ICON},
    {enWeeklyContest, EnTabTag::enLeaderBoard, 23049, GUIDE_WEEKLY_CONTEST_ICON},
    {enSorvaneAscent, EnTabTag::enLeaderBoard, 24591, GUIDE_SORVANE_ASCENT_ICON},
    {enTeamMilestoneGuide, EnTabTag::enTeam, 23988, GUIDE_TEAM_MILESTONE_ICON},
};

TabGuideOwner& OwnerOf(EnTabTag tag) {
  if (tag == EnTabTag::enCollection) return CardNews::Current();
  return TabNews::Current();
}

void Start(const TabGuide& guide, UICtrlTab& shell) {
  constexpr float kDialogY = -300;
  const auto type = guide.type;
  TabGuideOwner& owner = OwnerOf(guide.tag);
  const auto open = [type, tag = guide.tag, &owner] {
    owner.OnGuideTapped(type);
    app::EventDispatcher::Notify(event::OnTabPageChange, tag);
  };
  ui::CommonGuideHelper::StartGuide({.Type = type,
                                     .ResponseArea = shell.TabRect(guide.tag),
                                     .ContentTxt = guide.text ? config::GameTable::GetStr(guide.text) : "",
                                     .DialogYPos = kDialogY,
                                     .HasCorner = true,
                                     .UseGuideBtn = true,
                                     .AlternativeBtnClickAct = open,
                                     .IsDue = [type, &owner] { return owner.NeedsGuide(type); },
                                     .StartAct = [type, &owner] { owner.OnGuideStart(type); },
                                     .EndAct = [type, &owner] { owner.OnGuideEnd(type); }},
                                    guide.place);
}

}  // namespace

void StartTabGuide(UICtrlTab& shell) {
  for (const TabGuide& guide : kGuides) {
    if (shell.HasPage(guide.tag) && OwnerOf(guide.tag).NeedsGuide(guide.type)) return Start(guide, shell);
  }
}

}  // namespace home
