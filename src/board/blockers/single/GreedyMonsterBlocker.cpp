#include "board/blockers/single/GreedyMonsterBlocker.h"

#include <algorithm>
#include <memory>

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/StageIcon.h"
#include "board/effects/EffectController.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundMonsterBursts = 101;
constexpr int kMeals = 3;
constexpr float kDigests = 0.2f, kMonsterBursts = 0.5f;  // seconds

}  // namespace

void GreedyMonsterBlocker::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_currentColor = 0;
}

void GreedyMonsterBlocker::Remember(BlockerMemory& memory) { memory("color", m_currentColor); }

// One that the level places; those that are born later take the colour of the piece before.
void GreedyMonsterBlocker::OnBoardBuilt() {
  if (m_currentColor == 0 && SelfTiled) ChangeColor(Level().Colors.NoMatchColor(*SelfTiled));
}

bool GreedyMonsterBlocker::ChangeColor(int color) {
  m_currentColor = color;
  ShowAnew();
  return true;
}

// The icons go by colour, then by how full it is.
void GreedyMonsterBlocker::OnShown() {
  const int color = IsBaseBlock(m_currentColor) ? m_currentColor - BlockerID::baseredid : 0;
  const int eaten = std::clamp(kMeals - CurHP, 0, kMeals - 1);
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, 1 + color) * 10 + eaten);
}

// Under a cover it is only marked: the cover takes the hit.
void GreedyMonsterBlocker::DecrHP() {
  if (SelfTiled && SelfTiled->TopBlocker()) return SetMarkMatch(true);
  Blocker::DecrHP();
}

Blocker* GreedyMonsterBlocker::DestroyStage(Tiled* tiled) {
  if (tiled) tiled->IsChanged = true;
  PlayCrushParticle(true);
  if (CurHP < 1) {
    // Once the level is won it just leaves: three that stayed side by side would match for ever.
    if (!Level().IsTriggerImmediateEffect()) return End();
    Burst();
    return this;
  }
  ShowAnew();
  PlayCommonAnimation("ele_anim_greedymonster_match");
  BufCount = 0;
  CrushState = false;
  SetMarkMatch(false);
  DelayCheck(kDigests);
  return this;
}

// It leaves while the lines take aim: what falls into its cell is swept with the rest.
void GreedyMonsterBlocker::Burst() {
  IsTabDestroy = true;
  PlayCommonAnimation("ele_anim_greedymonster_lv4_effect");
  Level().Stage().PlayLimitSound(kSoundMonsterBursts);
  struct Blast {
    EffectData data;
    FallingHold hold = FallingHold::Take();
  };
  auto blast = std::make_shared<Blast>();
  EffectController& lines = EffectControllerFactory::PopController([blast] {
    blast->hold.Release();
    ReBornGreedyMon();
  });
  lines.CreateEffect(EffectType::GreedyMonster, SelfTiled, blast->data);
  lines.Execute();
  Later(kMonsterBursts, [this] { End(); });
}

// On any plain piece, but on those that the level keeps free only when there is no other.
void GreedyMonsterBlocker::ReBornGreedyMon() {
  std::vector<Tiled*> pieces = Level().Map().GetAllBlockByType(BlockType::BaseBlock, Level().SelectTiledList);
  const std::vector<int>& kept = Level().CurrentLevelScriptableData->CantAsGreedyTargetList;
  const auto behind = std::stable_partition(pieces.begin(), pieces.end(), [&](const Tiled* tiled) {
    return std::find(kept.begin(), kept.end(), tiled->Guid()) == kept.end();
  });
  if (behind != pieces.begin()) pieces.erase(behind, pieces.end());
  if (pieces.empty()) return;
  Tiled& home = *pieces[size_t(Level().RandomRange(0, int(pieces.size())))];
  const int color = home.CanMoveBlocker->Color();
  Blocker* born =
      home.UpdateToSpecial(BlockerID::greedyMonster_id, {.playRebound = false, .needTarget = false});
  if (!born) return;
  born->ChangeColor(color);
  born->PlayCommonAnimation("ele_anim_greedymonster_lv1_start");
}

}  // namespace board
