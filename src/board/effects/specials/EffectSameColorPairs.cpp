/*
 * Turns the pieces of one colour into special ones and sets them off, for a lollipop swapped with
 * a special piece. Beams convert the pieces on arrival, and Finish brings the partner into the
 * same list and fires them all. The effect ends in the callback of that fire, not in Finish
 * itself. The area bomb differs: it gathers the hits of all bombs into one blast, and a super
 * lollipop makes the bombs a second time while falling is paused.
 */
#include "board/effects/specials/EffectSameColorPairs.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/SpecialBlockers.h"
#include "board/cells/Contains.h"
#include "board/effects/specials/EffectAreaBase.h"
#include "board/falling/FallingManager.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr float kBeforeSecondBlast = 0.35f;  // seconds

void LetGo(Blocker& piece) {
  piece.DisableSameColorCrushAnim();
  piece.SetMarkMatch(false);
  piece.CrushState = false;
}

}  // namespace

// --- EffectSameColorPair ---

void EffectSameColorPair::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                EffectArgs args) {
  EffectSameColorInterface::Reset(orign, std::move(callback), data, std::move(args));
  for (Blocker* piece : {m_orign->CanMoveBlocker, Partner()}) {
    if (!piece) continue;
    piece->SetMarkMatch(true);
    piece->CrushState = true;
    // The partner disappears here and is shown again in AddSrcBlockerToTiledList; the lollipop
    // stays, as it plays the animation.
    if (piece != m_samecolor.Get()) piece->SetActive(false);
  }
  // The partner's colour isn't used: the most frequent colour on the board is taken.
  m_mostId = Level().Map().GetMostBaseID({});
}

void EffectSameColorPair::OnRecovery() {
  EffectSameColorInterface::OnRecovery();
  m_fire.Stop();
}

