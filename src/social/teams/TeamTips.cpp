/*
 * Picks one note about new chat messages and shows it at the team's tab when the home page is
 * free. OnMessage collects the most important kind in m_new, and Flush merges that into m_waiting
 * and tries to show it. If the moment is wrong, the note stays in m_waiting and the listeners set
 * up in the constructor try again.
 */
#include "social/teams/TeamTips.h"

#include <algorithm>

#include "analytics/Report.h"
#include "cards/M3CardMgr.h"
#include "config/GameTable.h"
#include "home/HomepageManager.h"
#include "home/UICtrlTab.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamShares.h"
#include "social/teams/UICtrlTeamNote.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace social {

using home::EnTabTag;
using home::HomepageManager;

TeamTips::TeamTips() {
  using core::EventDispatcher;
  EventDispatcher::AddListener(ui::event::OnAutoPopSceneCompleted,
                               engine::On<&TeamTips::TryShowDeferredToast>(this));
  EventDispatcher::AddListener(ui::event::AutoUIPopCheckRestart,
                               engine::On<&TeamTips::TryShowDeferredToast>(this));
  EventDispatcher::AddListener(home::event::OnTabPageEndChange, engine::On<&TeamTips::OnPagesRest>(this));
}

void TeamTips::OnMessage(const M3ChatInfo& message) {
  if (message.IsOwn()) return;
  if (message.Is(M3MessageType::Share) && message.share_deadline >= TeamNow()) Add(TeamTipType::Gift);
  // A mention older than the last read message was already seen and brings no note.
  if (message.IsToPlayer() && message.time > M3UnChatInfo::Instance().last_read_message_time)
    Add(TeamTipType::Mention);
  if (cards::M3CardMgr::Instance().CanHelp(message)) Add(TeamTipType::CardHelp);
}

static bool HasAvailableCardHelp() {
  return std::ranges::any_of(*M3UnChatInfo::Instance().list, [](const M3ChatInfo& message) {
    return cards::M3CardMgr::Instance().CanHelp(message);
  });
}

void TeamTips::Add(TeamTipType type) {
  // The smaller value wins: after types 3, 1 and 2, type 1 remains.
  if (!m_new || type < *m_new) m_new = type;
}

void TeamTips::Flush() {
  if (m_new && (!m_waiting || *m_new < *m_waiting)) m_waiting = m_new;
  m_new.reset();
  TryShowDeferredToast();
}

bool TeamTips::CanShowNow() {
  return HomepageManager::Instance().UIPopSafeSymbol() && ui::AutoPopUIManager::Instance().PopCount() == 0;
}

void TeamTips::TryShowDeferredToast() {
  // A note may wait long enough for its reason to vanish, so help and gifts are checked again
  // before each try.
  if (m_waiting == TeamTipType::CardHelp && !HasAvailableCardHelp()) m_waiting.reset();
  if (m_waiting == TeamTipType::Gift && !TeamShares::Instance().SeasonShareRewardCount()) m_waiting.reset();
  if (!m_waiting) return;
  if (HomepageManager::Instance().CurTabTag() == EnTabTag::enTeam)
    return m_waiting.reset();  // it is seen there
  // CanShowNow is tested first, so m_isNext is set only when a coroutine really starts; while it
  // is set, further calls don't start a second one.
  if (CanShowNow() && !std::exchange(m_isNext, true)) ShowAfterWindows().Start();
}

// What follows from the last window's answer comes first.
engine::Task<> TeamTips::ShowAfterWindows() {
  co_await engine::NextFrame();
  co_await engine::Until([] { return !ui::GUIManager::Instance().IsWindowOpen(); });
  m_isNext = false;
  // The page may have changed during the wait. If so, m_waiting is kept for the next try;
  // otherwise it is emptied as the note is shown.
  if (m_waiting && CanShowNow()) ShowToast(*std::exchange(m_waiting, std::nullopt));
}

void TeamTips::ShowToast(TeamTipType type) {
  const struct {
    int text;
    const char *icon, *name;
  } kKinds[] = {{23957, "ui_team_gift", "gift"},
                {23954, "ui_collectcards_back", "card_help"},
                {23948, "", "mentioned"},
                {23946, "ui_team_like", "liked"}};
  // Values start at 1 and rows at 0, so type 2 takes the card_help row. The rows must keep the
  // order of TeamTipType.
  const auto& kind = kKinds[int(type) - 1];
  analytics::Report("Team_Toast_Show", {{"message_type", kind.name}});
  TeamNote note;
  note.text = config::GameTable::GetStr(kind.text);
  note.icon = kind.icon;
  note.AttachRect = home::UICtrlTab::UICtrl()->TabRect(EnTabTag::enTeam);
  note.ArrowDirection = ui::EArrowDirection::Down;
  note.ArrowLength = UICtrlTeamNote::kArrow;
  UICtrlTeamNote::OpenUI(std::move(note));
}

}  // namespace social
