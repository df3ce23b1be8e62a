#pragma once
// Three chests over the team's bar, each at its mark. It moves on before the player's eyes; a chest that he may open
// hops, and throws out what he has got.
//
//   PARTS(GoalTrack, Track);                       // { "use": "GoalTrack", "name": "Track" }
#include "events/teamgoal/TeamGVEActivityManager.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct GoalChest : ui::PartGroup {
  PARTS(rewards::PrizeBox, Box);
  TEXTS(Mark_txt);
};

class GoalTrack : public ui::PartGroup {
 public:
  GoalTrack() { s_tracks.insert(this); }
  ~GoalTrack() override { s_tracks.erase(this); }
  static bool IsInSight();  // one, somewhere

  PARTS(ui::ProgressBar, Bar);
  TEXTS(Score_txt);
  LIST_OF(GoalChest, Chests);

  void Show(int score);    // the team's; the chests are as they are now
  void MoveTo(int score);  // from what is shown
  void Open(int goal, const rewards::RewardList& given, engine::CancelToken owner);

 private:
  static inline std::set<const GoalTrack*> s_tracks;
  static float PlaceOf(int score);  // a mark is a whole number
  int m_score = -1;                 // where the bar is, or is on its way to
  int m_opening = 0;                // a goal: its chest isn't touched meanwhile
};

}  // namespace events
