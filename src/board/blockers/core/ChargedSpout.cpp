/*
 * Runs the cycle of a spawner that is charged by hits. AnswerHit shows the progress and, when no
 * hits are left, calls SetOff, which throws unless a kind does otherwise. The outcome comes back
 * through OnPopLanded or OnPopFailCallBack, and both lead to Recharge, which sets new hits or
 * closes it when the shared stock is spent.
 */
#include "board/blockers/core/ChargedSpout.h"

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kClosedStage = 9;

}  // namespace

int ChargedSpout::FullHits() const { return m_self.TableData().data.HP; }
int ChargedSpout::HitSound(int /*hitsLeft*/) const { return m_self.TableData().data.SoundId; }
bool ChargedSpout::IsClosed() const { return IsSpent(m_self.Id()); }
void ChargedSpout::SetHits(int hits) { m_self.CurHP = hits; }

void ChargedSpout::ShowStage() {
  if (!m_self.Mono()) return;
  // One that is just throwing keeps its throwing picture even if the stock is already empty.
  const bool isClosed = IsClosed() && !m_self.IsTabDestroy;
  const int icon = m_self.TableData().data.IconId;
  // With 3 full hits, 3 left show stage 0 and none left show stage 3, the throwing one.
  m_self.Mono()->ShowIcon(StageIcon(icon, isClosed ? kClosedStage : FullHits() - m_self.CurHP));
  m_self.Mono()->ChangeSortLayer("Block");
  m_self.Mono()->ChangeSortLayerOrder(int(m_self.Layer()));
  if (isClosed) {
    m_idle.Stop();
  } else {
    m_idle.Start({"spout_stirs", "spout_looks_round"});
  }
}

void ChargedSpout::AnswerHit() {
  m_self.SetMarkMatch(false);  // the same move may hit it again
  if (IsClosed()) return;
  Level().Stage().PlayLimitSound(HitSound(m_self.CurHP));
  m_self.PlayCrushParticle(false);
  // Set before ShowStage and SetOff, because ShowStage and OnSpent both read it.
  if (m_self.CurHP < 1) m_self.IsTabDestroy = true;
  ShowStage();
  if (m_self.IsTabDestroy) SetOff();
}

// Once the level is won it stays as it is.
void ChargedSpout::Throw() {
  if (!Level().IsTriggerImmediateEffect()) return;
  std::vector<Tiled*> targets = ChooseTargets();
  // Counted now, since the list is moved away on the next line.
  const int count = int(targets.size());
  PopOnto(std::move(targets), ChildToThrow());
  if (count > 0) TakeFromStock(count);
}

void ChargedSpout::OnPlayPopSuccessEffect() { m_self.PlayCommonAnimation("spout_throws"); }

void ChargedSpout::OnPopLanded() {
  Spout::OnPopLanded();
  // A destroyed one isn't charged again.
  if (!m_self.IsDestroy()) Recharge(FullHits());
}

void ChargedSpout::OnPopFailCallBack() {
  Spout::OnPopFailCallBack();
  Recharge(HitsAfterFailure());
}

void ChargedSpout::Recharge(int hits) {
  SetHits(hits);
  m_self.SetMarkMatch(false);
  if (IsClosed()) return Close();
  ShowStage();
}

void ChargedSpout::Close() {
  Level().Stage().PlayLimitSound(CloseSound());
  m_self.CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
  ShowStage();
  m_self.PlayCommonAnimation("spout_closes");
}

// The one that throws closes once all has landed.
void ChargedSpout::OnSpent() {
  // The throwing one gets to Close through OnPopLanded and Recharge.
  if (!m_self.IsTabDestroy) Close();
}

}  // namespace board
