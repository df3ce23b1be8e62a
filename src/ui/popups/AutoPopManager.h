#pragma once
// The pop-ups that come by themselves when the player is back at home: each names its conditions once
// (AutoPopConditions.cpp), and is asked at the moments that home announces.
//
//   AutoPopManager::Instance().Register({.ID = UIPopDefinitionEnum::MAIN_UPDATE_REWARD,
//                                        .OpenMethod = [] { ... },
//                                        .ExtraCondition = [] { return HasNewVersion(); }});
//   AutoPopManager::Instance().CheckAutoPopCondition(PopScene::AfterLogin);
//
// What it opens waits in the queue like any other (AutoPopUIManager.h).
#include <functional>
#include <vector>

#include "core/SingletonBase.h"
#include "ui/popups/AutoPopConditions.h"

namespace ui {

struct AutoPop {
  UIPopDefinitionEnum ID{};
  std::function<void()> OpenMethod;
  std::function<bool()> ExtraCondition;
  std::function<void()> OnExtraConditionFailed;
  std::function<void()> OnOpened;  // the player sees it
};

// The shop has a registry of its own.
class BasePopManager {
 public:
  virtual ~BasePopManager() = default;
  void Register(AutoPop pop);                  // one without conditions is reported, and never comes
  void CheckAutoPopCondition(PopScene scene);  // opens those that are due
  void OnOpened(UIPopDefinitionEnum id);  // counts one that the player sees: what only waits may never come

 protected:
  virtual void ExecuteOpenMethod(const AutoPop& pop) { pop.OpenMethod(); }

 private:
  void CheckAutoPopCondition(const AutoPop& pop, const AutoPopConditionConfig& config);
  std::vector<AutoPop> m_checkItems;
};

class AutoPopManager : public core::SingletonBase<AutoPopManager>, public BasePopManager {};

}  // namespace ui
