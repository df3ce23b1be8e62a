#pragma once
// Two crews on a beam, and between them the pot into which all coins fall. The beam tips towards the side that leads.
//
//   PARTS(JackpotScene, Arena);                    // { "use": "JackpotScene", "name": "Arena" }
//   uiview->Arena->Show(before);
//   uiview->Arena->MoveTo(now);                    // it may be left at any time
#include "events/teamduel/JackpotData.h"
#include "ui/core/UIViewBase.h"

namespace events {

class JackpotScene : public ui::PartGroup {
 public:
  NODES(Beam, Pot);
  IMAGES(Pot_img);
  TEXTS(Pot_txt);

  void Show(const JackpotStanding& standing);
  void MoveTo(const JackpotStanding& standing);

 private:
  void ShowPot(int stage);
  JackpotStanding m_shown;
};

}  // namespace events
