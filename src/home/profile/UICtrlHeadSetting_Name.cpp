// The player's name: it is written where it stands, and seen in its style again as soon as it is done.
#include <algorithm>

#include "analytics/Report.h"
#include "app/MultipleLanguageManager.h"
#include "config/GameTable.h"
#include "engine/base/Letters.h"
#include "home/profile/UICtrlHeadSetting.h"
#include "home/profile/UIItemHeadSettingCell.h"
#include "social/TeamManager.h"
#include "social/WordFilter.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/widgets/UIDimGroup.h"

namespace home {
namespace {

using social::TeamManager;

constexpr int ILLEAGLETOASTID = 21050, NAMETOOSHORTTOASTID = 21016;
constexpr int kLongestName = 12;  // letters

// Keeps the look of the button and its answer to taps in step.
void SetSaves(ui::GUIButton& button, bool canSave) {
  button.interactable = canSave;
  button.GetNode().Get<ui::UIGrayGroup>()->SetGray(!canSave);
}

}  // namespace

// Makes each run of blanks one, then cuts to twelve letters, so that dropped blanks don't use up
// the length: "a   b" counts as three. A single blank at either end stays, since the player may be
// about to write on; EndEditing takes it off. A name of blanks alone becomes empty.
static std::string Tidy(std::string allowed) {
  const auto areBlanks = [](char left, char right) { return left == ' ' && right == ' '; };
  allowed.erase(std::unique(allowed.begin(), allowed.end(), areBlanks), allowed.end());
  const std::string_view name = engine::FirstLetters(allowed, kLongestName);
  return name == " " ? "" : std::string(name);
}
std::string FilterPlayerName(std::string_view typed) {
  return Tidy(app::MultipleLanguageManager::Instance().MatchInput(typed));
}
std::string FilterOthersName(std::string_view typed) {
  return Tidy(app::MultipleLanguageManager::MatchAnyLanguage(typed));
}

// He begins anew, and has the old one back if he writes nothing.
void UICtrlHeadSetting::EditName() {
  analytics::Report("ChangeName_Show", {{"page_from", m_data.from}});
  uiview->PlayerName.SetActive(false);
  uiview->EditNameBtn.SetActive(false);
  uiview->InputName_input.SetActive(true);
  uiview->InputName_input->placeholder->Get<ui::SimpleTextMeshPro>()->SetString(m_name);
  uiview->InputName_input->text = "";
  uiview->InputName_input->Focus();
  // Set last: OnNameTyped ignores changes until then, so emptying the field can't empty m_name,
  // and Tick doesn't look at the focus before Focus was called.
  m_isEditing = true;
}

void UICtrlHeadSetting::OnNameTyped(std::string typed) {
  if (!m_isEditing) return;
  m_name = FilterPlayerName(typed);
  // Written back only when the filter has changed something.
  if (m_name != typed) uiview->InputName_input->text = m_name;
  // Open while he writes, whatever the name; ShowName settles it when editing ends.
  SetSaves(*uiview->SaveBtn, true);
}

void UICtrlHeadSetting::Tick() {
  // There is no button for being done: losing the focus ends the editing.
  if (m_isEditing && !uiview->InputName_input->IsFocused()) EndEditing();
}

void UICtrlHeadSetting::EndEditing() {
  m_isEditing = false;
  // For blanks alone the first search finds nothing and erase clears the whole string; the second
  // then yields npos, and npos + 1 is 0, which is valid for an empty string too. " Ann " becomes
  // "Ann".
  m_name.erase(0, m_name.find_first_not_of(' '));
  m_name.erase(m_name.find_last_not_of(' ') + 1);
  if (m_name.empty()) m_name = TeamManager::Instance().GetName();
  uiview->InputName_input.SetActive(false);
  uiview->PlayerName.SetActive(true);
  uiview->EditNameBtn.SetActive(true);
  ShowName();
}

void UICtrlHeadSetting::ShowName() {
  uiview->PlayerName->SetName(m_name);
  for (const auto& cell : m_cells) cell->ShowName(m_name);
  SetSaves(*uiview->SaveBtn, IsHeadChanged() || IsStyleChanged() || IsRenamed());
}

bool UICtrlHeadSetting::IsRenamed() const { return m_name != TeamManager::Instance().GetName(); }

// Says why in a toast when it returns false. If a name is both forbidden and too short, the toast
// speaks of the first.
bool UICtrlHeadSetting::IsNameFineOrSays() const {
  const bool isForbidden = social::WordFilter::IsForbiddenName(m_name);
  if (!isForbidden && !TeamManager::IsNameUtf8ByteCountBelowMinimum(m_name)) return true;
  ui::UICtrlCommonToast::OpenUI(
      config::GameTable::GetStr(isForbidden ? ILLEAGLETOASTID : NAMETOOSHORTTOASTID));
  return false;
}

}  // namespace home
