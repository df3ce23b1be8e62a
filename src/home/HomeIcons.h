#pragma once
// What an event needs for its icon on the home page. A timed event names it in its ActivityDef:
//
//   PinataManager() : TimeActivityOf({.ActivityID = 58, .IconType = home::enIconType::enPinata}) {}
//
// One without times is an IIconManager itself. An icon that gathers what a level has brought belongs to an
// ICollectIconManager. The icon is a window of a few lines (icons/UICtrlIconBase.h); Register.cpp names both:
//
//   activities.Add<PinataManager, UICtrlIconPinata>();
//
// and its place is a row in content/tables/HomePageIconTable. When an event without times opens or closes:
//
//   HomePageIconManager::Instance().OnDynamicConservativeCheck(isOpen, enIconType::enMilestone);
#include <string>

#include "core/EventDispatcher.h"
#include "home/IconTypes.h"

namespace engine {
class Node;
}

namespace home {

class HomeIcon;

class IIconManager {
 public:
  virtual ~IIconManager() = default;
  virtual enIconType IconType() const = 0;
  virtual bool CheckIconActive() = 0;  // it is to be on the home page
};

class ICollectIconManager;

struct CollectIconHelper {
  enIconType IconType = enIconType::enAbandoned;
  ICollectIconManager* CollectMgr = nullptr;  // null: the icon gathers nothing
  void OnSettleEnd() const;                   // what followed its collect run is over
  explicit operator bool() const { return CollectMgr; }
};

// The icon shows what the player had before the level until its collect run has brought the rest.
class ICollectIconManager : public virtual IIconManager {
 public:
  home::CollectIconHelper CollectIconHelper() { return {IconType(), this}; }
  virtual bool IsCollecting() { return CheckIconActive(); }  // also while its icon can't be shown yet
  virtual int CurrentCollectNum() = 0;  // what the last level has brought; 0: no collect run
  virtual void OnInitIconData() = 0;    // the icon shows what the player has
  virtual void SyncRealData() = 0;      // a level was won: its gain is the player's
  virtual void SyncTempData() = 0;      // the collect run is over: the icon shows the gain, too
  virtual bool CheckIconSettle() = 0;   // a reward was reached, and the icon waits for it
  virtual void IconSettleResult() = 0;  // shows that; then CollectIconHelper().OnSettleEnd()
  virtual void LoginCompensation() {}   // makes up for a collect run that a kill has cut off
};

// An icon's place on the home page, from HomePageIconTable, and who answers for it.
struct HomepageIconInfo {
  enIconType Type{};
  std::string PrefabName;
  int Order = 0;     // from the top; below 0: not shown
  int Priority = 0;  // the highest stay where there is no room for all
  int PosSymbol = 0;
  float CD = 0;           // seconds between two of its idle movements
  float WaitingTime = 0;  // and before the first
  IIconManager* IconHelper = nullptr;
  home::CollectIconHelper CollectHelper;
  HomeIcon* (*Open)(engine::Node* parent, const HomepageIconInfo& info) = nullptr;
  bool IsLeft() const { return PosSymbol == 0; }
};

namespace event {
using core::Event;
inline constexpr Event<bool, enIconType> OnHomePageIconDynamicChange{"OnHomePageIconDynamicChange"};
inline constexpr Event<> OnRefreshAllIconState{"OnRefreshAllIconState"};
inline constexpr Event<> OnRebuildHomepageLayout{"OnRebuildHomepageLayout"};  // there are more or fewer icons
inline constexpr Event<bool> OnCollectIconEffectPassed{"OnCollectIconEffectPassed"};  // true: it is to come
inline constexpr Event<> OnHomePageIconStartAnim{"OnHomePageIconStartAnim"};          // they may move again
inline constexpr Event<enIconType> OnCollectIconSettleEnd{"OnCollectIconSettleEnd"};
}  // namespace event

}  // namespace home
