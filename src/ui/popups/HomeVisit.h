#pragma once
// How much home says by itself on one visit: from the start of the game, or the end of a level, until the next
// one begins. Two windows, one of them an offer or a question; nothing more after something new was shown, or once
// the player has asked for a page; no offer after home has come to rest: it would open under his finger. What levels,
// gifts and purchases have brought always comes, and so does what somebody waits for.
#include "ui/popups/AutoPopController.h"

namespace ui {

class HomeVisit {
 public:
  void Begin() { *this = {}; }
  void SetAtRest(bool isAtRest) { m_isAtRest = isAtRest; }  // home has said what it had to
  bool PutsOff(const AutoPopConfig& next) const;  // until the next one
  void OnOpened(const AutoPopConfig& pop);
  // The event that it leads him into for the first time; 0: none. Other news are a tap or two.
  static int NewEventOf(const AutoPopConfig& pop) { return pop.Group == News ? pop.Id / 100 : 0; }
  // It calls him to an event, and needn't come once he has been there, or the event is over.
  static bool IsInvitation(const AutoPopConfig& pop) {
    return pop.MayWait && !pop.IsClickPoped && (pop.Group == Events || pop.Group == Offers);
  }

 private:
  enum { Gifts = 80, Results = 70, News = 60, Events = 50, Offers = 30, Questions = 20 };  // of AutoPopTable
  int m_windows = 0;
  bool m_hasOffered = false, m_isOver = false, m_isAtRest = false;
};

}  // namespace ui
