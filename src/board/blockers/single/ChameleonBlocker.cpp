/*
 * Keeps a colour that starts at 0 and is set by ChangeColor, either from a crushed neighbour or by
 * lot. The colour drives the picture, the matching and the burst effect. A white one outlives its
 * first match through SurvivesMatch, and a later one destroys it.
 */
#include "board/blockers/single/ChameleonBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/core/StageIcon.h"
#include "board/cells/Tiled.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundChanges = 50, kSoundChameleonBursts = 51;
constexpr float kChanges = 0.2f;  // seconds; then it looks for a match

}  // namespace

void ChameleonBlocker::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_currentColor = m_burstColor = 0;
}

void ChameleonBlocker::Remember(BlockerMemory& memory) { memory("color", m_currentColor); }

void ChameleonBlocker::OnCreated(const config::LevelBlockData*) { PlayCommonAnimation("chameleon_idle"); }

void ChameleonBlocker::OnShown() {
  // The skin is 0 for white and counts from 1 for the base colours, so baseredid gives 1.
  const int skin = IsBaseBlock(m_currentColor) ? m_currentColor - BlockerID::baseredid + 1 : 0;
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, skin));
}

bool ChameleonBlocker::ChangeColor(int color) {
  // The timer does nothing when it ends; while it runs it only blocks another change, so two hits
  // within 0.2 s cannot recolour it twice.
  if (m_discolourTimer) return false;
  m_currentColor = IsBaseBlock(color) ? color : Level().Colors.RandomID();
  CurHP = 1;
  ShowAnew();
  PlayCommonAnimation("chameleon_destroy");
  Level().Stage().PlayOneShot(kSoundChanges);
  m_discolourTimer.Start(kChanges, [] {});
  DelayCheck(kChanges);
  return true;
}

bool ChameleonBlocker::SurvivesMatch() {
  if (!IsNeverChanged()) return false;
  // 0 is no base colour, so ChangeColor draws one from the level. The lines after it clear what
  // the match had marked, so that the piece can be matched again.
  ChangeColor(0);
  BufCount = 0;
  CrushState = false;
  ChangeColorState = EnChangeColorState::Normal;
  SetMarkMatch(false);
  if (SelfTiled) SelfTiled->CheckTriggerFall(false);
  return true;
}

void ChameleonBlocker::DecrHP() {
  if (SelfTiled && SelfTiled->TopBlocker()) return;  // the cover takes it
  Blocker::DecrHP();
}

bool ChameleonBlocker::CheckMulSelectWithSquare() const {
  // A white one may still be picked at status 1, a coloured one only at 0, as the first hit on a
  // white one just colours it.
  return SelfTiled && IsHasAttribute(BlockerAttribute::canMulSelectWithSquare) &&
         SquareTargetStatus() < (IsNeverChanged() ? 2 : 1);
}

std::string ChameleonBlocker::EffectPath() const {
  constexpr const char* kBursts[] = {"ChameleonDestroyRed", "ChameleonDestroyGreen", "ChameleonDestroyBlue",
                                     "ChameleonDestroyYellow", "ChameleonDestroyPurple"};
  // The colour drawn in DestroyAll goes before its own, so a white one that is swept away has a
  // burst too.
  const int color = IsBaseBlock(m_burstColor) ? m_burstColor : m_currentColor;
  return IsBaseBlock(color) ? kBursts[color - BlockerID::baseredid] : "";
}

Blocker* ChameleonBlocker::DestroyStage(Tiled* tiled) {
  Level().Stage().PlayLimitSound(kSoundChameleonBursts);
  return RealDestroy(tiled);
}

// Swept away, it bursts in any colour of the level.
Blocker* ChameleonBlocker::DestroyAll(Tiled* tiled) {
  const std::vector<int>& colors = Level().Colors.ColorLimitList();
  if (!colors.empty()) m_burstColor = colors[size_t(Level().RandomRange(0, int(colors.size())))];
  return DestroyStage(tiled);
}

}  // namespace board
