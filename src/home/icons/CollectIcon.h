#pragma once
// An event icon that gathers what the last level has brought: pictures of it fly into the icon one by one,
// and the icon waits for what its event has to show then. The icon group starts and ends these runs.
#include "home/icons/HomeIcon.h"
#include "home/icons/UIIconCollectGroup.h"

namespace home {

class CollectIcon : public HomeIcon {
 public:
  // The picture that flies in; empty: only the number is shown.
  virtual std::string IconCollectItemImgName() const = 0;
  virtual void OnCollected() {}  // all has landed: the icon shows the gain

  bool IsCollectDue() const;
  void ShowCollect(float delay);
  void JumpToCollectEnd() { m_isJumpToEnd = true; }  // the player has tapped
  bool IsCollecting() const { return m_isCollecting; }

  void InitCtrl() override;

 private:
  engine::Task<> Collect(float delay, engine::CancelToken alive);
  engine::Task<> Fly(engine::CancelToken);
  engine::Task<> Settle(engine::CancelToken);
  void OnCollectIconSettleEnd(enIconType type);

  bool m_isCollecting = false, m_isJumpToEnd = false, m_isSettled = false;
};

}  // namespace home
