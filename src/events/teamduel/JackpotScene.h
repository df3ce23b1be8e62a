#pragma once
// Two crews on a beam, and between them the pot into which all coins fall. The beam tips towards the side that leads.
// Each holds up the heads of its first players.
//
//   PARTS(JackpotScene, Arena);                    // { "use": "JackpotScene", "name": "Arena" }
//   uiview->Arena->ShowCrews(own, others);         // the best first
//   uiview->Arena->Show(before);
//   uiview->Arena->MoveTo(now);                    // it may be left at any time
//   co_await uiview->Arena->Decide(true);          // the own crew has won
#include "events/teamduel/JackpotData.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UIViewBase.h"

namespace home {
class UIItemCommonHead;
}

namespace events {

// The one who has brought most, with his name: beside that of his team. Nobody, while there is none.
struct JackpotTopPlayer : ui::PartGroup {
  NODES(HeadRoot);
  PARTS(home::UIItemName, NameItem);
  void Show(const std::vector<TeamScorer>& crew);

 private:
  engine::Ref<home::UIItemCommonHead> m_head;
};

class JackpotScene : public ui::PartGroup {
 public:
  NODES(Beam, Pot);
  IMAGES(Pot_img);
  TEXTS(Pot_txt);
  LIST_OF(engine::RectTransform, BlueHeads);
  LIST_OF(engine::RectTransform, RedHeads);

  void ShowCrews(const std::vector<TeamScorer>& own, const std::vector<TeamScorer>& others);
  void Show(const JackpotStanding& standing);
  void MoveTo(const JackpotStanding& standing);
  engine::Task<> Decide(bool hasOwnWon);

 private:
  void ShowPot(int stage);
  JackpotStanding m_shown;
  std::vector<engine::Ref<home::UIItemCommonHead>> m_blueHeads, m_redHeads;
};

}  // namespace events
