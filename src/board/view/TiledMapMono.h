#pragma once
// The board as it is seen. Made once under the level's scene; from then on every board that is created shows
// itself here. Nothing here decides anything: without it the same game is played unseen.
//
//   TiledMapMono::Create(scene)           before the level's board is built
#include <functional>
#include <map>
#include <string_view>
#include <vector>

#include "board/flights/CollectAnimation.h"
#include "board/outlines/BoardOutline.h"
#include "board/view/BlockerMono.h"
#include "engine/scene/Component.h"

namespace board {

class Blocker;
class Tiled;
class TiledMap;

class TiledMapMono final : public engine::Component {
 public:
  static TiledMapMono* Create(engine::Node* parent);  // and hands it to the running level's board
  void OnDestroyed() override;

  void Show(TiledMap& map);  // its floor; the pieces come by themselves
  void Clear();
  engine::Node* TakeFloor();  // lets whoever shows it a little longer have the ground of a board that goes
  template <class View>
  View* AddToCell(const Tiled& tiled) {  // something more on its floor, for as long as the board is shown
    return AddFloorNode(tiled)->template Add<View>();
  }
  void SetPosition(engine::Vec3 position);
  void MoveEffects(engine::Vec3 by);  // those that still play

  // The view of one blocker: from the template of this name where there is one.
  BlockerMono* TakeBlocker(std::string_view prefabName);
  void GiveBack(BlockerMono& view);

  BoardOutline& Outline() { return m_outline; }

  // --- what happens ---
  void Enter(const TiledMap& map);  // it pops up to its size as a level begins
  void PlayShake(bool isBig);
  void PlayMoveDirectionTips(const TiledMap& map);
  void ShowEffect(std::string_view name, engine::Vec3 at);  // on the board; of that template, if there is one
  void ShowEffectOn(const BlockerMono& piece, std::string_view name);  // it falls with that
  // The same, to be given back to the pool by who takes it; may be null.
  engine::Node* TakeEffect(std::string_view name, engine::Vec3 at);
  void ShowSwapFlash(engine::Vec3 at, bool isHorizontal);
  void ShowComposeFlight(const Blocker& piece, engine::Vec3 to);  // into the special piece that is born there
  void ShowShuffleFlight(Blocker& piece, engine::Vec3 from, engine::Vec3 via, float turn);
  void ShowStepStar(engine::Vec3 to);

  // Into the panel, in the world; `arrived` is always called, once.
  void ShowCollectFlight(const Blocker& blocker, int targetId, engine::Vec3 from, engine::Vec3 to, float wait,
                         std::function<void()> arrived);
  void ShowCoinFlight(engine::Vec3 from, engine::Vec3 to, float wait, std::function<void()> arrived);

  void Fly(engine::Asset<engine::Sprite> sprite, CollectData data);  // anything else, likewise in the world

 private:
  CollectAnimation& TakeFlight(CollectData& data);
  int TakeCollectLayer();
  engine::Node* AddFloorNode(const Tiled& tiled);
  engine::SpriteRenderer* TakePicture(engine::Asset<engine::Sprite> sprite, engine::Vec3 at, int order);

  BoardOutline m_outline;
  engine::Ref<engine::Node> m_shaken, m_floor, m_blockers, m_flights;
  std::vector<engine::Ref<BlockerMono>> m_idle;  // those made of no template
  std::vector<engine::Ref<engine::SpriteRenderer>> m_idlePictures;
  std::vector<engine::Ref<CollectAnimation>> m_idleFlights;
  int m_collected = 0;                     // flights to the panel so far
  std::map<int, engine::Vec3> m_composed;  // where pieces have gone that make a special one, by guid
};

}  // namespace board
