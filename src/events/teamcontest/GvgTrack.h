#pragma once
// The player's points on their way through four boxes, the last of which is a badge; beyond the second badge, through
// the step that comes again and again.
//
//   PARTS(GvgTrack, Track);                       // { "use": "GvgTrack", "name": "Track" }
#include "events/teamcontest/GvgSteps.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct GvgBox : ui::PartGroup {
  PARTS(rewards::PrizeBox, Box);
  IMAGES(Medal_img);
  NODES(Reached_obj);
  TEXTS(Footballs_txt);
  BUTTONS(MedalBtn);
};

class GvgTrack : public ui::PartGroup {
 public:
  PARTS(ui::ProgressBar, Bar);
  TEXTS(Points_txt, Next_txt);
  LIST_OF(GvgBox, Boxes);

  void Show(const GvgSteps& steps, int points);
  engine::Task<> Fill(const GvgSteps& steps, int points);        // within the phase that is shown
  const GvgBox* BoxAt(const GvgSteps& steps, int points) const;  // that stands there; null: it comes again

 private:
  void ShowPoints(const GvgSteps& steps, int points);  // and how many are missing
  int First() const { return m_phase * GvgSteps::kInPhase; }
  float PlaceOf(const GvgSteps& steps, int points) const;  // a box is a whole number
  int m_phase = 0;
};

}  // namespace events
