/*
 * Drives three cards around a team's own details: founding one, editing the player's own, and
 * choosing a badge. The first two share TeamForm for the description, openness and level; they
 * check it before they ask TeamMembership to send anything. The badge card hands the chosen id
 * back through a callback. Requests are awaited with the button switched off, so that a second tap
 * doesn't send the same thing twice.
 */
#include "social/teams/page/UICtrlCreateTeam.h"

#include "analytics/Report.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "home/profile/UICtrlHeadSetting.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/UICtrlTeamChooseName.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamMembership.h"
#include "social/WordFilter.h"

namespace social {

// ---------------------------------------------------------------- a new one

void UICtrlCreateTeam::RegisterEvent() {
  AddUIClickEvent(uiview->Choose_btn, [this] {
    analytics::Report("Team_Create_Choose_Badge_Click");
    // The badge card may outlive this one, so its callback holds a Ref and does nothing once that
    // is empty.
    UICtrlTeamBadge::OpenUI({.choose = [self = engine::Ref(this)](int id) {
      if (self) self->ShowBadge(id);
    }});
  });
  AddUIClickEvent(uiview->Create_btn, [this] { OnClickCreateBtn(); });
  uiview->TeamName_input->Changed.Add(ui::On<&UICtrlCreateTeam::OnNameTyped>(this));
}

void UICtrlCreateTeam::OnShow() {
  analytics::Report("Team_Create_Show");
  uiview->CreateCost_txt_simple->SetString(core::Utility::Number2Thousand(CreateTeamCoins()));
  // The form gets its own text back, so a description already written survives another show, while
  // level and openness go back to their defaults.
  uiview->Form->Start(uiview->Form->Intro(), TeamOpenLevel(), M3UnionItem::Open);
  ShowBadge(m_IconId);
}

void UICtrlCreateTeam::ShowBadge(int id) {
  m_IconId = id;
  ShowTeamBadge(uiview->BadgeIcon_img, std::to_string(id));
}

void UICtrlCreateTeam::OnNameTyped(std::string typed) {
  const std::string name = home::FilterPlayerName(typed);
  // Written back only where the filter changed something; a name that passes as it is leaves the
  // field alone.
  if (name != typed) uiview->TeamName_input->text = name;
}

void UICtrlCreateTeam::OnClickCreateBtn() {
  constexpr int kOtherNameText = 21050, kTooShortText = 21016;
  constexpr size_t kShortest = 3;
  analytics::Report("Team_Create_Button_Click");
  const std::string name = uiview->TeamName_input->text;
  if (name.empty() || WordFilter::IsForbiddenName(name)) return TellTeamPlayer(kOtherNameText);
  // This counts bytes, not letters: "ab" has two and is refused, while a single Chinese character
  // in UTF-8 has three and passes.
  if (name.size() < kShortest) return TellTeamPlayer(kTooShortText);
  if (!uiview->Form->IsFine()) return;
  // All checks on the team come before this, so a player isn't asked for his own name on behalf of
  // a team that would be refused. Without a name, founding waits for the other window and goes on
  // from its callback.
  if (TeamManager::Instance().CheckUserHaveName()) return CreateTeam(Alive()).Start();
  UICtrlTeamChooseName::OpenUI({.then =
                                    [self = engine::Ref(this)] {
                                      if (self) self->CreateTeam(self->Alive()).Start();
                                    },
                                .from = "createTeam"});
}

engine::Task<> UICtrlCreateTeam::CreateTeam(engine::CancelToken) {
  uiview->Create_btn->interactable = false;
  std::string name = uiview->TeamName_input->text;
  if (name.ends_with(' ')) name.pop_back();
  const CreateTeamInfo team{name, std::to_string(m_IconId), uiview->Form->Intro(), uiview->Form->Level(),
                            uiview->Form->Open()};
  // Everything is gathered into one record before the wait, so typing on meanwhile doesn't change
  // what is sent. Whether it succeeds or not, the button comes back afterwards.
  const bool isFounded = co_await TeamMembership::Instance().CreateUnion(team);
  if (isFounded) analytics::Report("Team_Create_Success");
  uiview->Create_btn->interactable = true;
}

// ---------------------------------------------------------------- the player's own

void UICtrlTeamEdit::RegisterEvent() {
  AddUIClickEvent(uiview->Save_btn, [this] { OnClickSaveBtn(); });
  AddEvent(event::OnBeQuitTeam, engine::On<&UICtrlTeamEdit::Destroy>(this));
}

void UICtrlTeamEdit::OnShow() {
  analytics::Report("Team_Edit_Show");
  // The card needs a team: the pointer is followed unchecked, so open it only for a player who is
  // in one.
  const M3UnionItem& team = *M3UnionInfo::Instance().team;
  ShowTeamBadge(uiview->BadgeIcon_img, team.icon);
  uiview->TeamName_txt->SetString(team.clan_name);
  uiview->Form->Start(team.intro, team.level, team.open);
}

void UICtrlTeamEdit::OnClickSaveBtn() {
  analytics::Report("Team_Edit_Save_Click");
  if (uiview->Form->IsFine()) Save(this).Start();
}

// What he has written stays until the server has it. It is done, too, where he closes the card meanwhile.
engine::Task<> UICtrlTeamEdit::Save(engine::Ref<UICtrlTeamEdit> card) {
  // The form is read only for the arguments of the request, before the wait. After it the card may
  // be gone, and this reference with it, so use nothing but the checked Ref from there on.
  const TeamForm& form = *card->uiview->Form;
  card->uiview->Save_btn->interactable = false;
  const bool isSaved =
      co_await TeamMembership::Instance().UpdateUnionInfo(form.Intro(), form.Level(), form.Open());
  if (!card || !card->uiview) co_return;
  card->uiview->Save_btn->interactable = true;
  // A failed save leaves the card open with its text, to be tried again, unless the player has
  // lost the right to edit meanwhile; then there is nothing left to try.
  if (isSaved || !M3UnionInfo::Instance().IsInCharge()) card->Destroy();
}

// ---------------------------------------------------------------- badges

void UICtrlTeamBadge::OnShow() {
  const auto& rows = GameTable::TeamIconTableAsset.Rows();
  uiview->BadgeBtn_list->CreateCells(int(rows.size()), [&](int i, engine::Node& cell) {
    // The button keeps the row's ID, not its place in the list, because the ID is what names the
    // badge and what goes to the server.
    const int id = rows[size_t(i)].ID;
    ShowTeamBadge(cell.GetInChildren<engine::Image>(true), std::to_string(id));
    cell.Get<ui::GUIButton>()->Add([this, id](engine::Node*) {
      // The callback is copied out of the card's data, so that the answer doesn't lean on the card
      // itself.
      Answer([id, choose = m_data.choose] {
        if (choose) choose(id);
      });
    });
  });
}

}  // namespace social
