#pragma once
// The way to the next level, for all pages that ask to play, and which page of home the player is on.
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "home/HomePages.h"

namespace home {

class HomepageManager : public core::SingletonBase<HomepageManager> {
 public:
  EnTabTag CurTabTag() const { return m_curTabTag; }
  void SetCurTabTag(EnTabTag tag) { m_curTabTag = tag; }
  bool IsHomePage() const { return m_curTabTag == EnTabTag::enHome; }
  bool UIPopSafeSymbol() const;  // home stands still: something may point at it

  static bool IsPassAllLevel();
  static int NextLevel();  // to which "Play" leads; 0: all are won
  void ClickLevelBtn();

  // A new player is shown the play button, once; after the way to build.
  static bool IsGuideEnterGame();
  static void SetGuideEnterGameFinished();
  engine::Task<> TryGuideStartGame(float delay);  // when its turn comes among the pop-ups
  void GuideStartGame() const;                    // as soon as the button can be seen

 private:
  EnTabTag m_curTabTag = EnTabTag::enHome;
};

}  // namespace home
