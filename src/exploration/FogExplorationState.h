#pragma once
// The player is on the land under clouds. Home is put away meanwhile.
#include "app/AppStateManager.h"
#include "assets/AssetManager.h"
#include "engine/loop/Task.h"

namespace exploration {

class FogExplorationMapRoot;

class FogExplorationState : public app::StateBase {
 public:
  app::ENState GetStateType() const override { return app::ENState::enFogExploration; }
  void OnEnter(IState* lastState) override;
  void OnRender() override;
  void OnExist() override;
  void OnFixedUpdate() override;

 private:
  engine::Task<> Build(engine::CancelToken entered);
  FogExplorationMapRoot* Root() const;  // null while no land is shown

  assets::EntityObject m_root;
  engine::CancelSource m_isThere;
};

}  // namespace exploration
