#pragma once
// The two of a duel face to face, and a bar that leans to who has more points. What was gained since the
// player saw it last is counted up:
//
//   uiview->Progress->ShowAsSeen();
//   const float seconds = uiview->Progress->CountUp();
#include "activities/race/RacePages.h"

namespace events {

// One of the two on the court: any head on the same body, whose fur takes its colour.
struct TennisDuelFigure : ui::PartGroup {
  IMAGES(Face, Fur, Paw);
  void ShowFace(int avatar) const;  // a bear's for a picture of the player's own
};

struct TennisDuelProgressData : ui::PartGroup {
  PARTS(TennisDuelFigure, Figure);
  NODES(HeadRoot, Win_Obj);
  TEXTS(Score_Text);
  PARTS(home::UIItemName, NameItem);
};

class TennisDuelProgress : public ui::PartGroup {
 public:
  PARTS(TennisDuelProgressData, SelfData, RobotData);
  PARTS(ui::ProgressBar, Bar);

  void ShowAsSeen();  // the points that the player saw last
  void ShowNow();
  float CountUp();  // from those on; in so many seconds, 0 when nothing has changed

 private:
  void ShowPlayers();
  void ShowScores(int self, int robot) const;
  void ShowLeader() const;
  engine::Ref<home::UIItemCommonHead> m_heads[2];
};

}  // namespace events
