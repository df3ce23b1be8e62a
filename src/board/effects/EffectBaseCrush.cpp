/*
 * Turns the match at one cell into crushed pieces and, where the match gives one, a special piece.
 * OnStart finds the pieces and lowers their hit points, Play counts the combo, and Finish chooses
 * the birth cell before it destroys anything, because ComposeEffect recognizes that cell by the
 * special id set on it. Success goes back to the step through m_data. With fewer than three pieces
 * nothing is crushed, but the run still reaches End, so its controller gets the report.
 */
#include "board/effects/EffectBaseCrush.h"

#include <algorithm>

#include "board/falling/JuiceFlow.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/MatchHelper.h"
#include "board/view/BoardViews.h"

namespace board {
namespace {

constexpr float EMPTY_TILED_WAIT_TIME = 0.09f;  // seconds for each cell that a piece still has to fall
constexpr int kVibrateBaseCrush = 1;

// Wizards side by side would match anew after each spell.
bool StaysForEver(const Blocker* piece) { return IsMagician(piece->Id()); }

}  // namespace

// A swap doesn't wait for pieces that would join the match: it would be taken back meanwhile.
void EffectBaseCrush::OnStart() {
  m_isJuicy = std::exchange(m_carriesJuice, false);  // its floors pass it on among themselves
  std::vector<Blocker*> matched;
  m_spType = MatchHelper::CheckMatch(*m_orign, matched, !m_data->SwitchMatch);
  // One other piece among them is enough to keep the match, and after a swap wizards alone match
  // too.
  if (!m_data->SwitchMatch && std::all_of(matched.begin(), matched.end(), StaysForEver)) matched.clear();
  m_matchItems.assign(matched.begin(), matched.end());
  if (matched.size() < 3) return RetryLater();
  if (m_data->CheckDeductLimited) m_data->CheckDeductLimited(EffectType::BaseCrush, true);
  for (Blocker* piece : matched) {
    piece->DecrHP();
    piece->SetMatchEffectType(EffectType::BaseCrush);
  }
  // Walks the local list because CheckBottomMatch appends the floors to m_matchItems, which could
  // invalidate iterators into it.
  for (Blocker* piece : matched) CheckBottomMatch(*piece, m_matchItems);
}

// A match was put off because one of its pieces still falls.
void EffectBaseCrush::RetryLater() {
  // The flag is used up even when there is no piece left to check again.
  if (!std::exchange(m_orign->BeforeNoCheckMatch, false) || !m_orign->CanMoveBlocker) return;
  // Up to two cells count in full, and beyond that two are taken off: 1 gives 0.09 seconds, 2 give
  // 0.18, 5 give 3 * 0.09 = 0.27. With 0 no new check is set.
  int cells = MatchHelper::FallingWaitCount();
  if (cells >= 1)
    m_orign->CanMoveBlocker->DelayCheck(float(cells > 2 ? cells - 2 : cells) * EMPTY_TILED_WAIT_TIME);
}

void EffectBaseCrush::Play() {
  if (m_matchItems.size() < 3) return;
  m_matchSuccess = true;
  Level().SetCombCount(Level().CombCount() + 1);
  Level().Stage().Vibrate(kVibrateBaseCrush);
  core::EventDispatcher::Notify(event::OneStepHasDone);
}

void EffectBaseCrush::Finish() {
  // The data is shared by all effects of the step, so a failed match must not clear the success of
  // another.
  m_data->isSucced |= m_matchSuccess;
  if (m_matchSuccess) {
    if (m_spType != -1) {
      if (Tiled* born = GetBornTiled()) {
        born->SetSpecialID(m_spType);
        core::EventDispatcher::Notify(event::SpecialPieceMade, m_spType, born->Guid(), m_data->SwitchMatch);
      }
    }
    DestroyBlockers();
  }
  End();
}

// Prefers the match's own cell if a matched piece stands on it, then takes the first free cell in
// the order of the match. If that own cell has lost its movable piece, nothing is born, even if
// other cells are free.
Tiled* EffectBaseCrush::GetBornTiled() const {
  const std::vector<Tiled*>& selected = Level().SelectTiledList;
  auto free = [&](const Tiled* cell) {
    return cell && cell->CanMoveBlocker && !cell->IsLocked() &&
           !cell->CanMoveBlocker->IsHasAttribute(BlockerAttribute::needGetOtherBornEffectTiled) &&
           std::find(selected.begin(), selected.end(), cell) == selected.end();
  };
  const std::vector<Blocker*> matched = StillThere(m_matchItems);
  auto onOrign = [&](const Blocker* piece) { return piece->SelfTiled == m_orign; };
  if (std::any_of(matched.begin(), matched.end(), onOrign)) {
    if (!m_orign->CanMoveBlocker) return nullptr;
    if (free(m_orign)) return m_orign;
  }
  for (const Blocker* piece : matched) {
    if (free(piece->SelfTiled)) return piece->SelfTiled;
  }
  return nullptr;
}

// The other pieces fly into the cell where the special one is about to be born.
void EffectBaseCrush::ComposeEffect(const std::vector<Blocker*>& matched) const {
  auto waits = [](const Blocker* piece) { return piece->SelfTiled && piece->SelfTiled->GetSpecialID() > 0; };
  auto aim = std::find_if(matched.begin(), matched.end(), waits);
  if (aim == matched.end()) return;
  Tiled* cell = (*aim)->SelfTiled;
  for (Blocker* piece : matched) {
    Tiled* from = piece->SelfTiled;
    // Pieces passed over here only miss the flight; they stay in the list and are destroyed with
    // the others.
    if (!from || from == cell || !from->CanMove() || piece->ForbidSwitch() || piece->Color() <= 0 ||
        piece->IsHasAttribute(BlockerAttribute::cantPlayComposeEffect)) {
      continue;
    }
    ShowComposeFlight(*piece, *cell);
    if (!Level().Map().IsCollectTarget(piece->Id())) piece->SetActive(false);
    piece->IsCompose = true;
  }
  ShowComposeFlight(**aim, *cell);
  cell->PlayLightAnimation();
  cell->DelayUpdateToSpecial();
  (*aim)->DecrNeedTargetCount();
}

void EffectBaseCrush::DestroyBlockers() {
  TiledMap& map = Level().Map();
  Juice().PourMatch(*m_orign, StillThere(m_matchItems), m_isJuicy);
  // Sorted before the copy is made, since the copy sets the order for both the flights and the
  // destroying.
  SortByTiled(m_matchItems);
  std::vector<Blocker*> matched = StillThere(m_matchItems);
  ComposeEffect(matched);
  // Zeroed around the two calls but not between them, so the second goes on from whatever count
  // the first leaves.
  Level().WaitTimes = 0;
  map.DestroyTopAndMiddleBlockers(matched);
  map.DelayDestroyBlockers(matched, true);
  Level().WaitTimes = 0;
}

}  // namespace board
