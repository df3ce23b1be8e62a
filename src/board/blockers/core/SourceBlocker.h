#pragma once
// An obstacle that no hit wears down. Each sends one thing to the target panel, a moment later, and once the
// level has enough of them it goes; or, where a kind says so, it only shuts.
#include "board/blockers/core/Blocker.h"

namespace board {

class SourceBlocker : public Blocker {
 public:
  void Reborn(int id, int parent) override;
  void DecrHP() override;
  void OnTargetCollectComplete(int targetId) override;
  bool IsDecrTargetCountOnDestroy() const override { return false; }
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  explicit SourceBlocker(int id) : Blocker(id) {}
  struct Style {
    std::string_view clip;  // as it gives
    int sound;
    float until;     // seconds until what it gives is counted
    float above;     // so far over its middle that leaves
    float maxScale;  // on its way
  };
  virtual const Style& GetStyle() const = 0;
  virtual bool Gives() const { return true; }  // false: a hit does nothing
  virtual void OnEnough() { End(); }
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override { return DestroyStage(tiled); }

 private:
  void Collect();
  int m_pending = 0;  // given, and not yet counted
};

}  // namespace board
