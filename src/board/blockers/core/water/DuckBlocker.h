#pragma once
// A duck that sits on dry land and waits for water. Nothing else moves it: once the water is there it swims
// up and away to the target panel.
#include <memory>

#include "board/blockers/core/IdleClips.h"
#include "board/blockers/core/water/IWaterSpreadInteractable.h"

namespace board {

class DuckCollectionCompletionGate;

class DuckBlocker final : public Blocker, public IWaterSpreadInteractable {
 public:
  explicit DuckBlocker(int id);
  ~DuckBlocker() override;
  bool CanReceiveGameplayDamage() const override { return m_gate != nullptr; }
  bool CanAcceptWaterSpread() const override { return !IsGone() && SelfTiled; }
  void OnWaterSpreadArrived() override;
  bool DecrNeedTargetCount() override;
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;
  void OnDestroyObj(bool isQuit) override;

 protected:
  void OnShown() override;

 private:
  // Open from the water's arrival until the duck has left the board and its flight has ended.
  std::shared_ptr<DuckCollectionCompletionGate> m_gate;
  IdleClips m_idle{*this};
};

}  // namespace board
