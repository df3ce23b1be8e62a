#pragma once
// The heart at the top of the screen: how many lives there are, and when the next one comes. It leads to
// more.
#include "ui/core/UIItemBase.h"

namespace rewards {

class UIItemLives : public ui::UIItemBase {
 public:
  BUTTONS(LifeBtn);
  TEXTS(Lives_txt, Time_txt);
  NODES(UnlimitedObj);
  NODES(LifeTips_obj);  // with the number of those that the team has sent
  TEXTS(LifeTips_txt);
  void OnCreated() override;
  void OnEnabled() override { CountSentLives(); }
  void Tick() override;

 private:
  void CountSentLives();
};

// What is said beside the heart: the time to the next life, that they are full, or how long they are without
// limit.
std::string LivesTimeText();

}  // namespace rewards