void EffectSameColorPair::OnStart() {
  InitTableData(IsSuper() ? m_kind.superTableId : m_kind.tableId);
  EffectSameColorInterface::OnStart();
  // The choice is made before Play so that the cells are reserved during the wait; CreateEffect
  // sends the beams later.
  FindTargets();
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

void EffectSameColorPair::Play() {
  m_matchSuccess = true;
  CreateEffect();
}

void EffectSameColorPair::MatchCheck(int color) {
  for (Tiled* tiled : Level().Map().GetTiledsByBaseID(color, true)) {
    // Taking HP at the choice matters because MatchCheck is called again after an arrival, while
    // earlier pieces still wait for their beams.
    tiled->CanMoveBlocker->DecrHP();
    Choose(*tiled);
  }
}

// A cover takes the light in place of the piece.
void EffectSameColorPair::LineArrivedAction(Tiled& tiled) {
  Blocker* piece = tiled.CanMoveBlocker;
  Blocker* cover = tiled.TopBlocker();
  if (cover) {
    // The piece below isn't converted, so Finish has to let it go again.
    cover->DecrHP();
    m_matchItems.push_back(cover);
    if (piece) piece->PlaySameColorCrushShakeAnim(true);
  } else if (piece) {
    Convert(tiled)->Marked = true;
  }
}

Blocker* EffectSameColorPair::Convert(Tiled& tiled) {
  if (m_carriesJuice) JuiceFlow::Fill(tiled);
  const BornEffect born = IsSuper() ? BornEffect::supersamecolor : BornEffect::samecolor;
  core::EventDispatcher::Notify(event::SpecialMadeByLollipop, tiled.Guid());
  return tiled.UpdateToSpecial(PieceToMake(),
                               {.bornEffect = born, .playRebound = false, .needFalling = false});
}

void EffectSameColorPair::EndPieces() {
  core::EventDispatcher::Notify(event::UltimateSameColorComposeEnd, m_orign->Guid(),
                                m_otherTiled ? m_otherTiled->Guid() : -1);
  EndBeams();
}

void EffectSameColorPair::AddSrcBlockerToTiledList() {
  // After the exchange the partner is in the origin cell, whichever of the two was moved. Without
  // a partner the cell holds the lollipop or nothing, and the method returns below.
  if (m_samecolor && m_samecolor->SelfTiled == m_orign && m_otherTiled)
    m_otherTiled->SwitchCanMoveBlocker(*m_orign, false);
  Blocker* partner = m_orign->CanMoveBlocker;
  if (!partner || partner == m_samecolor.Get()) return;
  if (m_carriesJuice) JuiceFlow::Fill(*m_orign);
  LetGo(*partner);
  partner->BornEffectType = IsSuper() ? BornEffect::supersamecolor : BornEffect::samecolor;
  partner->SetLocalPosition(m_orign->LocalPosition());
  partner->SetActive(true);
  partner->PlaySameColorCrushShakeAnim(true);
  // This adds the partner to m_tiledlst, so FireAll sets it off along with the converted pieces.
  Choose(*m_orign);
}

void EffectSameColorPair::FireAll(float interval, std::function<void()> done) {
  m_fire.Start(m_tiledlst, interval, std::move(done));
}

void EffectSameColorPair::Finish() {
  EndPieces();
  if (IsSkipping()) return End();
  m_data->isSucced = true;
  // Under a cover, which may be gone by now, the piece was hit, but not changed.
  for (const Tiled* tiled : m_tiledlst) {
    if (tiled->CanMoveBlocker && !tiled->CanMoveBlocker->IsNoColor()) LetGo(*tiled->CanMoveBlocker);
  }
  AddSrcBlockerToTiledList();
  if (m_samecolor) {
    m_samecolor->SetMatchEffectType(m_effType);
    m_matchItems.push_back(m_samecolor.Get());
  }
  Level().Map().DelayDestroyBlockers(StillThere(m_matchItems), true);
  // End waits for the callback, because the pieces still go off after Finish has returned.
  FireAll(m_kind.interval, [this] { End(); });
}

// --- EffectSameColorLine ---

int EffectSameColorLine::PieceToMake() {
  // The upper bound is exclusive, so the draw is 0 or 1 and decides between row and column.
  return Level().RandomRange(0, 2) == 0 ? BlockerID::horizontal : BlockerID::vertical;
}

// --- EffectSameColorSquare ---

void EffectSameColorSquare::Finish() {
  // The number has to be known before the pieces are fired. The partner isn't in the list yet, as
  // the base's Finish adds it: 12 chosen cells give 13.
  Level().SamecolorSquareChaseData.Begin(int(m_tiledlst.size()) + 1);  // and the partner
  EffectSameColorPair::Finish();
}

// --- EffectSameColorAreaOnceBomb ---

void EffectSameColorAreaOnceBomb::OnRecovery() {
  EffectSameColorPair::OnRecovery();
  m_secondBombTimer.Stop();
}

Blocker* EffectSameColorAreaOnceBomb::Convert(Tiled& tiled) {
  Blocker* bomb = EffectSameColorPair::Convert(tiled);
  // The new bombs stay locked until Explode lets go of all of them together.
  bomb->SetMarkMatch(true);
  bomb->CrushState = true;
  return bomb;
}

void EffectSameColorAreaOnceBomb::Finish() {
  EndPieces();
  if (IsSkipping()) return End();
  m_data->isSucced = true;
  m_isSecondDue = IsSuper();
  // Between the two blasts nothing may fall into the emptied cells, since MakeAgain fills them
  // with new bombs. The callback of the second blast lifts the pause.
  if (m_isSecondDue) FallingManager::Instance().PauseFalling();
  AddSrcBlockerToTiledList();
  if (m_samecolor) {
    m_samecolor->SetMatchEffectType(m_effType);
    m_matchItems.push_back(m_samecolor.Get());
    CheckBottomMatch(*m_samecolor, m_matchItems);
  }
  Explode();
}

void EffectSameColorAreaOnceBomb::Explode() {
  for (const Tiled* tiled : m_tiledlst) {
    if (tiled->CanMoveBlocker) LetGo(*tiled->CanMoveBlocker);
  }
  // Cells hit by the first blast may be hit again by the second.
  m_chooseTiled.clear();
  // All hits are gathered before anything is destroyed, because the sweep reads the bombs and
  // their neighbours in place.
  for (Tiled* tiled : m_tiledlst) SweepAround(*tiled);
  BlockerManager::Instance().AddDestroyBorders();
  FireAll(0, [this] {
    // For a super lollipop the first pass finds true and makes new bombs; the second finds false,
    // resumes falling and ends. A plain one ends after its first pass.
    if (std::exchange(m_isSecondDue, false)) return MakeAgain();
    if (IsSuper()) FallingManager::Instance().ResumeFalling();
    End();
  });
  Level().Map().DestroyBlockers(StillThere(m_matchItems), m_effType);
  ResetBlockTriggerEffect(m_matchItems);
  // Without this the second blast would take up the hits of the first again.
  m_matchItems.clear();
}

void EffectSameColorAreaOnceBomb::MakeAgain() {
  // Cells with a cover, or with a piece that wasn't destroyed, drop out. Empty cells stay and get
  // a new bomb.
  std::erase_if(m_tiledlst, [](const Tiled* tiled) {
    return tiled->TopBlocker() || (tiled->CanMoveBlocker && !tiled->CanMoveBlocker->IsDestroy());
  });
  for (Tiled* tiled : m_tiledlst) {
    Level().Reserve(*tiled);
    Convert(*tiled)->Marked = true;
  }
  m_secondBombTimer.Start(kBeforeSecondBlast, [this] { Explode(); });
}

void EffectSameColorAreaOnceBomb::SweepAround(Tiled& begin) {
  const Blocker* lollipop = begin.CanMoveBlocker;
  if (!lollipop || begin.TopBlocker() || lollipop->IsSticky()) return;
  HitBorders(begin, m_matchItems);
  const bool pours = m_carriesJuice || JuiceFlow::IsOn(begin);
  for (Tiled* tiled : TiledsAround(begin, 2)) {
    const Blocker* piece = tiled->CanMoveBlocker;
    // Its own explosion sets that one off.
    if (piece && piece->IsNoColor() && !piece->IsBornOfLollipop() && tiled->MatchBlocker() == piece) continue;
    // Juice is poured before the test for cells already hit, so a pouring bomb still fills a cell
    // that an earlier one has swept.
    if (pours) JuiceFlow::Fill(*tiled);
    // Where the areas of several bombs overlap, the cell is hit once per blast.
    if (Contains(m_chooseTiled, tiled)) continue;
    // The other bombs of the group are left out, as they go off themselves. One that is covered or
    // sticky doesn't, and is hit like an ordinary cell.
    if (Contains(m_tiledlst, tiled) && !tiled->TopBlocker() && piece && !piece->IsSticky()) continue;
    m_chooseTiled.push_back(tiled);
    CheckValidBlockers(tiled, m_matchItems, {});
  }
}

}  // namespace board
