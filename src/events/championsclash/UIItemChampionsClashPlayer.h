#pragma once
// A player of the champions clash with head and name, wherever the event shows one: in the bracket, against
// another, over the board. One who has lost is broken in two.
//
//   auto* item = ui::GUIManager::Instance().AddUIItem<UIItemChampionsClashPlayer>(slot);
//   item->SetPlayer(player, {.stage = 2, .isBroken = player.IsLose(2)});
#include "events/championsclash/ChampionsClashPlayer.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/profile/UIItemName.h"

namespace events {

class UIItemChampionsClashPlayer : public ui::UIItemBase {
 public:
  struct Look {
    int stage = 0;  // whose score is shown; 0: none
    bool isBroken = false, isHighlighted = false, isLocked = false, isNamed = true;
  };
  void SetPlayer(const ChampionsClashPlayer& player, Look look);
  void RefreshScore();
  void SetLocked(bool isLocked) { LockObj.SetActive(isLocked); }
  void Recycle(float delay = 0) override;

  BUTTONS(TapBtn);
  IMAGES(Booth);  // where he stands, with his name; over the board there is a ring alone
  NODES(SelfEffectObj, OtherEffectObj, Whole, Broken, Name, ScoreObj, LockObj);
  NODES(HeadRoot, BrokenTopRoot, BrokenBotRoot);
  TEXTS(ScoreText);
  PARTS(engine::RectTransform, Card);  // all of it
  PARTS(home::UIItemName, NameItem);

  const ChampionsClashPlayer& Player() const { return m_player; }

 private:
  void ShowHead(engine::Node* root);
  void GiveHeadsBack(float delay);
  ChampionsClashPlayer m_player;
  Look m_look;
  std::vector<engine::Ref<home::UIItemCommonHead>> m_heads;
};

constexpr int kNextPlayerAudio = 821, kBeatenAudio = 822;

}  // namespace events
