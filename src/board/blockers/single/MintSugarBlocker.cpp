/*
 * Gives a mint without saved data its colour, taken from the level log if one is there, and shows
 * the icon of that colour.
 */
#include "board/blockers/single/MintSugarBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/StageIcon.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {

void MintSugarBlocker::OnCreated(const config::LevelBlockData* saved) {
  if (!saved) {
    m_mintColor = Level().Log().TargetBlockColor().value_or(0);
    // With nothing logged the value is 0, so a random colour is drawn.
    if (m_mintColor < 1) m_mintColor = Level().Colors.RandomID();
    Level().Log().AddTargetBlockColor(m_mintColor);
  }
  ShowAnew();
}

void MintSugarBlocker::Remember(BlockerMemory& memory) { memory("color", m_mintColor); }

void MintSugarBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  // Icons count from 1: baseredid gets 1, the next id 2.
  if (IsBaseBlock(m_mintColor))
    Mono()->ShowIcon(StageIcon(TableData().data.IconId, m_mintColor - BlockerID::baseredid + 1));
}

}  // namespace board
