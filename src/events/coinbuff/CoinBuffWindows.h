#pragma once
// What the player sees of the raised coins.
#include "activities/buffs/BuffReward.h"
#include "activities/EventPage.h"
#include "events/coinbuff/CoinBuffMgr.h"

namespace events {

// By how much coins are raised: a picture for each rate. It lies in windows, and around the play button.
class UIItemCoinBuffIIcon : public ui::UIItemBase {
 public:
  IMAGES(MultiImage);
  void OnEnabled() override { RefreshView(); }
  void RefreshView();
};

class UICtrlCoinBuffMain : public EventPageOf<UICtrlCoinBuffMain, CoinBuffMgr> {
  void InitCtrl() override { CoinBuffMgr::Instance().ESCoinBuffPopShow(); }
  std::string Text(const EventProgress& progress) const override;
};

class UICtrlCoinBuffReward : public ui::UICtrlBase<UICtrlCoinBuffReward, UIViewBuffReward, BuffReward> {
  void OnArrived() override { CoinBuffMgr::Instance().SendBuffTimeAfterAnimate(); }
  std::string Text() const override;
};

}  // namespace events
