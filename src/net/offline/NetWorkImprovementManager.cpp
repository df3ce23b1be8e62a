/*
 * Keeps a sign and a question for each member that was added, and shows the sign while the phone
 * is offline and the question answers yes. Adding a tag, a change of the connection and a tap all
 * go through the same check, CheckIsWaitOpenAct, so the sign and the answer to a tap follow one
 * rule. The tap also reports the activity and opens the pop-up.
 */
#include "net/offline/NetWorkImprovementManager.h"

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/device/Platform.h"
#include "net/offline/UICtrlConnectionLost.h"
#include "ui/popups/AutoPopUIManager.h"

namespace net {

// Members without a case of their own, such as WaterRace, are reported as "none".
static const char* GetActivityNameByMember(NetWorkTagMember member) {  // for the reports
  switch (member) {
    case NetWorkTagMember::Task:
      return "daily_task";
    case NetWorkTagMember::StarCollectReward:
      return "collect_star";
    case NetWorkTagMember::TeamGvg:
      return "team_gvg";
    default:
      return "none";
  }
}

NetWorkImprovementManager::NetWorkImprovementManager() {
  core::EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                                     engine::On<&NetWorkImprovementManager::OnConnectivityChanged>(this));
}

bool NetWorkImprovementManager::IsShowNetWorkTag() { return !app::Platform::Instance().NetworkState(); }

void NetWorkImprovementManager::AddNetWorkTag(NetWorkTagMember member, engine::Node* sign,
                                              std::function<bool()> needsNetwork) {
  // A second call for the same member replaces its sign and question. The question is kept and
  // asked again later, so what it captures has to live as long as the entry, and this class
  // removes none.
  m_tags[member] = {sign, std::move(needsNetwork)};
  Refresh(member);
}

bool NetWorkImprovementManager::CheckIsWaitOpenAct(NetWorkTagMember member) {
  const auto tag = m_tags.find(member);
  // The order matters: needsNetwork is asked only when there is a sign and the phone is offline.
  // It must hold a function, since calling an empty one throws.
  return tag != m_tags.end() && tag->second.sign && IsShowNetWorkTag() && tag->second.needsNetwork();
}

void NetWorkImprovementManager::Refresh(NetWorkTagMember member) {
  const auto tag = m_tags.find(member);
  if (tag != m_tags.end() && tag->second.sign) tag->second.sign->SetActive(CheckIsWaitOpenAct(member));
}

void NetWorkImprovementManager::OnConnectivityChanged(bool) {
  // The event's own value is not used. Refresh asks the platform again, whose state must therefore
  // be up to date when the event goes out.
  for (const auto& [member, tag] : m_tags) Refresh(member);
}

bool NetWorkImprovementManager::CheckIsWaitOpenActAndOpenTipsUI(NetWorkTagMember member) {
  // False tells the caller to go on and open the activity as usual.
  if (!CheckIsWaitOpenAct(member)) return false;
  analytics::Report("Activity_Preopen_Click", {{"activity", GetActivityNameByMember(member)}});
  OpenConnectionLostUI(false, {});
  return true;
}

void NetWorkImprovementManager::OpenConnectionLostUI(bool isExclusive, std::string source) {
  if (!isExclusive) {
    UICtrlConnectionLost::OpenUI({.OpenType = std::move(source)});
    return;
  }
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlConnectionLost>(ui::UIPopDefinitionEnum::MAIN_CONNECTION_LOST,
                                                                {.OpenType = std::move(source)});
}

}  // namespace net
