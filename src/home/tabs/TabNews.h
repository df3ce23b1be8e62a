#pragma once
// What the tabs of home tell of their pages: signs that something waits there, a change of the player's rank,
// guides for what is new. Each part names its owner, who answers (core/Answers.h) and tells of changes by
//
//   EventDispatcher::Notify(home::event::OnTabNews);
#include "app/EventDispatcher.h"
#include "core/ServiceBase.h"
#include "ui/guides/EnGuideType.h"

namespace home {

// Guides that point at a tab; of several that are due the first of TabGuides.cpp.
class TabGuideOwner {
 public:
  virtual ~TabGuideOwner() = default;
  virtual bool NeedsGuide(ui::EnGuideType) { return false; }
  virtual void OnGuideStart(ui::EnGuideType) {}
  virtual void OnGuideTapped(ui::EnGuideType) {}  // before the page opens
  virtual void OnGuideEnd(ui::EnGuideType) {}
};

// The tab of the album: cards.
class CardNews : public core::ServiceBase<CardNews>, public TabGuideOwner {
 public:
  virtual bool HasRedPoint() { return false; }
  virtual double BigHourRemainTime() { return 0; }  // seconds in which packs hold more cards
  virtual bool CanAskTeam() { return false; }       // for a card, today
  virtual bool HasAsking() { return false; }        // while there is an album
  virtual void AskTeam() {}                         // for a card that the player chooses
};

class TabNews : public core::ServiceBase<TabNews>, public TabGuideOwner {
 public:
  // --- the team: TeamManager ---
  struct Team {
    bool IsOpen = false;  // the server answers, and the player has come so far
    bool IsMember = false;
    double RequestRemainTime = 0;  // seconds until the player may ask for lives again
    int FreeLifeCount = 0;         // given by others, to be taken
    int SeasonShareRewardCount = 0;
    int HelpLiveCount = 0, NewChatMessageCount = 0;
  };
  virtual Team GetTeam() { return {}; }

  // --- the ranks: FriendMgr, weekly contest, ascent ---
  struct Ranks {
    bool NeedShowRedPoint = false, NeedShowGreenPoint = false, NeedShowHighLightTip = false;
  };
  virtual Ranks GetRanks() { return {}; }
  virtual int TakeRankChange() { return 0; }  // up above 0, down below; each change is told once
};

namespace event {
inline constexpr app::Event<> OnTabNews{"OnTabNews"};
}

}  // namespace home
