#pragma once
// A journey: the girl walks through a long picture, and three things bar her way. A board lies beside each; once it is
// conquered, the thing gives way. On the root of the journey's template, with places for all that happens.
//
// What happens is one task, read from top to bottom:
//
//   engine::Task<> ConquerGame1::Journey(engine::CancelToken) {
//     co_await Walk(0);
//     Rest(enAmazed);
//     co_await Conquered(0);
//     co_await Block(0, "win");
//     ...
//   }
#include "engine/motion/Tween.h"
#include "minigames/journey/ConquerGirl.h"
#include "minigames/journey/ConquerLevelMap.h"

namespace minigames {

class ConquerGameBase : public engine::Component {
 public:
  int Number = 1;  // its boards are ConquerLevelDataTable_<number>_1 to 3
  engine::Ref<ConquerGirl> Girl;
  std::vector<engine::Ref<engine::Skeleton>> Blocks;  // what bars her way: they play "idle" and "win"
  std::vector<engine::Vec2> PathPoints;               // her stops
  std::vector<engine::Vec2> MapTrans;                 // the boards' middles
  engine::Vec2 CameraBeginPos;              // what phones show first: the left edge, at half its height
  float CameraEndPos = 0;                   // and last: the right edge
  std::vector<float> MoveCamreaTrans;       // what lies in the middle of the screen meanwhile
  float m_CameraOrthographicSize = 10.78f;  // half the height that is seen; more on a narrow screen
  FIELDS(Number, Girl, Blocks, PathPoints, MapTrans, CameraBeginPos, CameraEndPos, MoveCamreaTrans,
         m_CameraOrthographicSize)

  void SetCameraPos();  // where it begins
  void OnNewScreen();   // it goes on where it is
  void OnStartGame();
  void FixedUpdate();                               // each step; reads touches
  bool IsRoleMove() const { return m_IsRoleMove; }  // no board waits for the player
  void PlayByItself(int moves) {
    m_movesByItself = moves;
  }  // so many boards are conquered without the player
  const std::vector<engine::Ref<ConquerLevelMap>>& Maps() const { return m_maps; }
  std::vector<engine::Asset<engine::Sprite>> WantedThings() const;  // at each stop

  void OnCreated() override;
  void OnDestroyed() override;
  static float GetGirlMoveTime(engine::Vec3 begin, engine::Vec3 end);  // seconds

 protected:
  using enum SpineAniState;
  virtual engine::Task<> Journey(engine::CancelToken alive) = 0;  // ends when she has arrived

  // Each may be awaited, or left to go on by itself.
  // At her usual speed; what she plays meanwhile is said before.
  engine::Tween Walk(int point, float scale = 1);
  engine::Tween WalkIn(float seconds, int point);
  engine::Tween WalkAs(SpineAniState state, int point);  // for as long as that lasts
  engine::Wait Play(SpineAniState state);                // until the first of its animations is over
  // Goes on with "<animation>_idle", if it has one.
  engine::Wait Block(int block, const char* animation, int sound = 0);
  engine::Tween PanTo(int target, float seconds);
  engine::Tween PanToEnd(float seconds);
  engine::Tween Leap(SpineAniState state, int point, float height);
  void Carry(const char* thing);  // a part of the picture goes along with her
  void Leave(const char* thing);  // and stays where it is now
  void PlayLoop(int sound);
  void StopLoop(int sound);

  void Rest(SpineAniState state) { Play(state); }
  engine::Task<> Conquered(int map);  // only this board takes touches
  void ShowHand(int map);             // glides from its second cell to the one below, until it is conquered

 private:
  engine::Task<> Run(engine::CancelToken alive);
  engine::Task<> MoveByItself(ConquerLevelMap& map, engine::CancelToken alive);
  engine::Tween Pan(float x, float seconds);
  void FitCamera() const;
  void PlaceNextMap(float x);
  float LastX() const;
  void OnStateEvent(engine::SkeletonEvent event);

  std::vector<engine::Ref<ConquerLevelMap>> m_maps;
  engine::Ref<engine::Node> m_hand;
  size_t m_next = 0;  // the board whose turn comes
  bool m_IsRoleMove = true;
  int m_movesByItself = 0;
};

}  // namespace minigames
