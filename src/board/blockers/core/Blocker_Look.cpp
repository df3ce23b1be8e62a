// The looks of a blocker. All of it does nothing while the board isn't shown.
#include "board/blockers/core/Blocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/MatchTipLightBreath.h"
#include "board/view/TiledMapMono.h"
#include "config/tables/IconTable.h"

namespace board {
namespace {

using engine::Vec3;

// The clip of this name for that way; without a way of its own the plain one.
std::string Towards(Direction dir, std::string_view clip) {
  // Indexed by the number of the Direction, so the order must follow that enumeration.
  // Direction::Left turns "match_tip" into "match_tip_left".
  constexpr std::string_view kWays[] = {"",          "_down",   "_up",        "_left",   "_right",
                                        "_leftdown", "_leftup", "_rightdown", "_rightup"};
  return std::string(clip) + std::string(dir <= Direction::RightUp ? kWays[size_t(dir)] : "");
}

}  // namespace

void Blocker::TakeView() {
  TiledMapMono* board = Level().Map().Mono();
  if (!board) return;
  m_mono = board->TakeBlocker(PrefabName());
  // The position is kept in m_position even without a view, so one taken late still starts in the
  // right place.
  m_mono->GetNode().SetLocalPosition(m_position);
  ShowAnew();
}

// Layer and order are reset before OnShown, which undoes earlier changes and lets a kind's own
// OnShown have the last word. OnShown uses m_mono unchecked and relies on the test made here.
void Blocker::ShowAnew() {
  if (!m_mono) return;
  m_mono->ChangeSortLayer("Block");
  m_mono->ChangeSortLayerOrder(int(Layer()));
  OnShown();
}

void Blocker::OnShown() { m_mono->ShowIcon(m_tabledata->data.IconId); }

void Blocker::ReturnView() {
  // The pointer is cleared before anything else, so the blocker lets go of its view even when
  // there is no board, and a second call does nothing.
  BlockerMono* view = std::exchange(m_mono, nullptr);
  TiledMapMono* board = Level().Map().Mono();
  if (!view || !board) return;
  // Ended before the view is handed over, so that it doesn't go back with the breathing still on.
  MatchTipLightBreath::End(*view);
  board->GiveBack(*view);
}

void Blocker::SetLocalPosition(Vec3 position) {
  m_position = position;
  if (m_mono) m_mono->GetNode().SetLocalPosition(position);
}

void Blocker::SetActive(bool active) {
  if (m_mono) m_mono->SetActive(active);
}

std::string Blocker::GetMainSprite() const {
  const config::IconTableData* icon = config::GameTable::IconTableAsset.Lookup(m_tabledata->data.IconId);
  return icon ? icon->IconName : std::string();
}

void Blocker::ChangeSortLayer(std::string_view layer) {
  if (m_mono) m_mono->ChangeSortLayer(layer);
}

// A plain piece that moves lies over its neighbours meanwhile.
void Blocker::PlayMatchTipsAnimation(Direction dir) {
  constexpr int kOverOthers = 700;
  if (!m_mono) return;
  if (IsBaseBlocker()) m_mono->ChangeSortLayerOrder(kOverOthers);
  // The peak is looked up by the distance from the red base id, so red itself gives 0.
  MatchTipLightBreath::Begin(*m_mono, MatchTipLightBreath::GetPeakByColor(Color() - BlockerID::baseredid));
  // GoOn isn't called here, unlike in PlayOnce; StopMatchTipsAnimation calls it once the clips are
  // stopped.
  PlayCommonAnimation(Towards(dir, "match_tip"));
}
void Blocker::StopMatchTipsAnimation() {
  if (!m_mono) return;
  m_mono->StopClips();
  m_mono->GoOn();
  MatchTipLightBreath::End(*m_mono);
  // Takes back the raised order that PlayMatchTipsAnimation gave to a plain piece.
  if (IsBaseBlocker()) m_mono->ChangeSortLayerOrder(int(Layer()));
}

void Blocker::PlayForbidSwitchAnim(Direction dir) { PlayOnce(Towards(dir, "can_not_budge")); }

void Blocker::PlayMoveDirectionTipsAnimation() {
  if (SelfTiled) PlayOnce(Towards(SelfTiled->FallingDir(), "fourway"));
}

// It is squashed against what it has landed on, a little aslant when it slid there.
void Blocker::OnPlayDropEndAnimation(Direction dir) {
  // Without a given way the cell's falling direction counts, and without a cell the piece's own
  // m_toDir. The slanted clips need a landing downwards together with an m_toDir to the side: Down
  // with Left plays the left one, while Down with Down plays "common_rebound_down".
  if (dir == Direction::None) dir = SelfTiled ? SelfTiled->FallingDir() : m_toDir;
  if (dir == Direction::Down && m_toDir == Direction::Left) {
    PlayOnce("common_rebound_slant_left_down");
  } else if (dir == Direction::Down && m_toDir == Direction::Right) {
    PlayOnce("common_rebound_slant_right_down");
  } else {
    PlayOnce(Towards(dir, "common_rebound"));
  }
}

void Blocker::PlayTeleportAnimation(bool isIn) {
  PlayCommonAnimation(isIn ? "common_teleport_in" : "common_teleport_out");
}

void Blocker::PlayLineRebound(Direction dir) { PlayOnce(Towards(dir, "linebang_rebound")); }

void Blocker::PlayOnce(std::string_view clip) {
  if (!m_mono) return;
  m_mono->Play(clip);
  m_mono->GoOn();
}

void Blocker::PlayCommonAnimation(std::string_view clip) {
  if (m_mono) m_mono->Play(clip);
}

void Blocker::PlayCrushParticle(bool isPlaySound) {
  TiledMapMono* board = Level().Map().Mono();
  if (!board) return;
  const BlockTableData& row = m_tabledata->data;
  // Reached only with a board, so without one there is no sound either. A SoundId of 0 or less is
  // silent.
  if (isPlaySound && row.SoundId > 0) Level().Stage().PlayLimitSound(row.SoundId);
  if (!row.CrushAnima.empty()) PlayCommonAnimation(row.CrushAnima);
  // Shown through the board at m_position, so it appears even when this blocker has no view of its
  // own.
  board->ShowEffect(EffectPath(), m_position);
}

void Blocker::PlayBornEffect() {
  TiledMapMono* board = Level().Map().Mono();
  if (!board || !m_mono) return;
  // Kinds of birth not listed here, BornEffect::none among them, show nothing.
  switch (BornEffectType) {
    case BornEffect::sevenwins:
      return board->ShowEffectOn(*m_mono, "SevenWinsRewardShowEffect");
    case BornEffect::boost:
      return board->ShowEffectOn(*m_mono, "CommonBoosterBornEffect");
    case BornEffect::bonestime:
    case BornEffect::commonBorn:
      return board->ShowEffectOn(*m_mono, "CommonBornEffect");
    default:
      return;
  }
}

void Blocker::DisableSameColorCrushAnim() { StopMatchTipsAnimation(); }

void Blocker::PlaySameColorCrushShakeAnim(bool isPlayEffect) {
  if (!m_mono) return;
  m_mono->Play("samecolor_behit");
  // Queued, so that the shaking follows the hit clip instead of replacing it.
  m_mono->PlayQueued("samecolor_target_shake");
  if (isPlayEffect) Level().Map().Mono()->ShowEffect("SamecolorTargetShake", m_position);
}

}  // namespace board
