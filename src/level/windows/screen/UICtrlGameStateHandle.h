#pragma once
// Which figure stands beside the targets: while the champions clash runs, one of its own, where the template
// has one.
#include "engine/motion/Skeleton.h"
#include "ui/widgets/UIStateHandle.h"

namespace level {

enum class UICtrlGameState { Normal, ChampionsClash };

struct RoleBinding {
  engine::Ref<engine::Skeleton> Rig;
  FIELDS(Rig)
};

// The game doesn't use this yet: no template has it.
class UICtrlGameStateHandle : public ui::UIStateHandle<UICtrlGameState> {
 public:
  RoleBinding normalRole, championsClashRole;
  FIELDS_AND(ui::UIStateHandle<UICtrlGameState>, normalRole, championsClashRole)
  const RoleBinding& CurrentRole() const {
    return curState == UICtrlGameState::ChampionsClash ? championsClashRole : normalRole;
  }
};

}  // namespace level
