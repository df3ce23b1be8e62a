#pragma once
// One of the super cards, to be looked at: won or still locked. Each has a template of its own.
//
//   auto* card = UIItemSuperCardLevelBase::SpawnByTier(0, place);
//   card->Refresh(UIItemSuperCardLevelBase::State::Unlocked);
#include "engine/motion/Animation.h"
#include "events/supercards/ActivitySuperCardBuffMgr.h"
#include "ui/core/UIItemBase.h"

namespace events {

class UIItemSuperCardLevelBase : public ui::UIItemBase {
 public:
  enum class State { Locked, Unlocked, MenuPlayLocked };  // the last: on the card of a level
  BUTTONS(NormalBgBtn);                                   // the card itself
  TEXTS(NormalNameText, WinsText);                        // the second: how many levels it still takes
  NODES(InfoBtn, LockBlack, Lock, MenuPlayLock);
  PARTS(engine::Animation, UnlockEffect);

  static UIItemSuperCardLevelBase* SpawnByTier(int tier, engine::Node* parent);  // null for an unknown one
  void Refresh(State state);
  void SetInfo(std::function<void()> onInfoClicked);  // once it is won it can tell of itself
  void PlayUnlock();                                  // from locked to won
  void Recycle(float delay = 0) override;
  int TierIndex = 0;

 private:
  State m_state = State::Locked;
  std::function<void()> m_onInfoClicked;
};

}  // namespace events
