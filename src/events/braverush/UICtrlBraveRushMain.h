#pragma once
// The rush: three rings in a lagoon, one behind the other, and the winner's beyond them. Those who would fall
// now stand on the ring of the round, those who are safe on the next one. When the time is up, the glove
// sweeps the first one, and the view moves on to the next.
#include "activities/race/RacePages.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Skeleton.h"
#include "events/braverush/BraveRushManager.h"

namespace events {

struct UIBraveRushRing : ui::PartGroup {
  PARTS(engine::Skeleton, spineGraphic);
  LIST_OF(engine::Node, StartLstPos);   // where they stand; the last places are in front
  LIST_OF(engine::Node, HitFlyLstPos);  // and where they fall into the water
  void Play(const char* animation, bool isLooping) const;
};

struct UIItemBraveRush : ui::PartGroup {
  PARTS(engine::Animation, Body);
  NODES(SelfBoard, HeadRoot);
  IMAGES(Face);  // in the ring; a photograph keeps its card
  IMAGES(Medal);
  TEXTS(ScoreText);
  PARTS(home::UIItemName, NameRoot);
};

struct UIViewBraveRushMain : UIViewRacePage {
  BUTTONS(InfoButton, BoxRewardBtn, BoostRewardBtn);
  PARTS(engine::Skeleton, fistGraphic);
  NODES(ResultBoard);
  TEXTS(ResultText, HintText);
  LIST_OF(UIBraveRushRing, Rings);    // the farthest first
  LIST_OF(UIItemBraveRush, Avatars);  // the player's, then the robots'
};

class UICtrlBraveRushMain
    : public RaceWindowOf<UICtrlBraveRushMain, BraveRushManager, UIViewBraveRushMain, RacePage> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnClickClose() override;

 protected:
  void Refresh(const RaceProgress& progress) override;

 private:
  enum class Scene { Opening, Entry, InProgress, Settle, Result };
  struct Seat {
    int ring = 0, number = -1;  // 0: none yet
    bool operator==(const Seat&) const = default;
  };
  const UIBraveRushRing& Ring(int number) const {
    return *uiview->Rings[uiview->Rings.size() - size_t(number)];
  }
  engine::Node& Avatar(size_t number) const { return *uiview->Avatars[number]->Root(); }

  void LookFrom(float front);  // that ring is in front; those behind it are smaller
  engine::Tween MoveTo(int front, float seconds);
  void ShowStandings(const RaceProgress& progress);
  void ShowAvatar(const BraveRushManager::RankEntry& entry);
  static void ShowMedal(const UIItemBraveRush& avatar, size_t place);
  static void ShowFace(const UIItemBraveRush& avatar, home::UIItemCommonHead& head);
  void TakeSeat(size_t avatar, int ring);
  void Fly(size_t avatar, engine::Node& to, float seconds, const char* clip);
  engine::Task<> PlayMatchEntryFromStart(engine::CancelToken shown);
  engine::Task<> PlayRoundSettleResult(int round, engine::CancelToken shown);
  engine::Task<> Strike(int round, engine::CancelToken shown);

  Scene m_scene = Scene::Opening;
  float m_front = 1;          // the ring that is there, and between two on the way
  std::vector<Seat> m_seats;  // of the avatars
  std::vector<engine::Ref<home::UIItemCommonHead>> m_heads;
};

}  // namespace events
