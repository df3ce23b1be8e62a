#include "board/blockers/core/water/DuckBlocker.h"

#include "board/falling/FallingManager.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr float kGetsUp = 0.5f, kFlight = 1.8f;  // seconds; the first is a part of the second

}  // namespace

// The duck and its flight both hold it; whoever lets go last closes it. One that outlives its board says
// nothing more.
class DuckCollectionCompletionGate {
 public:
  DuckCollectionCompletionGate() { Level().Ducks().OnDuckCollectionStarted(); }
  ~DuckCollectionCompletionGate() {
    if (m_session == FallingManager::Instance().Session()) Level().Ducks().OnDuckCollectionCompleted();
  }
  DuckCollectionCompletionGate(const DuckCollectionCompletionGate&) = delete;
  DuckCollectionCompletionGate& operator=(const DuckCollectionCompletionGate&) = delete;

 private:
  const int m_session = FallingManager::Instance().Session();
};

DuckBlocker::DuckBlocker(int id) : Blocker(id) {}
DuckBlocker::~DuckBlocker() = default;

void DuckBlocker::OnShown() { m_idle.Start({"duck_looks", "duck_quacks", "duck_hops"}); }

void DuckBlocker::OnWaterSpreadArrived() {
  m_gate = std::make_shared<DuckCollectionCompletionGate>();
  SelfTiled->RemoveBlocker(this, false);
  RealDestroy(SelfTiled);
}

bool DuckBlocker::DecrNeedTargetCount() {
  if (!Blocker::DecrNeedTargetCount()) return false;
  Level().Ducks().OnDuckCollected();
  return true;
}

// It flies as it is, flapping, and not only its picture.
void DuckBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  flight.CurveType = CollectCurveType::enPenguinCollect;
  flight.CBTime = kFlight;
  flight.WaitFly = kGetsUp;
  flight.CollectObj = Mono()->CopyToFly("duck_rejoices", "duck_flies");
  flight.CallBack = [arrived = std::move(flight.CallBack), gate = m_gate] { arrived(); };
}

void DuckBlocker::OnDestroyObj(bool isQuit) {
  m_gate.reset();
  Blocker::OnDestroyObj(isQuit);
}

}  // namespace board
