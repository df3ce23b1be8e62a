#pragma once
// The boosters that can be chosen on a card, before a level and after a lost one. The boosters' own part of
// the game hands in what fills their places; until then a card has none.
//
//   PreBoosterRow m_boosters{[this](float delay, auto call) { RegisterTimer(delay, std::move(call)); }};
//   m_boosters.Show(uiview->PreBoostGroup_rect);       // with the card
//   m_boosters.OnOpened();                             // its opening animation has ended
#include <functional>
#include <vector>

#include "core/ServiceBase.h"
#include "engine/motion/Animation.h"
#include "ui/core/Parts.h"

namespace level {

// A booster in its place.
class PreBoosterSlot {
 public:
  virtual ~PreBoosterSlot() = default;
  virtual void OnInitBoost(int itemType) = 0;  // shows what the player has of it, and whether it is chosen
  virtual bool IsLocked() const { return false; }  // until a later level
  virtual int Count() const = 0;
  virtual bool IsUnlimited() const = 0;
  virtual bool IsCurrentSelected() const = 0;
  virtual void AddUnlimtedBoostToList() = 0;  // one that costs nothing chooses itself
  virtual void UpdateCountInUI(int count) = 0;
  virtual void PlayRemindAni() = 0;
  virtual void CloseRemindEffect() = 0;
  virtual void PlayLimitedBoostSelectAnim() = 0;
};

class PreBoosters : public core::ServiceBase<PreBoosters> {
 public:
  virtual PreBoosterSlot* OpenSlot(engine::Node& /*place*/) { return nullptr; }  // goes with its place
  // Whether they are to be explained to the player now, who gets them by it.
  enum class Unlock { None, ByLevel, ByPurchase };
  virtual Unlock UnlockDue() { return Unlock::None; }
  virtual void OpenGuide(engine::Node& /*group*/, Unlock) {}  // answers by event::OnPreBoosterGuideShown
  virtual std::vector<int> UnlockAll() { return {}; }         // and how many of each the player has then
  // One that was won with an advert: picks it, shows it, and calls back.
  virtual void ShowFreeBooster(std::function<void()> then) { then(); }
};

struct BoostGoData : ui::PartGroup {
  NUMBER(Type, 0);  // of the catalogue of items
  NODES(Pos);
};
struct PreBoostGroup : ui::PartGroup {
  LIST_OF(BoostGoData, BoostGoData_List, 3);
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
  std::vector<PreBoosterSlot*> m_boostCtrlList;
  PreBoosters::Unlock m_unlock = PreBoosters::Unlock::None;
  bool m_isWaitGuide = false, m_hasReminded = false, m_isAddSelectedItem = true;
};

}  // namespace level
