/*
 * Runs a wizard through its hit points: 3 is a whole egg, 2 a cracked one, 1 the hatched wizard,
 * and 0 means a hit that casts. DestroyStage breaks the egg or starts the spell; when that is
 * over, PopEnd makes the wizard ready and turns its arrow. GetReady puts CurHP back to 1, so being
 * hit does not use it up.
 */
#include "board/blockers/single/MagicianBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/StageIcon.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundEggBreaks = 137, kSoundTurns = 139;
constexpr int kWholeEgg = 3, kHatched = 1;                            // hits that are left
constexpr float kTurns = 0.2f, kLooksAround = 0.1f, kHatches = 0.3f;  // seconds

}  // namespace

void MagicianBlocker::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_magicianColor = BlockerID::baseredid;
  m_isFiring = false;
  m_effData = {};
}

void MagicianBlocker::Remember(BlockerMemory& memory) { memory("color", m_magicianColor); }

void MagicianBlocker::OnCreated(const config::LevelBlockData* saved) {
  const std::vector<int>& colors = Level().Colors.ColorLimitList();
  // Only a blocker without saved data draws a colour here.
  if (!saved && !colors.empty()) ChangeColor(colors[size_t(Level().RandomRange(0, int(colors.size())))]);
  if (Id() == BlockerID::magician_a_id)
    Become(Level().RandomRange(int(BlockerID::magician_b_id), BlockerID::magician_e_id + 1));
}

bool MagicianBlocker::ChangeColor(int color) {
  m_magicianColor = IsBaseBlock(color) ? color : int(BlockerID::baseredid);
  ShowAnew();
  return true;
}

// An egg, a cracked egg, then itself with the arrow.
void MagicianBlocker::OnShown() {
  constexpr float kArrows[] = {0, 0, -90, 180, 90};
  const int first = StageIcon(30000 + BlockerID::magician_a_id, m_magicianColor - BlockerID::baseredid + 1);
  // The last digit tells the stage: 0 whole, 1 cracked, 2 hatched.
  Mono()->ShowIcon(first * 10 + (CurHP >= kWholeEgg ? 0 : IsHatched() ? 2 : 1));
  Mono()->ShowPart("Arrow", IsHatched());
  // Indexed by the distance from magician_a_id, so the table needs an angle for each id from there
  // to magician_e_id.
  Mono()->TurnPart("Arrow", kArrows[Id() - BlockerID::magician_a_id]);
}

Blocker* MagicianBlocker::DestroyStage(Tiled* /*tiled*/) {
  // A hit during the spell would start a second one.
  if (m_isFiring) return this;
  if (CurHP < 1) {
    PlayEffect();
  } else {
    BreakEgg();
  }
  return this;
}

Blocker* MagicianBlocker::DestroyAll(Tiled* tiled) {
  // Skips what is left of the egg: with 0 the next step is the spell.
  CurHP = 0;
  return DestroyStage(tiled);
}

void MagicianBlocker::BreakEgg() {
  ShowAnew();
  PlayCommonAnimation(IsHatched() ? "ele_anim_magician_egg2_match" : "ele_anim_magician_egg1_match");
  if (TiledMapMono* board = Level().Map().Mono())
    board->ShowEffect(IsHatched() ? "MagicianDestroy02" : "MagicianDestroy01", LocalPosition());
  Level().Stage().PlayLimitSound(kSoundEggBreaks);
  LetGo();
  // It has a colour from now on and may already stand in a line.
  if (IsHatched()) DelayCheck(kHatches);
}

void MagicianBlocker::PlayEffect() {
  // Without immediate effects the hit is only taken back, with no spell and no turn.
  if (!Level().IsTriggerImmediateEffect()) return GetReady();
  m_isFiring = true;
  m_hold = FallingHold::Take();
  PlayCommonAnimation("ele_anim_magician_attack");
  // The spell reports back through a BlockerRef, since the wizard may be gone by then.
  EffectController& spell = EffectControllerFactory::PopController([this, self = BlockerRef(this)] {
    if (!self) return;
    Level().Stage().PlayLimitSound(kSoundTurns);
    Later(kTurns, [this] { PopEnd(); });
  });
  spell.CreateEffect(EffectType::Magician, SelfTiled, m_effData);
  spell.Execute();
}

void MagicianBlocker::PopEnd() {
  m_isFiring = false;
  m_hold.Release();
  GetReady();
  Become(TableData().data.ChildId);  // looks a quarter further to the right
  DelayCheck(kLooksAround);
}

void MagicianBlocker::GetReady() {
  CurHP = kHatched;
  LetGo();
}

void MagicianBlocker::LetGo() {
  BufCount = 0;
  CrushState = false;
  SetMarkMatch(false);
  if (SelfTiled) SelfTiled->CheckTriggerFall(false);  // the cell below may have become free meanwhile
}

}  // namespace board
