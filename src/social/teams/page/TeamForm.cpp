/*
 * Holds two choices about a team, whether it is open and from which level on, while the line about
 * it stays in the input field. Each tap changes one value and draws both texts anew. Start has to
 * come first, as it fills the values and ties the buttons; IsFine is asked before what was chosen
 * is sent.
 */
#include "social/teams/page/TeamForm.h"

#include <algorithm>

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamRecords.h"
#include "social/WordFilter.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {

void TeamForm::Start(const std::string& intro, int level, int open) {
  // A level below the one at which teams open is raised to it, the same lower bound that
  // ChangeLevel keeps.
  m_level = std::max(level, TeamOpenLevel());
  m_open = open;
  Description_input->text = intro;
  TeamLeft_btn->Add([this](engine::Node*) { Toggle(); });
  TeamRight_btn->Add([this](engine::Node*) { Toggle(); });
  LevelMinus_btn->Add([this](engine::Node*) { ChangeLevel(-1); });
  LevelAdd_btn->Add([this](engine::Node*) { ChangeLevel(1); });
  Render();
}

void TeamForm::Toggle() {
  m_open = m_open == M3UnionItem::Open ? M3UnionItem::Closed : M3UnionItem::Open;
  Render();
}

// 21, 50, 100, ... and no more than the player has reached himself.
void TeamForm::ChangeLevel(int by) {
  constexpr int kStep = 50, kTooHighText = 21034;
  // Up goes to the next multiple of 50, down takes 50 off but stops at the lowest level. Were that
  // 21, then 70 would go up to 100, and down to 21, as 20 is too low.
  const int next = by > 0 ? (m_level / kStep + 1) * kStep : std::max(TeamOpenLevel(), m_level - kStep);
  if (by > 0 && next > player::User::Instance().MaxLevel) {
    ui::UICtrlCommonToast::OpenUI(engine::FormatText(config::GameTable::GetStr(kTooHighText), next));
    return;
  }
  m_level = next;
  Render();
}

void TeamForm::Render() {
  constexpr int kOpenText = 21032, kClosedText = 20834;
  TeamType_txt->SetString(m_open == M3UnionItem::Closed ? kClosedText : kOpenText);
  LevelRequire_txt->SetString(std::to_string(m_level));
}

bool TeamForm::IsFine() const {
  constexpr int kBadText = 21030;
  if (!WordFilter::IsForbidden(Intro())) return true;
  TellTeamPlayer(kBadText);
  return false;
}

}  // namespace social
