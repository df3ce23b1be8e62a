/*
 * Fires four shells once the last stage of the mortar is hit. DestroyCom aims, picks the targets
 * and sets a timer for each shot; StartFire sends a shell off and sets the timer for its landing,
 * and CheckArriveTargetPos blasts the square around its target. The parts leave the board soon
 * after the last shot, but the blocker ends only when all four blasts have reported back, so
 * m_targets and m_effData must last until then.
 */
#include "board/blockers/multi/MortarBlocker.h"

#include <algorithm>

#include "board/blockers/core/StageIcon.h"
#include "board/effects/targets/BestMatchFacade.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"
#include "board/view/TiledMapMono.h"
#include "config/tables/IconTable.h"

namespace board {
namespace {

// Seconds.
constexpr float kAims = 0.78f, kFirstShot = 0.3f, kBetweenShots = 0.27f, kLeaves = 0.1f;
constexpr float kLeastFlight = 0.6f, kLongestFlight = 1.2f, kUnitsPerSecond = 8;
constexpr int kSoundLoaded = 758, kSoundOpened = 759, kSoundFires = 760, kSoundGone = 761, kSoundLands = 762;
constexpr int kVibrateFires = 148, kVibrateLands = 149;
constexpr int kShellIcon = 910434, kShellOrder = 1500;
constexpr const char* kBlasts[] = {"MortarBlockBombRed", "MortarBlockBombYellow", "MortarBlockBombGreen",
                                   "MortarBlockBombBlue"};

std::vector<Tiled*> SquareAround(const Tiled& centre) {
  std::vector<Tiled*> square;
  for (int i = 0; i < 9; ++i) {
    // i runs through a 3 by 3 square: 0 is one row and one column before the centre, 4 the centre
    // itself, 8 one row and one column after it. Cells off the board are left out, so a corner
    // gives four at most.
    Tiled* tiled = Level().Map().GetTiled(centre.Row() + i / 3 - 1, centre.Col() + i % 3 - 1);
    if (tiled && tiled->IsValidTiled()) square.push_back(tiled);
  }
  return square;
}

float CalculateFlyTime(const Tiled& from, const Tiled& to) {
  // A way of 4 units would take 0.5 seconds and is held at 0.6, one of 8 takes 1, and one of 12 is
  // cut from 1.5 to 1.2.
  const float way = engine::Distance(from.LocalPosition(), to.LocalPosition());
  return std::clamp(way / kUnitsPerSecond, kLeastFlight, kLongestFlight);
}

}  // namespace

bool MortarBlocker::IsSpecialMatchTarget(int targetId) const { return targetId == BlockerID::mortar_a_id; }

void MortarBlocker::DecrHP() {
  if (!IsGone()) MultiTiledBlocker::DecrHP();
}

Blocker* MortarBlocker::DestroyCom(MultiTiledComBlocker& part) {
  // As long as there is a parent stage a hit only loads the mortar further; the stage without one
  // fires.
  if (ParentId() > 0) {
    Level().Stage().PlayLimitSound(CurHP == MAX_FIRE_COUNT ? kSoundOpened : kSoundLoaded);
    return MultiTiledBlocker::DestroyCom(part);
  }
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  Level().Stage().PlayLimitSound(kSoundLoaded);
  PlayCrushParticle(false);
  ShowAnew();
  PlayCommonAnimation("mortar_aims");
  Later(kAims, [this] {
    FindMatchTiledList();
    TellLargeEffect(*SelfTiled, EffectType::MortarCrush);
    // Counted from the hit, the shots go off after 1.08, 1.35, 1.62 and 1.89 seconds.
    for (int shell = 0; shell < MAX_FIRE_COUNT; ++shell)
      Later(kFirstShot + kBetweenShots * float(shell), [=, this] { StartFire(shell); });
  });
  return &part;
}

// Where one finds nothing, it flies to the first place that another has found; on an empty board to any cell.
void MortarBlocker::FindMatchTiledList() {
  m_currentArriveTargetIndex = 0;
  for (Tiled*& target : m_targets) target = BestMatchFacade::GetBestToJack(*SelfTiled, true, 2, 2);
  auto found = std::find_if(m_targets.begin(), m_targets.end(), [](const Tiled* target) { return target; });
  // From here on no target is null, which StartFire and CheckArriveTargetPos rely on. If nothing
  // was found, all four shells drop on the mortar's own cell.
  Tiled* other = found == m_targets.end() ? SelfTiled : *found;
  for (Tiled*& target : m_targets) {
    if (target) continue;
    target = other;
    target->SetSquareTarget(true);
  }
}

void MortarBlocker::StartFire(int shell) {
  Level().Stage().PlayOneShot(kSoundFires);
  Level().Stage().Vibrate(kVibrateFires);
  PlayCommonAnimation("mortar_fires");
  const Tiled& target = *m_targets[size_t(shell)];
  const float time = CalculateFlyTime(*SelfTiled, target);
  // The landing has its own timer and does not wait for the picture in flight, so the blast comes
  // without a view too.
  Later(time, [=, this] { CheckArriveTargetPos(shell); });
  if (TiledMapMono* view = Level().Map().Mono()) {
    view->ShowEffect("MortarBlockFireEffect", LocalPosition() + engine::Vec3(0, Tiled::HEIGHT));
    view->Fly(config::GameTable::IconTableAsset.GetIcon(StageIcon(kShellIcon, shell)),
              {.StartPos = Position() + engine::Vec3(0, Tiled::HEIGHT),
               .EndPos = target.Position(),
               .CBTime = time,
               .MaxScale = 1.35f,
               .SortLayer = kShellOrder,
               .TrailPath = "MortarTrail",
               .CurveType = CollectCurveType::enMortarParabola});
  }
  if (shell < MAX_FIRE_COUNT - 1) return;
  // The last shell is still in the air then, as it flies for at least 0.6 seconds; so only the
  // picture and the parts go here, and End waits for the blasts.
  Later(kLeaves, [this] {
    Level().Stage().PlayLimitSound(kSoundGone);
    PlayCrushParticle(false);
    SetActive(false);
    RemoveAllCom(true);
  });
}

void MortarBlocker::CheckArriveTargetPos(int shell) {
  Level().Stage().PlayOneShot(kSoundLands);
  Level().Stage().Vibrate(kVibrateLands);
  Tiled& target = *m_targets[size_t(shell)];
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowEffect(kBlasts[shell], target.LocalPosition());
  // Shells can land out of order: one that flies 1.2 seconds comes down after the next, fired 0.27
  // later and flying 0.6. So finished blasts are counted instead of waiting for the last shell,
  // and the reference covers a blocker that is gone by then.
  EffectController& blast = EffectControllerFactory::PopController([this, self = BlockerRef(this)] {
    if (self && ++m_currentArriveTargetIndex == MAX_FIRE_COUNT) End();
  });
  if (JuiceFlow::IsOn(*SelfTiled)) Juice().Bring(*SelfTiled, target);
  blast.CreateEffect(EffectType::MortarCrush, &target, m_effData[size_t(shell)],
                     {.tileds = SquareAround(target)});
  blast.Execute();
}

}  // namespace board
