/*
 * Holds the cells of a line, sends rockets along it and turns their arrivals into hits. FireLine
 * holds the line through InitEndPoint and then starts the rockets, whose callback CheckMatchAction
 * hits a cell and notes when an end has been reached. Lines of one orientation share a Sweep, so
 * two rows don't hit a common cell twice, while a row and a column keep separate lists. Once no
 * end is outstanding, a timer gives the cells back, and the effect may finish when nothing flies
 * and no such timer runs. Finish gives back whatever is still held.
 */
#include "board/effects/specials/EffectLineBase.h"

#include <algorithm>

#include "board/cells/Contains.h"
#include "board/effects/EffectTable.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr float kRelease = 0.25f;  // seconds

bool IsRow(Direction way) { return way == Direction::Left || way == Direction::Right; }

}  // namespace

void EffectLineBase::Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  for (Sweep* sweep : {&m_horizontal, &m_vertical, &m_diagonal}) {
    sweep->release.Stop();
    sweep->held.clear();
    sweep->reached.clear();
    sweep->ends.clear();
  }
}

void EffectLineBase::OnRecovery() {
  EffectBase::OnRecovery();
  // The release callbacks point into this object's sweeps, so none may stay pending once the
  // effect has been recovered.
  for (Sweep* sweep : {&m_horizontal, &m_vertical, &m_diagonal}) sweep->release.Stop();
  for (LineCrushMoveEffect& rockets : m_rockets) rockets.Recycle();
}

EffectLineBase::Sweep& EffectLineBase::SweepOf(Direction way) {
  // IsRow is false for a diagonal way as well, so the diagonal test has to come first; otherwise
  // diagonals would land in the vertical sweep.
  return LineCrushMoveEffect::IsDiagonal(way) ? m_diagonal : IsRow(way) ? m_horizontal : m_vertical;
}

void EffectLineBase::FireLine(Tiled& from, Direction way) {
  // The ends must be known before a rocket arrives, since CheckMatchAction starts the release by
  // striking them off.
  InitEndPoint(from, way);
  auto idle = std::find_if(m_rockets.begin(), m_rockets.end(),
                           [](const auto& rockets) { return !rockets.IsFlying(); });
  // Rockets in flight can't be reused. When the deque grows at its end, references to the others
  // stay valid, which a vector wouldn't guarantee.
  LineCrushMoveEffect& rockets = idle == m_rockets.end() ? m_rockets.emplace_back() : *idle;
  rockets.ShowEffects(
      m_row ? m_row->PlayAniName : std::string(), from, way, m_carriesJuice,
      [this, way](Tiled& tiled, BlockerRefs& blockers, bool pours) {
        m_carriesJuice = pours;
        return CheckMatchAction(way, tiled, blockers);
      },
      [this](const BlockerRefs& crushed) { ResetBlockTriggerEffect(crushed); });
}

bool EffectLineBase::IsFlying() const {
  return std::any_of(m_rockets.begin(), m_rockets.end(),
                     [](const auto& rockets) { return rockets.IsFlying(); });
}

// --- cells held while it lasts ---

void EffectLineBase::InitEndPoint(const Tiled& from, Direction way) {
  const LineCrushMoveEffect::Step step = LineCrushMoveEffect::StepOf(way);
  Sweep& sweep = SweepOf(way);
  for (int side : {1, -1}) {
    Tiled* end = nullptr;
    // The starting cell belongs to the first side, so the second begins one step on. From column 3
    // of a row with columns 0 to 8, one side takes 3 down to 0 and the other 4 to 8, which makes 0
    // and 8 the ends. A side without a valid cell adds no end.
    for (int i = side > 0 ? 0 : 1;; ++i) {
      Tiled* tiled =
          Level().Map().GetTiled(from.Row() + step.rows * i * side, from.Col() + step.cols * i * side);
      if (!tiled) break;
      // A gap inside the board doesn't stop the line; the end is the last valid cell before the
      // edge.
      if (!tiled->IsValidTiled()) continue;
      end = tiled;
      if (Contains(sweep.held, tiled)) continue;
      sweep.held.push_back(tiled);
      tiled->SetMarked(true);
    }
    if (end) sweep.ends.push_back(end);
  }
}

