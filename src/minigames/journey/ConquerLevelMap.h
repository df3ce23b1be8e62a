#pragma once
// A small board beside the picture of a journey. It comes when it is the player's turn; a swap that clears something
// conquers it, and what is left goes.
//
//   map->Create(ConquerLevelDataTable::NameOf(3, 1));
//   co_await map->Conquered(alive);
#include "engine/draw/Camera.h"
#include "engine/loop/Task.h"
#include "minigames/journey/ConquerBaseBlocker.h"
#include "minigames/journey/ConquerLevelMapTouch.h"
#include "minigames/journey/ConquerLevelTiled.h"

namespace minigames {

class ConquerLevelMap : public engine::Component {
 public:
  static constexpr const char* PERFAB_NAME = "ConquerLevelTiledMap";
  static constexpr float TiledSize = 1.16f;  // units

  engine::Ref<engine::Node> tiledsRoot, blockersRoot;  // the upper left cell lies at their place
  engine::Ref<engine::SpriteRenderer> ground;
  engine::Ref<engine::Animation> Anim;
  FIELDS(tiledsRoot, blockersRoot, ground, Anim)

  void Create(const std::string& table);
  engine::Task<> Conquered(engine::CancelToken alive);  // takes touches until then, and no longer
  void FixedUpdate();                                   // each step

  const ConquerLevelTileds& Tileds() const { return m_tileds; }
  int GuidAt(engine::Vec3 world) const;  // -1 beside the board
  engine::Vec3 LocalPositionOf(int guid) const;
  engine::Vec3 PositionOf(int guid) const;  // in the world
  bool IsSwitchState() const { return m_IsSwitchState; }
  void SwitchBlocker(int src, int dest);  // two neighbours; they come back when it clears nothing

 private:
  engine::Task<> Switch(int src, int dest, engine::CancelToken alive);
  engine::Task<> Exchange(int src, int dest, engine::CancelToken alive);

  ConquerLevelTileds m_tileds;
  std::vector<engine::Ref<ConquerBaseBlocker>> m_blockers;  // by guid
  ConquerLevelMapTouch m_touch{*this};
  bool m_isOpen = false, m_IsSwitchState = false, m_isConquered = false;
};

}  // namespace minigames
