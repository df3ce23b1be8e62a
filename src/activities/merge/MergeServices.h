#pragma once
// What runs beside a merging event, whichever that is: the pass, the boost and the bubbles. They ask the
// event by IMergePassActivity, and hear from it by their services.
#include <functional>
#include <string>
#include <vector>

#include "core/ServiceBase.h"

namespace activities {

class BaseTimeActivityManager;
class MergeGame;
struct MergeItem;

class IMergePassActivity {
 public:
  virtual ~IMergePassActivity() = default;
  virtual BaseTimeActivityManager& Event() = 0;  // its id, name, state and times
  virtual MergeGame& Game() = 0;                 // its board, and what lies there

  virtual int PassLoopNum() const = 0;    // its run
  virtual int PassOpenedDay() const = 0;  // of this run, from 1 on; 0 before it
  virtual bool IsAllFinished() const = 0;
  virtual bool IsWaitingSettleOrFinished() const = 0;
  virtual std::vector<int> PopMainItemLevels() const {
    return {5};
  }  // the pass comes once, with the first of it
  virtual std::vector<int> PopPassTaskLevels() const { return {9, 12}; }  // ... and as these tasks are done
  bool IsPassPopStateValid = true;  // false while its page explains something

  virtual bool IsMergeItemUnlocked(int itemId) const = 0;
  virtual int GetPassItemLevel(int itemId, bool& isMainItem) const = 0;  // 0: there is none
  virtual std::string GetPassItemIcon(int itemId) const = 0;             // a sprite
  virtual void AddMergePassItem(int itemId, int count) = 0;              // they wait behind the button
  virtual void TryPopMainUI(std::function<void()> openCallback,
                            bool isFinish) = 0;  // its page, then the pass
};

// The pass: merge/pass.
class MergePassServices : public core::ServiceBase<MergePassServices> {
 public:
  virtual void OnActivityOpened(IMergePassActivity&) {}
  virtual void OnActivitySettle(IMergePassActivity&) {}
  virtual void OnActivityClosed(IMergePassActivity&) {}
  virtual void OnAllDataReady(IMergePassActivity&) {}  // at each start while it runs
  virtual void OnMergeItemUnlock(IMergePassActivity&, int /*itemId*/) {}
  virtual void OnMergeFinalRewardClaimed(IMergePassActivity&) {}
  virtual int PassRemainRewardNum(IMergePassActivity&) { return 0; }  // that could be taken now
};

// The boost that lets levels bring more for some time: merge/boost. BuffSystemManager multiplies by it.
class MergeBoostServices : public core::ServiceBase<MergeBoostServices> {
 public:
  virtual void OnHostCollectOver(IMergePassActivity&, int /*count*/) {}
};

// A copy of what was just made, in a bubble, for a while and a price: merge/bubbles. It puts them onto the
// board by MergeGame::PutBubble.
class MergeBubbleServices : public core::ServiceBase<MergeBubbleServices> {
 public:
  virtual void OnMergeActivityCycleReset(IMergePassActivity&) {}
  virtual void OnMergeCompleted(IMergePassActivity&, const MergeItem& /*made*/, int /*cell*/) {}
  virtual void OnBubbleMoved(IMergePassActivity&, int /*from*/, int /*to*/) {}
  virtual void OnBubbleGone(IMergePassActivity&, int /*cell*/) {}
};

}  // namespace activities