void EffectLineBase::GiveBack(Sweep& sweep) {
  // The list is emptied before the loop runs, so a second call, such as the one from Finish after
  // the timer, finds nothing to give back.
  for (Tiled* tiled : std::exchange(sweep.held, {})) {
    tiled->SetMarked(false);
    tiled->CheckTriggerFall(true);
  }
}

bool EffectLineBase::IsTriggerFallEnd() const {
  // This is also true before an end has been reached, as it asks nothing but the timers. The
  // finish condition therefore has to ask IsFlying too.
  return !m_horizontal.release && !m_vertical.release && !m_diagonal.release;
}

// Cut short, the rockets never came to all cells.
void EffectLineBase::Finish() {
  for (Sweep* sweep : {&m_horizontal, &m_vertical, &m_diagonal}) GiveBack(*sweep);
  ReleaseMarkBlocks();
  m_data->isSucced = true;
  End();
}

// --- a rocket comes to a cell ---

bool EffectLineBase::CheckMatchAction(Direction way, Tiled& tiled, BlockerRefs& blockers) {
  Sweep& sweep = SweepOf(way);
  if (Contains(sweep.reached, &tiled)) return false;
  const bool isDiagonal = &sweep == &m_diagonal, isRow = IsRow(way);
  // Where a row and a column cross, the first to come hits.
  const bool isNew =
      isDiagonal || !(Contains(m_horizontal.reached, &tiled) || Contains(m_vertical.reached, &tiled));
  sweep.reached.push_back(&tiled);

  for (int id : {BlockerID::left_candy, BlockerID::top_candy}) {
    Blocker* border = isDiagonal ? nullptr : tiled.GetEliminableBorder(id);
    // A cell already hit by the crossing line still loses its border here: the row takes the left
    // one, the column the top one.
    if (!border || !BreaksBorder(tiled, isRow, id == BlockerID::left_candy)) continue;
    border->OnBothSidesHit();
    AddHit(*border, blockers, false);
  }
  if (isNew) {
    const bool isBooster = m_effType == EffectType::BoostCrossLine || m_effType == EffectType::BoostTNT;
    CheckValidBlockers(&tiled, blockers, {.isAddVBs = false, .isAddMagicHat = isBooster});
    for (Blocker* blocker : StillThere(blockers)) {
      if (!blocker->CanMove() || blocker->IsSticky()) continue;
      // Pieces without a colour have none to pass on; chameleons are let through whatever their
      // colour value.
      if (blocker->Color() < 1 && !IsChameleon(blocker->Id())) continue;
      blocker->ChangeColorState = isDiagonal ? EnChangeColorState::NotAll : ChangeColorStateAt(tiled, isRow);
    }
  }
  // Equal entries go together, so an end listed twice needs one arrival. With ends at columns 0
  // and 8, reaching 0 leaves one, and reaching 8 starts the timer. The count keeps later cells
  // that aren't ends from starting it again.
  if (std::erase(sweep.ends, &tiled) > 0 && sweep.ends.empty()) {
    sweep.release.Start(kRelease, [&sweep] { GiveBack(sweep); });
  }
  return true;
}

EnChangeColorState EffectLineBase::ChangeColorStateAt(const Tiled& /*tiled*/, bool isRow) const {
  return isRow ? EnChangeColorState::NotHor : EnChangeColorState::NotVer;
}

bool EffectLineBase::BreaksBorder(const Tiled& /*tiled*/, bool isRow, bool isLeftBorder) const {
  return isRow == isLeftBorder;
}

}  // namespace board
