#pragma once
// The boosters that can be chosen on a card, before a level and after a lost one.
//
//   PreBoosterRow m_boosters{[this](float delay, auto call) { RegisterTimer(delay, std::move(call)); }};
//   m_boosters.Show(uiview->PreBoostGroup_rect);       // with the card
//   m_boosters.OnOpened();                             // its opening animation has ended
#include <functional>
#include <vector>

#include "boosters/cards/PlayersPreBoosters.h"
#include "engine/motion/Animation.h"
#include "ui/core/Parts.h"

namespace boosters {
class UICtrlBoostItemPre;
}

namespace level {

struct BoostGoData : ui::PartGroup {
  NUMBER(Type, 0);  // of the catalogue of items
  NODES(Pos);
};
struct PreBoostGroup : ui::PartGroup {
  LIST_OF(BoostGoData, BoostGoData_List);
  PARTS(engine::Animation, BoostGroupAni);
  NODES(LimitClickPanel_obj);  // keeps taps away
};

class PreBoosterRow {
 public:
  using After = std::function<void(float delay, std::function<void()> call)>;  // on the window's clock
  explicit PreBoosterRow(After after) : m_after(std::move(after)) {}

  void Show(const ui::Part<PreBoostGroup>& group);
  void PlayOpenAni();
  void OnOpened();
  void RemindPlayerSelectBoost();
  void OnUnlock();  // the guide has explained them
  void OnGuideShown() { m_isWaitGuide = false; }
  bool IsWaitingForGuide() const { return m_isWaitGuide; }
  void AddUnlimtedBoosts();  // to what the player has chosen; once for each showing
  void Close();

 private:
  bool IsRemindDue() const;
  After m_after;
  const PreBoostGroup* m_group = nullptr;
  std::vector<boosters::UICtrlBoostItemPre*> m_boostCtrlList;  // they go with their places
  boosters::PlayersPreBoosters::Unlock m_unlock{};
  bool m_isWaitGuide = false, m_hasReminded = false, m_isAddSelectedItem = true;
};

}  // namespace level
