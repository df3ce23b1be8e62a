#pragma once
// News of the team, while the player is at home: a bubble at the team's tab tells the most important of what came. It
// waits until home stands still, and goes when the player has looked.
//
//   TeamTips::Instance().Add(TeamTipType::Like);
//   TeamTips::Instance().Flush();
#include <optional>

#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "home/HomePages.h"

namespace social {

struct M3ChatInfo;

enum class TeamTipType { Gift = 1, CardHelp, Mention, Like };  // the most important first

class TeamTips : public core::SingletonBase<TeamTips> {
 public:
  void OnMessage(const M3ChatInfo& message);  // a new one
  void Add(TeamTipType type);
  void Flush();  // all that came together was added
  void ClearDeferredToast() { m_waiting.reset(), m_new.reset(); }

 private:
  friend class core::SingletonBase<TeamTips>;
  TeamTips();
  void TryShowDeferredToast();
  void OnPagesRest(home::EnTabTag) { TryShowDeferredToast(); }
  engine::Task<> ShowAfterWindows();
  static bool CanShowNow();
  static void ShowToast(TeamTipType type);
  std::optional<TeamTipType> m_new, m_waiting;
  bool m_isNext = false;  // once no window is open
};

}  // namespace social
