#pragma once
// A merging event, whichever it is, as what runs beside it sees it: the pass, the boost and the bubbles.
#include <functional>
#include <string>
#include <vector>

namespace activities {

class BaseTimeActivityManager;
class MergeGame;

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
  // Its page, then the pass.
  virtual void TryPopMainUI(std::function<void()> openCallback, bool isFinish) = 0;
};

}  // namespace activities
