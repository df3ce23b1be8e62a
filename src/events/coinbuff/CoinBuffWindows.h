#pragma once
// What the player sees of the raised coins.
#include "activities/buffs/BuffPage.h"
#include "activities/buffs/BuffReward.h"
#include "events/coinbuff/CoinBuffMgr.h"

namespace events {

// By how much coins are raised: a picture for each rate. It lies in windows, and around the play button.
class UIItemCoinBuffIIcon : public ui::UIItemBase {
 public:
  IMAGES(MultiImage);
  void OnEnabled() override { RefreshView(); }
  void RefreshView();
};

class UICtrlCoinBuffMain : public ui::UICtrlBase<UICtrlCoinBuffMain, UIViewBuffPage, BuffPage> {
  void InitCtrl() override { CoinBuffMgr::Instance().ESCoinBuffPopShow(); }
  LevelBuffManager& Buff() const override { return CoinBuffMgr::Instance(); }
  std::string TextOnTheWay(int levelsLeft) const override;
  std::string TextWhenReady() const override;
};

class UICtrlCoinBuffReward : public ui::UICtrlBase<UICtrlCoinBuffReward, UIViewBuffReward, BuffReward> {
  LevelBuffManager& Buff() const override { return CoinBuffMgr::Instance(); }
  std::string Text() const override;
};

}  // namespace events
